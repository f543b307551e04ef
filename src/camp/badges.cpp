// When the camp's badges are to be seen.
#include "frame/notice_icon.h"
#include "records/camp_data.h"

namespace mirewell {
namespace {

constexpr int highestLaboLevel = 42;

const bool freeGathering = noticeWhile("noticeIconFreeHighSpeedAcquisition", [] {
  return saved<CampData>().buildingLevel_Labo == highestLaboLevel && !saved<CampData>().is_UsedFreeHighSpeedAcquisition;
});

}  // namespace
}  // namespace mirewell
