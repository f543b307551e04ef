// The party screen as the player uses it.
#include "party/party_screen.h"

#include "game_test.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

class PartyScreen : public GameTest {
 protected:
  void SetUp() override {
    startAndEnter();
    for (CharacterModel& character : saved<CharacterData>().CharacterDatas) character.is_Character_Get = true;
  }
  void open() {
    // Goes home first, so the party screen is entered anew each time. Checks that follow a changed
    // floor or a forgotten filter depend on this entry.
    tap("homeButton");
    tap("partyButton");
    advance(0.1);
  }
  PartyMember& party() { return saved<PartyMember>(); }
  int& floor() { return saved<DungeonAttackData>().highest_Reached_Floor; }
  std::string selected() {
    const CharacterModel* character = world().findComponent<SelectedCharacter>()->character();
    return character ? character->characterName : "";
  }
  std::string frame(int number) { return text("CharaJoinTheParty#" + std::to_string(number)); }
};

TEST_F(PartyScreen, OneTapPicksAndOnePlaces) {
  open();
  EXPECT_EQ(selected(), "ビスキュイ") << "the first frame is selected";
  EXPECT_EQ(frame(5), "Lv.4 ユイナ");
  EXPECT_EQ(frame(6), "＋");

  // A tap on the list only takes the character in hand; the tap on a frame puts them there, in
  // place of whoever stood in it. Removing works in the same order, first the button and then the
  // frame.
  tap("CharacterSelectButton");  // the rarest
  EXPECT_EQ(selected(), "オリエル");
  advance(0.1);
  EXPECT_TRUE(shown("charaSelected_BlueFrame"));
  tap("CharaJoinTheParty#5");
  advance(0.5);
  EXPECT_FALSE(shown("charaSelected_BlueFrame"));
  EXPECT_EQ(frame(5), "Lv.4 オリエル");
  EXPECT_TRUE(shown("inPartyMark"));

  tap("removeParty");
  tap("CharaJoinTheParty#1");
  EXPECT_EQ(selected(), "");
  EXPECT_EQ(frame(1), "＋");

  advance(0.5);
  close();
  startAndEnter();
  open();
  EXPECT_EQ(frame(1), "＋");
  EXPECT_EQ(frame(5), "Lv.4 オリエル");
}

TEST_F(PartyScreen, PresetsAreThreePartiesOfTheirOwn) {
  open();
  tap("No2_Formation_Is_True_Button");
  EXPECT_EQ(frame(1), "＋");
  EXPECT_EQ(selected(), "");
  tap("CharacterSelectButton#2");
  tap("CharaJoinTheParty#1");
  tap("No1_Formation_Is_True_Button");
  EXPECT_EQ(selected(), "ビスキュイ");
  tap("No2_Formation_Is_True_Button");
  EXPECT_EQ(selected(), "ツバキ");
}

TEST_F(PartyScreen, WhoGrowsShowsItAtOnce) {
  open();
  CharacterModel& character = *world().findComponent<SelectedCharacter>()->character();
  // The level shown is the sum of the four stats: 30 and three times 1 make 33. The record is
  // written directly here, so refresh() has to tell the screen.
  character.stat(StatKind::Attack).level = 30;
  world().findComponent<SelectedCharacter>()->refresh();
  EXPECT_EQ(frame(1), "Lv.33 ビスキュイ");
}

TEST_F(PartyScreen, TheListSortsFiltersAndForgetsIt) {
  open();
  // Two filters at once keep only those who pass both, which here leaves the list empty, so there
  // is nothing to tap. Taking one back brings up the first who heals.
  tap("Filter_Heal_Character");
  tap("Filter_Avant_Garde_Character");
  EXPECT_THROW(tap("CharacterSelectButton"), NotPossible) << "nobody heals from the front";
  tap("Filter_Avant_Garde_Character");
  EXPECT_EQ(text("CharacterSelectButton"), "Lv.4 クェンナ");
  tap("Sort_Rarity");
  tap("Sort_Rarity");
  EXPECT_EQ(text("CharacterSelectButton"), "Lv.4 ジェリークリス");
  EXPECT_EQ(text("sort_Rarity"), "レア度 ▲");
  open();
  EXPECT_EQ(text("CharacterSelectButton"), "Lv.4 オリエル");
  EXPECT_EQ(text("sort_Rarity"), "レア度");
}

