// What a save remembers of a mission that is paid once.
#pragma once

namespace mirewell {

struct MissionMarks {
  bool cleared = false, received = false;

  bool waiting() const { return cleared && !received; }
};

}  // namespace mirewell
