/*
 * Draws a battle as a crowd with its shots and numbers. show() makes one soldier for each attacker
 * in the same order, so one index serves both lists. showHits() belongs after each step of the
 * battle, as it reads the hits of the last step only, and it needs a battle to be shown. update()
 * moves the clock of the poses, and draw() works out the places from that clock and from the
 * battle.
 */
#include "total_war/war_field.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>

#include "engine/animation.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr float figureSize = 210;
constexpr float fastestPoses = 2;
constexpr float rushSeconds = 0.6f, rushWay = 900, secondsBetweenActs = 0.5f, shotSeconds = 0.35f,
                strideSeconds = 0.12f;
constexpr Vec lunge{46, -34};
constexpr Vec runnersStart{50, 1320}, runnersGoal{520, 1320};
constexpr NumbersFlight flight{.seconds = 1.5f, .rise = 96, .longestInDigits = std::numeric_limits<int64_t>::max()};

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
  // Touching is checked before flying, so a flier who touches stands in front.
  if (figure.kit().way == Way::Touches) return Front;
  if (figure.kit().way == Way::Heals) return Healers;
  return figure.row().reach == Reach::Flying ? Fliers : Shooters;
}

// The dragon below its eyes, in shares of its picture.
constexpr std::array<Vec, 7> outline{
    {{0.3f, 0.6f}, {0.55f, 0.42f}, {0.62f, 0.2f}, {0.88f, 0.2f}, {0.9f, 0.6f}, {0.86f, 0.84f}, {0.26f, 0.84f}}};

bool insideOutline(Vec point) {
  bool inside = false;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Vec a = outline[i], b = outline[(i + 1) % outline.size()];
    // Edges to the right of the point are counted, and an odd number means inside. An edge with
    // both ends on the same side of the point's height is skipped, which also keeps level edges
    // out of the division below.
    if ((a.y > point.y) == (b.y > point.y)) continue;
    if (point.x < a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x)) inside = !inside;
  }
  return inside;
}

Tally tallyOf(int64_t amount) {
  constexpr Tally high{58, {150, 240, 255, 255}}, medium{46, inks::gold};
  return amount >= 50'000 ? high : amount >= 10'000 ? medium : tallies::dealt;
}

}  // namespace

void WarField::show(const WarBattle* battle) {
  battle_ = battle;
  time_ = 0;
  soldiers_.clear();
  order_.clear();
  shots_.clear();
  numbers_ = FlyingNumbers(flight);
  if (!battle) return;

  std::array<int, troops.size()> placed{};
  for (const WarAttacker& attacker : battle->attackers()) {
    const TroopKind troop = troopOf(attacker.figure);
    order_.push_back(soldiers_.size());
    // A runner uses up no place in his troop, since placed grows only for the others.
    soldiers_.push_back(
        {.feet = attacker.runs ? runnersStart : troops[troop].place(placed[troop]++), .flies = troop == Fliers});
  }
  // A greater y is drawn later and covers the rest. Sorting order_ and not soldiers_ keeps the
  // indices equal to the battle's.
  std::ranges::stable_sort(order_, {}, [&](size_t who) { return soldiers_[who].feet.y; });
  world().layOut();  // the first hits need the dragon's place
}

void WarField::showHits() {
  for (const WarHit& hit : battle_->hits()) {
    const Tally kind = tallyOf(hit.amount);
    const Vec target = placeFor(kind, hit.amount);
    numbers_.count(kind, hit.amount, target);
    showAct(hit.attacker, target);
  }
}

// An act that follows another too closely to be seen is left out.
void WarField::showAct(size_t who, Vec target) {
  const WarAttacker& attacker = battle_->attackers()[who];
  const Kit& kit = attacker.figure.kit();
  Pose& pose = soldiers_[who].pose;
  // Healing and striking are timed apart, and the reference writes the new time into the pose.
  // Further hits of the same strike come at the same time_, so they add numbers but no second act.
  float& acted = kit.way == Way::Heals ? pose.healed : pose.struck;
  if (time_ - acted < secondsBetweenActs) return;
  acted = time_;
  pose.speed = attacker.figure.animationSpeed(battle_->pace());
  const Vec hands = feetOf(who) + Vec{40, -70};
  if (attacker.runs) {
    shots_.add({"war_burst", 420, shotSeconds, hands, hands + Vec{30, -60}});
  } else if (kit.way == Way::Touches) {
    shots_.add({"war_slash", 150, shotSeconds, target + Vec{-30, 30}, target});
  } else if (kit.way == Way::Shoots && kit.kind != HitKind::Magic) {
    shots_.add({.picture = "war_arrow", .size = 84, .seconds = shotSeconds, .from = hands, .to = target, .aims = true});
  } else {
    shots_.add({kit.way == Way::Heals ? "particle_heal" : "war_spell", 84, shotSeconds, hands, target});
  }
}

