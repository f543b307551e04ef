// The skin lottery's screen: a look at every level of the skin on offer, the odds, and the show of a run's prizes.
#pragma once

#include "engine/widgets.h"
#include "frame/skin_view.h"
#include "skins/skin_lottery.h"

namespace mirewell {

class SkinGachaLotteryDirector : public Component {
 public:
  void Button_PreviewNextLevel();
  Task<> Button_OpenOnceConfirmation() { return confirm(skinGachaOnce); }
  Task<> Button_Open10TimeConfirmation() { return confirm(skinGachaTenTimes); }
  Task<> Button_DrawAgain() { return run(lastOffer_); }
  void Button_ReturnFromSkinResult();
  ACTIONS(Button_PreviewNextLevel, Button_OpenOnceConfirmation, Button_Open10TimeConfirmation, Button_DrawAgain,
          Button_ReturnFromSkinResult)
  void awake() override;
  void onEnable() override;

 private:
  void showOffer();
  void showOdds();
  Task<> confirm(SkinOffer offer);
  Task<> run(SkinOffer offer);
  Task<> showResult(std::vector<SkinDraw> draws);
  void layOutSlots(const std::vector<SkinDraw>& draws);
  Task<> showSkinGet(int from, int to);

  Skin skin_{};  // stays while the screen is open, also over the end of a month
  int previewLevel_ = 1;
  SkinOffer lastOffer_ = skinGachaOnce;
  AsyncLock running_;
  Wired<SkinView> preview_{this, "skinPreview"};
  Wired<Rows> slots_{this, "skinResultSlots"}, odds_{this, "skinOdds"};
  Wired<Object> result_{this, "skinResultCanvas"}, skinGet_{this, "skinGetEffectCanvas"};
};
COMPONENT(SkinGachaLotteryDirector);

}  // namespace mirewell
