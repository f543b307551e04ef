// The skin lottery: its odds, the sure draw, its show, and the skins' pictures.
#include "skins/skin_lottery.h"

#include "display/pictures.h"
#include "game_test.h"
#include "start/folders.h"

namespace mirewell {
namespace {

// The rules are tested by drawing directly with the seeded Random, the show by tapping through the
// screens. level() and drawsWithout() point into the save, so tests can set the state just before
// a draw.
class SkinLottery : public GameTest {
 protected:
  static int& level() { return saved<SkinData>().level(Skin::NewYear); }
  static int& drawsWithout() { return saved<OthersData>().skinGachaLimitCount; }
  static int64_t crystals() { return purse().balance(Currency::RainbowCrystal); }
  void enterWith(int64_t amount) {
    startAndEnter();
    // Earns the difference to what the new game already holds, so the balance is exactly the
    // amount asked for.
    purse().earn(Currency::RainbowCrystal, amount - crystals());
    tap("button_OpenSkinGachaScreen");
  }
  Random random{2};
};

TEST_F(SkinLottery, AYearOffersEverySkin) {
  start();
  EXPECT_EQ(skinOnOffer(startTime()), Skin::NewYear);
  std::set<Skin> offered;
  // Goes through a year in steps of one day; the set keeps each skin once.
  for (Moment day = 0; day < 365; ++day) offered.insert(skinOnOffer(startTime() + day * 86'400 * msPerSecond));
  EXPECT_EQ(offered.size(), skinCount);
}

TEST_F(SkinLottery, PrizesComeByTheirOddsAndTheFortiethIsSure) {
  start();
  level() = 5;
  // 39 draws without the skin make the next one the fortieth, which is sure to bring it.
  drawsWithout() = 39;
  EXPECT_EQ(drawSkinLottery(Skin::NewYear, random).newLevel, 6);
  drawsWithout() = 39;
  const int64_t before = crystals();
  // The skin is already at level 6, so the sure draw pays 300 crystals instead of a level. It
  // still sets the count back to 0.
  EXPECT_EQ(drawSkinLottery(Skin::NewYear, random).newLevel, 0);
  EXPECT_EQ(crystals(), before + 300);
  EXPECT_EQ(drawsWithout(), 0);

  std::map<int64_t, int> drawn;
  for (int i = 0; i < 4000; ++i) {
    // Set back before each draw, so that the sure one never mixes into the odds.
    drawsWithout() = 0;
    ++drawn[drawSkinLottery(Skin::NewYear, random).gift.amount];
  }
  const std::pair<int64_t, int> percents[] = {{300, 3}, {1, 5}, {250, 5}, {2000, 5}, {15, 32}, {100, 50}};
  // Prizes are told apart by their amounts. 4000 draws divided by 40 give percent, and chance may
  // move the result by 1.6 points.
  for (const auto& [amount, percent] : percents) EXPECT_NEAR(drawn[amount] / 40.0, percent, 1.6) << amount;
  EXPECT_EQ(purse().balance(Currency::Rokkahoju), 250 * drawn[250] + 15 * drawn[15]);
}

TEST_F(SkinLottery, TenAreGivenBeforeTheShowAndTheSkinCanStandAtOnce) {
  enterWith(1000);
  // The fifth of the ten is the fortieth draw, so at least one level is certain.
  drawsWithout() = 35;
  tap("Button_Open10TimeConfirmation");
  tap("questionYes");
  advance(0.1);
  // Price and prizes are settled before the show has got as far as its buttons, so leaving the
  // game midway cannot lose them.
  EXPECT_EQ(crystals(), 0);
  EXPECT_GE(level(), 1);
  EXPECT_EQ(logged("お正月シュネー＆ツバキ2023のレベルが0から"), 1u);
  EXPECT_FALSE(shown("skinResultButtons"));
  advance(4);
  tap("skinGetNext");
  advance(3);
  EXPECT_TRUE(shown("slotOpened#10"));

  world().toBackground();
  world().toFront(1);
  tap("Button_ReturnFromSkinResult");
  world().toBackground();
  world().toFront(1);
  tap("Button_Open_Standing_Chara_Setting_Window");
  tap("homeSkin#1");
  EXPECT_EQ(saved<OthersData>().standingCharaName, "お正月シュネー＆ツバキ2023");
}

TEST_F(SkinLottery, NothingIsDrawnWithoutTheWholePrice) {
  enterWith(199);
  tap("Button_OpenOnceConfirmation");
  tap("questionYes");
  advance(2);
  // A count of 1 shows that the draw took place and did not bring the skin, which would have set
  // it back to 0.
  ASSERT_EQ(drawsWithout(), 1);
  // One draw costs 100, so 99 of the 199 are left and the second is refused.
  tap("Button_DrawAgain");
  advance(1);
  EXPECT_EQ(drawsWithout(), 1);
  EXPECT_EQ(crystals(), 99);
  // The layers lie on one another in this order, and each press of the back key closes the
  // uppermost.
  for (const char* left : {"noticeText", "skinResultCanvas", "skinGacha_Parent"}) {
    EXPECT_TRUE(shown(left));
    world().key(World::Key::Back);
  }
  EXPECT_TRUE(shown("HomeCanvas"));
}

TEST_F(SkinLottery, NegativeLevelsAreRepairedAtLoad) {
  SkinData skins;
  fromJson(R"({"easterAiraSkinLv":-2,"quennaSkinLv2024":-1,"noelAndMashiroSkinLv":7})", skins);
  // Negative levels become 0, fields absent from the text stay 0, and the 7 is kept.
  EXPECT_EQ(skins.levels, (std::array{0, 0, 0, 0, 0, 7, 0}));
}

TEST_F(SkinLottery, EveryLevelHasALookOfItsOwn) {
  start();
  const Pictures pictures(gameFolder() + "/art");
  for (const SkinRow& skin : skinTable()) {
    EXPECT_TRUE(pictures.has(skin.face) && pictures.has(skin.boxPicture) && sounds().knows(skin.sound)) << skin.name;
    std::set<std::vector<std::string>> looks;
    for (int at = 1; at <= highestSkinLevel; ++at) {
      std::vector<std::string> look;
      for (const SkinPiece& piece : skin.pieces) {
        // A piece is part of the look from its first level to its last, both included.
        if (piece.from <= at && at <= piece.to) look.push_back(piece.picture);
      }
      EXPECT_GE(look.size(), 2u) << skin.name << at;
      // Two levels with the same pictures fall together in the set, and the count below then
      // misses 6.
      looks.insert(look);
    }
    EXPECT_EQ(looks.size(), 6u) << skin.name;
  }
}

}  // namespace
}  // namespace mirewell
