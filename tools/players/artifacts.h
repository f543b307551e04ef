// The artifacts of a player who has drawn them all, for tests and simulations.
#pragma once

#include "characters/artifact_buffs.h"

namespace mirewell {

// Each stands then at this share of its highest level.
inline void winEveryArtifact(float share = 1) {
  ArtifactData& artifacts = saved<ArtifactData>();
  for (const ArtifactRow& row : artifactTable()) {
    ArtifactModel& artifact = *artifacts.GetArtifactData(row.number);
    Get_This_Artifact(artifact);
    setLevel(artifact, static_cast<int>(static_cast<float>(highestLevel(artifact)) * share));
  }
  afterLoad(artifacts);  // only those in the list of the won ones count
}

}  // namespace mirewell
