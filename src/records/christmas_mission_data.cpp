/*
 * Stores the Christmas missions season by season and marks those whose counter has reached its
 * goal. One table, indexed by ChristmasMission, supplies the stored names, counters and goals. The
 * first three seasons are told apart by an ending on their field names, later ones by a year
 * stored with each. chooseSeason arranges the later seasons so that thisSeason() yields the right
 * one, and so must run before that is used for a new year.
 */
#include "records/christmas_mission_data.h"

#include <algorithm>

#include "records/mending.h"

namespace mirewell {
namespace {

using Season = ChristmasMissionDataModel;

// Missions can share a counter: at a consumeRCCount of 1200, the goals of 100 and 1000 are reached
// and the one of 3000 is not.
struct MissionRow {
  const char *name, *cloudName;
  int Season::*count;  // none: the game tells when it is cleared
  int needed;
};
// In the order of ChristmasMission.
constexpr std::array<MissionRow, christmasMissionCount> missionRows{{
    {"Login1Day", "L1D", &Season::loginDaysCount, 1},
    {"ConsumeRC100", "CRC100", &Season::consumeRCCount, 100},
    {"DataBackUp", "DBU", nullptr, 1},
    {"ConsumeStamina1000", "CS1000", &Season::consumeStaminaCount, 1000},
    {"ConsumeRC1000", "CRC1000", &Season::consumeRCCount, 1000},
    {"Login3Days", "L3D", &Season::loginDaysCount, 3},
    {"ConsumeRC3000", "CRC3000", &Season::consumeRCCount, 3000},
    {"ConsumeStamina5000", "CS5000", &Season::consumeStaminaCount, 5000},
    {"Login7Days", "L7D", &Season::loginDaysCount, 7},
}};

constexpr int firstYear = 2023;

// The names of the first seasons end in the year, but for 2023.
struct NamedSeason {
  // A reference, so the walk reads into the record itself; it must not outlive that record.
  Season& season;
  std::string ending;
};
NamedSeason named(ChristmasMissionData& data, size_t index) {
  // Index 0 gets no ending, index 1 "_2024", which makes "is_Clear_Login1Day_2024" in the save
  // file and "is_CL1D_2024" in the cloud copy.
  return {data.seasons[index], index == 0 ? "" : "_" + std::to_string(firstYear + index)};
}

void fields(Fields& f, NamedSeason& named) {
  auto& [season, ending] = named;
  const auto field = [&](const std::string& name, auto&& value, const std::string& cloudName) {
    // The joined strings are temporaries that live until this call has ended.
    f((name + ending).c_str(), value, (cloudName + ending).c_str());
  };
  for (size_t i = 0; i < christmasMissionCount; ++i) {
    field(std::string("is_Clear_") + missionRows[i].name, season.missions[i].cleared,
          std::string("is_C") + missionRows[i].cloudName);
  }
  for (size_t i = 0; i < christmasMissionCount; ++i) {
    field(std::string("is_Received_") + missionRows[i].name, season.missions[i].received,
          std::string("is_R") + missionRows[i].cloudName);
  }
  field("loginDaysCount", counted(season.loginDaysCount), "lDCount");
  field("consumeStaminaCount", counted(season.consumeStaminaCount), "cSCount");
  field("consumeRCCount", counted(season.consumeRCCount), "cRCCount");
}

// The cloud copy holds all seasons side by side in one section.
struct AllSeasons {
  ChristmasMissionData& data;
};
void fields(Fields& f, AllSeasons& all) {
  for (size_t i = 0; i < all.data.seasons.size(); ++i) {
    NamedSeason season = named(all.data, i);
    fields(f, season);
  }
  f("laterSeasons", all.data.laterSeasons, "laterSeasons");
}

}  // namespace

void fields(Fields& f, ChristmasMissionDataModel& season) {
  f("year", season.year, "year");
  // No ending is needed, as each later season is an object of its own.
  NamedSeason all{season, ""};
  fields(f, all);
}

void fields(Fields& f, ChristmasMissionData& data) {
  AllSeasons all{data};
  // Has only a cloud name, while the fields below have only save names, so each format gets its
  // own layout.
  f(nullptr, all, "christmasMission2023Data");
  for (size_t i = 0; i < data.seasons.size(); ++i) {
    NamedSeason season = named(data, i);
    f(("christmasMissionDataModel" + std::to_string(firstYear + i)).c_str(), season);
  }
  f("laterSeasons", data.laterSeasons);
}

void ChristmasMissionData::chooseSeason(int year) {
  // Years before 2026 have fixed places and change nothing here.
  if (year < firstYear + std::ssize(seasons)) return;
  // Moves the chosen year to the end and keeps the others in order: choosing 2027 from 2026, 2027,
  // 2028 gives 2026, 2028, 2027.
  std::ranges::stable_partition(laterSeasons, [=](const Season& season) { return season.year != year; });
  // If the last one is of another year, the year was not in the list. With an empty list,
  // thisSeason() is the fixed season of 2025, whose year stays 0, so a new one is begun as well.
  if (thisSeason().year != year) laterSeasons.push_back({.year = year});
}

std::string storedName(ChristmasMission mission) { return missionRows[static_cast<size_t>(mission)].name; }

SeasonCount countOf(const ChristmasMissionDataModel& season, ChristmasMission mission) {
  const auto index = static_cast<size_t>(mission);
  const MissionRow& row = missionRows[index];
  // Without a counter, the mark itself counts as 0 or 1.
  return {row.count ? season.*row.count : season.missions[index].cleared, row.needed};
}

bool MissionProgressCheck(ChristmasMissionDataModel& season) {
  bool anyNew = false;
  for (size_t i = 0; i < christmasMissionCount; ++i) {
    const MissionRow& row = missionRows[i];
    // Skipping what is already cleared makes the result true only for new marks, and a mark stays
    // even if its counter should fall.
    if (season.missions[i].cleared || !row.count || season.*row.count < row.needed) continue;
    season.missions[i].cleared = anyNew = true;
  }
  return anyNew;
}

}  // namespace mirewell
