/*
 * Leads a phantom battle through preparation, battle and result, and books the outcome in the
 * player's record. StartBattle creates the battle, update turns game time into ticks and passes
 * their hits to the effects, and finish stores wave and medals. The battle object survives into
 * the result state, until prepare discards it. Methods called in the wrong state do nothing.
 */
#include "phantom_defense/phantom_defense_manager.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/world.h"
#include "phantom_defense/defenders.h"

namespace mirewell {
namespace {

using enum PhantomDefenseState;

constexpr std::array speeds{1, 2, 5};

PhantomDefenseData& progress() { return saved<PhantomDefenseData>(); }

}  // namespace

void PhantomDefenseManager::prepare() {
  state_ = Preparation;
  battle_.reset();
  effects_ = {};
  owed_ = 0;
}

void PhantomDefenseManager::StartBattle() {
  if (state_ != Preparation) return;
  PhantomSetup setup = preparePhantomBattle(progress());
  // Must be checked before the setup is moved away. The state stays at preparation.
  if (setup.allies.empty()) {
    return log(LogLevel::Warning,
               "[PhantomDefenseManager] 編成にキャラクターが1体も設定されていないため、バトルを開始できません。");
  }
  battle_.emplace(std::move(setup));
  state_ = Battle;
}

// A long step is not caught up with: at most a tenth of a second counts.
void PhantomDefenseManager::update() {
  // Runs in each state, so popups and shaking also fade out after the battle.
  effects_.pass(world().clock.gameStep());
  if (state_ != Battle) return;
  const float interval = phantomTickSeconds / static_cast<float>(speed());
  owed_ += world().clock.gameStep();
  for (int left = 2 * speed(); owed_ >= interval;) {
    // Allows at most 2 ticks per update at speed 1 and 10 at speed 5, then drops the remaining
    // debt. Otherwise the rest under one interval is carried over.
    owed_ = --left == 0 ? 0 : owed_ - interval;
    for (const PhantomHit& hit : battle_->tick()) effects_.add(hit);
  }
  if (battle_->ended()) finish();
}

// Retiring keeps the medals and waves earned so far. Since finish leaves the battle state, the
// reward is booked once.
void PhantomDefenseManager::Retire() {
  if (state_ == Battle) finish();
}

void PhantomDefenseManager::finish() {
  state_ = Result;
  progress().highestWave = std::max(progress().highestWave, battle_->highestClearedWave());
  progress().medalCount += battle_->medals();
  saveSoon();
}

void PhantomDefenseManager::ReturnToPreparation() {
  if (state_ == Result) prepare();
}

std::string PhantomDefenseManager::crystalText() const {
  // Without a battle only maxHp is given and hp takes its value from it, so the crystal reads as
  // full.
  const PhantomUnit crystal =
      battle_ ? battle_->crystal() : PhantomUnit{.maxHp = preparePhantomBattle(progress()).crystalHp};
  return fill("{0} / {1}", {std::to_string(crystal.hp), std::to_string(crystal.maxHp)});
}

int PhantomDefenseManager::speed() const {
  // A stored speed that is not in the list counts as 1.
  return std::ranges::count(speeds, progress().lastGameSpeed) > 0 ? progress().lastGameSpeed : speeds.front();
}

void PhantomDefenseManager::OnSpeedButtonClicked() {
  // Needs the speeds in ascending order: 1 leads to 2, 2 to 5, and 5 back to 1.
  const auto* next = std::ranges::upper_bound(speeds, speed());
  progress().lastGameSpeed = next == speeds.end() ? speeds.front() : *next;
  saveSoon();
}

std::string PhantomDefenseManager::buy(DefenseTreeNodeType node) {
  // The save waits until the running code has ended, so it includes the purchase made on the next
  // line.
  saveSoon();
  return levelUpNode(progress(), node);
}

std::string PhantomDefenseManager::buyAura(int characterNumber) {
  saveSoon();
  return levelUpAura(progress(), characterNumber);
}

DailySkips PhantomDefenseManager::skips() {
  saveSoon();
  return {progress(), world().clock.now()};
}

}  // namespace mirewell
