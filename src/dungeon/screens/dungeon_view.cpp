/*
 * Turns the run's stage and its events into moving pictures without changing the run. show() sets
 * up the figures and foes for a run, tell() notes the moments at which something happened, and
 * update() moves the camera, the figures and the effects on by one fixed step. Those moments are
 * all measured on time_, which restarts with each shown run. Walkers share their index with the
 * stage's party and foes with its enemies, so both lists must keep that order.
 */
#include "dungeon/screens/dungeon_view.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

#include "engine/world.h"

namespace mirewell {
namespace {

constexpr float step = 1.0f / stepsPerSecond;

constexpr float figureHeight = 130, smallHeight = 124, bigHeight = 216;
constexpr float flyersScale = 260;  // from their height in the fight to the screen
constexpr float mergeInACrowd = 0.2f;
constexpr float secondsToUnpack = 0.1f;
constexpr float arrivalShake = 18, deadlyShake = 10;
constexpr float secondsBetweenGlows = 4;  // at any speed: what covers the view must not flicker
constexpr float servantsBehind = 1.4f, servantWay = 0.7f;

// The party often stands on one spot, so it is fanned out: backward by frames, and upward by who is drawn behind whom.
constexpr float fanOfTouchers = 1, fanOfOthers = 2, fanHeight = 42;
constexpr float lastPlace = 4.2f;  // from the middle: who stands there is still whole on the screen

constexpr Colour physics{255, 236, 160, 255};

// What keeps a fight readable when it is fast.
struct Calm {
  int speed;
  float merge;         // seconds within which numbers are added up
  float follow;        // how much of their way figures go in a step
  float scroll;        // the same of the floors
  bool asOne = false;  // the party has one number for its losses and one for its heals
};
// Speed, merge, follow, scroll, asOne. At speeds 1 and 2 figures are drawn right where they stand;
// faster ones smooth the way and add up numbers.
constexpr std::array<Calm, 4> calms{
    {{1, 0, 1, 0.13f}, {2, 0, 1, 0.13f}, {5, 0.4f, 0.6f, 0.16f, true}, {20, 0.5f, 0.35f, 0.3f, true}}};
static_assert(calms.size() == gameSpeeds.size());
// The speed must have a row of its own in the table, as the found row is read without a check. The
// assertion above compares only the counts.
const Calm& calmAt(int speed) { return *std::ranges::find(calms, speed, &Calm::speed); }

}  // namespace

// --- what happens ----------------------------------------------------------------------------------------------------

void DungeonView::show(const DungeonRun* run) {
  run_ = run;
  onEnable();
  walkers_.clear();
  foes_.clear();
  banner_ = {};
  glow_ = {};
  // Since time starts again at 0, moments kept from the last run would lie in the future; that is
  // why the banner and glow are reset as well.
  time_ = shake_ = 0;
  rareFloor_ = -1;
  if (!run_) return;
  // Set directly, so that a run beginning on a deep floor does not scroll down to it.
  camera_ = static_cast<float>(stage().floor);
  for (const PartyFigure& figure : stage().party) {
    walkers_.push_back({.feet = {drawnX(figure), static_cast<float>(figure.floor)}});
  }
  order_.resize(walkers_.size());
  std::iota(order_.begin(), order_.end(), size_t{0});
  std::ranges::sort(order_, {}, [&](size_t i) { return stage().party[i].kit().depth; });
  // Who is drawn first stands highest and so shows above those in front. With 6 open frames and a
  // party of 3 the rise is 7, and the heights are 21, 14 and 7.
  const float rise = fanHeight / static_cast<float>(stage().setup.openFrames);
  for (size_t rank = 0; rank < order_.size(); ++rank) {
    walkers_[order_[rank]].feet.height = rise * static_cast<float>(order_.size() - rank);
  }
  meetFoes();
  newFaces_ = time_;
}

void DungeonView::onEnable() {
  sparks_.clear();
  numbers_.clear();
  loot_.clear();
}

void DungeonView::tell(const RunEvent& event) {
  // Under the energy-saving cover only that counts which can still be seen later.
  const bool lasts = std::holds_alternative<FloorReached>(event) || std::holds_alternative<BossMoved>(event);
  // Both lasting events change what the foes look like from then on, so missing one would leave
  // wrong figures when the view returns. Kinds of event without a handler end in the empty
  // template.
  if (shown() || lasts) std::visit([this](const auto& what) { on(what); }, event);
}

DungeonView::Foe DungeonView::foeOf(const MonsterRow& monster) {
  return {.row = &monster,
          .picture = monster.picture,
          .height = monster.big ? bigHeight : smallHeight,
          .breath = 0.96f,
          .breathSeconds = monster.big ? 0.9f : 0.35f};
}

DungeonView::Foe DungeonView::foeOf(const BossRow& boss) {
  const BossLook& look = bossLook(boss.picture);
  Foe foe{&boss, boss.picture, look.height, look.breath, look.breathSeconds};
  foe.ground = look.ground;
  if (look.aura) foe.auras.push_back(look.aura);
  if (boss.healPerSecond > 0) foe.auras.push_back(&standingHeal);
  return foe;
}

// Starts the floor afresh: auras, servants, rage and the moves already seen belong to the foes of
// one floor and must not reach the next.
void DungeonView::meetFoes() {
  foes_.clear();
  servants_.clear();
  seenMoves_.clear();
  rage_ = false;
  // True for floors such as 100 and 101, but not for 102.
  if (stage().floor % 100 <= 1) newFaces_ = time_;  // a boss, or those who live below
  for (const Enemy& enemy : stage().enemies) {
    // An enemy without a boss row is taken to be a monster, which the cast relies on.
    foes_.push_back(enemy.boss ? foeOf(*enemy.boss) : foeOf(static_cast<const MonsterRow&>(*enemy.row)));
    foes_.back().at = {enemy.body.x, static_cast<float>(stage().floor)};
    // The banner's start also times the boss's landing in update(), so it is needed even without a
    // text.
    if (enemy.boss) banner_ = {"", time_};  // behind its plate
    if (!enemy.rare) continue;
    banner_ = {"レアステージ！", time_};
    rareFloor_ = stage().floor;
  }
}

// Events name a figure by its frame, which need not be its place in the party. The frame must
// belong to someone in the party, or the result lies past the end.
size_t DungeonView::indexOf(int frame) const {
  const auto figure = std::ranges::find(stage().party, frame, &PartyFigure::frame);
  return static_cast<size_t>(figure - stage().party.begin());
}

Spot DungeonView::headOf(size_t index) const {
  return walkers_[index].feet.above(figureHeight + hoverOf(stage().party[index]));
}

float DungeonView::hoverOf(const PartyFigure& figure) const {
  return figure.row().reach == Reach::Flying ? stage().setup.rules->flyersHeight * flyersScale : 0;
}

void DungeonView::shoot(const Spot& from, const Spot& to, Colour tint) {
  // Start and end are points on the tall picture of all floors, so a shot stays with its floor
  // while the camera scrolls.
  sparks_.add({"particle_star", 42, 0.14f, from.point(), to.point(), tint});
}

void DungeonView::count(const Tally& kind, int target, int64_t amount, const Spot& at) {
  // The longer window wins: a crowd at speed 1 gets 0.2 seconds, while at speed 5 it is 0.4 either
  // way.
  const float merge =
      std::max(calmAt(stage().setup.speed).merge, stage().party.size() > frontFrames ? mergeInACrowd : 0);
  numbers_.count(kind, amount, at.point() + Vec{sparks_.spread(56), sparks_.spread(30)}, {target, merge});
}

void DungeonView::drop(const char* picture, Spot at, const Object& goal) {
  at.x += sparks_.spread(0.7f);
  loot_.drop(picture, at, goal.box.centre());
}

// Whose number a loss or a heal is added to.
int DungeonView::tallyOf(int frame) const { return calmAt(stage().setup.speed).asOne ? 0 : frame; }

void DungeonView::on(const EnemyHit& hit) {
  const size_t index = indexOf(hit.frame);
  Foe& foe = foes_[static_cast<size_t>(hit.place)];
  showAct(index, &Pose::struck);
  showHurt(foe);
  // At the speeds where the party counts as one, critical hits are shown as ordinary ones.
  const bool big = hit.critical && !calmAt(stage().setup.speed).asOne;
  const float height = std::min(foe.height, bigHeight) * 0.8f;  // a boss has its bar above
  // The target is the enemy's place, not the striker's frame, so hits by different figures can
  // share one number.
  count(big ? tallies::critical : tallies::dealt, hit.place, hit.loss, foe.at.above(height));
  if (stage().party[index].kit().way == Way::Touches) return;
  shoot(headOf(index).above(-figureHeight / 2), foe.at.above(foe.height / 2),
        hit.kind == HitKind::Magic ? inks::magic : physics);
}

void DungeonView::on(const ShieldHit& hit) {
  showAct(indexOf(hit.frame), &Pose::struck);
  // The event is shown on the first foe, and without a number.
  showHurt(foes_.front());
}

// A boss that is hit many times a second would flicker.
void DungeonView::showHurt(Foe& foe) {
  if (!bossStands() || !calmAt(stage().setup.speed).asOne) foe.pose.hurt = time_;
}

void DungeonView::on(const FigureHit& hit) {
  const size_t index = indexOf(hit.frame);
  if (hit.way == FigureHit::Way::Servant && !servants_.empty()) {
    // The servant whose last strike is longest ago leaps, so they take turns.
    const auto striker = std::ranges::min_element(servants_, {}, &Pose::struck);
    showStrike(*striker, servantAt(static_cast<size_t>(striker - servants_.begin())).above(servantHeight / 2), index);
  } else if (Foe* striker = strikerOf(*hit.enemy)) {
    showStrike(striker->pose, striker->at.above(striker->height / 2), index);
  }
  // A barrier stops the flinch, the shake and the number, but the strike itself has already been
  // shown.
  if (hit.barrier) return;
  walkers_[index].pose.hurt = time_;
  // Taking the larger one keeps a deadly hit from cutting short the stronger shake of an arrival.
  if (hit.way == FigureHit::Way::Deadly) shake_ = std::max(shake_, deadlyShake);
  count(tallies::taken, tallyOf(hit.frame), hit.loss, headOf(index));
}

// Two small monsters may be of one kind: the one whose turn it seems to be leaps.
DungeonView::Foe* DungeonView::strikerOf(const EnemyRow& enemy) {
  Foe* striker = nullptr;
  for (Foe& foe : foes_) {
    // On equal moments the first in the list is kept, so two that have not struck yet begin in
    // order.
    if (foe.row == &enemy && (!striker || foe.pose.struck < striker->pose.struck)) striker = &foe;
  }
  return striker;
}

void DungeonView::showStrike(Pose& pose, const Spot& from, size_t index) {
  pose.struck = time_;
  shoot(from, headOf(index).above(-figureHeight / 2), inks::danger);
}

// The member pointer picks which moment is set. The speed is taken anew with each act, so the
// motion fits the pace at that time.
void DungeonView::showAct(size_t index, float Pose::*act) {
  Pose& pose = walkers_[index].pose;
  pose.*act = time_;
  pose.speed = stage().party[index].animationSpeed(stage().setup.pace());
}

// Servants line up to the left of the boss: with the boss at 3, the first two stand at 1.6 and
// 0.9.
Spot DungeonView::servantAt(size_t place) const {
  const Spot& boss = foes_.front().at;
  return {boss.x - servantsBehind - servantWay * static_cast<float>(place), boss.floor};
}

void DungeonView::on(const FigureHealed& healed) { showAct(indexOf(healed.frame), &Pose::healed); }

void DungeonView::on(const FigureRegained& regained) {
  count(tallies::healed, tallyOf(regained.frame), regained.amount, headOf(indexOf(regained.frame)));
}

void DungeonView::on(const FigureFell& fell) {
  const size_t index = indexOf(fell.frame);
  walkers_[index].fell = time_;
  sparks_.scatter("particle_smoke", 4, headOf(index).point());
}

void DungeonView::on(const FigureRose& rose) {
  sparks_.scatter("particle_star", 12, headOf(indexOf(rose.frame)).point(), inks::gold);
}

void DungeonView::on(const EnemyFell& fell) {
  Foe& foe = foes_[static_cast<size_t>(fell.place)];
  // The foe is only marked and stays in the list, as removing it would shift the places that later
  // events refer to.
  foe.fell = time_;
  sparks_.scatter("particle_smoke", 3, foe.at.above(foe.height / 3).point());
  if (fell.gold > 0) drop("drop_gold", foe.at, *goldGoal);
  if (fell.stone > 0) drop("drop_stone", foe.at, *stoneGoal);
  // Only foes taller than a big monster go out with a shake and a burst of stars.
  if (foe.height <= bigHeight) return;
  shake_ = arrivalShake;
  sparks_.scatter("particle_star", 24, foe.at.above(foe.height / 2).point(), inks::gold);
}

void DungeonView::on(const SpecialFound& found) {
  if (found.floor != stage().floor || foes_.empty()) return;  // of a skipped floor
  const Currency special = stage().setup.rules->specialDrop;
  const char* picture = special == Currency::RainbowCrystal ? "drop_crystal" : pictureOf(special);
  drop(picture, foes_.front().at, *specialGoal);
}

void DungeonView::on(const BossMoved& moved) {
  const MoveShow* show = moveShow(moved.effect);
  if (!show) return;
  const bool again = std::ranges::count(seenMoves_, show) > 0;
  // A new glow needs 4 seconds since the last, unless a move seen for the first time replaces a
  // faint repeat. A first move that is held back is not noted as seen, so it still gets its full
  // show later.
  if (since(glow_.since) >= secondsBetweenGlows || (glow_.again && !again)) {
    glow_ = {show, time_, again};
    if (!again) seenMoves_.push_back(show);
  }
  // What follows applies even when the glow was held back, because the boss's figure, aura,
  // servants and rage outlast it.
  if (show->figure > 0) {
    foes_.front().picture = moved.enemy->picture + "_" + std::to_string(show->figure);
  }
  if (show->aura) foes_.front().auras.push_back(show->aura);
  // The number of servants only grows during a fight; a move that brings fewer takes none away.
  servants_.resize(std::max(servants_.size(), static_cast<size_t>(show->servants)));
  rage_ = rage_ || show->rage;
}

// Behind the boss, where the party's hits do not push it away.
void DungeonView::on(const BossHealed& healed) {
  // Keeps the boss's heals apart from the party's, which are counted under 0 or a real frame.
  constexpr int nobodysFrame = -1;
  const Spot& boss = foes_.front().at;
  count(tallies::healed, nobodysFrame, healed.amount, {boss.x - 1.7f, boss.floor, bigHeight});
}

void DungeonView::on(const FloorReached&) {
  meetFoes();
  numbers_.fadeAll();
}

// --- movement --------------------------------------------------------------------------------------------------------

void DungeonView::update() {
  if (!run_ || world().clock.timeScale() == 0) return;
  const float before = time_;
  time_ += step;
  // Fades by 12 percent a step: 18 falls to 15.84, and to less than half after six steps.
  shake_ *= 0.88f;
  // The stage may already count one floor further when the goal is done; the view stays on the
  // goal.
  const float floor = static_cast<float>(std::min(stage().floor, stage().setup.goal));
  // Covers a fixed part of what is left. At speed 1, going from floor 3 to 4 gives 3.13, then
  // 3.24, and so on, slowing toward the end.
  camera_ += (floor - camera_) * calmAt(stage().setup.speed).scroll;
  followParty();
  sparks_.move(step);
  numbers_.move(step);
  loot_.move(step, [this](const Spot& at) { return visited(at); });

  // True in the single step that crosses the moment, so each effect below starts once and not in
  // every later step.
  const auto passes = [&](float moment) { return before < moment && time_ >= moment; };
  // The shake comes when the glow has run its time, and only for a move that was new.
  if (glow_.move && !glow_.again && passes(glow_.since + glow_.move->seconds))
    shake_ = std::max(shake_, glow_.move->shake);
  if (stage().setup.skipFrom >= 100 && passes(secondsToUnpack)) unpackSkippedLoot();
  if (bossStands() && passes(banner_.since + secondsToArrive)) {
    shake_ = arrivalShake;
    sparks_.scatter("particle_smoke", 10, foes_.front().at.point());
  }
}

// What the floors before the start have brought lies there with the party.
void DungeonView::unpackSkippedLoot() {
  constexpr int heap = 9;
  for (int i = 0; i < heap; ++i) {
    const Spot at{walkers_.front().feet.x + static_cast<float>(i - heap / 2) * 0.3f, camera_};
    // Every third piece is stone if the run has any: 3 stones and 6 gold, otherwise 9 gold, spread
    // from 1.2 left to 1.2 right of the first figure.
    if (i % 3 == 0 && stage().totals.stone > 0) {
      drop("drop_stone", at, *stoneGoal);
    } else {
      drop("drop_gold", at, *goldGoal);
    }
  }
}

// Near the edge that the party has come from, its fan closes.
float DungeonView::drawnX(const PartyFigure& figure) const {
  const auto ahead = static_cast<float>(figure.body.facing);
  // The distance to the edge behind the figure: facing right at -4, it has 0.2 left.
  const float room = lastPlace + figure.body.x * ahead;
  const float fan = std::min(room, figure.kit().way == Way::Touches ? fanOfTouchers : fanOfOthers);
  // The first frame stands at its true place and the last one a whole fan behind. There must be at
  // least two open frames to divide by.
  const float share = static_cast<float>(figure.frame) / static_cast<float>(stage().setup.openFrames - 1);
  // Room also holds figures that are beyond the edge. Facing right at -5, room is -0.8, the
  // smaller value wins, and the figure is drawn at -4.2.
  return figure.body.x - ahead * std::min(room, fan * share);
}

void DungeonView::followParty() {
  const float follow = calmAt(stage().setup.speed).follow;
  for (size_t i = 0; i < walkers_.size(); ++i) {
    const PartyFigure& figure = stage().party[i];
    Spot& feet = walkers_[i].feet;
    const float floor = static_cast<float>(figure.floor);
    const bool climbsDown = floor - feet.floor > 0.03f;
    // The way down is slowed even where figures otherwise follow at once, so that the descent can
    // be seen. At 0.2 a step, one floor takes 16 steps until the rest is under 0.03 and the feet
    // snap to the floor.
    const float pull = climbsDown ? std::min(follow, 0.2f) : follow;
    feet.x += (drawnX(figure) - feet.x) * pull;
    feet.floor = climbsDown ? feet.floor + (floor - feet.floor) * pull : floor;
  }
}

// Loot on a floor already left counts as visited, since nobody will pass there again. On the
// current floor someone still standing must be within 0.4, measured from the true place and not
// from the fanned-out picture.
bool DungeonView::visited(const Spot& at) const {
  constexpr float near = 0.4f;
  return at.floor < static_cast<float>(stage().floor) || std::ranges::any_of(stage().party, [&](const auto& figure) {
           return !figure.fallen && std::abs(figure.body.x - at.x) < near;
         });
}

}  // namespace mirewell
