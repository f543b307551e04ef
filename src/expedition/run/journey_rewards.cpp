/*
 * Turns what a journey has achieved into lasting gains on the player's records. One table of
 * rules, indexed by a mission's condition, serves the mission's text, its count and its verdict
 * alike. creditClear pays the experience, passes the flags of fulfilled missions to claim and ends
 * in keepCarryOver, whose save also covers what was paid before it. The main mission's flag
 * doubles as the sign that a difficulty is cleared, and the automatic expedition adds up its
 * reward from that.
 */
#include "expedition/run/journey_rewards.h"

#include "economy/purse.h"
#include "economy/reward.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

using Run = const ExpeditionRun&;

int treasures(Run run) { return static_cast<int>(run.held().rows.size()); }
int curses(Run run) { return static_cast<int>(run.heldCurses().size()); }
int members(Run run) { return static_cast<int>(run.team().size()); }
// A template rather than a second parameter, since the table below holds plain function pointers
// that take nothing but the run.
template <SpaceType type>
int visits(Run run) {
  return run.visits(type);
}

// `atMost` turns the comparison round. A null `after` marks a mission without a number of its own:
// its text is `before` alone, and fulfilled compares the count with 0.
struct ConditionRule {
  int (*count)(Run);
  const char *before, *after;  // the mission's value stands between them, where there is something after it
  bool atMost = false;
};
// In the order of JourneyCondition.
constexpr ConditionRule rules[] = {
    {visits<SpaceType::Boss>, "ボスを倒して遠征をクリア", nullptr},
    {treasures, "お宝を", "個以上持ってクリア"},
    {treasures, "お宝", "個以下でクリア", true},
    {curses, "呪われたお宝を", "個以上持ってクリア"},
    {curses, "呪われたお宝", "個以下でクリア", true},
    {members, "仲間", "人以上でクリア"},
    {members, "仲間", "人以下でクリア", true},
    {visits<SpaceType::Event>, "イベントマスに", "回止まってクリア"},
    {visits<SpaceType::Trader>, "商人を", "回訪ねてクリア"},
    {visits<SpaceType::Trader>, "商人を一度も訪ねずにクリア", nullptr, true},
    {visits<SpaceType::StrongEnemy>, "強敵に", "回挑んでクリア"},
    {visits<SpaceType::Rest>, "休憩マスに", "回止まってクリア"},
    {[](Run run) { return run.victories; }, "戦闘に", "回勝ってクリア"},
    {[](Run run) { return run.actionPoints; }, "APを", "以上残してクリア"},
    {[](Run run) { return run.coins; }, "銀貨を", "枚以上残してクリア"},
};
// This compares only the number of rows. ruleOf indexes by the condition's value, so a new
// condition needs its row at the same place as in the enum.
static_assert(std::size(rules) == static_cast<size_t>(JourneyCondition::RemainingSilverCoin) + 1);

const ConditionRule& ruleOf(const JourneyMission& mission) { return rules[static_cast<size_t>(mission.condition)]; }

}  // namespace

// The record has a row for every difficulty once it is loaded.
ExpeditionModel& recordOf(const Difficulty& difficulty) {
  return *saved<ExpeditionModelData>().GetExpeditionData(difficulty.number);
}

// The sub missions are stored without the main one, so mission 2 is found at place 1; at() throws
// for a place the record lacks. The reference lets the caller change the flag in the record
// itself.
bool& received(ExpeditionModel& record, size_t mission) {
  return mission == 0 ? record.is_ReceivedMainMissionReward : record.is_ReceivedSubMissionReward.at(mission - 1);
}

// An upper bound of 2 treasures reads お宝2個以下でクリア, but one of 0 reads お宝なしでクリア, as the number and
// its unit are both replaced.
std::string missionText(const JourneyMission& mission) {
  const ConditionRule& rule = ruleOf(mission);
  if (!rule.after) return rule.before;
  return rule.before +
         (rule.atMost && mission.value == 0 ? "なしでクリア" : std::to_string(mission.value) + rule.after);
}

int missionCount(const JourneyMission& mission, const ExpeditionRun& run) { return ruleOf(mission).count(run); }

bool fulfilled(const JourneyMission& mission, const ExpeditionRun& run) {
  const ConditionRule& rule = ruleOf(mission);
  // With a bound of 0, the trader mission without a number demands no visit at all, while the boss
  // mission holds for whatever count there is.
  const int bound = rule.after ? mission.value : 0;
  return rule.atMost ? rule.count(run) <= bound : rule.count(run) >= bound;
}

std::array<bool, missionsPerDifficulty> creditClear(const ExpeditionRun& run) {
  purse().earn(Currency::Exp, run.difficulty.clearExp);
  std::array<bool, missionsPerDifficulty> won{};
  for (size_t i = 0; i < won.size(); ++i) {
    const JourneyMission& mission = run.difficulty.missions[i];
    // The left side is asked first, so claim is not called for an unfulfilled mission and its flag
    // stays open for a later journey.
    won[i] = fulfilled(mission, run) && claim(received(recordOf(run.difficulty), i), mission.reward);
  }
  keepCarryOver(run);
  return won;
}

void keepCarryOver(const ExpeditionRun& run) {
  const Difficulty& difficulty = run.difficulty;
  ExpeditionModel& record = recordOf(difficulty);
  // The coins measure the journey's length: at 20 a day, 12 days make 240, which replaces a record
  // of 200 but not one of 240. All three values change together and so stem from the same journey.
  if (const int coins = difficulty.carryCoinsPerDay * run.days; coins > record.carryoverSilverCoin) {
    const auto days = static_cast<float>(run.days);
    record.carryoverSilverCoin = coins;
    // The cast drops the fraction: 12 days at 5 days per pick are 2.4 and give 2 picks.
    record.additionalTreasureAmount = static_cast<int>(days / difficulty.carryDaysPerPick);
    record.additionalAP = static_cast<int>(days / difficulty.carryDaysPerActionPoint);
  }
  // Outside the condition, because creditClear needs this save even when the journey sets no new
  // record.
  saveSoon();
}

// --- the automatic expedition ----------------------------------------------------------------------------------------

bool anyDifficultyCleared() {
  return std::ranges::any_of(saved<ExpeditionModelData>().expeditionModelDatas,
                             &ExpeditionModel::is_ReceivedMainMissionReward);
}

bool autoExpeditionDue() { return anyDifficultyCleared() && !saved<OthersData>().is_ReceivedAutoExpeditionReward; }

AutoExpeditionReward autoExpeditionReward() {
  AutoExpeditionReward total;
  for (const Difficulty& difficulty : difficulties()) {
    if (!recordOf(difficulty).is_ReceivedMainMissionReward) continue;
    total.exp += difficulty.autoExp;
    total.gold += difficulty.autoGold;
    total.rokkahoju += difficulty.autoRokkahoju;
  }
  return total;
}

bool claimAutoExpedition() {
  if (!autoExpeditionDue()) return false;
  const AutoExpeditionReward total = autoExpeditionReward();
  // Set before the one save below, so that the mark and the three payments are stored together.
  saved<OthersData>().is_ReceivedAutoExpeditionReward = true;
  purse().earn(Currency::Exp, total.exp);
  purse().earn(Currency::Gold, total.gold);
  purse().earn(Currency::Rokkahoju, total.rokkahoju);
  saveSoon();
  return true;
}

}  // namespace mirewell
