/*
 * Checks how whole numbers become short Japanese text. Amounts, counts and stocks each have their
 * own limits for moving to 万 (ten thousand), 億 (a hundred million) and 兆 (a million million), and
 * their own number of decimals. Durations are split into hours, minutes and seconds. The cases sit
 * on both sides of each change of form.
 */
#include "core/number_text.h"

#include <gtest/gtest.h>

namespace mirewell {
namespace {

TEST(NumberText, WritesAmounts) {
  // Digits are cut, not rounded: 109,999,999 stays at 1.09億. Decimals go once the number before
  // the unit has three digits, and from 10,000兆 on the text is empty.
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
  for (const auto& [value, text] : cases) EXPECT_EQ(numberText(value), text) << value;
}

TEST(NumberText, WritesCounts) {
  // Counts are rounded: 989,999 is 98.9999万 and shows as 99.0万. From 990,000 on the decimal is
  // left out.
  const std::pair<int64_t, const char*> cases[] = {{-1, "-1"},        {9'999, "9999"},     {10'000, "1.0万"},
                                                   {12'345, "1.2万"}, {989'999, "99.0万"}, {990'000, "99万"}};
  for (const auto& [value, text] : cases) EXPECT_EQ(numberText(value, Notation::Count), text) << value;
}

TEST(NumberText, WritesStocks) {
  // Stocks are written in full up to five digits, then cut to whole units: 123,456 becomes 12万.
  const std::pair<int64_t, const char*> cases[] = {
      {9'999, "9999"},        {10'000, "10000"},    {99'999, "99999"},          {123'456, "12万"},
      {12'345'678, "1234万"}, {100'000'000, "1億"}, {100'000'000'000, "1000億"}};
  for (const auto& [value, text] : cases) EXPECT_EQ(numberText(value, Notation::Stock), text) << value;
}

TEST(NumberText, WritesDurationsWithoutTheirZeros) {
  // 6300 is 3600 + 45 x 60, so no seconds are written. 7201 skips the minutes between the hours
  // and the second.
  const std::pair<int64_t, const char*> cases[] = {
      {59, "59秒"}, {6300, "1時間45分"}, {7200, "2時間"}, {7201, "2時間1秒"}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(durationText(seconds), text) << seconds;
}

}  // namespace
}  // namespace mirewell
