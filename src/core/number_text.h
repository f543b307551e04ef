// Large amounts in the short notation of the screens, which counts in 万, 億 and 兆. Values are cut, not rounded.
#pragma once

#include <cstdint>
#include <string>

namespace mirewell {

struct MatchValueNotation {
  // 1234567 is 123万 and 123456789 is 1.23億. Empty from 10^16 on.
  static std::string LongToString(int64_t value);
  static std::string IntToString(int32_t value) { return LongToString(value); }

  // For counts: 12345 is 1.2万, and nothing is more than 99万.
  static std::string FormatValue(int64_t value);

  // For food, whose labels write longer texts smaller.
  struct SizedText {
    int fontSize;
    std::string text;
  };
  static SizedText FPDetailsScreenFoodValueToString(int64_t value);
};

}  // namespace mirewell
