// What a start makes of the save records.
#include "core/characters.h"
#include "economy/stamina_data.h"
#include "game_test.h"
#include "menu/menu_data.h"

namespace mirewell {
namespace {

using Start = GameTest;

TEST_F(Start, GivesANewPlayerTheFirstValues) {
  start();
  EXPECT_EQ(saved<MenuData>().menuData.voiceVolume, 100);
  EXPECT_EQ(saved<OthersData>().othersData.trainingCharaName_2nd, firstCompanions()[1]);
  EXPECT_EQ(saved<StaminaNewData>().stamina.staminaMaxValue, 50);
}

TEST_F(Start, LeavesCompleteRecordsAlone) {
  start();
  // Differs from the 100 of a new player, so a start that filled in the first values again would
  // be noticed.
  saved<MenuData>().menuData.voiceVolume = 30;
  launch(save<MenuData>());
  // Gives the launched save time to finish before the game closes.
  advance(1);
  close();
  start();
  EXPECT_EQ(saved<MenuData>().menuData.voiceVolume, 30);
  // A start that corrected anything would leave its record marked as changed.
  for (const auto& record : SaveRecords::current()) EXPECT_FALSE(record->changed()) << record->name();
}

}  // namespace
}  // namespace mirewell
