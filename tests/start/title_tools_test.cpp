// The tools behind the title's small button.
#include "characters/growth.h"
#include "core/currency.h"
#include "game_test.h"
#include "menu/menu_data.h"

namespace mirewell {
namespace {

class TitleTools : public GameTest {
 protected:
  static CurrencyExpModel& currency() { return saved<CurrencyExpData>().currencyExp; }
  void open(const char* tool) {
    tap("Open_SelectScreen");
    tap(tool);
  }
  void confirmDeletion() {
    open("Open_ConfirmALLDataDeleteCanvas");
    tap("button_OK_Confirm");
    tap("button_OK_Confirm");
    tap("button_OK_Last");
    EXPECT_THROW(tap("button_OK_Last"), NotPossible);
    advance(2);
  }
};

TEST_F(TitleTools, RepairTheCharacters) {
  start();
  Stat& hp = saved<CharacterData>().GetCharacterDataWithName("ロロ")->stat(StatKind::MaxHp);
  hp.value = 1;
  hp.level = 2;
  open("OpenCharaStatusFixScreen");
  tap("CloseCharaStatusFixScreen");
  EXPECT_EQ(hp.value, 1);
  open("OpenCharaStatusFixScreen");
  tap("CharacterDataSorting");
  EXPECT_EQ(hp.value, 84);
  tap("CloseCompleteCharaStatusFixScreen");
  EXPECT_FALSE(shown("selectScreen"));
}

TEST_F(TitleTools, DeleteEverythingAfterThreeConfirmations) {
  startAndEnter();
  currency().freeGold = 5;
  launch(save<CurrencyExpData>());
  close();
  start();

  open("Open_ConfirmALLDataDeleteCanvas");
  tap("button_OK_Confirm");
  tap("button_OK_Confirm");
  tap("button_Cancel_GreenLast");
  EXPECT_EQ(currency().freeGold, 5);

  confirmDeletion();
  EXPECT_TRUE(shown("dataDeleteResult"));
  EXPECT_EQ(currency().freeGold, 0);
  tap("button_OKGreen");
  close();
  start();
  EXPECT_EQ(currency().freeGold, 0);
  tap("tapToStart");
  EXPECT_TRUE(shown("TermsConfirmWindow")) << "a new player is asked again";
}

TEST_F(TitleTools, SayWhenTheDeletionFailed) {
  start();
  advance(1);
  currency().freeGold = 5;
  std::filesystem::create_directories(saveFolder() + "/MenuSavePathTemp/obstacle");
  confirmDeletion();
  EXPECT_TRUE(shown("dataDeleteFailure"));
  EXPECT_FALSE(shown("dataDeleteResult"));
  close();
  start();
  EXPECT_EQ(currency().freeGold, 5) << "the game stays as it was";
}

TEST_F(TitleTools, LeadOutOfADamagedSave) {
  const std::string file = "CurrencyExpSavePath";
  std::filesystem::create_directories(saveFolder());
  replaceFile(saveFolder() + "/" + file, "damaged");
  start();
  tap("Button_CloseWindow");
  open("OpenCharaStatusFixScreen");
  EXPECT_TRUE(shown("TitleSomeError")) << "there is nothing to repair";
  tap("Button_CloseWindow");
  confirmDeletion();
  tap("button_OKGreen");
  tap("tapToStart");
  EXPECT_TRUE(shown("TermsConfirmWindow"));
}

}  // namespace
}  // namespace mirewell
