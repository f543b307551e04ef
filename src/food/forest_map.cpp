// One forest's map: its sections with what stands and grows on them, and the trees and rocks that are held to break.
#include "economy/notice.h"
#include "engine/animation.h"
#include "engine/world.h"
#include "food/construction_window.h"
#include "food/facility_window.h"
#include "food/food_screen.h"
#include "food/land.h"

namespace mirewell {
namespace {

// While the button is held, update() starts a strike() every quarter of a second. Each lands after
// 0.2 seconds and adds one blow, so the fifth begins after 1.25 seconds of holding; that one waits
// out the fall and then clears the obstacle. show() has to come before any hold, because update()
// and strike() read through obstacle_.
class BreakTreeAndRockController : public Component {
 public:
  // Runs at each refresh and leaves holding_ and blows_ alone, so a refresh in the middle of a
  // hold does not undo it. Only the row's address is kept, so the row has to outlive its use here.
  void show(const ObstacleRow& obstacle, int forest) {
    obstacle_ = &obstacle;
    present(object(), {{"obstacleImage", (isTree(obstacle) ? "land_tree_" : "land_rock_") + std::to_string(forest)},
                       {"obstacleTool", isTree(obstacle) ? "land_axe" : "land_pick"}});
    object().show(stands(obstacle));
  }

  void awake() override {
    Button& button = *object().get<Button>();
    button.onPress([this] { setHolding(true); });
    button.onRelease([this] { setHolding(false); });
    button.onLeave([this] { setHolding(false); });
  }

  void update() override {
    if (!holding_) return;
    // Tested each frame before a blow can start: with 9 vitality a tree, which takes 10, is
    // refused at once. tellOfLack() ends the hold, so one press brings one notice rather than one
    // a frame.
    if (foodData().currentVitality < vitalityToClear(*obstacle_)) return tellOfLack();
    sinceBlow_ += world().clock.gameStep();
    if (sinceBlow_ < secondsABlow) return;
    // Subtracting keeps the overshoot: 0.3 seconds leave 0.05 towards the next blow, so the rhythm
    // does not lag behind at low frame rates.
    sinceBlow_ -= secondsABlow;
    routine(strike());
  }

 private:
  static constexpr int blowsToBreak = 5;
  static constexpr double secondsABlow = 0.25, secondsToLand = 0.2, secondsToFall = 0.65;

  void setHolding(bool holding) {
    // Has to be set before setBlows(), which reads it to fill or empty the ring.
    holding_ = holding;
    sinceBlow_ = 0;
    present(object(), {{"obstacleHeld", holding}});
    setBlows(0);
  }

  void setBlows(int blows) {
    blows_ = std::min(blows, blowsToBreak);
    // Two blows fill 0.4 of the ring. A blow that lands after the release still counts, but must
    // not light the ring again.
    ring_->style.filled = holding_ ? static_cast<float>(blows_) / blowsToBreak : 0;
  }

  // A blow that is under way lands, and what is falling falls, also when the finger has lifted.
  Task<> strike() {
    // While the obstacle falls, a hold that goes on keeps starting strikes. They end here, so that
    // it is not cleared twice.
    if (blows_ == blowsToBreak) co_return;
    world().sounds->play(isTree(*obstacle_) ? "SE_ChopWood" : "SE_BreakRocks");
    object().get<Animator>()->restart("foodBlow");
    co_await seconds(secondsToLand);
    setBlows(blows_ + 1);
    if (blows_ < blowsToBreak) co_return;
    co_await seconds(secondsToFall);
    DestroyTreeOrRock();
  }

  void DestroyTreeOrRock() {
    // The blows took time, so the rule tests the vitality once more and spends it only now; a hold
    // broken off before the last blow lands costs nothing.
    if (!clearObstacle(*obstacle_)) return tellOfLack();
    setHolding(false);
    present(object(), {{"spentVitality", "-" + std::to_string(vitalityToClear(*obstacle_))},
                       {"clearingPoints", "+" + std::to_string(researchPointsAnObstacle)}});
    part<Animator>(object(), "clearingNote").restart("foodRise");
    foodChanged();
  }

  void tellOfLack() {
    setHolding(false);
    showNotice("体力が足りません。\n体力は1分に1ずつ回復します。");
  }

  Wired<Picture> ring_{this, "obstacleRing"};
  const ObstacleRow* obstacle_ = nullptr;
  bool holding_ = false;
  double sinceBlow_ = 0;
  int blows_ = 0;
};
COMPONENT(BreakTreeAndRockController);

// Keeps no more of its section than the number and looks the record up for each action, so show()
// has to run before a button is pressed.
class SectionDataController : public Component {
 public:
  void show(const SectionRow& row) {
    sectionNumber = row.number;
    const FP_SectionDataModel& section = sectionData(sectionNumber);
    object().standFor(std::to_string(sectionNumber));
    // The table gives the middle of the tile, the place its corner: x 0.5 with a width of 0.2
    // becomes 0.4.
    object().place.at.x = row.x - object().place.at.w / 2;
    object().place.at.y = row.y - object().place.at.h / 2;
    // A locked section gets a place for each of its obstacles, also the cleared ones, which then
    // hide themselves.
    obstacles_->fill(section.isSectionUnlocked ? 0 : row.obstacles.size(), [&](Object& place, size_t i) {
      place.findComponent<BreakTreeAndRockController>()->show(row.obstacles[i], row.forest);
    });
    present(object(), {{"sectionButton", section.isSectionUnlocked}});
    showFacility(section);
    showCrops(section);
    showBubbles(section);
  }

