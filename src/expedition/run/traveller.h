// Whoever decides on a journey and is told what comes of it: the player behind the screens, or one without a window.
// The journey asks one thing at a time and waits, so nothing can be answered twice or out of turn.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/task.h"
#include "expedition/battle/lane_setup.h"
#include "expedition/run/expedition_run.h"
#include "expedition/run/tales.h"

namespace mirewell {

// What has come of a choice.
struct Happening {
  enum class Tone { Neutral, Gain, Loss };
  std::string story, line = {};
  Tone tone = Tone::Neutral;
  const TreasureRow* treasure = nullptr;
  const CharacterRow* recruit = nullptr;
};

struct Spoils {
  int coins = 0, actionPoints = 0, picks = 0;
};

struct Ware {
  const TreasureRow* treasure = nullptr;
  int price = 0;
  bool sold = false;
};

enum class JourneyLack { ActionPoints, Coins };

class Traveller {
 public:
  virtual ~Traveller() = default;

  // Choices are answered with a place in the list.
  virtual Task<size_t> chooseSpace(const std::vector<int>& next) = 0;
  virtual Task<size_t> chooseTreasure(const Treasures& offers) = 0;
  virtual Task<size_t> chooseRecruit(const Companions& candidates) = 0;
  virtual Task<size_t> chooseAction(const std::vector<TaleChoice>& choices) = 0;
  virtual Task<std::optional<size_t>> chooseWare(const std::vector<Ware>& wares) = 0;  // none to set off again
  // Calls `decided` at the moment the battle is, and ends when there is nothing more to watch.
  virtual Task<> fight(LaneSetup setup, std::function<void(const LaneOutcome&)> decided) = 0;

  virtual void see(const Scenery&) {}
  virtual void seeSpoils(const Spoils&) {}
  virtual Task<> showResult(Happening) { co_return; }
  virtual Task<> refuse(JourneyLack) { co_return; }
  virtual Task<> crossBorder() { co_return; }  // before the next map
};

}  // namespace mirewell
