// A player's camp: gathering, buildings, maps and scarecrows, and the trade in materials.
#include "camp/buildings.h"
#include "camp/gathering.h"
#include "camp/goddess.h"
#include "habits.h"
#include "home/scarecrows.h"
#include "mirewell/gems.h"
#include "shop/map_release.h"
#include "shop/shop_table.h"
#include "shop/trade.h"
#include "wishes.h"

namespace mirewell {
namespace {

using Materials = std::vector<MaterialCount>;

CampData& camp() { return saved<CampData>(); }
bool isOpen(const CampMaterialRow& material) { return isReleased(*areaOfMaterial(material.name)); }

const Materials* needsOf(Building building, int levelsAhead = 0) {
  const auto& needs = buildingRow(building).needs;
  const auto level = static_cast<size_t>(levelOf(camp(), building) + levelsAhead);
  return level < needs.size() ? &needs[level] : nullptr;
}

const MapPrice* nextMap() {
  return camp().releasedAreas() < campAreaCount ? &shopTable().maps[camp().releasedAreas()] : nullptr;
}

// What the next map and the next two levels of every building ask for.
std::map<std::string, int64_t> wanted() {
  std::map<std::string, int64_t> sums;
  const auto add = [&](const Materials* needs) {
    for (const MaterialCount& need : needs ? *needs : Materials()) sums[need.name] += need.count;
  };
  for (const Building building : allBuildings) {
    for (const int ahead : {0, 1}) add(needsOf(building, ahead));
  }
  add(nextMap() ? &nextMap()->materials : nullptr);
  return sums;
}

// --- exchanging ------------------------------------------------------------------------------------------------------

// The exchanges by which materials come together, from the lower ones of their families.
class ExchangePlan {
 public:
  explicit ExchangePlan(const Materials& needs) {
    possible = std::ranges::all_of(needs, [&](const MaterialCount& need) { return provide(need.name, need.count); });
  }
  void carryOut(Regular& player) const {
    for (const Quote& step : steps_) atOnce(trade(step));
    player.tap(2 * static_cast<int>(steps_.size()));
  }
  bool possible = false;

 private:
  bool provide(const std::string& name, int64_t count) {
    int64_t& left = left_.try_emplace(name, ownedMaterial(name)).first->second;
    const int64_t missing = count - left;
    left = std::max<int64_t>(-missing, 0);
    if (missing <= 0) return true;
    const CampMaterialRow* lower = lookUp(campMaterialTable(), &CampMaterialRow::nextMaterialName, name);
    if (!lower || !isOpen(*lower) || !provide(lower->name, missing * lower->exchangeRatio)) return false;
    steps_.push_back(quote(exchangeRate(*lower), missing));
    return true;
  }

