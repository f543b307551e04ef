#include "records/total_war_data.h"

#include <limits>

namespace mirewell {

void fields(Fields& f, TotalWarData& m) {
  constexpr int most = std::numeric_limits<int>::max();
  f("highestTotalDamage", m.highestTotalDamage, "htD_TW");
  f("highestPurificationRank", m.highestPurificationRank, "hPR_TW");
  f("totalPurificationRank", m.totalPurificationRank, "tPR_TW");
  f("clearedCumulativePurificationRewardCount", m.clearedCumulativePurificationRewardCount, "cCPRC_TW");
  f("receivedCumulativePurificationRewardCount", within(m.receivedCumulativePurificationRewardCount, 0, most),
    "rCPRC_TW");
  f("remainAttackCount", within(m.remainAttackCount, 0, most), "rAC_TW");
  f("gameSpeed_TW", within(m.gameSpeed_TW, 1, 10), "gS_TW");
  f("is_TutorialRead", m.is_TutorialRead, "isTR_TW");
}

}  // namespace mirewell
