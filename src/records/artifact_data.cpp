/*
 * Reads the artifact table and keeps the player's artifact record in step with it. The record
 * holds one list of won artifacts and four of those still to be drawn, by rank. After loading, the
 * lists are pooled, completed from the table and dealt out again, so the list an artifact was
 * saved in does not matter, only whether it is marked as won.
 */
#include "records/artifact_data.h"

#include <iterator>
#include <utility>

#include "records/mending.h"

namespace mirewell {

void fields(Fields& f, ArtifactRow& row) {
  fields(f, static_cast<CatalogueRow&>(row));
  f("rank", row.rank);
  f("buff", row.buff);
  f("step", row.step);
  f("raises", row.raises);
  f("text", row.text);
  needOneOf({"S", "A", "B", "C"}, row.rank, "rank");
  needOneOf({"Percent", "CriticalRatio", "Whole"}, row.buff, "buff");
  needOneOf({"", "hp", "attack", "defence", "criticalRatio"}, row.raises, "raises");
  std::string of;
  // Read before the early return, but checked only if the artifact raises a stat.
  f("of", of);
  if (row.raises.empty()) return;
  // One list serves two enums: attributes first, then roles, each in its enum's order. A position
  // below attributeNames.size() is an attribute; the rest are roles counted from there, so with
  // three attribute names "Rearguard" at position 4 is Role 1.
  const size_t whose = needOneOf({"Physics", "Magic", "Heal", "AvantGarde", "Rearguard"}, of, "of");
  if (whose < attributeNames.size()) {
    row.ofAttribute = static_cast<Attribute>(whose);
  } else {
    row.ofRole = static_cast<Role>(whose - attributeNames.size());
  }
}

const std::vector<ArtifactRow>& artifactTable() {
  return masterTable([] { return readCatalogue<ArtifactRow>("mirewell/artifacts.json", "artifacts"); });
}

const ArtifactRow& artifactRow(std::string_view key) {
  return needRow(artifactTable(), &ArtifactRow::key, key, "mirewell/artifacts.json");
}

ArtifactModel newArtifact(const ArtifactRow& row) {
  ArtifactModel artifact;
  artifact.artifact_Name = row.name;
  artifact.artifact_Rank = row.rank;
  artifact.serial_Number = row.number;
  return artifact;
}

void fields(Fields& f, ArtifactModel& m) {
  constexpr int highestBuff = 100;  // levels times step, as a share or a whole number
  f("artifact_Name", m.artifact_Name, "name");
  f("artifact_Rank", m.artifact_Rank, "rank");
  f("current_Buff_Float", within(m.current_Buff_Float, 0, highestBuff), "cBF");
  f("next_Buff_Float", within(m.next_Buff_Float, 0, highestBuff), "nBF");
  f("artifact_Level", within(m.artifact_Level, 0, 25), "level");
  f("is_artifact_Get", m.is_artifact_Get, "is_Get");
  f("current_Buff_Int", within(m.current_Buff_Int, 0, highestBuff), "cBI");
  f("next_Buff_Int", within(m.next_Buff_Int, 0, highestBuff), "nBI");
  f("total_Stone_Amount", counted(m.total_Stone_Amount), "tSA");
  f("serial_Number", m.serial_Number, "num");
}

void fields(Fields& f, ArtifactData& data) {
  f("ArtifactDatas_Acquired", data.ArtifactDatas_Acquired, "artifactSerialData_List");
  f("ArtifactDatas_S", data.ArtifactDatas_S);
  f("ArtifactDatas_A", data.ArtifactDatas_A);
  f("ArtifactDatas_B", data.ArtifactDatas_B);
  f("ArtifactDatas_C", data.ArtifactDatas_C);
}

// The won list comes first, so GetArtifactData meets a won artifact before any other with the same
// number. The pointers lead into this object and must not outlive it.
std::array<std::vector<ArtifactModel>*, 5> ArtifactData::lists() {
  return {&ArtifactDatas_Acquired, &ArtifactDatas_S, &ArtifactDatas_A, &ArtifactDatas_B, &ArtifactDatas_C};
}

// Whatever is not S, A or B lands in the list for C; ranks read from the table have been checked
// to be one of the four.
std::vector<ArtifactModel>& ArtifactData::notWon(const std::string& rank) {
  if (rank == "S") return ArtifactDatas_S;
  if (rank == "A") return ArtifactDatas_A;
  return rank == "B" ? ArtifactDatas_B : ArtifactDatas_C;
}

// The result points into one of the lists, so adding to or removing from that list can leave it
// dangling.
ArtifactModel* ArtifactData::GetArtifactData(int artifactNumber) {
  for (auto* list : lists()) {
    if (ArtifactModel* artifact = lookUp(*list, &ArtifactModel::serial_Number, artifactNumber)) return artifact;
  }
  return nullptr;
}

void afterLoad(ArtifactData& data) {
  std::vector<ArtifactModel> all;
  // The exchange empties each list while its artifacts move to the pool. Without it the moved-from
  // entries would stay and stand beside those dealt out below.
  for (auto* list : data.lists()) std::ranges::move(std::exchange(*list, {}), std::back_inserter(all));
  completeFrom(
      artifactTable(), all, newArtifact, &ArtifactModel::serial_Number,
      [](const ArtifactModel& artifact) { return std::pair(artifact.is_artifact_Get, artifact.artifact_Level); },
      &ArtifactModel::artifact_Name, &ArtifactModel::artifact_Rank);

  for (ArtifactModel& artifact : all) {
    if (artifact.is_artifact_Get) {
      // Won artifacts keep their level, buffs and stones.
      data.ArtifactDatas_Acquired.push_back(std::move(artifact));
    } else if (const ArtifactRow* row = lookUp(artifactTable(), &ArtifactRow::number, artifact.serial_Number)) {
      // Filed by the table's rank, not the saved one. The saved copy is replaced by a fresh one;
      // if its number is not in the table, it is dropped.
      data.notWon(row->rank).push_back(newArtifact(*row));  // an artifact that is not won has no effect
    }
  }
}

}  // namespace mirewell
