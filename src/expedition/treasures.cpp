#include "expedition/treasures.h"

#include <string_view>

#include "core/catalogue.h"

namespace mirewell {
namespace {

constexpr const char* file = "expedition/treasures.json";

// In the order of TreasureEffect.
constexpr std::string_view effectNames[] = {
    "MaxHp",        "Attack",       "Defence",      "CriticalRatio",      "Haste",        "MaxCost",
    "StartingCost", "CostHaste",    "HealerCard",   "DearCard",           "CheapCards",   "MonsterHp",
    "BossHp",       "WaveSize",     "BattleRepair", "BattleActionPoints", "VictoryCoins", "RestActionPoints",
    "Prices",       "FreeChoice",   "ChoiceCost",   "EnemyToll",          "CarArmour",    "CarCurse",
    "CarRepair",    "ActionPoints", "Coins",        "SummonScroll",       "SummonOrb",    "Dispel"};
static_assert(std::size(effectNames) == static_cast<size_t>(TreasureEffect::Dispel) + 1);

constexpr std::string_view filters[] = {"", "Physics", "Magic", "Heal", "AvantGarde", "Rear"};

}  // namespace

void fields(Fields& f, TreasureRow& row) {
  std::string effect(effectNames[static_cast<size_t>(row.effect)]);
  f("name", row.name);
  f("effect", effect);
  f("filter", row.filter);
  f("amount", row.amount);
  f("cursed", row.cursed);

  const auto* named = std::ranges::find(effectNames, effect);
  needKnown(named != std::end(effectNames), file, row.name, "effect");
  needKnown(std::ranges::count(filters, row.filter) > 0, file, row.name, "filter");
  row.effect = static_cast<TreasureEffect>(named - effectNames);
}

bool TreasureRow::worksOn(const CharacterRow& unit) const {
  if (filter == "Rear") return unit.role != "AvantGarde";
  return filter.empty() || filter == unit.attribute || filter == unit.role;
}

const std::vector<TreasureRow>& treasureTable() {
  static const auto table = [] {
    auto rows = readTable<TreasureRow>(file, "treasures");
    needUnique(rows, &TreasureRow::name, file);
    return rows;
  }();
  return table;
}

const TreasureRow* treasureNamed(const std::string& name) { return lookUp(treasureTable(), &TreasureRow::name, name); }

int HeldTreasures::sum(TreasureEffect effect) const {
  int total = 0;
  for (const TreasureRow* row : rows) total += row->effect == effect ? row->amount : 0;
  return total;
}

int HeldTreasures::sum(TreasureEffect effect, const CharacterRow& unit) const {
  int total = 0;
  for (const TreasureRow* row : rows) total += row->effect == effect && row->worksOn(unit) ? row->amount : 0;
  return total;
}

}  // namespace mirewell
