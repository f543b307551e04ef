// A journey from its first pick to its end, as one piece of work:
//
//   ExpeditionRun run = beginJourney(difficulty, random);
//   const JourneyReport report = co_await travel(run, traveller);
//
// Whatever it earns is credited and saved at the moment it is earned. To give it up, let the task go.
#pragma once

#include "expedition/run/traveller.h"

namespace mirewell {

constexpr int charactersForExpedition = 10;
int ownedCharacterCount();

enum class JourneyEnd { Cleared, CarFallen, Exhausted, Left };

struct JourneyReport {
  JourneyEnd end = JourneyEnd::Left;
  std::array<bool, missionsPerDifficulty> won{};  // the missions that it was the first to fulfil
  int days = 0;
};

ExpeditionRun beginJourney(const Difficulty& difficulty, Random& random);  // from the player's records
Task<JourneyReport> travel(ExpeditionRun& run, Traveller& traveller);

}  // namespace mirewell
