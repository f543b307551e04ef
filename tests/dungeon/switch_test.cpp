// The home screen's switch between the two dungeons.
#include "game_test.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

using DungeonSwitch = GameTest;

TEST_F(DungeonSwitch, ComesWithTheLastFloorAndIsRemembered) {
  startAndEnter();
  // The button appears at floor 1000 exactly, so 999 is the highest value that must still keep it
  // hidden.
  for (const int highest : {999, 1000}) {
    saved<DungeonAttackData>().highest_Reached_Floor = highest;
    tap("LetsGoToDungeon");
    tap("Close_Dungeon_Attack_Window");
    EXPECT_EQ(shown("changeDungeonButtonToRear"), highest == 1000);
  }
  tap("Button_ChangeToRear");
  // The restart proves that the choice is saved: rearDungeonButton can be tapped at once, with no
  // second switch.
  close();
  startAndEnter();
  tap("rearDungeonButton");
  EXPECT_TRUE(shown("rearDungeon_Parent"));
  tap("Close_Dungeon_Attack_Window");
  tap("Button_ChangeFromRear");
  tap("dungeonButton");
  EXPECT_FALSE(shown("rearDungeon_Parent"));
  EXPECT_TRUE(shown("limitationCard"));
}

}  // namespace
}  // namespace mirewell
