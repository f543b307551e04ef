// Plays the main dungeon without a window and writes docs/main_dungeon.md: two tables by which
// data/dungeon/main_dungeon.json is tuned. They tell how far typical parties get, and how strong a party must be for
// each hundred floors and their boss.
//   build/playtest [SEED] > docs/main_dungeon.md
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>

#include "characters/figure_values.h"
#include "characters/growth.h"
#include "dungeon/run/dungeon_entry.h"
#include "dungeon/run/run_records.h"
#include "engine/log.h"
#include "records/currency_data.h"
#include "start/game.h"

namespace {

using namespace mirewell;

constexpr double minute = 60, hour = 60 * minute, day = 24 * hour;
constexpr double betweenRuns = 20;  // seconds to read the result, buy levels and choose a goal

constexpr const char* introduction = R"(# How the main dungeon plays

Written by a tool that plays it without a window. After a change of `data/dungeon/main_dungeon.json`, or of how anyone fights:

    ./test && build/playtest > docs/main_dungeon.md

## How far typical parties get

The players of these tables watch at the highest speed, put all experience into levels, and set the next goal a little
further after each success. They stop when the stamina is used up and come back when it is full again; days count that
rest. Artifacts and equipment would bring them further.)";

constexpr const char* strengthIntroduction = R"(
## How strong a party must be

The strength with which most runs succeed. 1 is a party of six of the best at level 100; limit breaks, equipment and
artifacts multiply it. At the highest speed everyone is twice as quick, but not all that a boss does depends on that.

| Floors | The way there | The boss | The boss at speed 20 |
|---|--:|--:|--:|)";

struct Party {
  std::vector<std::string> members;
  int skillLevel = 1, limitBreaks = 0;
};
const Party first{firstCompanions()};
const std::vector<std::string> common{"ゴーレム", "ビリボ", "ロロ", "マカ", "ヒナ", "エレナ"};
const std::vector<std::string> best{"ドヴリン", "セリーネ", "ツバキ", "ランファ", "シトリー", "セスラ"};

struct PlayerKind {
  const char* name;
  std::vector<Party> parties;  // up to each milestone; the last one stays
};
const PlayerKind players[] = {
    {"The first four companions, nothing but levels", {first}},
    {"Six common ones, skills at level 5", {{common, 5}}},
    {"Six of the best, skills at level 10, three limit breaks", {{best, 10, 3}}},
    {"Who also summons, trains skills and breaks limits",
     {first, {common, 2}, {{"ドヴリン", "ロロ", "ツバキ", "マカ", "シトリー", "エレナ"}, 6, 2}, {best, 14, 10}}},
};

struct Milestone {
  const char* name;
  double time;
};
constexpr Milestone milestones[] = {
    {"10 minutes", 10 * minute}, {"1 hour", hour}, {"10 hours", 10 * hour}, {"100 hours", 100 * hour}};

DungeonAttackData& dungeon() { return saved<DungeonAttackData>(); }

class Playthrough {
 public:
  explicit Playthrough(uint64_t seed) : seed_(seed) { saved<OthersData>().gameSpeed = highestSpeed; }

  void use(const Party& party) {
    party_ = party;
    PartyMember& record = saved<PartyMember>();
    record.frontParty().fill({});
    std::ranges::copy(party.members, record.frontParty().begin());
    for (const std::string& name : party.members) {
      CharacterModel& c = character(name);
      c.is_Character_Get = true;
      c.main_Skill_Level = c.sub_Skill_Level = party.skillLevel;
      c.limit_Break_Count = party.limitBreaks;
      c.limit_Break_Buff = 1 + 0.1f * static_cast<float>(party.limitBreaks);
      refreshSkillValues(c);
    }
  }

  // Time counts while the player is at the game. When the stamina is used up, they come back once it is full again.
  void playUntil(double time) {
    while (played_ < time) {
      const int goal = std::clamp(wish_, 1, lastDungeonFloor);
      if (stamina_ < staminaPrice(mainDungeonOf(dungeon(), saved<OthersData>()), goal))
        passTime((mostStamina() - stamina_) * secondsPerStamina);
      run(goal);
      buyLevels();
    }
  }

  void report(const char* when) const {
    int levels = 0;
    for (const std::string& name : party_.members) levels += character(name).stat(StatKind::Attack).level;
    std::printf("| %s | %.0f | %d | %d | %d | %lld | %lld |\n", when, away_ / day + 1, dungeon().highest_Reached_Floor,
                levels / static_cast<int>(party_.members.size()), runs_,
                static_cast<long long>(saved<CurrencyExpData>().freeGold),
                static_cast<long long>(saved<CurrencyExpData>().totalStone));
  }
  double minutesToFirstBoss() const { return firstBoss_ / minute; }

 private:
  static CharacterModel& character(const std::string& name) {
    return *saved<CharacterData>().GetCharacterDataWithName(name);
  }

  // The missions raise it with every tenth floor.
  static double mostStamina() { return StaminaNewData{}.staminaMaxValue + dungeon().highest_Reached_Floor / 10 * 4; }

  void passTime(double seconds) {
    away_ += seconds;
    stamina_ = std::max(stamina_, std::min(mostStamina(), stamina_ + seconds / secondsPerStamina));
  }

