/*
 * Redraws the food views by a walk over the shown parts of the food screen, which foodChanged()
 * starts. The maps and the help pages share turnRound(), which shows one child and hides the
 * others. Harvest messages take the children of their object as lines, each in use until its
 * message has faded.
 */
#include "food/food_screen.h"

#include "engine/animation.h"
#include "engine/world.h"
#include "food/food_texts.h"

namespace mirewell {
namespace {

void refreshShown(Object& object) {
  if (!object.shown()) return;
  if (auto* view = object.get<FoodView>()) view->refresh();
  for (size_t i = 0; i < object.children().size(); ++i) refreshShown(*object.children()[i]);
}

// Shows the child that lies `by` places from the one shown, round and round.
size_t turnRound(Object& pages, size_t page, int by) {
  const size_t count = pages.children().size();
  // `count` is added so that a step back from page 0 wraps: with three pages, 0 + 3 − 1 is 2.
  // There must be at least one child, or this divides by 0.
  page = (page + count + static_cast<size_t>(by)) % count;
  for (size_t i = 0; i < count; ++i) pages.children()[i]->show(i == page);
  return page;
}

}  // namespace

void foodChanged(const std::string& sound) {
  World& world = World::current();
  if (!sound.empty()) world.sounds->play(sound);
  if (auto* screen = world.findComponent<FoodProductionScreenDirector>()) refreshShown(screen->object());
}

void FoodProductionScreenDirector::turnMap(int by) { mapState = turnRound(*forests_, mapState, by); }

void FP_TabManager::onEnable() {
  // The flag is set at the first opening even if the preference is off, so later openings do not
  // select a tab here.
  if (!std::exchange(opened_, true) && foodData().isFoodTabPreferenceActive) FoodTabSelected();
}

void FPHelpDirector::turn(int by) {
  screenState = turnRound(*pages_, screenState, by);
  present(object(),
          {{"foodHelpPage", std::to_string(screenState + 1) + " / " + std::to_string(pages_->children().size())}});
}

void HarvestLogDirector::ShowHarvestLog(const FoodAmounts& foods) {
  const auto& lines = object().children();
  for (const auto& [name, amount] : foods) {
    const auto line = std::ranges::find(lines, false, &Object::switchedOn);
    if (name == researchPointName || line == lines.end() || !shown()) continue;
    present(**line, {{"itemImage", foodPicture(name)}, {"itemName", name}, {"itemValue", amount}});
    routine(tell(**line));
  }
}

Task<> HarvestLogDirector::tell(Object& line) {
  line.place.opacity = 0;
  line.show();
  co_await fade(line, 1, 0.5);
  co_await seconds(1);
  co_await fade(line, 0, 0.3);
  line.hide();
}

// A message cut off midway never reaches the hide() at the end of tell(), and its line would stay
// taken.
void HarvestLogDirector::onDisable() {
  for (const auto& line : object().children()) line->hide();
}

void VitalityGauge::refresh() {
  const FoodProductionData& data = foodData();
  present(object(), {{"currentVitality_TMP", data.currentVitality},
                     {"maxVitality_TMP", data.maxVitality},
                     {"vitalityRecoveryRemainTme_TMP", timeToFullVitalityText()}});
  // Whole numbers would divide to 0 below the maximum: 30 of 120 must give 0.25.
  part<Gauge>(object(), "vitalityGaugeImage").set(static_cast<double>(data.currentVitality) / data.maxVitality);
}

}  // namespace mirewell
