// Hands the time that passes to food production, and tells the player what came of it.
#include "economy/passing_time.h"
#include "engine/scene_singleton.h"
#include "food/food_screen.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

constexpr int ticksBetweenSaves = 25;

struct FoodTicks : SceneSingleton<FoodTicks> {
  int sinceSave = 0;
};

void afterTick(const FoodAmounts& gains) {
  if (int& ticks = FoodTicks::Instance().sinceSave; ++ticks >= ticksBetweenSaves) {
    ticks = 0;
    saveSoon();
  }
  if (auto* harvestLog = World::current().findComponent<HarvestLogDirector>()) harvestLog->ShowHarvestLog(gains);
}

const bool foodGrows = whenTimePasses(TimeTurn::FoodProduction, [](PassedTime time) {
  Produce produced;
  if (!foodProductionIsOpen()) return produced;
  const FoodAmounts gains = advanceFood(time.seconds);
  for (const auto& [name, amount] : gains) produced.materials.push_back({name, amount});
  if (!time.away) afterTick(gains);
  foodChanged();
  return produced;
});

}  // namespace
}  // namespace mirewell
