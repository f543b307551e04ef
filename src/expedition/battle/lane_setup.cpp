#include "expedition/battle/lane_setup.h"

#include "characters/figure_values.h"

namespace mirewell {

FigureValues laneValues(const CharacterModel& character, const Difficulty& difficulty) {
  return figureValues(character, belongings(), {.levelLimit = difficulty.levelCap});
}

// Gram and Gungnir grow in whole numbers, which soften the dungeons' blows. Their share stays 0 unless the table of
// artifacts gives them one.
LaneArtifacts laneArtifacts() {
  const auto share = [](const std::string& key) {
    const int number = artifactRow(key).number;
    const ArtifactModel* artifact = saved<ArtifactData>().GetArtifactData(number);
    return artifact ? artifact->current_Buff_Float : 0;
  };
  return {.Sleipnir = share("Sleipnir"), .Gram = share("Gram"), .Gungnir = share("Gungnir")};
}

}  // namespace mirewell
