// The rules of frames, equipment, gems and the forge.
#include <set>

#include "characters/battle_status.h"
#include "display/pictures.h"
#include "mirewell/forge.h"
#include "mirewell/mirewell_test.h"
#include "mirewell/outfit.h"
#include "mirewell/screens/item_tile.h"
#include "start/folders.h"

namespace mirewell {
namespace {

using GearRules = MirewellTest;
// The kind of a gem as an index: it is the first member of a Gem, and takeOffGem takes it alone.
constexpr size_t attack = 0, defence = 1, hp = 2;

// In these cases the Rokkahoju price is 50 × rarity × (open frames + 1): rarity 3 with two open
// frames costs 50 × 3 × 3 = 450. The gold prices are checked as plain numbers.
TEST_F(GearRules, FramesCostMoreWithRarityAndWithEachOpenOne) {
  const std::tuple<int, size_t, int64_t, int64_t> cases[] = {{1, 0, 50, 1'000'000},   {1, 4, 250, 10'330'000},
                                                             {2, 1, 200, 5'890'000},  {3, 2, 450, 14'880'000},
                                                             {4, 3, 800, 36'400'000}, {5, 4, 1250, 78'590'000}};
  for (const auto& [rarity, open, rokkahoju, gold] : cases) {
    CharacterModel someone;
    someone.rarity = rarity;
    // Filled from the back, so the price has to come from how many frames are open and not from
    // the first ones being open.
    std::fill_n(someone.equipmentFrameUnlocked.rbegin(), open, true);
    EXPECT_EQ(outfitFramePrice(someone),
              (std::vector<Amount>{{Currency::Rokkahoju, rokkahoju}, {Currency::Gold, gold}}));
  }
}

// The wallet gets 9,000,000 gold that doesn't count as earned, while own() sets the earned part
// alone. With 999,999 earned the player has nearly ten million in total, yet a price of 1,000,000
// is refused.
TEST_F(GearRules, AFrameTakesItsWholePriceFromWhatWasEarnedOrNothing) {
  store().fillWallet(currencyRow(Currency::Gold).wallet, shop().gs2AccountUserID, 0, {9'000'000, 0});
  finish(purse().openWallets(true));
  CharacterModel& someone = character(0);
  someone.rarity = 1;
  own(Currency::Rokkahoju, 500);
  own(Currency::Gold, 999'999);
  EXPECT_FALSE(finish(unlockOutfitFrame(someone, 2)));
  // The Rokkahoju would have been enough, so this shows that one missing currency keeps the other
  // from being taken too.
  EXPECT_EQ(purse().balance(Currency::Rokkahoju), 500);

  own(Currency::Gold, 5'000'000);
  EXPECT_TRUE(finish(unlockOutfitFrame(someone, 2)));
  // The frame is open by now, and asking again must not charge a second time.
  EXPECT_FALSE(finish(unlockOutfitFrame(someone, 2)));
  // Rarity 6 lies beyond the prices checked above. The balances below show that neither refusal
  // took anything: 500 - 50 Rokkahoju, and 5,000,000 earned + 9,000,000 - 1,000,000 gold.
  someone.rarity = 6;
  EXPECT_FALSE(finish(unlockOutfitFrame(someone, 3)));
  EXPECT_EQ(purse().balance(Currency::Rokkahoju), 450);
  EXPECT_EQ(purse().balance(Currency::Gold), 13'000'000);
}

TEST_F(GearRules, OnePieceHasOneWearerAndOneFrameOnePiece) {
  character(0).equipmentFrameUnlocked.fill(true);
  EXPECT_FALSE(wearPiece(character(0), 102));  // not owned
  // Sixty is the whole rear well, so from here on every piece of the table is owned and ownership
  // can't be the reason for a refusal.
  drawUpTo(equipmentWell(), 60);
  EXPECT_FALSE(wearPiece(character(1), 102));  // no frame
  character(1).equipmentFrameUnlocked.fill(true);

  // Random moves between two wearers make pieces change hands and push others out of their frames.
  // With every piece owned and every frame of both open, each call has to succeed.
  for (int step = 0; step < 300; ++step) {
    const int piece = equipmentTable()[static_cast<size_t>(chance(equipmentTable().size()))].number;
    const CharacterModel& wearer = character(static_cast<size_t>(chance(2)));
    ASSERT_TRUE(wearPiece(wearer, piece));
    ASSERT_EQ(saved<EquipmentData>().GetEquipmentData(piece)->equippedCharaName, wearer.characterName);
    // A pair of wearer and type may turn up once. A second piece of the same type on one character
    // makes emplace return false.
    std::set<std::pair<std::string, std::string>> taken;
    for (const EquipmentDataModel& worn : saved<EquipmentData>().equipmentDatas) {
      // An empty name means that nobody wears the piece. Without this line two unworn pieces of
      // one type would look like a clash.
      if (worn.equippedCharaName.empty()) continue;
      ASSERT_TRUE(taken.emplace(worn.equippedCharaName, worn.equipmentType).second);
    }
  }
}

TEST_F(GearRules, WhatIsWornHeadsTheWardrobeUntilItIsRestored) {
  drawUpTo(equipmentWell(), 60);
  character(0).equipmentFrameUnlocked.fill(true);
  // Put on in the opposite order to the one expected below, so the wardrobe can't simply list the
  // pieces as they were put on.
  for (const int piece : {411, 105}) wearPiece(character(0), piece);
  const auto firstThree = [](const std::vector<int>& all) { return std::vector(all.begin(), all.begin() + 3); };
  EXPECT_EQ(firstThree(wardrobe(character(0), {})), (std::vector{105, 411, 100}));
  // With a frame given, the wardrobe is narrowed to the pieces of that type. Piece 105 disappears
  // although it is worn, and 411 still comes before the unworn 101 and 106.
  EXPECT_EQ(firstThree(wardrobe(character(0), 1)), (std::vector{411, 101, 106}));

  own(Currency::RainbowCrystal, 500);
  // Restoring gives the piece back to the well, so it also has to leave the frame of its wearer.
  finish(equipmentWell().restore(411));
  EXPECT_EQ(pieceWorn(character(0), 1), nullptr);
}

TEST_F(GearRules, AFullyEquippedCharacterAddsEverythingUp) {
  drawUpTo(artifactWell(), 34);
  drawUpTo(equipmentWell(), 60);
  CharacterModel& yuina = *saved<CharacterData>().GetCharacterDataWithName("ユイナ");
  // The expected sums have no term for her own sub-skill, so its value is taken out first.
  yuina.subSkill_Current1stValue = 0;
  // The same base for each stat lets the sums below differ by their bonuses alone.
  for (Stat& stat : yuina.stats) stat.value = 1010;
  yuina.equipmentFrameUnlocked.fill(true);
  for (const int piece : {100, 101, 102, 203, 204}) ASSERT_TRUE(wearPiece(yuina, piece));
  own(Currency::Stone, 50'000);
  finish(equipmentWell().upgrade(102));
  for (const Gem gem : {Gem{attack, GemRank::S}, Gem{defence, GemRank::C}, Gem{hp, GemRank::B}}) {
    // A Gem is a small key of kind and rank. owned() returns a reference to the count of the
    // player, which is why a const Gem can be used to change it.
    gem.owned() = 1;
    wearGem(yuina, gem);
  }
  // Two artifacts of 2 % for each stat, then the pieces, then the gem.
  const StatValues status = battleStatus(yuina);
  // The bonuses are added up before they multiply the base, and the fraction is dropped: 1010 ×
  // 1.76 = 1777.6 becomes 1777.
  EXPECT_EQ(status.maxHp, 1777);    // 1010 × (1 + 0.04 + 0.12 + 0.6)
  EXPECT_EQ(status.attack, 2908);   // 1010 × (1 + 0.04 + 0.24 + 0.1 + 1.5)
  EXPECT_EQ(status.defence, 1454);  // 1010 × (1 + 0.04 + 0.1 + 0.3)
  // The critical ratio grows by plain addition and not by a share of the base, and it keeps its
  // fraction, hence the tolerance.
  EXPECT_NEAR(status.criticalRatio, 1010 + 1 + 0.7, 0.001);
}

// Two gems of one kind and rank are shared among three characters. A GemSwap lets the player try
// out who goes without, and each choice replaces the one before.
TEST_F(GearRules, ASwapLeavesOneCharacterAtATimeWithoutTheGem) {
  const Gem gem{hp, GemRank::A};
  gem.owned() = 2;
  CharacterModel &p = character(0), &q = character(1), &receiver = character(2);
  ASSERT_TRUE(wearGem(p, gem) && wearGem(q, gem));
  // Both gems are worn and none is spare, so the receiver can't simply put one on. This is the
  // state a swap starts from.
  ASSERT_FALSE(wearGem(receiver, gem));
  const Gem old{hp, GemRank::D};
  old.owned() = 1;
  // The receiver wears another gem of the same kind, which the swap has to push out and must be
  // able to give back.
  ASSERT_TRUE(wearGem(receiver, old));
  GemSwap swap(gem, receiver);
  // The order covers a change of mind from p to q, the same giver twice, the receiver giving up
  // its own claim, and a new start from p after that. Whoever is the giver, the other two wear the
  // gem.
  for (CharacterModel* giver : {&p, &q, &q, &receiver, &p}) {
    swap.takeFrom(*giver);
    for (const CharacterModel* one : {&p, &q, &receiver}) EXPECT_EQ(gem.wornBy(*one), one != giver);
    EXPECT_EQ(old.wornBy(receiver), giver == &receiver) << "thinking again gives back what they wore";
    // The list of possible givers must not shrink when somebody has given, or the player couldn't
    // choose again.
    EXPECT_EQ(swap.candidates().size(), 3u);
  }
}

TEST_F(GearRules, WornGemsNeverExceedOwnedOnes) {
  // With both currencies in plenty, a fusion depends on the number of spare gems alone.
  for (const Currency currency : {Currency::EvilDragonScale, Currency::Gold}) own(currency, 2'000'000'000);
  const Gem low{attack, GemRank::D}, high{attack, GemRank::C};
  const auto anybody = [&]() -> CharacterModel& { return character(static_cast<size_t>(chance(12))); };
  for (int step = 0; step < 600; ++step) {
    const Gem gem = chance(2) == 0 ? low : high;
    // Steps 0, 10, 20 and so on to 590 add one gem each, 60 in total. The sum at the end relies on
    // this.
    if (step % 10 == 0) ++low.owned();
    if (chance(4) == 0) takeOffGem(anybody(), attack);
    if (chance(4) == 0) finish(fuseGem(high));
    if (CharacterModel& wearer = anybody(); !wearGem(wearer, gem)) {
      // The swap lives for this step alone and ends after zero to seven choices. The givers are
      // picked from twelve characters, so some of them may not wear the gem at all.
      GemSwap swap(gem, wearer);
      for (int taps = chance(8); taps > 0; --taps) swap.takeFrom(anybody());
    }
    // spare() is what is owned less what is worn. Below zero, more gems would be worn than exist.
    ASSERT_GE(std::min(low.spare(), high.spare()), 0);
  }
  // Without at least one fusion the sum below would hold trivially.
  EXPECT_GT(high.owned(), 0);
  // Each fusion turns gemsPerFusion low gems into one high gem. With ten per fusion, four fusions
  // leave 20 low ones, and 20 + 10 × 4 = 60.
  EXPECT_EQ(low.owned() + gemsPerFusion * high.owned(), 60);
}

TEST_F(GearRules, FusingTakesTenSpareGemsAndBothPricesOrNothing) {
  const Gem target{defence, GemRank::S};
  target.lower().owned() = 10;
  own(Currency::Gold, 250'000'000);
  // One Rokkahoju short, while the gems and the gold are exactly enough.
  own(Currency::Rokkahoju, 999);
  EXPECT_FALSE(finish(fuseGem(target)));
  own(Currency::Rokkahoju, 1000);
  // A worn gem isn't spare: of ten owned ones nine are left for fusing, so the fusion is refused
  // although the whole price is there.
  wearGem(character(0), target.lower());
  EXPECT_FALSE(finish(fuseGem(target)));
  takeOffGem(character(0), defence);
  EXPECT_TRUE(finish(fuseGem(target)));
  EXPECT_EQ(target.owned(), 1);
  // A sum of zero for three remainders that can't go negative means that ten gems and both prices
  // were taken to the last one.
  EXPECT_EQ(target.lower().owned() + purse().balance(Currency::Gold) + purse().balance(Currency::Rokkahoju), 0);
}

TEST_F(GearRules, TheForgeDrawsAtItsOldLevelAndDropsTheSurplus) {
  OthersData& others = saved<OthersData>();
  // A forge costs 100 stones. These pay for 300 forges and leave 99, one too few for another.
  own(Currency::BlueSpriteStone, 30'099);
  others.gemForgeCountInCurrentLevel = 25;
  EXPECT_EQ(finish(forgeGems(hp, 300, world().random)).size(), 300u);
  EXPECT_EQ((Gem{hp, GemRank::D}.owned() + Gem{hp, GemRank::C}.owned()), 300);
  // About one gem in five is a C at the level the forge had before this call: 300 × 0.2 = 60. The
  // margin of 25 is more than three standard deviations wide.
  EXPECT_NEAR((Gem{hp, GemRank::C}.owned()), 60, 25);
  EXPECT_EQ(forgeLevel(), 2);
  // The whole batch raises the forge by one level. 25 + 300 forges go far beyond what that level
  // asked for, yet the new one starts from nothing and wants its full 90.
  EXPECT_EQ(forgesToNextLevel(), 90);

  EXPECT_TRUE(finish(forgeGems(hp, 1, world().random)).empty());
  // A refused forge isn't counted either.
  EXPECT_EQ(others.totalForgeCount, 300);

  // Level 7 is the last. Another forge still works there but leads nowhere, so there is no number
  // of forges left to show.
  others.gemForgeLevel = 7;
  own(Currency::BlueSpriteStone, 100);
  finish(forgeGems(hp, 1, world().random));
  EXPECT_EQ(forgeLevel(), 7);
  EXPECT_EQ(forgesToNextLevel(), std::nullopt);
}

TEST_F(GearRules, EverythingHasItsPicture) {
  Pictures pictures(gameFolder() + "/art");
  std::vector<std::string> names;
  for (const Well* well : {&artifactWell(), &equipmentWell()}) {
    for (const WellItem& item : well->items()) names.push_back(item.picture);
  }
  for (const OutfitFrame& frame : outfitFrames) names.push_back(frame.picture);
  for (const size_t kind : {attack, defence, hp}) {
    for (const GemRank rank : gemRanksBestFirst) names.push_back(gemPicture({kind, rank}));
  }
  // The names are gathered first and drawn in one place, with the name as the message, so a
  // failure tells which picture is lacking.
  for (const std::string& name : names) EXPECT_TRUE(pictures.draw(name, 16, 16)) << name;
}

}  // namespace
}  // namespace mirewell
