/*
 * Loads the table of treasures and answers what a treasure says and whom it affects. Effects and
 * filters are enums whose values index the tables of names and texts below, so the order of those
 * tables is part of their meaning. A row carries one effect, one amount and one filter; effectText
 * builds its description from them, worksOn applies the filter to a character, and the sums of
 * HeldTreasures add up the amounts of the rows held.
 */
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
// A new effect needs its name here and its text below, both at the place it has in the enum. The
// assertions notice a missing entry, but not two that are swapped.
static_assert(std::size(effectNames) == static_cast<size_t>(TreasureEffect::Dispel) + 1);

// In the same order. "#" stands for the amount, "±" for it with its sign.
constexpr std::string_view effectTexts[] = {"最大HP±%",
                                            "攻撃力±%",
                                            "防御力±%",
                                            "クリティカル率±%",
                                            "攻撃・回復・移動の速さ±%",
                                            "最大コスト±",
                                            "戦闘開始時のコスト±",
                                            "コストの回復の速さ±%",
                                            "最初の手札に回復キャラが来る",
                                            "最初の手札に最高コストのキャラが来る",
                                            "最初の手札に低コストのキャラが#枚来る",
                                            "モンスターのHP±%",
                                            "ボスのHP±%",
                                            "モンスターの数±%",
                                            "戦闘開始時に魔動車のHP±",
                                            "戦闘開始時にAP±",
                                            "勝利でもらえる銀貨±%",
                                            "休憩マスに着くとAP±",
                                            "商人の値段±%",
                                            "イベントの消費APが#%の確率で0になる",
                                            "イベントの消費AP±%",
                                            "敵マスの消費AP±",
                                            "入手時に魔動車の最大HP±%",
                                            "魔動車の最大HP-#%",
                                            "入手時に魔動車のHPを#%回復",
                                            "入手時にAP±",
                                            "入手時に銀貨±",
                                            "★#の仲間をひとり選んで呼ぶ",
                                            "★#の仲間がひとりやって来る",
                                            "呪われたお宝を#つまで手放す"};
static_assert(std::size(effectTexts) == std::size(effectNames));

// In the order of TreasureFilter.
constexpr std::string_view filterNames[] = {"", "Physics", "Magic", "Heal", "AvantGarde", "Rear"};
// `whose` is put in front of the whole text, and `attack` takes the place of 攻撃力 where the
// effect's text has it.
struct FilterText {
  std::string_view whose, attack;  // healers heal with theirs
};
// Indexed by the filter's value like filterNames, so a new filter needs an entry at the same place
// in both.
constexpr FilterText filterTexts[] = {{"", "攻撃力・回復力"},     {"物理キャラの", "攻撃力"},
                                      {"魔法キャラの", "攻撃力"}, {"回復キャラの", "回復力"},
                                      {"前衛の", "攻撃力"},       {"後衛と飛行の", "攻撃力・回復力"}};

// Replaces only the first occurrence and leaves a text without the mark as it is. That is why
// effectText can try all its marks on every effect.
void replace(std::string& text, std::string_view mark, std::string_view with) {
  if (const size_t at = text.find(mark); at != std::string::npos) text.replace(at, mark.size(), with);
}

}  // namespace

void fields(Fields& f, TreasureRow& row) {
  f("name", row.name);
  namedField(f, "effect", row.effect, effectNames);
  namedField(f, "filter", row.filter, filterNames);
  f("amount", row.amount);
  f("cursed", row.cursed);
  f("price", row.price);
  f("picture", row.picture);
  f("story", row.story);
}

// An Attack treasure of 15 for Physics starts as 攻撃力±%, becomes 攻撃力+15% and ends as 物理キャラの攻撃力+15%;
// for Heal the word is exchanged first, which gives 回復キャラの回復力+15%.
std::string TreasureRow::effectText() const {
  const auto& [whose, attack] = filterTexts[static_cast<size_t>(filter)];
  std::string text(effectTexts[static_cast<size_t>(effect)]);
  replace(text, "攻撃力", attack);
  replace(text, "#", std::to_string(amount));
  // to_string brings the minus itself, so only a plus has to be added; 0 stays without a sign.
  // Texts with "#" get the bare amount, as in CarCurse, where the minus is already part of the
  // text and an amount of 20 reads -20%.
  replace(text, "±", (amount > 0 ? "+" : "") + std::to_string(amount));
  return std::string(whose) + text;
}

// The first three filters ask for the unit's attribute, the next two for its role. There is no
// default case, so that a compiler can warn of a filter that has been left out.
bool TreasureRow::worksOn(const CharacterRow& unit) const {
  switch (filter) {
    case TreasureFilter::Physics:
      return unit.attribute == Attribute::Physics;
    case TreasureFilter::Magic:
      return unit.attribute == Attribute::Magic;
    case TreasureFilter::Heal:
      return unit.attribute == Attribute::Heal;
    case TreasureFilter::AvantGarde:
      return unit.role == Role::AvantGarde;
    case TreasureFilter::Rear:
      // Whatever is not AvantGarde counts as rear, which is why the filter's text names the flying
      // units too.
      return unit.role != Role::AvantGarde;
    case TreasureFilter::Everyone:
      break;
  }
  return true;
}

const std::vector<TreasureRow>& treasureTable() {
  return masterTable([] {
    auto rows = readTable<TreasureRow>(file, "treasures");
    // Names must be unique because treasureNamed finds a row by its name alone.
    needUnique(rows, &TreasureRow::name, file);
    return rows;
  });
}

// Gives a pointer into the table, or null when no treasure has this name.
const TreasureRow* treasureNamed(const std::string& name) { return lookUp(treasureTable(), &TreasureRow::name, name); }

// Takes no notice of filters, so it suits effects that do not depend on a unit. Amounts are added,
// not multiplied, a row held twice counts twice, and without a matching row the sum is 0.
int HeldTreasures::sum(TreasureEffect effect) const {
  int total = 0;
  for (const TreasureRow* row : rows) total += row->effect == effect ? row->amount : 0;
  return total;
}

// Counts only the rows that work on this unit: with Attack +10 for everyone, +15 for Physics and
// -5 for Magic, a Physics unit gets 25 and a Magic unit 5, where the sum without a unit would give
// 20.
int HeldTreasures::sum(TreasureEffect effect, const CharacterRow& unit) const {
  int total = 0;
  for (const TreasureRow* row : rows) total += row->effect == effect && row->worksOn(unit) ? row->amount : 0;
  return total;
}

}  // namespace mirewell
