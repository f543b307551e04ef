/*
 * Keeps the buff fields of an artifact in step with its level, and adds them up for a character.
 * setLevel is the one place here that writes the buffs; winning and restoring go through it, and
 * artifactBuff reads its results.
 */
#include "characters/artifact_buffs.h"

namespace mirewell {
namespace {

constexpr int highestOfCommon = 25, highestOfRare = 20;  // ranks B and C, A and S

}  // namespace

float artifactBuff(const ArtifactData& artifacts, const CharacterModel& c, StatKind stat) {
  const bool flies = c.charaRole == Role::Flying;
  if (flies && c.charaAttribute == Attribute::Heal) return 0;
  const Role role = flies ? Role::Rearguard : c.charaRole;
  float sum = 0;
  for (const ArtifactRow& row : artifactTable()) {
    if (row.raises != statKeys[static_cast<size_t>(stat)] ||
        (row.ofAttribute != c.charaAttribute && row.ofRole != role))
      continue;
    const ArtifactModel* won = lookUp(artifacts.ArtifactDatas_Acquired, &ArtifactModel::serial_Number, row.number);
    if (won) sum += won->current_Buff_Float;
  }
  // Shares become points for the critical ratio: 0.05 counts as 5.
  return stat == StatKind::CriticalRatio ? sum * 100 : sum;
}

const ArtifactModel& wonArtifact(const ArtifactData& artifacts, const std::string& key) {
  // Static, because the function returns a reference that must outlive the call.
  static const ArtifactModel none;
  const int number = artifactRow(key).number;
  const ArtifactModel* won = lookUp(artifacts.ArtifactDatas_Acquired, &ArtifactModel::serial_Number, number);
  return won ? *won : none;
}

int highestLevel(const ArtifactModel& artifact) {
  return artifact.artifact_Rank == "B" || artifact.artifact_Rank == "C" ? highestOfCommon : highestOfRare;
}

void setLevel(ArtifactModel& artifact, int level) {
  artifact.artifact_Level = level;
  const ArtifactRow* row = lookUp(artifactTable(), &ArtifactRow::number, artifact.serial_Number);
  // An artifact without a table row gets the new level but keeps its old buffs.
  if (!row) return;
  float now = 0;
  // Adding step by step can differ from a multiplication in the last digit. A step of 0.5 at level
  // 3 gives 1.5 now and 2 next; next is 0 at level 0 and at the highest level.
  for (int i = 0; i < level; ++i) now += row->step;
  const float next = level == 0 || level == highestLevel(artifact) ? 0 : now + row->step;
  // "Whole" buffs go into the integer fields and leave the float ones at 0, so artifactBuff gets
  // nothing from them.
  const bool whole = row->buff == "Whole";
  artifact.current_Buff_Int = whole ? static_cast<int>(now) : 0;
  artifact.next_Buff_Int = whole ? static_cast<int>(next) : 0;
  artifact.current_Buff_Float = whole ? 0 : now;
  artifact.next_Buff_Float = whole ? 0 : next;
}

void Get_This_Artifact(ArtifactModel& artifact) {
  artifact.is_artifact_Get = true;
  setLevel(artifact, 1);
}

void Restoration_This_Artifact(ArtifactModel& artifact) {
  artifact.is_artifact_Get = false;
  artifact.total_Stone_Amount = 0;
  setLevel(artifact, 0);
}

}  // namespace mirewell
