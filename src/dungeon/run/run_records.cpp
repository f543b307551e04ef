#include "dungeon/run/run_records.h"

#include <algorithm>
#include <limits>

#include "core/currency.h"
#include "dungeon/run/dungeon_entry.h"
#include "dungeon/run/figure_values.h"
#include "menu/menu_data.h"
#include "missions/main_mission_data.h"

namespace mirewell {
namespace {

constexpr int firstReviewFloor = 200;

DungeonAttackModel& dungeon() { return saved<DungeonAttackData>().dungeonAttackModel; }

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
  const LimitationModel* limits = limitation();
  if (!limits) return {};
  return {limits->monster_Attack_UP.value, limits->monster_Defense_UP.value, limits->boss_Attack_UP.value,
          limits->boss_Defense_UP.value};
}

int hundred(int floor) { return floor / 100; }

void raiseHighestFloor(int goal) {
  if (goal <= dungeon().highest_Reached_Floor) return;
  dungeon().highest_Reached_Floor = goal;
  saved<MainMissionData>().mainMission.reach_New_Floor_Count_Mission = goal;
}

void clearLimitation(RunResult& result) {
  LimitationModel& limits = saved<LimitationData>().limitationData;
  result.limitation = true;
  result.difficulty = limits.total_Difficulty_Limitation();
  result.newDifficulty = result.difficulty > limits.clear_Difficulty_Limitation;
  limits.clear_Difficulty_Limitation = std::max(limits.clear_Difficulty_Limitation, result.difficulty);
  saved<OthersData>().othersData.is_Clear_LimitationClear = true;
}

void clear(RunResult& result) {
  result.startsStory = result.goal == lastDungeonFloor && !dungeon().is_Floor1000StoryRead;
  if (result.startsStory) dungeon().is_AutoModeActive = false;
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
  if (!saved<MenuData>().menuData.is_FailedButAutoModeActive) dungeon().is_AutoModeActive = false;
}

}  // namespace

RunSetup beginRun() {
  refreshBattleStatus();
  DungeonAttackModel& settings = dungeon();
  RunSetup setup{.rules = &mainDungeon(),
                 .goal = settings.the_Goal_Floor,
                 .skipFrom = settings.is_DungeonSkipActive ? dungeonSkipFloor(mainDungeonOf(settings)) : 0,
                 .speed = gameSpeed(saved<OthersData>().othersData.gameSpeed),
                 .artifacts = runArtifacts(),
                 .handicaps = handicaps()};
  const FrontParty& party = saved<PartyMember>().partyMember.frontParty();
  for (size_t frame = 0; frame < party.size(); ++frame) {
    const CharacterModel* character =
        party[frame] ? saved<CharacterData>().GetCharacterDataWithName(*party[frame]) : nullptr;
    if (character) setup.party[frame] = figureValues(*character, belongings(), {limitation()});
  }
  if (settings.is_DungeonSkipActive && !saved<OthersData>().othersData.is_Clear_RunSkipTo100Floor) {
    saved<OthersData>().othersData.is_Clear_RunSkipTo100Floor = true;
    launch(save<OthersData>());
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
  saved<CurrencyExpData>().currencyExp.totalExp += earned->exp;
  MainMissionModel& missions = saved<MainMissionData>().mainMission;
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

  CurrencyExpModel& balances = saved<CurrencyExpData>().currencyExp;
  balances.freeGold += result.totals.gold;
  balances.totalStone += result.totals.stone;
  const int64_t crystals = int64_t{balances.free_RainbowCrystal} + result.totals.crystals;
  balances.free_RainbowCrystal = static_cast<int>(std::min<int64_t>(crystals, std::numeric_limits<int>::max()));
  return result;
}

Task<> saveResult() {
  co_await save<CurrencyExpData>();
  co_await save<MainMissionData>();
  co_await save<StaminaNewData>();
  co_await save<OthersData>();
  co_await save<DungeonAttackData>();
  co_await save<LimitationData>();
}

Task<> setAutoMode(bool on) {
  dungeon().is_AutoModeActive = on;
  return save<DungeonAttackData>();
}

float AutoModeCountdown::bar() const {
  return 1 - static_cast<float>(std::min(steps_, wholeWait)) / static_cast<float>(wholeWait);
}

std::string AutoModeCountdown::text() const {
  return "0:0" + std::to_string((wholeWait - std::min(steps_, wholeWait) + 59) / 60);
}

}  // namespace mirewell
