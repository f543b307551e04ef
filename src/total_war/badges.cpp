// When the badge of total war is to be seen.
#include "frame/notice_icon.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

const bool battleLeft = noticeWhile("noticeIconTotalWar", [] { return saved<TotalWarData>().remainAttackCount > 0; });

}  // namespace
}  // namespace mirewell
