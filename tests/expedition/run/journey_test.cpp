// Whole journeys without a screen, and what outlasts them.
#include "expedition/run/journey_test.h"

#include "economy/purse.h"
#include "players/sensible_traveller.h"
#include "records/main_mission_data.h"

namespace mirewell {
namespace {

using Journeys = JourneyTest;

template <class List>
bool allDifferent(std::initializer_list<List> lists) {
  // One set serves all lists, so an entry is also found when it stands once in each of two lists,
  // such as a treasure both held and on offer.
  std::set<typename List::value_type> seen;
  return std::ranges::all_of(lists, [&](const List& list) {
    return std::ranges::all_of(list, [&](auto entry) { return seen.insert(entry).second; });
  });
}

TEST_F(Journeys, ThousandsOfBlindOnesEndInOrderAndPayEachRewardOnce) {
  std::map<Currency, int64_t> due;
  // Starts from what the purse holds now. The journeys add to it what should have been paid, and
  // the end compares the two.
  for (const CurrencyRow& row : currencyTable()) due[row.currency] = purse().balance(row.currency);
  for (size_t i = 0; i < 2200; ++i) {
    const Difficulty& difficulty = difficulties()[i % difficulties().size()];
    // Goes from 10 to 39 companions, so that both small and large teams come up.
    const size_t owned = 10 + i % 30;
    ownCharacters(owned);
    ExpeditionRun run = begin(difficulty);
    // Every fourth journey gets points enough to come far, as the others often end early and would
    // seldom show a clear.
    if (i % 4 == 0) run.actionPoints += 100;
    if (i % 100 == 0) run.startingPicks = 200;  // more than there is to pick
    BlindTraveller traveller(i);
    if (travel(run, traveller).take().end == JourneyEnd::Cleared) due[Currency::Exp] += difficulty.clearExp;

    ASSERT_TRUE(allDifferent({run.held().rows, run.obtainable(), run.obtainableCurses()})) << i;
    ASSERT_TRUE(allDifferent({run.team(), run.recruitable()})) << i;
    // Nobody is lost or doubled: whoever is owned either travels along or can still be called.
    ASSERT_EQ(run.team().size() + run.recruitable().size(), owned) << i;
    ASSERT_TRUE(run.coins >= 0 && run.actionPoints >= 0 && run.car.hp >= 1 && run.car.hp <= run.car.maxHp) << i;
  }
  for (const Difficulty& difficulty : difficulties()) {
    // A land that was not cleared even once would leave its rewards untested, so this is checked
    // as well.
    EXPECT_TRUE(recordOf(difficulty).is_ReceivedMainMissionReward) << difficulty.name;
    for (size_t i = 0; i < missionsPerDifficulty; ++i) {
      const Amount& reward = difficulty.missions[i].reward;
      // Mission rewards are added once for each land although it has been played many times. A
      // second payment would make the purse too full.
      if (received(recordOf(difficulty), i)) due[reward.kind] += reward.amount;
    }
  }
  for (const auto& [currency, amount] : due) EXPECT_EQ(purse().balance(currency), amount) << nameOf(currency);
}

TEST_F(Journeys, AKillAtAnyMomentAfterTheClearNeitherLosesHalfOfItNorPaysItTwice) {
  Difficulty land = landOf(SpaceType::Treasure);
  land.actionPoints = 20;
  const int64_t stones = land.missions[0].reward.amount;
  std::set<bool> outcomes;
  // The number is how many steps the game still gets after the clear. The last 0 and 60 repeat the
  // journey when an earlier clear has been kept, and must not pay again.
  for (const int untilTheKill : {0, 1, 2, 60, 0, 60}) {
    killAfter([&] {
      start();
      ownCharacters();
      ExpeditionRun run = begin(land);
      BlindTraveller traveller;
      ASSERT_EQ(travel(run, traveller).take().end, JourneyEnd::Cleared);
      step(untilTheKill);
    });
    start();
    advance(0.1);
    const bool kept = recordOf(land).is_ReceivedMainMissionReward;
    outcomes.insert(kept);
    // Record, stones and carried coins have to agree: either all of them were kept or none was.
    EXPECT_EQ(purse().balance(Currency::Stone), kept ? stones : 0);
    EXPECT_EQ(recordOf(land).carryoverSilverCoin > 0, kept);
  }
  // Both outcomes must have come up, or the test would have looked at one side of the moment of
  // saving only.
  EXPECT_EQ(outcomes, (std::set{false, true}));
  EXPECT_EQ(purse().balance(Currency::Stone), stones);
}

TEST_F(Journeys, HowTheyEnd) {
  struct Case {
    LaneEnd battles;
    std::vector<std::string> held;
    JourneyEnd end;
    int days, carriedCoins, carHp;
  };
  // A battle that is left carries nothing over, while a fallen car still keeps the 15 coins of its
  // day. Two days bring 30. The treasure in the third case makes battles cost more, so the points
  // run out.
  const Case cases[] = {{LaneEnd::Left, {}, JourneyEnd::Left, 1, 0, 1499},
                        {LaneEnd::CarFallen, {}, JourneyEnd::CarFallen, 1, 15, 0},
                        {LaneEnd::Won, {"魔物の怨念"}, JourneyEnd::Exhausted, 2, 30, 1498}};
  Difficulty land = landOf(SpaceType::Enemy);
  land.actionPoints = 4;
  for (const Case& one : cases) {
    ExpeditionRun run = begin(land, one.held);
    // Potions already received cannot turn up among the spoils and lengthen the journey. What they
    // gave is taken back by setting the points to the land's 4 again.
    for (const char* potion : {"AP回復薬小", "AP回復薬中", "AP回復薬大"}) run.grant(*treasureNamed(potion));
    run.actionPoints = land.actionPoints;
    BlindTraveller traveller;
    traveller.outcome.end = one.battles;
    const JourneyReport report = travel(run, traveller).take();
    EXPECT_EQ(std::tuple(report.end, report.days, recordOf(land).carryoverSilverCoin, run.car.hp),
              std::tuple(one.end, one.days, one.carriedCoins, one.carHp));
  }
}

TEST_F(Journeys, KillsCountForTheEndlessMissionsHoweverABattleEnds) {
  const Difficulty land = landOf(SpaceType::Enemy);
  for (const LaneEnd end : {LaneEnd::Won, LaneEnd::Left, LaneEnd::CarFallen}) {
    // Empties the saved counts and keeps a reference to them, so what the journey adds can be read
    // through it.
    const MainMissionData& counts = saved<MainMissionData>() = {};
    ExpeditionRun run = begin(land);
    BlindTraveller traveller;
    traveller.outcome = {.end = end, .monstersKilled = 7, .bossesKilled = 1};
    // Each day of this land is a battle, the boss included, so the days tell how many reports of 7
    // and 1 must have been added up.
    const int battles = travel(run, traveller).take().days;
    EXPECT_EQ(counts.kill_Monster_Count_Mission, 7 * battles);
    EXPECT_EQ(counts.kill_Boss_Count_Mission, battles);
  }
}

TEST_F(Journeys, EveryVictoryButTheLastHasItsSpoils) {
  const Difficulty land = landOf(SpaceType::StrongEnemy);
  ExpeditionRun run = begin(land);
  BlindTraveller traveller;
  traveller.outcome.bonusPicks = traveller.outcome.bonusActionPoints = 1;
  const JourneyReport report = travel(run, traveller).take();
  EXPECT_EQ(report.end, JourneyEnd::Cleared);
  EXPECT_EQ(run.victories, report.days);
  // A strong enemy gives two picks and the outcome adds one. The last victory, over the boss,
  // gives none, so five days would make 12.
  EXPECT_EQ(traveller.picks, 3 * (report.days - 1));
}

TEST_F(Journeys, AnAmbushIsAnOrdinaryBattleWithItsSpoils) {
  struct Rash : BlindTraveller {
    Task<size_t> chooseAction(const std::vector<TaleChoice>& choices) override {
      // Takes the first choice that leads to a battle; where there is none it takes choice 0, so
      // the journey goes on in any case.
      const auto ambush = std::ranges::find(choices, TaleResult::TDStart, &TaleChoice::result);
      if (ambush == choices.end()) co_return 0;
      ++ambushes;
      co_return static_cast<size_t>(ambush - choices.begin());
    }
    int ambushes = 0;
  };
  Difficulty land = landOf(SpaceType::Event, "Hard1");
  // Points enough that the journey does not end before the boss.
  land.actionPoints = 200;
  ExpeditionRun run = begin(land);
  Rash rash;
  EXPECT_EQ(travel(run, rash).take().end, JourneyEnd::Cleared);
  EXPECT_GT(rash.ambushes, 0);
  EXPECT_EQ(run.victories, rash.ambushes + 1);  // and the boss
  // One pick for each ambush, as after an ordinary enemy, and none for the boss.
  EXPECT_EQ(rash.picks, rash.ambushes);
}

// Takes the dearest choice, and notes the action points at the first space once its choice is made or its battle
// begins.
struct Spender : BlindTraveller {
  // Plays the whole journey in the constructor, so left and cost are ready as soon as the object
  // exists. The same seed gives the same journey, which lets two Spenders with different treasures
  // be compared.
  Spender(SpaceType space, const std::string& treasure, uint64_t seed = 1) : land(landOf(space)) {
    land.actionPoints = 10;
    run.emplace(land, ExpeditionModel{}, saved<CharacterData>(), Random(seed));
    if (!treasure.empty()) run->grant(*treasureNamed(treasure));
    travel(*run, *this).take();
  }
  Task<size_t> chooseAction(const std::vector<TaleChoice>& choices) override {
    // After the first space has been noted the rest of the journey does not matter and is left to
    // the blind traveller, so cost keeps its first value.
    if (left) co_return co_await BlindTraveller::chooseAction(choices);
    const auto dearest = std::ranges::max_element(choices, {}, [](const TaleChoice& choice) {
      return choice.result == TaleResult::GoodTreasure ? -1 : choice.cost;  // it could be a potion of action points
    });
    cost = dearest->cost;
    co_return static_cast<size_t>(dearest - choices.begin());
  }
  Task<> showResult(Happening) override { co_return note(); }
  Task<> fight(LaneSetup setup, std::function<void(const LaneOutcome&)> decided) override {
    // Noted before the battle is handed on, so that points from its outcome are not counted.
    note();
    return BlindTraveller::fight(std::move(setup), std::move(decided));
  }
  // Keeps the first value: once left is set, later calls write the same number back.
  void note() { left = left.value_or(run->actionPoints); }

