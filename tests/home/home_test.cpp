// The home screen: who stands there and what they say, the scarecrows, and those who train at them.
#include "economy/stamina.h"
#include "game_test.h"
#include "home/scarecrows.h"
#include "home/standing.h"
#include "home/trainees.h"
#include "records/menu_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

// Taps through the home screen by the names of its parts and compares what is said, heard, shown
// and paid. The fixture enters a new game past its tutorials, and the tests then set ownership and
// balances straight in the saved records instead of earning them. Expected words come from a
// lookup that depends on the characters owned at that moment. The last test needs no game and
// works on plain values.
class HomeScreen : public GameTest {
 protected:
  void SetUp() override { startAndEnter(); }
  static CharacterModel& character(const char* name) { return *saved<CharacterData>().GetCharacterDataWithName(name); }
  // The found set is dereferenced unchecked, so ask only for a standing that has lines.
  static const std::vector<std::string>& lines(const Standing& standing) {
    return linesOf(standing, saved<CharacterData>())->lines;
  }
  void choose(const std::string& entry) {
    tap("Button_Open_Standing_Chara_Setting_Window");
    tap(entry);
  }
  std::string words() { return world().find("chara_Words_TMP")->get<Text>()->text(); }
  std::string nextWords() {
    tap("buttonAndImage_Standing_Character");
    return words();
  }
};

TEST_F(HomeScreen, EveryLineSetWalksAndWraps) {
  for (const LineSet& set : lineSets()) {
    LineWalker walker;
    for (const std::string& line : set.lines) {
      const LineWalker::Line said = walker.next(set);
      EXPECT_EQ(said.text, line);
      EXPECT_TRUE(set.voice.empty() || sounds().knows(said.voice)) << line;
    }
    EXPECT_EQ(walker.next(set).text, set.lines.front());
  }
  for (const SkinRow& skin : skinTable()) {
    for (int level = 1; level <= highestSkinLevel; ++level) {
      EXPECT_TRUE(linesOf({.name = skin.name, .level = level}, saved<CharacterData>())) << skin.name << level;
    }
  }
  for (const CharacterModel& one : saved<CharacterData>().CharacterDatas) {
    EXPECT_EQ(canStandAtHome(one), one.rarity >= 4 || one.characterName == "ユイナ")
        << one.characterName << ": from rarity 4 on a character has lines in data/home/lines.json";
  }
}

TEST_F(HomeScreen, YuinaGoesOnInOtherWordsWhenHerSisterIsBack) {
  const auto& alone = lines({"ユイナ"});
  EXPECT_EQ(words(), alone[0]);
  EXPECT_EQ(nextWords(), alone[1]);
  // From here on the lookup finds another set for ユイナ, while alone still refers to the old one.
  // Two lines have been said, so she goes on at index 2 instead of starting over.
  character("オリエル").is_Character_Get = true;
  EXPECT_NE(lines({"ユイナ"}), alone);
  EXPECT_EQ(nextWords(), lines({"ユイナ"})[2]);
}

TEST_F(HomeScreen, AChosenCharacterSpeaksAndStays) {
  character("セスラ").is_Character_Get = character("ツバキ").is_Character_Get = true;
  choose("homeCharacter#2");
  EXPECT_EQ(sounds().played.back(), "SethraVoice_Bright");
  nextWords();
  EXPECT_EQ(sounds().volumes["SethraVoice_Soft"], 0.75f);
  advance(0.2);
  close();
  startAndEnter();
  // The choice comes back from the files, the place in the lines does not: a tap had moved it on
  // before the restart.
  EXPECT_EQ(words(), lines({"セスラ"})[0]);
  EXPECT_FALSE(shown("button_SkinLevelChange"));
}

TEST_F(HomeScreen, ASkinStepsThroughItsOwnedLevels) {
  saved<SkinData>().level(Skin::ChristmasVavad) = 3;
  choose("homeSkin#1");
  EXPECT_EQ(words(), "………。");
  tap("button_SkinLevelChange");
  // No time has passed since the first tap, so both together make one step, from level 1 to 2. The
  // loop below waits 0.3 seconds before a tap and gets to 3, then round to 1.
  tap("button_SkinLevelChange");
  EXPECT_EQ(words(), "すぅーすぅー") << "the second tap came too soon";
  tap("button_HideHomeUI");
  for (const char* level : {"Lv.3", "Lv.1"}) {
    advance(0.3);
    tap("button_SkinLevelChangeHideUIHome");
    EXPECT_EQ(text("skinLevelHideUI_TMP"), level);
  }

  saved<ShopData>().is_VavadChristmasSkin2022_Purchased = true;
  tap("button_ShowHomeUI");
  choose("homeSkin#1");
  EXPECT_EQ(words(), lines({christmasSkin2022})[0]);
  EXPECT_FALSE(shown("button_SkinLevelChange"));
  choose("homeSkin#2");
  EXPECT_TRUE(shown("button_SkinLevelChange"));
}

