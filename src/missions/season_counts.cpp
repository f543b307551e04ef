// Counts what the player spends for the missions of the season.
#include "economy/spending.h"
#include "records/christmas_mission_data.h"

namespace mirewell {
namespace {

template <int ChristmasMissionDataModel::*count>
void raise(int amount) {
  saved<ChristmasMissionData>().thisSeason().*count += amount;
  saveSoon();
}
const bool countsCrystals = whenSpent(Spending::RainbowCrystals, raise<&ChristmasMissionDataModel::consumeRCCount>);
const bool countsStamina = whenSpent(Spending::Stamina, raise<&ChristmasMissionDataModel::consumeStaminaCount>);

}  // namespace
}  // namespace mirewell
