// How strong a party must be for each hundred floors of the two dungeons, and for their boss.
#include <cmath>

#include "characters/figure_values.h"
#include "characters/growth.h"
#include "characters/skills.h"
#include "dungeon/run/run_records.h"
#include "engine/clock.h"
#include "party/rear_frames.h"
#include "players/artifacts.h"
#include "records/party_member.h"
#include "tables.h"

namespace mirewell {
namespace {

// Six of the best at level 100 with so many times their strength, as limit breaks, equipment and artifacts give it.
RunSetup partyOf(float times, int floor) {
  const std::array best{"ドヴリン", "セリーネ", "ツバキ", "ランファ", "シトリー", "セスラ"};
  RunSetup setup;
  for (size_t i = 0; i < best.size(); ++i) {
    CharacterModel c = newCharacter(*characterRow(best[i]));
    for (Stat& stat : c.stats) stat.level = 100;
    regrow(c);
    for (const StatKind kind : {StatKind::MaxHp, StatKind::Attack, StatKind::Defence}) c.stat(kind).value *= times;
    c.limit_Break_Buff = 1;
    c.main_Skill_Level = c.sub_Skill_Level = 10 + floor / 100;
    refreshSkillValues(c);
    setup.party[i] = figureValues(c, belongings(), {});
    setup.party[i]->criticalDamage = std::clamp(times, 1.0f, 3.0f);
  }
  return setup;
}

struct Need {
  float strength = 0;
  double seconds = 0;  // of real time, in the mean of the runs that succeed with it
};

// The least strength with which most of a few runs succeed.
Need needFor(const DungeonRules& rules, int from, int goal, int speed,
             RunSetup (*party)(float times, int floor) = partyOf) {
  constexpr int tries = 5, halvings = 12;
  float low = 0.02f;
  Need high{.strength = 50};
  for (int i = 0; i < halvings; ++i) {
    const float middle = std::sqrt(low * high.strength);
    RunSetup setup = party(middle, goal);
    setup.rules = &rules;
    setup.skipFrom = from;
    setup.goal = goal;
    setup.speed = speed;
    int cleared = 0;
    double steps = 0;
    for (uint64_t seed = 1; seed <= tries; ++seed) {
      DungeonRun run(setup, Random(seed));
      while (!run.ended()) run.advance();
      if (!run.cleared()) continue;
      ++cleared;
      steps += static_cast<double>(run.stage().step);
    }
    if (cleared * 2 > tries) {
      high = {middle, steps / cleared / stepsPerSecond};
    } else {
      low = middle;
    }
  }
  return high;
}

DungeonRules withHarmlessBosses(DungeonRules rules) {
  for (BossRow& boss : rules.enemies.bosses) {
    boss.strengths = {.maxHp = 1};
    boss.moves.clear();
    boss.healPerSecond = 0;
  }
  return rules;
}

// --- the rear dungeon ------------------------------------------------------------------------------------------------

// The same twelve in three orders. Three healers outlast the way; a boss that heals itself asks for more strikers.
using Lineup = std::array<std::string, rearFrames>;
const std::array<Lineup, 3> lineups{{
    {"セリーネ", "アイラ", "セスラ", "クェンナ", "シトリー", "エルゼ", "メア", "ベル", "ニーナ", "こあくま", "モモ",
     "スー"},
    {"セリーネ", "アイラ", "こあくま", "エルゼ", "ニーナ", "ベル", "メア", "モモ", "セスラ", "シトリー", "クェンナ",
     "スー"},
    {"セリーネ", "こあくま", "エルゼ", "ニーナ", "ベル", "メア", "モモ", "シトリー", "アイラ", "スー", "セスラ",
     "クェンナ"},
}};

// As a player has them who has just passed floor 1,000.
void raiseRearParty() {
  winEveryArtifact(0.8f);
  for (const std::string& name : lineups.front()) {
    CharacterModel& c = *saved<CharacterData>().GetCharacterDataWithName(name);
    for (Stat& stat : c.stats) stat.level = 100;
    regrow(c);
    c.is_Character_Get = true;
    c.limit_Break_Buff = 2;
    c.main_Skill_Level = c.sub_Skill_Level = 12;
    c.foodLevel = 100;
    c.arousalCount = 4;
    size_t slot = 0;
    for (const char* type : {"最大HP", "攻撃力", "防御力", "クリダメ"})
      c.options[slot++] = {.type = type, .value = 100};
    refreshSkillValues(c);
  }
}

RunSetup rearPartyOf(float times, int) {
  RunSetup setup = beginRun(rearDungeon());
  for (auto& figure : setup.party) {
    if (!figure) continue;
    for (FigureValues::Grown* stat : {&figure->maxHp, &figure->attack, &figure->defence}) {
      stat->value = static_cast<int>(static_cast<float>(stat->value) * times);
    }
  }
  return setup;
}

// What the best of the lineups needs.
float rearStrengthFor(const DungeonRules& rules, int frames, int from, int goal) {
  PartyMember& party = saved<PartyMember>();
  party.rearDungeonPartyFrameUnlockedCount = frames - freeRearFrames;
  float least = HUGE_VALF;
  for (const Lineup& lineup : lineups) {
    party.rearParty = {};
    std::copy_n(lineup.begin(), frames, party.rearParty.begin());
    least = std::min(least, needFor(rules, from, goal, highestSpeed, rearPartyOf).strength);
  }
  return least;
}

}  // namespace

Table rearStrengthTable() {
  const NewGame game;
  raiseRearParty();
  const DungeonRules harmless = withHarmlessBosses(rearDungeon());
  Table table({"Floors", "Frames", "The way there", "The boss", "Boss to way"});
  int floor = 0;
  for (const int frames : {8, 9, 10, 11, 11, 12}) {  // as many as a player has by then
    floor += 100;
    const float way = rearStrengthFor(harmless, frames, floor - 100, floor - 1);
    const float boss = rearStrengthFor(rearDungeon(), frames, floor, floor);
    table.add({decimals(floor - 99) + " to " + decimals(floor), decimals(frames), decimals(way, 2), decimals(boss, 2),
               decimals(boss / way, 2)});
  }
  return table;
}

Table strengthTable() {
  const NewGame game;
  const DungeonRules harmless = withHarmlessBosses(mainDungeon());
  Table table({"Floors", "The way there", "The boss", "The boss at speed 20", "Seconds at speed 20"});
  for (int floor = 100; floor <= lastDungeonFloor; floor += 100) {
    const Need quick = needFor(mainDungeon(), floor, floor, highestSpeed);
    table.add({decimals(floor - 99) + " to " + decimals(floor),
               decimals(needFor(harmless, floor - 100, floor - 1, 5).strength, 2),
               decimals(needFor(mainDungeon(), floor, floor, 5).strength, 2), decimals(quick.strength, 2),
               decimals(quick.seconds)});
  }
  return table;
}

}  // namespace mirewell
