// One step of growth for the selected character: now and next, the price, why the button is dark, and a small
// celebration. scenes/frame/growth_step.xml is its look, and `way="Arousal"` there says which step it is.
#pragma once

#include <optional>

#include "characters/growth_steps.h"
#include "characters/selection.h"
#include "engine/animation.h"
#include "engine/widgets.h"

namespace mirewell {

class GrowthStepWindow : public Component {
 public:
  Task<> RunGrowthStep();
  ACTIONS(RunGrowthStep)

  GrowthWay way() const { return way_; }
  // The selected character as it was before the step that was just taken; none before the first one.
  const std::optional<CharacterModel>& before() const { return before_; }
  void celebrate(GrowthWay way, bool grown);  // also for the step that has just made room for this one

  void configure(Attributes& attributes) override;
  void awake() override;
  void onEnable() override;
  void update() override;  // balances change while it is open

 private:
  void refresh();
  Task<bool> meansIt(const CharacterModel& character) const;
  void showChanges(const CharacterModel& character, bool atItsEnd);

  Wired<SelectedCharacter> selected{this};
  Wired<Rows> changes_{this, "stepChanges"}, prices_{this, "stepPrices"};
  Wired<Object> run_{this, "stepRun"};
  Wired<Animator> stage_{this, "stepStage"};
  Wired<Particles> stars_{this, "stepStars"};
  GrowthWay way_ = GrowthWay::LimitBreak;
  std::string then_;  // an operation that follows a successful step
  std::optional<CharacterModel> before_;
  GrowthOffer offer_;
  int steps_ = 0;  // tried so far
};
COMPONENT(GrowthStepWindow);

}  // namespace mirewell
