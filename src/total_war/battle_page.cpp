/*
 * Runs one battle of total war on its page. begin sets up battle_ and starts fight, which advances
 * it once per step and shows each step until it is over; finish then settles the total and opens
 * the result. The chosen speed is read from the saved data and given to both the battle and the
 * clock. onDisable gives back the clock and the music, and begin must have made a battle before
 * the other methods use it.
 */
#include "total_war/battle_page.h"

#include <array>
#include <limits>

#include "engine/world.h"

namespace mirewell {
namespace {

constexpr double secondsBetweenTaps = 0.1, secondsToResult = 1.5;
constexpr int lastCelebratedRank = 100, burningRank = 50;
constexpr int confettiForARecord = 60;
constexpr std::array barLooks{"warBar_1", "warBar_3", "warBar_4", "warBar_5", "warBar_6"};

const WarSpeed& chosenSpeed() { return warSpeed(saved<TotalWarData>().gameSpeed_TW); }

// True for 10, 20 and so on up to 100.
bool isCelebrated(int passed) { return passed % 10 == 0 && passed <= lastCelebratedRank; }

// Two colours take turns, and every tenth rank brings in the next one.
const char* barAfter(int passed) {
  // 8, 9, 10, 11 and 12 passed ranks give the looks 0, 1, 2, 1, 2. Neighbours always differ, which
  // keeps the front bar apart from the one behind it. From 100 on the tens stand still and two
  // looks go on taking turns.
  const int tens = std::min(passed, lastCelebratedRank) / 10, turn = (tens + passed) % 2;
  return barLooks[static_cast<size_t>(tens + turn) % barLooks.size()];
}

std::string withCommas(int64_t number) {
  std::string text = std::to_string(number);
  // Goes from the end, so the places still to come do not shift: 1234567 gets a comma at 4, then
  // at 1. The place is signed and drops to zero or below for short numbers, which ends the loop.
  for (auto place = std::ssize(text) - 3; place > 0; place -= 3) text.insert(static_cast<size_t>(place), ",");
  return text;
}

}  // namespace

void TotalDamageManager::begin() {
  // The battle gets a random source of its own, and takes just this one number from the world's.
  const auto seed = static_cast<uint64_t>(world().random.between(0, std::numeric_limits<int>::max()));
  battle_.emplace(warSetup(saved<CharacterData>(), belongings()), chosenSpeed(), Random(seed));
  rank_ = 1;
  present(object(), {{"warCounter", true}, {"warFlames", false}, {"warTenthRank", false}, {"warResultEffect", false}});
  object().show();
  object().act("Run_BGM_TWScreenInBattle");
  field_->show(&*battle_);
  GameSpeedSetting();
  routine(fight());
}

void TotalDamageManager::onDisable() {
  // The page can be disabled without a battle having begun; then there is nothing to give back.
  if (!battle_) return;
  // The field holds a pointer to the battle, so it has to let go before the battle is destroyed.
  field_->show(nullptr);
  battle_.reset();
  timeOver_.reset();
  world().clock.setTimeScale(1);
  for (const char* end : {"Stop_TotalWarLoopSE", "ReturnToTWResult", "Stop_BGM_TWScreenInBattle"}) object().act(end);
}

Task<> TotalDamageManager::fight() {
  showStep();
  while (!battle_->over()) {
    co_await nextStep();
    // Steps keep coming while the clock stands still, and the battle must not go on during them.
    if (world().clock.timeScale() == 0) continue;
    battle_->advance();
    showStep();
  }
  co_await finish();
}

Task<> TotalDamageManager::finish() {
  // Settled before the first wait, so leaving the page during the effect comes too late to change
  // the outcome.
  const WarResult result = settleWar(saved<TotalWarData>(), battle_->total());
  // The hold lasts until onDisable. With the clock paused, the wait below has to count real
  // seconds.
  timeOver_ = world().clock.pause();
  present(object(), {{"warTenthRank", false}, {"warResultEffect", true}});
  if (result.isBest) confetti_->burst(confettiForARecord);
  object().act("Stop_TotalWarLoopSE");
  object().act("Run_BGM_TWResult");
  co_await realSeconds(secondsToResult);
  object().act("FadeOut_BGM_TWScreenInBattle");
  present(object(), {{"warResultEffect", false}, {"warCounter", false}});  // the result says the total in its own way
  result_->show(result);
}

// --- speed -----------------------------------------------------------------------------------------------------------

Task<> TotalDamageManager::GameSpeedChange(int by) {
  if (!battle_ || battle_->over()) co_return;
  // Both buttons stay locked until this returns, so that one change is finished before the next
  // begins.
  const Button::Lock up = faster_->lock(), down = slower_->lock();
  // Saved first, because GameSpeedSetting reads the speed back from the saved data.
  saved<TotalWarData>().gameSpeed_TW = shifted(chosenSpeed(), by).times;
  saveSoon();
  GameSpeedSetting();
  co_await seconds(secondsBetweenTaps);
}

// Needs a battle. At either end shifted gives back the same speed, and the button for that
// direction is hidden.
void TotalDamageManager::GameSpeedSetting() {
  const WarSpeed& speed = chosenSpeed();
  battle_->setSpeed(speed);
  world().clock.setTimeScale(static_cast<float>(speed.times));
  present(object(), {{"warSpeed", "×" + std::to_string(speed.times)},
                     {"Button_GameSpeedUp", shifted(speed, +1).times != speed.times},
                     {"Button_GameSpeedDown", shifted(speed, -1).times != speed.times}});
}

// --- the counter -----------------------------------------------------------------------------------------------------

void TotalDamageManager::showStep() {
  const Purification reached = purification(battle_->total());
  // One step may pass several ranks. From 8 to 11 it plays 8, 9 and 10, so a tenth rank is not
  // missed.
  for (; rank_ < reached.rank; ++rank_) PlayBreakingAnimation(rank_);
  UpdateProgressBar(reached);
  present(object(), {{"warTotal", withCommas(battle_->total())},
                     {"warSeconds", battle_->secondsLeft()},
                     {"warRank", "等級" + std::to_string(rank_)}});
  field_->showHits();
}

void TotalDamageManager::UpdateProgressBar(const Purification& reached) {
  frontBar_->setLook(barAfter(reached.rank - 1));
  backBar_->setLook(barAfter(reached.rank));  // the next one waits behind it
  // With a quarter left, the front bar starts at 0.75 and is 0.25 wide, so it shrinks toward the
  // right. The edge is moved back by half its width to have its middle on 0.75.
  const float dealt = 1 - reached.shareLeft;
  frontBar_->object().place.at = {dealt, 0, reached.shareLeft, 1};
  barEdge_->place.at.x = dealt - barEdge_->place.at.w / 2;
}

void TotalDamageManager::PlayBreakingAnimation(int passed) {
  effects_->restart("BreakingThroughPurificationRankEffect");
  if (!isCelebrated(passed)) return;

  present(object(), {{"warTenthRank", true}, {"warTenthRankText", "等級" + std::to_string(passed) + " 突破！"}});
  tenthRank_->Play("EffectCentre_Every10thRank");  // at high speed one show serves several
  object().act("Run_SE_TWBreakEvery10thRank");
  // The flames stay for the rest of the battle; begin puts them out for the next.
  if (passed != burningRank) return;
  present(object(), {{"warFlames", true}});
  object().act("Run_SE_TWFireAfter50thRank");
}

}  // namespace mirewell
