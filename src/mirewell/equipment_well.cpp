// The rear Mirewell: its prices, and how its rules are written into the equipment record.
#include <algorithm>
#include <cmath>

#include "characters/equipment_buffs.h"
#include "core/number_text.h"
#include "mirewell/well.h"
#include "records/equipment_data.h"

namespace mirewell {
namespace {

// One limit for all pieces, whereas an artifact's limit is asked for each artifact.
constexpr int highestPieceLevel = 10;
constexpr int64_t roundTo = 10'000;
constexpr CostCurve drawPrices{10'000, 70'000, 1.01f, roundTo};
constexpr std::array<CostCurve, wellRanks.size()> upgradePrices{{{50'000, 100'000, 1.4f, roundTo},
                                                                 {35'000, 70'000, 1.43f, roundTo},
                                                                 {20'000, 28'000, 1.55f, roundTo},
                                                                 {8'000, 12'000, 1.66f, roundTo}}};

// The one price that keeps its fractions from step to step.
int64_t restorationCrystals(int others) {
  // No others give 20, one gives (20 + 5) * 1.15 = 28.75 and so 28, two give (28.75 + 5) * 1.15 =
  // 38.81 and so 38. Cutting the fraction at each step would make the last one 37.
  float price = 20;
  for (int i = 0; i < others; ++i) price = (price + 5) * 1.15f;
  return static_cast<int64_t>(price);
}

// With up to two decimals: "12%", "0.8%".
std::string percentText(float value) { return shortestText(std::nearbyint(value * 100) / 100) + "%"; }

// Effect values are percentages already, not shares to be multiplied by 100. The next value is the
// present one plus the piece's step, so 12 with a step of 0.8 is announced as "12.8%"; at level 10
// there is none.
WellItem itemOf(const EquipmentRow& row, const EquipmentDataModel& piece) {
  const bool grows = piece.equipmentLevel < highestPieceLevel;
  return {.number = row.number,
          .name = row.name,
          .rank = row.rank,
          .picture = "equipment_" + row.key,
          .owned = piece.is_Get,
          .level = piece.equipmentLevel,
          .highestLevel = highestPieceLevel,
          .invested = piece.totalConsumedStoneAmount,
          .effect = piece.equipmentEffectType + " " + percentText(piece.currentEffectValue),
          .nextValue = grows ? percentText(piece.currentEffectValue + piece.increasedValuePerLevel) : "",
          .wearer = piece.equippedCharaName};
}

// Pieces stay in the same record whether they are owned or not, and is_Get tells the two apart, so
// nothing moves between lists here.
class EquipmentWell final : public Well {
 public:
  EquipmentWell() : Well({"Equipment", drawPrices, upgradePrices, restorationCrystals}) {}

  std::vector<WellItem> items() const override {
    std::vector<WellItem> all;
    for (const EquipmentRow& row : equipmentTable()) all.push_back(itemOf(row, piece(row.number)));
    // The table is not relied on to be in order of number.
    std::ranges::sort(all, {}, &WellItem::number);
    return all;
  }

 private:
  static EquipmentDataModel& piece(int number) { return *saved<EquipmentData>().GetEquipmentData(number); }
  static void renew(int number) {
    // Replaces the whole entry with a new one made from the table's row, so no level, total or
    // wearer of the old entry is carried over.
    piece(number) = newEquipment(*lookUp(equipmentTable(), &EquipmentRow::number, number));
  }

  void win(int number) const override {
    renew(number);
    // This has to follow the renewal, which would overwrite the flag.
    piece(number).is_Get = true;
  }

  void raise(int number, int price) const override {
    EquipmentDataModel& raised = piece(number);
    raised.totalConsumedStoneAmount += price;
    setLevel(raised, raised.equipmentLevel + 1);
  }

  // Clears no flag itself: that the piece is no longer owned rests on what newEquipment puts into
  // is_Get.
  void giveBack(int number) const override { renew(number); }
};

}  // namespace

const Well& equipmentWell() {
  static const EquipmentWell only;
  return only;
}

}  // namespace mirewell
