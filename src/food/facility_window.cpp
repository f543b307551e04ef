/*
 * Shows one section of the land with its facility and lets the player plant, upgrade, harvest at
 * once or reset it. OpenedDetailsScreen has to come first: it stores the section's number and sets
 * the seed and cooking panels to that section. refresh then derives the whole window from the
 * section's data, and the kind of work decides which panel is shown. The crop selected in the seed
 * panel also goes into the products shown and into the instant harvest offered, even before it is
 * planted.
 */
#include "food/facility_window.h"

#include "core/number_text.h"
#include "food/food_texts.h"
#include "food/land.h"
#include "frame/balance_label.h"
#include "frame/question.h"

namespace mirewell {
namespace {

const std::vector<std::string>& crops() { return facilityMaster(FacilityNo::Farm).productItems; }

// A product that is not in production here has no progress, for example a crop that is merely
// being looked at in the seed panel.
int progressOf(const FP_SectionDataModel& section, const std::string& product) {
  if (product == section.productionItemName) return section.progressSecond1st;
  return product == section.productionItemName2nd ? section.progressSecond2nd : 0;
}

}  // namespace

// --- seeds -----------------------------------------------------------------------------------------------------------

void SeedPanel::open(FP_SectionDataModel& field) {
  sectionNo_ = field.sectionNo;
  selectedSeedIndex = static_cast<size_t>(std::ranges::find(crops(), field.productionItemName) - crops().begin());
  // When the section grows none of the crops, the search ends one past the last, and the remainder
  // turns that into the first: with four crops, 4 becomes 0. The list of crops must not be empty.
  selectedSeedIndex %= crops().size();
}

const std::string& SeedPanel::crop() const { return crops()[selectedSeedIndex]; }

void SeedPanel::show() {
  // The row is dereferenced unchecked, so each crop of the farm needs its seed in the market
  // table.
  const FoodMarketRow& seed = *lookUp(foodMarketTable(), &FoodMarketRow::number, seedOf(crop()));
  const bool grows = sectionData(sectionNo_).productionItemName == crop();
  present(object(), {{"consumeSeedImage", seed.picture},
                     {"consumeSeedName_TMP", seed.name},
                     {"boughtSeedValue_TMP", freeSeeds(crop())},
                     {"nurturingImage", grows},
                     {"button_RunPlant", !grows}});
  part<Button>(object(), "button_RunPlant").setPressable(freeSeeds(crop()) > 0);
}

void SeedPanel::turn(int by) {
  // A step of -1 wraps in the cast to size_t, and the sum wraps back. Adding the number of crops
  // first keeps the sum from ending below zero: with four crops, going back from 0 gives 0 + 4 - 1
  // = 3.
  selectedSeedIndex = (selectedSeedIndex + crops().size() + static_cast<size_t>(by)) % crops().size();
  foodChanged();
}

void SeedPanel::Button_RunPlant() {
  // If nothing was planted, the window stays open and unchanged.
  if (!plant(sectionData(sectionNo_), crop())) return;
  object().act("Close");
  foodChanged();
}

// --- the frame -------------------------------------------------------------------------------------------------------

void FacilityDetailsScreenDirector::OpenedDetailsScreen(int sectionNo) {
  selectedSectionNo = sectionNo;
  // The seed panel is opened for other kinds of facility too, because refresh asks it for its crop
  // whatever the work is. The section's number must be stored before this, since section() reads
  // it.
  seeds_->open(section());
  if (facility().work() == FacilityWork::Kitchen) cooking_->open(section());
  object().show();
}

void FacilityDetailsScreenDirector::refresh() {
  const FacilityWork work = facility().work();
  const FoodAmounts products = oneHarvest(section(), seeds_->crop());
  showHead();
  products_->object().show(!products.empty());
  products_->fill(products.size(), [&](Object& panel, size_t i) { showProduct(panel, products[i]); });
  seeds_->object().show(work == FacilityWork::Field);
  cooking_->object().show(work == FacilityWork::Kitchen);
  if (work == FacilityWork::Field) seeds_->show();
  if (work == FacilityWork::Kitchen) cooking_->show();
  showNextLevel();
}

void FacilityDetailsScreenDirector::showHead() {
  const int level = section().facilityLevel;
  const bool kitchen = facility().work() == FacilityWork::Kitchen, bench = facility().work() == FacilityWork::Research;
  const bool automated = kindData(facility().number).isAutomation;
  // A kitchen's title carries the level given by the cooking panel, while the portrait and the
  // stars keep to the level of the facility itself.
  present(object(), {{"facilityNameAndLevel_TMP", nameAndLevel(facility(), kitchen ? cooking_->dishLevel() : level)},
                     {"facilityPortrait", facility().picture(level)},
                     {"facilityTools", !kitchen},
                     {"activeVinylTartImage", !bench},
                     {"activePerfectSundayImage", bench},
                     {"automationActive", !kitchen && !bench && automated},
                     {"automationNotActive", !kitchen && !bench && !automated},
                     {"button_OpenInstantHarvestScreen", !kitchen},
                     {"button_OpenInstantHarvestScreen", bench ? "即時生産" : "即時収穫"}});
  stars_->fill(highestFacilityLevel, [&](Object& star, size_t i) {
    star.get<Picture>()->set(static_cast<int>(i) < level ? "icon_star" : "icon_starEmpty");
  });
}

void FacilityDetailsScreenDirector::showProduct(Object& panel, const FoodAmount& product) {
  const FoodMasterDataModel& food = *foodMaster(product.name);
  const FacilityWork work = facility().work();
  const int need = food.needProductionSeconds, progress = progressOf(section(), product.name);
  const bool grows = work != FacilityWork::Research;
  present(panel, {{"produceFoodImage", foodPicture(product.name)},
                  {"produceFoodName_TMP", product.name},
                  {"produceFoodProduceCount_TMP", product.amount},
                  {"produceFoodValue_TMP", numberText(stockOf(product.name), Notation::Stock)},
                  {"produceFoodNutritionalValue_TMP", food.nutritionValue},
                  {"standardProduceTime_TMP", productionTimeText(need, work)},
                  {"remainTimeToHarvest_TMP", productionTimeText(need - progress, work)},
                  {"productNutrition", grows},
                  {"productProgress", grows}});
  // The cast keeps this from being an integer division, which would stay at 0 until the product is
  // finished. With 150 of 600 seconds done the gauge stands at 0.25.
  part<Gauge>(panel, "productGauge").set(static_cast<double>(progress) / need);
}

void FacilityDetailsScreenDirector::showNextLevel() {
  const auto cost = upgradeCost(section());
  present(object(), {{"facilityNextLevel", cost.has_value()}, {"upgradeMax", !cost}});
  // Without a cost there is no next level to describe, and the lines below would read an empty
  // optional.
  if (!cost) return;
  const int next = section().facilityLevel + 1;
  present(object(), {{"facilityNextLevelAndName_TMP", nameAndLevel(facility(), next)},
                     {"facilityNextLevelDetails_TMP", nextLevelText(facility(), next)}});
  part<PriceLabel>(object(), "consumeResearchPointValue_TMP").set(*cost);
  part<Button>(object(), "button_RunUpgradeFacility").setPressable(purse().covers(Currency::ResearchPoint, *cost));
}

Task<> FacilityDetailsScreenDirector::UpgradeFacility() {
  if (!co_await upgradeFacility(section())) co_return;
  const int level = section().facilityLevel;
  // The cooking panel was set up for the old level, so it is opened again before the views are
  // told of the change.
  if (facility().work() == FacilityWork::Kitchen) cooking_->open(section());
  foodChanged("SE_UpgradeBuilding");
  // The answer is not used: the question merely announces the level reached.
  co_await ask({.title = nameAndLevel(facility(), level),
                .picture = facility().picture(level),
                .text = reachedLevelText(facility(), level),
                .yes = "閉じる",
                .no = ""});
}

void FacilityDetailsScreenDirector::Button_OpenInstantHarvestScreen() {
  // Made by the same call as the products in refresh, so the offer matches what the window shows.
  boosts_->offerInstantHarvest(oneHarvest(section(), seeds_->crop()));
}

Task<> FacilityDetailsScreenDirector::Button_OpenFacilityResetScreen() {
  // The section is fixed before the question is asked, so the one that is reset is the one the
  // question described, even if another is selected meanwhile.
  FP_SectionDataModel& built = section();
  const Question question{.title = facility().name + "Lv" + std::to_string(built.facilityLevel),
                          .picture = facility().picture(built.facilityLevel),
                          .text = resetText(built),
                          .yes = "リセット"};
  if (!co_await ask(question)) co_return;
  // The window is hidden before the reset, because its refresh reads the section's facility
  // through a pointer it does not check.
  object().hide();
  resetFacility(built);
  foodChanged("SE_FacilityReset");
}

}  // namespace mirewell
