// The artifact record: which of the 34 artifacts the player has won, how far each is raised, and which are still to be
// drawn.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "core/catalogue.h"
#include "records/save_record.h"

namespace mirewell {

struct ArtifactRow : CatalogueRow {
  std::string rank;                      // S, A, B, C
  std::string buff;                      // Percent, CriticalRatio: a fraction; Whole: a whole number
  float step = 0;                        // what each level adds to the buff
  std::string raises;                    // the stat it raises: hp, attack, defence, criticalRatio; or none
  std::optional<Attribute> ofAttribute;  // whose stat it raises: one of the two
  std::optional<Role> ofRole;
  std::string text;  // {1} stands for the buff
};
const std::vector<ArtifactRow>& artifactTable();
const ArtifactRow& artifactRow(std::string_view key);  // for the rules that know one by name

struct ArtifactModel {
  std::string artifact_Name;
  std::string artifact_Rank;
  float current_Buff_Float = 0, next_Buff_Float = 0;
  int artifact_Level = 0;
  bool is_artifact_Get = false;
  int current_Buff_Int = 0, next_Buff_Int = 0;
  int total_Stone_Amount = 0;  // spent on raising it
  int serial_Number = 0;
};
// An artifact that is not won: level 0 and no buff.
ArtifactModel newArtifact(const ArtifactRow& row);

struct ArtifactData {
  std::vector<ArtifactModel> ArtifactDatas_Acquired;
  // Not won yet, by rank.
  std::vector<ArtifactModel> ArtifactDatas_S, ArtifactDatas_A, ArtifactDatas_B, ArtifactDatas_C;

  // Won or not; none for a number that no artifact has.
  ArtifactModel* GetArtifactData(int artifactNumber);
  std::vector<ArtifactModel>& notWon(const std::string& rank);
  std::array<std::vector<ArtifactModel>*, 5> lists();
};
void fields(Fields& f, ArtifactData& data);
void afterLoad(ArtifactData& data);  // each artifact once, in the list where it belongs
SAVE_RECORD(ArtifactData, 2, "ArtifactKey", "ArtifactSavePath");

}  // namespace mirewell
