// Plays the rear dungeon without a window and writes docs/rear_dungeon.md: the tables by which the bosses of
// data/dungeon/rear_dungeon.json are tuned.
//   build/rear_playtest > docs/rear_dungeon.md
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

#include "characters/artifact_buffs.h"
#include "characters/battle_status.h"
#include "characters/growth.h"
#include "dungeon/run/run_records.h"
#include "economy/purse.h"
#include "party/rear_frames.h"
#include "records/currency_data.h"
#include "report.h"

namespace {

using namespace mirewell;

// Simulates months of play against the saved records of one NewGame and prints Markdown to
// standard output. main sets a starting party, lets a Career play run after run, and each run's
// result decides the next goal, lineup, frames and levels. Then it sets the starting party again,
// because the career has changed levels, gear and frames, and searches for the strength each
// stretch of floors asks for. Both halves hand their party over through the saved PartyMember
// record, so openFrames has to come before the run that is to use it.
constexpr double hour = 3600;
constexpr double betweenRuns = 20;  // seconds to read the result and choose a goal
// The introduction repeats both figures as text, so a change here needs one there.
constexpr double staminaADay = 2100, otherExpADay = 100'000'000;

// The text ends with the head of a table, and puts adds the line break. The rows must be printed
// next, with the same seven columns.
constexpr const char* introduction = R"(# How the rear dungeon plays

Written by a tool that plays it without a window. After a change of `data/dungeon/rear_dungeon.json`, or of how anyone fights:

    tools/prepare build rear_playtest && build/rear_playtest > docs/rear_dungeon.md

## How far a party gets that has just passed floor 1,000

It starts with six of the best at level 100: ten limit breaks, skills at 12, food level 100, artifacts at four fifths of their
levels, and 100 % from options and equipment. The player watches at the highest speed, skips, spends 2,100 stamina a day, buys
every frame that the blue stones pay for, and fills it with someone as strong. Every 12 days bring a limit break, a skill level
and 15 % from equipment, up to their ends. All experience, with 100 million a day from elsewhere, goes into levels. After a
defeat the player tries the next of three parties, from one with three healers to one of strikers. Gems, reincarnation and
bought stamina are left out, so a real party is stronger.

| Played | Day | Floor | Frames | Level | Runs | Blue stones a day |
|---|--:|--:|--:|--:|--:|--:|)";

constexpr const char* bossIntroduction = R"(
Until the last boss falls, the monsters' chance decides the blue stones: about 160 for a day's stamina, and twice as many on
skipped floors.

## When the bosses fall

| Floor | Day | Days before the boss |
|--:|--:|--:|)";

constexpr const char* strengthIntroduction = R"(
## How strong a party must be

The strength with which most runs at the highest speed succeed; 1 is the party of the first day. The bosses heal themselves
and grow, so they fall quickly or never; each need is that of the best of the three parties. What a boss asks for comes mostly
from its healing, not from its HP: those of 200 and 300 stay walls with no more HP than the first one has.

| Floors | Frames | The way there | The boss | Its fight, in seconds | Both in one run |
|---|--:|--:|--:|--:|--:|)";

// Three healers outlast the way; a boss that heals itself asks for more strikers, or for nothing else.
using Lineup = std::array<std::string, rearFrames>;
// Order matters: openFrames fills the frames from the front, so with seven frames the last five
// names stay out.
const std::array<Lineup, 3> lineups{{
    {"セリーネ", "アイラ", "セスラ", "クェンナ", "シトリー", "エルゼ", "メア", "ベル", "ニーナ", "こあくま", "モモ",
     "スー"},
    {"セリーネ", "アイラ", "こあくま", "エルゼ", "ニーナ", "ベル", "メア", "モモ", "セスラ", "シトリー", "クェンナ",
     "スー"},
    {"セリーネ", "こあくま", "エルゼ", "ニーナ", "ベル", "メア", "モモ", "シトリー", "アイラ", "スー", "セスラ",
     "クェンナ"},
}};
const Lineup& best = lineups.front();  // all are the same twelve

CharacterModel& character(const std::string& name) { return *saved<CharacterData>().GetCharacterDataWithName(name); }
DungeonChoice choice() { return choiceFor(rearDungeon()); }

// The record counts only the frames beyond the free ones, so count must lie between freeRearFrames
// and rearFrames. Emptying the party first removes whoever stood behind the new count.
void openFrames(int count, const Lineup& lineup) {
  PartyMember& party = saved<PartyMember>();
  party.rearDungeonPartyFrameUnlockedCount = count - freeRearFrames;
  party.rearParty = {};
  std::copy_n(lineup.begin(), count, party.rearParty.begin());
}

