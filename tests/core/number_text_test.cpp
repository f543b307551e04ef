#include "core/number_text.h"

#include <gtest/gtest.h>

namespace mirewell {
namespace {

using Notation = MatchValueNotation;

TEST(NumberText, WritesAmounts) {
  const std::pair<int64_t, const char*> cases[] = {{-5, "-5"},
                                                   {999'999, "999999"},
                                                   {1'000'000, "100万"},
                                                   {99'999'999, "9999万"},
                                                   {100'000'000, "1.00億"},
                                                   {109'999'999, "1.09億"},
                                                   {2'147'483'647, "21.47億"},
                                                   {9'999'999'999, "99.99億"},
                                                   {10'000'000'000, "100億"},
                                                   {999'999'999'999, "9999億"},
                                                   {1'000'000'000'000, "1.0兆"},
                                                   {1'234'567'890'123, "1.2兆"},
                                                   {100'000'000'000'000, "100兆"},
                                                   {9'999'999'999'999'999, "9999兆"},
                                                   {10'000'000'000'000'000, ""}};
  for (const auto& [value, text] : cases) EXPECT_EQ(Notation::LongToString(value), text) << value;
}

TEST(NumberText, WritesCounts) {
  const std::pair<int64_t, const char*> cases[] = {{-1, "-1"},        {9'999, "9999"},     {10'000, "1.0万"},
                                                   {12'345, "1.2万"}, {989'999, "99.0万"}, {990'000, "99万"}};
  for (const auto& [value, text] : cases) EXPECT_EQ(Notation::FormatValue(value), text) << value;
}

TEST(NumberText, WritesLongFoodAmountsSmaller) {
  struct Case {
    int64_t value;
    int size;
    const char* text;
  };
  for (const auto& [value, size, text] :
       {Case{9'999, 40, "9999"}, Case{10'000, 36, "10000"}, Case{99'999, 36, "99999"}, Case{123'456, 40, "12万"},
        Case{12'345'678, 34, "1234万"}, Case{100'000'000, 40, "1億"}, Case{100'000'000'000, 34, "1000億"}}) {
    const auto written = Notation::FPDetailsScreenFoodValueToString(value);
    EXPECT_EQ(written.text, text);
    EXPECT_EQ(written.fontSize, size) << value;
  }
}

}  // namespace
}  // namespace mirewell
