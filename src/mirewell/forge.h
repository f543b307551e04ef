// The forge turns blue spirit stones into gems. It learns by forging: higher levels give higher ranks.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/random.h"
#include "mirewell/gems.h"

namespace mirewell {

struct ForgeLevel {
  std::array<int, gemRanksBestFirst.size()> perMille{};  // S to D
  int forgesToNext = 0;

  int chanceOf(GemRank rank) const { return perMille[static_cast<size_t>(rank)]; }
  std::vector<GemRank> ranks() const;  // those that it can give, the best first
};
const std::vector<ForgeLevel>& forgeLevels();

int forgeLevel();  // from 1
const ForgeLevel& currentForge();
std::optional<int> forgesToNextLevel();  // none at the last level
// Takes one step up when the forges for it are made. Those beyond the need are lost.
void raiseForgeLevel();

Amount forgePrice(int count);
// All are drawn at the level that the forge had before. None when it was not paid.
Task<std::vector<Gem>> forgeGems(size_t kind, int count, Random& random);

}  // namespace mirewell
