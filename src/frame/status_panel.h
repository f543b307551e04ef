// The status of the selected character, with four buttons that raise it for experience.
#pragma once

#include <functional>

#include "characters/battle_status.h"
#include "characters/selection.h"
#include "engine/widgets.h"

namespace mirewell {

// What one stat is, and what one more press would make of it.
struct StatProspect {
  StatKind kind = StatKind::MaxHp;
  float now = 0, next = 0;
  int level = 1, nextLevel = 1;
  int64_t price = 0;
  bool affordable = false;
  bool atCap() const { return nextLevel == level; }
};

class StatRow : public Component {
 public:
  void show(const StatProspect& stat);
  void celebrate();
  [[nodiscard]] Button::Lock lockButton();

 private:
  void showButton(const StatProspect& stat);

  Wired<Text> levelText{this, "levelText"}, StatusPoint{this, "StatusPoint"};
  Wired<Text> NextStatusPoint{this, "NextStatusPoint"}, nextLevelText{this, "nextLevelText"};
  Wired<Text> NextExpText{this, "NextExpText"};
  Wired<Object> afterPress{this, "afterPress"}, priceTag{this, "priceTag"};
  Wired<Button> levelUpButton{this};
};
COMPONENT(StatRow);

class LevelUpManager_Character : public Component {
 public:
  // A fight's screen answers here what the skills of others add to a character at the moment.
  std::function<StatValues(const CharacterModel&)> boosts;

  void ApplyStatusOfSelectedChara();

  Task<> LevelUP_Hp() { return levelUp(StatKind::MaxHp); }
  Task<> LevelUP_Attack() { return levelUp(StatKind::Attack); }
  Task<> LevelUP_Defence() { return levelUp(StatKind::Defence); }
  Task<> LevelUP_CriticalRatio() { return levelUp(StatKind::CriticalRatio); }
  Task<> LevelUpBurstButton();
  ACTIONS(LevelUP_Hp, LevelUP_Attack, LevelUP_Defence, LevelUP_CriticalRatio, LevelUpBurstButton)

  void awake() override;
  void onEnable() override;
  void update() override;  // experience comes in while the panel is open

 private:
  Task<> levelUp(StatKind kind);
  Task<> restButtons();
  StatProspect prospect(const CharacterModel& character, StatKind kind) const;
  float shownValue(const CharacterModel& character, StatKind kind) const;

  Wired<SelectedCharacter> selected{this};
  using Row = Wired<StatRow>;
  Row rows_[statCount]{Row(this, "status_Hp"), Row(this, "status_Attack"), Row(this, "status_PhysicsDefence"),
                       Row(this, "status_CriticalRatio")};
  Wired<Text> nowExpInPossessionText{this, "nowExpInPossessionText"}, burstText{this, "burstText"};
  int64_t shownExp_ = 0;
};
COMPONENT(LevelUpManager_Character);

}  // namespace mirewell
