// The beginner's book: eight small tasks that show the game's places, and a ninth for doing them all. Each place marks
// its own task as cleared; the book shows them and pays each once.
#pragma once

#include <vector>

#include "missions/mission_line.h"
#include "records/others_data.h"

namespace mirewell {

std::vector<MissionLine> bookLines(const OthersData& others);
bool bookRewardWaits(const OthersData& others);
bool bookIsFinished(const OthersData& others);

// Marks the ninth when the eight are cleared, and saves.
void completeBook(OthersData& others);
bool receiveBookReward(OthersData& others, BookMission mission);

// The operations that take the player to where the task is done.
const std::vector<std::string>& wayTo(BookMission mission);

}  // namespace mirewell
