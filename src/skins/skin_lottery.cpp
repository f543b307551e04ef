/*
 * Draws skins and other prizes for crystals. SkinGachaLottery charges for the whole run first,
 * then draws one at a time and logs the run; unpaid, it returns no draws. Each draw reads and
 * updates a saved count of draws without a skin, which carries over from run to run, and either
 * raises the skin's level or pays a gift into the purse.
 */
#include "skins/skin_lottery.h"

#include "backend/sign_in.h"
#include "core/master_data.h"
#include "core/weighted_pick.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "records/currency_data.h"
#include "records/others_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

constexpr int sureDraw = 40;
// Shares of 100. The first place is the skin itself; its gift is paid only when the level can rise
// no further.
constexpr SkinPrize prizes[] = {{3, {Currency::RainbowCrystal, 300}}, {5, {Currency::ProtectionStone, 1}},
                                {5, {Currency::Rokkahoju, 250}},      {5, {Currency::Stamina, 2000}},
                                {32, {Currency::Rokkahoju, 15}},      {50, {Currency::Stamina, 100}}};

std::vector<Skin> readCalendar() {
  const std::string file = "skins/calendar.json";
  std::vector<Skin> months;
  for (const std::string& name : readTable<std::string>(file, "months")) {
    needKnown(skinNamed(name).has_value(), file, "months", name, "the skins");
    months.push_back(*skinNamed(name));
  }
  // skinOnOffer uses the month as an index, so all twelve must be there.
  needCount(months.size(), 12, file, "the year", "months");
  return months;
}

void logRun(Skin skin, const std::vector<SkinDraw>& draws) {
  using std::to_string;
  const std::string user = saved<ShopData>().gs2AccountUserID, count = to_string(draws.size());
  int raised = 0;
  for (const SkinDraw& draw : draws) {
    raised += draw.newLevel > 0;
    // This gift comes only from a skin drawn at the highest level, and each one gets its own line.
    if (draw.gift != prizes[0].gift) continue;
    logInfo(fill("[ACTION][SkinGacha] ユーザーID：{0}さんがスキンガチャを{1}回引いて、虹結晶300個が排出されました。",
                 {user, count}));
  }
  // Read after the draws: a level of 5 now with 2 raised is logged as going from 3 to 5.
  const int level = saved<SkinData>().level(skin);
  const CurrencyExpData& left = saved<CurrencyExpData>();
  logInfo(raised > 0
              ? fill("[ACTION][SkinGacha] ユーザーID：{0}さんがスキンガチャを{1}回引いて、スキンが{2}回排出されました。"
                     "{3}のレベルが{4}から{5}になりました。",
                     {user, count, to_string(raised), skinRow(skin).name, to_string(level - raised), to_string(level)})
              : fill("[ACTION][SkinGacha] {0}さんがスキンガチャを{1}回引きましたが、スキンは排出されませんでした。"
                     "消費後の虹結晶の所持数は無償:{2}個、有償:{3}個の合計{4}個です。",
                     {user, count, to_string(left.free_RainbowCrystal), to_string(left.paid_RainbowCrystal),
                      to_string(left.totalRainbowCrystal())}));
}

}  // namespace

Skin skinOnOffer(Moment now) {
  const auto& months = masterTable([] { return readCalendar(); });
  // For 20240715, dividing by 100 and taking the last two digits gives 7, so July is index 6.
  return months.at(static_cast<size_t>(dateInJapan(now) / 100 % 100 - 1));
}

std::span<const SkinPrize> skinPrizes() { return prizes; }

int drawsUntilSureSkin() { return std::max(1, sureDraw - saved<OthersData>().skinGachaLimitCount); }

SkinDraw drawSkinLottery(Skin skin, Random& random) {
  // Asked before the count changes: after 39 draws without a skin, 40 - 39 is 1 and the skin is
  // certain.
  const size_t place = drawsUntilSureSkin() == 1 ? 0 : pickWeighted(prizes, random, &SkinPrize::percent);
  int& drawsWithout = saved<OthersData>().skinGachaLimitCount;
  drawsWithout = place == 0 ? 0 : drawsWithout + 1;
  int& level = saved<SkinData>().level(skin);
  if (place == 0 && level < highestSkinLevel) return {.newLevel = ++level};
  purse().earn(prizes[place].gift.kind, prizes[place].gift.amount);
  return {.gift = prizes[place].gift};
}

Task<std::vector<SkinDraw>> SkinGachaLottery(Skin skin, SkinOffer offer, Random& random) {
  std::vector<SkinDraw> draws;
  if (co_await purse().spend(Currency::RainbowCrystal, offer.crystals, offer.label) != Paid) co_return draws;
  for (int i = 0; i < offer.draws; ++i) draws.push_back(drawSkinLottery(skin, random));
  logRun(skin, draws);
  co_return draws;
}

}  // namespace mirewell