TEST_F(HomeScreen, TheInterfaceHidesAndRemembersTheWordsFrame) {
  tap("button_HideHomeUI");
  EXPECT_EQ(nextWords(), lines({"ユイナ"})[1]) << "she can still be tapped";
  tap("button_HideCharaWords");
  advance(0.1);
  for (const char* id : {"Under_Button_Canvas", "ItemUICanvas", "Open_MailBox_Screen", "charaWordsFrame"}) {
    EXPECT_FALSE(shown(id)) << id;
  }
  // Back restores the interface and the frame together, but the wish to hide the frame is kept for
  // the next time the interface hides.
  world().key(World::Key::Back);
  EXPECT_TRUE(shown("charaWordsFrame") && shown("ItemUICanvas"));
  tap("button_HideHomeUI");
  EXPECT_FALSE(shown("charaWordsFrame"));
}

TEST_F(HomeScreen, ABoughtScarecrowTrainsFasterAndGetsItsTab) {
  purse().earn(Currency::Gold, 149'999 - purse().balance(Currency::Gold));
  tap("scarecrowCenter");
  EXPECT_THROW(tap("questionYes"), NotPossible);
  purse().earn(Currency::Gold, 1);
  advance(0.1);
  tap("questionYes");
  advance(0.1);
  EXPECT_EQ(purse().balance(Currency::Gold), 0);
  EXPECT_TRUE(saved<OthersData>().mission(BookMission::ScarecrowUpgrade).cleared);
  // Taken after the purchase, so that only training adds to it: 30 in 5 seconds is 6 a second.
  const int64_t exp = purse().balance(Currency::Exp);
  advance(5);
  EXPECT_EQ(purse().balance(Currency::Exp) - exp, 30);

  character("オリエル").is_Character_Get = true;
  choose("button_TrainingChara_2nd");
  tap("homeCharacter#1");
  EXPECT_EQ(saved<OthersData>().trainingCharaNames[1], "オリエル");
}

TEST_F(HomeScreen, ScarecrowRanksEndAtThreeAndAStalePriceLapses) {
  purse().earn(Currency::Gold, 1'000'000'000 - purse().balance(Currency::Gold));
  const ScarecrowNewData& data = saved<ScarecrowNewData>();
  // The second argument is the total rank that the buyer has seen. It must match the present one,
  // so 3 lapses on a new save.
  EXPECT_EQ(upgradeScarecrow(Scarecrow::Left, 3).take(), Lapsed);
  for (const Scarecrow scarecrow : allScarecrows) {
    // The fourth try for a scarecrow buys nothing: three of them at rank 3 make 9, and the nine
    // steps cost 817,800,000 together.
    for (int i = 0; i < 4; ++i) upgradeScarecrow(scarecrow, data.scarecrow_Rank).take();
  }
  EXPECT_EQ(data.scarecrow_Rank, 9);
  EXPECT_EQ(data.recoveryValuePerSeconds, 360);
  EXPECT_EQ(purse().balance(Currency::Gold), 182'200'000);
}

TEST_F(HomeScreen, LeavingSetsTheReminderOfTheTraining) {
  saved<MenuData>().is_Scarecrow_PushNotice_Active = true;
  tap("menuButton");
  world().toBackground();
  EXPECT_EQ(phone().notifications.at(static_cast<int>(Reminder::TrainingDone)).when,
            world().clock.now() + 86'400 * msPerSecond);
}

TEST(HomeTrainees, NobodyStandsTwice) {
  const FrontParty party{"A", "B", "C", std::nullopt, "E"};
  Trainees trainees{"", "A", ""};
  // A keeps the middle place, and the free ones are filled in party order with those not yet
  // training.
  fillTrainees(trainees, party);
  EXPECT_EQ(trainees, (Trainees{"B", "A", "C"}));
  // A is the one to go, B and C train already and the fourth party place is empty, which leaves E.
  replaceTrainee(trainees, 1, party);
  EXPECT_EQ(trainees, (Trainees{"B", "E", "C"}));
  // B already trains at place 0, so B and C change places.
  pickTrainee(trainees, 2, "B");
  EXPECT_EQ(trainees, (Trainees{"C", "E", "B"}));
}

}  // namespace
}  // namespace mirewell