  void Button_SelectThisSection() {
    facilityOn(sectionData(sectionNumber)) ? details_->OpenedDetailsScreen(sectionNumber)
                                           : construction_->open(sectionNumber);
  }

  void Button_RunHarvestProduceItem() {
    const FoodAmounts foods = harvest(sectionData(sectionNumber));
    harvestLog_->ShowHarvestLog(foods);
    if (!foods.empty()) {
      present(object(), {{"flyingHarvest", foodPicture(foods.front().name)}});
      part<Animator>(object(), "flyingHarvest").restart("foodFlyUp");
    }
    // Counted before foodChanged(), whose refresh finds the section harvested and takes the
    // bubbles away.
    if (bubbles_->count() > 1) routine(coverBubbles());
    foodChanged("SE_Harvest");
  }
  ACTIONS(Button_SelectThisSection, Button_RunHarvestProduceItem)

 private:
  void showFacility(const FP_SectionDataModel& section) {
    const FacilityMaster* facility = facilityOn(section);
    std::string picture = facility ? facility->picture(section.facilityLevel) : "land_plot";
    if (facility && facility->work() == FacilityWork::Tree && section.isHarvestable) picture += "_ripe";
    present(object(), {{"facilityImage", picture}, {"vacant", !facility}});
  }

  void showCrops(const FP_SectionDataModel& field) {
    present(object(),
            {{"signboardImage", field.isPlanted}, {"fallow", field.facilityName == farm().name && !field.isPlanted}});
    const CatalogueRow* crop = lookUp(foodTable(), &CatalogueRow::name, field.productionItemName);
    // Clears the seedlings of an earlier crop, and keeps the lines below from reading a crop that
    // is not there.
    if (!field.isPlanted || !crop) return crops_->fill(0, nullptr);
    present(object(), {{"signboardCrop", foodPicture(crop->name)}});
    const std::string picture = "crop_" + crop->key + "_" + std::to_string(growthStage(field));
    // Level 1 has 3 plants, 1 behind and 2 in front; level 2 has 2 and 2.
    const int plants = field.facilityLevel + 2, behind = plants / 2;
    crops_->fill(static_cast<size_t>(plants), [&](Object& seedling, size_t index) {
      const int i = static_cast<int>(index), inRow = i < behind ? behind : plants - behind;
      // Each plant stands in the middle of an equal share of its row: two in front come to 0.25
      // and 0.75, a single one behind to 0.5.
      const float along = (static_cast<float>(i < behind ? i : i - behind) + 0.5f) / static_cast<float>(inRow);
      seedling.place.at.x = along - seedling.place.at.w / 2;
      seedling.place.at.y = i < behind ? 0 : 1 - seedling.place.at.h;
      seedling.get<Picture>()->set(picture);
    });
  }

  void showBubbles(const FP_SectionDataModel& section) {
    // oneHarvest() needs a facility on the section, hence the test before it. Only the names are
    // used, one bubble for each food.
    const FoodAmounts waiting =
        section.isHarvestable && facilityOn(section) ? oneHarvest(section, section.productionItemName) : FoodAmounts();
    bubbles_->fill(waiting.size(), [&](Object& bubble, size_t i) {
      bubble.standFor(waiting[i].name);
      present(bubble, {{"bubbleFood", foodPicture(waiting[i].name)}});
    });
  }

  // One of a barn's bubbles harvests all, and who taps the other one too does not mean what stands below it.
  Task<> coverBubbles() {
    constexpr double untilAllIsSeen = 1;
    // A local of the coroutine, so it lasts through the wait and goes when the coroutine ends.
    const ShownForNow cover(*harvested_);
    co_await realSeconds(untilAllIsSeen);
  }

  static const FacilityMaster& farm() { return facilityMaster(FacilityNo::Farm); }

  Wired<Rows> obstacles_{this, "obstacles"}, crops_{this, "cropsStage_Parent"}, bubbles_{this, "speechBubbles"};
  Wired<FacilityDetailsScreenDirector> details_{this, "facilityDetailsScreen"};
  Wired<FacilityConstructionScreenManager> construction_{this, "facilityConstructionScreenCanvas"};
  Wired<HarvestLogDirector> harvestLog_{this, "harvestLog"};
  Wired<Object> harvested_{this, "harvested"};
  int sectionNumber = 0;
};
COMPONENT(SectionDataController);

// Each refresh picks this forest's rows out of the whole table, in table order, and hands one to
// each tile.
class ForestMap : public FoodView {
 public:
  void configure(Attributes& attributes) override { forest_ = static_cast<int>(attributes.number("forest", 1)); }

  void refresh() override {
    std::vector<const SectionRow*> sections;
    for (const SectionRow& row : sectionTable()) {
      if (row.forest == forest_) sections.push_back(&row);
    }
    tiles_->fill(sections.size(),
                 [&](Object& tile, size_t i) { tile.get<SectionDataController>()->show(*sections[i]); });
  }

 private:
  Wired<Rows> tiles_{this, "sectionList"};
  int forest_ = 1;
};
COMPONENT(ForestMap);

}  // namespace
}  // namespace mirewell
