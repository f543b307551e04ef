/*
 * Draws on the player's records for the values that a lane battle is set up with, so that the
 * battle can run without looking into a save itself.
 */
#include "expedition/battle/lane_setup.h"

#include "characters/artifact_buffs.h"
#include "characters/figure_values.h"

namespace mirewell {

FigureValues laneValues(const CharacterModel& character, const Difficulty& difficulty) {
  return figureValues(character, belongings(), {.levelLimit = difficulty.levelCap});
}

LaneArtifacts laneArtifacts() {
  const auto& all = saved<ArtifactData>();
  return {.Sleipnir = wonArtifact(all, "Sleipnir").current_Buff_Float,
          .Gram = wonArtifact(all, "Gram").current_Buff_Int,
          .Gungnir = wonArtifact(all, "Gungnir").current_Buff_Int};
}

}  // namespace mirewell
