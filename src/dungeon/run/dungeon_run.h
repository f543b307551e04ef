// One run through a dungeon, from the first floor to the goal or to the last one standing. It knows no screen, no clock
// and no record: what it needs comes in, what it did comes out.
//
//   DungeonRun run(setup, Random(seed));
//   while (!run.ended()) {
//     for (const RunEvent& event : run.advance()) ...
//   }
#pragma once

#include "dungeon/run/stage.h"

namespace mirewell {

class DungeonRun {
 public:
  DungeonRun(const RunSetup& setup, Random random);

  // A sixtieth of a second of real time, whatever the speed. Gives what happened in it. A pause makes no steps, and a
  // retreat drops the run.
  const std::vector<RunEvent>& advance();

  const Stage& stage() const { return stage_; }
  bool ended() const { return outcome_ != Outcome::Open; }
  bool cleared() const { return outcome_ == Outcome::Cleared; }

  void setSpeed(int speed);
  // After the player made a character stronger in the middle of the run.
  void update(int frame, const FigureValues& values);

 private:
  enum class Outcome { Open, Cleared, WipedOut };
  void judge();

  Stage stage_;
  Outcome outcome_ = Outcome::Open;
};

}  // namespace mirewell
