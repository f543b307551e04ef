// The four speeds at which a dungeon can be watched.
#pragma once

#include <algorithm>
#include <array>

namespace mirewell {

constexpr std::array gameSpeeds{1, 2, 5, 20};
constexpr int highestSpeed = gameSpeeds.back();

// Records may hold anything; what is no speed counts as the first one.
constexpr int gameSpeed(int recorded) { return std::ranges::count(gameSpeeds, recorded) > 0 ? recorded : 1; }
constexpr int fasterSpeed(int speed) {
  const auto* next = std::ranges::upper_bound(gameSpeeds, speed);
  return next == gameSpeeds.end() ? highestSpeed : *next;
}
constexpr int slowerSpeed(int speed) {
  const auto* same = std::ranges::lower_bound(gameSpeeds, speed);
  return same == gameSpeeds.begin() ? gameSpeeds.front() : *(same - 1);
}
// How much faster the game time passes. At the highest speed everyone is also twice as quick.
constexpr int timeScale(int speed) { return speed == highestSpeed ? highestSpeed / 2 : speed; }

}  // namespace mirewell
