/*
 * Carries a run from the player's records and back. beginRun gathers party, goal, skip, artifacts
 * and handicaps into a RunSetup; while the run goes on, credit pays the experience and counts the
 * kills event by event; creditResult then settles gold, stone and special drop once at the end.
 * Both dungeons take the same path, and choiceFor picks the record that the rules stand for. The
 * countdown at the end only counts steps and leaves the start of a run to its caller.
 */
#include "dungeon/run/run_records.h"

#include <algorithm>
#include <limits>

#include "characters/artifact_buffs.h"
#include "characters/figure_values.h"
#include "dungeon/run/dungeon_entry.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "records/main_mission_data.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

DungeonAttackData& dungeon() { return saved<DungeonAttackData>(); }

RunArtifacts runArtifacts() {
  const auto won = [](const char* key) -> const ArtifactModel& { return wonArtifact(saved<ArtifactData>(), key); };
  const auto share = [&](const char* key) { return won(key).current_Buff_Float; };
  const auto whole = [&](const char* key) { return won(key).current_Buff_Int; };
  // Areion, Gungnir and Gram are read from the whole-number buff, the others from the float one.
  return {.Sleipnir = share("Sleipnir"),
          .Osiris = share("Osiris"),
          .Loki = share("Loki"),
          .Solomon = share("Solomon"),
          .YogSothoth = share("YogSothoth"),
          .Norn = share("Norn"),
          .Carbunclo = share("Carbunclo"),
          .GoldenPowder = share("GoldenPowder"),
          .Gorgon = share("Gorgon"),
          .Andvaranaut = share("Andvaranaut"),
          .Areion = whole("Areion"),
          .Gungnir = whole("Gungnir"),
          .Gram = whole("Gram")};
}

// Null means that no limitation counts, either because this dungeon has none or because
// limitation() gives none. The handicaps, the figures' values and the way a clear is booked all
// depend on it.
const LimitationData* limitationIn(const DungeonRules& rules) {
  return choiceFor(rules).limitable ? limitation() : nullptr;
}

Handicaps handicaps(const LimitationData* limits) {
  if (!limits) return {};
  return {limits->monster_Attack_UP.value, limits->monster_Defense_UP.value, limits->boss_Attack_UP.value,
          limits->boss_Defense_UP.value};
}

int hundred(int floor) { return floor / 100; }

// The record only goes up, so clearing a lower goal again changes nothing. The mission for new
// floors follows the main dungeon alone.
void raiseHighestFloor(const DungeonRules& rules, int goal) {
  int& highest = choiceFor(rules).highest;
  if (goal <= highest) return;
  highest = goal;
  if (!rules.rear) saved<MainMissionData>().reach_New_Floor_Count_Mission = goal;
}

void clearLimitation(RunResult& result) {
  LimitationData& limits = saved<LimitationData>();
  result.limitation = true;
  result.difficulty = limits.total_Difficulty_Limitation();
  // Compared before the next line raises the record; afterwards no difficulty could be greater
  // than it.
  result.newDifficulty = result.difficulty > limits.clear_Difficulty_Limitation;
  limits.clear_Difficulty_Limitation = std::max(limits.clear_Difficulty_Limitation, result.difficulty);
  saved<OthersData>().mission(BookMission::LimitationClear).cleared = true;
}

void clear(const DungeonRules& rules, RunResult& result) {
  const DungeonChoice choice = choiceFor(rules);
  result.startsStory = result.goal == lastDungeonFloor && !dungeon().is_Floor1000StoryRead;
  if (limitationIn(rules)) {
    clearLimitation(result);
  } else {
    // With a first review floor of 200, going from 199 to 200 asks for a review, since 2 > 1.
    // Going from 240 to 250 does not.
    result.asksForReview = result.goal >= rules.firstReviewFloor && hundred(result.goal) > hundred(choice.highest);
  }
  if (result.asksForReview && !rules.newHundredLine.empty()) {
    logInfo(fill(rules.newHundredLine, {std::to_string(result.goal)}));
  }
  // Must come last: choice.highest refers to the record itself, so raising it earlier would hide
  // that a new hundred was reached. A clear with a limitation raises it too.
  raiseHighestFloor(rules, result.goal);
}

void loseEverything(RunResult& result) {
  // Leaves only the experience in the totals and moves the old ones to lost. With 500 exp and 80
  // gold, totals keeps 500 and 0, and lost shows 0 and 80.
  result.lost = std::exchange(result.totals, {.exp = result.totals.exp});
  result.lost.exp = 0;
}

}  // namespace

const DungeonRules& offeredDungeon() { return saved<PartyMember>().is_RearPartyOpened ? rearDungeon() : mainDungeon(); }

