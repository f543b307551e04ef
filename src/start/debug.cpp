/*
 * Each button reaches into the loaded records through saved() and overwrites or raises fields
 * there, so screens that have already read a value may still show the old one. SaveDataCopy alone
 * changes nothing and reads a file instead.
 */
#include "start/debug.h"

#include "camp/buildings.h"
#include "engine/files.h"
#include "engine/world.h"
#include "records/camp_data.h"
#include "records/currency_data.h"
#include "records/food_production_data.h"
#include "records/menu_data.h"
#include "records/old_save.h"

namespace mirewell {
namespace {

void allowUpload() { saved<MenuData>().daysLeftForUpload = 0; }

CurrencyExpData& currency() { return saved<CurrencyExpData>(); }

}  // namespace

void DebugTest::OpenDebugScreen() {
  selectScreen->hide();
  debugScreen->show();
}

void DebugTest::ButtonOther() {
  allowUpload();
  saveSoon();
}

void DebugTest::Button_Debug() {
  allowUpload();
  for (FP_FoodDataModel& food : saved<FoodProductionData>().foodDataModels) food.foodValue = 20;
}

void DebugTest::Button_AllBuildingLevelTo0() {
  CampData& camp = saved<CampData>();
  // levelOf gives a reference into the record, so assigning to it sets the level.
  for (const Building building : allBuildings) levelOf(camp, building) = 0;
  for (CampMaterialModel& material : camp.campMaterialModelDatas) material.is_AutomaticAcquisition = false;
  // Added, so pressing again gives more; AddRokkahoju and AddGoldToDebug set a fixed amount
  // instead.
  currency().freeGold += 10'000'000;
  currency().totalExp += 10'000'000;
}

void DebugTest::Button_AddCampMaterial() {
  for (CampMaterialModel& material : saved<CampData>().campMaterialModelDatas) material.AddMaterial(1'000'000);
}

void DebugTest::AddRokkahoju() { currency().freeRokkahoju = 1'000'000; }

// More than 32 bits can hold, so freeGold has to stay a wider type.
void DebugTest::AddGoldToDebug() { currency().freeGold = 10'000'000'000; }

void DebugTest::OneFreeHighSpeedAcquisition() { saved<CampData>().is_UsedFreeHighSpeedAcquisition = false; }

void DebugTest::SaveDataCopy() {
  // The password is taken out before the text reaches the clipboard, where other apps may read it.
  logged([this] { world().phone->copyToClipboard(withoutPassword(readFile(world().saveFolder + "/" + oldSaveFile))); });
}

void TitleBugFix_StaminaAndMainMission::TakeOverInitialize() { allowUpload(); }

}  // namespace mirewell
