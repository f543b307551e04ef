// From the payment to the result of a summoning, and from there to the next one.
#pragma once

#include "engine/widgets.h"
#include "summon/lottery.h"
#include "summon/summon_show.h"

namespace mirewell {

class Character_Gacha_Director : public Component {
 public:
  // One batch, and with the automatic draw all that follow it. One at a time.
  Task<> run(const SummonOffer& offer, int count);

  Task<> Button_OneMoreSummon() { return run(*offer_, count_); }
  void Button_StopAutoSummon();
  void Button_ReturnToTopScreen();
  ACTIONS(Button_OneMoreSummon, Button_StopAutoSummon, Button_ReturnToTopScreen)

  void update() override;
  void onDisable() override { Button_ReturnToTopScreen(); }

 private:
  Task<bool> drawBatch();
  void layOut(const std::vector<Summoned>& batch);
  void showButtons();

  Wired<SummonShow> show_{this};
  Wired<Object> result_{this, "summonResultCanvas"};
  Wired<Rows> cards_{this, "resultCards"};
  Wired<Toggle> effectSkip_{this, "button_EffectSkipCheck"}, autoSummon_{this, "button_AutoSummonCheck"};
  Wired<Button> oneMore_{this, "button_OneMoreSummon"};
  const SummonOffer* offer_ = nullptr;
  int count_ = 0, batches_ = 0;
  double laidOutAt_ = 0;  // real seconds
  bool running_ = false;
};
COMPONENT(Character_Gacha_Director);

}  // namespace mirewell
