// Wearing equipment. A character has five frames, each opened for a price and each for one type of piece; a piece has
// one wearer. Whatever changes here is saved, and the status of everybody follows.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "economy/currency.h"
#include "records/character_data.h"
#include "records/equipment_data.h"

namespace mirewell {

struct OutfitFrame {
  const char* type;     // as the pieces name it
  const char* picture;  // while it is empty
};
constexpr std::array<OutfitFrame, equipmentFrameCount> outfitFrames{{{"イヤリング", "frame_earrings"},
                                                                     {"ネックレス", "frame_necklace"},
                                                                     {"リング", "frame_ring"},
                                                                     {"ブレスレット", "frame_bracelet"},
                                                                     {"ブローチ", "frame_brooch"}}};

// Of whichever frame the character opens next; only what was earned pays it. Empty for a rarity without prices.
std::vector<Amount> outfitFramePrice(const CharacterModel& character);
Task<bool> unlockOutfitFrame(CharacterModel& character, size_t frame);

const EquipmentDataModel* pieceWorn(const CharacterModel& character, size_t frame);  // null for an empty frame
bool canWearPiece(const CharacterModel& character, int piece);
// The piece leaves whoever wore it, and pushes out what was in its frame.
bool wearPiece(const CharacterModel& character, int piece);
void takeOffPiece(int piece);

// The numbers of the owned pieces, of one frame or of all: first what the character wears, then the others.
std::vector<int> wardrobe(const CharacterModel& character, std::optional<size_t> frame);

}  // namespace mirewell
