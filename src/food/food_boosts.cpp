/*
 * Sells boosts for food production. Each purchase waits for the payment first and changes nothing
 * unless it was paid; then it applies its effect and has the data saved. The functions that
 * calculate hours, harvests and vitality change nothing themselves, and the purchases use them
 * too, so a window can announce exactly what will be given.
 */
#include "food/food_boosts.h"

#include "core/log_sink.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "records/character_data.h"

namespace mirewell {
namespace {

constexpr int secondsAnHour = 3600, hoursADay = 24;

// Production and harvests give one more for ten; vitality does not.
int withBonus(BoostSize size) { return size == BoostSize::Once ? 1 : 11; }

// The label is taken by value because the coroutine still needs it after it has been suspended.
Task<bool> pay(std::string label, BoostSize size) {
  label += size == BoostSize::Once ? "Once" : "10Time";
  co_return co_await purse().spend({.price = {boostPrice(size)}, .label = label}) == Paid;
}

// Only the large purchases are counted as events.
void noteBought(BoostSize size, const std::string& once, const std::string& tenTimes) {
  if (size == BoostSize::Once) return logInfo(once);
  BacktraceLogger::LogWithRCValue("[ACTION][FoodProduction] " + tenTimes);
}

}  // namespace

int instantProductionHours(BoostSize size) { return 6 * withBonus(size); }

Task<std::optional<FoodAmounts>> buyInstantProduction(BoostSize size) {
  // Whether there is anything to gain is asked before the payment, so that no crystals go for
  // nothing.
  if (!anythingWouldGain() || !co_await pay("ALLInstantProduction", size)) co_return std::nullopt;
  const FoodAmounts gains = advanceFood(instantProductionHours(size) * secondsAnHour, FoodTime::Bought);
  saveSoon();
  noteBought(size, "全体即時生産1回分が実行されました", "全体即時生産10回分が実行されました。");
  co_return gains;
}

int instantHarvestHours(BoostSize size) { return hoursADay * withBonus(size); }

FoodAmounts instantHarvest(FoodAmounts oneHarvest, BoostSize size) {
  for (auto& [name, amount] : oneHarvest) {
    // The right side is worked out first and in whole harvests: at 25,000 seconds a day holds 3,
    // so an amount of 5 becomes 15, or 165 with the factor of 11.
    amount *= hoursADay * secondsAnHour / foodMaster(name)->needProductionSeconds * withBonus(size);
  }
  return oneHarvest;
}

Task<bool> buyInstantHarvest(FoodAmounts oneHarvest, BoostSize size) {
  if (oneHarvest.empty() || !co_await pay("InstantHarvest", size)) co_return false;
  addToStock(instantHarvest(oneHarvest, size));
  saveSoon();
  const std::string what = fill("の即時収穫を行いました。収穫物1stは: {0}、収穫物2ndは: {1}",
                                {oneHarvest[0].name, oneHarvest.size() > 1 ? oneHarvest[1].name : ""});
  noteBought(size, "単発" + what, "11連" + what);
  co_return true;
}

int vitalityAfterRefill(BoostSize size) {
  // The refill is added to what is left: 30 of 100 becomes 130, or 1,030 for the large one.
  return foodData().currentVitality + foodData().maxVitality * (size == BoostSize::Once ? 1 : 10);
}

Task<bool> buyVitality(BoostSize size) {
  if (!co_await pay("VitalityRecovery", size)) co_return false;
  FoodProductionData& data = foodData();
  data.currentVitality = vitalityAfterRefill(size);
  saveSoon();
  const std::string what = fill("体力回復を行いました。回復値は{0}、回復後の体力値：{1}です",
                                {std::to_string(data.maxVitality), std::to_string(data.currentVitality)});
  noteBought(size, "単発の" + what, "10連" + what);
  co_return true;
}

bool anyoneHasEaten() {
  return std::ranges::any_of(saved<CharacterData>().CharacterDatas,
                             [](const CharacterModel& character) { return character.satietyLevel > 0; });
}

Task<bool> buySatietyReset() {
  const Bill bill{.price = {boostPrice(BoostSize::Once)}, .label = "SatietyReset", .stillOffered = anyoneHasEaten};
  if (co_await purse().spend(bill) != Paid) co_return false;
  // Food levels and nutrition stay as they are; emptying the stomachs just makes room for further
  // meals.
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) character.satietyLevel = 0;
  saveSoon();
  co_return true;
}

}  // namespace mirewell
