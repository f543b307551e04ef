// What medals buy: the fifteen nodes of the defense tree, and an aura for each character.
#pragma once

#include <string>

#include "records/phantom_defense_data.h"

namespace mirewell {

// What the tree's levels mean for a battle.
class DefenseTree {
 public:
  DefenseTree() = default;
  explicit DefenseTree(const PhantomDefenseData& data) : levels_(data.treeNodeLevels) {}

  int level(DefenseTreeNodeType node) const { return levels_[static_cast<size_t>(node)]; }
  // The node's factor, amount or count at its level.
  float operator[](DefenseTreeNodeType node) const;
  int whole(DefenseTreeNodeType node) const { return static_cast<int>((*this)[node]); }
  // Two nodes have a second effect.
  float criticalDamage() const;
  float splashRadius() const;

 private:
  std::array<int, phantomDefense::treeNodeCount> levels_{};
};

// Only the medals of a price are charged; the rest is for a screen to show.
struct PhantomPrice {
  int64_t medal = 0, gold = 0, exp = 0;
  int seiryoseki = 0;
  bool operator==(const PhantomPrice&) const = default;
};
PhantomPrice priceOfNode(DefenseTreeNodeType node, int targetLevel);
PhantomPrice priceOfAura(int targetLevel);

enum class AuraVisualTier { None = 0, Glow = 10, Particle = 20, Titled = 30 };  // from this level on

struct Aura {
  int level = 0;
  AuraVisualTier tier = AuraVisualTier::None;
  float strength = 1;  // factor of HP and attack
  float partyCriticalRatio = 0;
  std::string title = {};
};
Aura auraOf(const PhantomDefenseData& data, int characterNumber);

// Each gives the reason why not, as the player reads it; empty when the level was bought.
[[nodiscard]] std::string levelUpNode(PhantomDefenseData& data, DefenseTreeNodeType node);
[[nodiscard]] std::string levelUpAura(PhantomDefenseData& data, int characterNumber);

}  // namespace mirewell
