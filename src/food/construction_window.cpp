/*
 * Leads from an empty plot to a new facility in two windows. The first lists the kinds of facility
 * with the reason why one can't be built, and hands the plot's number and the tapped kind to the
 * second. That one shows cost and products, and builds on confirmation. Both keep the plot's
 * number from opening, since their `refresh` and button handlers take no arguments.
 */
#include "food/construction_window.h"

#include "food/land.h"

namespace mirewell {

void FacilityConstructionScreenManager::open(int sectionNo) {
  sectionNo_ = sectionNo;
  object().show();
}

void FacilityConstructionScreenManager::refresh() {
  kinds_->fill(facilityMasters().size(), [](Object& tile, size_t i) {
    const FacilityMaster& facility = facilityMasters()[i];
    const FP_FacilityDataModel& owned = kindData(facility.number);
    const Buildable state = buildable(facility.number);
    tile.standFor(facility.name);
    // `kindSpare` is set twice: first its text, then whether it shows. With 3 bought and 1 built
    // it reads ×2. The state has a single value, so at most one of the three images for a refusal
    // appears.
    present(tile, {{"kindImage", facility.picture(1)},
                   {"kindName", facility.name},
                   {"kindSpare", "建設可能 ×" + std::to_string(owned.boughtMarketCount - owned.constructedCount)},
                   {"kindSpare", state == Buildable::Yes},
                   {"unResearchedImage", state == Buildable::NotResearched},
                   {"limitSetImage", state == Buildable::AtLimit},
                   {"unlockAfterPurchaseInMarketImage", state == Buildable::NotBought}});
    tile.get<Button>()->setPressable(state == Buildable::Yes);
  });
}

void FacilityConstructionScreenManager::Button_SelectFacility() {
  // The tapped tile's index is also the index into `facilityMasters()`, because `refresh` fills
  // the tiles in that order.
  confirmation_->InitializeConfirmScreen(sectionNo_, facilityMasters()[kinds_->tapped()].number);
}

void ConfirmFacilityConstructionScreenDirector::InitializeConfirmScreen(int sectionNo, FacilityNo kind) {
  sectionNo_ = sectionNo;
  kind_ = kind;
  object().show();
}

void ConfirmFacilityConstructionScreenDirector::refresh() {
  const FacilityMaster& facility = facilityMaster(kind_);
  // Vitality equal to the cost is enough. The same test colours the cost and enables the button,
  // so the two can't disagree.
  const bool affordable = foodData().currentVitality >= facility.consumeVitalityValue;
  present(object(), {{"constructionName", facility.name},
                     {"constructionImage", facility.picture(1)},
                     {"constructionText", facility.detailsText},
                     {"produceItemList_TMP", facility.recipes.empty() ? "生産できるもの" : "加工できるもの"},
                     {"constructionVitality", facility.consumeVitalityValue},
                     {"constructionVitalityOwned", "いまの体力 " + std::to_string(foodData().currentVitality)}});
  part<Text>(object(), "constructionVitality").warn(!affordable);
  part<Button>(object(), "button_RunConstruction").setPressable(affordable);
  // One column for each product up to three: two products stand side by side, five take two rows.
  products_->object().arrangement.columns = std::min(3, static_cast<int>(facility.productItems.size()));
  products_->fill(facility.productItems.size(), [&](Object& slot, size_t i) {
    present(slot, {{"productImage", foodPicture(facility.productItems[i])}, {"productName", facility.productItems[i]}});
  });
}

void ConfirmFacilityConstructionScreenDirector::Run_ConstructionFacility() {
  // When construction is refused, both windows stay open and no change is announced.
  if (!construct(sectionData(sectionNo_), kind_)) return;
  object().hide();
  choice_->hide();
  foodChanged("SE_UpgradeBuilding");
}

}  // namespace mirewell
