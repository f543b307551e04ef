// Balances that grow by themselves reach the disk without any action of the player.
#include "records/autosave.h"

#include "game_test.h"
#include "records/camp_data.h"
#include "records/currency_data.h"
#include "records/stamina_data.h"

namespace mirewell {
namespace {

class AutoSave : public GameTest {
 protected:
  int64_t goldOnDisk() {
    CurrencyExpData onDisk;
    fromJson(jsonAt(SaveFiles(saveFolder()).load("CurrencyExpSavePath", "CurrencyExpKey"), "currencyExp"), onDisk);
    return onDisk.freeGold;
  }
  // Until when, in whole seconds from now, a change stays unsaved.
  int secondsToSave() {
    const int64_t gold = ++saved<CurrencyExpData>().freeGold;
    int seconds = 0;
    for (; goldOnDisk() != gold && seconds < 1000; ++seconds) advance(1);
    return seconds;
  }
};

TEST_F(AutoSave, ComesAboutEveryTwoMinutesOfRealTime) {
  start();
  advance(1);
  world().root().add<ForegroundAutoSaveManager>();
  saved<CampData>().buildingLevel_Inn = saved<StaminaNewData>().staminaCurrentValue = 7;
  EXPECT_EQ(secondsToSave(), 116);
  EXPECT_FALSE(record<CampData>().changed() || record<StaminaNewData>().changed());
  world().clock.setTimeScale(0);
  EXPECT_EQ(secondsToSave(), 116);
  world().toBackground();
  world().toFront(600);
  EXPECT_EQ(secondsToSave(), 115) << "time away counts as one second";
}

}  // namespace
}  // namespace mirewell
