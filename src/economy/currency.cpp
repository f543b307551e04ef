/*
 * Ties each currency to its names, its picture and the saved field that holds it. Callers find a
 * row by enum value or by key and then read or add through its Store, without knowing which record
 * lies behind it. Ordinary fields go through held(), which keeps them in range; the two stamina
 * rows add through the stamina functions instead.
 */
#include "economy/currency.h"

#include <algorithm>
#include <limits>

#include "core/catalogue.h"
#include "economy/stamina.h"
#include "records/currency_data.h"
#include "records/food_production_data.h"
#include "records/stamina_data.h"

namespace mirewell {
namespace {

// Record is deduced from the member pointer, so naming the field is enough to find the saved
// record it lives in.
template <class Record, class Whole>
Whole& field(Whole Record::*member) {
  return saved<Record>().*member;
}

// Adds without leaving the range from 0 to the most that Whole can hold. For an int, 2147483000
// plus 1000 stops at 2147483647, and 5 plus -8 stops at 0. The comparison subtracts from the
// limit, because adding first could overflow a 64-bit field.
template <class Whole>
Whole held(Whole value, int64_t more) {
  constexpr int64_t most = std::numeric_limits<Whole>::max();
  return static_cast<Whole>(more > 0 && value > most - more ? most : std::max<int64_t>(value + more, 0));
}

// Makes a Store from a member pointer. The member is a template argument, not a capture, so the
// lambdas still convert to plain function pointers.
template <auto member>
constexpr CurrencyRow::Store in{[]() -> int64_t { return field(member); },
                                [](int64_t more) { field(member) = held(field(member), more); }};

// Stamina has a timer and a reminder, which hear of every change.
constexpr CurrencyRow::Store stamina{in<&StaminaNewData::staminaCurrentValue>.read, Run_StaminaRecoveryWithGift};
// held(0, more) only fits the raise into an int: a negative one becomes 0, so the maximum cannot
// be lowered this way.
constexpr CurrencyRow::Store maxStamina{in<&StaminaNewData::staminaMaxValue>.read,
                                        [](int64_t more) { Run_RaiseMaxStaminaValue(held(0, more)); }};

using enum Currency;
using Balances = CurrencyExpData;
// clang-format off
constexpr CurrencyRow table[] = {
    {RainbowCrystal, "RainbowCrystal", "虹結晶", "icon_rainbowCrystal", "RC", in<&Balances::free_RainbowCrystal>,
     "RainbowCrystal", in<&Balances::paid_RainbowCrystal>, true},
    {Gold, "Gold", "ゴールド", "icon_gold", "GD", in<&Balances::freeGold>,
     "Paid_Gold", in<&Balances::paid_gold>, true},
    {OblivionMushroom, "OblivionMushroom", "忘却のキノコ", "icon_oblivionMushroom", "OM", in<&Balances::freeOblivionMushroom>,
     "Paid_OblivionMushroom", in<&Balances::paidOblivionMushroom>},
    {DragonSand, "DragonSand", "龍の砂", "icon_dragonSand", "DS", in<&Balances::freeDragonSand>,
     "Paid_DragonSand", in<&Balances::paidDragonSand>},
    {ProtectionStone, "ProtectionStone", "スキル保護石", "icon_protectionStone", "PS", in<&Balances::freeProtectionStone>,
     "Paid_ProtectionStone", in<&Balances::paidProtectionStone>},
    {Stone, "Stone", "魔石", "icon_stone", "SN", in<&Balances::totalStone>},
    {Exp, "Exp", "経験値", "icon_exp", "", in<&Balances::totalExp>},
    {Heart, "Heart", "限界ハート", "icon_heart", "", in<&Balances::totalHeart>},
    {Rokkahoju, "Rokkahoju", "六花宝珠", "icon_rokkahoju", "RH", in<&Balances::freeRokkahoju>},
    {BlueSpriteStone, "BlueSpriteStone", "碧霊石", "icon_blueSpiritStone", "BS", in<&Balances::blueSpriteStone>},
    {EvilDragonScale, "EvilDragonScale", "邪龍の鱗", "icon_evilDragonScale", "", in<&Balances::evilDragonScale>},
    {EvilDragonFang, "EvilDragonFang", "邪龍の牙", "icon_evilDragonFang", "", in<&Balances::evilDragonFang>},
    {EvilDragonSpiritStone, "EvilDragonSpiritStone", "邪龍の霊石", "icon_evilDragonSpiritStone", "", in<&Balances::evilDragonSpiritStone>},
    {Rarity5SelectTicket, "Rarity5SelectTicket", "★5選択券", "icon_selectTicket", "", in<&Balances::rarity5SelectTicket>},
    {ResearchPoint, "ResearchPoint", "研究ポイント", "icon_researchPoint", "", in<&FoodProductionData::totalResearchPoint>},
    {Stamina, "Stamina", "女神の加護", "icon_stamina", "ST", stamina},
    {MaxStamina, "MaxStamina", "加護の最大値", "icon_stamina", "", maxStamina},
};
// clang-format on

}  // namespace

std::span<const CurrencyRow> currencyTable() { return table; }

// Dereferenced without a check, so each enumerator needs its row in the table.
const CurrencyRow& currencyRow(Currency currency) { return *lookUp(table, &CurrencyRow::currency, currency); }

// Null for a key that no row has.
const CurrencyRow* currencyRow(std::string_view key) { return lookUp(table, &CurrencyRow::key, key); }

void fields(Fields& f, Amount& amount) {
  // Starts as the key of the present kind, so the kind survives if f leaves the string alone.
  std::string key = currencyRow(amount.kind).key;
  f("kind", key, "kind");
  const CurrencyRow* row = currencyRow(key);
  // Thrown before kind or amount is changed.
  if (!row) throw JsonError("no \"kind\" is called \"" + key + "\"");
  amount.kind = row->currency;
  f("amount", amount.amount, "amount");
}

}  // namespace mirewell
