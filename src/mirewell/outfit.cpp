/*
 * Opens a character's equipment frames for a price and puts pieces into them. A character stores
 * only which frames are open, while a piece stores its wearer's name, so the content of a frame is
 * found by searching the pieces for that name and a fitting type. wearPiece checks ownership and
 * the frame, takes off what is there and then writes the name. Changes of wearer go through
 * setWearer, which also asks for a save.
 */
#include "mirewell/outfit.h"

#include <algorithm>

#include "characters/equipment_buffs.h"
#include "economy/cost_curve.h"
#include "economy/purse.h"
#include "engine/log.h"

namespace mirewell {
namespace {

constexpr int rokkahojuPerStar = 50;  // for the first frame; the second takes twice that, and so on
constexpr int64_t roundTo = 10'000;
constexpr std::array<CostCurve, 5> goldByRarity{{{1'000'000, 1'500'000, 1.15f, roundTo},
                                                 {2'000'000, 3'000'000, 1.18f, roundTo},
                                                 {3'000'000, 4'000'000, 1.2f, roundTo},
                                                 {4'000'000, 6'000'000, 1.25f, roundTo},
                                                 {5'000'000, 8'000'000, 1.3f, roundTo}}};

// A type without a frame could never be worn, since frameOf would find no place for it; such a
// row, or an effect outside the six, is reported here.
const bool everyPieceWorks = checkWithTheTables([] {
  constexpr const char* file = "mirewell/equipment.json";
  constexpr std::array effects{moreMaxHp, moreAttack, moreDefence, moreCriticalRatio, moreCriticalDamage, lessDamage};
  for (const EquipmentRow& row : equipmentTable()) {
    needKnown(lookUp(outfitFrames, &OutfitFrame::type, row.equipmentType), file, row.key, row.equipmentType,
              "the frames");
    needKnown(std::ranges::count(effects, row.equipmentEffectType) > 0, file, row.key, row.equipmentEffectType,
              "the effects");
  }
});

std::vector<EquipmentDataModel>& pieces() { return saved<EquipmentData>().equipmentDatas; }

// The result for an unknown type equals no frame number, so such a piece is not found in any
// frame.
std::optional<size_t> frameOf(const EquipmentDataModel& piece) {
  for (size_t frame = 0; frame < outfitFrames.size(); ++frame) {
    if (piece.equipmentType == outfitFrames[frame].type) return frame;
  }
  logError("装備タイプが" + piece.equipmentType + "になっています。データを確認してください");
  return std::nullopt;
}

void setWearer(int piece, const std::string& name) {
  saved<EquipmentData>().GetEquipmentData(piece)->equippedCharaName = name;
  saveSoon();
}

}  // namespace

std::vector<Amount> outfitFramePrice(const CharacterModel& character) {
  // A rarity of 0 gives -1, which turns into a huge unsigned number, so the one comparison below
  // catches values under 1 as well as over 5.
  const auto row = static_cast<size_t>(character.rarity - 1);
  if (row >= goldByRarity.size()) {
    logError("キャラクターのレアリティが不正です。確認してください。");
    return {};
  }
  // The price depends on how many frames are open, not on which one is wanted. With rarity 3 and
  // one frame open it is (1 + 1) * 50 * 3 = 300 Rokkahoju.
  const auto open = static_cast<int>(std::ranges::count(character.equipmentFrameUnlocked, true));
  return {{Currency::Rokkahoju, (open + 1) * rokkahojuPerStar * character.rarity},
          {Currency::Gold, goldByRarity[row].at(open)}};
}

Task<bool> unlockOutfitFrame(CharacterModel& character, size_t frame) {
  const std::vector<Amount> price = outfitFramePrice(character);
  // An empty price means an invalid rarity and must not pass as a free frame.
  if (price.empty()) co_return false;
  // Holds as long as the frame is closed and the price unchanged; opening another frame meanwhile
  // raises the count and so the price. It refers to this coroutine's locals, which live on during
  // the co_await, and to the character, which must outlive the task.
  const auto offered = [&] { return !character.equipmentFrameUnlocked[frame] && outfitFramePrice(character) == price; };
  if (co_await purse().spend({price, "EquipmentFrameUnlock", Funds::Earned, offered}) != Paid) co_return false;
  character.equipmentFrameUnlocked[frame] = true;
  saveSoon();
  co_return true;
}

// Points into the record, so the result is good only until the list of pieces is rebuilt or
// resized.
const EquipmentDataModel* pieceWorn(const CharacterModel& character, size_t frame) {
  const auto worn = std::ranges::find_if(pieces(), [&](const EquipmentDataModel& piece) {
    return piece.equippedCharaName == character.characterName && frameOf(piece) == frame;
  });
  return worn == pieces().end() ? nullptr : &*worn;
}

bool canWearPiece(const CharacterModel& character, int piece) {
  const EquipmentDataModel* model = saved<EquipmentData>().GetEquipmentData(piece);
  if (!model || !model->is_Get) return false;
  const auto frame = frameOf(*model);
  return frame && character.equipmentFrameUnlocked[*frame];
}

bool wearPiece(const CharacterModel& character, int piece) {
  if (!canWearPiece(character, piece)) return false;
  // canWearPiece has just found this frame, so the value is there. The loop below clears one name
  // at each pass and ends when no piece in the frame names the character.
  const size_t frame = *frameOf(*saved<EquipmentData>().GetEquipmentData(piece));
  while (const EquipmentDataModel* worn = pieceWorn(character, frame)) takeOffPiece(worn->serialNumber);
  // Writing the new name also takes the piece from anybody else who wore it, as it holds only one.
  setWearer(piece, character.characterName);
  return true;
}

void takeOffPiece(int piece) { setWearer(piece, ""); }

std::vector<int> wardrobe(const CharacterModel& character, std::optional<size_t> frame) {
  std::vector<std::pair<bool, int>> order;
  for (const EquipmentDataModel& piece : pieces()) {
    if (!piece.is_Get || (frame && frameOf(piece) != frame)) continue;
    // False sorts before true, so what the character wears comes first and the rest follows by
    // serial number: of 3, 7 and 9 with 7 worn, the order is 7, 3, 9.
    order.emplace_back(piece.equippedCharaName != character.characterName, piece.serialNumber);
  }
  std::ranges::sort(order);
  std::vector<int> numbers;
  for (const auto& [notWorn, number] : order) numbers.push_back(number);
  return numbers;
}

}  // namespace mirewell
