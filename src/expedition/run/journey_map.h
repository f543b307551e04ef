// One map of a journey: the roads are always the same, what lies along them is drawn.
#pragma once

#include <array>
#include <vector>

#include "engine/random.h"
#include "expedition/difficulty.h"

namespace mirewell {

enum class SpaceLook {
  Hidden,
  Inactive,  // seen, but not to be reached with the next step
  Next,
  Current,  // the car stands or has stood here
};

class JourneyMap {
 public:
  static constexpr int start = -1, last = 34;  // the spaces between them are 0 to 33

  // The last space of the journey's last map is the boss; that of the others leads on.
  JourneyMap(const Difficulty& difficulty, int number, Random& random);

  static const std::vector<int>& after(int space);
  // Seen from above, a road leads one row on and a column aside, or two rows straight on.
  static constexpr int columns = 6, rows = 14;
  static int columnOf(int space);
  static int rowOf(int space);

  int number() const { return number_; }  // from 1
  int position() const { return way_.back(); }
  const std::vector<int>& way() const { return way_; }  // from the start to here
  const std::vector<int>& next() const { return after(position()); }
  SpaceType type(int space) const { return types_.at(static_cast<size_t>(space)); }
  SpaceLook look(int space) const;

  void moveTo(int space);  // one of the next

 private:
  int number_;
  std::array<SpaceType, last + 1> types_;
  std::vector<int> way_{start};
};

}  // namespace mirewell
