// When the badge of the automatic expedition is to be seen.
#include <algorithm>

#include "frame/notice_icon.h"
#include "records/expedition_data.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

const bool expeditionReward = noticeWhile("noticeIconAutoExpedition", [] {
  return !saved<OthersData>().is_ReceivedAutoExpeditionReward &&
         std::ranges::any_of(saved<ExpeditionModelData>().expeditionModelDatas,
                             &ExpeditionModel::is_ReceivedMainMissionReward);
});

}  // namespace
}  // namespace mirewell
