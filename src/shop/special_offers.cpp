/*
 * Sells the one-time and monthly offers and redeems the select ticket. Each offer is a row of
 * price, goods, saved mark and log text; buy makes isTaken the condition of the bill, charges the
 * purse, then claims the goods against the mark and logs. The ticket works alike, but its
 * condition is that the chosen character is still a candidate.
 */
#include "shop/special_offers.h"

#include "core/log_sink.h"
#include "economy/purse.h"
#include "economy/reward.h"
#include "engine/log.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/shop_data.h"
#include "shop/shop_table.h"

namespace mirewell {
namespace {

using enum Currency;

struct OfferRow {
  const char* label;
  Amount price, goods;  // the skin is owned by its mark alone
  // A function and not a reference, so the saved record is looked up at each call and the table
  // can stay constexpr.
  bool& (*taken)();
  const char* logLine;  // the player; free, paid and all crystals; blue stones
};
// In the order of SpecialOffer.
constexpr OfferRow offers[] = {
    {"ExchangeToVavadChristmasSkin2022",
     {RainbowCrystal, 3000},
     {},
     []() -> bool& { return saved<ShopData>().is_VavadChristmasSkin2022_Purchased; },
     "ユーザーID{0}さんがクリスマスユイナ2022を交換しました。"},
    {"ExchangeRarity5SelectTicket",
     {BlueSpriteStone, 10'000},
     {Rarity5SelectTicket, 1},
     []() -> bool& { return saved<CurrencyExpData>().is_GetRarity5SelectTicket2024; },
     "{0}さんが、碧霊石10000を消費して★5選択券を1枚取得しました。碧霊石の残高は{4}です。"},
    {"ExchangeRCtoBSS",
     {RainbowCrystal, 1000},
     {BlueSpriteStone, monthlyBlueStones},
     []() -> bool& { return saved<ShopData>().is_ExchangedRCToBSSMonthly; },
     "ユーザーID{0}さんが虹結晶1000個を碧霊石1000個に交換しました。"
     "消費後の虹結晶の所持数は無償{1}個、有償{2}個の合計{3}個です。碧霊石の残高は{4}個です。"},
};

// The enum value is the index, so a new offer goes to the same place in both.
const OfferRow& rowOf(SpecialOffer offer) { return offers[static_cast<size_t>(offer)]; }

void logExchange(const std::string& line) {
  const CurrencyExpData& c = saved<CurrencyExpData>();
  BacktraceLogger::LogWithRCValue(fill(
      "[ACTION][Exchange] " + line,
      {saved<ShopData>().gs2AccountUserID, std::to_string(c.free_RainbowCrystal), std::to_string(c.paid_RainbowCrystal),
       std::to_string(c.totalRainbowCrystal()), std::to_string(c.blueSpriteStone)}));
}

// Null for a name that is not on the ticket's list, has no saved character, or has already joined.
CharacterModel* candidateCalled(const std::string& name) {
  if (std::ranges::count(shopTable().selectTicketCharacters, name) == 0) return nullptr;
  CharacterModel* character = saved<CharacterData>().GetCharacterDataWithName(name);
  return character && !character->is_Character_Get ? character : nullptr;
}

}  // namespace

Amount priceOf(SpecialOffer offer) { return rowOf(offer).price; }

bool isTaken(SpecialOffer offer) {
  // Once the last candidate has joined, the ticket counts as taken even if its mark is not set.
  return rowOf(offer).taken() || (offer == SpecialOffer::SelectTicket && selectTicketCandidates().empty());
}

Task<bool> buy(SpecialOffer offer) {
  const OfferRow& row = rowOf(offer);
  const Bill bill{.price = {row.price}, .label = row.label, .stillOffered = [offer] { return !isTaken(offer); }};
  if (co_await purse().spend(bill) != Paid) co_return false;
  claim(row.taken(), row.goods);
  logExchange(row.logLine);
  co_return true;
}

std::vector<const CharacterRow*> selectTicketCandidates() {
  std::vector<const CharacterRow*> rows;
  for (const std::string& name : shopTable().selectTicketCharacters) {
    if (const CharacterModel* character = candidateCalled(name)) rows.push_back(&character->row());
  }
  return rows;
}

Task<bool> useSelectTicket(std::string name) {
  // The name is taken by value and lives in the coroutine, so the check may refer to it while the
  // purse is awaited.
  const Bill bill{.price = {{Rarity5SelectTicket, 1}}, .label = "Rarity5SelectTicket", .stillOffered = [&] {
                    return candidateCalled(name) != nullptr;
                  }};
  if (co_await purse().spend(bill) != Paid) co_return false;
  welcome(*candidateCalled(name));
  saveSoon();
  logExchange("ユーザーID：{0}が★5選択券を使用して" + name + "を仲間にしました。");
  co_return true;
}

}  // namespace mirewell
