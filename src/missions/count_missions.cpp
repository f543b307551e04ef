/*
 * Turns counters in the saved records into missions that go on rank by rank. A constant table ties
 * each mission to its count, its saved rank and the formulas for target and reward; the lines on
 * display, the test for a waiting reward and the payment all read from it. Only the rank is stored
 * as progress: targets and rewards are recomputed from it, so a change to a formula also changes
 * the missions of existing saves.
 */
#include "missions/count_missions.h"

#include <algorithm>
#include <cstdio>
#include <limits>

#include "core/number_text.h"
#include "engine/log.h"
#include "records/character_data.h"
#include "records/dungeon_attack_data.h"
#include "records/main_mission_data.h"
#include "records/others_data.h"
#include "records/told_values.h"

namespace mirewell {
namespace {

// The ceiling for numbers that grow by a factor. As the default lastTarget it also means that such
// a mission does not run out.
constexpr int64_t most = std::numeric_limits<int32_t>::max();

// A number that rises with the rank: each rank adds, then multiplies, and drops the fraction.
struct Rising {
  int64_t first, added = 0;
  double factor = 1;

  // Ranks start at 1, which gives first. With {1, 5, 1.07}, rank 2 gives 6 * 1.07 = 6.42, cut to
  // 6, and rank 3 gives 11 * 1.07 = 11.77, cut to 11. The fraction is lost at each rank, so a
  // closed formula with a power would give other numbers.
  int64_t at(int rank) const {
    if (factor == 1) return first + added * (rank - 1);
    int64_t value = first;
    // Stopping at the ceiling keeps the product well within 64 bits and spares high ranks needless
    // rounds.
    for (int i = 1; i < rank && value < most; ++i)
      value = static_cast<int64_t>(static_cast<double>(value + added) * factor);
    return std::min(value, most);
  }
};
constexpr Rising every(int64_t step) { return {step, step}; }

// --- what is counted -------------------------------------------------------------------------------------------------

template <int64_t MainMissionData::*counter>
int64_t counted() {
  return saved<MainMissionData>().*counter;
}

int64_t adventurers() {
  return std::ranges::count_if(saved<CharacterData>().CharacterDatas, [](const CharacterModel& c) {
    return c.is_Character_Get && c.characterName != heroine;  // it is she who gathers them
  });
}

int64_t limitBreaks() {
  constexpr int64_t mostOfOne = 15;
  const auto& characters = saved<CharacterData>().CharacterDatas;
  int64_t sum = 0;
  for (const CharacterModel& c : characters) sum += c.limit_Break_Count;
  // The cap applies to the sum and grows with the records: 10 characters allow 150.
  return std::min(sum, mostOfOne * std::ssize(characters));
}

// These two are counted anew each time, but saves have always told them.
const bool savesTellTheCounts = tellInSaves([] {
  saved<MainMissionData>().get_Character_Count_Mission = adventurers();
  saved<MainMissionData>().limit_Break_Count_Mission = limitBreaks();
});

int64_t rearFloor() { return saved<DungeonAttackData>().rearHighestReachedFloor; }

// --- how it is written -----------------------------------------------------------------------------------------------

using Writing = std::string (*)(int64_t);

constexpr int64_t oku = 100'000'000;

std::string inFull(int64_t n) { return std::to_string(n); }

// Cuts the second decimal off instead of rounding: 199,999,999 becomes 1.9億.
std::string oneDecimal(int64_t n) {
  if (n < oku) return numberText(n);
  return fill("{0}.{1}億", {std::to_string(n / oku), std::to_string(n % oku * 10 / oku)});
}

// Rounds, unlike oneDecimal: 199,999,999 becomes 2.00億.
std::string twoDecimals(int64_t n) {
  if (n < oku) return numberText(n);
  char text[32];
  std::snprintf(text, sizeof text, "%.2f億", static_cast<double>(n) / oku);
  return text;
}

// --- the table -------------------------------------------------------------------------------------------------------

struct Row {
  const char* sentence;
  int64_t (*count)();
  int MainMissionData::*rank;
  Rising target;
  Currency pays;
  Rising amount;
  Writing countBesideBar = nullptr;  // none: no bar
  int64_t lastTarget = most;
  Writing written = oneDecimal;

