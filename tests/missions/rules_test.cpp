// What the missions, the limitation and the welcome gifts ask for and pay.
#include "characters/growth_steps.h"
#include "characters/skills.h"
#include "home/scarecrows.h"
#include "mirewell/well.h"
#include "missions/limitation.h"
#include "missions/mission_book.h"
#include "missions/missions_test.h"
#include "missions/season_missions.h"
#include "missions/welcome_gifts.h"
#include "records/dungeon_attack_data.h"
#include "summon/lottery.h"

namespace mirewell {
namespace {

using MissionRules = MissionsTest;
using enum CountMission;

// Each rank asks for more and pays more gold. The rank alone is set, without any progress, as the
// sentence and the reward depend on it and not on the count.
TEST_F(MissionRules, TargetsAndRewardsRiseWithTheRank) {
  const struct {
    int rank;
    const char *draws, *monsters, *bosses;
    int64_t monsterGold, bossGold;
  } cases[] = {
      {1, "1", "20", "10", 1000, 2000}, {3, "11", "1074", "31", 3484, 6201}, {10, "59", "5389", "120", 12783, 22287}};
  for (const auto& [rank, draws, monsters, bosses, monsterGold, bossGold] : cases) {
    // The three missions keep separate ranks, so all of them are set for each case.
    counts().rank_GoldGachaMission = counts().rank_KillMonsterMission = counts().rank_KillBossMission = rank;
    EXPECT_EQ(line(Gold_Gacha)->sentence, fill("ノーマル召喚を{0}回行う", {draws}));
    EXPECT_EQ(line(Kill_Monster)->sentence, fill("モンスターを{0}匹討伐する", {monsters}));
    EXPECT_EQ(line(Kill_Boss)->sentence, fill("ボスモンスターを{0}匹討伐する", {bosses}));
    EXPECT_EQ(line(Kill_Monster)->reward, (Reward{Currency::Gold, monsterGold}));
    EXPECT_EQ(line(Kill_Boss)->reward, (Reward{Currency::Gold, bossGold}));
  }
}

// 億 stands for 100,000,000. Monsters get two decimals and bosses one, while 1,500,000 draws are
// still written out in full.
TEST_F(MissionRules, LargeCountsAreShortened) {
  counts().kill_Monster_Count_Mission = counts().kill_Boss_Count_Mission = 123'456'789;
  counts().gold_Gacha_Count_Mission = 1'500'000;
  EXPECT_EQ(line(Kill_Monster)->bar->text, "1.23億 / 20");
  EXPECT_EQ(line(Kill_Boss)->bar->text, "1.2億 / 10");
  EXPECT_EQ(line(Gold_Gacha)->bar->text, "1500000 / 1");
}

TEST_F(MissionRules, TheFloorMissionsEndAndTheBadgeWithThem) {
  saved<DungeonAttackData>().rearHighestReachedFloor = 700;
  // Reaching floor 700 pays several rewards, one for each step. They add up to 6000.
  receiveAll(RearDungeonReachFloor);
  EXPECT_EQ(purse().balance(Currency::BlueSpriteStone), 6000);
  // Rewards for the rear dungeon don't clear this task of the book. Those for new floors do, as
  // the check further down shows.
  EXPECT_FALSE(others().mission(BookMission::ReceiveRewardMainMission).cleared);

  // The limit of stamina doesn't start at zero, so the gain is measured from here.
  const int64_t most = purse().balance(Currency::MaxStamina);
  counts().reach_New_Floor_Count_Mission = 1010;
  receiveAll(Reach_New_Floor);
  EXPECT_EQ(purse().balance(Currency::MaxStamina), most + 400);
  EXPECT_TRUE(others().mission(BookMission::ReceiveRewardMainMission).cleared);

  // The starting companions have rewards waiting too. They have to be taken first, or the last
  // check would fail because of them.
  receiveAll(Get_Character);
  // When the last step is paid, the line of the mission disappears from the list.
  EXPECT_FALSE(line(Reach_New_Floor) || line(RearDungeonReachFloor));
  EXPECT_FALSE(countRewardWaits());
}

TEST_F(MissionRules, CompanionsAreCountedAsTheyAreAndWithoutYuina) {
  // Leaves Yuina as the one companion. She doesn't count, so no reward may wait.
  for (CharacterModel& c : saved<CharacterData>().CharacterDatas) c.is_Character_Get = c.characterName == "ユイナ";
  EXPECT_FALSE(countRewardWaits());
  welcome(*saved<CharacterData>().GetCharacterDataWithName("ベル"));
  // The one newcomer is worth one reward, and the second attempt finds nothing.
  EXPECT_TRUE(receiveCountReward(Get_Character));
  EXPECT_FALSE(receiveCountReward(Get_Character));
}

TEST_F(MissionRules, SummoningAndGrowthClearTheirMissions) {
  purse().earn(Currency::Gold, 2'000'000'000);
  purse().earn(Currency::Heart, 10'000'000);
  purse().earn(Currency::RainbowCrystal, 1'000'000);
  CharacterModel& yuina = *saved<CharacterData>().GetCharacterDataWithName("ユイナ");
  finish(summon(summonOffer("GoldSummon"), 1, world().random));
  // Five limit breaks are enough for the first reward of that mission, but not for a second.
  for (int i = 0; i < 5; ++i) finish(grow(GrowthWay::LimitBreak, yuina, world().random));
  // An attempt may leave the level where it is, so it is repeated up to level 20. The bound of 500
  // keeps the test from running forever.
  for (int i = 0; i < 500 && yuina.main_Skill_Level < 20; ++i)
    finish(enhanceSkill(yuina, {.protect = true}, world().random));
  // Reaching level 20 satisfies both skill missions, the one for level 10 and the one for mastery.
  // Each pays once.
  for (const CountMission mission : {Gold_Gacha, Limit_Break, Skill_10th_Level, Skill_Master}) {
    EXPECT_TRUE(receiveCountReward(mission)) << static_cast<int>(mission);
    EXPECT_FALSE(receiveCountReward(mission)) << static_cast<int>(mission);
  }
}

TEST_F(MissionRules, AScarecrowAndTheWellClearTheirTasksOfTheBook) {
  // The stones cover the first draw at 20, and the crystals the fee of 33 for restoring with one
  // artifact owned.
  purse().earn(Currency::Gold, 150'000);
  purse().earn(Currency::Stone, 100);
  purse().earn(Currency::RainbowCrystal, 100);
  finish(upgradeScarecrow(Scarecrow::Left, saved<ScarecrowNewData>().scarecrow_Rank));
  finish(artifactWell().draw(world().random));
  finish(artifactWell().restore(artifactWell().owned().front().number));
  EXPECT_TRUE(receiveBookReward(others(), BookMission::ScarecrowUpgrade));
  EXPECT_TRUE(receiveBookReward(others(), BookMission::RestorationArtifact));
}

TEST_F(MissionRules, TheLimitationReachesFromOneToAHundred) {
  const auto settings = limitationSettings();
  // 99 is above what a setting allows, so each one stops at its own highest level. Together they
  // make exactly 100.
  for (const LimitationSetting& setting : settings) setting.setLevel(limits(), 99);
  EXPECT_EQ(limits().total_Difficulty_Limitation(), 100);
  saveSoon();
  close();
  startAndEnter();
  // The settings were fetched before the restart but hold no values themselves. They read them
  // from the limits passed in, which come from the loaded save.
  EXPECT_EQ(settings[0].text(limits()), "1000層から生還");
  EXPECT_EQ(settings[1].text(limits()), "味方の攻撃力45%低下");
  EXPECT_EQ(settings[2].text(limits()), "味方のHP,全防御力30%低下");
  EXPECT_EQ(settings[6].text(limits()), "ボスモンスターの\nHP,全防御力1200上昇");

  // Two values that the settings don't offer. Repairing sets the floor to 100 and the attack to 0,
  // and the total falls from 100 to 19.
  limits().return_Fix_Floor = 150;
  limits().boss_Attack_UP.value = 250;
  repairLimitations(limits());
  EXPECT_EQ(limits().return_Fix_Floor, 100);
  EXPECT_EQ(limits().boss_Attack_UP.value, 0);
  EXPECT_EQ(limits().total_Difficulty_Limitation(), 19);

  releaseAllLimitations(limits());
  // Even with everything released the total is 1, not 0.
  EXPECT_EQ(limits().total_Difficulty_Limitation(), 1);
  EXPECT_EQ(settings[1].text(limits()), "味方の攻撃力低下なし");
}

TEST_F(MissionRules, EachStepOfTheLimitationIsPaidOnce) {
  // The amounts are running totals, as crystals are not reset between the cases. From 99 to 100
  // another 3000 are added, and beyond 100 nothing more is paid.
  for (const auto& [cleared, paid] : {std::pair{0, 0}, {45, 3000}, {99, 12'750}, {100, 15'750}, {120, 15'750}}) {
    limits().clear_Difficulty_Limitation = cleared;
    while (receiveLimitationReward(limits())) {
    }
    EXPECT_EQ(crystals(), paid) << cleared;
  }
}

// Dates are written as year, month and day in one number. The season runs from 15 December to 7
// January, both days included, so it can't be tested by the year alone.
TEST_F(MissionRules, TheSeasonReachesIntoTheNewYear) {
  for (const int date : {20251215, 20251231, 20260107}) EXPECT_TRUE(isInSeason(date)) << date;
  for (const int date : {0, 20251214, 20260108, 20260701}) EXPECT_FALSE(isInSeason(date)) << date;
}

TEST_F(MissionRules, NothingIsPaidThatIsNotDue) {
  EXPECT_FALSE(receiveBookReward(others(), BookMission::LimitationClear));
  EXPECT_FALSE(receiveSeasonReward(saved<ChristmasMissionData>().thisSeason(), ChristmasMission::DataBackUp));
  // A login time of zero means that no welcome gifts are running.
  others().loginTimeForWelcomeLoginBonus2023 = 0;
  EXPECT_TRUE(receiveWelcomeGifts(others()).empty());
  // Checked once for all three refusals: none of them may have paid crystals on the way.
  EXPECT_EQ(crystals(), 0);
}

}  // namespace
}  // namespace mirewell
