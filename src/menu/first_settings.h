// Settings that the player has not chosen yet get their first value at the start.
#pragma once

namespace mirewell {

// An empty place at the training ground goes to the character in the same frame of the front party.
void TrainingCharaCheck();

}  // namespace mirewell
