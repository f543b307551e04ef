// The Christmas-mission record: nine missions of each season. Earlier seasons are only kept.
#pragma once

#include <array>
#include <string>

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

  MissionMarks& mission(ChristmasMission which) { return missions[static_cast<size_t>(which)]; }
};

constexpr std::array<int, 3> christmasSeasons{2023, 2024, 2025};

struct ChristmasMissionData {
  std::array<ChristmasMissionDataModel, christmasSeasons.size()> seasons;

  ChristmasMissionDataModel& thisSeason() { return seasons.back(); }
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
