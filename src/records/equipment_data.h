// The equipment record: the 60 pieces that characters wear and the 25 kinds of gems, owned or not.
#pragma once

#include <string>
#include <vector>

#include "core/catalogue.h"
#include "records/save_record.h"

namespace mirewell {

struct EquipmentRow : CatalogueRow {
  std::string equipmentType;  // the frame it fits
  std::string rank;           // S, A, B, C
  std::string equipmentEffectType;
  float increasedValuePerLevel = 0;
};
const std::vector<EquipmentRow>& equipmentTable();

struct GemRow : CatalogueRow {
  std::string gemType, rank, gemEffectType;
  float effectValue = 0;
};
const std::vector<GemRow>& gemTable();

struct EquipmentDataModel {
  int serialNumber = 0;
  std::string equipmentName;
  std::string equipmentType;
  std::string equipmentRank;
  std::string equipmentEffectType;
  float increasedValuePerLevel = 0;
  int equipmentLevel = 1;
  float currentEffectValue = 0;
  std::string equippedCharaName;  // empty: worn by nobody
  int totalConsumedStoneAmount = 0;
  bool is_Get = false;
};
// A piece that is not owned, at level 1.
EquipmentDataModel newEquipment(const EquipmentRow& row);

struct GemDataModel {
  int serialNumber = 0;
  std::string gemType;
  std::string gemRank;
  std::string gemEffectType;
  float effectValue = 0;  // in percent
  int totalPossessionCount = 0;
};

struct EquipmentData {
  std::vector<EquipmentDataModel> equipmentDatas;
  std::vector<GemDataModel> gemDatas;

  // None for a number that no piece or gem has.
  EquipmentDataModel* GetEquipmentData(int equipmentNumber);
  GemDataModel* GetGemData(int gemNumber);
};
void fields(Fields& f, EquipmentData& data);
void afterLoad(EquipmentData& data);  // completes both lists
SAVE_RECORD(EquipmentData, 18, "EquipmentKey", "EquipmentSavePath");

}  // namespace mirewell
