// The Christmas-mission record: nine missions, which every season begins anew. Earlier seasons are only kept.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "records/mission_marks.h"
#include "records/save_record.h"

namespace mirewell {

enum class ChristmasMission {
  Login1Day,
  ConsumeRC100,
  DataBackUp,
  ConsumeStamina1000,
  ConsumeRC1000,
  Login3Days,
  ConsumeRC3000,
  ConsumeStamina5000,
  Login7Days
};
constexpr size_t christmasMissionCount = 9;
std::string storedName(ChristmasMission mission);

struct ChristmasMissionDataModel {
  std::array<MissionMarks, christmasMissionCount> missions;
  int loginDaysCount = 0, consumeStaminaCount = 0, consumeRCCount = 0;
  int year = 0;  // of a later season

  MissionMarks& mission(ChristmasMission which) { return missions[static_cast<size_t>(which)]; }
};

struct ChristmasMissionData {
  std::array<ChristmasMissionDataModel, 3> seasons;     // 2023 to 2025
  std::vector<ChristmasMissionDataModel> laterSeasons;  // each with its year, and the chosen one last

  ChristmasMissionDataModel& thisSeason() { return laterSeasons.empty() ? seasons.back() : laterSeasons.back(); }
  void chooseSeason(int year);  // goes on with that year's season, or begins it
};
void fields(Fields& f, ChristmasMissionData& data);
SAVE_RECORD(ChristmasMissionData, 16, "ChristmasMission2023Key", "ChristmasMission2023SavePath");

// How far a mission has come. One that nothing counts needs 1, and has it once it is cleared.
struct SeasonCount {
  int reached, needed;
};
SeasonCount countOf(const ChristmasMissionDataModel& season, ChristmasMission mission);

// Marks the missions whose count is reached as cleared. True when one is new, and the record is then to be saved.
bool MissionProgressCheck(ChristmasMissionDataModel& season);

}  // namespace mirewell
