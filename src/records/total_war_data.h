// The total-war record: the best battle, the way to the cumulative rewards, and the battles left.
#pragma once

#include "records/save_record.h"

namespace mirewell {

struct TotalWarData {
  int64_t highestTotalDamage = 0;
  int highestPurificationRank = 0;
  int totalPurificationRank = 0;  // the ranks of all battles together
  int clearedCumulativePurificationRewardCount = 0;
  int receivedCumulativePurificationRewardCount = 0;
  int remainAttackCount = 0;
  int gameSpeed_TW = 1;  // 1, 2, 5 or 10
  bool is_TutorialRead = false;

  bool operator==(const TotalWarData&) const = default;
};
void fields(Fields& f, TotalWarData& data);
SAVE_RECORD(TotalWarData, 15, "TotalWarKey", "TotalWarSavePath", "totalWarModel", "totalWarData");

}  // namespace mirewell