  void run(int goal) {
    dungeon().the_Goal_Floor = goal;
    dungeon().is_DungeonSkipActive = goal >= 100 && dungeon().highest_Reached_Floor >= 100;
    stamina_ -= staminaPrice(mainDungeonOf(dungeon(), saved<OthersData>()), goal);
    DungeonRun run(beginRun(), Random(seed_++));
    while (!run.ended()) {
      for (const RunEvent& event : run.advance()) credit(event);
    }
    const RunResult result = creditResult(run);
    ++runs_;
    const double seconds = static_cast<double>(run.stage().step) / stepsPerSecond + betweenRuns;
    played_ += seconds;
    if (firstBoss_ == 0 && dungeon().highest_Reached_Floor >= 100) firstBoss_ = played_;
    passTime(seconds);
    wish_ =
        result.cleared ? std::max(goal + 1, goal * 11 / 10) : std::max(result.floor, dungeon().highest_Reached_Floor);
  }

  // All experience goes into the lowest levels. The critical ratio can wait.
  void buyLevels() const {
    int64_t& exp = saved<CurrencyExpData>().totalExp;
    while (true) {
      CharacterModel* weakest = nullptr;
      StatKind weakestStat = StatKind::MaxHp;
      for (const std::string& name : party_.members) {
        CharacterModel& c = character(name);
        for (const StatKind kind : {StatKind::Attack, StatKind::Defence, StatKind::MaxHp}) {
          if (c.stat(kind).level >= levelCap(c)) continue;
          if (weakest && c.stat(kind).level >= weakest->stat(weakestStat).level) continue;
          weakest = &c;
          weakestStat = kind;
        }
      }
      if (!weakest || !pressLevelUp(*weakest, weakestStat, 1, exp)) return;
    }
  }

  Party party_;
  uint64_t seed_;
  double played_ = 0, firstBoss_ = 0, away_ = 0, stamina_ = StaminaNewData{}.staminaCurrentValue;
  int runs_ = 0, wish_ = 5;
};

void play(const PlayerKind& player, uint64_t seed) {
  std::printf("\n### %s\n\n", player.name);
  std::puts("| Played | Day | Floor | Level | Runs | Gold | Stones |\n|---|--:|--:|--:|--:|--:|--:|");
  Playthrough playthrough(seed);
  for (size_t i = 0; i < std::size(milestones); ++i) {
    if (i < player.parties.size()) playthrough.use(player.parties[i]);
    playthrough.playUntil(milestones[i].time);
    playthrough.report(milestones[i].name);
  }
  std::printf("\nThe first boss falls after %.0f minutes.\n", playthrough.minutesToFirstBoss());
}

// --- how strong a party must be --------------------------------------------------------------------------------------

// Six of the best at level 100 with so many times their strength, as limit breaks, equipment and artifacts give it.
RunSetup partyOf(float times, int floor) {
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

// The least strength with which most of a few runs succeed.
float strengthFor(const DungeonRules& rules, int from, int goal, int speed) {
  constexpr int tries = 5, halvings = 12;
  float low = 0.02f, high = 50;
  for (int i = 0; i < halvings; ++i) {
    const float middle = std::sqrt(low * high);
    RunSetup setup = partyOf(middle, goal);
    setup.rules = &rules;
    setup.skipFrom = from;
    setup.goal = goal;
    setup.speed = speed;
    int cleared = 0;
    for (uint64_t seed = 1; seed <= tries; ++seed) {
      DungeonRun run(setup, Random(seed));
      while (!run.ended()) run.advance();
      cleared += run.cleared();
    }
    (cleared * 2 > tries ? high : low) = middle;
  }
  return high;
}

void compareBosses() {
  DungeonRules harmless = mainDungeon();
  for (BossRow& boss : harmless.enemies.bosses) {
    boss.strengths = {.maxHp = 1};
    boss.moves.clear();
    boss.healPerSecond = 0;
  }
  std::puts(strengthIntroduction);
  for (int floor = 100; floor <= lastDungeonFloor; floor += 100) {
    const float way = strengthFor(harmless, floor - 100, floor - 1, 5);
    std::printf("| %d to %d | %.2f | %.2f | %.2f |\n", floor - 99, floor, way,
                strengthFor(mainDungeon(), floor, floor, 5), strengthFor(mainDungeon(), floor, floor, highestSpeed));
  }
}

// Does something in a new game.
void inNewGame(uint64_t seed, const std::function<void()>& play) {
  const auto folder = std::filesystem::temp_directory_path() / ("mirewell-playtest-" + std::to_string(getpid()));
  {
    Game game({.saveFolder = folder, .seed = seed, .clock = 0}, Game::Mode::Driven);
    game.open();
    game.world().advance(0.1);
    play();
  }
  std::filesystem::remove_all(folder);
}

}  // namespace

int main(int argc, char** argv) {
  setLogEcho(false);
  std::puts(introduction);
  const uint64_t seed = argc > 1 ? std::strtoull(argv[1], nullptr, 10) : 1;
  for (const PlayerKind& player : players) inNewGame(seed, [&] { play(player, seed); });
  inNewGame(seed, compareBosses);
}
