/*
 * Reads the camp's areas and materials from one file and keeps the camp record in step with them.
 * The tables are checked against each other while they are read: a material must name a known area
 * and a known next material. The record's fields are visited in two halves, materials and
 * buildings, which can also be used apart. After loading, the saved materials are numbered and
 * completed from the table before their waiting times are limited.
 */
#include "records/camp_data.h"

#include "engine/log.h"
#include "records/mending.h"

namespace mirewell {

constexpr const char* materialsFile = "camp/camp_materials.json";

void fields(Fields& f, CampAreaRow& row) {
  f("key", row.key);
  f("name", row.name);
  f("mapRatioToRokkahojuLottery", row.mapRatioToRokkahojuLottery);
}

void fields(Fields& f, CampMaterialRow& row) {
  fields(f, static_cast<CatalogueRow&>(row));
  f("area", row.area);
  f("standardRepopSeconds", row.standardRepopSeconds);
  f("rarityRatioToRokkahojuLottery", row.rarityRatioToRokkahojuLottery);
  f("sellMinimumValue", row.sellMinimumValue);
  f("needRCValue", row.needRCValue);
  f("nextMaterialName", row.nextMaterialName);
  f("exchangeRatio", row.exchangeRatio);
}

const std::vector<CampAreaRow>& campAreaTable() {
  return masterTable([] {
    // Areas are matched by position elsewhere: this order must be that of is_ReleasedMap and of
    // the names in buildingFields, or one area would get the flag of another.
    constexpr std::array<std::string_view, campAreaCount> keys{"Plains",  "Cave",    "Waterfall", "Forest",
                                                               "Remains", "Volcano", "Lake"};
    return inOrderOf(keys, readTable<CampAreaRow>(materialsFile, "areas"), &CampAreaRow::key, materialsFile);
  });
}

const std::vector<CampMaterialRow>& campMaterialTable() {
  return masterTable([] {
    auto rows = readCatalogue<CampMaterialRow>(materialsFile, "materials");
    for (const CampMaterialRow& row : rows) {
      // The next material may be rokkahoju, which is kept with the currencies and so has no row
      // here. The check runs after the whole table is read, since a material may lead to one
      // further down.
      const bool leadsOn =
          row.nextMaterialName == rokkahoju || lookUp(rows, &CampMaterialRow::name, row.nextMaterialName);
      needKnown(leadsOn, materialsFile, row.key, row.nextMaterialName, "the materials");
      needKnown(lookUp(campAreaTable(), &CampAreaRow::key, row.area), materialsFile, row.key, row.area, "the areas");
      // A refill time of 0 would make afterLoad cut each wait for this material to 0, and a ratio
      // of 0 would ask for none of it in an exchange.
      needThat(row.standardRepopSeconds > 0 && row.exchangeRatio > 0, materialsFile, row.key,
               "\"standardRepopSeconds\" and \"exchangeRatio\" must be above 0");
    }
    return rows;
  });
}

void fields(Fields& f, CampMaterialModel& m) {
  f("serialNo", m.serialNo, "sNo");
  f("materialName", m.materialName, "mName");
  f("value", counted(m.value), "value");
  f("repopObjectWaitTime", counted(m.repopObjectWaitTime), "repopOWT");
  f("standardRepopSeconds", counted(m.standardRepopSeconds));
  f("is_AutomaticAcquisition", m.is_AutomaticAcquisition, "is_AutoA");
}

void materialFields(Fields& f, CampData& data) {
  f("campMaterialModelDatas", data.campMaterialModelDatas, "campMaterialModel_List");
}

void buildingFields(Fields& f, CampData& data) {
  // Position i belongs to is_ReleasedMap[i]. A list with too few names would still compile and
  // leave null pointers at its end.
  constexpr std::array<std::array<const char*, 2>, campAreaCount> maps{{{"is_ReleasedMap_Plains", "is_RMap_P"},
                                                                        {"is_ReleasedMap_Cave", "is_RMap_C"},
                                                                        {"is_ReleasedMap_Waterfall", "is_RMap_W"},
                                                                        {"is_ReleasedMap_Forest", "is_RMap_F"},
                                                                        {"is_ReleasedMap_Remains", "is_RMap_R"},
                                                                        {"is_ReleasedMap_Volcano", "is_RMap_V"},
                                                                        {"is_ReleasedMap_Lake", "is_RMap_L"}}};
  for (size_t i = 0; i < maps.size(); ++i) f(maps[i][0], data.is_ReleasedMap[i], maps[i][1]);
  f("buildingLevel_Bank", within(data.buildingLevel_Bank, 0, 30), "bLev_B");
  f("buildingLevel_Fortune", within(data.buildingLevel_Fortune, 0, 30), "bLev_F");
  // This is a factor, so it starts at 1, where it changes nothing, and not at 0.
  f("rareDropMultipleRatio_Fortune", within(data.rareDropMultipleRatio_Fortune, 1, 100), "rareDMR_F");
  f("buildingLevel_Goddess", within(data.buildingLevel_Goddess, 0, 30), "bLev_God");
  // The limits allow for one hour of progress here and, in the next line, for 24 whole hours.
  f("progressSecondsToProductStamina", within(data.progressSecondsToProductStamina, 0, 3600), "pSTPStamina");
  f("productStaminaCount", within(data.productStaminaCount, 0, 24), "pSC");
  f("producedStaminaValue_GoddessEffect", counted(data.producedStaminaValue_GoddessEffect), "pSV_GodEff");
  f("buildingLevel_Labo", within(data.buildingLevel_Labo, 0, 42), "bLev_L");
  f("buildingLevel_Training", within(data.buildingLevel_Training, 0, 30), "bLev_T");
  f("addExpValueEverySecond_TrainingEffect", counted(data.addExpValueEverySecond_TrainingEffect), "addEVES_TEff");
  f("buildingLevel_Inn", within(data.buildingLevel_Inn, 0, 5), "bLev_I");
  f("addMaterialDropValue_InnEffect", counted(data.addMaterialDropValue_InnEffect), "addMDV_InnEff");
  f("is_UsedFreeHighSpeedAcquisition", data.is_UsedFreeHighSpeedAcquisition, "is_UFHSA");
}

// Visits both halves, so a new field belongs in one of them and not here; otherwise the halves
// used alone would miss it.
void fields(Fields& f, CampData& data) {
  materialFields(f, data);
  buildingFields(f, data);
}

size_t CampData::releasedAreas() const {
  // The position of the first closed area is the number of open ones before it. Open, open,
  // closed, open gives 2, as an area after a gap does not count; with none closed the result is 7.
  return static_cast<size_t>(std::ranges::find(is_ReleasedMap, false) - is_ReleasedMap.begin());
}

// The result points into the list and can dangle once materials are added or removed.
CampMaterialModel* CampData::GetCampMaterialData(int serialNo) {
  return lookUp(campMaterialModelDatas, &CampMaterialModel::serialNo, serialNo);
}

CampMaterialModel* CampData::GetCampMaterialDataWithName(const std::string& materialName) {
  return lookUp(campMaterialModelDatas, &CampMaterialModel::materialName, materialName);
}

namespace {

// The amount and the wait stay 0, so a material new to the record starts with none owned and can
// be gathered at once.
CampMaterialModel newMaterial(const CampMaterialRow& row) {
  CampMaterialModel material;
  material.serialNo = row.number;
  material.materialName = row.name;
  material.standardRepopSeconds = row.standardRepopSeconds;
  return material;
}

}  // namespace

void afterLoad(CampData& data) {
  using Material = CampMaterialModel;
  auto& materials = data.campMaterialModelDatas;
  // Numbers are set from the names first, because completeFrom is given serialNo to work with.
  numberByName(campMaterialTable(), materials, &Material::serialNo, &Material::materialName);
  // The amount owned is passed where the artifacts pass whether they are won and their level.
  completeFrom(campMaterialTable(), materials, newMaterial, &Material::serialNo, &Material::value,
               &Material::materialName, &Material::standardRepopSeconds);
  for (Material& material : materials) {
    // Must follow completeFrom, which brings in the table's refill time. If that is now 300
    // seconds, a saved wait of 450 becomes 300.
    material.repopObjectWaitTime = std::min(material.repopObjectWaitTime, material.standardRepopSeconds);
    // A name that the table does not have is only logged; the material stays in the record.
    if (!lookUp(campMaterialTable(), &CampMaterialRow::name, material.materialName)) {
      logInfo(material.materialName + "のcaseを確認してください");
    }
  }
}

}  // namespace mirewell
