// Large amounts in the notation of the screens, which counts in 万, 億 and 兆.
#pragma once

#include <cstdint>
#include <string>

namespace mirewell {

enum class Notation {
  Amount,  // 1234567 is 123万 and 123456789 is 1.23億: cut, not rounded. Empty from 10^16 on
  Count,   // 12345 is 1.2万, and nothing is more than 99万
  Stock,   // for narrow labels: whole 万 from 100000 on, whole 億
};
std::string numberText(int64_t value, Notation notation = Notation::Amount);

std::string durationText(int64_t seconds);  // 1時間45分
std::string levelText(int level);           // Lv.7

// Rounded to so many significant digits, without zeros at its end: "0.84", "30".
std::string shortestText(double value, int digits = 7);

}  // namespace mirewell
