// Plays the game without a window, day after day and by its real rules, and writes docs/main_dungeon.md: how far
// typical players get, what they earn on the way, and how strong a party must be for each hundred floors and their
// boss.
//   build/playtest [SEED] > docs/main_dungeon.md
//
// To let the players take part in another mode, write one function and put it into `habits`.
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <map>

#include "characters/figure_values.h"
#include "characters/growth.h"
#include "characters/growth_steps.h"
#include "characters/skills.h"
#include "core/number_text.h"
#include "dungeon/run/dungeon_entry.h"
#include "dungeon/run/run_records.h"
#include "economy/daily_reset.h"
#include "economy/purse.h"
#include "economy/stamina_rules.h"
#include "engine/log.h"
#include "mirewell/outfit.h"
#include "mirewell/well.h"
#include "records/currency_data.h"
#include "records/main_mission_data.h"
#include "start/game.h"
#include "summon/lottery.h"
#include "total_war/war_attacks.h"
#include "total_war/war_battle.h"
#include "total_war/war_rewards.h"

namespace {

using namespace mirewell;

// Both are in seconds, the unit in which natural recovery and the time left of a visit are
// counted.
constexpr int minute = 60, hour = 60 * minute;
constexpr int days = 180;
// These are the gaps before the visits, not times of the clock. They add up to 24, so the recovery
// between visits covers a whole day.
constexpr int hoursBeforeVisit[] = {12, 5, 7};  // morning, noon and evening
// The total war costs this pause as well, and nothing more.
constexpr double betweenRuns = 20;              // seconds to read the result, buy levels and choose a goal

// The six players, three visits and 45 minutes in this text repeat `typical` and hoursBeforeVisit
// by hand. Whoever changes those must change the text too.
constexpr const char* introduction = R"(# How the main dungeon plays

Written by a tool that plays the game without a window. After a change of `data/dungeon/main_dungeon.json`, of a price,
or of how anyone fights:

    tools/prepare build playtest && build/playtest > docs/main_dungeon.md

Six players look in three times a day, for 45 minutes in all. They summon, put their rarest companions into the party,
buy levels, skills, limit breaks and potential, spend their stones at the Mirewell, fight their daily total war, and run
the dungeon at the highest speed until the stamina is gone. `habits` in `tools/playtest.cpp` lists all that they do.

Camp, scarecrows, exchange, expedition and food are not played. In their place the players get an **allowance**, a table in
the tool of what those modes are meant to bring. It is an assumption, and most of the experience comes from it.)";

// This is a reference into the save, so the goal and the skipping that runDungeon sets here are in
// place before beginRun.
DungeonAttackData& dungeon() { return saved<DungeonAttackData>(); }
int64_t owned(Currency currency) { return purse().balance(currency); }

// Nobody here buys anything with money, so no rule ever waits.
template <class T>
T atOnce(Task<T> task) {
  // The result is taken without a co_await, which has a meaning only once the task has finished. A
  // pending task ends the tool with an exception instead.
  if (!task.done()) throw std::logic_error("a rule waits for the back end");
  return task.await_resume();
}

// Empty frames are left out, so the list can be shorter than the party, or empty. The pointers
// lead into the save: what a habit changes through them lasts. Every call reads the frames anew.
std::vector<CharacterModel*> party() {
  std::vector<CharacterModel*> members;
  for (const PartyFrame& frame : saved<PartyMember>().frontParty()) {
    if (frame) members.push_back(saved<CharacterData>().GetCharacterDataWithName(*frame));
  }
  return members;
}

// --- what a player does ----------------------------------------------------------------------------------------------

struct Visit {
  int day = 1;
  bool firstOfTheDay = true;
  // Checked before each run and not during it, so the last run of a visit may take it below zero.
  double secondsLeft = 0;
  // The player's own generator, so its draws continue from one visit to the next.
  Random& random;
  bool allowance = true;
};

