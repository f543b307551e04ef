// The rules of both wells: what things cost, and that no stone is ever lost or made.
#include "mirewell/mirewell_test.h"
#include "records/artifact_data.h"

namespace mirewell {
namespace {

using WellRules = MirewellTest;
// More stones than a test here spends on upgrades, so a refusal has another cause than a lack of
// stones.
constexpr int64_t plenty = 2'000'000'000;

// The price of a draw and the fee for restoring both depend on how many items of that well are
// owned. The fee stops at 500 crystals: it is the same at 22 and at 33 artifacts.
TEST_F(WellRules, PricesRiseWithWhatIsOwned) {
  struct Case {
    const Well& well;
    int owned;
    int64_t draw, crystals;
  };
  const Well &front = artifactWell(), &rear = equipmentWell();
  // The counts of each well must rise from case to case, because drawUpTo can add items but not
  // remove them.
  const Case cases[] = {{front, 0, 20, 33},           {front, 1, 73, 33},         {front, 2, 151, 47},
                        {front, 5, 687, 105},         {front, 10, 5348, 274},     {front, 22, 576'815, 500},
                        {front, 33, 41'477'992, 500}, {rear, 1, 80'000, 20},      {rear, 2, 150'000, 28},
                        {rear, 10, 710'000, 166},     {rear, 15, 1'070'000, 374}, {rear, 59, 5'290'000, 500}};
  for (const auto& [well, owned, draw, crystals] : cases) {
    drawUpTo(well, owned);
    EXPECT_EQ(well.drawPrice(), draw) << owned;
    EXPECT_EQ(well.restorationFee(), (Amount{Currency::RainbowCrystal, crystals})) << owned;
  }
}

// Prices are summed over every level for one item of each rank. A higher rank doesn't always cost
// more: in the front well the third sum is the largest.
TEST_F(WellRules, AllLevelsOfAnItemCostWhatItsRankSays) {
  const std::pair<const Well&, std::array<int64_t, 4>> cases[] = {
      {artifactWell(), {9'822'212, 6'601'977, 27'756'121, 15'578'843}},
      {equipmentWell(), {16'210'000, 12'565'000, 7'800'000, 4'058'000}}};
  for (const auto& [well, sums] : cases) {
    const std::vector<WellItem> items = well.items();
    for (size_t rank = 0; rank < sums.size(); ++rank) {
      // A copy, so its level can be raised by hand to ask for each price without owning the item
      // or spending stones.
      WellItem item = *lookUp(items, &WellItem::rank, wellRanks[rank]);
      int64_t sum = 0;
      // upgradePrice has no value once the highest level is reached, which ends the loop.
      for (item.level = 1; well.upgradePrice(item); ++item.level) sum += *well.upgradePrice(item);
      EXPECT_EQ(sum, sums[rank]) << item.name;
    }
  }
}

TEST_F(WellRules, NothingIsTakenWhenNothingCanBeGiven) {
  for (const Well* well : {&artifactWell(), &equipmentWell()}) {
    // One stone short of the price. The same amount has to be there after the refused draw.
    own(Currency::Stone, *well->drawPrice() - 1);
    EXPECT_FALSE(finish(well->draw(world().random)));
    EXPECT_EQ(stones(), *well->drawPrice() - 1);

    own(Currency::Stone, plenty);
    const int first = well->items().front().number;
    EXPECT_FALSE(finish(well->upgrade(first)));  // not owned
    EXPECT_FALSE(finish(well->restore(first)));
    // Each draw is paid with stones added for it, so emptying the well leaves the player with what
    // they had before. The next check relies on that.
    drawUpTo(*well, static_cast<int>(well->items().size()));
    // The well is empty now, so even a rich player gets nothing and pays nothing.
    EXPECT_FALSE(finish(well->draw(world().random)));
    EXPECT_EQ(stones(), plenty);

    while (finish(well->upgrade(first))) continue;
    const WellItem raised = *well->ownedItem(first);
    EXPECT_EQ(raised.level, raised.highestLevel);
    EXPECT_EQ(raised.nextValue, "");
    // What the item says was invested in it has to match the stones that are really gone.
    EXPECT_EQ(stones(), plenty - raised.invested);
  }
}

TEST_F(WellRules, EffectsAreWrittenWithTheirOwnDecimals) {
  drawUpTo(artifactWell(), 34);
  drawUpTo(equipmentWell(), 60);
  own(Currency::Stone, plenty);
  // After one upgrade the item stands at level 2, and the last text is its value at level 3. Whole
  // steps are written without decimals, as in 4% and 6%, while others keep theirs even when it is
  // zero, as in 1.0% and 1.5%.
  const std::tuple<const Well&, int, const char*, const char*> cases[] = {
      {artifactWell(), 24, "物理キャラのクリティカル率+1.0%", "1.5%"},
      {artifactWell(), 19, "前衛キャラの攻撃力+4%", "6%"},
      {artifactWell(), 6, "ボスの落とす虹結晶+2個", "3個"},
      {equipmentWell(), 105, "被ダメ減 1.6%", "2.4%"},
      {equipmentWell(), 101, "最大HP増加 24%", "36%"}};
  for (const auto& [well, number, effect, next] : cases) {
    finish(well.upgrade(number));
    EXPECT_EQ(well.ownedItem(number)->effect, effect);
    EXPECT_EQ(well.ownedItem(number)->nextValue, next);
  }
}

TEST_F(WellRules, AnEmptyRankLeavesItsChanceToTheOthers) {
  drawUpTo(artifactWell(), 34);
  // Two restorations at the full fee of 500.
  own(Currency::RainbowCrystal, 1000);
  for (const int number : {9, 40}) finish(artifactWell().restore(number));  // an A and a C
  const auto [s, a, b, c] = artifactWell().chances();
  // One A and one C are left in the well. The chances of the empty ranks go to the other two,
  // which keep their ratio of one to two and together make up 100 %.
  EXPECT_EQ(s + b, 0);
  EXPECT_NEAR(a, 33.33, 0.01);
  EXPECT_NEAR(c, 66.67, 0.01);
}

// Draws, upgrades and restorations in random order, then a restart, then everything goes back. Any
// stone lost or made on the way would show in the final balance.
TEST_F(WellRules, StonesAreConserved) {
  constexpr int64_t atFirst = 60'000'000;
  own(Currency::RainbowCrystal, 1'000'000);
  own(Currency::DragonSand, 1000);
  for (const Well* well : {&artifactWell(), &equipmentWell()}) {
    own(Currency::Stone, atFirst);
    for (int step = 0; step < 400; ++step) {
      const std::vector<WellItem> owned = well->owned();
      // With nothing owned there is nothing to upgrade or restore, so the step has to be a draw.
      // Otherwise two steps in ten draw, seven upgrade and one restores.
      const int what = owned.empty() ? 0 : chance(10);
      const int number = owned.empty() ? 0 : owned[static_cast<size_t>(chance(owned.size()))].number;
      // Changes at random between paying with dragon sand and with crystals. The way of paying
      // must not affect the stones given back.
      saved<OthersData>().is_ConsumeDS = chance(2) == 0;
      what < 2 ? void(finish(well->draw(world().random)))
               : void(finish(what < 9 ? well->upgrade(number) : well->restore(number)));
    }
    // Makes sure that the random steps left something behind to restore after the restart.
    ASSERT_GT(well->ownedCount(), 10);
    close();
    startAndEnter();
    for (const WellItem& item : well->owned()) EXPECT_TRUE(finish(well->restore(item.number)));
    // Every draw and every upgrade is refunded, whatever the order of restoring, because the price
    // of a draw depends on the count alone.
    EXPECT_EQ(stones(), atFirst);
  }
  // A restored artifact keeps its record: the list has its full length, and just the effect is
  // gone.
  EXPECT_EQ(saved<ArtifactData>().ArtifactDatas_S.size(), 7u);
  EXPECT_EQ(saved<ArtifactData>().GetArtifactData(19)->current_Buff_Float, 0);
}

// One way of paying for a restoration: the crystals of each origin, a failure to provoke, and
// whether the restoration should succeed.
struct RestorationPayment {
  const char* name;
  int bought, earned;
  std::optional<Trouble> trouble;
  bool restored;
};
// Lets the test framework name the case in its messages instead of printing raw bytes.
void PrintTo(const RestorationPayment& payment, std::ostream* out) { *out << payment.name; }
class WellPayments : public MirewellTest, public testing::WithParamInterface<RestorationPayment> {};

TEST_P(WellPayments, RestoreOnceOrNotAtAll) {
  const auto& [name, bought, earned, trouble, restored] = GetParam();
  // Bought crystals sit in the wallet of the store and are loaded by openWallets, while earned
  // ones are set through own(). The payment may need both.
  store().fillWallet("RainbowCrystal", shop().gs2AccountUserID, 0, {bought, 0});
  finish(purse().openWallets(true));
  own(Currency::RainbowCrystal, earned);
  // Five artifacts make the fee 105 crystals. Their stones are spent to the last one, so any stone
  // seen later comes from the restoration.
  drawUpTo(artifactWell(), 5);
  if (trouble) store().failNext("withdraw", *trouble);

  const int number = artifactWell().owned().front().number;
  // Kept without being finished, so that the second call meets it while it is still under way.
  Task<bool> first = artifactWell().restore(number);
  if (restored) EXPECT_FALSE(finish(artifactWell().restore(number)));  // a second tap, while the first one is paid
  EXPECT_EQ(finish(std::move(first)), restored);
  // The refund is the price of the fifth draw. On failure the stones, the crystals, the artifact
  // and the task of the book all stay as they were.
  EXPECT_EQ(stones(), restored ? 436 : 0);
  EXPECT_EQ(purse().balance(Currency::RainbowCrystal), bought + earned - (restored ? 105 : 0));
  EXPECT_EQ(artifactWell().ownedItem(number).has_value(), !restored);
  EXPECT_EQ(saved<OthersData>().mission(BookMission::RestorationArtifact).cleared, restored);
}

// "mixed" needs crystals of both origins, and "short" has 30 + 74 = 104, one less than the fee.
// "refused" and "offline" have enough, but the withdrawal itself fails.
INSTANTIATE_TEST_SUITE_P(All, WellPayments,
                         testing::Values(RestorationPayment{"bought", 500, 0, {}, true},
                                         RestorationPayment{"mixed", 30, 300, {}, true},
                                         RestorationPayment{"earned", 0, 300, {}, true},
                                         RestorationPayment{"short", 30, 74, {}, false},
                                         RestorationPayment{"refused", 500, 0, Trouble::Short, false},
                                         RestorationPayment{"offline", 500, 0, Trouble::Offline, false}));

}  // namespace
}  // namespace mirewell
