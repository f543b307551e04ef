// The lotteries of characters: their rolls, their payment, and the way through show and result.
#include <cmath>
#include <map>

#include "economy/purse.h"
#include "game_test.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/main_mission_data.h"
#include "summon/lottery.h"

namespace mirewell {
namespace {

class Summoning : public GameTest {
 protected:
  void SetUp() override { startAndEnter(); }
  CurrencyExpData& money() { return saved<CurrencyExpData>(); }
  // Gives the stored counter itself, so a test can put the pity wherever it needs it.
  int& misses() { return saved<OthersData>().r5LimitCount; }

  // Draws without any screen. The task has to be finished when summon() returns, since its result
  // is fetched by await_resume() with nobody waiting for it; a summon that paused on the way would
  // fail here.
  std::vector<Summoned> draw(const char* offer, int count) {
    auto task = summon(summonOffer(offer), count, world().random);
    EXPECT_TRUE(task.done());
    return task.await_resume();
  }
  // The pauses let the question open and the answer take effect. A button out of reach makes tap()
  // throw NotPossible, which callers use to show that a purchase can't be confirmed.
  void confirm(const char* button) {
    tap(button);
    advance(0.3);
    tap("questionYes");
    advance(0.1);
  }
  // Counts over all that was played so far, so a later check has to compare with an earlier count.
  size_t heard(const char* sound) { return static_cast<size_t>(std::ranges::count(sounds().played, sound)); }
};

TEST_F(Summoning, RollAndCounterDecideTheRarity) {
  const struct {
    int misses, roll, rarity;
  } cases[] = {{0, 2, 5},   {0, 3, 4},   {0, 12, 4},  {0, 13, 3},  {0, 50, 3},   {0, 51, 2},
               {0, 100, 2}, {29, 3, 4},  {30, 3, 5},  {30, 4, 4},  {38, 12, 4},  {39, 12, 5},
               {39, 13, 3}, {48, 21, 5}, {48, 22, 3}, {48, 51, 2}, {49, 100, 5}, {60, 100, 5}};
  for (const auto& [misses, roll, rarity] : cases) {
    EXPECT_EQ(rarityOfRoll(summonOffer("RCSummon"), misses, roll), rarity) << misses << " " << roll;
  }
  // Gold has limits of its own (2, 50 and 450) and ignores the counter: at 49 misses a roll of 1
  // still gives rarity 4.
  for (const auto& [roll, rarity] : std::map<int, int>{{1, 4}, {2, 4}, {3, 3}, {50, 3}, {51, 2}, {450, 2}, {451, 1}}) {
    EXPECT_EQ(rarityOfRoll(summonOffer("GoldSummon"), 49, roll), rarity) << roll;
  }
  // A counter beyond the limit must still announce one draw, not a negative number.
  misses() = 60;
  EXPECT_EQ(drawsUntilCertain(), 1);
}

TEST_F(Summoning, PityStrikesInsideATenDrawAndCountsOnFromThere) {
  for (int round = 0; round < 20; ++round) {
    misses() = 45;
    money().free_RainbowCrystal = 1000;
    const auto batch = draw("PickUpSummon", 10);
    const auto isBest = [](const Summoned& drawn) { return drawn.character->rarity == 5; };
    // After 45 misses the draws see counters of 45, 46, 47, 48 and 49, and the last of these is
    // certain. So the first rarity 5 stands at index 4 or earlier.
    EXPECT_LT(std::ranges::find_if(batch, isBest) - batch.begin(), 5);
    // The counter must equal the number of draws after the last rarity 5. If that one is at index
    // 4 of ten, five draws follow and the counter is 5.
    EXPECT_EQ(misses(), std::find_if(batch.rbegin(), batch.rend(), isBest) - batch.rbegin());
  }
  EXPECT_EQ(logged("さんがピックアップ召喚を10回引きました。消費後の虹結晶の所持数は無償:0個、有償:0個の合計0個です。"),
            20u);
  EXPECT_GE(logged("を入手しました！"), 20u);
}

TEST_F(Summoning, ManyDrawsMatchTheShownRates) {
  // The counter is set back to 0 before each batch, so it reaches 24 at most before the last draw,
  // below the 30 misses where the odds start to rise. The bare rates are measured this way.
  constexpr int draws = 100'000, batch = 25;  // too few for any pity
  for (const char* key : {"PickUpSummon", "GoldSummon"}) {
    // At 100,000 gold for ten, the 100,000 draws come to exactly this billion.
    money().freeGold = money().free_RainbowCrystal = 1'000'000'000;
    std::map<const CharacterRow*, int> seen;
    for (int i = 0; i < draws; i += batch) {
      misses() = 0;
      for (const Summoned& drawn : draw(key, batch)) ++seen[drawn.character];
    }
    for (const CharacterRow& character : characterTable()) {
      const double expected = draws * summonChance(summonOffer(key), character);
      // Four times the square root is about four standard deviations of such a count: 1.1% means
      // 1100 expected and about 133 allowed either way. For a chance of 0 the allowance is 0 too,
      // so a single draw of that character fails.
      EXPECT_NEAR(seen[&character], expected, 4 * std::sqrt(expected)) << key << " " << character.name;
    }
  }
  EXPECT_DOUBLE_EQ(summonChance(summonOffer("PickUpSummon"), *characterRow("ツバキ")), 0.011);
  // After all those draws these seven must still be missing, as neither lottery may hand them out.
  for (const char* name : {"アイラ", "メア", "セリーネ", "エルゼ", "ニーナ", "スー", "オリエル"}) {
    EXPECT_FALSE(saved<CharacterData>().GetCharacterDataWithName(name)->is_Character_Get) << name;
  }
}

TEST_F(Summoning, ThisAndEveryOtherLotteryTellsItsRates) {
  const struct {
    std::vector<const char*> way;
    const char *list, *begins;
  } cases[] = {
      {{"summonButton", "OpenOfferRatioWindow"}, "offerRatios", "★★★★★ 2% ツバキ 1.1% シュネー 0.1%"},
      {{"artifactButton", "offerRatioButton"}, "wellRates", "Sランク 残り 7 10% Aランク 残り 7 20%"},
      {{"partyButton", "Button_OpenEquipmentScreen", "gemTab", "button_OpenOfferRatioScreen"},
       "forgeRates",
       "Lv.1 － － － 20% 80% Lv.2 － － 3%"},
      {{"homeButton", "button_OpenSkinGachaScreen", "button_OpenOfferRatioScreen"},
       "skinOdds",
       "スキン 3% スキル保護石×1 5%"},
  };
  // Each case taps its way to the list, compares only how the text begins, and goes back so that
  // the next way can start. The equipment screen stays open under its list and needs a second
  // Back.
  for (const auto& [way, list, begins] : cases) {
    for (const char* button : way) {
      tap(button);
      advance(0.5);
    }
    EXPECT_TRUE(text(list).starts_with(begins)) << text(list);
    world().key(World::Key::Back);
    EXPECT_FALSE(shown(list));
    if (shown("equipment_Parent")) world().key(World::Key::Back);
  }
}

TEST_F(Summoning, TheFirstCopyJoinsAndFurtherOnesBecomeHearts) {
  // One coin short of eleven payments of 100,000: ten batches go through, and the eleventh returns
  // nothing and leaves 99,999.
  money().freeGold = 1'099'999;
  misses() = 7;
  const auto companions =
      std::ranges::count_if(saved<CharacterData>().CharacterDatas, &CharacterModel::is_Character_Get);
  std::map<int, int> joined;
  int64_t hearts = 0;
  for (int i = 0; i < 11; ++i) {
    for (const Summoned& drawn : draw("GoldSummon", 10)) {
      // A character may count as new once over all batches, also when two copies fall into the
      // same ten.
      if (drawn.isNew) EXPECT_EQ(++joined[drawn.character->number], 1);
      // Hearts by rarity from 1 to 4. Rarity 5 has no entry, which holds only as long as gold
      // can't roll it.
      hearts += drawn.isNew ? 0 : std::array{10, 20, 150, 3000}[static_cast<size_t>(drawn.character->rarity - 1)];
    }
  }
  EXPECT_EQ(money().freeGold, 99'999) << "the eleventh could not be paid";
  EXPECT_EQ(saved<MainMissionData>().gold_Gacha_Count_Mission, 100);
  EXPECT_EQ(std::ranges::count_if(saved<CharacterData>().CharacterDatas, &CharacterModel::is_Character_Get),
            companions + std::ssize(joined));
  EXPECT_EQ(money().totalHeart, hearts);
  // Gold draws neither raise nor reset the counter that belongs to the crystals.
  EXPECT_EQ(misses(), 7);
  EXPECT_EQ(logged("[Summon]"), 0u);
}

TEST_F(Summoning, ARefusedWithdrawalDrawsNothingAndLeavesTheScreenUsable) {
  money().paid_RainbowCrystal = 100;  // the back end knows nothing of them
  tap("summonButton");
  confirm("button_Run_OnceSummon");
  advance(3);
  EXPECT_FALSE(shown("summonResultCanvas"));
  // A counter still at 0 shows that the refusal came before any roll. The same button must then
  // lead to the doors as soon as free crystals can pay.
  EXPECT_EQ(misses(), 0);
  world().key(World::Key::Back);
  money().free_RainbowCrystal = 100;
  confirm("button_Run_OnceSummon");
  EXPECT_TRUE(shown("summonDoor"));
}

TEST_F(Summoning, ArrowsGoRoundAndAShortPurseCannotConfirm) {
  money().free_RainbowCrystal = 100;
  tap("summonButton");
  EXPECT_EQ(text("introName"), "ツバキ");
  // Another character is chosen first, so the loop also shows that changing the lottery goes back
  // to its first one.
  tap("listedCharacter#2");
  EXPECT_EQ(text("introStars") + text("introName"), "★★★★メルル");
  // Three steps to the right end where the screen began, at the pick-up lottery, which proves that
  // the arrows go round. The pity counter is hidden for the normal one alone.
  for (const auto& [title, first, last] : {std::array{"ノーマル召喚", "カヌレ", "メルル"},
                                           {"上級召喚", "セスラ", "シトリー"},
                                           {"ピックアップ召喚", "ツバキ", "シトリー"}}) {
    tap("Button_RightArrow");
    EXPECT_EQ(text("summonTitle"), title);
    EXPECT_EQ(text("introName"), first);
    EXPECT_EQ(introducedBy(*lookUp(summonOffers(), &SummonOffer::title, title)).back()->name, last);
    EXPECT_EQ(shown("r5Counter_Image"), text("summonTitle") != "ノーマル召喚");
  }
  // The 100 crystals pay for one draw, not for ten, so a tap inside confirm() must fail.
  EXPECT_THROW(confirm("button_Run_10TimeSummon"), NotPossible);
}

TEST_F(Summoning, TheShowBuildsUpToTheBestAndTheDrawIsSavedBeforeIt) {
  money().free_RainbowCrystal = 2000;
  // At 49 misses the first draw is sure to be rarity 5, so the show has a best one to end on.
  misses() = 49;
  tap("summonButton");
  confirm("button_Run_10TimeSummon");
  EXPECT_EQ(heard("SE_Door"), 0u) << "a rarity 5 has doors of its own";
  std::string last;
  advance(3);
  // Six quick presses on the open screen within 0.6 seconds must not bring up the next circle; the
  // sound has still been heard just once.
  for (int impatient = 0; impatient < 6; ++impatient) {
    world().press({500, 900});
    world().release({500, 900});
    advance(0.1);
  }
  EXPECT_EQ(heard("SE_CircleAndKirakira"), 1u) << "nobody is tapped away before the name stands";
  for (; shown("summonCircle"); advance(0.9)) {
    // The stars are text, so a longer string means a higher rarity. It may stay equal or grow from
    // one character to the next, but not shrink.
    EXPECT_GE(text("circleStars").size(), last.size());
    last = text("circleStars");
    tap("NextSummoned");
  }
  EXPECT_EQ(last, "★★★★★");
  advance(1.5);
  EXPECT_EQ(text("resultCounter_TMP"), std::to_string(50 - misses()));
  EXPECT_FALSE(shown("button_AutoSummonCheck"));

  const size_t circles = heard("SE_CircleAndKirakira");
  misses() = 49;
  tap("button_OneMoreSummon");
  advance(0.2);
  // The copy is taken while the show is still running. What loads after the restart must equal it,
  // with both payments of 1000 gone, so the draw was stored before its show was over.
  const std::string characters = toJson(saved<CharacterData>());
  tap("SkipSummonShow");
  advance(0.1);
  EXPECT_TRUE(shown("summonResultCanvas"));
  EXPECT_EQ(heard("SE_CircleAndKirakira"), circles);
  start();
  EXPECT_EQ(money().free_RainbowCrystal, 0);
  EXPECT_EQ(toJson(saved<CharacterData>()), characters);
}

TEST_F(Summoning, AResultThatIsLeftAtOnceDoesNotSwallowTheNextDraw) {
  money().free_RainbowCrystal = 2000;
  tap("summonButton");
  confirm("button_Run_10TimeSummon");
  tap("SkipSummonShow");
  advance(0.1);
  tap("Button_ReturnToTopScreen");
  confirm("button_Run_10TimeSummon");
  // Two draws of 1000 empty the purse. If leaving the result early had upset the next draw, 1000
  // would remain.
  EXPECT_EQ(money().free_RainbowCrystal, 0);
}

TEST_F(Summoning, GoldDrawsByItselfUntilItRunsShortOrIsStopped) {
  money().freeGold = 350'000;
  tap("summonButton");
  tap("Button_RightArrow");
  confirm("button_Run_10TimeSummon");
  tap("SkipSummonShow");
  advance(1.5);
  tap("button_EffectSkipCheck");
  tap("button_AutoSummonCheck");
  // Turning the switches on must not draw yet: the first ten cost 100,000 and 250,000 stay until
  // the button is pressed.
  advance(1);
  EXPECT_EQ(money().freeGold, 250'000);
  tap("button_OneMoreSummon");
  EXPECT_FALSE(shown("Button_ReturnToTopScreen"));
  advance(6);
  // From 250,000 the draws go on to 150,000 and 50,000, then stop because the next 100,000 are
  // missing. The doors were heard only for the first draw, since the effects are skipped after it.
  EXPECT_EQ(money().freeGold, 50'000);
  EXPECT_EQ(heard("SE_Door"), 1u);

  money().freeGold = 900'000;
  tap("button_AutoSummonCheck");
  tap("button_OneMoreSummon");
  // Stopping lets the draw already begun count, so 900,000 falls by one payment and no more.
  tap("button_StopAutoSummon");
  advance(4);
  EXPECT_EQ(money().freeGold, 800'000);
  // Two quick taps must pay once, from 800,000 to 700,000.
  doubleTap("button_OneMoreSummon");
  advance(4);
  EXPECT_EQ(money().freeGold, 700'000);
  tap("Button_ReturnToTopScreen");
  confirm("button_Run_OnceSummon");
  EXPECT_TRUE(shown("summonDoor")) << "the switches are off again";
  tap("SkipSummonShow");
  advance(1);
  tap("Button_ReturnToTopScreen");

  tap("Button_LeftArrow");
  money().free_RainbowCrystal = 300;
  // Set on the object itself, because the switch is not shown for crystals. Even so, one draw is
  // paid and 200 of the 300 remain after 9 seconds.
  world().find("button_AutoSummonCheck")->get<Toggle>()->set(true);
  confirm("button_Run_OnceSummon");
  tap("SkipSummonShow");
  advance(9);
  EXPECT_EQ(money().free_RainbowCrystal, 200) << "crystals are never drawn by themselves";
}

}  // namespace
}  // namespace mirewell
