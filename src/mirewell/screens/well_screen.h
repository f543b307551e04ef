// The screen of either well: the water with its draw above, what the player owns below.
#pragma once

#include <optional>
#include <vector>

#include "engine/animation.h"
#include "frame/balance_label.h"
#include "frame/canvas_director.h"
#include "mirewell/well.h"

namespace mirewell {

// Asks whether one item goes back into the water, and with what that is paid.
class RestorationWindow : public Component {
 public:
  void open(const Well& well, const WellItem& item);
  void Button_ChangeDSorRC();
  Task<> Button_Run_Restoration();
  ACTIONS(Button_ChangeDSorRC, Button_Run_Restoration)

 private:
  void showFee();

  Wired<Button> ok_{this, "button_OK_Restoration"};
  Wired<PriceLabel> fee_{this, "restorationFee"}, refund_{this, "restorationRefund"};
  const Well* well_ = nullptr;
  int number_ = 0;
};
COMPONENT(RestorationWindow);

class WellScreen : public Component {
 public:
  // How much of the well the player has seen rise, from 0 to 1.
  float shareFound() const { return shareFound_; }
  bool drawing() const { return rising_.has_value(); }

  Task<> DrawFromWell();
  void ItemSurfaces();  // a mark of the water's motion
  Task<> UpgradeItem();
  void OpenRestoration();
  void ItemRestored();
  void OpenOfferRatioWindow();
  ACTIONS(DrawFromWell, ItemSurfaces, UpgradeItem, OpenRestoration, ItemRestored, OpenOfferRatioWindow)

  void configure(Attributes& attributes) override;
  void onEnable() override;

 private:
  void RefreshWell();
  Task<> showRising(WellItem item);
  void listItems();
  void showDrawButton();
  void restOffers(double untilSeen);
  void showRow(Object& row, const WellItem& item);

  Wired<Rows> list_{this, "wellList"}, rates_{this, "wellRates"};
  Wired<Animator> water_{this, "wellWater"};
  Wired<Particles> spray_{this, "wellSpray"};
  Wired<PriceLabel> drawPrice_{this, "wellDrawPrice"};
  Wired<Object> drawPlace_{this, "wellDraw"}, tools_{this, "wellTools"};
  Wired<RestorationWindow> restoration_{this};
  Wired<CanvasDirector> canvasDirector_{this};

  const Well* well_ = nullptr;
  float risingSeconds_ = 0, shareFound_ = 0;
  bool exactPrices_ = false;
  std::vector<WellItem> listed_;
  std::vector<int> newcomers_;  // drawn during this visit; they head the list
  std::optional<int> rising_;   // is the player's already, but still under water
};
COMPONENT(WellScreen);

}  // namespace mirewell
