// Pictures that fly about in a fight for a moment: shots, smoke, a flash. Like its numbers they lie on the fight's own
// ground, and the fight knows nothing of them.
#pragma once

#include <vector>

#include "engine/painter.h"
#include "engine/random.h"

namespace mirewell {

struct Spark {
  const char* picture;
  float size, seconds;
  Vec from, to = from;
  Colour tint = {};
  bool aims = false;  // it is turned to where it flies
  float age = 0;      // 0 to 1
};

class Sparks {
 public:
  void add(const Spark& spark);
  void scatter(const char* picture, int count, Vec at, Colour tint = {});
  void clear() { sparks_.clear(); }
  float spread(float width) { return (chance_.share() - 0.5f) * width; }  // at random, around 0

  void move(float seconds);
  void draw(Painter& painter, Vec origin = {}) const;

 private:
  std::vector<Spark> sparks_;
  Random chance_{3};  // its own, so that what flies about changes no outcome
};

}  // namespace mirewell
