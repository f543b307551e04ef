// The end of a run: how it went and what it has won.
#pragma once

#include "dungeon/run/run_records.h"
#include "dungeon/screens/auto_mode.h"
#include "engine/animation.h"

namespace mirewell {

class ResultPanel : public Component {
 public:
  void open(const RunResult& result);

 private:
  Wired<AutoModeDirector> autoMode{this};
};
COMPONENT(ResultPanel);

// The joy over a cleared run, where the settings want it.
class ResultEffectDirector : public Component {
 public:
  void onEnable() override;

 private:
  Task<> throwConfetti();

  Wired<Object> resultEffect{this, "resultEffect"};
  Wired<Particles> confetti{this, "resultConfetti"};
};
COMPONENT(ResultEffectDirector);

}  // namespace mirewell
