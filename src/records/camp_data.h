// The camp record: the 42 gathering materials, the areas opened, and the six buildings.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "core/catalogue.h"
#include "records/save_record.h"

namespace mirewell {

constexpr size_t campAreaCount = 7;
struct CampAreaRow {
  std::string key, name;
  float mapRatioToRokkahojuLottery = 0;
};
const std::vector<CampAreaRow>& campAreaTable();

struct CampMaterialRow : CatalogueRow {
  std::string area;  // key of CampAreaRow
  int standardRepopSeconds = 0;
  float rarityRatioToRokkahojuLottery = 0;
  int sellMinimumValue = 0;      // in gold
  int needRCValue = 0;           // what one costs in rainbow crystals
  std::string nextMaterialName;  // what `exchangeRatio` of it are exchanged for
  int exchangeRatio = 0;
};
const std::vector<CampMaterialRow>& campMaterialTable();

// Found while gathering, but kept with the currencies.
constexpr const char* rokkahoju = "六花宝珠";

struct CampMaterialModel {
  int serialNo = 0;
  std::string materialName;
  int64_t value = 0;            // owned
  int repopObjectWaitTime = 0;  // seconds until it can be gathered again
  int standardRepopSeconds = 0;
  bool is_AutomaticAcquisition = false;

  void AddMaterial(int64_t amount) { value += amount; }
  void ConsumeMaterial(int64_t amount) { value -= amount; }
};

struct CampData {
  std::vector<CampMaterialModel> campMaterialModelDatas;
  std::array<bool, campAreaCount> is_ReleasedMap{};  // in the order of the areas
  int buildingLevel_Bank = 0;
  int buildingLevel_Fortune = 0;
  float rareDropMultipleRatio_Fortune = 1;
  int buildingLevel_Goddess = 0;
  int progressSecondsToProductStamina = 0;
  int productStaminaCount = 0;  // whole hours
  int producedStaminaValue_GoddessEffect = 0;
  int buildingLevel_Labo = 0;
  int buildingLevel_Training = 0;
  int addExpValueEverySecond_TrainingEffect = 0;
  int buildingLevel_Inn = 0;
  int addMaterialDropValue_InnEffect = 0;
  bool is_UsedFreeHighSpeedAcquisition = false;

  // Areas are opened one after the other. This many are open; the next one can be released.
  size_t releasedAreas() const;
  // None for a number or name that no material has.
  CampMaterialModel* GetCampMaterialData(int serialNo);
  CampMaterialModel* GetCampMaterialDataWithName(const std::string& materialName);
};
void fields(Fields& f, CampData& data);
// The two halves of the list, which the cloud copy keeps in sections of their own.
void materialFields(Fields& f, CampData& data);
void buildingFields(Fields& f, CampData& data);
void afterLoad(CampData& data);  // completes the materials and takes their refill times from the table
SAVE_RECORD(CampData, 14, "CampKey", "CampSavePath");

}  // namespace mirewell
