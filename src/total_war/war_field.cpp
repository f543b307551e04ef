#include "total_war/war_field.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/animation.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr float figureSize = 210, figureFeet = 0.94f;  // where they are in the picture, from its top
constexpr float fastestPoses = 2;
constexpr float rushSeconds = 0.6f, rushWay = 900, actSeconds = 0.28f, shotSeconds = 0.35f, strideSeconds = 0.12f;
constexpr Vec lunge{46, -34};
constexpr Vec runnersStart{50, 1320}, runnersGoal{520, 1320};
constexpr float numberSeconds = 1.5f, numberRise = 96;

// Where those of one kind stand: the first one, the way to the next line, and the way along a line.
struct Troop {
  Vec first, across, along;
  int lines;
  Vec place(int i) const {
    return first + across * static_cast<float>(i % lines) + along * static_cast<float>(i / lines);
  }
};
enum TroopKind : size_t { Front, Shooters, Healers, Fliers };
constexpr std::array<Troop, 4> troops{{{{560, 1385}, {160, 52}, {-116, 0}, 3},
                                       {{640, 1570}, {62, 76}, {-114, 0}, 2},
                                       {{860, 1752}, {}, {-110, 0}, 1},
                                       {{100, 965}, {}, {-12, -150}, 1}}};

TroopKind troopOf(const Figure& figure) {
  if (figure.kit().way == Way::Touches) return Front;
  if (figure.kit().way == Way::Heals) return Healers;
  return figure.row().reach == "Flying" ? Fliers : Shooters;
}

// The dragon below its eyes, in shares of its picture.
constexpr std::array<Vec, 7> outline{
    {{0.3f, 0.6f}, {0.55f, 0.42f}, {0.62f, 0.2f}, {0.88f, 0.2f}, {0.9f, 0.6f}, {0.86f, 0.84f}, {0.26f, 0.84f}}};

bool insideOutline(Vec point) {
  bool inside = false;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Vec a = outline[i], b = outline[(i + 1) % outline.size()];
    if ((a.y > point.y) == (b.y > point.y)) continue;
    if (point.x < a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x)) inside = !inside;
  }
  return inside;
}

const Writing& writingOf(int64_t amount) {
  constexpr Colour night{44, 33, 69, 255};
  static constexpr Writing high{58, true, {150, 240, 255, 255}, night, 5};
  static constexpr Writing medium{46, true, {255, 214, 102, 255}, night, 5};
  static constexpr Writing low{34, true, {255, 255, 255, 255}, night, 4};
  return amount >= 50'000 ? high : amount >= 10'000 ? medium : low;
}

const char* shotOf(const Kit& kit) {
  if (kit.way == Way::Heals) return "war_prayer";
  return kit.kind == HitKind::Magic ? "war_spell" : "war_arrow";
}

}  // namespace

void WarField::show(const WarBattle* battle) {
  battle_ = battle;
  time_ = 0;
  soldiers_.clear();
  order_.clear();
  shots_.clear();
  numbers_.clear();
  if (!battle) return;

  std::array<int, troops.size()> placed{};
  for (const WarAttacker& attacker : battle->attackers()) {
    const TroopKind troop = troopOf(attacker.figure);
    const std::string name = picture("figure", attacker.figure.row());
    order_.push_back(soldiers_.size());
    soldiers_.push_back({.standing = name,
                         .acting = name + (troop == Healers ? "_heal" : "_strike"),
                         .feet = attacker.runs ? runnersStart : troops[troop].place(placed[troop]++),
                         .flies = troop == Fliers});
  }
  std::ranges::stable_sort(order_, {}, [&](size_t who) { return soldiers_[who].feet.y; });
  world().layOut();  // the first hits need the dragon's place
}

void WarField::showHits() {
  for (const WarHit& hit : battle_->hits()) {
    const Vec target = pointOnDragon();
    const Writing& writing = writingOf(hit.amount);
    const std::string text = std::to_string(hit.amount);
    const float width = world().fonts->advance(U'0', writing.bold) * writing.size * static_cast<float>(text.size());
    numbers_.push_back({text, &writing, {std::min(target.x - width / 2, screenWidth - width - 10), target.y}});
    showAct(hit.attacker, target);
  }
}