  Difficulty land;
  std::optional<ExpeditionRun> run;
  std::optional<int> left;
  int cost = 0;
};

TEST_F(Journeys, TreasuresChangeWhatASpaceGivesAndTakes) {
  using enum SpaceType;
  const std::tuple<SpaceType, const char*, int> cases[] = {
      {Rest, "守火のライター", 2},      {Event, "守火のライター", 0}, {Rest, "奴隷の足枷", 0},
      {Enemy, "聖剣エクスカリバー", 1}, {Enemy, "魔物の怨念", -1},    {StrongEnemy, "聖剣エクスカリバー", 1},
      {StrongEnemy, "魔物の怨念", 0}};
  for (const auto& [space, treasure, more] : cases) {
    // Both journeys use seed 1 and differ in the treasure alone, so the difference is what it
    // gives or takes at the first space.
    EXPECT_EQ(*Spender(space, treasure).left - *Spender(space, "").left, more) << treasure;
  }

  int asked = 0, waived = 0;
  for (uint64_t seed = 1; seed <= 300; ++seed) {
    const Spender plain(Event, "", seed);
    // The shackles waive the price of the choice itself: whoever had 7 points left after paying 2
    // has 9 with them.
    ASSERT_EQ(*Spender(Event, "奴隷の足枷", seed).left, *plain.left - plain.cost) << seed;
    asked += plain.cost;
    waived += *Spender(Event, "巨大水晶", seed).left - *plain.left;
  }
  // The crystal waives a price now and then. Over 300 seeds the points saved must be about a third
  // of the points asked, and the margin of 10 allows for chance.
  EXPECT_NEAR(100.0 * waived / asked, 33, 10);
}

TEST_F(Journeys, TheLongestOneDecidesWhatIsCarriedOver) {
  // Easy lets 15 coins be carried for each day, so 9 days make 135 and 30 make 450. The third case
  // is shorter, 12 days, and must leave the record of the 30 as it was.
  const std::tuple<const char*, int, std::array<int, 3>> cases[] = {
      {"Easy", 9, {135, 2, 4}},    {"Easy", 30, {450, 7, 13}}, {"Easy", 12, {450, 7, 13}},
      {"Normal", 30, {300, 3, 7}}, {"Hard2", 12, {96, 1, 2}},  {"Hell1", 30, {210, 2, 4}}};
  for (const auto& [difficulty, days, carried] : cases) {
    ExpeditionRun run = begin(difficulty);
    run.days = days;
    keepCarryOver(run);
    const ExpeditionModel& record = recordOf(run.difficulty);
    EXPECT_EQ((std::array{record.carryoverSilverCoin, record.additionalTreasureAmount, record.additionalAP}), carried);
  }
}

TEST_F(Journeys, MissionsAreJudgedByTheRun) {
  using enum JourneyCondition;
  const Difficulty land = landOf(SpaceType::Rest, "Trial1");
  // The orb calls a companion and does not count as a treasure, so two treasures are held, one of
  // them cursed, and the team has two members.
  ExpeditionRun run = begin(land, {"石の斧", "地獄の斧", "粗末な召喚オーブ"});
  // The entry into a rest space is what RestSpaceTap counts below. No trader has been visited, so
  // NoTapTraderSpace holds even with a value of 9.
  run.enter(0);
  const std::tuple<JourneyCondition, int, bool> cases[] = {
      {TreasureOrMore, 2, true},       {TreasureOrMore, 3, false},     {TreasureOrLess, 1, false},
      {CurseTreasureOrLess, 0, false}, {CurseTreasureOrMore, 1, true}, {TeamMemberOrLess, 2, true},
      {RestSpaceTap, 1, true},         {EventSpaceTap, 1, false},      {NoTapTraderSpace, 9, true},
      {RemainingAP, 4, true},          {RemainingAP, 5, false}};
  for (const auto& [condition, value, holds] : cases) {
    const JourneyMission mission{condition, value, {}};
    EXPECT_EQ(fulfilled(mission, run), holds) << missionText(mission);
  }
}

TEST_F(Journeys, TheAutomaticExpeditionPaysOnceADayForAllThatIsCleared) {
  // Nothing has been cleared yet, so there is nothing to pay. This attempt must not use up the
  // day's claim, or the one below would fail.
  EXPECT_FALSE(claimAutoExpedition());
  for (const Difficulty& difficulty : difficulties()) recordOf(difficulty).is_ReceivedMainMissionReward = true;
  const int64_t gold = purse().balance(Currency::Gold);
  EXPECT_TRUE(claimAutoExpedition());
  EXPECT_FALSE(claimAutoExpedition());
  EXPECT_EQ(purse().balance(Currency::Exp), 47'730'000);
  // Gold is measured as a gain, because a new game may already hold some, while the other two are
  // compared as whole balances.
  EXPECT_EQ(purse().balance(Currency::Gold) - gold, 26'940'000);
  EXPECT_EQ(purse().balance(Currency::Rokkahoju), 77);
}

TEST_F(Journeys, UntrainedCompanionsGetNowhereInHell) {
  // Played in the last land of the table with characters as they are at the start.
  EXPECT_EQ(playJourney(difficulties().back(), world().random).end, JourneyEnd::CarFallen);
}

}  // namespace
}  // namespace mirewell