// Anywhere on the dragon, but rather where no other number is.
Vec WarField::placeFor(const Tally& kind, int64_t amount) {
  constexpr int tries = 12;
  Vec place = pointOnDragon();
  // After twelve points the last one is taken, with room or without.
  for (int i = 1; i < tries && !numbers_.hasRoom(kind, amount, place); ++i) place = pointOnDragon();
  // Half the width of the number is kept free to the right of its place, and 10 more up to the
  // edge of the screen.
  place.x = std::min(place.x, screenWidth - 10 - writtenWidth(std::to_string(amount), kind.size) / 2);
  return place;
}

Vec WarField::pointOnDragon() {
  // Points are drawn over the whole picture until one lies inside the outline, which spreads them
  // evenly; only then is the share turned into a place on the screen.
  Vec point;
  while (!insideOutline(point)) point = {chance_.share(), chance_.share()};
  return dragon_->box.part({point.x, point.y, 0, 0}).centre();
}

void WarField::update() {
  const float gameStep = world().clock.gameStep();
  // Poses and shots move by 2 / stepsPerSecond at most, while the numbers take the full game step.
  const float poseStep = std::min(gameStep, fastestPoses / stepsPerSecond);
  time_ += poseStep;
  shots_.move(poseStep);
  numbers_.move(gameStep);
}

// --- drawing ---------------------------------------------------------------------------------------------------------

void WarField::draw(Painter& painter) {
  for (const size_t who : order_) drawSoldier(painter, who);
  shots_.draw(painter);
  numbers_.draw(painter);
}

Vec WarField::feetOf(size_t who) const {
  const WarAttacker& attacker = battle_->attackers()[who];
  if (attacker.runs) return runnersStart + (runnersGoal - runnersStart) * attacker.way;
  // All but the runners rush in from 900 units further left during the first 0.6 seconds of time_;
  // a runner's place follows the battle's own share of the way.
  const float arrived = eased(Ease::Out, std::min(1.0f, time_ / rushSeconds));
  return soldiers_[who].feet - Vec{rushWay * (1 - arrived), 0};
}

void WarField::drawSoldier(Painter& painter, size_t who) const {
  const Soldier& soldier = soldiers_[who];
  const WarAttacker& attacker = battle_->attackers()[who];
  const float leap = soldier.pose.leap(time_);
  // A runner has no next act after his strike, so he vanishes once his leap is over.
  if (attacker.next == never && leap == 0) return;

  DrawnFigure drawn{
      .who = attacker.figure.row(), .size = figureSize, .ground = feetOf(who), .grounded = !soldier.flies};
  const auto beat = static_cast<float>(who);  // so that the crowd does not move as one
  // Fliers swing both ways, while abs keeps those on the ground from sinking into it.
  if (soldier.flies) {
    drawn.lift = 10 * std::sin(time_ * 3 + beat);
  } else if (attacker.runs || time_ < rushSeconds) {
    drawn.lift = 16 * std::abs(std::sin(time_ / strideSeconds * 2 + beat));
  } else {
    drawn.lift = 5 * std::abs(std::sin(time_ * 5 + beat));
  }
  const Way way = attacker.figure.kit().way;
  // The sine is 0 at both ends of the leap and 1 in the middle, so the fighter goes out by the
  // full lunge and comes back.
  if (way == Way::Touches) drawn.ground = drawn.ground + lunge * std::sin(leap * std::numbers::pi_v<float>);
  if (time_ < rushSeconds) askForPoses(painter, drawn.who, figureSize, {"", way == Way::Heals ? "_heal" : "_strike"});
  drawFigure(painter, drawn, soldier.pose, time_);
}

void SealedCharacter::update() {
  // The result is dereferenced at once, so name_ must be a character that the record knows.
  const bool freed = saved<CharacterData>().GetCharacterDataWithName(name_)->is_Character_Get;
  for (const auto& child : object().children()) child->show(!freed);
}

}  // namespace mirewell
