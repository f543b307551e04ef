/*
 * Tells the game its times. now() is an offset plus either the machine's clock or the steps made,
 * so away() and set() only shift the offset. Game time is summed separately, step by step, at the
 * pace that holds then. The free functions turn moments into text and back.
 */
#include "engine/clock.h"

#include <chrono>
#include <ctime>

namespace mirewell {
namespace {

Moment machineNow() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

std::string write(Moment moment, std::tm* (*zone)(const std::time_t*, std::tm*), const char* format) {
  const std::time_t seconds = moment / msPerSecond;
  std::tm parts{};
  zone(&seconds, &parts);
  char text[64];
  return {text, std::strftime(text, sizeof text, format, &parts)};
}

}  // namespace

Clock::Clock() : simulated_(false) {}

Clock::Clock(Moment start) : simulated_(true), ahead_(start) {}

// Worked out from the whole count, so rounding does not add up: 1 step gives 16 ms, 3 steps give
// 50.
Moment Clock::now() const { return ahead_ + (simulated_ ? steps_ * msPerSecond / stepsPerSecond : machineNow()); }

double Clock::stopwatch() const { return simulated_ ? realSeconds() : stopwatchSeconds(); }

void Clock::step() {
  ++steps_;
  gameSeconds_ += gameStep();
}

void Clock::away(double seconds) { ahead_ += static_cast<Moment>(seconds * msPerSecond); }

void Clock::set(Moment moment) { ahead_ += moment - now(); }

Clock::Hold Clock::pause() {
  ++holds_;
  // The pointer owns nothing: its deleter only lowers the count, so the clock must outlive the
  // hold. Copies of one hold count once.
  return {this, [](Clock* clock) { --clock->holds_; }};
}

double stopwatchSeconds() {
  using namespace std::chrono;
  return duration<double>(steady_clock::now().time_since_epoch()).count();
}

std::string localText(Moment moment, const char* format) { return write(moment, localtime_r, format); }

std::string utcText(Moment moment) { return write(moment, gmtime_r, "%Y-%m-%d %H:%M:%S"); }

bool parseLocal(const std::string& text, Moment& moment) {
  std::tm parts{};
  const char* end = strptime(text.c_str(), "%Y-%m-%d %H:%M", &parts);
  if (!end || *end) return false;
  // Lets mktime work out whether summer time applies on that date.
  parts.tm_isdst = -1;
  moment = static_cast<Moment>(std::mktime(&parts)) * msPerSecond;
  return true;
}

}  // namespace mirewell