// What the other modes have given after so many steps of twelve days.
void equip(int steps) {
  // All values follow from steps alone and are set, not added, so calling this before every run is
  // harmless. After 5 steps ripe is 0.5: artifacts stand at 0.9 of their highest level, options at
  // 175, the limit break at 2.5 and skills at 17. Skills end after 8 steps, ripe after 10.
  const float ripe = std::min(1.0f, static_cast<float>(steps) / 10);
  for (const ArtifactRow& row : artifactTable()) {
    ArtifactModel& artifact = *saved<ArtifactData>().GetArtifactData(row.number);
    setLevel(artifact, static_cast<int>(static_cast<float>(highestLevel(artifact)) * (0.8f + 0.2f * ripe)));
  }
  for (const std::string& name : best) {
    CharacterModel& c = character(name);
    c.is_Character_Get = true;
    c.limit_Break_Buff = 2 + 0.1f * static_cast<float>(std::min(steps, 5));
    c.main_Skill_Level = c.sub_Skill_Level = std::min(12 + steps, 20);
    c.foodLevel = 100;
    c.levelCapReleaseCount = 2;
    c.arousalCount = 4;
    size_t slot = 0;
    for (const char* type : {"最大HP", "攻撃力", "防御力", "クリダメ"})
      c.options[slot++] = {.type = type, .value = 100 + 150 * ripe};
    refreshSkillValues(c);
  }
}

// Levels go back to 100 for all twelve, also for those without a frame yet, since buyLevels raises
// them too.
void startAnew() {
  for (const std::string& name : best) {
    for (Stat& stat : character(name).stats) stat.level = 100;
    regrow(character(name));
  }
  equip(0);
  openFrames(freeRearFrames, best);
  choice().speed = highestSpeed;
}

void buyLevels() {
  int64_t exp = purse().balance(Currency::Exp);
  // The lead is zero or less up to the cap: a total of 400 gives -80 under a cap of 120 and 0
  // under a cap of 100, so the first of the two is served first.
  const int64_t before = exp;
  // The one who is furthest from the cap, which is lower for some.
  const auto lead = [](const std::string& name) { return totalLevel(character(name)) - 4 * levelCap(character(name)); };
  // One level at a time goes to the weakest stat of whoever is furthest behind, which keeps all
  // twelve close together. The first refused press ends the buying. The price comes off the local
  // exp, and the record is charged once afterwards.
  while (true) {
    CharacterModel& c = character(*std::ranges::min_element(best, {}, lead));
    const auto weakest = std::ranges::min_element(c.stats, {}, &Stat::level) - c.stats.begin();
    if (!pressLevelUp(c, static_cast<StatKind>(weakest), 1, exp)) break;
  }
  saved<CurrencyExpData>().totalExp -= before - exp;
}

// One player's months in the rear dungeon.
class Career {
 public:
  // Two clocks: played counts seconds at the screen, days grows with the stamina spent.
  double played = 0, days = 0;
  int runs = 0, allBlueStones = 0;
  std::map<int, double> firstMet, firstBeaten;  // days, by the boss's floor

  void playARun() {
    equip(static_cast<int>(days / 12));
    choice().goal = std::min(wish_, lastRearFloor);
    choice().skip = true;
    // With a highest floor of 250, a goal of 180 lies below 200 and sets this; a goal of 210 does
    // not.
    choice().skipsLower = choice().goal < choice().highest / 100 * 100;
    // The run's number is its seed, so the same data gives the same career again.
    DungeonRun run(beginRun(rearDungeon()), Random(static_cast<uint64_t>(++runs)));
    while (!run.ended()) {
      for (const RunEvent& event : run.advance()) credit(event);
    }
    played += static_cast<double>(run.stage().step) / stepsPerSecond + betweenRuns;
    // learn comes first: it brings the blue stones for a frame, the defeat that changes the lineup
    // and the experience for levels.
    learn(creditResult(run));
    openFrames(framesPaidFor(), lineups[defeats_ % lineups.size()]);
    buyLevels();
  }

 private:
  void learn(const RunResult& result) {
    // A run of 210 stamina takes a tenth of a day and so brings 10 million experience from
    // elsewhere.
    const double passed = staminaPrice(choice(), result.goal) / staminaADay;
    days += passed;
    purse().earn(Currency::Exp, static_cast<int64_t>(passed * otherExpADay));
    // Success at 42 leads to 50, and at 50 to 60. A defeat on floor 47 leads back to 42, and never
    // below 1.
    wish_ = result.cleared ? result.goal / 10 * 10 + 10 : std::max(result.floor - 5, 1);
    blueStones_ += result.totals.special;
    allBlueStones += result.totals.special;
    defeats_ += !result.cleared;
    // try_emplace keeps the first day for each hundred. Floors below 100 fall under key 0, which
    // playOn leaves out.
    firstMet.try_emplace(result.floor / 100 * 100, days);
    firstBeaten.try_emplace(choice().highest / 100 * 100, days);
  }

