/*
 * Changes the section records together with the counts and balances that pay for them. Building
 * and planting raise a constructedCount, and resetting lowers it again; seeds are counted in the
 * same kind of record as facilities, under seedOf(crop), so bought minus constructed is what is
 * still free. A section remembers what was spent on it, and resetFacility() pays back from those
 * sums. Planting goes through harvest() first, so ripe crops reach the stock.
 */
#include "food/land.h"

#include "core/log_sink.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "food/food_offers.h"
#include "food/production.h"

namespace mirewell {
namespace {

// Has to run while the field still names its old crop, so before makeEmpty() or a new
// productionItemName.
void takeSeedBack(const FP_SectionDataModel& field) {
  if (field.isPlanted) --kindData(seedOf(field.productionItemName)).constructedCount;
}

}  // namespace

bool stands(const ObstacleRow& obstacle) { return !foodData().GetBreakObjectData(obstacle.id)->isBroken; }

bool clearObstacle(const ObstacleRow& obstacle) {
  FoodProductionData& data = foodData();
  if (!stands(obstacle) || data.currentVitality < vitalityToClear(obstacle)) return false;
  data.currentVitality -= vitalityToClear(obstacle);
  purse().earn(Currency::ResearchPoint, researchPointsAnObstacle);
  data.GetBreakObjectData(obstacle.id)->isBroken = true;
  // Comes after the mark above, so that the obstacle just broken counts as gone when sections are
  // opened.
  data.CheckAndUnlockAllSections();
  saveSoon();
  return true;
}

// The order of the tests picks the reason. With 2 built, 2 bought and a limit of 2 the answer is
// AtLimit, since buying could not help; with a limit of 3 it is NotBought.
Buildable buildable(FacilityNo kind) {
  const FP_FacilityDataModel& owned = kindData(kind);
  if (!owned.isResearched) return Buildable::NotResearched;
  if (owned.constructedCount >= marketLimit(kind)) return Buildable::AtLimit;
  return owned.constructedCount >= owned.boughtMarketCount ? Buildable::NotBought : Buildable::Yes;
}

bool construct(FP_SectionDataModel& section, FacilityNo kind) {
  const FacilityMaster& facility = facilityMaster(kind);
  int& vitality = foodData().currentVitality;
  if (!section.isSectionUnlocked || facilityOn(section)) return false;
  if (buildable(kind) != Buildable::Yes || vitality < facility.consumeVitalityValue) return false;

  vitality -= facility.consumeVitalityValue;
  ++kindData(kind).constructedCount;
  // Clears what an earlier use left, so it has to come before the fields are set.
  section.makeEmpty();
  section.facilityName = facility.name;
  section.facilityLevel = 1;
  section.usedVitalityToConstruct = facility.consumeVitalityValue;
  if (facility.startsByItself()) section.productionItemName = facility.productItems[0];
  if (facility.work() == FacilityWork::Barn) section.productionItemName2nd = facility.productItems[1];
  saveSoon();
  return true;
}

std::optional<int> upgradeCost(const FP_SectionDataModel& section) {
  const FacilityMaster* facility = facilityOn(section);
  if (!facility || section.facilityLevel >= highestFacilityLevel) return std::nullopt;
  // Entry 0 is the price from level 1 to level 2.
  const int cost = facility->needResearchPointToUpgrade.at(static_cast<size_t>(section.facilityLevel - 1));
  // A producing facility takes no more than its window can show; a kitchen takes it all.
  const bool rounded = facility->work() != FacilityWork::Kitchen && cost > 1'000'000;
  // Integer division rounds down to a multiple of 10,000: 1,234,567 becomes 1,230,000, while
  // exactly 1,000,000 stays as it is.
  return rounded ? cost / 10'000 * 10'000 : cost;
}

Task<bool> upgradeFacility(FP_SectionDataModel& section) {
  const auto cost = upgradeCost(section);
  if (!cost) {
    logError("ユーザーID：" + logIdentity().userId +
             "、施設は既に最大レベルです。アップグレードボタンの表示処理を確認してください");
  }
  if (!cost || !checkStock(researchPointName, *cost)) co_return false;
  // The section can change while the payment is awaited; another level or a reset gives another
  // cost, and the offer no longer holds.
  const Bill bill{.price = {{Currency::ResearchPoint, *cost}}, .label = "UpgradeFacility", .stillOffered = [&] {
                    return upgradeCost(section) == cost;
                  }};
  if (co_await purse().spend(bill) != Paid) co_return false;
  ++section.facilityLevel;
  section.usedResearchPointToUpgrade += *cost;
  saveSoon();
  co_return true;
}

void resetFacility(FP_SectionDataModel& section) {
  const FacilityMaster* facility = facilityOn(section);
  if (!facility) return;
  takeSeedBack(section);
  purse().earn(Currency::ResearchPoint, section.usedResearchPointToUpgrade);
  // May lift vitality above its maximum; rest() in production.cpp leaves such a surplus alone.
  foodData().currentVitality += section.usedVitalityToConstruct;
  --kindData(facility->number).constructedCount;
  section.makeEmpty();
  saveSoon();
}

int levelOf(FacilityNo kind) {
  int level = 0;
  for (const FP_SectionDataModel& section : foodData().foodProductionSectionDataModels) {
    if (facilityOn(section) == &facilityMaster(kind)) level = std::max(level, section.facilityLevel);
  }
  return level;
}

int freeSeeds(const std::string& crop) {
  const FP_FacilityDataModel& seeds = kindData(seedOf(crop));
  return std::max(0, seeds.boughtMarketCount - seeds.constructedCount);
}

bool plant(FP_SectionDataModel& field, const std::string& crop) {
  if (facilityOn(field) != &facilityMaster(FacilityNo::Farm)) return false;
  if (field.productionItemName == crop || freeSeeds(crop) == 0) return false;
  // Needs the old crop's name, so it comes before the new one is set. Unripe progress is not
  // touched by it and is zeroed below, or the new crop would inherit it.
  harvest(field);
  takeSeedBack(field);
  ++kindData(seedOf(crop)).constructedCount;
  field.isPlanted = true;
  field.productionItemName = crop;
  field.progressSecond1st = 0;
  saveSoon();
  return true;
}

}  // namespace mirewell
