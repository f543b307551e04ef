/*
 * Binds the total-war record to its stored keys, with the counts, the damage and the speed passed
 * through guards on the way.
 */
#include "records/total_war_data.h"

#include "records/mending.h"

namespace mirewell {

void fields(Fields& f, TotalWarData& m) {
  // Both names are keys in texts already saved; after a rename the value under the old key would
  // no longer be found.
  f("highestTotalDamage", counted(m.highestTotalDamage), "htD_TW");
  f("highestPurificationRank", counted(m.highestPurificationRank), "hPR_TW");
  f("totalPurificationRank", counted(m.totalPurificationRank), "tPR_TW");
  f("clearedCumulativePurificationRewardCount", counted(m.clearedCumulativePurificationRewardCount), "cCPRC_TW");
  f("receivedCumulativePurificationRewardCount", counted(m.receivedCumulativePurificationRewardCount), "rCPRC_TW");
  f("remainAttackCount", counted(m.remainAttackCount), "rAC_TW");
  f("gameSpeed_TW", within(m.gameSpeed_TW, 1, 10), "gS_TW");
  f("is_TutorialRead", m.is_TutorialRead, "isTR_TW");
}

}  // namespace mirewell
