// The shop's rules: sales, exchanges, maps, missing materials and the special offers.
#include "shop/trade.h"

#include <map>

#include "backend/backend_test.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/mending.h"
#include "shop/map_release.h"
#include "shop/shop_table.h"
#include "shop/special_offers.h"

namespace mirewell {
namespace {

// Trades without any screen: a quote or an offer is made, finish() waits for its end, and the
// records are checked. A refusal shows as false and must leave stocks and money as they were.
class ShopRules : public BackendTest {
 protected:
  void SetUp() override { startAndEnter(); }
  static int64_t& stock(const std::string& name) { return saved<CampData>().GetCampMaterialDataWithName(name)->value; }
  // Looks a row up by name and follows the result at once, so the name must be in the table.
  static const CampMaterialRow& material(const std::string& name) {
    return *lookUp(campMaterialTable(), &CampMaterialRow::name, name);
  }
  static CurrencyExpData& money() { return saved<CurrencyExpData>(); }
  // Puts bought crystals into the store's wallet and opens the wallets again, so that the game
  // learns of them.
  void buyCrystals(int count) {
    store().fillWallet("RainbowCrystal", shop().gs2AccountUserID, 0, {.paid = count});
    finish(purse().openWallets(true));
  }
};

// Each step takes what the one before has made. 275 give 27 and leave 5; 3 + 27 = 30 give 1 and
// leave 5; 6 + 1 = 7 give 1 and leave 3. One piece arrives at the top.
TEST_F(ShopRules, AChainCarriesUpWhatItMakesAndLeavesTheRest) {
  stock("ユグレスタ草") = 275;  // ten for one
  stock("スポライト") = 3;      // 25 for one
  stock("うさ耳草") = 6;        // four for one
  ASSERT_TRUE(finish(trade(quoteChain(material("うさ耳草")))));
  EXPECT_EQ((std::array{stock("ユグレスタ草"), stock("スポライト"), stock("うさ耳草"), stock("ヒッグ草")}),
            (std::array<int64_t, 4>{5, 5, 3, 1}));
}

// Of 250 two hundreds are sold and 50 stay; 99 is no whole hundred and stays untouched. The fangs
// are not part of this sale.
TEST_F(ShopRules, EverythingIsSoldInWholeHundreds) {
  stock("ベリル") = 250;
  stock("ジルコン") = 99;
  money().freeGold = 0;
  money().evilDragonFang = 5;
  ASSERT_TRUE(finish(trade(quoteAllToGold())));
  EXPECT_EQ(money().freeGold, 2 * material("ベリル").sellMinimumValue);
  EXPECT_EQ((std::array{stock("ベリル"), stock("ジルコン"), money().evilDragonFang}),
            (std::array<int64_t, 3>{50, 99, 5}));
}

// A quote holds no claim on the stock. The second use of the same one finds 0 beryl and must not
// pay again.
TEST_F(ShopRules, AQuoteIsTestedAgainWhenItIsTaken) {
  stock("ベリル") = 100;
  const Quote all = quote(saleRate("ベリル"), 1);
  EXPECT_TRUE(finish(trade(all)));
  const int64_t gold = money().freeGold;
  EXPECT_FALSE(finish(trade(all)));
  EXPECT_EQ(money().freeGold, gold);
  EXPECT_EQ(stock("ベリル"), 0);
}

TEST_F(ShopRules, CountsBeyondAFloatsPrecisionStayWhole) {
  // A float holds whole numbers exactly only up to 16,777,216, so 20,000,001 would turn into
  // 20,000,000. At ten for one, the 9 extra pieces must also be left over.
  stock("ベリル") = 10 * 20'000'001LL + 9;
  const TradeRate rate = exchangeRate(material("ベリル"));
  ASSERT_TRUE(finish(trade(quote(rate, rate.mostTimes()))));
  EXPECT_EQ(stock("竜の卵"), 20'000'001);
  EXPECT_EQ(stock("ベリル"), 9);
}

TEST_F(ShopRules, TheLargestStockThatASaveMayHoldStillHasAPrice) {
  for (const CampMaterialRow& row : campMaterialTable()) stock(row.name) = mostCounted64;
  money().evilDragonSpiritStone = mostCounted64;
  const TradeRate rate = saleRate(nameOf(Currency::EvilDragonSpiritStone));
  // The number of times is capped so that times the gain per trade stays within the most that may
  // be counted.
  EXPECT_LE(rate.mostTimes(), mostCounted64 / rate.gained.count);
  // The sum over all materials may pass the most that a single stock may hold, and must still come
  // out as a number instead of wrapping round.
  EXPECT_GT(quoteAllToGold().gained.count, mostCounted64);
}

// Counted in pieces of a family's lowest material, exchanges change nothing and a sale takes what it is paid for.
TEST_F(ShopRules, RandomTradesNeitherLoseNorMakeMaterial) {
  std::map<std::string, int64_t> worth;
  for (const CampMaterialRow& row : campMaterialTable()) {
    // A material not reached from a lower one counts as 1. This needs the table to list lower
    // materials before higher ones. One chain goes 1, then 10, then 10 x 25 = 250, then 250 x 4 =
    // 1000.
    worth.try_emplace(row.name, 1);
    // The last material of a chain is exchanged for jewels, which are not a camp stock and get no
    // worth here.
    if (row.nextMaterialName == rokkahoju) continue;
    ASSERT_TRUE(worth.emplace(row.nextMaterialName, worth[row.name] * row.exchangeRatio).second) << "in two chains";
  }
  const auto wealth = [&] {
    int64_t sum = 0;
    for (const auto& [name, value] : worth) sum += stock(name) * value;
    return sum;
  };
  // The fixed seed makes a failing round come again on the next run.
  Random random(7);
  for (int round = 0; round < 400; ++round) {
    const CampMaterialRow& row = campMaterialTable()[static_cast<size_t>(random.between(0, 41))];
    stock(row.name) += random.between(0, 3000);
    const int64_t before = wealth(), gold = money().freeGold, jewels = money().freeRokkahoju;
    // The count may be more than the stock allows. Such a trade is refused, and the check below
    // then expects that nothing has changed.
    const int kind = random.between(0, 2), times = random.between(1, 40);
    finish(trade(kind == 0 ? quoteChain(row) : quote(kind == 1 ? exchangeRate(row) : saleRate(row.name), times)));
    // Turns the payment back into pieces of the row's material. Gold is paid per hundred, so three
    // times the minimum value stands for 300 pieces; each jewel stands for one exchange ratio. An
    // exchange inside the chain pays neither, and the worth must stay the same.
    const int64_t paidFor =
        (money().freeGold - gold) / row.sellMinimumValue * 100 + (money().freeRokkahoju - jewels) * row.exchangeRatio;
    ASSERT_EQ(before - wealth(), paidFor * worth[row.name]) << row.name;
    ASSERT_GE(std::ranges::min(saved<CampData>().campMaterialModelDatas, {}, &CampMaterialModel::value).value, 0);
  }
  ASSERT_TRUE(finish(trade(quoteAllToRokkahoju())));
  // Whatever could still be exchanged has been, so each stock is a remainder smaller than its
  // ratio.
  for (const CampMaterialRow& row : campMaterialTable()) EXPECT_LT(stock(row.name), row.exchangeRatio);
}

TEST_F(ShopRules, HeartsAndMapsTakeNoBoughtGold) {
  // Free gold is one short of a heart, while bought gold would be plenty. Both the heart and the
  // first map must refuse it.
  money().freeGold = heartRate().given.count - 1;
  money().paid_gold = 1'000'000;
  EXPECT_EQ(heartRate().mostTimes(), 0);
  EXPECT_FALSE(finish(trade(quote(heartRate(), 1))));
  EXPECT_FALSE(finish(Run_MapRelease(0)));
}

TEST_F(ShopRules, AMapIsReleasedInItsTurnForItsWholePrice) {
  const MapPrice &plains = shopTable().maps[0], &cave = shopTable().maps[1];
  // Enough for the first map twice and the second once, so none of the refusals below comes from a
  // lack of gold.
  money().freeGold = 2 * plains.goldValue + cave.goldValue;
  for (const auto& [name, count] : cave.materials) stock(name) = count;
  // Gold and materials for the second map are there, but the first has not been released yet.
  EXPECT_FALSE(finish(Run_MapRelease(1)));
  EXPECT_TRUE(finish(Run_MapRelease(0)));
  EXPECT_FALSE(finish(Run_MapRelease(0)));
  // A single missing piece stops the release. It is given back, and the same call then goes
  // through.
  --stock(cave.materials.back().name);
  EXPECT_FALSE(finish(Run_MapRelease(1)));
  ++stock(cave.materials.back().name);
  EXPECT_TRUE(finish(Run_MapRelease(1)));
  EXPECT_EQ(money().freeGold, plains.goldValue);
  for (const auto& [name, count] : cave.materials) EXPECT_EQ(stock(name), 0);
}

TEST_F(ShopRules, MissingMaterialsCostUpTo5000AndOnlyOfReleasedAreas) {
  saved<CampData>().is_ReleasedMap[3] = true;
  stock("アテラキノコ") = 10;  // three crystals each
  // 50 wanted less 10 owned leaves 40, at three crystals each 120. For 2010 it would be 6000,
  // which the limit cuts to 5000. The largest integer must reach that limit too, without
  // overflowing on the way.
  EXPECT_EQ(priceOfMissing({"アテラキノコ", 50}), 120);
  EXPECT_EQ(priceOfMissing({"アテラキノコ", 2010}), 5000);
  EXPECT_EQ(priceOfMissing({"アテラキノコ", INT64_MAX}), 5000);
  // No price is given when nothing is missing, when the material's area is not released, or when
  // the name is unknown.
  EXPECT_EQ(priceOfMissing({"アテラキノコ", 10}), std::nullopt);
  EXPECT_EQ(priceOfMissing({"珠玉", 1}), std::nullopt);
  EXPECT_EQ(priceOfMissing({"だれも知らない草", 1}), std::nullopt);
  EXPECT_FALSE(ownsMaterials({{"だれも知らない草", 1}}));
}

TEST_F(ShopRules, ASecondTapDuringThePaymentBuysNothing) {
  saved<CampData>().is_ReleasedMap[0] = true;
  // Without free crystals the payments have to go through the store, which leaves time for a
  // second tap.
  money().free_RainbowCrystal = 0;
  buyCrystals(9000);
  // All four purchases are begun before the first is finished. Finishing each one before beginning
  // the next would not test the overlap.
  auto skin = buy(SpecialOffer::ChristmasSkin), skinAgain = buy(SpecialOffer::ChristmasSkin);
  auto beryl = buyMissing({"ベリル", 40}), berylAgain = buyMissing({"ベリル", 40});
  EXPECT_TRUE(finish(std::move(skin)));
  EXPECT_FALSE(finish(std::move(skinAgain)));
  EXPECT_EQ(finish(std::move(beryl)), Paid);
  EXPECT_EQ(finish(std::move(berylAgain)), Lapsed);
  // Each thing is paid once: 9000 - 3000 - 40 = 5960.
  EXPECT_EQ(money().totalRainbowCrystal(), 9000 - 3000 - 40);
  EXPECT_EQ(stock("ベリル"), 40);
}

TEST_F(ShopRules, ARefusedPaymentLeavesTheOffer) {
  // The price of 1000 is more than the 700 free crystals, so some must be withdrawn from the
  // store.
  money().free_RainbowCrystal = 700;
  buyCrystals(400);
  // Only the next withdrawal fails. The second attempt pays, and 1100 - 1000 leaves 100.
  store().failNext("withdraw", Trouble::Refused);
  EXPECT_FALSE(finish(buy(SpecialOffer::BlueStones)));
  EXPECT_TRUE(finish(buy(SpecialOffer::BlueStones)));
  EXPECT_EQ(money().totalRainbowCrystal(), 100);
  EXPECT_EQ(money().blueSpriteStone, 1000);
}

TEST_F(ShopRules, TheTicketIsSpentOnlyForSomebodyWhoJoins) {
  EXPECT_FALSE(finish(useSelectTicket("アイラ")));
  money().rarity5SelectTicket = 2;
  EXPECT_TRUE(finish(useSelectTicket("アイラ")));
  // The first name has already joined, and the others cannot be chosen either. One ticket is still
  // in hand, so the refusals do not come from having none.
  for (const char* name : {"アイラ", "ツバキ", "ニーナ", "スー", "オリエル", "モモ", "名無し"}) {
    EXPECT_FALSE(finish(useSelectTicket(name))) << name;
  }
  EXPECT_EQ(money().rarity5SelectTicket, 1);
  EXPECT_TRUE(saved<CharacterData>().GetCharacterDataWithName("アイラ")->is_Character_Get);
}

TEST_F(ShopRules, NobodyBuysATicketThatBringsNobody) {
  money().blueSpriteStone = 10'000;
  for (const char* name : {"アイラ", "メア", "セリーネ", "エルゼ"}) {
    // Asked before each one joins, so the offer is still open with three of the four owned. Once
    // the fourth has joined, it is refused and the stones stay.
    EXPECT_FALSE(isTaken(SpecialOffer::SelectTicket));
    saved<CharacterData>().GetCharacterDataWithName(name)->is_Character_Get = true;
  }
  EXPECT_FALSE(finish(buy(SpecialOffer::SelectTicket)));
  EXPECT_EQ(money().blueSpriteStone, 10'000);
}

}  // namespace
}  // namespace mirewell