  // A reference into the save, so that receiveCountReward can raise the rank through it.
  int& rankNow() const { return saved<MainMissionData>().*rank; }
  int64_t targetNow() const { return target.at(rankNow()); }
  Reward rewardNow() const { return {pays, amount.at(rankNow())}; }
  // The last target itself still counts. With every(10) and a last target of 1000, rank 100 is
  // still open and rank 101, at 1010, is over.
  bool over() const { return targetNow() > lastTarget; }
  bool waits() const { return !over() && count() >= targetNow(); }
};

using enum Currency;
using M = MainMissionData;
// In the order of CountMission.
// clang-format off
constexpr Row rows[] = {
    {"{0}層に到達", counted<&M::reach_New_Floor_Count_Mission>, &M::rank_ReachNewFloorMission,
     every(10), MaxStamina, {4}, nullptr, 1000},
    {"冒険者を{0}人仲間にする", adventurers, &M::rank_Get_CharacterMission,
     every(1), MaxStamina, {2}},
    {"スキルレベルを{0}回10まで上げる", counted<&M::skill_10th_Level_Count_Mission>, &M::rank_Skill10thLevelMission,
     every(1), MaxStamina, {1}},
    {"スキルレベルを{0}回20まで上げる", counted<&M::skill_Master_Count_Mission>, &M::rank_SkillMasterMission,
     every(1), MaxStamina, {2}},
    {"ノーマル召喚を{0}回行う", counted<&M::gold_Gacha_Count_Mission>, &M::rank_GoldGachaMission,
     {1, 5, 1.07}, Stamina, {50}, inFull},
    {"限界突破を{0}回行う", limitBreaks, &M::rank_LimitBreakMission,
     every(5), RainbowCrystal, {50}, inFull},
    {"モンスターを{0}匹討伐する", counted<&M::kill_Monster_Count_Mission>, &M::rank_KillMonsterMission,
     {20, 500, 1.035}, Gold, {1000, 1200, 1.015}, twoDecimals, most, twoDecimals},
    {"ボスモンスターを{0}匹討伐する", counted<&M::kill_Boss_Count_Mission>, &M::rank_KillBossMission,
     {10, 10, 1.04}, Gold, {2000, 2000, 1.02}, oneDecimal},
    {"裏ダンジョンの{0}層に到達", rearFloor, &M::rank_RearDungeonReachNewFloorMission,
     every(100), BlueSpriteStone, {1000}, nullptr, 600},
};
// clang-format on

MissionLine lineOf(const Row& row) {
  const int64_t count = row.count(), target = row.targetNow();
  // The mission number is the row's distance from the start of the table, so row must be an
  // element of rows and not a copy. The state is never Done, because a paid reward leads to the
  // next rank.
  MissionLine line{.mission = static_cast<size_t>(&row - rows),
                   .state = missionState(row.waits(), false),
                   .sentence = fill(row.sentence, {row.written(target)}),
                   .reward = row.rewardNow(),
                   .rewardAmount = row.written(row.rewardNow().amount)};
  if (row.countBesideBar) {
    // The share is not capped: a count of 12 against a target of 10 gives 1.2.
    line.bar = {static_cast<double>(count) / static_cast<double>(target),
                row.countBesideBar(count) + " / " + row.written(target)};
  }
  return line;
}

}  // namespace

std::vector<MissionLine> countMissionLines() {
  std::vector<MissionLine> lines;
  for (const Row& row : rows) {
    if (!row.over()) lines.push_back(lineOf(row));
  }
  return lines;
}

bool countRewardWaits() { return std::ranges::any_of(rows, &Row::waits); }

bool receiveCountReward(CountMission mission) {
  const Row& row = rows[static_cast<size_t>(mission)];
  if (!row.waits()) return false;
  // Read before the rank rises, since rewardNow would otherwise give the next rank's reward. One
  // call pays one rank, so a count far ahead of its target leaves further rewards waiting.
  const Reward reward = row.rewardNow();
  ++row.rankNow();
  if (mission != CountMission::RearDungeonReachFloor) {
    saved<OthersData>().mission(BookMission::ReceiveRewardMainMission).cleared = true;
  }
  grant(reward);
  return true;
}

}  // namespace mirewell