  std::map<std::string, int64_t> left_;
  std::vector<Quote> steps_;
};

void wishToBuild(Regular& player, Wishes& wishes, int64_t gold, const Materials& needs, double worth,
                 std::function<bool()> build) {
  ExchangePlan plan(needs);
  if (!plan.possible) return;
  wishes.push_back(
      {"Camp", {{Currency::Gold, gold}}, worth, [&player, plan = std::move(plan), build = std::move(build)] {
         plan.carryOut(player);
         return build();
       }});
}

// --- selling ---------------------------------------------------------------------------------------------------------

// Only when it adds a fiftieth to the day's gold.
void sellAllBut(Regular& player, const std::string& ware, int64_t kept) {
  const TradeRate rate = saleRate(ware);
  const int64_t times = (ownedOf(ware) - kept) / rate.given.count;
  const bool worthTheTaps = static_cast<double>(times * rate.gained.count) * 50 >= player.today.figure("Gold earned");
  if (times > 0 && worthTheTaps && atOnce(trade(quote(rate, times)))) player.tap(2);
}

// Scales are always short, and all are kept. Fangs are of no use until someone is past the limit breaks that take
// scales, or gems can be fused.
int64_t fangsToKeep() {
  constexpr int lastBreakWithScales = 12;
  if (std::ranges::any_of(fighters(), [](auto* c) { return c->limit_Break_Count >= lastBreakWithScales; })) {
    return owned(Currency::EvilDragonFang);
  }
  return rearDungeonIsOpen() ? fusionPrice(GemRank::B).material.amount : 0;
}

// --- gathering -------------------------------------------------------------------------------------------------------

void gatherOnce(Regular& player) {
  for (const CampMaterialRow& material : campMaterialTable()) {
    if (!isOpen(material) || camp().GetCampMaterialData(material.number)->is_AutomaticAcquisition) continue;
    if (gatherByHand(camp(), material.number, player.random)) player.takeTime(1);
  }
}

// The laboratory's next level asks for a few of the material that it will gather. A minute is waited
// for them.
void lingerForLaboratory(Regular& player) {
  const Materials* needs = needsOf(Building::Labo);
  if (!needs) return;
  const MaterialCount& need = needs->back();
  const CampMaterialModel& point = *camp().GetCampMaterialDataWithName(need.name);
  if (!isReleased(*areaOfMaterial(need.name))) return;
  for (int left = minute; point.value < need.count && (left -= point.standardRepopSeconds) >= 0;) {
    player.takeTime(point.standardRepopSeconds);
    player.stayAway(0);
    for (const CampMaterialRow& material : campMaterialTable()) {
      if (material.area == areaOfMaterial(need.name)->key) gatherByHand(camp(), material.number, player.random);
    }
  }
}

}  // namespace

void tendCamp(Regular& player) {
  if (camp().releasedAreas() == 0) return;
  player.tap(2);
  gatherOnce(player);
  lingerForLaboratory(player);
  if (atOnce(gatherAtHighSpeed(freeHighSpeed, player.random))) player.tap(2);
  if (receiveGoddessStamina(camp()) > 0) player.tap(2);
}

// In the evening, every third for who is in a hurry. When all is built and 六花宝珠 have run out, all materials are
// turned into those.
void sellSurplus(Regular& player) {
  constexpr int fewJewels = 100;
  if (!player.evening || (player.inAHurry() && player.day % 3 != 0)) return;
  sellAllBut(player, currencyRow(Currency::EvilDragonFang).name, fangsToKeep());
  std::map<std::string, int64_t> kept = wanted();
  if (kept.empty() && owned(Currency::Rokkahoju) < fewJewels) {
    player.tap(3);
    atOnce(trade(quoteAllToRokkahoju()));
    return;
  }
  for (const CampMaterialRow& material : campMaterialTable()) sellAllBut(player, material.name, kept[material.name]);
}

void wishForCamp(Regular& player, Wishes& wishes) {
  if (const MapPrice* map = nextMap()) {
    wishToBuild(player, wishes, map->goldValue, map->materials, 2,
                [] { return atOnce(Run_MapRelease(camp().releasedAreas())); });
  }
  for (const Building building : allBuildings) {
    const Materials* needs = needsOf(building);
    if (!needs) continue;
    const int level = levelOf(camp(), building);
    const bool paysBack = building != Building::Fortune && building != Building::Training;
    wishToBuild(player, wishes, GoldValueToNextLevel(building, level), *needs, paysBack ? 2 : 1,
                [=] { return atOnce(BuildingUpgrade(building, level)) == Paid; });
  }
  ScarecrowNewData& scarecrows = saved<ScarecrowNewData>();
  const Scarecrow lowest = std::ranges::min(allScarecrows, {}, [&](Scarecrow one) { return rankOf(scarecrows, one); });
  if (rankOf(scarecrows, lowest) == highestScarecrowRank) return;
  const int ranks = scarecrows.scarecrow_Rank;
  wishes.push_back({"Camp", {{Currency::Gold, trainingRank(ranks).priceOfNext}}, 3, [=] {
                      return atOnce(upgradeScarecrow(lowest, ranks)) == Paid;
                    }});
}

}  // namespace mirewell