  // Buys at most one frame after a run and keeps the rest of the stones; allBlueStones still
  // counts those spent.
  int framesPaidFor() {
    const int frames = saved<PartyMember>().openRearFrames();
    const auto price = priceOfNextRearFrame();
    if (!price || blueStones_ < *price) return frames;
    blueStones_ -= static_cast<int>(*price);
    return frames + 1;
  }

  size_t defeats_ = 0;
  int wish_ = 10, blueStones_ = 0;
};

void playOn() {
  Career career;
  for (const int hours : {1, 10, 100, 110}) {
    // The copy makes the last column a rate since the row before: the row of 110 h shows only the
    // last ten hours.
    const Career before = career;
    while (career.played < hours * hour) career.playARun();
    std::printf("| %d h | %.0f | %d | %d | %d | %d | %.0f |\n", hours, career.days + 1, choice().highest,
                saved<PartyMember>().openRearFrames(), totalLevel(character(best.front())) / 4, career.runs,
                (career.allBlueStones - before.allBlueStones) / (career.days - before.days));
  }
  std::puts(bossIntroduction);
  for (const auto& [floor, day] : career.firstBeaten) {
    if (floor > 0) std::printf("| %d | %.0f | %.0f |\n", floor, day + 1, day - career.firstMet[floor]);
  }
}

struct Need {
  float strength = 0;
  double seconds = 0;
};
// The least strength with which most of a few runs succeed.
Need strengthFor(const DungeonRules& rules, int from, int goal) {
  constexpr int tries = 5, halvings = 9;
  float low = 0.2f;
  Need need{.strength = 8};
  for (int i = 0; i < halvings; ++i) {
    // The search halves ratios, not differences: the first middle between 0.2 and 8 is about 1.26,
    // and nine halvings leave the answer within about 1 %. need.strength is the upper end; if no
    // try succeeds it stays 8, with 0 seconds.
    const float middle = std::sqrt(low * need.strength);
    // Made afresh for each try, because the stats are scaled in place. The seeds are the same for
    // every strength, so luck does not blur the comparison.
    RunSetup setup = beginRun(rules);
    setup.skipFrom = from;
    setup.goal = goal;
    for (auto& figure : setup.party) {
      if (!figure) continue;
      for (FigureValues::Grown* stat : {&figure->maxHp, &figure->attack, &figure->defence}) {
        stat->value = static_cast<int>(static_cast<float>(stat->value) * middle);
      }
    }
    int cleared = 0;
    double steps = 0;
    for (uint64_t seed = 1; seed <= tries; ++seed) {
      DungeonRun run(setup, Random(seed));
      while (!run.ended()) run.advance();
      cleared += run.cleared();
      if (run.cleared()) steps += static_cast<double>(run.stage().step);
    }
    // Three of five are enough, two are not. The seconds are the mean of the successful runs only.
    if (cleared * 2 > tries) {
      need = {middle, steps / cleared / stepsPerSecond};
    } else {
      low = middle;
    }
  }
  return need;
}

// What the best of the parties needs.
Need leastStrengthFor(const DungeonRules& rules, int frames, int from, int goal) {
  std::vector<Need> needs;
  for (const Lineup& lineup : lineups) {
    openFrames(frames, lineup);
    needs.push_back(strengthFor(rules, from, goal));
  }
  return std::ranges::min(needs, {}, &Need::strength);
}

void compareBosses() {
  DungeonRules harmless = rearDungeon();
  // Changes a copy of the rules: bosses keep only a maxHp of 1, so that the column for the way
  // leaves their strength out.
  for (BossRow& boss : harmless.enemies.bosses) boss.strengths = {.maxHp = 1};
  int floor = 0;
  // Each entry stands for the next hundred floors: the first measures 0 to 99, then 100 alone,
  // then both in one run.
  for (const int frames : {7, 8, 9, 9, 10, 12}) {  // as many as a player has by then
    floor += 100;
    const Need way = leastStrengthFor(harmless, frames, floor - 100, floor - 1);
    const Need boss = leastStrengthFor(rearDungeon(), frames, floor, floor);
    const Need both = leastStrengthFor(rearDungeon(), frames, floor - 100, floor);
    std::printf("| %d to %d | %d | %.2f | %.2f | %.0f | %.2f |\n", floor - 99, floor, frames, way.strength,
                boss.strength, boss.seconds, both.strength);
  }
}

}  // namespace

int main() {
  const NewGame game;
  startAnew();
  std::puts(introduction);
  playOn();
  startAnew();
  std::puts(strengthIntroduction);
  compareBosses();
}
