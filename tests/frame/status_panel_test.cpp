// Making a character stronger by the panel's buttons.
#include "frame/status_panel.h"

#include "engine/scene.h"
#include "game_test.h"
#include "records/currency_data.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

// Buys levels through the panel's own buttons and checks the labels, the experience left, the
// sound and the saved character. The panel is built over the home screen beside a component that
// holds the selected character, which is where it learns whom to show. Experience and levels live
// in the saved records; a test may change them directly and then lets time advance, or has the
// panel apply the status again, before it reads the labels.
class StatusPanel : public GameTest {
 protected:
  void SetUp() override { startAndEnter(); }

  // Puts the panel over the home screen, as any screen with a selected character may hold it.
  void open(const std::string& name, int64_t exp) {
    Object& screen = *world().find("overlays");
    // The character is selected before the panel is built, so the panel finds one from the start.
    screen.add<SelectedCharacter>().select(name);
    saved<CurrencyExpData>().totalExp = exp;
    std::vector<std::string> faults;
    buildScene(readScene(world().dataFolder, "frame/status_panel"), screen, faults);
    // Leaves only this method when it fails, not the test that called it.
    ASSERT_EQ(faults, std::vector<std::string>());
    advance(0.1);
  }
  void select(const std::string& name) { world().findComponent<SelectedCharacter>()->select(name); }
  static int64_t exp() { return saved<CurrencyExpData>().totalExp; }
  static const Stat& attackOf(const char* name) {
    return saved<CharacterData>().GetCharacterDataWithName(name)->stat(StatKind::Attack);
  }
  bool pressable(const std::string& button) { return world().find(button)->get<Button>()->pressable(); }
  auto levelUps() { return std::ranges::count(sounds().played, "SE_LevelUp"); }
};

TEST_F(StatusPanel, SellsALevelAndShowsWhatItBrought) {
  open("ロロ", 60);
  EXPECT_EQ(text("StatusPoint#2"), "42");
  EXPECT_EQ(text("NextStatusPoint#2"), "54");
  EXPECT_EQ(text("NextExpText#2"), "50");
  tap("button_LevelUpAttack");
  EXPECT_EQ(levelUps(), 1);
  // The level cost 50 of the 60, and the remaining 10 buy no other.
  EXPECT_EQ(exp(), 10);
  EXPECT_EQ(text("StatusPoint#2"), "54");
  // Four stats at level 1 make 4, and the new attack level makes 5.
  EXPECT_EQ(text("total_Level_TMP"), "総合Lv.5");
  EXPECT_FALSE(pressable("button_LevelUpHp")) << "every level makes all four dearer";

  saved<CurrencyExpData>().totalExp = 1000;
  advance(0.1);
  EXPECT_TRUE(pressable("button_LevelUpHp")) << "experience came in";
}

TEST_F(StatusPanel, SavesTheLevelAndItsPrice) {
  open("ロロ", 60);
  tap("button_LevelUpAttack");
  // Time for the game to save; the start that follows reads back only what was written by then.
  advance(0.5);
  start();  // without a proper end
  EXPECT_EQ(attackOf("ロロ").level, 2);
  EXPECT_EQ(exp(), 10);
}

TEST_F(StatusPanel, SellsSeveralLevelsAtOnceOrNone) {
  // An unknown size falls back to single levels, hence "Lv.2" at first. The next size is five: 1 +
  // 5 = 6.
  saved<OthersData>().levelUpBurst = 3;  // no size that the button offers
  open("オリエル", 1000);
  EXPECT_EQ(text("nextLevelText"), "Lv.2へ");
  tap("button_LevelUpBurst");
  EXPECT_EQ(text("nextLevelText"), "Lv.6へ");
  EXPECT_FALSE(pressable("button_LevelUpHp"));
  saved<CurrencyExpData>().totalExp = 10'000;
  tap("button_LevelUpBurst");
  tap("button_LevelUpBurst");
  // Three taps go once round the sizes and end at five levels again.
  tap("button_LevelUpBurst");
  EXPECT_FALSE(pressable("button_LevelUpAttack")) << "not for a moment, in case the finger is quick";
  advance(0.3);
  tap("button_LevelUpAttack");
  EXPECT_EQ(attackOf("オリエル").level, 6);
  // Five levels bought together sound once.
  EXPECT_EQ(levelUps(), 1);
}

TEST_F(StatusPanel, EndsAtTheCapAndInAnEmptyFrame) {
  saved<CharacterData>().GetCharacterDataWithName("ロロ")->stat(StatKind::Attack).level = 80;
  open("ロロ", 60);
  EXPECT_EQ(text("button_LevelUpAttack"), "MAX");
  // At the cap the button can still be tapped, but it sells nothing, costs nothing and makes no
  // sound.
  tap("button_LevelUpAttack");
  EXPECT_EQ(attackOf("ロロ").level, 80);
  EXPECT_EQ(exp(), 60);
  EXPECT_EQ(levelUps(), 0);
  select("");
  EXPECT_FALSE(shown("button_LevelUpAttack"));
  EXPECT_TRUE(shown("noCharacterFrame"));
}

TEST_F(StatusPanel, ShowsTheBoostsOfAFightIfThePlayerWantsThem) {
  open("ロロ", 0);
  auto& panel = *world().findComponent<LevelUpManager_Character>();
  // A boost is a share added to the whole: 42 * (1 + 1) = 84, shown only once the player's setting
  // is on.
  panel.boosts = [](const CharacterModel&) { return StatValues{.attack = 1}; };
  panel.ApplyStatusOfSelectedChara();
  EXPECT_EQ(text("StatusPoint#2"), "42");
  saved<MenuData>().is_BuffEffectDisplayActive = true;
  panel.ApplyStatusOfSelectedChara();
  EXPECT_EQ(text("StatusPoint#2"), "84");

  saved<CharacterData>().GetCharacterDataWithName("ロロ")->stat(StatKind::CriticalRatio).value = 112.5f;
  panel.ApplyStatusOfSelectedChara();
  // The stored 112.5 stays as it is; only the display stops at 100, for the next level too.
  EXPECT_EQ(text("StatusPoint#4"), "100");
  EXPECT_EQ(text("NextStatusPoint#4"), "100");
}

}  // namespace
}  // namespace mirewell
