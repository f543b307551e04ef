// The camp as the player meets it.
#include "backend/backend_store.h"
#include "backend/settings.h"
#include "camp/buildings.h"
#include "camp/gathering.h"
#include "camp/goddess.h"
#include "core/number_text.h"
#include "display/pictures.h"
#include "economy/passing_time.h"
#include "game_test.h"
#include "start/folders.h"

namespace mirewell {
namespace {

// Plays the camp through taps on named objects and checks the texts on screen, the purse and the
// saved CampData. Each test begins in the entered game with one second gone. A test sets the stage
// by writing into the saved data, and lets time pass where the screen or the production has to
// catch up. Absences are played with toBackground and toFront, which takes the seconds spent away.
class CampScreen : public GameTest {
 protected:
  void SetUp() override {
    startAndEnter();
    advance(1);
  }
  static CampData& camp() { return saved<CampData>(); }
  static int64_t owned(Currency currency) { return purse().balance(currency); }
  // Material numbers start at 1, and the laboratory's level is set to the same count as the
  // materials that gather by themselves.
  static void automate(int materials) {
    camp().buildingLevel_Labo = materials;
    for (int i = 1; i <= materials; ++i) camp().GetCampMaterialData(i)->is_AutomaticAcquisition = true;
  }
};

TEST_F(CampScreen, OpensOnTheNewestAreaWherePointsRefill) {
  tap("Open_Camp");
  EXPECT_TRUE(shown("initialMapCanvas"));
  world().key(World::Key::Back);
  // The third entry is a gap. The camp has to open on the last released area, not on the last one
  // before the gap.
  camp().is_ReleasedMap = {true, true, false, true};
  tap("Open_Camp");
  EXPECT_EQ(text("areaName"), "幻想の森") << "also beyond a gap";
  EXPECT_THROW(tap("campArea#3"), NotPossible);

  tap("campArea#1");
  tap("repopObject#3");
  // The point is still empty after 3 seconds and full again after 5.1. The refused tap in between
  // gives nothing, so two successful taps leave 2.
  advance(3);
  EXPECT_THROW(tap("repopObject#3"), NotPossible);
  advance(2.1);
  tap("repopObject#3");
  EXPECT_EQ(ownedMaterial("スティフィム"), 2);
}

TEST_F(CampScreen, AnUpgradeTakesWhatItShowed) {
  // Earning the difference sets the balance to exactly 100,000, whatever the player started with.
  purse().earn(Currency::Gold, 100'000 - owned(Currency::Gold));
  camp().GetCampMaterialData(1)->value = 25;
  camp().GetCampMaterialData(2)->value = 11;
  tap("Open_Camp");
  tap("campBuilding#6");
  EXPECT_EQ(text("questionNeeds"), "ゴールド 100000 所持 100000 ユグレスタ草 20 所持 25 マラカイト 12 あと 1");
  EXPECT_THROW(tap("questionYes"), NotPossible);
  camp().GetCampMaterialData(2)->value = 12;
  // The question stays open while the stock changes. A moment has to pass before the same button,
  // refused with 11 pieces, accepts the 12.
  advance(0.1);
  tap("questionYes");
  advance(0.05);
  EXPECT_EQ(owned(Currency::Gold), 0);
  EXPECT_EQ(ownedMaterial("マラカイト"), 0);
  // 25 less the price of 20 is 5. One piece of slack is allowed because this upgrade starts the
  // automatic gathering of the same herb.
  EXPECT_NEAR(ownedMaterial("ユグレスタ草"), 5, 1);

  advance(4);
  EXPECT_EQ(text("builtText"), "ユグレスタ草を 自動採集できるようになりました");
  EXPECT_EQ(text("builtJewels"), "六花宝珠×1");
  // More than the 5 that were left after paying, so the new automatic gathering is really running.
  EXPECT_GE(ownedMaterial("ユグレスタ草"), 7);
}

TEST_F(CampScreen, AMissingMaterialLeadsToItsArea) {
  camp().is_ReleasedMap = {true, true};
  tap("Open_Camp");
  tap("campBuilding#1");
  EXPECT_TRUE(text("questionText").starts_with("建てると、 1秒ごとにゴールドを6生産します")) << text("questionText");
  tap("questionBuyMissing");
  tap("button_GoToAcquisition#2");
  EXPECT_EQ(text("areaName"), "翡翠の平原");
  tap("ReturnFromCamp");
  // The camp has been left by now, so the button is worked directly on the shop's object and has
  // to open the camp by itself.
  world().find("Shop_Canvas")->act("Button_GoToPlains");
  EXPECT_EQ(text("areaName"), "翡翠の平原") << "from another screen too";
}

TEST_F(CampScreen, LeavingClosesTheQuestionAndWhatLiesOverIt) {
  tap("Open_Camp");
  tap("campBuilding#1");
  tap("questionBuyMissing");
  world().toBackground();
  // One second away is enough: coming back must show neither the question nor the list of missing
  // materials over it.
  world().toFront(1);
  EXPECT_FALSE(shown("questionWindow") || shown("lackMaterialScreen"));
}

TEST_F(CampScreen, ADayAwayGivesWhatItsWindowSays) {
  camp().buildingLevel_Bank = camp().buildingLevel_Goddess = camp().buildingLevel_Training = 1;
  automate(12);
  const int64_t gold = owned(Currency::Gold), exp = owned(Currency::Exp);
  world().toBackground();
  world().toFront(200'000);
  // A reference, so the loop below sees the produce as soon as the game fills it in.
  const Produce& away = world().findComponent<PassingTime>()->producedAway();
  int64_t goldBefore = gold, expBefore = exp;
  std::map<std::string, int64_t> before;
  // The balances are noted before each step and the loop ends once the produce is there. The last
  // notes therefore show the state just before the step that paid it out, and ordinary production
  // during the login stays out of the differences.
  for (int step = 0; step < 600 && away.empty(); ++step) {  // seconds go on while the login is under way
    goldBefore = owned(Currency::Gold);
    expBefore = owned(Currency::Exp);
    before[rokkahoju] = owned(Currency::Rokkahoju);
    for (const auto& material : camp().campMaterialModelDatas) before[material.materialName] = material.value;
    world().step();
  }
  // Of the 200,000 seconds away only 86,400, one day, count. At 6 gold a second that is 518,400.
  EXPECT_EQ(away.gold, 86'400 * 6);
  EXPECT_EQ(away.exp, 86'400 * (2 + 5)) << "scarecrows and training ground, each once";
  EXPECT_EQ(owned(Currency::Gold) - goldBefore, away.gold);
  EXPECT_EQ(owned(Currency::Exp) - expBefore, away.exp);
  // The twelve automated materials and the rokkahoju.
  ASSERT_EQ(away.materials.size(), 13u);
  advance(0.05);
  tap("button_OpenTimeLeftAcquisitionResult");
  for (const auto& [name, count] : away.materials) {
    // The rokkahoju is listed among the materials but kept in the purse, so its balance is read
    // from there.
    EXPECT_EQ((name == rokkahoju ? owned(Currency::Rokkahoju) : ownedMaterial(name)) - before[name], count) << name;
    EXPECT_NE(text("timeLeftResultData_List").find(name + " " + numberText(count)), std::string::npos) << name;
  }

  tap("Button_CloseTimeLeftAcquisitionResultScreen");
  const int64_t stamina = owned(Currency::Stamina);
  tap("button_ReceiveProducedStamina_Home");
  advance(0.05);
  // 48 for the 86,400 seconds that count comes to one for every 1,800 seconds.
  EXPECT_EQ(owned(Currency::Stamina), stamina + 48);
  EXPECT_EQ(text("staminaReceipt"), "女神の加護×48");
  EXPECT_EQ(camp().productStaminaCount, 0);
  EXPECT_FALSE(shown("button_ReceiveProducedStamina_Home"));
}

TEST_F(CampScreen, ComingAndGoingGivesWhatOneStretchOfTimeWould) {
  camp().buildingLevel_Bank = camp().buildingLevel_Goddess = camp().buildingLevel_Training = 1;
  automate(20);
  advance(1);
  // A copy, which the running game does not touch. It is advanced in one go at the end and
  // compared with the camp that lived through all the interruptions.
  CampData atOnce = camp();
  const int64_t gold = owned(Currency::Gold), exp = owned(Currency::Exp);
  const auto leaveFor = [&](double seconds) {
    world().toBackground();
    world().toFront(seconds);
    advance(5);
  };
  leaveFor(1000);
  leaveFor(30'000);  // the login is renewed
  constexpr Moment twoHours = 7200 * msPerSecond;
  world().toBackground();
  BackendStore(backendFolder(saveFolder())).setClockAhead(twoHours);
  // The server's clock goes two hours ahead and the device's clock two hours back. Neither may
  // count as time away: only the 100 seconds that follow do.
  world().clock.set(world().clock.now() - twoHours);
  world().toFront(100);
  leaveFor(50'000);

  const int64_t seconds = (owned(Currency::Gold) - gold) / 6;
  // The absences are 1,000 + 30,000 + 100 + 50,000 seconds, and three calls of leaveFor add 5
  // each: 81,115.
  EXPECT_NEAR(seconds, 81'115, 1);
  EXPECT_EQ(owned(Currency::Exp) - exp, seconds * (2 + 5));
  // The seconds come from the gold really paid, so a rounding of one second in the total cannot
  // make the two camps differ.
  advanceGathering(atOnce, seconds, Gathered::Automatic, world().random);
  advanceGoddess(atOnce, 2, {seconds, true});
  EXPECT_EQ(toJson(camp()), toJson(atOnce));
}

TEST_F(CampScreen, WhatTheMachinesGatherSlowlyIsSavedAtOnce) {
  camp().GetCampMaterialData(8)->is_AutomaticAcquisition = true;
  advance(1.5);
  // Starting again without going to the background first leaves only what was written while the
  // game was running.
  startAndEnter();  // as after a crash
  EXPECT_GE(camp().GetCampMaterialData(8)->value, 1);
}

TEST_F(CampScreen, HighSpeedIsFreeOnceAndTenGiveEleven) {
  camp().is_ReleasedMap = {true};
  camp().buildingLevel_Labo = 42;
  tap("Open_Camp");
  const auto run = [&](const char* button) {
    tap("button_OpenHighSpeedAcquisitionScreen");
    tap(button);
    advance(0.1);
    // The result list has to be closed before the next run can open the screen again. Where no
    // result appears there is nothing to close.
    if (shown("resultData_List")) tap("Button_CloseHighSpeedAcquisitionResultScreen");
    return ownedMaterial("ルカビリム");  // one an hour, by a lake that is not released
  };
  EXPECT_EQ(run("button_FreeOnceAcquisition"), 6);
  purse().earn(Currency::RainbowCrystal, 1099 - owned(Currency::RainbowCrystal));
  // Ten paid runs count as eleven, and 11 x 6 is 66 on top of the 6 from the free run.
  EXPECT_EQ(run("Button_Run_10TimeAcquisitionRC1000"), 6 + 66);
  EXPECT_EQ(owned(Currency::RainbowCrystal), 99);
  // The refusal comes at the second tap inside run, after the screen has opened. That is why the
  // next tap finds its button without opening the screen again.
  EXPECT_THROW(run("button_FreeOnceAcquisition"), NotPossible);
  // 99 crystals are one short of the price. This button can be pressed all the same, but the stock
  // stays at 72.
  tap("Button_Run_OnceAcquisitionRC100");
  advance(0.1);
  EXPECT_EQ(ownedMaterial("ルカビリム"), 72);
}

TEST_F(CampScreen, EveryMaterialAreaAndBuildingHasItsPicture) {
  const Pictures pictures(gameFolder() + "/art");
  for (const CampMaterialRow& row : campMaterialTable()) {
    EXPECT_TRUE(pictures.has(materialPicture(row.name)) && pictures.has("area_" + row.area)) << row.key;
  }
  for (const Building building : allBuildings) {
    const BuildingRow& row = buildingRow(building);
    EXPECT_EQ(row.looksFrom.back(), row.highestLevel());
    // The bounds divide the levels into one look more than there are bounds, as look 0 comes
    // before the first of them. Hence the <= here.
    for (size_t look = 0; look <= row.looksFrom.size(); ++look) {
      EXPECT_TRUE(pictures.has("building_" + row.key + "_" + std::to_string(look))) << row.key << look;
    }
  }
}

}  // namespace
}  // namespace mirewell
