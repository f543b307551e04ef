// The shop's map tab.
#include "shop/map_screen.h"

#include "game_test.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

using MapScreen = GameTest;

// The list shows the released areas in order and, after them, the first one still closed.
TEST_F(MapScreen, OffersTheNextAreaToRelease) {
  startAndEnter();
  CampData& camp = saved<CampData>();
  // Goes home and back so that the tab is opened anew after the flags change. Rows count from 1,
  // and without a list the text is empty.
  const auto buttons = [&] {
    tap("homeButton");
    tap("shopButton");
    std::string all;
    for (size_t i = 1; shown("maps") && i <= world().find("maps")->get<Rows>()->count(); ++i) {
      all += text("mapName#" + std::to_string(i)) + text("mapButton#" + std::to_string(i)) + " ";
    }
    return all;
  };
  EXPECT_EQ(buttons(), "翡翠の平原解放する ");
  // Index 6 is released out of turn, yet the list ends at the first gap, index 2.
  camp.is_ReleasedMap[0] = camp.is_ReleasedMap[1] = camp.is_ReleasedMap[6] = true;
  EXPECT_EQ(buttons(), "翡翠の平原採集に行く 古の洞窟採集に行く 慟哭の滝解放する ");
  camp.is_ReleasedMap[2] = camp.is_ReleasedMap[3] = true;
  camp.is_ReleasedMap[4] = camp.is_ReleasedMap[5] = true;
  EXPECT_EQ(camp.releasedAreas(), campAreaTable().size());
  EXPECT_EQ(buttons().find("解放"), std::string::npos);
}

TEST_F(MapScreen, FoodProductionOpensWithFloor500) {
  startAndEnter();
  // The two floors on either side of the limit: at 499 the notice shows, at 500 the button.
  for (const int floor : {499, 500}) {
    saved<DungeonAttackData>().highest_Reached_Floor = floor;
    tap("homeButton");
    tap("shopButton");
    EXPECT_EQ(shown("button_OpenFoodProduction"), floor == 500);
    EXPECT_EQ(shown("releaseFPAfter500FloorImage"), floor == 499);
  }
}

}  // namespace
}  // namespace mirewell
