// The steps of growth and the skills, as rules: their prices, their ends and their chances.
#include "characters/growth_steps.h"

#include <set>

#include "characters/growth.h"
#include "characters/growth_grades.h"
#include "characters/options.h"
#include "characters/skills.h"
#include "economy/purse.h"
#include "game_test.h"
#include "records/artifact_data.h"
#include "records/main_mission_data.h"

namespace mirewell {
namespace {

using enum GrowthWay;
using enum Currency;
using Price = std::vector<Amount>;

// Works the growth and skill rules on characters that are copies outside the save, paid from the
// saved purse. Most tests set an exact balance with own, take one step, and check both the outcome
// and what is left. Where chance decides, load first turns the generator to the wanted roll, so it
// has to be the last call before the step.
class GrowthSteps : public GameTest {
 protected:
  void SetUp() override { start(); }

  static CharacterModel ofRarity(int rarity) {
    return newCharacter(*lookUp(characterTable(), &CharacterRow::rarity, rarity));
  }
  // The levels alone do not change the stats. Their values follow with regrow.
  static void levelTo(CharacterModel& c, int level) {
    for (Stat& stat : c.stats) stat.level = level;
    regrow(c);
  }
  // Sets each balance exactly, downwards too, as the difference may be negative.
  static void own(const Price& amounts) {
    for (const auto& [kind, amount] : amounts) purse().earn(kind, amount - purse().balance(kind));
  }
  // Takes the result without awaiting it, which needs the growth to have finished by the time grow
  // returns.
  GrowthOutcome take(GrowthWay way, CharacterModel& c) { return grow(way, c, random).await_resume(); }
  SkillOutcome enhance(CharacterModel& c, bool protect, SkillSide side = SkillSide::Main) {
    return enhanceSkill(c, {side, protect}, random).await_resume();
  }
  // The next roll of a hundred will be this one.
  void load(int roll) {
    while (Random(random).between(1, 100) != roll) random.share();
  }

