/*
 * Decides when the season runs, and turns its table and the player's record into mission lines, a
 * badge and payments. Texts, units and rewards come from the table, while counts and marks come
 * from the record; both are matched by the position in ChristmasMission. At login the record is
 * turned to the year in which the season began, and the functions below work on the season they
 * are handed.
 */
#include "missions/season_missions.h"

#include "backend/sign_in.h"
#include "core/tables.h"
#include "engine/log.h"

namespace mirewell {
namespace {

struct Wish {
  std::string key, text, unit;
  Reward reward;
};
void fields(Fields& f, Wish& wish) {
  f("key", wish.key);
  f("text", wish.text);
  f("unit", wish.unit);
  f("reward", wish.reward);
}

struct Season {
  int firstDay = 0, lastDay = 0;  // 1224 is Christmas Eve
  std::vector<Wish> missions;     // in the order of ChristmasMission
};
void fields(Fields& f, Season& season) {
  f("firstDay", season.firstDay);
  f("lastDay", season.lastDay);
  f("missions", season.missions);
}

const Season& table() {
  return masterTable([] {
    constexpr const char* file = "missions/season.json";
    auto season = readMaster<Season>(file);
    std::vector<std::string> keys;
    for (size_t i = 0; i < christmasMissionCount; ++i) keys.push_back(storedName(static_cast<ChristmasMission>(i)));
    // The file may list the missions in another order. Sorting them by stored name makes
    // missions[i] belong to enum value i, on which the indexing below relies.
    season.missions = inOrderOf(keys, season.missions, &Wish::key, file);
    return season;
  });
}

// A season is named after the year in which it begins. The new day then counts its login into it.
const bool choosesSeason = onLogin(LoginTurn::Season, [](const Login& login) {
  const int date = dateInJapan(login.time());
  // The comparison counts as 1 before the first day and takes a year off. With a first day of
  // 1220, 20251224 gives 2025, and 20260103 gives 2026 - 1, again 2025.
  saved<ChristmasMissionData>().chooseSeason(date / 10'000 - (date % 10'000 < table().firstDay));
});

std::string dayText(int day) { return fill("{0}月{1}日", {std::to_string(day / 100), std::to_string(day % 100)}); }

MissionState stateOf(const ChristmasMissionDataModel& season, size_t mission) {
  const auto [reached, needed] = countOf(season, static_cast<ChristmasMission>(mission));
  // A reached count is enough even before the cleared mark is stored, and a stored mark holds
  // whatever the count says.
  return missionState(season.missions[mission].cleared || reached >= needed, season.missions[mission].received);
}

}  // namespace

bool isInSeason(int date) {
  const int day = date % 10'000;
  const bool begun = day >= table().firstDay, lasts = day > 0 && day <= table().lastDay;
  // If the first day is later in the year than the last, either half is enough. From 1220 to 105,
  // day 1224 has begun and day 103 still lasts, but 110 does neither. The test for day > 0 keeps a
  // date of 0 from passing as early January.
  return table().firstDay <= table().lastDay ? begun && lasts : begun || lasts;  // it may reach into the new year
}

std::string seasonDatesText() { return dayText(table().firstDay) + " ～ " + dayText(table().lastDay); }

std::vector<MissionLine> seasonLines(const ChristmasMissionDataModel& season) {
  std::vector<MissionLine> lines;
  for (size_t i = 0; i < christmasMissionCount; ++i) {
    const Wish& wish = table().missions[i];
    const auto [reached, needed] = countOf(season, static_cast<ChristmasMission>(i));
    const std::string count = std::to_string(reached) + wish.unit + " / " + std::to_string(needed) + wish.unit;
    lines.push_back({.mission = i,
                     .state = stateOf(season, i),
                     .sentence = wish.text,
                     .reward = wish.reward,
                     .bar = MissionBar{static_cast<double>(reached) / needed, count}});
  }
  return lines;
}

bool seasonRewardWaits(const ChristmasMissionDataModel& season) {
  for (size_t i = 0; i < christmasMissionCount; ++i) {
    if (stateOf(season, i) == MissionState::RewardWaiting) return true;
  }
  return false;
}

bool receiveSeasonReward(ChristmasMissionDataModel& season, ChristmasMission mission) {
  // Runs first because the payment below asks the stored mark, whereas the list also goes by the
  // count.
  MissionProgressCheck(season);
  MissionMarks& marks = season.mission(mission);
  return marks.cleared && claim(marks.received, table().missions[static_cast<size_t>(mission)].reward);
}

}  // namespace mirewell
