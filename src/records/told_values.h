// Saves tell more than the rules read: the values that the game once kept are still in the files, for whoever reads
// them. They are filled in just before a save is written, and nowhere else.
#pragma once

#include <functional>

namespace mirewell {

bool tellInSaves(std::function<void()> fill);
void fillToldValues();

}  // namespace mirewell
