/*
 * Checks the numbers of the war battle and its rewards by calling the rules directly, without
 * tapping through screens. The ladder tests need no game; the others start one and work on its
 * loaded records, so a change to a character or a total is seen by the later calls of the same
 * test. For a battle, the records become a setup, the battle is stepped to its end, and the
 * amounts of its hits are compared exactly. For rewards, settleWar() adds the rank reached to the
 * total, and receiveCumulativeReward() then hands out the rows that have come due, one per call.
 */
#include <algorithm>

#include "core/catalogue.h"
#include "economy/purse.h"
#include "game_test.h"
#include "records/player_data.h"
#include "total_war/war_battle.h"
#include "total_war/war_rewards.h"

namespace mirewell {
namespace {

TEST(PurificationLadder, GrowsAsItWasTuned) {
  // Whole rows are compared. Neighbours such as 10 and 11, 20 and 21 or 100 and 101 are included,
  // so a ladder shifted by one rank or bent at the wrong place is noticed.
  const NormalDamageRewardModel rows[] = {{1, 70'000, 1, 0, 0},
                                          {2, 140'000, 2, 0, 0},
                                          {10, 1'510'000, 10, 0, 0},
                                          {11, 2'270'000, 11, 1, 0},
                                          {20, 9'420'000, 20, 10, 1},
                                          {21, 10'250'000, 21, 11, 2},
                                          {50, 37'300'000, 61, 40, 31},
                                          {100, 101'470'000, 257, 147, 81},
                                          {101, 103'030'000, 264, 151, 83},
                                          {150, 197'090'000, 607, 347, 181}};
  for (const auto& row : rows)
    EXPECT_EQ(purificationRank(row.normalDamageRewardRank), row) << row.normalDamageRewardRank;
}

TEST(PurificationLadder, ATotalStandsOnTheRankThatItHasNotPassed) {
  // Reaching a rank's need exactly passes it: 70,000 stands on rank 2, where 140,000 - 70,000 are
  // missing and the whole step is left. At 180,000, 40,000 of rank 3's step of 80,000 are missing,
  // a share of 0.5. Rank 150 is the end, with nothing missing however large the total.
  const std::tuple<int64_t, int, int64_t, float> cases[] = {{0, 1, 70'000, 1},
                                                            {70'000, 2, 70'000, 1},
                                                            {180'000, 3, 40'000, 0.5f},
                                                            {197'090'000, 150, 0, 0},
                                                            {5'000'000'000, 150, 0, 0}};
  for (const auto& [total, rank, missing, shareLeft] : cases) {
    const Purification reached = purification(total);
    EXPECT_EQ(std::tuple(reached.rank, reached.missing, reached.shareLeft), std::tuple(rank, missing, shareLeft))
        << total;
  }
}

class WarRules : public GameTest {
 protected:
  void SetUp() override {
    start();
    advance(0.1);
  }
  static TotalWarData& war() { return saved<TotalWarData>(); }
  static std::vector<CharacterModel>& everyone() { return saved<CharacterData>().CharacterDatas; }
  // The key must be in the character table, since what the lookups return is used without a check.
  static CharacterModel& character(const std::string& key) {
    return *saved<CharacterData>().GetCharacterData(lookUp(characterTable(), &CharacterRow::key, key)->number);
  }
  static WarSetup setup() { return warSetup(saved<CharacterData>(), belongings()); }

  // One character with an attack of 1,000 who never hits critically.
  static WarSetup alone(const std::string& key, std::array<int, 4> skills) {
    // This changes the stored records, not a copy: everyone else leaves the company, so army holds
    // one entry. The values below are set on the setup alone and don't reach the records.
    for (CharacterModel& c : everyone()) c.is_Character_Get = c.row().key == key;
    WarSetup one = setup();
    one.army.at(0).attack = {1000, 1000};
    one.army.at(0).criticalRatio = 0;
    one.army.at(0).skills = skills;
    return one;
  }
  static std::vector<int64_t> hitsOf(const WarSetup& setup, int speed = 1, uint64_t seed = 1) {
    std::vector<int64_t> amounts;
    // The hits are read before over() is asked, so those of the starting state and of the last
    // step are counted too.
    for (WarBattle battle(setup, warSpeed(speed), Random(seed));; battle.advance()) {
      for (const WarHit& hit : battle.hits()) amounts.push_back(hit.amount);
      if (battle.over()) return amounts;
    }
  }
};

TEST_F(WarRules, EveryoneStrikesInTheirOwnRhythm) {
  struct Case {
    const char* who;
    std::array<int, 4> skills;
    std::map<int64_t, int> hits;  // how many of each amount
  };
  // An attack of 1,000 at 100% counts as 957 at speed 1, and the other amounts follow from it:
  // 1914 at 200%, 4785 at 500%, and 287 as three tenths with the fraction cut off. Tsubaki's every
  // third strike is at 300%, so 31 strikes make 10 of 2871 and 21 of 957.
  const Case cases[] = {
      {"Golem", {}, {{957, 31}}},
      {"Vavad", {200}, {{1914, 62}}},
      {"Maca", {200}, {{1914, 31}}},                // half of her 2 seconds
      {"Sitri", {100, 0, 20}, {{957, 31}}},         // half of 2.5, less a fifth
      {"Bell", {100, 0, 10, 5}, {{957, 67 + 66}}},  // three more in each of 22 strikes of her bursts
      {"Noel", {50, 10}, {{957, 41}}},
      {"Koakuma", {100, 0, 3, 50}, {{957, 67}}},
      {"Schnee", {100, 200}, {{1914, 31}}},
      {"Tsubaki", {3, 300}, {{957, 21}, {2871, 10}}},
      {"Boxman", {500}, {{4785, 1}}},
      {"Quenna", {100, 3}, {{957, 31}, {287, 31}}},
      {"Mashiro", {0, 150}, {{957, 61}}},
  };
  // With 1 hp left Schnee strikes at her second number, 200, instead of her first. It must be set
  // before alone() builds the setup from the records.
  character("Schnee").hp = 1;
  for (const auto& [who, skills, expected] : cases) {
    std::map<int64_t, int> hits;
    for (const int64_t amount : hitsOf(alone(who, skills))) ++hits[amount];
    EXPECT_EQ(hits, expected) << who;
  }
}

TEST_F(WarRules, TheArtifactHastensAllButHealersAndTheCharacteristicOnlyTwo) {
  ArtifactModel boots = newArtifact(*lookUp(artifactTable(), &ArtifactRow::key, "Sleipnir"));
  boots.current_Buff_Float = 0.25f;
  saved<ArtifactData>().ArtifactDatas_Acquired.push_back(boots);
  // All get the same base speed and characteristic, so differences in the counts come from who
  // they are.
  for (CharacterModel& c : everyone()) {
    c.baseCastingSpeed = 2;
    c.typeOfCharacteristic = "攻撃速度";
    c.characteristicEffectValue = 0.25f;
  }
  // The counts fit 30 seconds with a strike at the start and a pause of half the base speed.
  // Unhastened, that is 1 second and 31 strikes, as for Aira; a quarter off gives 0.75 seconds and
  // 41; both quarters off give 0.5 seconds and 61, as for Bell.
  const std::pair<const char*, size_t> cases[] = {
      {"Golem", 41}, {"Maca", 41}, {"Bell", 61}, {"Aira", 31}, {"Quenna", 41}};
  for (const auto& [who, count] : cases) EXPECT_EQ(hitsOf(alone(who, {})).size(), count) << who;
}

TEST_F(WarRules, EachSpeedHasItsFactorAndTheRunnerArrivesAtAll) {
  // One hit of 10,000% of 1,000 is 100,000 before the factor, so the amounts show it directly:
  // 0.957 at speed 1 and 0.977 at speed 2. Speed 7 has no factor of its own and counts like speed
  // 1.
  for (const auto& [speed, counted] : {std::pair(1, 95'700), {2, 97'700}, {5, 100'940}, {10, 104'499}, {7, 95'700}}) {
    EXPECT_EQ(hitsOf(alone("Boxman", {10'000}), speed), std::vector<int64_t>{counted}) << speed;
  }
}

TEST_F(WarRules, ASeededBattleRepeatsItselfAndChangesNobody) {
  EXPECT_EQ(setup().army.size(), firstCompanions().size());
  for (CharacterModel& c : everyone()) c.is_Character_Get = true;
  const std::string before = toJson(saved<CharacterData>());
  for (const int speed : {1, 2, 5, 10}) {
    // Each call builds a new battle, so equal results depend on the seed alone.
    EXPECT_EQ(hitsOf(setup(), speed, 7), hitsOf(setup(), speed, 7)) << speed;
    EXPECT_NE(hitsOf(setup(), speed, 7), hitsOf(setup(), speed, 8)) << speed;
  }
  // The battle works on its setup; the stored characters must read the same after all these runs.
  EXPECT_EQ(toJson(saved<CharacterData>()), before);
}

TEST_F(WarRules, ABattlePaysItsRankAlsoBeyondTheLastOne) {
  const auto drops = [] {
    return std::array{purse().balance(Currency::EvilDragonScale), purse().balance(Currency::EvilDragonFang),
                      purse().balance(Currency::EvilDragonSpiritStone)};
  };
  // A battle without damage still stands on rank 1 and pays its one scale, but it is no record.
  EXPECT_FALSE(settleWar(war(), 0).isBest);
  EXPECT_EQ(drops(), (std::array<int64_t, 3>{1, 0, 0}));
  EXPECT_FALSE(cumulativeRewardWaits(war()));

  EXPECT_TRUE(settleWar(war(), 900'000'000).isBest);
  // The balances add up: 607 scales for rank 150 on top of the 1 from before make 608.
  EXPECT_EQ(drops(), (std::array<int64_t, 3>{608, 347, 181}));

  EXPECT_FALSE(settleWar(war(), 70'000).isBest);
  EXPECT_EQ(war().highestTotalDamage, 900'000'000);
  EXPECT_EQ(war().highestPurificationRank, 150);
  // Each battle adds its rank to the total, also one that is no record: 1 + 150 + 2 = 153.
  EXPECT_EQ(war().totalPurificationRank, 153);
}

TEST_F(WarRules, CumulativeRewardsComeOnceEachInTheirOrder) {
  const auto& rows = cumulativeRewards();
  // The needs must rise strictly, because the rewards are handed out by counting through the rows
  // in order.
  ASSERT_EQ(std::ranges::adjacent_find(rows, std::greater_equal(), &CumulativeReward::need), rows.end());
  // One short of the second row: the battle without damage adds rank 1 and meets the need exactly.
  // Two rows are then due, and the third call returns null.
  war().totalPurificationRank = rows[1].need - 1;
  settleWar(war(), 0);
  for (const size_t i : {0u, 1u}) {
    const int64_t before = purse().balance(rows[i].reward.kind);
    EXPECT_EQ(receiveCumulativeReward(war()), &rows[i]);
    EXPECT_EQ(purse().balance(rows[i].reward.kind), before + rows[i].reward.amount);
  }
  EXPECT_EQ(receiveCumulativeReward(war()), nullptr);

  // More cleared rewards than there are rows must not lead past the end; null ends the loop once
  // the last row is received.
  war().clearedCumulativePurificationRewardCount = 9999;
  while (receiveCumulativeReward(war())) {
  }
  EXPECT_EQ(war().receivedCumulativePurificationRewardCount, std::ssize(rows));
  for (const char* key : {"Nina", "Suu", "Aira", "Mare", "Serine", "Elze"}) {
    EXPECT_TRUE(character(key).is_Character_Get) << key;
  }
}

TEST_F(WarRules, WhoIsThereAlreadyBringsHearts) {
  const auto& rows = cumulativeRewards();
  const auto Aira = std::ranges::find(rows, characterRow("アイラ"), &CumulativeReward::joins);
  character("Aira").is_Character_Get = true;
  war().receivedCumulativePurificationRewardCount = static_cast<int>(Aira - rows.begin());
  // Received stands at the index of her row and cleared is one higher, so exactly that row is
  // waiting. As she is already there, 20,000 hearts come instead.
  war().clearedCumulativePurificationRewardCount = war().receivedCumulativePurificationRewardCount + 1;
  receiveCumulativeReward(war());
  EXPECT_EQ(purse().balance(Currency::Heart), 20'000);
}

// Whoever received these rows before they brought somebody still gets her, and nobody gets the hearts once more.
TEST_F(WarRules, WhoStandsOnAReceivedRowJoinsAtTheStart) {
  const auto& rows = cumulativeRewards();
  const auto Mare = std::ranges::find(rows, characterRow("メア"), &CumulativeReward::joins);
  character("Nina").is_Character_Get = true;
  // Received counts rows, so the index of Mare's row means that those before it are received and
  // hers is not. The repair brings Aira from a received row, and Nina, who is there already,
  // brings no hearts.
  war().receivedCumulativePurificationRewardCount = static_cast<int>(Mare - rows.begin());
  runRepairs();
  EXPECT_TRUE(character("Aira").is_Character_Get);
  EXPECT_FALSE(character("Mare").is_Character_Get) << "hers is the next one";
  EXPECT_EQ(purse().balance(Currency::Heart), 0);
}

}  // namespace
}  // namespace mirewell