// The choice refers to the records instead of copying them: raiseHighestFloor writes the highest
// floor through it.
DungeonChoice choiceFor(const DungeonRules& rules) {
  return (rules.rear ? rearDungeonOf : mainDungeonOf)(dungeon(), saved<OthersData>());
}

std::span<const PartyFrame> partyFor(const DungeonRules& rules) {
  if (rules.rear) return saved<PartyMember>().rearParty;
  return saved<PartyMember>().frontParty();
}

size_t openFramesFor(const DungeonRules& rules) {
  return rules.rear ? static_cast<size_t>(saved<PartyMember>().openRearFrames()) : frontFrames;
}

RunSetup beginRun(const DungeonRules& rules) {
  const DungeonChoice choice = choiceFor(rules);
  const StatusOptions options{limitationIn(rules)};
  RunSetup setup{.rules = &rules,
                 .openFrames = static_cast<int>(openFramesFor(rules)),
                 .goal = choice.goal,
                 .skipFrom = choice.skip ? dungeonSkipFloor(choice) : 0,
                 .speed = gameSpeed(choice.speed),
                 .artifacts = runArtifacts(),
                 .handicaps = handicaps(options.limitation)};
  const auto party = partyFor(rules);
  // A frame that is empty, or whose character is not found, stays without values in the setup, so
  // that the others keep their frame numbers.
  for (size_t frame = 0; frame < party.size(); ++frame) {
    const CharacterModel* character =
        party[frame] ? saved<CharacterData>().GetCharacterDataWithName(*party[frame]) : nullptr;
    if (character) setup.party[frame] = figureValues(*character, belongings(), options);
  }
  // The mission is booked as soon as a main run with a skip begins, whatever comes of it. The
  // check saves a needless write on later runs.
  if (choice.skip && !rules.rear && !saved<OthersData>().mission(BookMission::RunSkipTo100Floor).cleared) {
    saved<OthersData>().mission(BookMission::RunSkipTo100Floor).cleared = true;
    saveSoon();
  }
  return setup;
}

void refreshParty(DungeonRun& run) {
  // Goes by the rules that the run was started with, not by the dungeon offered now, so that the
  // limitation stays the same.
  const StatusOptions options{limitationIn(*run.stage().setup.rules)};
  for (const PartyFigure& figure : run.stage().party) {
    const CharacterModel* character = saved<CharacterData>().GetCharacterData(figure.values().number);
    if (character) run.update(figure.frame, figureValues(*character, belongings(), options));
  }
}

// Other events are passed over, which is why every event may be handed in. Handing in the same
// Earned twice would pay it twice.
void credit(const RunEvent& event) {
  const auto* earned = std::get_if<Earned>(&event);
  if (!earned) return;
  purse().earn(Currency::Exp, earned->exp);
  MainMissionData& missions = saved<MainMissionData>();
  missions.kill_Monster_Count_Mission += earned->monsters;
  missions.kill_Boss_Count_Mission += earned->bosses;
}

RunResult creditResult(const DungeonRun& run) {
  const Stage& stage = run.stage();
  const DungeonRules& rules = *stage.setup.rules;
  RunResult result{.cleared = run.cleared(),
                   .goal = stage.setup.goal,
                   .floor = std::min(stage.floor, stage.setup.goal),
                   .totals = stage.totals};
  // Comes before the payments, because a wipe-out empties the gold, stone and special drop that
  // they read. It also sets startsStory, which the auto mode needs below.
  result.cleared ? clear(rules, result) : loseEverything(result);
  const bool mayGoOn = result.cleared || saved<MenuData>().is_FailedButAutoModeActive;
  if (result.startsStory || !mayGoOn) choiceFor(rules).autoMode = false;

  // Experience is missing here on purpose: credit has already paid it while the run went on.
  purse().earn(Currency::Gold, result.totals.gold);
  purse().earn(Currency::Stone, result.totals.stone);
  purse().earn(rules.specialDrop, result.totals.special);
  return result;
}

void setAutoMode(bool on) {
  choiceFor(offeredDungeon()).autoMode = on;
  saveSoon();
}

// The steps go on counting past the wait, so they are capped at 300 to keep the bar from going
// below 0. After 75 steps it stands at 0.75.
float AutoModeCountdown::bar() const {
  return 1 - static_cast<float>(std::min(steps_, wholeWait)) / static_cast<float>(wholeWait);
}

std::string AutoModeCountdown::text() const {
  // Rounds up to whole seconds: 299 steps left still show "0:05", 240 show "0:04", and "0:00"
  // comes only when none is left. The single digit is enough because the wait is shorter than ten
  // seconds.
  return "0:0" + std::to_string((wholeWait - std::min(steps_, wholeWait) + 59) / 60);
}

}  // namespace mirewell
