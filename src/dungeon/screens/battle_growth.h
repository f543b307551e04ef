// The status of the party's members in the middle of a fight. Levels, skills and limit breaks that are bought here
// help at once.
#pragma once

#include "characters/selection.h"
#include "dungeon/run/dungeon_run.h"
#include "engine/widgets.h"
#include "frame/features.h"
#include "frame/status_panel.h"

namespace mirewell {

class BattleGrowthWindow : public Component {
 public:
  void accompany(DungeonRun* run);  // null when it is left
  void look(const std::string& member);
  void Close_BattleGrowth() { object().hide(); }
  ACTIONS(Close_BattleGrowth)

  void awake() override;
  void onDisable() override;
  void update() override;  // the fight goes on meanwhile

 private:
  void refresh();
  StatValues boosts(const CharacterModel& member) const;

  Wired<SelectedCharacter> selected{this};
  Wired<LevelUpManager_Character> status{this};
  Wired<Rows> members{this, "battleGrowth_Members"};
  Wired<Feature_Director> features{this};
  Wired<Object> skillWindow{this, "skill_Window_Parent"}, limitBreakWindow{this, "limit_Break_Parent"};

  DungeonRun* run_ = nullptr;
};
COMPONENT(BattleGrowthWindow);

// On whatever stands for a member of the party: a tap opens the member's status.
class BattleMember : public Component {
 public:
  void show(const CharacterRow& member);
  void Open_BattleGrowth() { window->look(name_); }
  ACTIONS(Open_BattleGrowth)

 private:
  Wired<BattleGrowthWindow> window{this};
  Wired<Picture> face{this, "face"};
  std::string name_;
};
COMPONENT(BattleMember);

}  // namespace mirewell
