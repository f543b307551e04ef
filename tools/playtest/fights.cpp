// A player's fights: the two dungeons, the limitation, and total war.
#include "dungeon/run/run_records.h"
#include "economy/stamina.h"
#include "habits.h"
#include "missions/limitation.h"
#include "total_war/war_attacks.h"
#include "total_war/war_battle.h"
#include "total_war/war_rewards.h"

namespace mirewell {
namespace {

constexpr double betweenRuns = 12;  // seconds to read the result and choose a goal
constexpr double betweenAutoRuns = 5;

DungeonAttackData& dungeon() { return saved<DungeonAttackData>(); }
Random diceFor(Regular& player) { return Random(static_cast<uint64_t>(player.random.between(0, 1'000'000'000))); }

DungeonEntry entryOf(const DungeonRules& rules) {
  return {dungeon(), saved<LimitationData>(), saved<OthersData>(), choiceFor(rules)};
}

// Runs that skip are the ones that a refill is bought for.
bool payStamina(Regular& player, const DungeonChoice& choice) {
  while (!Run_ConsumeStamina(choice.price)) {
    if (!player.refills || !choice.skip || atOnce(buyStamina(refillOnce)) != Paid) return false;
    player.tap(2);
  }
  return true;
}

// The run that the entry is set to. None without the stamina for it.
std::optional<RunResult> run(Regular& player, const DungeonRules& rules, double pause = betweenRuns) {
  if (!payStamina(player, choiceFor(rules))) return std::nullopt;
  player.keepBooks();
  choiceFor(rules).speed = highestSpeed;
  DungeonRun run(beginRun(rules), diceFor(player));
  while (!run.ended()) {
    for (const RunEvent& event : run.advance()) credit(event);
  }
  const RunResult result = creditResult(run);
  player.takeTime(static_cast<double>(run.stage().step) / stepsPerSecond + pause);
  return result;
}

const DungeonRules& enter(Regular& player, bool rear) {
  player.turnTo(rear ? "Rear dungeon" : "Dungeon");
  return rear ? rearDungeon() : mainDungeon();
}

// With the skip, as soon as there is one.
DungeonEntry quickEntryOf(const DungeonRules& rules) {
  DungeonEntry entry = entryOf(rules);
  if (!choiceFor(rules).skip) entry.switchSkip();
  return entry;
}

// To the full hundred that the skip leads to: it takes seconds, and pays all that lies above. The morning's stamina
// is for the main dungeon's stones and crystals, the rest for blue stones.
bool runShort(Regular& player) {
  const DungeonRules& rules = enter(player, !player.morning && dungeon().rearHighestReachedFloor >= 100);
  DungeonEntry entry = quickEntryOf(rules);
  if (!choiceFor(rules).skip) return false;
  entry.chooseGoal(entry.lowestGoal());
  return run(player, rules, betweenAutoRuns).has_value();
}

// A little further after each success. A defeat loses the loot: it sends the player on short runs, to buy levels, and
// then to the floor before. In the rear dungeon, where a try is three times as dear, one defeat is enough for a visit.
bool pressOn(Regular& player) {
  constexpr int longestStride = 20, shortRunsAfterDefeat = 2;
  const DungeonRules& rules = enter(player, rearDungeonIsOpen());
  const DungeonChoice choice = choiceFor(rules);
  quickEntryOf(rules).chooseGoal(std::min(player.nextGoal, choice.highest + longestStride));
  const auto result = run(player, rules);
  if (!result) return false;
  if (result->cleared) {
    player.nextGoal = result->goal + std::clamp(result->goal / 4, 2, longestStride);
    return true;
  }
  player.nextGoal = std::max(result->floor - 1, choice.skip ? choice.highest + 1 : 1);
  for (int i = 0; i < shortRunsAfterDefeat; ++i) runShort(player);
  player.turnTo("Growth");
  if (!player.inAHurry()) buyLevels(player);
  return !rearDungeonIsOpen();
}

// --- the limitation --------------------------------------------------------------------------------------------------

// The hardest that the party can be trusted with, if every point of a handicap is as hard as so many floors.
LimitationData hardestLimitation(int depth) {
  constexpr int floorsAPoint = 15, margin = 20;
  const auto settings = limitationSettings();
  LimitationData best = saved<LimitationData>();
  releaseAllLimitations(best);
  for (int level = 0; level <= settings.front().highestLevel; ++level) {
    LimitationData limits = best;
    releaseAllLimitations(limits);
    settings.front().setLevel(limits, level);
    int points = (depth - margin - limits.return_Fix_Floor) / floorsAPoint;
    if (limits.return_Fix_Floor + margin > depth) break;
    for (const LimitationSetting& handicap : settings.subspan(1)) {
      handicap.setLevel(limits, points);
      points -= handicap.level(limits);
    }
    if (limits.total_Difficulty_Limitation() > best.total_Difficulty_Limitation()) best = limits;
  }
  return best;
}

// It cannot skip and takes long, so only for several steps at once.
void tryLimitation(Regular& player) {
  constexpr int fewestSteps = 4, floorsAfterDefeat = 25;
  const int depth = highestFloor() + dungeon().rearHighestReachedFloor;
  if (depth < std::max(player.limitationFailedAt, 100) + floorsAfterDefeat) return;
  const LimitationData hardest = hardestLimitation(depth);
  const int cleared = hardest.clear_Difficulty_Limitation;
  if (cleared > 0 && hardest.total_Difficulty_Limitation() < cleared + fewestSteps) return;
  saved<LimitationData>() = hardest;
  DungeonEntry entry = entryOf(mainDungeon());
  if (dungeon().is_DungeonSkipActive) entry.switchSkip();
  entry.switchLimitation();
  if (const auto result = run(player, mainDungeon()); result && !result->cleared) player.limitationFailedAt = depth;
  entry.switchLimitation();
}

}  // namespace

// A third of the visit goes into new floors, and all of it while there is no skip. Short runs use up the stamina.
void runDungeons(Regular& player) {
  if (!player.isLate()) tryLimitation(player);
  const double forTheRest = highestFloor() < 100 ? 0 : player.secondsLeft - player.secondsAVisit() / 3;
  while (player.secondsLeft > forTheRest && !player.isLate() && pressOn(player)) {
  }
  while (!player.isLate() && runShort(player)) {
  }
}

void fightTotalWar(Regular& player) {
  TotalWarData& war = saved<TotalWarData>();
  if (!totalWarIsOpen(dungeon()) || !useAttack(war)) return;
  WarBattle battle(warSetup(saved<CharacterData>(), belongings()), warSpeed(10), diceFor(player));
  int steps = 0;
  for (; !battle.over(); ++steps) battle.advance();
  settleWar(war, battle.total());
  player.takeTime(1.0 * steps / stepsPerSecond + betweenRuns);
  while (receiveCumulativeReward(war)) player.tap(2);
}

}  // namespace mirewell
