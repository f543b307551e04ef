// The wells, the seal and the equipment window, as a player taps through them.
#include "characters/selection.h"
#include "mirewell/forge.h"
#include "mirewell/mirewell_test.h"
#include "mirewell/outfit.h"
#include "records/dungeon_attack_data.h"
#include "records/main_mission_data.h"

namespace mirewell {
namespace {

// Adds a trip through the background to the player of the rule tests. The fixtures for the seal
// and the gear windows build on it, because what is open on those screens has to survive or end
// with such a trip.
class WellScreens : public MirewellTest {
 protected:
  void comeBackFromBackground() {
    world().toBackground();
    world().toFront();
    // Gives the screens a moment to react to the return before a test looks at them.
    advance(0.2);
  }
};

TEST_F(WellScreens, AnArtifactRisesIsRaisedAndGoesBack) {
  own(Currency::Stone, 5000);
  tap("artifactButton");
  tap("gacha_Button");
  // The artifact takes its time to rise: after two seconds the count is unchanged, and after three
  // it has gone up.
  advance(2);
  EXPECT_EQ(text("wellCount"), "0 / 34");
  advance(1);
  EXPECT_EQ(text("wellCount"), "1 / 34");
  EXPECT_EQ(text("wellDrawPrice"), "73");

  advance(0.5);
  tap("gacha_Button");
  // While the second artifact rises, drawing, leaving and restoring are locked. Upgrading what is
  // already owned stays possible, as the next tap shows.
  for (const char* locked : {"gacha_Button", "homeButton", "restoreItem"}) EXPECT_THROW(tap(locked), NotPossible);
  tap("upgradeItem");
  advance(3.5);
  tap("upgradeItem#2");  // the newer one heads the list
  // Two upgrades went to the first artifact, one as the first entry and one as the second, which
  // takes it from level 1 to 3.
  EXPECT_TRUE(text("itemLevel#2").starts_with("Lv.3"));

  tap("restoreItem#2");
  own(Currency::RainbowCrystal, 0);
  own(Currency::DragonSand, 1);
  // Changes the payment from rainbow crystals to dragon sand. There are no crystals here, so the
  // one grain has to pay.
  tap("button_ChangeDSorRC");
  tap("button_OK_Restoration");
  EXPECT_FALSE(shown("Restoration_Parent"));
  EXPECT_EQ(text("wellCount"), "1 / 34");
  // The upgrades come back in full, and the draw at the price of the latest one, 73, although this
  // artifact itself cost 20. What stays spent is 5000 - 4980 = 20, the price of owning one
  // artifact.
  EXPECT_EQ(stones(), 4980);
  EXPECT_EQ(purse().balance(Currency::DragonSand), 0);

  advance(0.9);  // another one's offer may lie under the finger now
  EXPECT_THROW(tap("upgradeItem"), NotPossible);
  // The lock after a restoration ends somewhere between 0.9 and 1.1 seconds.
  advance(0.2);
  tap("upgradeItem");
}

TEST_F(WellScreens, TheRearWellOpensAtFloor300AndIsRemembered) {
  saved<DungeonAttackData>().highest_Reached_Floor = 299;
  tap("artifactButton");
  EXPECT_FALSE(shown("button_InversionMirewell"));
  // The way to the rear well is looked for again after leaving and coming back, now with the floor
  // reached.
  tap("homeButton");
  saved<DungeonAttackData>().highest_Reached_Floor = 300;
  own(Currency::Stone, 10'000);
  tap("artifactButton");
  tap("button_InversionMirewell");
  tap("button_GachaEquipment");
  advance(3);
  // The second piece costs 80,000 stones, more than the 10,000 the player started with.
  EXPECT_THROW(tap("button_GachaEquipment"), NotPossible);
  tap("restoreItem");
  EXPECT_FALSE(shown("restorationWearer"));
  tap("button_CancelRestoration");
  // Written straight into the records, so no frame has to be opened. Leaving the well and coming
  // back makes the list show it.
  for (auto& piece : saved<EquipmentData>().equipmentDatas) piece.equippedCharaName = "ユイナ";
  tap("homeButton");
  tap("artifactButton");
  tap("restoreItem");
  EXPECT_EQ(text("restorationWearer"), "ユイナが身につけている装備です。");
  comeBackFromBackground();
  // A question about restoring doesn't stay open across a trip to the background.
  EXPECT_FALSE(shown("Restoration_Parent"));

  close();
  startAndEnter();
  tap("artifactButton");
  // The total of 60 shows that the rear well is the one that opens, even after a restart.
  EXPECT_EQ(text("wellCount"), "1 / 60");
  tap("button_InversionMirewellFromRear");
  EXPECT_TRUE(shown("ArtifactCanvas"));
}

class WellSeal : public WellScreens {
 protected:
  // Must be called from the home screen. It may be called again after an interrupted scene:
  // drawUpTo then finds the well empty and draws nothing, and the wait leads up to the first line
  // of the dialogue.
  void breakTheSeal() {
    drawUpTo(artifactWell(), 34);
    tap("artifactButton");
    tap("breakTheOrielsSeal");
    advance(5.5);
  }
  // The pause after each tap is needed because a tap that follows too quickly is ignored, and the
  // count of lines would be off.
  void readOn(int lines) {
    for (; lines > 0; --lines) {
      tap("NextLine");
      advance(0.2);
    }
  }
  static bool joined() { return saved<CharacterData>().GetCharacterDataWithName("オリエル")->is_Character_Get; }
};

TEST_F(WellSeal, HoldsUntilTheLastArtifactHasRisen) {
  drawUpTo(artifactWell(), 33);
  // The last artifact costs 41,477,992 stones.
  own(Currency::Stone, 50'000'000);
  tap("artifactButton");
  tap("gacha_Button");
  EXPECT_FALSE(shown("breakTheOrielsSeal"));
  advance(3);
  EXPECT_TRUE(shown("breakTheOrielsSeal"));
  EXPECT_FALSE(shown("gacha_Button"));
}

TEST_F(WellSeal, TakesOneTapForEachLineAndNoneTwice) {
  breakTheSeal();
  EXPECT_EQ(text("dialogueText"), "ここは…。");
  tap("NextLine");
  advance(0.02);
  readOn(1);  // too soon after the last one
  // Two taps were made but one was accepted, so the dialogue stands at its second line.
  EXPECT_EQ(text("dialogueSpeaker"), "【ユイナ】");
  // With the first tap this makes eight that count. They bring up the prompt to close, and the
  // ninth one lets the companion join.
  readOn(7);
  EXPECT_TRUE(shown("tapToClose"));
  EXPECT_FALSE(joined());
  readOn(1);
  EXPECT_TRUE(joined());
  advance(8);
  EXPECT_FALSE(shown("breakTheOrielsSeal"));
  EXPECT_FALSE(sounds().sounding("BGM_OrielAndVavad"));
  // Tapping the button also proves that the scene has released the screen.
  tap("homeButton");
}

TEST_F(WellSeal, EndsWellHoweverOftenThePlayerLeaves) {
  const int metBefore = saved<MainMissionData>().get_Character_Count_Mission;
  breakTheSeal();
  readOn(3);
  // Called on the canvas itself and not through a button, in the middle of the dialogue.
  world().find("ArtifactCanvas")->act("ReturnToHome");
  advance(0.1);
  EXPECT_FALSE(shown("dialogue"));

  breakTheSeal();
  // Eight lines are one short of joining, so the game closes at the last possible moment and the
  // seal has to be there again.
  readOn(8);
  close();
  startAndEnter();
  breakTheSeal();
  readOn(4);
  // The background doesn't interrupt the dialogue: 4 lines before it and 5 after it make up the
  // nine.
  comeBackFromBackground();
  readOn(5);
  saved<DungeonAttackData>().highest_Reached_Floor = 300;
  // The floor was changed directly in the record, so a save is asked for before the game closes.
  saveSoon();
  close();

  startAndEnter();
  tap("artifactButton");
  EXPECT_TRUE(joined());
  EXPECT_FALSE(shown("breakTheOrielsSeal"));
  EXPECT_TRUE(shown("button_InversionCentre"));
  // The scene was begun three times but finished once, and the companion counts once.
  EXPECT_EQ(saved<MainMissionData>().get_Character_Count_Mission, metBefore + 1);
}

// Starts on the party screen, from where the equipment window is opened, and reaches through to
// the character selected there.
class GearScreens : public WellScreens {
 protected:
  void SetUp() override {
    WellScreens::SetUp();
    tap("partyButton");
  }
  void openGems() {
    tap("Button_OpenEquipmentScreen");
    tap("gemTab");
    advance(0.1);
  }
  // Looked up at each call instead of being kept, as a restart in a test may replace it.
  // selected() needs a character to be selected.
  SelectedCharacter& selection() { return *world().findComponent<SelectedCharacter>(); }
  CharacterModel& selected() { return *selection().character(); }
};

TEST_F(GearScreens, AFrameIsOpenedAndFilled) {
  drawUpTo(equipmentWell(), 60);
  own(Currency::Gold, 5'000'000);
  // At 50 × rarity for a first frame this is enough up to rarity 5.
  own(Currency::Rokkahoju, 250);
  tap("Button_OpenEquipmentScreen");
  EXPECT_FALSE(shown("button_AttachEquipment"));
  // Names on the screen count from 1 and frames in the code from 0, so this is frame 2, the ring.
  // As it is closed, the tap asks whether to open it.
  tap("gearFrame#3");
  EXPECT_EQ(text("questionText"), selected().characterName + "のリング装備枠を開放します");
  tap("questionYes");
  advance(0.1);
  // Read while the frame is open but empty, to be compared with the values after putting on and
  // taking off.
  const std::string attackBefore = text("wearerAttack");
  tap("button_AttachEquipment#2");
  EXPECT_EQ(pieceWorn(selected(), 2)->equipmentName, "妖精姫の指輪");
  tap("button_RemoveEquipment");
  EXPECT_FALSE(pieceWorn(selected(), 2));
  // After the removal the first button belongs to a different ring from the second one used
  // before.
  tap("button_AttachEquipment");
  EXPECT_EQ(pieceWorn(selected(), 2)->equipmentName, "天空の支配者");
  EXPECT_NE(text("wearerAttack"), attackBefore);

  tap("gearFrame#3");  // all types again, and the ring first
  EXPECT_EQ(text("itemName#2"), "王女の威厳");
  tap("button_RemoveEquipment");
  EXPECT_EQ(text("wearerAttack"), attackBefore);
}

TEST_F(GearScreens, TheWindowFollowsTheFramesUntilAnEmptyOne) {
  tap("Button_OpenEquipmentScreen");
  tap("CharaJoinTheParty#5");
  EXPECT_EQ(text("wearerName"), "ユイナ");
  tap("CharaJoinTheParty#6");
  EXPECT_FALSE(shown("equipment_Parent"));
  // An empty frame leaves no character selected, so there is nobody to open the window for.
  EXPECT_THROW(tap("Button_OpenEquipmentScreen"), NotPossible);
}

TEST_F(GearScreens, TheWindowOpensOnTheHalfThatWasLeft) {
  openGems();
  close();
  startAndEnter();
  tap("partyButton");
  tap("Button_OpenEquipmentScreen");
  EXPECT_TRUE(shown("gemCanvas"));
}

TEST_F(GearScreens, GemsAreForgedAndFused) {
  // Enough for two batches of ten at 100 stones each. The 500 left over can't pay for a third,
  // which is why the button is locked later.
  own(Currency::BlueSpriteStone, 2500);
  own(Currency::EvilDragonScale, 40);
  own(Currency::Gold, 5'000'000);
  openGems();
  tap("button_AvailableGem#2");
  tap("frameTab#2");
  EXPECT_EQ(text("selectGemRank_TMP"), "Dランク");  // another kind keeps the rank
  tap("button_OpenConfirmForge10Time");
  tap("questionYes");
  advance(3);
  tap("button_OnMoreForge");
  // The result can't be closed while the second batch is still being shown.
  EXPECT_THROW(tap("button_CloseForgeResult"), NotPossible);
  advance(3);
  EXPECT_THROW(tap("button_OnMoreForge"), NotPossible);
  tap("button_CloseForgeResult");
  // Twenty forges are done and ten are left, so the first level takes 30.
  EXPECT_EQ(text("needForgeCountForLevelUp_TMP"), "あと10回で錬成LvUP");

  const Gem made{1, GemRank::C};
  // Forging may already have made some C gems by chance, so the test compares with this count and
  // not with zero.
  const int before = made.owned();
  tap("fuseTab");
  // The ranks go round: one step left from the C gem leads to the S gem. D isn't offered, as
  // nothing lies below it to fuse.
  tap("leftArrowButton");
  EXPECT_EQ(text("fuseGemName"), "Sランク　防御宝玉");
  tap("rightArrowButton");
  own(Currency::Gold, 4'999'999);
  // The button follows the balance with the next update of the screen, so time has to pass after
  // each change of gold.
  advance(0.1);
  EXPECT_THROW(tap("button_RunFuse"), NotPossible);
  own(Currency::Gold, 5'000'000);
  advance(0.1);
  tap("button_RunFuse");
  advance(1);
  EXPECT_EQ(text("fusedGemCount_TMP"), "所持 " + std::to_string(before + 1));
}

TEST_F(GearScreens, ADoubleTapDrawsAndForgesOnceButRaisesAndFusesTwice) {
  for (const Currency currency :
       {Currency::Stone, Currency::BlueSpriteStone, Currency::EvilDragonScale, Currency::Gold})
    own(currency, 10'000'000);
  tap("artifactButton");
  doubleTap("gacha_Button");
  // The second tap falls on the button locked by the first draw, so it costs nothing.
  EXPECT_EQ(artifactWell().ownedCount(), 1);
  advance(3);
  doubleTap("upgradeItem");
  // Each tap on upgrading counts: level 1 becomes 3.
  EXPECT_EQ(artifactWell().owned().front().level, 3);

  tap("partyButton");
  openGems();
  tap("button_OpenConfirmForgeOnce");
  tap("questionYes");
  advance(3);
  doubleTap("button_OnMoreForge");
  // One forge from the question and one from the double tap.
  EXPECT_EQ(saved<OthersData>().totalForgeCount, 2);
  advance(3);
  tap("button_CloseForgeResult");
  const Gem made{0, GemRank::C};
  // Exactly two fusions' worth, so both taps can succeed.
  made.lower().owned() = 20;
  const int before = made.owned();
  tap("fuseTab");
  while (text("fuseGemName") != "Cランク　攻撃宝玉") tap("rightArrowButton");
  doubleTap("button_RunFuse");
  EXPECT_EQ(made.owned(), before + 2);
}

TEST_F(GearScreens, ASwapEndsWithItsWindow) {
  const Gem gem{0, GemRank::A};
  gem.owned() = 2;
  Gem{0, GemRank::S}.owned() = 1;  // heads the list
  CharacterModel& first = selected();
  wearGem(character(0), gem);
  wearGem(character(1), gem);
  // Opens the gems, asks for the second entry, which has no spare one, and takes it from the
  // second wearer. The trip to the background then closes the window without any confirmation.
  const auto takeFromTheSecondWearer = [&] {
    openGems();
    tap("attachTab");
    tap("button_AttachGem#2");
    EXPECT_FALSE(shown("detachedImage"));
    tap("button_DetachGem#2");
    EXPECT_TRUE(shown("detachedImage"));
    comeBackFromBackground();
    EXPECT_FALSE(shown("equipment_Parent"));
  };
  takeFromTheSecondWearer();
  // What was chosen before the window closed stays in force.
  EXPECT_TRUE(gem.wornBy(first));
  selection().select(character(2).characterName);
  takeFromTheSecondWearer();
  // The second swap starts from the new wearers and doesn't bring back those from before the first
  // one.
  EXPECT_TRUE(gem.wornBy(character(0)) && gem.wornBy(character(2)));
}

TEST_F(GearScreens, TheHelpGoesRoundAndKeepsItsPage) {
  openGems();
  tap("Button_Open_HelpCanvas");
  // One step back from the first page leads to the last. The back key then closes the help, and
  // the page is kept for the next opening.
  tap("PreviousPage");
  world().key(World::Key::Back);
  tap("Button_Open_HelpCanvas");
  EXPECT_EQ(text("pageNumber"), "4 / 4");
  tap("NextPage");
  EXPECT_EQ(text("pageNumber"), "1 / 4");
}

}  // namespace
}  // namespace mirewell
