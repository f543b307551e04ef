// Where the views look, what a finger does to them, and what the battle's events become.
#include "expedition/battle/battlefield_view.h"

#include <cmath>

#include "engine/world.h"

namespace mirewell {
namespace {

constexpr double secondsLeftAlone = 3, secondsOnTheBoss = 2;
constexpr float followShare = 0.06f;  // of the way to the front, in each step
constexpr float lookAhead = 0.6f, guardsPost = 10;
constexpr float tapSlack = 24;

constexpr float numberSeconds = 0.7f, wordSeconds = 1.6f, shotSeconds = 0.16f, puffSeconds = 0.45f;
constexpr float mergeSeconds = 0.4f, mergeWay = 0.9f;  // numbers that follow each other so closely become one
constexpr float shotFrom = 1.4f;                       // who strikes from further away is seen to shoot

constexpr Colour white{255, 255, 255, 255}, gold{255, 214, 96, 255}, red{255, 128, 128, 255};
constexpr Colour green{140, 240, 170, 255}, blue{160, 214, 255, 255}, violet{214, 150, 255, 255};

struct Landscape {
  std::string picture;
};
void fields(Fields& f, Landscape& row) { f("picture", row.picture); }

}  // namespace

void BattlefieldView::watch(const LaneField& field, bool lanesTogether) {
  field_ = &field;
  together_ = lanesTogether;
  chosen_ = Lane::Centre;
  cameras_ = {};
  poses_.clear();
  sparks_.clear();
  watchedSince_ = now();
  announce(field.setup.kind == LaneKind::Boss ? "ボスを倒せ！" : "召喚陣を壊せ！");

  static const auto all = readTable<Landscape>("expedition/lane_landscapes.json", "landscapes");
  std::vector<Landscape> left = all;
  Random chance(field.setup.seed);
  for (std::string& landscape : landscapes_) {
    const auto drawn = chance.among(left);
    landscape = drawn->picture;
    left.erase(drawn);
  }
}

double BattlefieldView::now() const { return world().clock.realSeconds(); }

BattlefieldView::Pose BattlefieldView::poseOf(const LaneBody& body) const {
  const auto found = poses_.find(body.id);
  return found == poses_.end() ? Pose{} : found->second;
}

// --- views -----------------------------------------------------------------------------------------------------------

void BattlefieldView::update() {
  if (!field_) return;
  for (const Lane lane : allLanes) {
    Camera& view = camera(lane);
    if (now() < view.heldUntil || (together_ && lane != chosen_)) continue;
    view.left += (leftFor(frontOf(lane)) - view.left) * followShare;
  }
  std::erase_if(sparks_, [this](const Spark& spark) { return since(spark.born) >= spark.life; });
}

float BattlefieldView::leftFor(float middle) { return std::clamp(middle - widthSeen / 2, firstX, lastX - widthSeen); }

// The foremost figure, or a monster that has got past it. A side lane that nobody has entered shows its guards.
float BattlefieldView::frontOf(Lane lane) const {
  std::optional<float> front;
  for (const LaneFigure& figure : field_->figures) {
    if (figure.body.lane == lane) front = std::max(front.value_or(firstX), figure.body.x + lookAhead);
  }
  if (!front) return lane == Lane::Centre || lane == chosen_ ? firstX : guardsPost;
  for (const LaneMonster& monster : field_->monsters) {
    if (monster.inWave() && monster.body.lane == lane) front = std::min(*front, monster.body.x);
  }
  return *front;
}

void BattlefieldView::moveChoice(int lanesDown) {
  chosen_ = static_cast<Lane>(std::clamp<int>(static_cast<int>(chosen_) + lanesDown, 0, allLanes.size() - 1));
}

Lane BattlefieldView::laneAt(Vec at) const {
  if (at.y < strip(Lane::Centre).y) return Lane::Upper;
  return at.y < strip(Lane::Lower).y ? Lane::Centre : Lane::Lower;
}

void BattlefieldView::pressed(Vec at) { pressedAt_ = finger_ = at; }

void BattlefieldView::dragged(Vec at) {
  if (finger_ == pressedAt_ && std::abs(at.x - pressedAt_.x) < tapSlack) return;
  Camera& view = camera(laneAt(pressedAt_));
  view = {leftFor(view.left + widthSeen / 2 - (at.x - finger_.x) / unit), now() + secondsLeftAlone};
  finger_ = at;
}

void BattlefieldView::released(Vec) {
  if (finger_ == pressedAt_) chosen_ = laneAt(pressedAt_);
}

// --- events ----------------------------------------------------------------------------------------------------------

void BattlefieldView::show(const LaneEvent& event) {
  using enum LaneEvent::Kind;
  const std::string amount = std::to_string(event.amount);
  switch (event.kind) {
    case Summoned:
    case Returned:
      return puff(event.to, "reveal_glow", 260, gold);
    case Spawned:
      return puff(event.to, "reveal_glow", 300, violet);
    case BossCame:
      camera(Lane::Centre) = {leftFor(lastX), now() + secondsOnTheBoss};
      puff(event.to, "reveal_rays", 600, violet);
      return announce("ボス出現！");
    case Dealt:
      return showBlow(event, white, 38);
    case Critical:
      return showBlow(event, gold, 50);
    case Taken:
      return showBlow(event, red, 34);
    case Barred:
      return puff(event.to, "boss_700_shield", 200, blue);
    case Healed:
      poses_[event.by.id].healed = now();
      return count(event, green, 34, "+");
    case Rose:
      puff(event.to, "reveal_rays", 340, gold);
      return say(event.to, "復活！", gold);
    case Fell:
      return puff(event.to, "particle_smoke", 170);
    case Cost:
      return count(event, blue, 28, "コスト+");
    case BonusCoins:
      return announce("銀貨を" + amount + "枚見つけた！");
    case BonusActionPoint:
      return announce("APを" + amount + "見つけた！");
    case BonusPick:
      return announce("お宝を見つけた！");
  }
}

void BattlefieldView::showBlow(const LaneEvent& event, Colour colour, float size) {
  constexpr float poseSeconds = 0.4f;  // at high speed a pose would never end, and a tint never fade
  double& struck = poses_[event.by.id].struck;
  if (since(struck) > poseSeconds) {
    struck = now();
    if (std::abs(event.to.x - event.by.x) > shotFrom) {
      const auto figure = std::ranges::find(field_->figures, event.by.id, [](auto& one) { return one.body.id; });
      const bool ours = figure != field_->figures.end(), arrow = ours && figure->kit().kind == HitKind::Physics;
      sparks_.push_back({event.by, event.to, now(), shotSeconds, arrow ? 84.0f : 56.0f, ours ? white : violet,
                         arrow ? "lane_arrow" : "particle_star"});
    }
  }
  double& hurt = poses_[event.to.id].hurt;
  if (since(hurt) > poseSeconds) hurt = now();
  count(event, colour, size);
}

void BattlefieldView::count(const LaneEvent& event, Colour colour, float size, const std::string& sign) {
  if (event.amount == 0 && event.kind == LaneEvent::Kind::Healed) return;
  auto same = std::ranges::find_if(sparks_, [&](const Spark& spark) {
    return !spark.picture && spark.kind == event.kind && spark.to.lane == event.to.lane &&
           std::abs(spark.to.x - event.to.x) < mergeWay && since(spark.born) < mergeSeconds;
  });
  if (same == sparks_.end()) {
    same = sparks_.insert(same, {event.to, event.to, now(), numberSeconds, size, colour, nullptr, "", event.kind});
  }
  same->amount += event.amount;
  same->text = sign + std::to_string(same->amount);
}

void BattlefieldView::say(const LaneEvent::Who& who, std::string text, Colour colour) {
  sparks_.push_back({who, who, now(), wordSeconds, 44, colour, nullptr, std::move(text)});
}

void BattlefieldView::puff(const LaneEvent::Who& who, const char* picture, float size, Colour colour) {
  sparks_.push_back({who, who, now(), puffSeconds, size, colour, picture});
}

void BattlefieldView::announce(std::string text) {
  banner_ = std::move(text);
  bannerSince_ = now();
}

}  // namespace mirewell
