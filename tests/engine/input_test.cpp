// Mouse and keyboard, as hasty and as exact as hands are, on the game's own screens.
#include "expedition/journey_screen.h"
#include "expedition/run/journey_test.h"
#include "frame/question.h"
#include "records/dungeon_attack_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

// Presses, releases, moves and keys go straight to the world of a GameTest, and the tests check
// which of them count. The spot of a button is often read through place() while it stands, and
// clicked again after something else has come up there. Time passes only through advance(), so
// each test sets the pace of the hand itself. Raw clicks make the taps in question, while tap()
// mostly leads the way to them. The later fixtures add their own pace: a steady quick one, a busy
// one that never stops, and a single second tap.
class Input : public GameTest {
 protected:
  using Key = World::Key;
  // The point is a plain copy, so it stays good for clicking after the target has gone.
  Vec place(const std::string& target) { return Player(world()).place(target); }
  // No time passes between press and release, nor after them. A test that wants to see the outcome
  // has to advance by itself.
  void click(Vec at) {
    world().press(at);
    world().release(at);
  }
  // The second click lands about 7 units beside the first, as a hand does not hit the same point
  // twice. The last 0.05 s, three steps, let the outcome show.
  void doubleClick(Vec at) {
    click(at);
    advance(0.2);
    click(at + Vec{6, 4});
    advance(0.05);
  }
  void keys(std::initializer_list<Key> all) {
    for (const Key key : all) world().key(key);
  }
};

// --- double taps -----------------------------------------------------------------------------------------------------

class DoubleTap : public Input {
 protected:
  DoubleTap() { startAndEnter(); }
};

TEST_F(DoubleTap, TakesNoOfferThatAppearsUnderTheFinger) {
  ownCharacters(10);
  for (const char* button : {"OpenModeSelectScreen", "ModeDetails"}) {
    tap(button);
    advance(1);
  }
  // Read once and used for all three double taps, as what matters is what comes up at this spot.
  const Vec at = place("button_StartExpeditionMode");
  doubleClick(at);
  EXPECT_FALSE(shown("eventResult_Parent") || shown("charaChoice_Parent")) << "under 出発する";
  advance(1);
  doubleClick(at);
  if (shown("charaChoice_Parent")) doubleClick(place("Button_ChoiceCharacter"));  // the offer was a summons
  ASSERT_TRUE(shown("eventResult_Parent")) << "an offer lies there, and what it brings is not tapped away unread";
  advance(1);
  doubleClick(at);
  EXPECT_FALSE(shown("eventResult_Parent") || shown("charaChoice_Parent")) << "under タップして進む";
  EXPECT_EQ(text("sceneryStory"), "あと4つは持てるかな？");
}

// The work asks again as soon as it hears yes, so a new question stands where the old one was when
// the second click lands. Only the first click may be an answer.
TEST_F(DoubleTap, AnswersOneQuestionOfTwo) {
  int agreed = 0;
  // The counter is a parameter and not a capture: the lambda is gone after this statement, while
  // its coroutine goes on asking. The task is kept in a variable, since dropping it would give the
  // work up.
  const Task<> asking = [](int& count) -> Task<> {
    while (co_await ask({.text = "よろしいですか？"})) ++count;
  }(agreed);
  advance(1);
  doubleClick(place("questionYes"));
  EXPECT_EQ(agreed, 1);
  tap("questionYes");
  advance(0.05);
  EXPECT_EQ(agreed, 2) << "a test's player is never too fast";

  advance(1);
  // This question lies over the third one of the loop. The first click answers it, and the second
  // must not fall through.
  const Task<bool> uppermost = ask({.text = "よろしいですか？"});
  doubleClick(place("questionYes"));
  EXPECT_TRUE(uppermost.done());
  EXPECT_EQ(agreed, 2) << "nor the one that lay below";
}

TEST_F(DoubleTap, CountsTwiceOnAButtonThatStandsAndOnTwoThatStandApart) {
  doubleClick(place("Button_TotalAudioVolumePlus"));
  EXPECT_EQ(text("totalAudioVolume_TMP"), "62");
  // Only 0.05 s after the last tap on Plus, but in another place, so it counts: 62 becomes 61.
  click(place("Button_TotalAudioVolumeMinus"));
  EXPECT_EQ(text("totalAudioVolume_TMP"), "61");
}

