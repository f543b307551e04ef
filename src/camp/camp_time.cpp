// What the camp does while time passes, and when its badges are to be seen.
#include "camp/buildings.h"
#include "camp/camp_map.h"
#include "camp/gathering.h"
#include "camp/goddess.h"
#include "engine/world.h"
#include "frame/notice_icon.h"
#include "records/told_values.h"

namespace mirewell {
namespace {

CampData& camp() { return saved<CampData>(); }

// Cuts the effect to a whole number. Level and skins are read at the call, so a long absence is
// valued at the present rate.
int rateOf(Building building) {
  return static_cast<int>(effectAt(building, levelOf(camp(), building), saved<SkinData>()));
}

// The bool is there for its initializer, which registers the function at program start. 60 seconds
// at a rate of 5 earn 300 gold.
const bool bankEarns = whenTimePasses(TimeTurn::Bank, [](PassedTime time) {
  const int64_t gold = time.seconds * rateOf(Building::Bank);
  purse().earn(Currency::Gold, gold);
  return Produce{.gold = gold};
});

const bool goddessPrays = whenTimePasses(TimeTurn::GoddessBuilding, [](PassedTime time) {
  // Without this test hours would be stored before the building exists, since advanceGoddess
  // counts them whatever the rate is.
  if (camp().buildingLevel_Goddess > 0) advanceGoddess(camp(), rateOf(Building::Goddess), time);
  // Reports all the stamina that is waiting, not just what this stretch of time added.
  return Produce{.goddessStamina = camp().producedStaminaValue_GoddessEffect};
});

const bool groundTrains = whenTimePasses(TimeTurn::TrainingBuilding, [](PassedTime time) {
  const int64_t exp = time.seconds * rateOf(Building::Training);
  purse().earn(Currency::Exp, exp);
  return Produce{.exp = exp};
});

// No rule reads it there.
const bool savesTellTheTraining =
    tellInSaves([] { camp().addExpValueEverySecond_TrainingEffect = rateOf(Building::Training); });

const bool pointsRefill = whenTimePasses(TimeTurn::GatheringPoints, [](PassedTime time) {
  World& world = World::current();
  // Must come before the gathering, which reads the drop bonus and the jewel ratio from the
  // record.
  publishEffects(camp(), saved<SkinData>());  // a skin may have been won
  const CampFinds finds = advanceGathering(camp(), time.seconds, Gathered::Automatic, world.random);
  // After an absence the finds go into the report; otherwise they appear on the map, if there is
  // one, and the report stays empty.
  if (time.away) return Produce{.materials = listOf(finds)};
  if (std::ranges::any_of(finds, &CampFind::worthSaving)) saveSoon();
  if (auto* map = finds.empty() ? nullptr : world.findComponent<CentreMapScreenDirector>()) map->showFinds(finds);
  return Produce{};
});

const bool freeGathering = noticeWhile("noticeIconFreeHighSpeedAcquisition", [] { return freeHighSpeedLeft(camp()); });
const bool staminaWaits =
    noticeWhile("goddessStaminaWaits", [] { return camp().producedStaminaValue_GoddessEffect > 0; });

}  // namespace
}  // namespace mirewell
