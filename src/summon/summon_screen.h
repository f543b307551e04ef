// The summoning screen: one lottery at a time, with whom it can bring, its rates and its two buttons.
#pragma once

#include "engine/widgets.h"
#include "frame/features.h"
#include "summon/lottery.h"
#include "summon/summon_result.h"

namespace mirewell {

// Its own state is just the index of the offer; everything else is read from the lottery when the
// page is filled. The arrows go through turn and both summon buttons through confirm, so one and
// ten draws differ in their count alone.
class TopScreenDirector : public Component {
 public:
  void Button_RightArrow() { turn(1); }
  // The step is unsigned, so going back is going forward by one less than the whole round: with 3
  // offers, from 1 by 2 to 3, which wraps to 0.
  void Button_LeftArrow() { turn(summonOffers().size() - 1); }
  void Button_SendCharaDetails() { showDetails(list_->tapped()); }
  void OpenOfferRatioWindow();
  Task<> Button_ConfirmSummonOnce() { return confirm(1); }
  Task<> Button_ConfirmSummon10Time() { return confirm(10); }
  ACTIONS(Button_RightArrow, Button_LeftArrow, Button_SendCharaDetails, OpenOfferRatioWindow, Button_ConfirmSummonOnce,
          Button_ConfirmSummon10Time)

  void onEnable() override { turn(0); }
  void update() override;

 private:
  // offer_ has to stay below the number of offers; turn sees to that with its remainder.
  const SummonOffer& offer() const { return summonOffers()[offer_]; }
  void turn(size_t forward);
  void showDetails(size_t place);
  Task<> confirm(int count);

  Wired<Character_Gacha_Director> draws{this};
  Wired<Feature_Director> features{this};
  Wired<Rows> list_{this, "charaList_ScrollView"}, grades_{this, "summonGrades"}, rates_{this, "offerRatios"};
  size_t offer_ = 0;
};
COMPONENT(TopScreenDirector);

}  // namespace mirewell