// Letters, the first week's gifts and the missions are counted here, not played.
void collectGifts(Visit& visit) {
  const auto companions = static_cast<int>(saved<MainMissionData>().get_Character_Count_Mission);
  // Built up from the default at every visit, so that the bonus never adds to itself. The division
  // comes first: floor 57 with 10 companions gives 5 * 4 + 20 = 40 above the default.
  saved<StaminaNewData>().staminaMaxValue =
      StaminaNewData{}.staminaMaxValue + dungeon().highest_Reached_Floor / 10 * 4 + companions * 2;
  if (!visit.firstOfTheDay) return;
  purse().earn(Currency::RainbowCrystal, dailyBonusCrystals + (visit.day <= 7 ? 500 : 0));
  // What follows is the start capital, paid once, at the first visit of day 1. As collectGifts is
  // the first habit, the later ones can spend it at once.
  if (visit.day > 1) return;
  purse().earn(Currency::RainbowCrystal, 1000);
  purse().earn(Currency::Gold, 150'000);
  changeStamina(saved<StaminaNewData>(), 650);
}

// What the modes that nobody plays here are meant to leave over each day: camp, scarecrows, exchange and expedition.
// A mode that joins `habits` takes its share out of this table.
void collectAllowance(Visit& visit) {
  constexpr std::array onDay{1, 7, 30, 90, 180};
  // Each row holds a day's amount for the days in onDay, in the same order, and the days between
  // are interpolated. A row that is too short would be filled up with zeros without a warning.
  const std::pair<Currency, std::array<double, onDay.size()>> allowance[] = {
      {Currency::Exp, {2e5, 1.2e6, 8e6, 8e7, 1.8e8}},   {Currency::Gold, {3e5, 1e6, 3e6, 3e6, 3e6}},
      {Currency::Heart, {0, 2e3, 5.5e4, 1.4e5, 1.4e5}}, {Currency::Rokkahoju, {0, 30, 380, 1100, 1450}},
      {Currency::Stone, {0, 5e3, 5e4, 3e5, 0}},         {Currency::Stamina, {0, 100, 600, 900, 1000}},
      {Currency::RainbowCrystal, {0, 50, 50, 50, 50}},  {Currency::ProtectionStone, {0, 0, 1, 1, 1}}};
  if (!visit.allowance || !visit.firstOfTheDay) return;
  // Finds the end of the stretch that holds the day. The search leaves out the first and last
  // entry, so the result is between 1 and 4 and next - 1 is always a valid index: day 1 gives 1,
  // and day 150, later than 90, gives 4.
  const auto next =
      static_cast<size_t>(std::lower_bound(onDay.begin() + 1, onDay.end() - 1, visit.day) - onDay.begin());
  // The factor 1.0 keeps this from being a division of integers. Day 50 lies between 30 and 90, so
  // the share is 20 / 60, and the experience is a third of the way from 8 to 80 million: 32
  // million.
  const double share = 1.0 * (visit.day - onDay[next - 1]) / (onDay[next] - onDay[next - 1]);
  for (const auto& [kind, amounts] : allowance) {
    purse().earn(kind, std::llround(std::lerp(amounts[next - 1], amounts[next], share)));
  }
}

// Food production opens with floor 500, and brings the party a food level a day.
void eatAllowance(Visit& visit) {
  if (!visit.allowance || !visit.firstOfTheDay || dungeon().highest_Reached_Floor < 500) return;
  // This habit runs before chooseParty, so the food goes to the party of the visit before.
  for (CharacterModel* c : party()) c->foodLevel = std::min(c->foodLevel + 1, 100);
}

// Gold goes into draws at the very start, and later only what the skills leave over.
void summonCompanions(Visit& visit) {
  // Odd and even days use different offers. Draws go on, ten at a time, until one brings nothing.
  while (!atOnce(summon(summonOffer(visit.day % 2 ? "RCSummon" : "PickUpSummon"), 10, visit.random)).empty()) {
  }
  // Fixed before the loop: a player who passes 30 gold draws during it still spends down to
  // 100,000 at this visit, and keeps the 3 million from the next one on.
  const int64_t reserve = saved<MainMissionData>().gold_Gacha_Count_Mission < 30 ? 100'000 : 3'000'000;
  while (owned(Currency::Gold) >= reserve) atOnce(summon(summonOffer("GoldSummon"), 10, visit.random));
}

// Two in front, three who strike from behind, and a healer: the rarest of each, and among those the furthest grown.
void chooseParty(Visit&) {
  std::vector<CharacterModel*> bench;
  for (CharacterModel& c : saved<CharacterData>().CharacterDatas) {
    if (c.is_Character_Get) bench.push_back(&c);
  }
  // Highest pair first, so a higher rarity beats any level. Equals keep their order in the save,
  // which keeps the choice repeatable. Each search below relies on this order, since it takes the
  // first match.
  std::ranges::stable_sort(bench, std::greater(), [](auto* c) { return std::pair(c->rarity, totalLevel(*c)); });
  // Healing is asked first, so a healer counts as one even with the role of the vanguard.
  const auto job = [](auto* c) { return c->charaAttribute == "Heal" ? 'H' : c->charaRole == "AvantGarde" ? 'F' : 'B'; };
  // One letter for each frame, in the order of the frames. The pointer moves on with every frame,
  // so the party must not have more frames than there are letters.
  const char* wanted = "FFBBBH";
  for (PartyFrame& frame : saved<PartyMember>().frontParty()) {
    auto chosen = std::ranges::find(bench, *wanted++, job);
    // Only fighters for the front stand in for a missing role. If none is left either, the frame
    // stays empty.
    if (chosen == bench.end()) chosen = std::ranges::find(bench, 'F', job);
    frame = chosen == bench.end() ? PartyFrame() : (*chosen)->characterName;
    // Off the bench, so that nobody is placed twice.
    if (frame) bench.erase(chosen);
  }
}

// All experience goes into the lowest levels. The critical ratio comes last.
void buyLevels(Visit&) {
  // One level a round, and then everyone is compared again, which keeps the party even.
  while (true) {
    CharacterModel* weakest = nullptr;
    StatKind weakestStat = StatKind::MaxHp;
    int lowest = std::numeric_limits<int>::max();
    for (CharacterModel* c : party()) {
      for (const StatKind kind : {StatKind::Attack, StatKind::Defence, StatKind::MaxHp, StatKind::CriticalRatio}) {
        // The critical ratio ranks 100 levels higher than it is: at level 1 it counts as 101 and
        // waits until the other stats are past that or at their cap. On a tie the first in the
        // list wins, so attack goes before defence.
        const int level = c->stat(kind).level, rank = level + (kind == StatKind::CriticalRatio ? 100 : 0);
        if (level < levelCap(*c) && rank < lowest) std::tie(weakest, weakestStat, lowest) = std::tuple(c, kind, rank);
      }
    }
    // Ends when all are at their cap or the chosen level is not bought. No other stat is tried in
    // its place, so experience is saved for the weakest.
    if (!weakest || !pressLevelUp(*weakest, weakestStat, 1, saved<CurrencyExpData>().totalExp)) return;
  }
}

// Level by level for the whole party. Above 10 only with a stone to protect it.
void trainSkills(Visit& visit) {
  // The goal is the outer loop, so nobody starts on level 3 before everyone has both skills at 2.
  for (int goal = 2; goal <= highestSkillLevel; ++goal) {
    for (CharacterModel* c : party()) {
      for (const SkillSide side : {SkillSide::Main, SkillSide::Sub}) {
        protectsWithStone(side) = true;
        while (skillLevel(*c, side) < goal) {
          const SkillAttempt attempt{side, skillLevel(*c, side) > 10};
          // A failed attempt was still an attempt, and the loop repeats it. One that did not take
          // place ends the training of the whole party, not just of this companion, so that the
          // rest do not run ahead.
          if (atOnce(enhanceSkill(*c, attempt, visit.random)) == SkillOutcome::NotTried) return;
        }
      }
    }
  }
}

// In each way, whoever's next step is the cheapest.
void takeGrowthSteps(Visit& visit) {
  using enum GrowthWay;
  for (const GrowthWay way : {LimitBreak, LevelCapRelease, EnhanceCharacteristic, Arousal}) {
    // Compares by the first entry of a price alone. Whoever cannot grow gets the highest possible
    // number and so comes last.
    const auto price = [way](CharacterModel* c) {
      return canGrow(way, *c) ? offerOf(way, *c).price.front().amount : std::numeric_limits<int64_t>::max();
    };
    // When even the cheapest step is not taken, this way is finished and the next begins. The
    // party must have a member here, since an empty range has no minimum.
    while (atOnce(grow(way, *std::ranges::min(party(), {}, price), visit.random)) != GrowthOutcome::NotTried) {
    }
  }
}

void fightTotalWar(Visit& visit) {
  if (!visit.firstOfTheDay || !totalWarIsOpen(dungeon())) return;
  // The battle gets a generator of its own, so its length does not shift the player's later draws;
  // it takes a single number from them.
  WarBattle battle(warSetup(saved<CharacterData>(), belongings()), warSpeed(10), Random(visit.random.between(0, 9999)));
  while (!battle.over()) battle.advance();
  // The result has to be entered before the rewards for the sum of all results are collected.
  settleWar(saved<TotalWarData>(), battle.total());
  while (receiveCumulativeReward(saved<TotalWarData>())) {
  }
  visit.secondsLeft -= betweenRuns;
}

// Whatever is cheapest; a level has to be much cheaper than something new.
bool spendAt(const Well& well, Random& random) {
  // The limit is divided by six rather than the prices multiplied, because six times `never` would
  // overflow. If a draw costs 600, a level is bought only below 100.
  constexpr int64_t never = std::numeric_limits<int64_t>::max(), levelsADraw = 6;
  const auto items = well.owned();
  const auto price = [&](const WellItem& item) { return well.upgradePrice(item).value_or(never); };
  const auto cheapest = std::ranges::min_element(items, {}, price);
  if (cheapest != items.end() && price(*cheapest) < well.drawPrice().value_or(never) / levelsADraw) {
    return atOnce(well.upgrade(cheapest->number));
  }
  // Reached when no level is cheap enough or nothing is owned yet. False means that nothing was
  // bought, and ends the caller's loop for this well.
  return atOnce(well.draw(random)).has_value();
}

void visitMirewell(Visit& visit) {
  // The second well is asked only when the first sells nothing. After each purchase there the
  // first is tried again, and the loop ends when neither sells.
  while (spendAt(artifactWell(), visit.random) || (rearWellReached() && spendAt(equipmentWell(), visit.random))) {
  }
}

// Pieces are dealt out anew, since the party changes. A frame is opened for a piece that waits for it.
void dress(Visit&) {
  // All pieces come off before the first is put on, so those of companions who left the party are
  // free as well.
  for (const WellItem& piece : equipmentWell().owned()) takeOffPiece(piece.number);
  for (size_t frame = 0; frame < equipmentFrameCount; ++frame) {
    const std::vector<int> pieces = wardrobe(*party().front(), frame);
    auto piece = pieces.begin();
    for (CharacterModel* c : party()) {
      if (piece == pieces.end()) break;
      if (!c->equipmentFrameUnlocked[frame]) atOnce(unlockOutfitFrame(*c, frame));
      // The piece moves on only when it was put on. One that this companion cannot wear is offered
      // to the next.
      if (wearPiece(*c, *piece)) ++piece;
    }
  }
}

// At every visit, in this order. The dungeon takes the time that they leave.
constexpr void (*habits[])(Visit&) = {collectGifts,     collectAllowance, eatAllowance, fightTotalWar,
                                      summonCompanions, chooseParty,      buyLevels,    trainSkills,
                                      takeGrowthSteps,  visitMirewell,    dress};

// --- a player's life -------------------------------------------------------------------------------------------------

using Figures = std::map<std::string, double>;  // of one evening, by the column that shows them
using Life = std::vector<Figures>;

// The minutes are shared out evenly among the visits: 45 a day make 900 seconds for each of three.
struct Kind {
  int count, minutesADay;
  bool allowance;
};
constexpr Kind typical{6, 45, true}, inAHurry{3, 15, true}, withoutAllowance{3, 45, false};

// Holds just the generator, the next goal and the figures of the day. Floors, purse and companions
// are in the save of the open game, so each player needs a game of its own, and its days must be
// lived in order.
class Regular {
 public:
  // Writes to the save, so a game must be open before a player is made.
  Regular(uint64_t seed, Kind kind) : random_(seed), kind_(kind) { saved<OthersData>().gameSpeed = highestSpeed; }

  Figures liveDay(int day) {
    today_.clear();
    // By reference on purpose: the address tells whether this is the first entry, and thereby the
    // first visit of the day. A copy would never match.
    for (const int& hours : hoursBeforeVisit) {
      recoverNaturally(saved<StaminaNewData>(), hours * hour);
      Visit visit{day, &hours == hoursBeforeVisit, 1.0 * kind_.minutesADay * minute / std::size(hoursBeforeVisit),
                  random_, kind_.allowance};
      for (const auto habit : habits) habit(visit);
      while (visit.secondsLeft > 0 && runDungeon(visit)) buyLevels(visit);
    }
    // After the last visit, so the balances are what the day leaves over.
    noteEvening();
    return today_;
  }

 private:
  // A little further after each success. After a defeat, two runs that end just before it, for their loot.
  bool runDungeon(Visit& visit) {
    // Suppose a run ends at 137 with 136 as the highest floor. The wish becomes 137, two runs go
    // to 136, and then 137 is tried again.
    const int goal =
        std::clamp(safeRuns_ > 0 ? std::min(wish_ - 1, dungeon().highest_Reached_Floor) : wish_, 1, lastDungeonFloor);
    const int price = staminaPrice(mainDungeonOf(dungeon(), saved<OthersData>()), goal);
    // Nothing has been changed yet. False ends the visit, even with time left.
    if (owned(Currency::Stamina) < price) return false;
    changeStamina(saved<StaminaNewData>(), -price);
    dungeon().the_Goal_Floor = goal;
    // Both must have reached 100: a low goal is walked from the start even by a strong player.
    dungeon().is_DungeonSkipActive = goal >= 100 && dungeon().highest_Reached_Floor >= 100;
    const RunResult result = play(visit);
    if (!result.cleared) {
      // Never below the first floor that is still new, so a defeat on known ground does not set
      // the player back.
      wish_ = std::max(result.floor, dungeon().highest_Reached_Floor + 1);
      safeRuns_ = 2;
    } else if (safeRuns_ > 0) {
      --safeRuns_;
    } else {
      // A quarter further, but at least 2 and at most 20 floors: 5 leads to 7, 40 to 50, and 137
      // to 157.
      wish_ = std::max(goal + 2, goal + std::min(goal / 4, 20));
    }
    return true;
  }

  RunResult play(Visit& visit) {
    DungeonRun run(beginRun(), Random(static_cast<uint64_t>(random_.between(0, 1'000'000'000))));
    while (!run.ended()) {
      // Loot is credited event by event, while the run goes on. What is due for the run as a whole
      // follows in creditResult, once it has ended.
      for (const RunEvent& event : run.advance()) credit(event);
    }
    const RunResult result = creditResult(run);
    // Simulated steps turned into seconds, not the time that the tool needs.
    const double seconds = static_cast<double>(run.stage().step) / stepsPerSecond + betweenRuns;
    visit.secondsLeft -= seconds;
    // Stamina also recovers during a run, and may pay for the next one. Fractions of a second are
    // dropped.
    recoverNaturally(saved<StaminaNewData>(), static_cast<int64_t>(seconds));
    today_["Minutes"] += seconds / minute;
    today_["Experience"] += static_cast<double>(result.totals.exp);
    today_["Gold"] += static_cast<double>(result.totals.gold);
    today_["Stones"] += static_cast<double>(result.totals.stone);
    today_["Crystals"] += static_cast<double>(result.totals.special);
    return result;
  }

  // The sums over the party start from zero because liveDay has cleared the figures. With an empty
  // party the loop does not run, so nothing is divided by zero.
  void noteEvening() {
    today_["Floor"] = dungeon().highest_Reached_Floor;
    today_["Companions"] = static_cast<double>(saved<MainMissionData>().get_Character_Count_Mission);
    today_["Artifacts"] = artifactWell().ownedCount();
    today_["Equipment"] = equipmentWell().ownedCount();
    const auto members = party();
    const auto size = static_cast<double>(members.size());
    for (const CharacterModel* c : members) {
      today_["★5 in the party"] += c->rarity == 5;
      today_["Level"] += c->stat(StatKind::Attack).level / size;
      today_["Skills"] += (c->main_Skill_Level + c->sub_Skill_Level) / size / 2;
      today_["Limit breaks"] += c->limit_Break_Count / size;
    }
    // Stored under the names in the currency table. report must ask for the same names, since an
    // unknown one reads as 0.
    for (const CurrencyRow& row : currencyTable()) today_[row.name] = static_cast<double>(owned(row.currency));
  }

  Random random_;
  Kind kind_;
  int wish_ = 5, safeRuns_ = 0;
  Figures today_;
};

// --- the tables ------------------------------------------------------------------------------------------------------

double figure(const Life& life, int day, const std::string& name) {
  // Days count from 1, the list from 0.
  const Figures& evening = life[static_cast<size_t>(day - 1)];
  // A day without a run has no entry for minutes or loot, and counts as 0.
  return evening.contains(name) ? evening.at(name) : 0;
}

// From the lowest player's to the highest's.
std::vector<int64_t> spread(const std::vector<Life>& lives, const std::function<double(const Life&)>& measure) {
  std::vector<int64_t> values;
  for (const Life& life : lives) values.push_back(std::llround(measure(life)));
  // median, and the quickest and slowest in the milestones, rely on this order.
  std::ranges::sort(values);
  return values;
}

int64_t median(const std::vector<int64_t>& sorted) {
  // With six values the mean of the third and fourth, rounded towards zero; with three, both
  // indices meet in the middle one. The list must not be empty.
  return (sorted[(sorted.size() - 1) / 2] + sorted[sorted.size() / 2]) / 2;
}

// A row for each of some days: the median of that evening, or of the daily mean since the row before.
void printDays(const std::vector<Life>& lives, const std::vector<std::string>& columns, bool meanSinceLastRow) {
  std::string head = "| Day |", line = "|--:|";
  for (const std::string& column : columns) head += " " + column + " |", line += "--:|";
  std::printf("\n%s\n%s\n", head.c_str(), line.c_str());
  int before = 0;
  // In rising order and none after the last day, since each row starts where the one before ended
  // and the days serve as indices.
  for (const int day : {1, 2, 3, 5, 7, 10, 14, 21, 35, 49, 63, 77, 98, 120, 150, days}) {
    // For means, the row of day 5 follows that of day 3 and covers days 4 and 5. Otherwise the
    // range is that single evening.
    const int first = meanSinceLastRow ? std::exchange(before, day) + 1 : day;
    std::printf("| %d |", day);
    for (const std::string& column : columns) {
      // First the mean of each player, then the median of those means, so one lucky player does
      // not pull the row up.
      const auto mean = [&](const Life& life) {
        double sum = 0;
        for (int each = first; each <= day; ++each) sum += figure(life, each, column);
        return sum / (day - first + 1);
      };
      std::printf(" %s |", numberText(median(spread(lives, mean))).c_str());
    }
    std::puts("");
  }
}

// One more than the last day for a floor that was never reached.
int dayOfFloor(const Life& life, int floor) {
  // The limit is checked before the figure is read, which keeps the index inside the list. A floor
  // never reached gives 181, which the milestones show as a dash.
  int day = 1;
  while (day <= days && figure(life, day, "Floor") < floor) ++day;
  return day;
}

void printMilestones(const std::vector<Life>& lives, const std::vector<Life>& hurried,
                     const std::vector<Life>& unaided) {
  std::puts(
      "\n| Floor | Day | Quickest | Slowest | Days before the boss | At most | With 15 minutes a day | Without the "
      "allowance |");
  std::puts("|--:|--:|--:|--:|--:|--:|--:|--:|");
  const auto day = [](int64_t number) { return number > days ? "–" : std::to_string(number); };
  for (int floor = 100; floor <= lastDungeonFloor; floor += 100) {
    const auto reached = [floor](const Life& life) { return dayOfFloor(life, floor); };
    // The days spent between the floor before the boss and the boss's own: 199 on day 40 and 200
    // on day 43 make 3. Both on one day make 0.
    const auto held = spread(lives, [&](const Life& life) { return reached(life) - dayOfFloor(life, floor - 1); });
    const auto all = spread(lives, reached);
    std::printf("| %d | %s | %s | %s | %s | %s | %s | %s |\n", floor, day(median(all)).c_str(),
                day(all.front()).c_str(), day(all.back()).c_str(), day(median(held)).c_str(), day(held.back()).c_str(),
                day(median(spread(hurried, reached))).c_str(), day(median(spread(unaided, reached))).c_str());
  }
}

void report(const std::vector<Life>& lives, const std::vector<Life>& hurried, const std::vector<Life>& unaided) {
  std::puts("\n## When the bosses fall\n\nMedians, unless a column says otherwise. A dash: not within half a year.");
  printMilestones(lives, hurried, unaided);
  std::puts("\n## Day by day");
  printDays(lives,
            {"Floor", "Companions", "★5 in the party", "Level", "Skills", "Limit breaks", "Artifacts", "Equipment"},
            false);
  std::puts("\n## What a day in the dungeon takes and brings");
  // These columns are sums of a day and vary with it, hence means since the last row. The other
  // tables show the state of an evening.
  printDays(lives, {"Minutes", "Experience", "Gold", "Stones", "Crystals"}, true);
  std::puts(
      "\n## What is left in the evening\n\nA balance that only grows has nothing to buy; one that stays at 0 has no "
      "source.");
  using enum Currency;
  printDays(lives,
            {nameOf(Exp), nameOf(Gold), nameOf(Stone), nameOf(RainbowCrystal), nameOf(Heart), nameOf(Rokkahoju),
             nameOf(ProtectionStone), nameOf(EvilDragonScale)},
            false);
}

// --- how strong a party must be --------------------------------------------------------------------------------------

constexpr const char* strengthIntroduction = R"(
## How strong a party must be

The strength with which most runs succeed. 1 is a party of six of the best at level 100; limit breaks, equipment and
artifacts multiply it. At the highest speed everyone is twice as quick, but not all that a boss does depends on that.

| Floors | The way there | The boss | The boss at speed 20 |
|---|--:|--:|--:|)";

// Six of the best at level 100 with so many times their strength, as limit breaks, equipment and artifacts give it.
RunSetup partyOf(float times, int floor) {
  const std::array best{"ドヴリン", "セリーネ", "ツバキ", "ランファ", "シトリー", "セスラ"};
  RunSetup setup;
  for (size_t i = 0; i < best.size(); ++i) {
    CharacterModel c = newCharacter(*characterRow(best[i]));
    for (Stat& stat : c.stats) stat.level = 100;
    // The values are derived from the new levels first and multiplied afterwards, so that the
    // multiplier applies to the strength at level 100.
    regrow(c);
    for (const StatKind kind : {StatKind::MaxHp, StatKind::Attack, StatKind::Defence}) c.stat(kind).value *= times;
    // Limit breaks are already part of `times`, so they must not count a second time.
    c.limit_Break_Buff = 1;
    // Skills grow with the goal: 13 for floor 300, but 12 for the way there, whose goal is 299.
    c.main_Skill_Level = c.sub_Skill_Level = 10 + floor / 100;
    refreshSkillValues(c);
    setup.party[i] = figureValues(c, belongings(), {});
    // Follows the strength within limits: 0.5 gives 1, 2 gives 2, and 50 gives 3.
    setup.party[i]->criticalDamage = std::clamp(times, 1.0f, 3.0f);
  }
  return setup;
}

// The least strength with which most of a few runs succeed.
float strengthFor(const DungeonRules& rules, int from, int goal, int speed) {
  // The range spans a factor of 2500. Twelve halvings on a scale of ratios leave low and high
  // about 0.2 percent apart, finer than the two decimals of most table entries.
  constexpr int tries = 5, halvings = 12;
  float low = 0.02f, high = 50;
  for (int i = 0; i < halvings; ++i) {
    // The geometric mean, since strength works as a factor: the first try is 1, not 25.
    const float middle = std::sqrt(low * high);
    RunSetup setup = partyOf(middle, goal);
    // A pointer, so the rules must outlive all the runs below.
    setup.rules = &rules;
    setup.skipFrom = from;
    setup.goal = goal;
    setup.speed = speed;
    int cleared = 0;
    // Every strength meets the same five seeds, so two strengths differ by themselves and not by
    // luck. Three successes are enough.
    for (uint64_t seed = 1; seed <= tries; ++seed) {
      DungeonRun run(setup, Random(seed));
      while (!run.ended()) run.advance();
      cleared += run.cleared();
    }
    (cleared * 2 > tries ? high : low) = middle;
  }
  // The lowest strength that passed. If none did, this is still the upper limit of 50.
  return high;
}

void compareBosses() {
  // A copy, so the bosses of the real rules keep their strength for the other two columns.
  DungeonRules harmless = mainDungeon();
  for (BossRow& boss : harmless.enemies.bosses) {
    // One hit point, no moves and no healing: no boss on the way decides how strong the party must
    // be for it.
    boss.strengths = {.maxHp = 1};
    boss.moves.clear();
    boss.healPerSecond = 0;
  }
  std::puts(strengthIntroduction);
  for (int floor = 100; floor <= lastDungeonFloor; floor += 100) {
    // For floor 300 the way goes from 200 to 299. The boss's columns start and end on 300 itself.
    const float way = strengthFor(harmless, floor - 100, floor - 1, 5);
    std::printf("| %d to %d | %.2f | %.2f | %.2f |\n", floor - 99, floor, way,
                strengthFor(mainDungeon(), floor, floor, 5), strengthFor(mainDungeon(), floor, floor, highestSpeed));
  }
}

// Does something in a new game.
void inNewGame(uint64_t seed, const std::function<void()>& play) {
  // The process number keeps two tools that run at once out of each other's saves.
  const auto folder = std::filesystem::temp_directory_path() / ("mirewell-playtest-" + std::to_string(getpid()));
  {
    Game game({.saveFolder = folder, .seed = seed, .clock = 0}, Game::Mode::Driven);
    game.open();
    game.world().advance(0.1);
    play();
  }
  // Only after the block has destroyed the game, which may still use the folder. The next game
  // gets the same path and must find it empty to be a new one.
  std::filesystem::remove_all(folder);
}

std::vector<Life> livesOf(Kind kind, uint64_t seed) {
  std::vector<Life> lives(static_cast<size_t>(kind.count));
  for (Life& life : lives) {
    // Every player gets a seed of its own: with 0 the six have 1 to 6. The other kinds start from
    // the same number, so their three share seeds with the first three typical players.
    inNewGame(++seed, [&] {
      Regular player(seed, kind);
      for (int day = 1; day <= days; ++day) life.push_back(player.liveDay(day));
    });
  }
  return lives;
}

}  // namespace

int main(int argc, char** argv) {
  // Standard output is the document itself, so the log must not be echoed into it.
  setLogEcho(false);
  std::puts(introduction);
  // Without an argument, or with one that is no number, the seed is 0.
  const uint64_t seed = argc > 1 ? std::strtoull(argv[1], nullptr, 10) : 0;
  // All lives are played before report prints its first line. The order in which the three groups
  // are played does not matter, as each life has a new game.
  report(livesOf(typical, seed), livesOf(inAHurry, seed), livesOf(withoutAllowance, seed));
  // The comparison also needs an open game, because partyOf reads the belongings. A new one has
  // nothing that a player has earned.
  inNewGame(seed, compareBosses);
}
