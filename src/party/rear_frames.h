// The rear party's last six frames. They are bought open one after the other, whichever of them the player taps.
#pragma once

#include <cstdint>
#include <optional>

#include "engine/task.h"

namespace mirewell {

// In blue spirit stones; none when all frames are open.
std::optional<int64_t> priceOfNextRearFrame();
Task<> buyNextRearFrame();

}  // namespace mirewell
