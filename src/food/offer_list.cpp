// The research tab and the market tab: the same list over different offers.
#include "food/food_offers.h"
#include "food/food_view.h"
#include "frame/balance_label.h"

namespace mirewell {
namespace {

// refresh() keeps the offers in the order of the rows, and TakeOffer() uses the tapped row's index
// to find its offer, so the two must stay in step.
class FoodOfferList : public FoodView {
 public:
  void configure(Attributes& attributes) override { market_ = attributes.flag("market", false); }

  void refresh() override {
    offers_ = market_ ? marketOffers() : researchOffers();
    rows().fill(offers_.size(), [&](Object& row, size_t i) { showOffer(row, offers_[i]); });
  }

  Task<> TakeOffer() {
    // Only an offer that was really taken refreshes the views and plays the sound.
    if (co_await takeOffer(offers_[rows().tapped()])) foodChanged(market_ ? "SE_BuyMarket" : "SE_ResearchFP");
  }
  ACTIONS(TakeOffer)

 private:
  Rows& rows() const { return *object().get<Rows>(); }

  void showOffer(Object& row, const FoodOffer& offer) const {
    using enum FoodOffer::State;
    // Name and price together tell offers apart, so one that returns at another price counts as a
    // different one.
    row.standFor(offer.name + std::to_string(offer.price.amount));
    present(row, {{"offerImage", offer.picture},
                  {"itemName_TMP", offer.name},
                  {"itemDetails_TMP", offer.text},
                  {"boughtMarketCount_TMP",
                   market_ && offer.state != Locked ? "所持数：" + std::to_string(offer.owned) : ""},
                  {"blockReason_TMP", offer.reason},
                  {"offerBlocked", offer.state != Open},
                  {"offerMark", offer.state == Done ? "icon_check" : "icon_lock"},
                  {"offerPrice", offer.state != Done},
                  {"takeOffer", offer.state == Open}});
    part<PriceLabel>(row, "offerPrice").set(offer.price);
    // An open offer keeps its button when the purse falls short, but it cannot be pressed. Locked
    // and done offers show no button, and a done one no price either.
    part<Button>(row, "takeOffer").setPressable(purse().covers(offer.price.kind, offer.price.amount));
  }

  std::vector<FoodOffer> offers_;  // as they are shown
  bool market_ = false;
};
COMPONENT(FoodOfferList);

}  // namespace
}  // namespace mirewell
