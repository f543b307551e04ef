// Plays the shop's windows.
#include "economy/materials.h"
#include "game_test.h"
#include "records/camp_data.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/shop_data.h"
#include "records/skin_data.h"
#include "shop/shop_table.h"
#include "shop/trade.h"

namespace mirewell {
namespace {

// Plays the shop through its buttons and texts. Stocks and money are set straight in the records,
// and the results are read there or on the screen.
class ShopScreens : public GameTest {
 protected:
  void SetUp() override { startAndEnter(); }
  void openShop(const std::string& tab) {
    tap("shopButton");
    tap(tab);
    advance(0.5);
  }
  // A window just opened or changed may not take a tap yet, so half a second passes after each
  // one.
  void tapAndWait(const std::string& target) {
    tap(target);
    advance(0.5);
  }
  // Returns a reference, so a test can set the stock as well as read it. The name must be that of
  // a camp material.
  static int64_t& stock(const std::string& name) { return saved<CampData>().GetCampMaterialDataWithName(name)->value; }
  static CurrencyExpData& money() { return saved<CurrencyExpData>(); }
};

TEST_F(ShopScreens, SellsWhatItShows) {
  // Sales go in hundreds: 50 leaves 50 missing, and 250 is enough for two lots but not for three.
  stock("ベリル") = 50;
  stock("ジルコン") = 250;
  money().freeGold = 0;
  openShop("button_OpenItem");
  tapAndWait("itemRow#1");
  EXPECT_EQ(text("tradeLack"), "ベリルがあと50足りません");
  // The window opens in spite of the lack, but its button cannot be tapped.
  EXPECT_THROW(tap("button_RunExchange"), NotPossible);
  tap("Button_CloseExchangeDecisionScreen");

  tapAndWait("itemRow#2");
  tap("OneMore");
  // The window starts at one lot and the tap before made it two. A third would need 300 of the
  // 250.
  EXPECT_THROW(tap("OneMore"), NotPossible);
  stock("ジルコン") += 100;  // gathered while the window is open
  advance(0.1);
  // The stock is now 350, so the third lot is possible without opening the window again.
  tap("OneMore");
  EXPECT_THROW(tap("button_RunExchange"), NotPossible) << "the count has just changed";
  advance(0.5);
  EXPECT_EQ(text("consumeItemAmount_TMP"), "300");
  // Kept before the sale, to be compared with the gold received. That started at 0, so the whole
  // balance is the proceeds.
  const std::string promised = text("getItemExchangeAmount_TMP");
  tapAndWait("button_RunExchange");
  EXPECT_EQ(std::to_string(money().freeGold), promised);
  // 350 less 300 leaves 50, and the beryl was not touched by the window that was closed.
  EXPECT_EQ(text("itemRows"), "ベリル 50 ジルコン 50");
}

// With the lower material counted in, 750 make 75 at ten for one. Together with the 50 in stock
// that is 125, which make 5 at 25 for one. Without it, the 50 alone make 2.
TEST_F(ShopScreens, SubordinateMaterialsHoldTheCountAtItsMost) {
  saved<CampData>().is_ReleasedMap[0] = saved<CampData>().is_ReleasedMap[1] = true;
  stock("ユグレスタ草") = 750;
  stock("スポライト") = 50;
  openShop("button_OpenExchange");
  // Two areas are released here, and the button stays closed although 750 of a material are in
  // stock.
  EXPECT_THROW(tap("button_ExchangeAllMaterialToGold"), NotPossible);
  EXPECT_FALSE(shown("exchangeTab#4"));
  tap("exchangeTab#3");
  tapAndWait("exchangeOffer#2");
  EXPECT_EQ(text("tradeName"), text("offerName#2"));
  tap("Button_CloseExchangeDecisionScreen");
  tapAndWait("exchangeOffer#1");
  tap("useSubordinateMaterial");
  // One less does not lower the count while the lower materials are used: the amount stays at 5.
  tap("OneLess");
  EXPECT_EQ(text("getItemExchangeAmount_TMP"), "5");
  tap("useSubordinateMaterial");
  EXPECT_EQ(text("getItemExchangeAmount_TMP"), "2");
  // Switched on again for the trade. The wait is needed because a changed count holds the button
  // back for a moment.
  tapAndWait("useSubordinateMaterial");
  tapAndWait("button_RunExchange");
  EXPECT_EQ(stock("うさ耳草"), 5);
}

TEST_F(ShopScreens, EachTreasureOfTheExchangeTakesItsPriceAndGivesItsGoods) {
  saved<CampData>().is_ReleasedMap.fill(true);
  openShop("button_OpenExchange");
  // Each row names the button of the offer, the button that confirms it, and both sides of the
  // trade. The price is owned exactly, so nothing of it may be left afterwards.
  const struct {
    const char *offer, *yes;
    Lot given, gained;
  } cases[] = {
      {"Button_OpenHeartExchange", "button_RunExchange", {"ゴールド", 60}, {"限界ハート", 1}},
      {"button_ExchangeAllMaterialToGold", "button_RunExchange", {"ユグレスタ草", 200}, {"ゴールド", 600}},
      {"button_ExchangeAllMaterialToRokkahoju", "button_RunExchange", {"ルカビリム", 100}, {"六花宝珠", 2}},
      {"button_ExchangeRCToBSS", "questionYes", {"虹結晶", 1000}, {"碧霊石", 1000}},
  };
  for (const auto& [offer, yes, given, gained] : cases) {
    // Gold and crystals are set to 0 unless they are the price, so that no offer is paid with
    // something left from the case before.
    money().freeGold = given.ware == "ゴールド" ? given.count : 0;
    money().free_RainbowCrystal = given.ware == "虹結晶" ? given.count : 0;
    // A ware without an area is no camp material and has no stock there to set.
    if (areaOfMaterial(given.ware)) stock(given.ware) = given.count;
    // Taken after the stocks are set, since setting them can change the very balance that is
    // measured.
    const int64_t before = ownedOf(gained.ware);
    tapAndWait(offer);
    tapAndWait(yes);
    EXPECT_EQ(ownedOf(given.ware), 0) << offer;
    EXPECT_EQ(ownedOf(gained.ware) - before, gained.count) << offer;
  }
  EXPECT_THROW(tap("button_ExchangeRCToBSS"), NotPossible) << "once a month";

  // Exactly the price of the skin, which leaves 0.
  money().free_RainbowCrystal = 3000;
  tapAndWait("exchangeToVavadChristmas2022");
  tapAndWait("questionYes");
  while (shown("revealStage")) tapAndWait("NextPrize");
  EXPECT_TRUE(saved<ShopData>().is_VavadChristmasSkin2022_Purchased);
  EXPECT_EQ(money().free_RainbowCrystal, 0);
  EXPECT_FALSE(shown("exchangeToVavadChristmas2022"));
}

TEST_F(ShopScreens, AMapsMissingMaterialIsBoughtAndTheMapReleased) {
  saved<CampData>().is_ReleasedMap[0] = true;
  const MapPrice& cave = shopTable().maps[1];
  // The whole price is put in stock first and then two materials are cut, by 10 and by 60. At one
  // crystal each, the 70 crystals are just enough.
  for (const auto& [name, count] : cave.materials) stock(name) = count;
  stock(cave.materials[1].name) -= 10;
  stock(cave.materials[2].name) -= 60;
  money().freeGold = cave.goldValue;
  money().free_RainbowCrystal = 70;
  openShop("button_OpenMap");
  // Rows count from 1 and the table from 0, so button 2 belongs to maps[1].
  tapAndWait("mapButton#2");
  EXPECT_THROW(tap("questionYes"), NotPossible);
  tapAndWait("questionBuyMissing");
  // The numbers count what is missing, not the materials of the price: the second entry is the
  // third material.
  EXPECT_EQ(text("lackValue#2"), "あと 60");
  EXPECT_EQ(text("lackTime#2"), "採集なら約5分");
  tapAndWait("button_Open_PurchaseWithRC#2");
  tapAndWait("questionYes");
  EXPECT_EQ(money().free_RainbowCrystal, 10);
  // With one lack left, the button no longer needs a number.
  tapAndWait("button_Open_PurchaseWithRC");
  tapAndWait("questionYes");
  EXPECT_EQ(money().free_RainbowCrystal, 0);
  // Nothing is missing any more, and the question about the map is back without another tap on its
  // button.
  EXPECT_EQ(text("questionTitle"), "古の洞窟");
  tapAndWait("questionYes");
  EXPECT_EQ(saved<CampData>().releasedAreas(), 2u);
}

TEST_F(ShopScreens, WhoHasNoMapComesFromTheCampToTheMaps) {
  openShop("button_OpenItem");
  // The shop was last open on its items. Coming from the camp with no map released, it must open
  // on the maps instead.
  for (const char* target : {"homeButton", "Open_Camp", "campToShop"}) tapAndWait(target);
  EXPECT_TRUE(shown("underMapScreen_Parent"));
}

TEST_F(ShopScreens, TheBoxTellsWhatIsLeftAndWhatItIsFor) {
  // Free and bought mushrooms are told as one sum, 2 + 1 = 3. Supplies at 0 are left out, which
  // makes the blue stones the second entry.
  money().freeOblivionMushroom = 2;
  money().paidOblivionMushroom = 1;
  money().blueSpriteStone = 12'345;
  money().freeProtectionStone = money().freeDragonSand = 0;
  openShop("button_OpenItem");
  tapAndWait("button_OpenBillingItems");
  EXPECT_EQ(text("supplies"), "忘却のキノコ 3 碧霊石 12345");
  tapAndWait("supply#2");
  EXPECT_EQ(text("questionTitle"), "碧霊石");
}

TEST_F(ShopScreens, TheTicketIsBoughtOnceAndBringsACharacter) {
  money().blueSpriteStone = 10'000;
  // Two skins are owned, so the second item in the box is the one at level 3.
  saved<SkinData>().level(Skin::AfternoonTea) = 1;
  saved<SkinData>().level(Skin::NoelAndMashiro) = 3;
  openShop("button_OpenExchange");
  tapAndWait("rarity5SelectTicketOffer");
  tapAndWait("questionYes");
  while (shown("revealStage")) tapAndWait("NextPrize");
  EXPECT_FALSE(shown("rarity5SelectTicketOffer"));

  tapAndWait("button_OpenItem");
  tapAndWait("button_OpenBillingItems");
  tapAndWait("billingItem#2");
  EXPECT_EQ(text("billingItemName_TMP"), "ノエル&マシロスキンLv3");
  EXPECT_TRUE(text("billingItemDetails_TMP").starts_with("銀行のゴールド生産量が+5%されます"));
  tapAndWait("Button_CloseBillingItemDetailsScreen");
  // The second candidate is the one named in the question below. The ticket is gone from the box
  // after the last yes.
  for (const char* target : {"rarity5SelectTicket", "questionYes", "rarity5Candidate#2"}) tapAndWait(target);
  EXPECT_EQ(text("questionText"), "★5選択券を使用してメアを仲間にしますか？");
  tapAndWait("questionYes");
  EXPECT_TRUE(saved<CharacterData>().GetCharacterDataWithName("メア")->is_Character_Get);
  EXPECT_FALSE(shown("rarity5SelectTicket"));
}

}  // namespace
}  // namespace mirewell
