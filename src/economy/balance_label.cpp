/*
 * Binds a text to one balance by name. configure() looks the name up in a fixed table and keeps a
 * pointer to the entry; refresh() then reads the balance through it and rewrites the text only
 * when the number has changed.
 */
#include "economy/balance_label.h"

#include <algorithm>
#include <array>
#include <string>

#include "core/currency.h"
#include "core/number_text.h"
#include "food/food_production_data.h"

namespace mirewell {

// Plain function pointers, so the table can be constexpr and its entries last as long as the
// program.
struct Balance {
  std::string_view name;
  std::string (*write)(int64_t);
  int64_t (*read)();
};

namespace {

constexpr auto inShort = &MatchValueNotation::LongToString;
std::string allDigits(int64_t value) { return std::to_string(value); }

const CurrencyExpModel& currency() { return saved<CurrencyExpData>().currencyExp; }

// The names are what scene files write in the "balance" attribute, so renaming one breaks the
// labels that use it.
constexpr std::array<Balance, 10> balances{{
    {"totalGold", inShort, []() -> int64_t { return currency().totalGold(); }},
    {"totalStone", inShort, []() -> int64_t { return currency().totalStone; }},
    {"totalRainbowCrystal", inShort, []() -> int64_t { return currency().totalRainbowCrystal(); }},
    {"totalExp", inShort, []() -> int64_t { return currency().totalExp; }},
    {"freeRokkahoju", inShort, []() -> int64_t { return currency().freeRokkahoju; }},
    {"blueSpriteStone", inShort, []() -> int64_t { return currency().blueSpriteStone; }},
    {"totalResearchPoint", inShort, []() -> int64_t { return saved<FoodProductionData>().totalResearchPoint; }},
    {"totalOblivionMushroom", allDigits, []() -> int64_t { return currency().totalOblivionMushroom(); }},
    {"totalProtectionStone", allDigits, []() -> int64_t { return currency().totalProtectionStone(); }},
    {"totalDragonSand", allDigits, []() -> int64_t { return currency().totalDragonSand(); }},
}};

}  // namespace

void BalanceLabel::configure(Attributes& attributes) {
  const std::string name = attributes.text("balance");
  const auto found = std::ranges::find(balances, name, &Balance::name);
  if (found != balances.end()) {
    balance_ = &*found;
  } else {
    attributes.fault("no balance is called \"" + name + "\"");
  }
}

void BalanceLabel::refresh() {
  // A label with an unknown name reported its fault in configure() and stays as it is.
  if (!balance_) return;
  const int64_t now = balance_->read();
  // shown_ starts out empty, which equals no number, so even a balance of 0 is written the first
  // time.
  if (now == shown_) return;
  shown_ = now;
  object().get<Text>()->set(balance_->write(now));
}

}  // namespace mirewell