// The computer hung, and both clicks are carried out in one frame.
TEST_F(DoubleTap, BuysNothingInAWindowThatWasNeverDrawn) {
  purse().earn(Currency::RainbowCrystal, 1000);
  tap("Open_Stamina_Recovery_Window");
  const Vec offer = place("Run_Stamina_Recovery");
  tap("Close_Stamina_Recovery_Window");
  advance(1);
  const auto before = purse().balance(Currency::RainbowCrystal);
  // With no advance between the two clicks, the window is open but not yet drawn when the second
  // one lands on the offer.
  click(place("Open_Stamina_Recovery_Window"));
  click(offer);
  advance(1);
  EXPECT_EQ(purse().balance(Currency::RainbowCrystal), before);
  // The same spot and the same purse now do buy, so the refusal above was due neither to a missed
  // button nor to a lack of crystals.
  click(offer);
  advance(1);
  EXPECT_LT(purse().balance(Currency::RainbowCrystal), before) << "once it has been seen, it sells";
}

// --- quick hands -----------------------------------------------------------------------------------------------------

// Knows where everything is, and taps it as soon as a hand can.
class QuickHands : public Input {
 protected:
  QuickHands() { startAndEnter(); }
  // The pace runs from press to press: 0.08 s held and 0.22 s of waiting make 0.3, so a pace must
  // not be shorter than the hold. Each target is looked up only when its turn comes, and has to be
  // there by then.
  void quickly(std::initializer_list<const char*> way, double betweenPresses = 0.3) {
    constexpr double held = 0.08;
    for (const char* target : way) {
      const Vec at = place(target);
      world().press(at);
      advance(held);
      world().release(at);
      advance(betweenPresses - held);
    }
  }
};

