// The potential of the selected character: six tabs of growth steps, with their option slots and the show of a rebirth.
#pragma once

#include "characters/options.h"
#include "characters/selection.h"
#include "engine/widgets.h"
#include "frame/growth_window.h"

namespace mirewell {

class PotentialUnlockingScreenDirector : public Component {
 public:
  // Cap release and reincarnation share a tab: the second takes it once the first is used up.
  void LevelCapReleaseCountCheck();
  void CelebrateLevelCapRelease();
  void ChangeConsumeItem();
  void ShowReincarnation();
  void CloseAfterLevelReset();
  ACTIONS(LevelCapReleaseCountCheck, CelebrateLevelCapRelease, ChangeConsumeItem, ShowReincarnation,
          CloseAfterLevelReset)

  void awake() override;
  void onEnable() override;

 private:
  Wired<SelectedCharacter> selected{this};
  Wired<GrowthStepWindow> reincarnation_{this, "reincarnationCanvas"};
};
COMPONENT(PotentialUnlockingScreenDirector);

// The option slots inside a growth step. Where the step draws them anew they have locks, and show what they were.
class OptionSlotList : public Component {
 public:
  void Button_LockOption();
  ACTIONS(Button_LockOption)

  void awake() override;
  void onEnable() override { refresh(); }

 private:
  void refresh();
  void showSlot(Object& row, const CharacterModel& character, size_t place);
  OptionMode mode() const;

  Wired<SelectedCharacter> selected{this};
  Wired<GrowthStepWindow> step{this};
  Wired<Rows> slots_{this};
};
COMPONENT(OptionSlotList);

class ReincarnationEffectDirector : public Component {
 public:
  void UpdateReincarnationCount() { showCount(0); }
  void EndAnimation() { object().hide(); }
  ACTIONS(UpdateReincarnationCount, EndAnimation)

  void onEnable() override;

 private:
  void showCount(int livesAgo);

  Wired<SelectedCharacter> selected{this};
};
COMPONENT(ReincarnationEffectDirector);

}  // namespace mirewell
