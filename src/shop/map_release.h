// The gathering maps are released one after the other, for earned gold and materials of the map before.
#pragma once

#include <cstddef>

#include "engine/task.h"

namespace mirewell {

// `area` is its place in the table. False, and nothing is taken, when it is not the next one or cannot be paid.
Task<bool> Run_MapRelease(size_t area);

}  // namespace mirewell
