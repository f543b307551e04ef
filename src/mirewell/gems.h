// Gems: wearing them, taking one over from somebody else, and fusing ten into one. The record counts the copies that
// the player owns; a character's frame only names the gem, and never do more frames name it than there are copies.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "economy/currency.h"
#include "records/character_data.h"
#include "records/equipment_data.h"

namespace mirewell {

enum class GemRank { S, A, B, C, D };
constexpr std::array gemRanksBestFirst{GemRank::S, GemRank::A, GemRank::B, GemRank::C, GemRank::D};

// The three kinds that have a frame. The catalogue's recovery and support gems can be neither won nor worn.
struct GemKind {
  int best;  // the number of its rank S; the other ranks follow
  int CharacterModel::*frame;
  const char* word;    // 攻撃
  const char* raises;  // how the sentence about its effect begins
};
constexpr std::array<GemKind, 3> gemKinds{{{100, &CharacterModel::attackGemSerialNumber, "攻撃", "攻撃力・回復力が\n"},
                                           {200, &CharacterModel::defenceGemSerialNumber, "防御", "防御力が"},
                                           {300, &CharacterModel::hpGemSerialNumber, "HP", "最大HPが"}}};

struct Gem {
  size_t kind = 0;
  GemRank rank = GemRank::D;

  int number() const { return gemKinds[kind].best + static_cast<int>(rank); }
  const GemRow& row() const { return *lookUp(gemTable(), &GemRow::number, number()); }
  Gem lower() const { return {kind, static_cast<GemRank>(static_cast<int>(rank) + 1)}; }

  int& owned() const { return saved<EquipmentData>().GetGemData(number())->totalPossessionCount; }
  bool wornBy(const CharacterModel& character) const { return character.*gemKinds[kind].frame == number(); }
  int worn() const;
  int spare() const { return owned() - worn(); }
};

// False when every copy is worn. What was in the frame becomes spare.
bool wearGem(CharacterModel& character, Gem gem);
void takeOffGem(CharacterModel& character, size_t kind);

// Frees a copy for the receiver when all are worn. The player may think again: one character at a time goes without,
// and a receiver who gives it back wears what they wore before.
class GemSwap {
 public:
  GemSwap(Gem gem, CharacterModel& receiver)
      : gem_(gem), receiver_(&receiver), wornBefore_(receiver.*gemKinds[gem.kind].frame) {}
  Gem gem() const { return gem_; }
  const CharacterModel* giver() const { return giver_; }
  std::vector<CharacterModel*> candidates() const;  // who wears it, and who has just given it up
  void takeFrom(CharacterModel& character);

 private:
  Gem gem_;
  CharacterModel* receiver_;
  int wornBefore_;
  CharacterModel* giver_ = nullptr;
};

// Fusing makes a gem of rank S to C out of spare copies of the next lower one. Bought gold neither counts nor pays.
constexpr int gemsPerFusion = 10;
struct FusionPrice {
  Amount material, gold;
};
FusionPrice fusionPrice(GemRank target);
bool canFuse(Gem target);
Task<bool> fuseGem(Gem target);

}  // namespace mirewell
