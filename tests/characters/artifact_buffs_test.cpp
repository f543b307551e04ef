// How an artifact's buff grows with its level.
#include "characters/artifact_buffs.h"

#include "game_test.h"

namespace mirewell {
namespace {

using ArtifactBuffs = GameTest;

// Sets each artifact to a level and compares its present and next buff exactly, so the rounding of
// the repeated additions counts too. From level 1 on, a next buff of 0 means that the last level
// is reached: 20 for Sleipnir, but 25 for Thor.
TEST_F(ArtifactBuffs, GrowByOneStepALevelUpToTheLastOne) {
  start();
  struct Case {
    const char* key;
    int level;
    float now, next;
  };
  const Case cases[] = {
      {"Sleipnir", 0, 0, 0},
      {"Sleipnir", 1, 0.02f, 0.04f},
      {"Sleipnir", 20, 0.40000004f, 0},  // twenty additions, not one product
      {"Thor", 20, 0.40000004f, 0.42000005f},
      {"Thor", 25, 0.50000006f, 0},
      {"Fenrir", 1, 0.005f, 0.01f},
      {"GoldenPowder", 1, 0.15f, 0.3f},
      {"Gram", 7, 7, 8},
      {"Gram", 20, 20, 0},
  };
  for (const auto& [key, level, now, next] : cases) {
    const ArtifactRow& row = *lookUp(artifactTable(), &ArtifactRow::key, key);
    ArtifactModel artifact = newArtifact(row);
    setLevel(artifact, level);
    // Whole buffs are kept in the Int fields and the others in the Float fields. The cast lets one
    // table hold both.
    const bool whole = row.buff == "Whole";
    EXPECT_EQ(whole ? static_cast<float>(artifact.current_Buff_Int) : artifact.current_Buff_Float, now) << key << level;
    EXPECT_EQ(whole ? static_cast<float>(artifact.next_Buff_Int) : artifact.next_Buff_Float, next) << key << level;
  }
}

}  // namespace
}  // namespace mirewell
