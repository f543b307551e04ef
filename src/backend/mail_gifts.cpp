#include "backend/mail_gifts.h"

#include <algorithm>
#include <limits>
#include <string_view>

#include "core/currency.h"
#include "economy/stamina_data.h"

namespace mirewell {
namespace {

CurrencyExpModel& balances() { return saved<CurrencyExpData>().currencyExp; }

template <class Whole>
void add(Whole& balance, int64_t more) {
  balance = static_cast<Whole>(std::min<int64_t>(balance + more, std::numeric_limits<Whole>::max()));
}

struct Gift {
  std::string_view item;
  void (*give)(int64_t amount);
};
constexpr Gift gifts[] = {
    {"RC", [](int64_t amount) { add(balances().free_RainbowCrystal, amount); }},
    {"ST", [](int64_t amount) { add(saved<StaminaNewData>().stamina.staminaCurrentValue, amount); }},
    {"GD", [](int64_t amount) { add(balances().freeGold, amount); }},
    {"SN", [](int64_t amount) { add(balances().totalStone, amount); }},
    {"RH", [](int64_t amount) { add(balances().freeRokkahoju, amount); }},
    {"PS", [](int64_t amount) { add(balances().freeProtectionStone, amount); }},
    {"DS", [](int64_t amount) { add(balances().freeDragonSand, amount); }},
    {"OM", [](int64_t amount) { add(balances().freeOblivionMushroom, amount); }},
    {"BS", [](int64_t amount) { add(balances().blueSpriteStone, amount); }},
};

}  // namespace

Task<> give(Mail mail) {
  std::ranges::find(gifts, mail.item, &Gift::item)->give(reward(mail));
  co_await save<CurrencyExpData>();
  if (mail.item == "ST") co_await save<StaminaNewData>();
}

}  // namespace mirewell
