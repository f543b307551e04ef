/*
 * Turns passed seconds or a tap into materials and jewels. All ways of gathering end in gather,
 * which credits the player at once, so a CampFind is a report and must not be paid out again. A
 * tap counts as one refill, while advanceGathering lets refill work out how many fit into the
 * time. High speed is the same advance with hours bought or given, applied to all points.
 */
#include "camp/gathering.h"

#include <cstdio>

#include "camp/buildings.h"
#include "engine/log.h"
#include "records/currency_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

constexpr int rokkahojuLotteryDenominator = 100'000;
constexpr int lastQuickMaterial = 7;
// Six hours. The offer of 11 times therefore passes 237,600 seconds in one go.
constexpr int64_t highSpeedSeconds = 21'600;

// Slow points find more in one gathering, so that an hour is worth about the same everywhere.
int jewelChance(const CampData& camp, const CampMaterialModel& point) {
  const CampMaterialRow* row = lookUp(campMaterialTable(), &CampMaterialRow::number, point.serialNo);
  if (!row) return 0;
  const float ratio = row->rarityRatioToRokkahojuLottery * areaOfMaterial(row->name)->mapRatioToRokkahojuLottery;
  // The chance grows with the period: a ratio of 0.5, a fortune of 2 and 600 seconds give 600,
  // against rolls from 0 to 99,999.
  return static_cast<int>(ratio * camp.rareDropMultipleRatio_Fortune * static_cast<float>(point.standardRepopSeconds));
}

// The bonus counts for every refill: 3 refills with a bonus of 2 give 3 * (1 + 2) = 9 units.
// Jewels are rolled once a refill, however large the bonus is.
CampFind gather(const CampData& camp, CampMaterialModel& point, int64_t refills, Random& random) {
  CampFind find{point.materialName, refills * (1 + camp.addMaterialDropValue_InnEffect)};
  const int chance = jewelChance(camp, point);
  for (int64_t i = 0; i < refills; ++i) find.jewels += random.between(0, rokkahojuLotteryDenominator - 1) <= chance;
  find.worthSaving = point.serialNo > lastQuickMaterial || find.jewels > 0;
  point.AddMaterial(find.units);
  purse().earn(Currency::Rokkahoju, find.jewels);
  return find;
}

// For a point that is emptied whenever it is full: how often that was. One that is ready is emptied in the first
// second.
int64_t refill(CampMaterialModel& point, int64_t seconds) {
  // `beyond` is the time left after the first filling. With a period of 60, a wait of 10 and 130
  // seconds it is 120: the point was full at 10, 70 and 130, which makes 3, and the new wait is
  // 60. After 5 seconds it is -5: no refill, and 5 seconds remain. The period must be at least 1,
  // which advanceGathering checks.
  const int64_t period = point.standardRepopSeconds, beyond = seconds - std::max(point.repopObjectWaitTime, 1);
  point.repopObjectWaitTime = static_cast<int>(beyond < 0 ? -beyond : period - beyond % period);
  return beyond < 0 ? 0 : 1 + beyond / period;
}

// Reads the balances as they stand, so it belongs after the payment and the gathering.
void logPurchase(const HighSpeedOffer& offer) {
  const CurrencyExpData& left = saved<CurrencyExpData>();
  const bool once = offer.times == 1;
  logInfo(fill("{0}さんは、{1}実行しました。消費後の虹結晶の所持数は無償:{2}個、有償:{3}個の合計{4}個です。{5}",
               {saved<ShopData>().gs2AccountUserID, once ? "高速採集を1回" : "10連高速採集を",
                std::to_string(left.free_RainbowCrystal), std::to_string(left.paid_RainbowCrystal),
                std::to_string(left.totalRainbowCrystal()),
                once ? "" : "六花宝珠は" + std::to_string(left.freeRokkahoju) + "個です。"}));
}

}  // namespace

std::optional<CampFind> gatherByHand(CampData& camp, int serialNo, Random& random) {
  CampMaterialModel* point = camp.GetCampMaterialData(serialNo);
  // An unknown number and a point that still refills both end here, with nothing changed.
  if (!point || point->repopObjectWaitTime > 0) return std::nullopt;
  point->repopObjectWaitTime = point->standardRepopSeconds;
  return gather(camp, *point, 1, random);
}

CampFinds advanceGathering(CampData& camp, int64_t seconds, Gathered which, Random& random) {
  CampFinds finds;
  if (seconds < 1) return finds;
  for (CampMaterialModel& point : camp.campMaterialModelDatas) {
    if (point.standardRepopSeconds < 1) continue;  // a material of a newer version
    // A point that is emptied by hand stops at 0 and stays ready, however much time passes.
    // Gathered::All treats it like an automatic one.
    if (which == Gathered::Automatic && !point.is_AutomaticAcquisition) {
      point.repopObjectWaitTime = static_cast<int>(std::max<int64_t>(0, point.repopObjectWaitTime - seconds));
    } else if (const int64_t refills = refill(point, seconds)) {
      finds.push_back(gather(camp, point, refills, random));
    }
  }
  return finds;
}

std::vector<TimeLeftAcquisitionMaterialModel> listOf(const CampFinds& finds) {
  std::vector<TimeLeftAcquisitionMaterialModel> list;
  // Jewels of all points are added up into a single row, which is left out when there are none.
  int64_t jewels = 0;
  for (const CampFind& find : finds) {
    list.push_back({find.material, find.units});
    jewels += find.jewels;
  }
  if (jewels > 0) list.push_back({rokkahoju, jewels});
  return list;
}

std::string waitText(const CampMaterialModel& point) {
  const int period = point.standardRepopSeconds;
  // A ready point shows its whole period instead of 0.
  const int wait = point.repopObjectWaitTime > 0 ? point.repopObjectWaitTime : period;
  if (period <= 60) return std::to_string(wait);
  char text[32];
  std::snprintf(text, sizeof text, "%02d:%02d:%02d", wait / 3600, wait / 60 % 60, wait % 60);
  // Below an hour the leading "00:" is cut off: a period of 90 with a wait of 75 turns "00:01:15"
  // into "01:15".
  return std::string(text).substr(period < 3600 ? 3 : 0);
}

bool highSpeedOpen(const CampData& camp) {
  return camp.buildingLevel_Labo == buildingRow(Building::Labo).highestLevel();
}

bool freeHighSpeedLeft(const CampData& camp) { return highSpeedOpen(camp) && !camp.is_UsedFreeHighSpeedAcquisition; }

Task<std::optional<CampFinds>> gatherAtHighSpeed(HighSpeedOffer offer, Random& random) {
  CampData& camp = saved<CampData>();
  const bool free = offer.crystals == 0;
  // Checked before any payment, so that crystals are not spent while high speed is closed.
  if (free ? !freeHighSpeedLeft(camp) : !highSpeedOpen(camp)) co_return std::nullopt;
  if (!free && co_await purse().spend(Currency::RainbowCrystal, offer.crystals, offer.label) != Paid) {
    co_return std::nullopt;
  }
  CampFinds finds = advanceGathering(camp, offer.times * highSpeedSeconds, Gathered::All, random);
  if (free) {
    // The free way has no wait between the check above and this mark, so a second free run cannot
    // slip in.
    camp.is_UsedFreeHighSpeedAcquisition = true;
  } else {
    logPurchase(offer);
  }
  co_return finds;
}

}  // namespace mirewell
