// A player's hands and eyes without a window: taps what a player could tap and reads what a player could see. Tests and
// the driven game play through it.
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/widgets.h"
#include "engine/world.h"

namespace mirewell {

// Something a player cannot do: press a hidden, covered or dead button, or read what is not there.
struct NotPossible : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Things are named by their id in the scene files, a button without one by its operation. "row#3" is the third shown
// object called "row". This player looks before each tap, so none comes too early for what lies there.
class Player {
 public:
  explicit Player(World& world) : world_(world) {}

  void tap(const std::string& target);
  void hold(const std::string& target, double seconds);
  void type(const std::string& target, const std::string& text);
  void slide(const std::string& target, int value);
  std::string text(const std::string& target);  // all words in it, from top to bottom
  bool shown(const std::string& target);
  Vec place(const std::string& target);  // where a finger would tap it
  std::vector<std::string> tappable();   // "name: words" of everything a finger could press now

 private:
  Object* find(const std::string& target, bool onlyShown);
  Object& findShown(const std::string& target);
  template <class T>
  T& reach(const std::string& target);
  Vec bringIntoSight(Object& object);
  Vec press(const std::string& target);

  World& world_;
};

}  // namespace mirewell
