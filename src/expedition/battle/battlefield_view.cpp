// Where the views look, what a finger does to them, and what the battle's events become.
#include "expedition/battle/battlefield_view.h"

#include <cmath>

#include "engine/world.h"

namespace mirewell {
namespace {

constexpr float secondsLeftAlone = 3, secondsOnTheBoss = 2;
// The step is a share of the distance still left, so a view starts fast and settles softly: 10
// units away it moves 0.6, then 0.564, and about eleven steps halve any distance.
constexpr float followShare = 0.06f;  // of the way to the front, in each step
constexpr float lookAhead = 0.6f, guardsPost = 10;
constexpr float tapSlack = 24;

constexpr float shotSeconds = 0.16f, puffSeconds = 0.45f;
constexpr float mergeSeconds = 0.4f, mergeWay = 0.9f;  // numbers that follow each other so closely become one
constexpr float shotFrom = 1.4f;                       // who strikes from further away is seen to shoot

constexpr Colour blue{160, 214, 255, 255};
constexpr Tally cost{28, blue, "コスト+"}, tidings{44, inks::gold};

struct Landscape {
  std::string picture;
};
void fields(Fields& f, Landscape& row) { f("picture", row.picture); }

const std::vector<Landscape>& landscapes() {
  return masterTable([] {
    constexpr const char* file = "expedition/lane_landscapes.json";
    auto rows = readTable<Landscape>(file, "landscapes");
    // watch() takes a landscape out of its list for each lane, so with fewer rows than lanes it
    // would draw from an empty list.
    needThat(rows.size() >= allLanes.size(), file, "landscapes", "each of the three lanes needs one of its own");
    return rows;
  });
}

}  // namespace

// Starts the view afresh for a battle. Poses are kept by body id, and ids begin again in each
// field, so old poses would otherwise pass to new bodies.
void BattlefieldView::watch(const LaneField& field, bool lanesTogether) {
  field_ = &field;
  together_ = lanesTogether;
  chosen_ = Lane::Centre;
  cameras_ = {};
  poses_.clear();
  time_ = 0;
  // The banner is stamped with time_, so this has to come after the clock is set back.
  announce(field.setup.kind == LaneKind::Boss ? "ボスを倒せ！" : "召喚陣を壊せ！");

  std::vector<Landscape> left = landscapes();
  // A generator of its own, from the battle's seed: the same battle gets the same landscapes, and
  // the field's own random sequence is not disturbed.
  Random chance(field.setup.seed);
  for (Scenery& scenery : sceneries_) {
    const auto drawn = chance.among(left);
    scenery = {.landscape = drawn->picture};
    // Taken out of the local copy, so no two lanes share a row. The picture had to be copied
    // before, as `drawn` no longer points to it after this.
    left.erase(drawn);
  }
}

// Looks up without adding an entry; a body that has neither struck, been hurt nor healed anyone
// gets the default pose.
Pose BattlefieldView::poseOf(const LaneBody& body) const {
  const auto found = poses_.find(body.id);
  return found == poses_.end() ? Pose{} : found->second;
}

// --- views -----------------------------------------------------------------------------------------------------------

void BattlefieldView::update() {
  if (!field_) return;
  constexpr float step = 1.0f / stepsPerSecond;
  time_ += step;
  for (const Lane lane : allLanes) {
    sceneryOf(lane).sparks.move(step);
    sceneryOf(lane).numbers.move(step);
    Camera& view = camera(lane);
    // Sparks and numbers have already moved, so they go on while the view is held. With lanes
    // together all three share one camera, and only the chosen lane may pull it, or three fronts
    // would tug at it in each step.
    if (time_ < view.heldUntil || (together_ && lane != chosen_)) continue;
    view.left += (leftFor(frontOf(lane)) - view.left) * followShare;
  }
}

float BattlefieldView::leftFor(float middle) { return std::clamp(middle - widthSeen / 2, firstX, lastX - widthSeen); }

// The foremost figure, or a monster that has got past it. A side lane that nobody has entered shows its guards.
float BattlefieldView::frontOf(Lane lane) const {
  std::optional<float> front;
  for (const LaneFigure& figure : field_->figures) {
    if (figure.body.lane == lane) front = std::max(front.value_or(firstX), figure.body.x + lookAhead);
  }
  // An empty lane that is chosen shows its near end, where a summoned figure will come in.
  if (!front) return lane == Lane::Centre || lane == chosen_ ? firstX : guardsPost;
  for (const LaneMonster& monster : field_->monsters) {
    // Guards and treasures are not in the wave and do not pull the view back. With figures at 4
    // and 6 the front is 6.6; a wave monster at 5 makes it 5.
    if (monster.inWave() && monster.body.lane == lane) front = std::min(*front, monster.body.x);
  }
  return *front;
}

void BattlefieldView::moveChoice(int lanesDown) {
  // Stops at the outer lanes instead of going round: one up from Upper stays Upper.
  chosen_ = static_cast<Lane>(std::clamp<int>(static_cast<int>(chosen_) + lanesDown, 0, allLanes.size() - 1));
}

Lane BattlefieldView::laneAt(Vec at) const {
  // Only the upper edges of the two lower strips are compared, so a point above all strips counts
  // as Upper and one below them as Lower.
  if (at.y < strip(Lane::Centre).y) return Lane::Upper;
  return at.y < strip(Lane::Lower).y ? Lane::Centre : Lane::Lower;
}

// While finger_ equals pressedAt_ the touch still counts as a tap; dragged() and released() both
// rely on that.
void BattlefieldView::pressed(Vec at) { pressedAt_ = finger_ = at; }

void BattlefieldView::dragged(Vec at) {
  if (finger_ == pressedAt_ && std::abs(at.x - pressedAt_.x) < tapSlack) return;
  // The lane is the one where the press began, so a finger that strays into another strip keeps
  // moving the same view.
  Camera& view = camera(laneAt(pressedAt_));
  // The lane follows the finger, so the view goes the other way: 300 to the right on the screen is
  // 2 units to the left. leftFor wants a middle, hence the half width. Each drag begins the hold
  // anew.
  view = {leftFor(view.left + widthSeen / 2 - (at.x - finger_.x) / unit), time_ + secondsLeftAlone};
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
      return puff(event.to, "reveal_glow", 260, inks::gold);
    case Spawned:
      return puff(event.to, "reveal_glow", 300, inks::magic);
    case BossCame:
      // Jumps there at once, even out of a drag, and the hold keeps update() from pulling the view
      // back to the front.
      camera(Lane::Centre) = {leftFor(lastX), time_ + secondsOnTheBoss};
      puff(event.to, "reveal_rays", 600, inks::magic);
      return announce("ボス出現！");
    case Dealt:
      return showBlow(event, tallies::dealt);
    case Critical:
      return showBlow(event, tallies::critical);
    case Taken:
      return showBlow(event, tallies::taken);
    case Barred:
      return puff(event.to, "boss_700_shield", 200, blue);
    case Healed:
      // The pose belongs to the healer, and she takes it even when the heal gave nothing and no
      // number appears.
      poses_[event.by.id].healed = time_;
      return count(event, tallies::healed);
    case Rose:
      puff(event.to, "reveal_rays", 340, inks::gold);
      return sceneryOf(event.to.lane).numbers.say(tidings, "復活！", point(event.to.x, event.to.height + 1));
    case Fell:
      return puff(event.to, "particle_smoke", 170);
    case Cost:
      return count(event, cost);
    case BonusCoins:
      return announce("銀貨を" + amount + "枚見つけた！");
    case BonusActionPoint:
      return announce("APを" + amount + "見つけた！");
    case BonusPick:
      return announce("お宝を見つけた！");
  }
}

