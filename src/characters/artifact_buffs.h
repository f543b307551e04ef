// What artifacts do for the stats of characters, and how their buffs grow.
#pragma once

#include <string_view>

#include "records/artifact_data.h"
#include "records/character_data.h"

namespace mirewell {

// What the master tables call the four stats.
constexpr std::array<std::string_view, statCount> statKeys{"hp", "attack", "defence", "criticalRatio"};

// Two artifacts raise each stat of a character: one is for its attribute and one for its role. Flying characters count
// among the rear ones, except for healers, whom no artifact reaches then. A share of the stat; points of the critical
// ratio.
float artifactBuff(const ArtifactData& artifacts, const CharacterModel& character, StatKind stat);

// By its key in the master table: "Sleipnir". One that is not won has no buff.
const ArtifactModel& wonArtifact(const ArtifactData& artifacts, const std::string& key);

int highestLevel(const ArtifactModel& artifact);
// Sets the level, and both buffs with it.
void setLevel(ArtifactModel& artifact, int level);

// The lottery has drawn this artifact: it is won and stands at level 1. Neither saves nor moves it to another list.
void Get_This_Artifact(ArtifactModel& artifact);
// The opposite: back to an artifact that was never won.
void Restoration_This_Artifact(ArtifactModel& artifact);

}  // namespace mirewell
