// When the badge of total war is to be seen.
#include "frame/notice_icon.h"
#include "total_war/war_attacks.h"

namespace mirewell {
namespace {

const bool battleLeft = noticeWhile("noticeIconTotalWar", [] {
  return totalWarIsOpen(saved<DungeonAttackData>()) && hasAttack(saved<TotalWarData>());
});

}  // namespace
}  // namespace mirewell