void BattlefieldView::showBlow(const LaneEvent& event, const Tally& kind) {
  constexpr float poseSeconds = 0.4f;  // at high speed a pose would never end, and a tint never fade
  float& struck = poses_[event.by.id].struck;
  // The shot hangs on the same pause as the pose: a strike of several hits sends one projectile,
  // while each hit still adds its number below.
  if (time_ - struck > poseSeconds) {
    struck = time_;
    if (std::abs(event.to.x - event.by.x) > shotFrom) {
      const auto figure = std::ranges::find(field_->figures, event.by.id, [](auto& one) { return one.body.id; });
      // `ours` has to be tested first, since a striker that is no figure leaves `figure` at the
      // end of the list.
      const bool ours = figure != field_->figures.end(), arrow = ours && figure->kit().kind == HitKind::Physics;
      sceneryOf(event.to.lane)
          .sparks.add({arrow ? "lane_arrow" : "particle_star", arrow ? 84.0f : 56.0f, shotSeconds,
                       point(event.by.x, event.by.height), point(event.to.x, event.to.height),
                       ours ? inks::white : inks::magic});
    }
  }
  float& hurt = poses_[event.to.id].hurt;
  if (time_ - hurt > poseSeconds) hurt = time_;
  count(event, kind);
}

void BattlefieldView::count(const LaneEvent& event, const Tally& kind) {
  if (event.amount == 0 && event.kind == LaneEvent::Kind::Healed) return;
  // The remainder gives -56, 0 or 56: Taken stands left, Dealt in the middle, Critical, Healed and
  // Cost right. A new Kind put in between would shift the columns.
  const float aside = static_cast<float>(static_cast<int>(event.kind) % 3 - 1) * 56;  // each kind has its column
  // Rounds the place to a stretch of 0.9 units, so that numbers can merge though their target
  // moves a little: 3.2 and 4.0 both give 4, while 4.4 gives 5.
  const int stretch = static_cast<int>(std::lround(event.to.x / mergeWay));
  sceneryOf(event.to.lane)
      .numbers.count(kind, event.amount, point(event.to.x, event.to.height) + Vec{aside, -40}, {stretch, mergeSeconds});
}

void BattlefieldView::puff(const LaneEvent::Who& who, const char* picture, float size, Colour colour) {
  sceneryOf(who.lane).sparks.add(
      {.picture = picture, .size = size, .seconds = puffSeconds, .from = point(who.x, who.height), .tint = colour});
}

}  // namespace mirewell
