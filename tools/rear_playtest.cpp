// Plays the rear dungeon without a window and writes docs/rear_dungeon.md: the tables by which the bosses of
// data/dungeon/rear_dungeon.json are tuned.
//   build/rear_playtest > docs/rear_dungeon.md
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>

#include "characters/artifact_buffs.h"
#include "characters/battle_status.h"
#include "characters/growth.h"
#include "dungeon/run/run_records.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "party/rear_frames.h"
#include "records/currency_data.h"
#include "start/game.h"

namespace {

using namespace mirewell;

constexpr double hour = 3600;
constexpr double betweenRuns = 20;  // seconds to read the result and choose a goal
constexpr double staminaADay = 2100, otherExpADay = 100'000'000;

constexpr const char* introduction = R"(# How the rear dungeon plays

Written by a tool that plays it without a window. After a change of `data/dungeon/rear_dungeon.json`, or of how anyone fights:

    tools/prepare build rear_playtest && build/rear_playtest > docs/rear_dungeon.md

## How far a party gets that has just passed floor 1,000

It starts with six of the best at level 100: ten limit breaks, skills at 12, food level 100, artifacts at four fifths of their
levels, and 100 % from options and equipment. The player watches at the highest speed, skips, spends 2,100 stamina a day, buys
every frame that the blue stones pay for, and fills it with someone as strong. Every 12 days bring a limit break, a skill level
and 15 % from equipment, up to their ends. All experience, with 100 million a day from elsewhere, goes into levels. After a
defeat the player changes between a party with three healers and one with more strikers.

| Played | Day | Floor | Frames | Level | Runs | Blue stones a day |
|---|--:|--:|--:|--:|--:|--:|)";

constexpr const char* strengthIntroduction = R"(
## How strong a party must be

The strength with which most runs at the highest speed succeed; 1 is the party of the first day. The bosses heal themselves
and grow, so they fall quickly or never; each is met by the better of the two parties.

| Floors | Frames | The way there | The boss | Its fight, in seconds |
|---|--:|--:|--:|--:|)";

// Three healers outlast the way; a boss that heals itself asks for more strikers.
using Lineup = std::array<std::string, rearFrames>;
const std::array<Lineup, 2> lineups{{
    {"セリーネ", "アイラ", "セスラ", "クェンナ", "シトリー", "エルゼ", "メア", "ベル", "ニーナ", "こあくま", "モモ",
     "スー"},
    {"セリーネ", "アイラ", "こあくま", "エルゼ", "ニーナ", "ベル", "メア", "モモ", "セスラ", "シトリー", "クェンナ",
     "スー"},
}};
const Lineup& best = lineups.front();  // both are the same twelve

CharacterModel& character(const std::string& name) { return *saved<CharacterData>().GetCharacterDataWithName(name); }
DungeonChoice choice() { return choiceFor(rearDungeon()); }

void openFrames(int count, const Lineup& lineup) {
  PartyMember& party = saved<PartyMember>();
  party.rearDungeonPartyFrameUnlockedCount = count - freeRearFrames;
  party.rearParty = {};
  std::copy_n(lineup.begin(), count, party.rearParty.begin());
}

// What the other modes have given after so many steps of twelve days.
void equip(int steps) {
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
  const int64_t before = exp;
  while (true) {
    CharacterModel& c =
        character(*std::ranges::min_element(best, {}, [](auto& name) { return totalLevel(character(name)); }));
    const auto weakest = std::ranges::min_element(c.stats, {}, &Stat::level) - c.stats.begin();
    if (!pressLevelUp(c, static_cast<StatKind>(weakest), 1, exp)) break;
  }
  saved<CurrencyExpData>().totalExp -= before - exp;
}

void playOn() {
  double played = 0, days = 0;
  size_t defeats = 0;
  int runs = 0, wish = 10, blueStones = 0;
  for (const int hours : {1, 10, 100, 200}) {
    const double daysBefore = days;
    int allBlueStones = 0;
    while (played < hours * hour) {
      equip(static_cast<int>(days / 12));
      choice().goal = std::min(wish, lastRearFloor);
      choice().skip = true;
      choice().skipsLower = choice().goal < choice().highest / 100 * 100;
      DungeonRun run(beginRun(rearDungeon()), Random(static_cast<uint64_t>(++runs)));
      while (!run.ended()) {
        for (const RunEvent& event : run.advance()) credit(event);
      }
      const RunResult result = creditResult(run);
      played += static_cast<double>(run.stage().step) / stepsPerSecond + betweenRuns;
      const double passed = staminaPrice(choice(), result.goal) / staminaADay;
      days += passed;
      purse().earn(Currency::Exp, static_cast<int64_t>(passed * otherExpADay));
      wish = result.cleared ? result.goal / 10 * 10 + 10 : std::max(result.floor - 5, 1);
      blueStones += result.totals.special;
      allBlueStones += result.totals.special;
      defeats += !result.cleared;
      int frames = saved<PartyMember>().openRearFrames();
      if (const auto price = priceOfNextRearFrame(); price && blueStones >= *price) {
        blueStones -= static_cast<int>(*price);
        ++frames;
      }
      openFrames(frames, lineups[defeats % lineups.size()]);
      buyLevels();
    }
    std::printf("| %d h | %.0f | %d | %d | %d | %d | %.0f |\n", hours, days + 1, choice().highest,
                saved<PartyMember>().openRearFrames(), totalLevel(character(best.front())) / 4, runs,
                allBlueStones / (days - daysBefore));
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
    const float middle = std::sqrt(low * need.strength);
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
    if (cleared * 2 > tries) {
      need = {middle, steps / cleared / stepsPerSecond};
    } else {
      low = middle;
    }
  }
  return need;
}

void compareBosses() {
  DungeonRules harmless = rearDungeon();
  for (BossRow& boss : harmless.enemies.bosses) boss.strengths = {.maxHp = 1};
  int floor = 0;
  for (const int frames : {7, 8, 9, 9, 10, 10}) {  // as many as a player has by then
    floor += 100;
    openFrames(frames, lineups.front());
    const Need way = strengthFor(harmless, floor - 100, floor - 1);
    const Need healers = strengthFor(rearDungeon(), floor, floor);
    openFrames(frames, lineups.back());
    const Need boss = std::ranges::min(healers, strengthFor(rearDungeon(), floor, floor), {}, &Need::strength);
    std::printf("| %d to %d | %d | %.2f | %.2f | %.0f |\n", floor - 99, floor, frames, way.strength, boss.strength,
                boss.seconds);
  }
}

}  // namespace

int main() {
  setLogEcho(false);
  const auto folder = std::filesystem::temp_directory_path() / ("mirewell-rear-playtest-" + std::to_string(getpid()));
  {
    Game game({.saveFolder = folder, .seed = 1, .clock = 0}, Game::Mode::Driven);
    game.open();
    game.world().advance(0.1);
    startAnew();
    std::puts(introduction);
    playOn();
    startAnew();
    std::puts(strengthIntroduction);
    compareBosses();
  }
  std::filesystem::remove_all(folder);
}
