/*
 * Joins the fixed tables of equipment and gems with what the player's record says about them. The
 * tables come from JSON files, and `newEquipment` and `newGem` turn a row into an entry that is
 * not owned yet. After a load both lists are completed from the tables, so an entry exists for
 * each row, owned or not, and ownership is told by `is_Get` or by the count.
 */
#include "records/equipment_data.h"

#include <utility>

#include "records/mending.h"

namespace mirewell {

void fields(Fields& f, EquipmentRow& row) {
  // The cast picks the overload for the base. Without it this function would call itself without
  // end.
  fields(f, static_cast<CatalogueRow&>(row));
  f("equipmentType", row.equipmentType);
  f("rank", row.rank);
  f("equipmentEffectType", row.equipmentEffectType);
  f("increasedValuePerLevel", row.increasedValuePerLevel);
  // Has to follow the line that reads `rank`, as it looks at the value just read.
  needOneOf({"S", "A", "B", "C"}, row.rank, "rank");
}

void fields(Fields& f, GemRow& row) {
  fields(f, static_cast<CatalogueRow&>(row));
  f("gemType", row.gemType);
  f("rank", row.rank);
  f("gemEffectType", row.gemEffectType);
  f("effectValue", row.effectValue);
}

const std::vector<EquipmentRow>& equipmentTable() {
  return masterTable([] { return readCatalogue<EquipmentRow>("mirewell/equipment.json", "equipment"); });
}

const std::vector<GemRow>& gemTable() {
  return masterTable([] { return readCatalogue<GemRow>("mirewell/gems.json", "gems"); });
}

EquipmentDataModel newEquipment(const EquipmentRow& row) {
  EquipmentDataModel piece;
  piece.serialNumber = row.number;
  piece.equipmentName = row.name;
  piece.equipmentType = row.equipmentType;
  piece.equipmentRank = row.rank;
  piece.equipmentEffectType = row.equipmentEffectType;
  // At level 1 the effect is that of a single level, so a row with 2.5 gives 2.5 for both.
  piece.increasedValuePerLevel = piece.currentEffectValue = row.increasedValuePerLevel;
  return piece;
}

namespace {

// The upper limit for the effect values of pieces and gems alike, in percent.
constexpr float highestPercent = 1000;

// The count stays at 0: the entry says that the kind exists, not that the player has one.
GemDataModel newGem(const GemRow& row) {
  GemDataModel gem;
  gem.serialNumber = row.number;
  gem.gemType = row.gemType;
  gem.gemRank = row.rank;
  gem.gemEffectType = row.gemEffectType;
  gem.effectValue = row.effectValue;
  return gem;
}

}  // namespace

void fields(Fields& f, EquipmentDataModel& m) {
  f("serialNumber", m.serialNumber, "sNo");
  f("equipmentName", m.equipmentName, "eName");
  f("equipmentType", m.equipmentType, "eType");
  f("equipmentRank", m.equipmentRank, "eRank");
  f("equipmentEffectType", m.equipmentEffectType, "eEType");
  f("increasedValuePerLevel", within(m.increasedValuePerLevel, 0, highestPercent), "iVPL");
  f("equipmentLevel", within(m.equipmentLevel, 1, 10), "eLevel");
  f("currentEffectValue", within(m.currentEffectValue, 0, highestPercent), "cEValue");
  f("equippedCharaName", m.equippedCharaName, "equippeedCName");
  f("totalConsumedStoneAmount", counted(m.totalConsumedStoneAmount), "tCSAmount");
  f("is_Get", m.is_Get, "is_Get");
}

void fields(Fields& f, GemDataModel& m) {
  f("serialNumber", m.serialNumber, "serialNumber");
  f("gemType", m.gemType, "gemType");
  f("gemRank", m.gemRank, "gemRank");
  f("gemEffectType", m.gemEffectType, "gemEffectType");
  f("effectValue", within(m.effectValue, 0, highestPercent), "effectValue");
  f("totalPossessionCount", counted(m.totalPossessionCount), "totalPossessionCount");
}

void fields(Fields& f, EquipmentData& data) {
  f("equipmentDatas", data.equipmentDatas, "equipmentDataModel_List");
  f("gemDatas", data.gemDatas, "gemDataModel_List");
}

// The pointer leads into the list itself, so changes through it change the record. It must not be
// kept while entries are added or removed.
EquipmentDataModel* EquipmentData::GetEquipmentData(int equipmentNumber) {
  return lookUp(equipmentDatas, &EquipmentDataModel::serialNumber, equipmentNumber);
}

GemDataModel* EquipmentData::GetGemData(int gemNumber) {
  return lookUp(gemDatas, &GemDataModel::serialNumber, gemNumber);
}

void afterLoad(EquipmentData& data) {
  using Piece = EquipmentDataModel;
  using Gem = GemDataModel;
  // The pair compares ownership first and level second: an owned piece at level 1 ranks above one
  // at level 10 that is not owned. The columns named last are facts that `newEquipment` takes from
  // the row. Level, wearer and stones spent are the player's, and are not among them.
  completeFrom(
      equipmentTable(), data.equipmentDatas, newEquipment, &Piece::serialNumber,
      [](const Piece& piece) { return std::pair(piece.is_Get, piece.equipmentLevel); }, &Piece::equipmentName,
      &Piece::equipmentType, &Piece::equipmentRank, &Piece::equipmentEffectType, &Piece::increasedValuePerLevel);
  completeFrom(gemTable(), data.gemDatas, newGem, &Gem::serialNumber, &Gem::totalPossessionCount, &Gem::gemType,
               &Gem::gemRank, &Gem::gemEffectType, &Gem::effectValue);
  // Comes after the completion, so that it goes over the final list.
  for (Piece& piece : data.equipmentDatas) forgetUnknownCharacter(piece.equippedCharaName);
}

}  // namespace mirewell
