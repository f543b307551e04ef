/*
 * Turns numbers into the short texts of the screens. numberText picks one of three notations, each
 * with its own limits and its own way to shorten; the other functions write durations, levels and
 * plain decimals.
 */
#include "core/number_text.h"

#include <cstdio>

namespace mirewell {
namespace {

constexpr int64_t man = 10'000, oku = man * man, cho = man * oku;

struct Range {
  int64_t below, unit;
  size_t decimals;
  const char* sign;
};
// Sorted by `below`, as the first row whose limit is above the value is taken. 123456789 falls
// into the row up to 100億.
constexpr Range ranges[] = {{100 * man, 1, 0, ""},        {oku, man, 0, "万"},       {100 * oku, oku, 2, "億"},
                            {10'000 * oku, oku, 0, "億"}, {100 * cho, cho, 1, "兆"}, {10'000 * cho, cho, 0, "兆"}};

std::string amountText(int64_t value) {
  for (const auto& [below, unit, decimals, sign] : ranges) {
    if (value >= below) continue;
    // 105000000 has 1 whole 億 and 5000000 left. 100000000 + 5000000 is "105000000", whose two
    // digits after the first are "05": 1.05億.
    std::string digits = std::to_string(value / unit);
    // The unit in front keeps the zeros of the rest.
    if (decimals > 0) digits += "." + std::to_string(unit + value % unit).substr(1, decimals);
    return digits + sign;
  }
  return "";
}

std::string countText(int64_t value) {
  if (value >= 99 * man) return "99万";
  if (value < man) return std::to_string(value);
  char text[16];
  // Unlike the other notations this one rounds: 19960 becomes 2.0万.
  std::snprintf(text, sizeof text, "%.1f万", static_cast<float>(value) / man);
  return text;
}

std::string stockText(int64_t value) {
  if (value >= oku) return std::to_string(value / oku) + "億";
  return value >= 10 * man ? std::to_string(value / man) + "万" : std::to_string(value);
}

}  // namespace

// Parts that are zero are left out: 3605 is 1時間5秒, and 0 gives an empty text. Hours do not turn
// into days, so 90000 is 25時間.
std::string durationText(int64_t seconds) {
  std::string text;
  for (const auto& [amount, unit] :
       {std::pair{seconds / 3600, "時間"}, std::pair{seconds / 60 % 60, "分"}, std::pair{seconds % 60, "秒"}}) {
    if (amount > 0) text += std::to_string(amount) + unit;
  }
  return text;
}

std::string levelText(int level) { return "Lv." + std::to_string(level); }

std::string shortestText(double value, int digits) {
  char text[32];
  std::snprintf(text, sizeof text, "%.*g", digits, value);
  return text;
}

std::string numberText(int64_t value, Notation notation) {
  return notation == Notation::Amount  ? amountText(value)
         : notation == Notation::Count ? countText(value)
                                       : stockText(value);
}

}  // namespace mirewell
