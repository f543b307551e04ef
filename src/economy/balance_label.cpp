#include "economy/balance_label.h"

#include <algorithm>
#include <array>
#include <string>

#include "core/currency.h"
#include "food/food_production_data.h"

namespace mirewell {

struct Balance {
  enum class Digits { Short, All };
  std::string_view name;
  Digits digits;
  int64_t (*read)();
};

namespace {

using enum Balance::Digits;

const CurrencyExpModel& currency() { return saved<CurrencyExpData>().currencyExp; }

constexpr std::array<Balance, 10> balances{{
    {"totalGold", Short, []() -> int64_t { return currency().totalGold(); }},
    {"totalStone", Short, []() -> int64_t { return currency().totalStone; }},
    {"totalRainbowCrystal", Short, []() -> int64_t { return currency().totalRainbowCrystal(); }},
    {"totalExp", Short, []() -> int64_t { return currency().totalExp; }},
    {"freeRokkahoju", Short, []() -> int64_t { return currency().freeRokkahoju; }},
    {"blueSpriteStone", Short, []() -> int64_t { return currency().blueSpriteStone; }},
    {"totalResearchPoint", Short, []() -> int64_t { return saved<FoodProductionData>().totalResearchPoint; }},
    {"totalOblivionMushroom", All, []() -> int64_t { return currency().totalOblivionMushroom(); }},
    {"totalProtectionStone", All, []() -> int64_t { return currency().totalProtectionStone(); }},
    {"totalDragonSand", All, []() -> int64_t { return currency().totalDragonSand(); }},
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
  if (!balance_) return;
  const int64_t now = balance_->read();
  if (now == shown_) return;
  shown_ = now;
  object().get<Text>()->set(std::to_string(now));
}

}  // namespace mirewell
