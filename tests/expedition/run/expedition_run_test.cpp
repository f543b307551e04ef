// The map, the treasures and the tales of a journey, one rule at a time.
#include "engine/json.h"
#include "expedition/run/happenings.h"
#include "expedition/run/journey_test.h"

namespace mirewell {
namespace {

using JourneyRules = JourneyTest;

// Goes through the spaces in order, the last included, so the result is sorted and can be compared
// with a plain list.
std::vector<int> spacesThatLook(SpaceLook look, const JourneyMap& map) {
  std::vector<int> found;
  for (int space = 0; space <= JourneyMap::last; ++space) {
    if (map.look(space) == look) found.push_back(space);
  }
  return found;
}

bool onOffer(const ExpeditionRun& run, const std::string& name) {
  // Looks for the table's own row and not for a row with an equal name.
  return std::ranges::count(run.obtainable(), treasureNamed(name)) > 0;
}

TEST_F(JourneyRules, EveryRoadLeadsOneRowOnAndAsideOrTwoRowsStraight) {
  // The last space is left out because the road ends there; the others must each lead somewhere.
  for (int from = 0; from < JourneyMap::last; ++from) {
    EXPECT_FALSE(JourneyMap::after(from).empty());
    for (const int to : JourneyMap::after(from)) {
      const int on = JourneyMap::rowOf(to) - JourneyMap::rowOf(from);
      const int aside = std::abs(JourneyMap::columnOf(to) - JourneyMap::columnOf(from));
      // A sum of 2 allows one row on with one column aside, or two rows on in the same column. Two
      // columns aside within one row would give 2 as well, which is why on > 0 is asked too.
      EXPECT_TRUE(on > 0 && on + aside == 2) << from << " to " << to;
    }
  }
}

TEST_F(JourneyRules, OneSeesTwoStepsAheadAndGoesOnlyAlongRoads) {
  // The map is copied out of the run, which is a temporary and gone after this line.
  JourneyMap map = begin("Easy").map;
  // Before the first move the entrances count as the next spaces. After moving to 0, space 1 is
  // not among them any more, though it still lies within two steps.
  EXPECT_EQ(spacesThatLook(SpaceLook::Next, map), (std::vector{0, 1, 3}));
  EXPECT_EQ(spacesThatLook(SpaceLook::Inactive, map), (std::vector{2, 4, 5, 6, 9}));
  map.moveTo(0);
  EXPECT_EQ(spacesThatLook(SpaceLook::Next, map), (std::vector{2, 3, 5}));
  EXPECT_EQ(spacesThatLook(SpaceLook::Inactive, map), (std::vector{1, 4, 6, 8, 9, 11}));
  // The space one stands on is no road's end from there, so moving to it again is refused like any
  // other space out of reach.
  EXPECT_THROW(map.moveTo(0), std::invalid_argument);
}

TEST_F(JourneyRules, NoMapBeginsWithStrongEnemiesAndOnlyTheLastHasTheBoss) {
  for (const Difficulty& difficulty : difficulties()) {
    for (int i = 0; i < 60; ++i) {
      // Gives the numbers 1 up to the count of maps in turn: with two maps, i = 0, 1, 2 makes maps
      // 1, 2, 1. Each is drawn many times because its spaces are left to chance.
      const JourneyMap map(difficulty, i % difficulty.maps + 1, world().random);
      for (const int space : {0, 1, 2}) EXPECT_NE(map.type(space), SpaceType::StrongEnemy);
      EXPECT_EQ(map.type(JourneyMap::last), map.number() == difficulty.maps ? SpaceType::Boss : SpaceType::NextStage);
    }
  }
}

TEST_F(JourneyRules, BeginsWithTheLeaderAloneAndWhatWasCarriedOver) {
  ExpeditionModel& record = recordOf(*difficultyNamed("Hell2"));
  // The record must be filled before begin(), which takes the carried values over into the new
  // run.
  record.carryoverSilverCoin = 147, record.additionalAP = 3, record.additionalTreasureAmount = 1;
  ownCharacters(10);
  const ExpeditionRun run = begin("Hell2");
  // All 147 coins are carried ones. Of the 7 action points 3 are carried and of the 4 picks 1,
  // which leaves 4 and 3 as the land's own.
  EXPECT_EQ(std::tuple(run.car.hp, run.actionPoints, run.coins, run.startingPicks), std::tuple(500, 7, 147, 4));
  ASSERT_EQ(run.team().size(), 1u);
  EXPECT_EQ(run.team().front()->name, "ユイナ");
  // Ten are owned and the leader already travels, so nine can still join.
  EXPECT_EQ(run.recruitable().size(), 9u);
}

TEST_F(JourneyRules, Prices) {
  const std::string basics = "取引の基本", wisdom = "商人の知恵", book = "飛竜の禁術書";
  // The shares are added and not multiplied: in Trial1 basics and book cancel out at 100, and
  // wisdom takes it to 90. In Easy, 15 less 30 percent is 10.5 and is asked as 11. In Hell1 the
  // same two treasures save just 9 of 100.
  const std::tuple<const char*, std::vector<std::string>, int, int> cases[] = {
      {"Easy", {basics, wisdom}, 100, 70},  {"Easy", {basics, wisdom}, 15, 11},
      {"Hell1", {basics, wisdom}, 100, 91}, {"Trial1", {basics, wisdom, book}, 100, 90},
      {"Trial1", {basics, book}, 100, 100}, {"Trial1", {book}, 50, 60}};
  for (const auto& [difficulty, held, price, asked] : cases) {
    TreasureRow ware;
    ware.price = price;
    EXPECT_EQ(begin(difficulty, held).priceOf(ware), asked) << difficulty << " " << price;
  }
}

TEST_F(JourneyRules, PursesEachTakeTheirShareOfTheSameCoins) {
  Difficulty land = difficulties().front();
  // With the least and the most made equal the draw cannot vary, so the sums below are exact.
  land.minSilverCoin = land.maxSilverCoin = 100;
  EXPECT_EQ(begin(land, {"盗賊の小銭入れ", "王族の隠し金庫"}).drawVictoryCoins(50), 195);
  EXPECT_EQ(begin(land, {"呪われた小銭入れ"}).drawVictoryCoins(50), 128);
}

TEST_F(JourneyRules, WhatRaisesAttackPromisesHealersThatTheyHealMore) {
  for (const TreasureRow& treasure : treasureTable()) {
    // Each attack treasure is held against each character it works on. The text must name 回復力 for
    // a healer and 攻撃力 for the others, so a treasure that serves both needs both words.
    if (treasure.effect != TreasureEffect::Attack) continue;
    for (const CharacterRow& unit : characterTable()) {
      const char* promise = unit.attribute == Attribute::Heal ? "回復力" : "攻撃力";
      if (treasure.worksOn(unit)) EXPECT_NE(treasure.effectText().find(promise), std::string::npos) << treasure.name;
    }
  }
}

TEST_F(JourneyRules, SomeTreasuresWorkAtOnceAndCannotBeLost) {
  const ExpeditionRun run =
      begin("Normal", {"普通の魔動車防具", "頑丈な魔動車防具", "魔動力の粉", "AP回復薬中", "金貨"});
  EXPECT_EQ(std::tuple(run.car.hp, run.car.maxHp, run.actionPoints, run.coins), std::tuple(1198, 1320, 7, 80));
  // The coin is kept, which is why it is no longer on offer. Nothing held can be lost, not even
  // this coin.
  EXPECT_EQ(run.held().rows.front()->name, "金貨");
  EXPECT_FALSE(onOffer(run, "金貨"));
  EXPECT_TRUE(run.losable().empty());
}

TEST_F(JourneyRules, WhatLiftsCursesIsOnOfferOnlyWhileOneIsHeld) {
  EXPECT_TRUE(begin("Hard3").obtainableCurses().empty());
  ExpeditionRun run = begin("Trial1", {"混沌の盾"});
  // The shield halves the car's 800 points. When the curse is lifted the maximum returns to 800,
  // but the lost 400 are not given back.
  EXPECT_EQ(run.car.maxHp, 400);
  EXPECT_TRUE(onOffer(run, "解呪爆弾"));
  EXPECT_EQ(run.grant(*treasureNamed("解呪爆弾")).lifted, Treasures{treasureNamed("混沌の盾")});
  EXPECT_EQ(std::pair(run.car.hp, run.car.maxHp), std::pair(400, 800));
  // Neither the shield nor the bomb that lifted it stays behind, and without a curse the bomb is
  // off the list again.
  EXPECT_TRUE(run.held().rows.empty());
  EXPECT_FALSE(onOffer(run, "解呪爆弾"));
}

TEST_F(JourneyRules, SummonsAreOfferedOnlyAsFarAsSomebodyCanAnswer) {
  ExpeditionRun run = begin("Easy");
  while (run.recruitable(5).size() > 1) run.recruitAtRandom(5);
  const auto highest = [](const TreasureRow* row) { return row->summons() && row->amount == 5; };
  // Asking for as many wares as the table has rows draws all that can be had, so the count does
  // not depend on luck. One companion of this rank is left, and so one summons is offered.
  EXPECT_EQ(std::ranges::count_if(run.drawWares(treasureTable().size()), highest), 1);
  run.recruitAtRandom(5);
  EXPECT_EQ(std::ranges::count_if(run.obtainable(), highest), 0);
}

TEST_F(JourneyRules, AChoiceTellsWhatReallyHappened) {
  using enum TaleResult;
  const std::tuple<TaleResult, int, int, const char*> cases[] = {
      {LostSilverCoin, 180, 180, "銀貨が100枚減った"},
      {HealMagicCar, 300, 300, "魔動車のHP+0"},
      {DamageMagicCar, 2000, 2000, "魔動車のHP-1499"},
      {DownHPMagicCar, 2000, 2000, "魔動車の最大HP-1499"},
      {RecoveryAP, 5, 6, "AP+5"},
      {GetLotterySilverCoin, 100, 3, "銀貨が90枚増えた！"},
      {GetLotterySilverCoin, 0, 3, "銀貨が30枚減った"},
      {LostTreasure, 0, 0, "運よく何も失わずに済んだようだ"},
      {LostAllCurseTreasure, 0, 0, "呪われたお宝をもっていなかったようだ"},
      {GetCurseTreasure, 0, 0, "…旅を続けよう"},
      {TeamMember, 0, 0, "…旅を続けよう"}};
  // With the leader alone owned there is nobody to join, so TeamMember has to end in the neutral
  // line.
  ownCharacters(1);
  for (const auto& [result, min, max, line] : cases) {
    // A new run for each case, so that coins or damage from one do not change the sentence of the
    // next.
    ExpeditionRun run = begin("Easy");
    EXPECT_EQ(bringAbout({"", "", 0, result, min, max, ""}, 0, run).line, line);
  }
}

TEST_F(JourneyRules, ATalesOwnStoryIsNotToldWhenNothingIsLeftToGainOrLose) {
  using enum TaleResult;
  for (const TaleResult result : {TeamMember, GoodTreasure, GetCurseTreasure, LostTreasure, LostCurseTreasure,
                                  LostAllCurseTreasure, LostSilverCoin}) {
    // The run holds both plain and cursed treasures, so that each kind of loss has something to
    // take at first.
    ExpeditionRun run = begin("Hell1", {"石の斧", "地獄の斧", "死人の叫び"});
    run.coins = 100;
    const TaleChoice choice{.result = result, .min = 30, .max = 30, .story = "そのとおりになった"};
    const auto cameTrue = [&](const Happening& told) { return told.tone != Happening::Tone::Neutral; };
    EXPECT_TRUE(cameTrue(bringAbout(choice, 0, run)));
    // Two hundred rounds use up whatever there is: 100 coins at 30 a time go to 70, 40, 10 and 0.
    // In each round the choice's own story may be told if, and only if, something was gained or
    // lost.
    for (int i = 0; i < 200; ++i) {
      const Happening told = bringAbout(choice, 0, run);
      ASSERT_EQ(told.story == choice.story, cameTrue(told)) << i << told.line;
    }
    // By now nothing is left, so the result must be neutral. This proves that the rounds above
    // have met both cases.
    EXPECT_FALSE(cameTrue(bringAbout(choice, 0, run)));
  }
}

TEST_F(JourneyRules, ATaleThatCannotBePlayedIsFoundWhenItIsRead) {
  const std::string text = toJson(tales());
  const std::pair<const char*, const char*> faults[] = {{"events.0.choices", "[]"},
                                                        {"events.0.choices.0.result", "\"Miracle\""},
                                                        {"events.0.choices.2.result", "\"GetLotterySilverCoin\""},
                                                        {"rests", "[]"}};
  Tales read;
  // The unharmed text is read first, so that the errors below can come only from the one value
  // that was changed.
  fromJson(text, read);
  // Each fault starts again from the good text. They are a tale without choices, an unknown
  // result, a lottery where its numbers do not fit, and a list of rests with nothing in it.
  for (const auto& [path, value] : faults) {
    const std::string faulty = withJsonAt(text, path, value);
    EXPECT_ANY_THROW(fromJson(faulty, read)) << path;
  }
}

}  // namespace
}  // namespace mirewell
