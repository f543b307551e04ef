// Every kind of time there is. Nothing else in the game reads the machine's clock.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace mirewell {

// A moment of the world's clock: milliseconds since 1970 in UTC.
using Moment = int64_t;
constexpr Moment msPerSecond = 1000;

constexpr int stepsPerSecond = 60;

class Clock {
 public:
  // Follows the machine's clock.
  Clock();
  // Starts at `start` and moves only by steps, for tests and driven games. It waits for files, so a window needs the
  // other.
  explicit Clock(Moment start);

  bool simulated() const { return simulated_; }
  Moment now() const;
  double realSeconds() const { return static_cast<double>(steps_) / stepsPerSecond; }
  double gameSeconds() const { return gameSeconds_; }
  // For measuring how long something took, also while no step was made.
  double stopwatch() const;

  // One step of 1/60 s of real time.
  void step();
  // Time that passes while the app is in the background: the world's clock moves, the game does not.
  void away(double seconds);
  void set(Moment moment);

  // The pace of the game. A window that pauses holds it at 0 and gives it back when the hold goes out of scope.
  void setTimeScale(float scale) { timeScale_ = scale; }
  float timeScale() const { return holds_ > 0 ? 0.0f : timeScale_; }
  using Hold = std::shared_ptr<void>;
  [[nodiscard]] Hold pause();

  // Seconds that the last step added to the game time.
  float gameStep() const { return timeScale() / stepsPerSecond; }

 private:
  bool simulated_;
  Moment ahead_ = 0;  // of the machine's clock, or of the steps
  int64_t steps_ = 0;
  double gameSeconds_ = 0;
  float timeScale_ = 1;
  int holds_ = 0;
};

// Seconds that the machine has spent since some fixed point: for measuring work and pacing the main loop.
double stopwatchSeconds();

// "2026-01-31 23:59" in the device's time zone, and back. Parsing gives false for anything else.
std::string localText(Moment moment, const char* format = "%Y-%m-%d %H:%M");
bool parseLocal(const std::string& text, Moment& moment);

// "2026-01-31 14:59:59" in UTC, so that it means the same wherever it is read.
std::string utcText(Moment moment);

}  // namespace mirewell