// An act that follows another too closely to be seen is left out.
void WarField::showAct(size_t who, Vec target) {
  Soldier& soldier = soldiers_[who];
  if (time_ - soldier.acted < 1.5f * actSeconds) return;
  soldier.acted = time_;
  const WarAttacker& attacker = battle_->attackers()[who];
  const Vec hands = feetOf(who) + Vec{40, -70};
  if (attacker.runs) {
    shots_.push_back({"war_burst", hands, hands + Vec{30, -60}, 420});
  } else if (attacker.figure.kit().way == Way::Touches) {
    shots_.push_back({"war_slash", target + Vec{-30, 30}, target, 150});
  } else {
    shots_.push_back({shotOf(attacker.figure.kit()), hands, target, 84});
  }
}

Vec WarField::pointOnDragon() {
  Vec point;
  while (!insideOutline(point)) point = {chance_.share(), chance_.share()};
  return dragon_->box.part({point.x, point.y, 0, 0}).centre();
}

void WarField::update() {
  const float gameStep = world().clock.gameStep();
  const float poseStep = std::min(gameStep, fastestPoses / stepsPerSecond);
  time_ += poseStep;
  for (Shot& shot : shots_) shot.age += poseStep / shotSeconds;
  for (Number& number : numbers_) number.age += gameStep / numberSeconds;
  std::erase_if(shots_, [](const Shot& shot) { return shot.age >= 1; });
  std::erase_if(numbers_, [](const Number& number) { return number.age >= 1; });
}

// --- drawing ---------------------------------------------------------------------------------------------------------

void WarField::draw(Painter& painter) {
  for (const size_t who : order_) drawSoldier(painter, who);
  for (const Shot& shot : shots_) {
    const Vec way = shot.to - shot.from;
    PictureStyle style;
    style.turn = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    painter.picture(shot.picture, around(shot.from + way * shot.age, shot.size), style,
                    std::min(1.0f, (1 - shot.age) * 4));
  }
  for (const Number& number : numbers_) {
    const float left = 1 - number.age;
    painter.write(number.text, number.at.x, number.at.y - numberRise * (1 - left * left * left), *number.writing, left);
  }
}

Vec WarField::feetOf(size_t who) const {
  const WarAttacker& attacker = battle_->attackers()[who];
  if (attacker.runs) return runnersStart + (runnersGoal - runnersStart) * attacker.way;
  const float arrived = eased(Ease::Out, std::min(1.0f, time_ / rushSeconds));
  return soldiers_[who].feet - Vec{rushWay * (1 - arrived), 0};
}

void WarField::drawSoldier(Painter& painter, size_t who) const {
  const Soldier& soldier = soldiers_[who];
  const WarAttacker& attacker = battle_->attackers()[who];
  const float act = (time_ - soldier.acted) * attacker.figure.animationSpeed(battle_->pace()) / actSeconds;
  const bool acts = act < 1, walks = attacker.runs || time_ < rushSeconds;
  if (attacker.next == never && !acts) return;

  Vec feet = feetOf(who);
  const auto beat = static_cast<float>(who);  // so that the crowd does not move as one
  if (soldier.flies) {
    feet.y += 10 * std::sin(time_ * 3 + beat);
  } else {
    painter.picture("war_shadow", around(feet, 96), {}, 1);
    feet.y -= std::abs(walks ? 16 * std::sin(time_ / strideSeconds * 2 + beat) : 5 * std::sin(time_ * 5 + beat));
  }
  if (acts && attacker.figure.kit().way == Way::Touches)
    feet = feet + lunge * std::sin(act * std::numbers::pi_v<float>);

  // A picture comes in a moment after it is first drawn, so the other pose is drawn too, unseen, while they rush in.
  const Box box{feet.x - figureSize / 2, feet.y - figureSize * figureFeet, figureSize, figureSize};
  if (time_ < rushSeconds) painter.picture(acts ? soldier.standing : soldier.acting, box, {}, 0);
  painter.picture(acts ? soldier.acting : soldier.standing, box, {}, 1);
}

void SealedCharacter::update() {
  const bool freed = saved<CharacterData>().GetCharacterDataWithName(name_)->is_Character_Get;
  for (const auto& child : object().children()) child->show(!freed);
}

}  // namespace mirewell