TEST_F(PartyScreen, AFeatureExplainsItselfWhileItIsHeld) {
  open();
  tap("CharacterSelectButton#4");
  Object& icon = *world().find("features")->children()[3].get();
  const auto explanation = [this](const Object& held) {
    world().layOut();
    world().lookAround();
    // The words are read between press and release, because the window is there only while the
    // finger stays. The layout is brought up to date first, or the centre of the box could be an
    // old place.
    world().press(held.box.centre());
    const std::string said = text("feature_TMP");
    world().release(held.box.centre());
    return said;
  };
  EXPECT_EQ(explanation(icon).find("【復活】"), 0);
  EXPECT_EQ(explanation(*world().find("costIcon")), "遠征時にキャラを召喚するためのコストです");
  EXPECT_FALSE(shown("feature_DetailsWindow"));

  tap("CharaJoinTheParty#6");
  tap("removeParty");
  tap("CharaJoinTheParty#6");
  EXPECT_FALSE(icon.shown()) << "an empty frame has no features";
}

// --- the rear party --------------------------------------------------------------------------------------------------

TEST_F(PartyScreen, TheRearPartyComesWithTheLastFloor) {
  // The flag asks for the rear party, but below floor 1000 the front party has to be shown all the
  // same.
  party().is_RearPartyOpened = true;
  floor() = 999;
  open();
  EXPECT_TRUE(shown("afterFloor1000ClearUnlockImage"));
  EXPECT_FALSE(shown("buttonToRearParty"));
  EXPECT_FALSE(shown("rearParty_Parent"));

  floor() = 1000;
  open();
  EXPECT_TRUE(shown("rearParty_Parent"));
  tap("CharacterSelectButton");
  tap("CharaJoinTheParty#1");
  EXPECT_EQ(party().rearParty[0], "オリエル");
  EXPECT_EQ(party().frontParty()[0], "ビスキュイ");

  tap("buttonToFrontParty");
  EXPECT_FALSE(party().is_RearPartyOpened);
  EXPECT_EQ(selected(), "ビスキュイ");
}

TEST_F(PartyScreen, ClosedFramesAreBoughtInTheirOrder) {
  party().is_RearPartyOpened = true;
  floor() = 1000;
  // The first closed frame costs 100 and leaves 1499, one short of the 1500 that the next one
  // costs. Tapping the sixth lock still asks the first price, so the frames open in their order.
  saved<CurrencyExpData>().blueSpriteStone = 1599;
  open();
  tap("button_Unlock#6");
  EXPECT_EQ(text("questionNeeds"), "碧霊石 100 所持 1599");
  tap("questionYes");
  advance(0.1);
  EXPECT_FALSE(shown("questionWindow"));
  EXPECT_EQ(saved<CurrencyExpData>().blueSpriteStone, 1499);
  tap("CharaJoinTheParty#7");

  tap("button_Unlock");
  EXPECT_EQ(text("questionNeeds"), "碧霊石 1500 あと 1");
  EXPECT_THROW(tap("questionYes"), NotPossible);
}

TEST_F(PartyScreen, AFrameOnlySelectsWhileAGrowthWindowIsOpen) {
  floor() = 1000;
  for (const bool rear : {true, false}) {
    party().is_RearPartyOpened = rear;
    open();
    // Takes copies of both parties, so a tap that places or removes someone in either one shows up
    // in the comparison.
    const auto members = [&] { return std::pair(party().rearParty, party().frontParty()); };
    const auto before = members();
    tap("CharacterSelectButton");
    // Opening the growth window empties the hand: the character picked just before is not placed
    // by the first tap after it closes. A pending removal is dropped in the same way.
    tap("Open_Limit_Break_Window");
    EXPECT_EQ(text("stepName"), "オリエル");
    tap("CharaJoinTheParty#2");
    EXPECT_EQ(text("stepName"), before.first[1]) << "both parties begin alike";
    tap("Close_Limit_Break_Window");
    tap("CharaJoinTheParty#1");
    EXPECT_EQ(members(), before) << "the hand is empty";

    tap("removeParty");
    tap("Open_Limit_Break_Window");
    advance(0.1);
    EXPECT_THROW(tap("removeParty"), NotPossible);
    if (rear) EXPECT_THROW(tap("button_Unlock"), NotPossible);
    tap("Close_Limit_Break_Window");
    tap("CharaJoinTheParty#2");
    EXPECT_EQ(members(), before);
  }
  tap("Open_Limit_Break_Window");
  party().is_RearPartyOpened = true;
  // Changing to the other party has to close the growth window as well.
  tap("buttonToRearParty");
  EXPECT_FALSE(shown("limit_Break_Parent"));
}

}  // namespace
}  // namespace mirewell