  // Shared by all draws of a test. The search in load tries each roll on a copy, so the roll it
  // finds is still there for the code under test.
  Random random{1};
};

TEST_F(GrowthSteps, HaveTheirPrices) {
  const struct {
    GrowthWay way;
    int rarity, taken, locked;
    Price price;
  } cases[] = {
      {LimitBreak, 5, 1, 0, {{Heart, 5250}}},
      {LimitBreak, 1, 0, 0, {{Heart, 50}}},
      {LimitBreak, 1, 10, 0, {{EvilDragonScale, 100}, {Heart, 31185}}},
      {LimitBreak, 5, 14, 0, {{EvilDragonSpiritStone, 1300}, {Heart, 1'060'000}}},
      {EnhanceCharacteristic, 5, 19, 0, {{Rokkahoju, 951}}},
      {EnhanceCharacteristic, 2, 10, 0, {{Rokkahoju, 41}}},
      {Arousal, 5, 7, 0, {{Rokkahoju, 381}}},
      {Arousal, 3, 5, 0, {{Rokkahoju, 65}}},
      {LevelCapRelease, 4, 1, 0, {{Rokkahoju, 1600}}},
      {OptionChange, 5, 1, 1, {{Rokkahoju, 3}, {Gold, 300'000}}},
      {OptionChange, 5, 4, 2, {{Rokkahoju, 54}, {Gold, 2'490'000}}},
      {OptionChange, 5, 8, 7, {{Rokkahoju, 676}, {Gold, 16'120'000}}},
      {OptionEnhance, 5, 3, 0, {{Rokkahoju, 17}, {Gold, 740'000}}},
      {OptionEnhance, 5, 8, 7, {{Rokkahoju, 323}, {Gold, 11'540'000}}},
  };
  for (const auto& [way, rarity, taken, locked, price] : cases) {
    CharacterModel c = ofRarity(rarity);
    // All counters get the same number. Only the one that belongs to the way under test decides
    // the price.
    c.limit_Break_Count = c.characteristicLevel = c.arousalCount = c.levelCapReleaseCount = taken;
    for (size_t i = 0; i < static_cast<size_t>(locked); ++i) {
      // For a change an option counts as locked by its flag, for an enhancement by having reached
      // the highest rank.
      way == OptionChange ? void(c.options[i].lockedChange = true) : void(c.options[i].rank = enhanceMaxRank);
    }
    EXPECT_EQ(toJson(offerOf(way, c).price), toJson(price)) << static_cast<int>(way) << " " << rarity << " " << taken;
  }
}

TEST_F(GrowthSteps, PayExactlyWhatTheyShowOrNothingAndStopAtTheirEnd) {
  const std::pair<GrowthWay, int> ends[] = {
      {LimitBreak, 15}, {EnhanceCharacteristic, 20}, {Arousal, 7}, {LevelCapRelease, 2}, {Reincarnation, 2}};
  // One character goes through all the ways in turn and keeps what the earlier ones gave.
  CharacterModel c = ofRarity(4);
  for (const auto& [way, end] : ends) {
    int grown = 0;
    // Levels are filled up to the cap before every offer, because a released cap moves upwards and
    // a rebirth takes the levels away.
    for (levelTo(c, levelCap(c)); offerOf(way, c).bar == GrowthBar::None; levelTo(c, levelCap(c))) {
      const Price price = offerOf(way, c).price;
      own(price);
      // A step without a price has nothing that could be one short.
      if (!price.empty()) {
        purse().earn(price.back().kind, -1);
        EXPECT_EQ(take(way, c), GrowthOutcome::NotTried);
        purse().earn(price.back().kind, 1);
      }
      const GrowthOutcome outcome = take(way, c);
      ASSERT_NE(outcome, GrowthOutcome::NotTried);
      // A failed try is paid but does not count, so the loop may run more often than the end says.
      grown += outcome == GrowthOutcome::Grown;
      // Exactly the price was owned, so zero shows that it was taken in full, and that the refused
      // try before had taken nothing.
      for (const Amount& paid : price) EXPECT_EQ(purse().balance(paid.kind), 0);
    }
    EXPECT_EQ(grown, end);
    EXPECT_EQ(take(way, c), GrowthOutcome::NotTried);
  }
  EXPECT_NEAR(c.limit_Break_Buff, 2.5, 0.001);
  EXPECT_EQ(characteristicPercent(c), "70%");
}

TEST_F(GrowthSteps, ArousalFailsAtTheRatioItselfAndIsPaidAllTheSame) {
  CharacterModel c = ofRarity(1);
  own({{Rokkahoju, 2}});
  // A roll of 95 still fails and 94 succeeds. Both tries cost 1, which uses up the 2.
  load(95);
  EXPECT_EQ(take(Arousal, c), GrowthOutcome::Failed);
  load(94);
  EXPECT_EQ(take(Arousal, c), GrowthOutcome::Grown);
  EXPECT_EQ(purse().balance(Rokkahoju), 0);
  ASSERT_EQ(c.arousalCount, 1);
  EXPECT_EQ(c.options[0].rank, 1);
}

TEST_F(GrowthSteps, OptionsKeepWhatIsLockedAndWhatTheModeDoesNotDraw) {
  CharacterModel healer = newCharacter(*characterRow("セスラ"));
  healer.arousalCount = 2;
  // This option is locked against changes only. Enhancing may still draw it, as the second half of
  // the test shows.
  healer.options[0] = {"クリ率", 7, 0.84f, false, true};
  healer.options[1] = {"防御力", 25, 30};
  std::set<std::string> seen;
  for (int i = 0; i < 100; ++i) {
    redrawOptions(healer, OptionMode::Change, random);
    seen.insert(optionText(healer.options[1]));
  }
  // A change draws a new kind and keeps the rank, so each text shows the value for rank 25. A
  // healer can draw healing but not attack.
  EXPECT_EQ(seen, (std::set<std::string>{"回復力＋30%", "最大HP＋30%", "防御力＋30%", "被ダメ減＋5%", "クリ率＋3%",
                                         "クリダメ＋9%"}));
  EXPECT_EQ(optionText(healer.options[0]), "クリ率＋0.84%");

  // Enhancing draws the rank and keeps the kind. Rank 7 gives 0.84, which is 0.12 a rank, and rank
  // 25 therefore 3.
  for (int i = 0; i < 300; ++i) redrawOptions(healer, OptionMode::Enhance, random);
  EXPECT_EQ(optionText(healer.options[0]), "クリ率＋3%") << "the highest rank stays once it is drawn";
  switchLock(healer.options[0], OptionMode::Enhance);
  EXPECT_TRUE(healer.options[0].lockedEnhance);
  // One option is locked by hand. The other has reached the highest rank, which counts as locked
  // here.
  EXPECT_EQ(offerOf(OptionEnhance, healer).bar, GrowthBar::AllLocked);
}

TEST_F(GrowthSteps, AResetReturnsTheExperienceAndARebirthDoesNot) {
  CharacterModel c = ofRarity(2);
  EXPECT_EQ(offerOf(LevelReset, c).bar, GrowthBar::NoLevels);
  c.levelCapReleaseCount = 2;
  levelTo(c, levelCap(c));
  c.totalConsumeExp = 500;
  CharacterModel reborn = c;
  // A single stat one level below the cap is enough to refuse the rebirth.
  --reborn.stats[3].level;
  EXPECT_EQ(take(Reincarnation, reborn), GrowthOutcome::NotTried);
  ++reborn.stats[3].level;
  EXPECT_EQ(take(Reincarnation, reborn), GrowthOutcome::Grown);
  // Level 1 in each of the four stats.
  EXPECT_EQ(totalLevel(reborn), 4);
  EXPECT_EQ(levelCap(reborn), levelCap(c)) << "what was released stays";
  // The copy carried the same 500 consumed experience, and the rebirth gave none of it back.
  EXPECT_EQ(purse().balance(Exp), 0);

  own({{RainbowCrystal, 300}});
  EXPECT_EQ(take(LevelReset, c), GrowthOutcome::Grown);
  EXPECT_EQ(purse().balance(Exp), 500);
  EXPECT_EQ(purse().balance(RainbowCrystal), 0);
}

// A roll up to 100 minus the chance fails, so at level 19 with its 10 %, 90 fails and 91 succeeds.
// Failing costs a level at 5, 11 and 19, but not at 1, 4 or 10, and there protection takes no
// crystals. At 9 it is paid although the try succeeds.
TEST_F(GrowthSteps, ASkillRisesStaysOrFallsAndProtectionIsPaidOnlyWhereItProtects) {
  const struct {
    int level, roll;
    bool protect;
    int after, crystals;
  } cases[] = {{1, 10, false, 1, 0},    {1, 11, false, 2, 0},   {4, 25, true, 4, 0},   {5, 30, false, 4, 0},
               {5, 30, true, 5, 75},    {9, 61, true, 10, 200}, {10, 65, true, 10, 0}, {11, 70, false, 10, 0},
               {19, 90, true, 19, 500}, {19, 91, false, 20, 0}};
  for (const auto& [level, roll, protect, after, crystals] : cases) {
    CharacterModel c = ofRarity(5);
    c.main_Skill_Level = level;
    refreshSkillValues(c);
    // The price of gold depends on the level, so the level has to be set before this line.
    own({skillGold(c, SkillSide::Main), {RainbowCrystal, 500}});
    load(roll);
    enhance(c, protect);
    EXPECT_EQ(c.main_Skill_Level, after) << level;
    EXPECT_EQ(c.mainSkill_Current1stValue, skillValue(c.row().mainSkill.first, after));
    EXPECT_EQ(purse().balance(Gold), 0);
    EXPECT_EQ(purse().balance(RainbowCrystal), 500 - crystals) << level;
  }
  // Only the rise from 9 to 10 counts. Staying at 10 or falling back to it from 11 does not, and
  // the master mission counts the rise from 19 to 20.
  EXPECT_EQ(saved<MainMissionData>().skill_10th_Level_Count_Mission, 1);
  EXPECT_EQ(saved<MainMissionData>().skill_Master_Count_Mission, 1);
}

TEST_F(GrowthSteps, ASkillTakesGoldAndProtectionTogetherOrNeither) {
  CharacterModel c = ofRarity(5);
  c.main_Skill_Level = 4;
  EXPECT_EQ(skillGold(c, SkillSide::Main).amount, 49900);
  c.main_Skill_Level = 5;
  protectsWithStone(SkillSide::Main) = true;
  own({{Gold, 1'000'000'000}, {ProtectionStone, 0}});
  // There is plenty of gold but no stone, so the try is refused as a whole and the gold checked
  // below stays complete.
  EXPECT_EQ(enhance(c, true), SkillOutcome::NotTried);
  // The last level, where even an unprotected try is refused.
  c.main_Skill_Level = 20;
  EXPECT_EQ(enhance(c, false), SkillOutcome::NotTried);
  EXPECT_EQ(purse().balance(Gold), 1'000'000'000);

  c.sub_Skill_Level = 5;
  own({{RainbowCrystal, 75}});
  enhance(c, true, SkillSide::Sub);
  EXPECT_EQ(purse().balance(RainbowCrystal), 0) << "only the main skill is protected with stones";
}

TEST_F(GrowthSteps, TheAnvilRaisesEveryChance) {
  ArtifactModel& anvil = *saved<ArtifactData>().GetArtifactData(4);
  anvil.current_Buff_Int = 25;
  // The buff is already set, but an artifact that is not acquired adds nothing: the chance stays
  // at 10 %.
  EXPECT_EQ(skillChance(19), 10) << "it is not won yet";
  anvil.is_artifact_Get = true;
  // The list receives a copy, so the buff and the flag have to be set before.
  saved<ArtifactData>().ArtifactDatas_Acquired.push_back(anvil);
  // The 25 points are added to each chance and the sum ends at 100: 10 becomes 35, while 90 would
  // become 115.
  EXPECT_EQ((std::array{skillChance(1), skillChance(3), skillChance(19)}), (std::array{100, 100, 35}));
}

// Grades are read from the character's row, so they do not depend on levels or other growth.
TEST_F(GrowthSteps, GradesTellTheStrongFromTheWeak) {
  EXPECT_EQ(growthGrade(*characterRow("シトリー"), StatKind::Attack), "S");
  EXPECT_EQ(growthGrade(*characterRow("プラリネ"), StatKind::MaxHp), "E");
}

}  // namespace
}  // namespace mirewell
