#include "dungeon/run/run_records.h"

#include <algorithm>
#include <limits>

#include "characters/figure_values.h"
#include "dungeon/run/dungeon_entry.h"
#include "economy/purse.h"
#include "records/currency_data.h"
#include "records/main_mission_data.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

constexpr int firstReviewFloor = 200;

DungeonAttackData& dungeon() { return saved<DungeonAttackData>(); }

RunArtifacts runArtifacts() {
  // By their names, so that the table of artifacts alone knows their numbers.
  const auto find = [](const char* key) -> const ArtifactModel& {
    const ArtifactRow* row = lookUp(artifactTable(), &ArtifactRow::key, std::string(key));
    const ArtifactModel* artifact = row ? saved<ArtifactData>().GetArtifactData(row->number) : nullptr;
    static const ArtifactModel none;
    return artifact ? *artifact : none;
  };
  const auto share = [&](const char* key) { return find(key).current_Buff_Float; };
  const auto whole = [&](const char* key) { return find(key).current_Buff_Int; };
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

Handicaps handicaps() {
  const LimitationData* limits = limitation();
  if (!limits) return {};
  return {limits->monster_Attack_UP.value, limits->monster_Defense_UP.value, limits->boss_Attack_UP.value,
          limits->boss_Defense_UP.value};
}

int hundred(int floor) { return floor / 100; }

void raiseHighestFloor(int goal) {
  if (goal <= dungeon().highest_Reached_Floor) return;
  dungeon().highest_Reached_Floor = goal;
  saved<MainMissionData>().reach_New_Floor_Count_Mission = goal;
}

void clearLimitation(RunResult& result) {
  LimitationData& limits = saved<LimitationData>();
  result.limitation = true;
  result.difficulty = limits.total_Difficulty_Limitation();
  result.newDifficulty = result.difficulty > limits.clear_Difficulty_Limitation;
  limits.clear_Difficulty_Limitation = std::max(limits.clear_Difficulty_Limitation, result.difficulty);
  saved<OthersData>().is_Clear_LimitationClear = true;
}

void clear(RunResult& result) {
  result.startsStory = result.goal == lastDungeonFloor && !dungeon().is_Floor1000StoryRead;
  if (result.startsStory) {
    dungeon().is_Floor1000StoryRead = true;
    dungeon().is_AutoModeActive = false;
  }
  if (dungeon().is_Limitation_Enable) {
    clearLimitation(result);
  } else {
    const int reached = std::max(hundred(dungeon().highest_Reached_Floor), 1);
    result.asksForReview = result.goal >= firstReviewFloor && hundred(result.goal) > reached;
  }
  raiseHighestFloor(result.goal);
}

void loseEverything(RunResult& result) {
  result.totals = {.exp = result.totals.exp};
  if (!saved<MenuData>().is_FailedButAutoModeActive) dungeon().is_AutoModeActive = false;
}

}  // namespace

RunSetup beginRun() {
  return beginRun(mainDungeon(), mainDungeonOf(dungeon(), saved<OthersData>()), saved<PartyMember>().frontParty());
}

RunSetup beginRun(const DungeonRules& rules, const DungeonChoice& choice, std::span<const PartyFrame> party) {
  refreshBattleStatus();
  RunSetup setup{.rules = &rules,
                 .openFrames = static_cast<int>(party.size()),
                 .goal = choice.goal,
                 .skipFrom = choice.skip ? dungeonSkipFloor(choice) : 0,
                 .speed = gameSpeed(choice.speed),
                 .artifacts = runArtifacts(),
                 .handicaps = handicaps()};
  for (size_t frame = 0; frame < party.size(); ++frame) {
    const CharacterModel* character =
        party[frame] ? saved<CharacterData>().GetCharacterDataWithName(*party[frame]) : nullptr;
    if (character) setup.party[frame] = figureValues(*character, belongings(), {limitation()});
  }
  if (choice.skip && !saved<OthersData>().is_Clear_RunSkipTo100Floor) {
    saved<OthersData>().is_Clear_RunSkipTo100Floor = true;
    saveSoon();
  }
  return setup;
}

void refreshParty(DungeonRun& run) {
  for (const PartyFigure& figure : run.stage().party) {
    const CharacterModel* character = saved<CharacterData>().GetCharacterData(figure.values().number);
    if (character) run.update(figure.frame, figureValues(*character, belongings(), {limitation()}));
  }
}

void credit(const RunEvent& event) {
  const auto* earned = std::get_if<Earned>(&event);
  if (!earned) return;
  saved<CurrencyExpData>().totalExp += earned->exp;
  MainMissionData& missions = saved<MainMissionData>();
  missions.kill_Monster_Count_Mission += earned->monsters;
  missions.kill_Boss_Count_Mission += earned->bosses;
}

RunResult creditResult(const DungeonRun& run) {
  const Stage& stage = run.stage();
  RunResult result{.cleared = run.cleared(),
                   .goal = stage.setup.goal,
                   .floor = std::min(stage.floor, stage.setup.goal),
                   .totals = stage.totals};
  result.cleared ? clear(result) : loseEverything(result);
  result.autoMode = dungeon().is_AutoModeActive;

  purse().earn(Currency::Gold, result.totals.gold);
  purse().earn(Currency::Stone, result.totals.stone);
  purse().earn(stage.setup.rules->specialDrop, result.totals.special);
  return result;
}

void setAutoMode(bool on) {
  dungeon().is_AutoModeActive = on;
  saveSoon();
}

float AutoModeCountdown::bar() const {
  return 1 - static_cast<float>(std::min(steps_, wholeWait)) / static_cast<float>(wholeWait);
}

std::string AutoModeCountdown::text() const {
  return "0:0" + std::to_string((wholeWait - std::min(steps_, wholeWait) + 59) / 60);
}

}  // namespace mirewell
