// What outlasts a journey: its missions' rewards, what is carried over, and the automatic expedition's daily reward.
#pragma once

#include <array>
#include <string>

#include "expedition/run/expedition_run.h"
#include "records/expedition_data.h"

namespace mirewell {

ExpeditionModel& recordOf(const Difficulty& difficulty);

// --- missions ---
bool& received(ExpeditionModel& record, size_t mission);  // 0 is the main mission
std::string missionText(const JourneyMission& mission);
int missionCount(const JourneyMission& mission, const ExpeditionRun& run);  // of what the mission is about
bool fulfilled(const JourneyMission& mission, const ExpeditionRun& run);    // if the boss fell now

// Pays experience, carry-over and missions, and saves them as one. Tells which missions were paid for the first time.
std::array<bool, missionsPerDifficulty> creditClear(const ExpeditionRun& run);
// The longest journey so far decides what all later ones start with. Saves.
void keepCarryOver(const ExpeditionRun& run);

// --- the automatic expedition ---
struct AutoExpeditionReward {
  int64_t exp = 0, gold = 0, rokkahoju = 0;
};
bool anyDifficultyCleared();
bool autoExpeditionDue();
AutoExpeditionReward autoExpeditionReward();  // of all that is cleared
bool claimAutoExpedition();                   // once a day; saves

}  // namespace mirewell
