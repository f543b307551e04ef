/*
 * Shows the owned items of one of the two wells and lets the player upgrade, restore and draw.
 * Changes go through the Well, and RefreshWell then rebuilds listed_, whose order the rows share,
 * so a tapped row is an index into it. A drawn item is held back from the list while it rises and
 * is then placed at its top. Restoring goes through RestorationWindow, which reports back with an
 * action, and a small director at the end switches between the wells.
 */
#include "mirewell/screens/well_screen.h"

#include <algorithm>

#include "core/number_text.h"
#include "engine/world.h"
#include "mirewell/screens/item_tile.h"
#include "records/others_data.h"

namespace mirewell {

// One class serves both wells; the attributes decide which. RefreshWell needs well_, so this has
// to come before the first showing.
void WellScreen::configure(Attributes& attributes) {
  well_ = attributes.flag("rear", false) ? &equipmentWell() : &artifactWell();
  risingSeconds_ = attributes.number("risingSeconds", 0);
  exactPrices_ = attributes.flag("exactPrices", false);
  // Both wells open by the same bottom button: the one to which the player has turned last.
  object().get<MainScreen>()->inUse = [rear = attributes.flag("rear", false)] {
    // Asked anew each time, so the answer follows the record after a turn to the other well.
    return rear == saved<OthersData>().is_RearMirewellOpened;
  };
}

void WellScreen::onEnable() {
  // What was rising or new belongs to the last visit. Cleared before the refresh, or those items
  // would still be held back or placed on top.
  rising_.reset();
  newcomers_.clear();
  list_->object().get<Scroll>()->toTop();
  RefreshWell();
}

// --- the list --------------------------------------------------------------------------------------------------------

void WellScreen::RefreshWell() {
  listItems();
  const size_t all = well_->items().size();
  // From 0 to 1: 12 of 48 gives 0.25. Both sides are made floats to avoid integer division, and
  // equal counts give exactly 1, the value the seal over the well waits for. An item still rising
  // is not counted yet.
  shareFound_ = static_cast<float>(listed_.size()) / static_cast<float>(all);
  present(object(), {{"wellCount", std::to_string(listed_.size()) + " / " + std::to_string(all)},
                     {"wellIsUntouched", listed_.empty()},
                     {"wellIsEmpty", listed_.size() == all}});
  list_->fill(listed_.size(), [&](Object& row, size_t i) { showRow(row, listed_[i]); });
  showDrawButton();
}

void WellScreen::listItems() {
  listed_ = well_->owned();
  // An empty rising_ equals no number, so nothing is removed when nothing rises.
  std::erase_if(listed_, [&](const WellItem& item) { return item.number == rising_; });
  // Each newcomer is moved to the front in turn, so the latest ends up first: after draws of 4 and
  // then 9 the list begins 9, 4. The partition is stable and leaves the others in their order.
  for (const int number : newcomers_) {
    std::ranges::stable_partition(listed_, [&](const WellItem& item) { return item.number == number; });
  }
}

void WellScreen::showRow(Object& row, const WellItem& item) {
  showWellItem(row, item);
  // No price means that the item cannot be raised further; the mark for the highest level then
  // replaces the button, and the rest is skipped.
  const auto price = well_->upgradePrice(item);
  present(row, {{"upgradeItem", price.has_value()}, {"upgradeMax", !price}});
  part<Button>(row, "restoreItem").setPressable(!drawing());
  if (!price) return;
  present(row, {{"upgradePrice", exactPrices_ ? std::to_string(*price) : numberText(*price)}});
  const bool payable = purse().covers(Currency::Stone, *price);
  part<Text>(row, "upgradePrice").warn(!payable);
  part<Button>(row, "upgradeItem").setPressable(payable);
}

Task<> WellScreen::UpgradeItem() {
  // Row and number are both taken from the tap before the wait ends, so a later tap cannot move
  // the animation to another item.
  Object& row = list_->row(list_->tapped());
  if (!co_await well_->upgrade(listed_[list_->tapped()].number)) co_return;
  RefreshWell();
  part<Animator>(row, "itemTile").restart("itemGrows");
}

void WellScreen::OpenRestoration() { restoration_->open(*well_, listed_[list_->tapped()]); }

void WellScreen::ItemRestored() {
  RefreshWell();
  restOffers(1);  // one lies under the finger
}

// --- drawing ---------------------------------------------------------------------------------------------------------

void WellScreen::showDrawButton() {
  const auto price = well_->drawPrice();
  tools_->show(!drawing());
  // Hidden when the well has no price for a draw, and while one is under way.
  drawPlace_->show(price && !drawing());
  if (!price) return;
  drawPrice_->set(*price);
  drawPlace_->findComponent<Button>()->setPressable(purse().covers(Currency::Stone, *price));
}

Task<> WellScreen::DrawFromWell() {
  const auto item = co_await well_->draw(world().random);
  // The draw is complete at this point. If the screen was left meanwhile, just the show is
  // dropped.
  if (item && shown()) routine(showRising(*item));
}

Task<> WellScreen::showRising(WellItem item) {
  // Held until the routine ends, as the lock lasts as long as this variable.
  const auto stay = canvasDirector_->lockUnderButtons();
  // Set before the refresh, so the list does not give the item away before it has risen.
  rising_ = item.number;
  RefreshWell();
  present(object(), {{"risingPicture", item.picture},
                     {"risingName", item.rank + "ランク　" + item.name},
                     {"risingEffect", item.effect}});
  for (const char* light : {"risingRays", "risingGlow", "wellPillar"}) {
    part<Picture>(object(), light).style.tint = lightOfRank(item.rank);
  }
  world().sounds->play("SE_ArtifactGacha");
  water_->restart("wellGives");
  co_await seconds(risingSeconds_);

  // From held back to newcomer: both changes come before the refresh, which then lists the item
  // first.
  newcomers_.push_back(item.number);
  rising_.reset();
  list_->object().get<Scroll>()->toTop();
  RefreshWell();
  restOffers(0.5);
}

// The list has shifted, and the next draw is back. Whoever was busy there sees it first.
void WellScreen::restOffers(double untilSeen) {
  drawPlace_->findComponent<Button>()->rest(untilSeen);
  for (size_t i = 0; i < list_->count(); ++i) part<Button>(list_->row(i), "upgradeItem").rest(untilSeen);
}

void WellScreen::ItemSurfaces() { spray_->burst(36); }

void WellScreen::OpenOfferRatioWindow() {
  const auto chances = well_->chances();
  const auto items = well_->items();
  rates_->fill(wellRanks.size(), [&](Object& row, size_t i) {
    const std::string rank(wellRanks[i]);
    // Counts the items of this rank still in the well. chances has to follow the order of
    // wellRanks, since one index serves both.
    const auto left = std::ranges::count_if(items, [&](const auto& item) { return item.rank == rank && !item.owned; });
    present(row, {{"rateRank", rank + "ランク"},
                  {"rateLeft", "残り " + std::to_string(left)},
                  {"rate", shortestText(chances[i], 4) + "%"}});
  });
  present(object(), {{"offerRatioWindow", true}});
}

// --- restoring -------------------------------------------------------------------------------------------------------

void RestorationWindow::open(const Well& well, const WellItem& item) {
  // Keeps the address of the well, which must outlive the window, but of the item just its number,
  // so the caller's list may be rebuilt meanwhile.
  well_ = &well;
  number_ = item.number;
  showWellItem(object(), item);
  refund_->set(well.refund(item));
  present(object(), {{"restorationWearer", item.wearer + "が身につけている装備です。"},
                     {"restorationWearer", !item.wearer.empty()}});
  showFee();
  object().show();
}

// Called at opening and after each change of currency, since the fee's kind, amount and balance
// all depend on that choice.
void RestorationWindow::showFee() {
  const Amount fee = well_->restorationFee();
  ok_->object().standFor(nameOf(fee.kind));
  fee_->set(fee);
  present(object(), {{"restorationFeeName", nameOf(fee.kind)},
                     {"restorationFeeOwned", "所持 " + numberText(purse().balance(fee.kind))}});
}

void RestorationWindow::Button_ChangeDSorRC() {
  // A reference into the record, so the flip changes the saved value itself and restorationFee()
  // can follow it.
  bool& sand = saved<OthersData>().is_ConsumeDS;
  sand = !sand;
  saveSoon();
  showFee();
}

Task<> RestorationWindow::Button_Run_Restoration() {
  // Locks the button until the function is left, so a second tap during the wait does not restore
  // twice. On failure the window stays open.
  const auto once = ok_->lock();
  if (!co_await well_->restore(number_)) co_return;
  world().sounds->play("SE_Restoration");
  world().sounds->play("SE_Cancel");
  object().hide();
  object().act("ItemRestored");
}

// --- from one well to the other --------------------------------------------------------------------------------------

namespace {

class InversionMirewellDirector : public Component {
 public:
  void Button_InversionMirewell() { turnTo(true); }
  void Button_InversionMirewellFromRear() { turnTo(false); }
  ACTIONS(Button_InversionMirewell, Button_InversionMirewellFromRear)

  void onEnable() override {
    const bool rear = saved<OthersData>().is_RearMirewellOpened;
    // The way back stays visible even if the rear well would not count as reached.
    way_->show(rear || rearWellReached());  // nobody is left behind the water
    object().act("Run_TutorialMirewellPart");
    if (!rear && rearWellReached()) object().act("Run_TutorialRearMirewellPart");
  }

 private:
  void turnTo(bool rear) {
    // Written before the canvas is opened, because the flag decides which of the two screens
    // answers as the one in use.
    saved<OthersData>().is_RearMirewellOpened = rear;
    saveSoon();
    object().act("Artifact_Canvas_Open");
  }

  Wired<Object> way_{this, "wellInversion"};
};
COMPONENT(InversionMirewellDirector);

}  // namespace
}  // namespace mirewell