TEST_F(QuickHands, LoseNoTapOnTheirWay) {
  purse().earn(Currency::Gold, 1'000'000);
  quickly({"summonButton", "Button_RightArrow", "button_Run_10TimeSummon", "questionYes", "SkipSummonShow"});
  EXPECT_TRUE(shown("summonResultCanvas"));
  quickly({"button_OneMoreSummon", "SkipSummonShow", "Button_ReturnToTopScreen"});
  // Two draws at 100'000 each. Had the tap on the repeat button been lost, 900'000 would be left.
  EXPECT_EQ(purse().balance(Currency::Gold), 800'000) << "もう10回 waits for no card";

  quickly({"homeButton", "dungeonButton", "button_EntryTheDungeon"});
  EXPECT_TRUE(shown("fight"));
  quickly({"Button_OpenRetreatWindow", "RetreatFromDungeon"});
}

TEST_F(QuickHands, PackForAnExpedition) {
  ownCharacters(10);
  quickly({"OpenModeSelectScreen", "ModeDetails", "button_StartExpeditionMode"});
  // The loop is the test: it ends only when the story has come down to three more.
  while (!text("sceneryStory").starts_with("あと3つ")) {
    quickly({"Button_GetTreasure#2"});
    if (shown("charaChoice_Parent")) quickly({"Button_ChoiceCharacter"});
    quickly({"Run_ConfirmButtonToWorldMap"});
  }
}

TEST_F(QuickHands, TakeOneMailAfterTheOther) {
  quickly({"Open_MailBox_Screen"});
  // At 0.4 s and not 0.3, since a button that has changed near the last tap does not yet count
  // after 0.3 s.
  quickly({"button_receive", "button_receive", "button_receive"}, 0.4);
  EXPECT_TRUE(shown("noMail"));
}

// --- one tap too many ------------------------------------------------------------------------------------------------

TEST_F(QuickHands, BeginNothingByReadingOn) {
  saved<DungeonAttackData>().highest_Reached_Floor = 50;
  saved<TotalWarData>().is_TutorialRead = false;
  advance(1);
  tap("Open_TotalWarScreen");
  advance(1);
  // Found by name, as the dialogue still lies over the button and takes the clicks of the loop
  // below.
  const Vec reading = world().find("Button_AttackStart")->box.centre();
  while (shown("dialogue")) {
    click(reading);
    advance(1);
  }
  // One click too many, 1 s after the one that ended the dialogue. It is lost, and the next one,
  // another second later, begins the battle.
  click(reading);
  advance(1);
  EXPECT_FALSE(shown("warBattlePage"));
  click(reading);
  advance(0.1);
  EXPECT_TRUE(shown("warBattlePage")) << "it is there to be begun";
}

TEST_F(QuickHands, BeginNothingByWakingTheScreen) {
  quickly({"dungeonButton", "button_EntryTheDungeon", "Button_OpeEnergySavingWindow"});
  while (!shown("EnergySavingMode_FinishAdventureIcon")) advance(1);
  const Vec again = world().find("button_OnMoreEntryDungeon")->box.centre();
  for (int taps = 0; taps < 2; ++taps) {
    click(again);
    advance(1);
    EXPECT_TRUE(shown("ResultPanel"));
  }
  click(again);
  advance(0.1);
  EXPECT_FALSE(shown("ResultPanel")) << "the third tap is meant";
}

// Somebody busy in one place taps on there, while something that costs comes up under the finger.
class BusyHand : public Input {
 protected:
  struct Offer {
    const char* button;
    std::function<void()> again;  // what brings it back
    // Once this is shown the offer counts as having come up, and the unseen seconds run from
    // there.
    const char* comesWith;
    double unseen;  // for so many seconds nobody can have meant it
    // Asked before and after, and a drop is a payment. It need not be money: any number that sinks
    // when the deed is done will serve.
    std::function<int64_t()> owned;
  };

  void play(const std::vector<const char*>& way) {
    for (const char* button : way) {
      tap(button);
      advance(0.6);
    }
  }
  void expectNothingPaidUnseen(const Offer& offer) {
    // At a pace of 0.4 s some tap surely falls into 0.45 unseen seconds, but at 0.8 s it may miss
    // them. Shifting the first tap over four starts covers more of the moments at which one can
    // land.
    for (const double pace : {0.4, 0.5, 0.8}) {
      for (const double start : {0.1, 0.3, 0.5, 0.7}) {
        // The round before may have left a show running, so the offer is awaited first. The caller
        // must have brought it up, or on its way, once.
        for (int i = 0; i < longestShow && !shown(offer.comesWith); ++i) advance(1);
        advance(1.2);
        const Vec at = place(offer.button);
        offer.again();
        // Gives the old screen time to go. Otherwise paidUnseen() would take it for the new one
        // and stop waiting at once.
        advance(0.1);
        EXPECT_LE(paidUnseen(offer, at, pace, start), 0) << offer.button << " every " << pace << " s from " << start;
      }
    }
  }

 private:
  static constexpr int longestShow = 100;  // seconds
  int64_t paidUnseen(const Offer& offer, Vec at, double pace, double untilTap) {
    constexpr double step = 1.0 / stepsPerSecond;
    const auto tapOn = [&] {
      advance(step);
      if ((untilTap -= step) > 0) return;
      click(at);
      // Added to what is left and not set anew, so the overshoot of a step does not slow the pace.
      untilTap += pace;
    };
    for (int i = 0; i < longestShow * stepsPerSecond && !shown(offer.comesWith); ++i) tapOn();
    // Read only now, so the price of bringing the offer back is not counted, nor what the taps did
    // during the show.
    const int64_t before = offer.owned();
    for (double seen = 0; seen < offer.unseen; seen += step) tapOn();
    return before - offer.owned();
  }
};

TEST_F(BusyHand, PaysForNothingThatHasJustComeUp) {
  startAndEnter();
  ownCharacters();
  saved<OthersData>().gameSpeed = 20;
  for (const Currency currency : {Currency::Gold, Currency::RainbowCrystal, Currency::Stone, Currency::Stamina,
                                  Currency::BlueSpriteStone, Currency::EvilDragonScale})
    purse().earn(currency, 100'000'000);
  const auto balance = [](Currency currency) { return [currency] { return purse().balance(currency); }; };
  // The list is copied into the function, which is called long after the argument has gone.
  const auto taps = [this](std::vector<const char*> way) {
    return [this, way] {
      for (const char* button : way) tap(button);
    };
  };

  play({"summonButton", "Button_RightArrow", "button_Run_10TimeSummon", "questionYes"});
  const char* const more = "button_OneMoreSummon";
  expectNothingPaidUnseen({more, taps({more}), "resultButtons", 0.95, balance(Currency::Gold)});
  expectNothingPaidUnseen(
      {more, taps({"button_AutoSummonCheck", more}), "resultButtons", 0.95, balance(Currency::Gold)});

  play({"Button_ReturnToTopScreen", "homeButton", "button_OpenSkinGachaScreen", "Button_Open10TimeConfirmation",
        "questionYes"});
  expectNothingPaidUnseen(
      {"Button_DrawAgain", taps({"Button_DrawAgain"}), "skinResultButtons", 0.95, balance(Currency::RainbowCrystal)});

  play({"Button_ReturnFromSkinResult", "ReturnToHome", "artifactButton", "gacha_Button"});
  for (const char* const offer : {"gacha_Button", "upgradeItem"})
    expectNothingPaidUnseen({offer, taps({"gacha_Button"}), "wellDraw", 0.45, balance(Currency::Stone)});

  play({"partyButton", "Button_OpenEquipmentScreen", "gemTab", "button_OpenConfirmForgeOnce", "questionYes"});
  expectNothingPaidUnseen({"button_OnMoreForge", taps({"button_OnMoreForge"}), "forgeResultButtons", 0.45,
                           balance(Currency::BlueSpriteStone)});

  play({"button_CloseForgeResult", "homeButton", "dungeonButton", "button_EntryTheDungeon"});
  expectNothingPaidUnseen(
      {"OneMoreEntreDungeon", taps({"OneMoreEntreDungeon"}), "ResultPanel", 0.45, balance(Currency::Stamina)});

  // Switching the mode on turns 1 into 0, which counts as a payment of one.
  const auto autoModeOff = [] { return saved<DungeonAttackData>().is_AutoModeActive ? 0 : 1; };
  expectNothingPaidUnseen({"Button_Run_AutoMode#2", taps({"OneMoreEntreDungeon"}), "ResultPanel", 0.45, autoModeOff});

  play({"ReturnFromBattleResult"});
  Difficulty market = landOf(SpaceType::Trader);
  market.coins = 1'000'000;
  auto& journey = *world().find("journey_Parent")->get<WorldMapScreenDirector>();
  const auto arrive = [&] {
    journey.Button_ReturnToHome();
    journey.begin(market);
    advance(0.6);
    tap("SelectSpace");
  };
  arrive();
  // The coins are asked of the current run each time, as every arrival begins a new journey.
  expectNothingPaidUnseen(
      {"Button_BuyDisplayItem", arrive, "trader_Parent", 0.45, [&] { return journey.run()->coins; }});
}

// Too slow for a double tap, and yet the second tap was not meant: what has come up under the finger is dear.
class SecondTap : public Input {
 protected:
  struct Slip {
    std::vector<const char*> way;
    // The button that is meant, and the dear one that lies at the same spot after it.
    const char *first, *onto;
    bool inLaneBattle = false;
  };
  // Begins the game anew, so no try inherits the taps, the money or the screens of the one before.
  void arrive(const Slip& slip) {
    startAndEnter();
    ownCharacters();
    saved<DungeonAttackData>().highest_Reached_Floor = 400;
    saved<TotalWarData>().remainAttackCount = 1;
    for (const Currency currency : {Currency::Gold, Currency::RainbowCrystal, Currency::Stone})
      purse().earn(currency, 100'000'000);
    if (slip.inLaneBattle)
      world().find("journey_Parent")->get<WorldMapScreenDirector>()->begin(land_ = landOf(SpaceType::Enemy));
    advance(1);
    for (const char* button : slip.way) {
      tap(button);
      advance(4);
    }
  }
  // Takes the box of whatever receives a touch there, which is what a finger meets.
  Box boxOf(const char* button) { return world().touchAt(place(button))->object().box; }
  // Plays the slip once in advance to find a point that lies in both buttons. That uses the screen
  // up, so the caller has to arrive again. If they no longer overlap, the case would prove nothing
  // and therefore fails.
  Vec placeOfBoth(const Slip& slip) {
    arrive(slip);
    const Box first = boxOf(slip.first);
    click(first.centre());
    advance(1);
    const Box both = overlap(first, boxOf(slip.onto));
    EXPECT_TRUE(both.w > 0 && both.h > 0) << slip.first << " no longer lies over " << slip.onto;
    return both.centre();
  }

 private:
  Difficulty land_;
};

TEST_F(SecondTap, ReachesNothingDear) {
  const char *journey = "OpenModeSelectScreen", *easy = "ModeDetails", *setOff = "button_StartExpeditionMode";
  const char *dungeon = "dungeonButton", *fight = "button_EntryTheDungeon", *growth = "Open_BattleGrowth";
  const Slip slips[] = {
      {{}, "Open_TotalWarScreen", "Button_AttackStart"},
      {{"Open_TotalWarScreen", "Open_TWInformationScreen"}, "Button_TapToClose", "Button_AttackStart"},
      {{}, "scarecrowCenter", "questionYes"},
      {{"artifactButton", "gacha_Button", "gacha_Button"}, "restoreItem#2", "button_OK_Restoration"},
      {{"partyButton", "Open_Limit_Break_Window"}, "toHeartExchange", "button_RunExchange"},
      {{dungeon, "Open_Limitation_Window"}, "Close_Mission_Screen", fight},
      {{dungeon, fight, growth}, "battleSkillButton", "button_Enhance_Main_Skill"},
      {{dungeon, fight, growth, "battleSkillButton", "Button_OpenRetreatWindow"},
       "Button_CloseRetreatWindow",
       "button_Enhance_Main_Skill"},
      {{journey, easy, setOff, "OpenTreasureScreen"}, "CloseTreasureScreen", "Button_GetTreasure#3"},
      {{journey, easy, setOff, "OpenModeDetailsScreen"}, "CloseModeDetailsScreen", "Button_GetTreasure#3"},
      {{"SelectSpace", "Button_OpenRetreatWindow"},
       "Button_OpenConfirmImmediateRetreat",
       "Button_ImmediateRetreat",
       true},
  };
  for (const Slip& slip : slips) {
    const Vec at = placeOfBoth(slip);
    int taken = 0;
    // The first delay is just beyond a double tap, the second well within the longer time for
    // which a careful button guards its place.
    for (const double after : {0.38, 1.0}) {
      arrive(slip);
      click(at);
      advance(after);
      dynamic_cast<Button&>(*world().touchAt(at)).onTap([&] { ++taken; });
      click(at);
      EXPECT_EQ(taken, 0) << slip.onto << ", " << after << " s after " << slip.first;
    }
    // Goes on from the last try, 1.4 s after the first tap. The lost tap has used up the guard, so
    // this one counts.
    advance(0.4);
    click(at);
    EXPECT_EQ(taken, 1) << slip.onto << " is there to be tapped";
  }
}

// --- lists -----------------------------------------------------------------------------------------------------------

TEST_F(Input, AListFliesOnOnlyFromAMovingFinger) {
  start();
  tap("tapToStart");
  tap("OpenServicesTermsWindow");
  advance(1);
  Scroll& terms = *world().find("servicesTermsWindow")->findComponent<Scroll>();
  for (const double rest : {0.0, 0.5}) {
    terms.toTop();
    world().press({500, 1000});
    world().moveTo({500, 960});
    advance(rest);
    world().release({500, 960});
    advance(1);
    // The finger drags 40 units, so more than 41 means that the list flew on. After half a second
    // of rest it has no speed left to give.
    EXPECT_EQ(terms.offset() > 41, rest == 0) << terms.offset();
  }
}

// --- text fields -----------------------------------------------------------------------------------------------------

class TextFields : public Input {
 protected:
  TextFields() {
    start();
    tap("Open_SelectScreen");
    tap("Open_TakeOverInfoScreen");
    advance(1);
  }
};

TEST_F(TextFields, AreEditedAtTheCaret) {
  tap("inputField_ID");
  world().typed("aあ🍵z");
  // Left steps before z, Erase takes the whole cup though it is four bytes long, and Left steps
  // before あ, where 井 goes in.
  keys({Key::Left, Key::Erase, Key::Left});
  world().typed("井");
  EXPECT_EQ(text("inputField_ID"), "a井あz");
  // Left and Erase at the start, and Right and Delete at the end, change nothing. Only the Delete
  // after the first Right takes a letter, 井.
  keys({Key::Home, Key::Left, Key::Erase, Key::Right, Key::Delete, Key::End, Key::Right, Key::Delete});
  world().typed("!");
  EXPECT_EQ(text("inputField_ID"), "aあz!");

  const Box box = world().find("inputField_ID")->box;
  click({box.x + 40, box.centre().y});
  world().typed("|");
  EXPECT_EQ(text("inputField_ID"), "a|あz!") << "a click puts the caret where it lands";
}

TEST_F(TextFields, TakeFromTheClipboardOnlyLettersAndAsManyAsFit) {
  tap("inputField_TakeOverCode_Title");
  // The lone byte begins a letter of three bytes that never comes. It is dropped without taking
  // the z along, as are the tab and the line break.
  phone().copyToClipboard("合\xe3z\tb\r\n" + std::string(50, 'x'));
  keys({Key::Paste});
  // Three letters from the front and 37 of the 50 make 40, the most this field holds.
  EXPECT_EQ(text("inputField_TakeOverCode_Title"), "合zb" + std::string(37, 'x'));
}

TEST_F(TextFields, AreWalkedByTabWhileAFingerCouldReachThem) {
  // Four steps over three fields: 1, 2 and 3 go to one each, and 4 is back in the first, behind
  // the 1. One step backwards then puts 5 behind the 3.
  for (const char* letter : {"1", "2", "3", "4"}) {
    keys({Key::NextField});
    world().typed(letter);
  }
  keys({Key::PreviousField});
  world().typed("5");
  keys({Key::Back});
  world().typed("closed");
  tap("Open_SelectScreen");
  tap("Open_TakeOverInfoScreen");
  tap("PasteTakeOverNote");
  keys({Key::NextField});
  world().typed("covered");
  EXPECT_EQ(text("inputField_ID") + " " + text("inputField_PASS") + " " + text("inputField_TakeOverCode_Title"),
            "14 2 35");
}

}  // namespace
}  // namespace mirewell
