// The window in which the selected character's skills are enhanced, on the party screen and in a fight.
#pragma once

#include "characters/selection.h"
#include "characters/skills.h"
#include "engine/animation.h"
#include "engine/widgets.h"

namespace mirewell {

// `host` is "Party" or "Battle". Only the party screen enhances automatically.
class Skill_Director : public Component {
 public:
  void Button_StopAutoSkillEnhance();
  ACTIONS(Button_StopAutoSkillEnhance)

  const std::string& host() const { return host_; }
  // Both skills rest until the result goes out of scope.
  [[nodiscard]] std::vector<Button::Lock> lockSkills();
  // The automatic run goes on for as long as its cover is shown.
  Object& autoCover() const { return *autoCover_; }

  void configure(Attributes& attributes) override { host_ = attributes.text("host"); }
  void awake() override;
  void onEnable() override { refresh(); }
  void onDisable() override { autoCover_->hide(); }

 private:
  void refresh();

  Wired<SelectedCharacter> selected{this};
  Wired<Button> main_{this, "button_Enhance_Main_Skill"}, sub_{this, "button_Enhance_Sub_Skill"};
  Wired<Object> autoCover_{this, "autoSkillEnhanceCover"};
  std::string host_;
};
COMPONENT(Skill_Director);

// One of the two skills: side="Main" or "Sub".
class SkillCard : public Component {
 public:
  Task<> EnhanceSkill();
  void SwitchProtection();
  void ChangePSandRC();
  void SwitchAutoEnhance();
  void LimitLevelChange() { nextAutoEnhanceLimit(side_); }
  ACTIONS(EnhanceSkill, SwitchProtection, ChangePSandRC, SwitchAutoEnhance, LimitLevelChange)

  void configure(Attributes& attributes) override;
  void awake() override;
  void onEnable() override;
  void update() override;  // balances change while it is open

 private:
  Task<SkillOutcome> attempt(CharacterModel& character);
  Task<> enhanceAutomatically(CharacterModel& character);
  void refresh();
  void showProtection(const CharacterModel& character);
  void showOutcome(SkillOutcome outcome);
  bool canPayProtection(const CharacterModel& character) const;

  Wired<SelectedCharacter> selected{this};
  Wired<Skill_Director> window{this};
  Wired<Toggle> protectSwitch_{this, "skillProtect"}, autoSwitch_{this, "skillAuto"};
  Wired<Animator> result_{this, "enhanceResult"};
  Wired<Particles> stars_{this, "skillStars"};
  SkillSide side_ = SkillSide::Main;
  const CharacterModel* shownFor_ = nullptr;
};
COMPONENT(SkillCard);

}  // namespace mirewell
