// A player's food production: harvest, build, research, cook, and feed those who fight.
#include "food/cooking.h"
#include "food/dining_table.h"
#include "food/food_offers.h"
#include "food/food_texts.h"
#include "food/land.h"
#include "habits.h"
#include "records/dungeon_attack_data.h"
#include "wishes.h"

namespace mirewell {
namespace {

std::vector<FP_SectionDataModel>& sections() { return foodData().foodProductionSectionDataModels; }

// Fields only as far as there are seeds for them, and chairs for the parties.
bool wanted(const FoodOffer& offer) {
  if (offer.item == FacilityNo::chair) return DiningTable::seats() < fighters().size();
  const bool seed = offer.item >= FacilityNo::NininjiSeed;
  // Whole sixes count: with 13 fields bought, 13 / 6 is 2, so a seed is wanted while fewer than
  // three are owned.
  if (seed) return offer.owned < 1 + kindData(FacilityNo::Farm).boughtMarketCount / 6;
  // One more than stands built: with two constructed, a third is still wanted when two are owned,
  // but no fourth.
  return offer.owned <= kindData(offer.item).constructedCount;
}

// --- building --------------------------------------------------------------------------------------------------------

// Clears the land that costs least, when no plot is free.
FP_SectionDataModel* freePlot() {
  const SectionRow* easiest = nullptr;
  const auto toil = [](const SectionRow& row) {
    int sum = 0;
    for (const ObstacleRow& obstacle : row.obstacles) sum += stands(obstacle) ? vitalityToClear(obstacle) : 0;
    return sum;
  };
  for (const SectionRow& row : sectionTable()) {
    // A plot without standing obstacles has a toil of 0, so land already cleared comes before land
    // that costs something. Among equals the first in the table stays. Null means that every plot
    // carries a facility.
    if (!facilityOn(sectionData(row.number)) && (!easiest || toil(row) < toil(*easiest))) easiest = &row;
  }
  if (!easiest) return nullptr;
  std::ranges::for_each(easiest->obstacles, clearObstacle);
  return &sectionData(easiest->number);
}

void sow(Regular& player) {
  std::vector<std::string> crops = facilityMaster(FacilityNo::Farm).productItems;
  for (FP_SectionDataModel& field : sections()) {
    // Sorted anew for each field, so that counts changed by the last planting are seen and the
    // least sown crop is tried first. A crop that cannot be planted gives way to the next.
    std::ranges::stable_sort(crops, {},
                             [](const std::string& crop) { return kindData(seedOf(crop)).constructedCount; });
    for (const std::string& crop : crops) {
      if (!field.isPlanted && plant(field, crop)) player.noteFirst("Researched, planted", crop);
    }
  }
}

void build(Regular& player) {
  for (const FacilityMaster& facility : facilityMasters()) {
    if (buildable(facility.number) != Buildable::Yes) continue;
    FP_SectionDataModel* plot = freePlot();
    if (!plot || !construct(*plot, facility.number)) continue;
    player.noteFirst("Built", facility.name);
    player.noteFirst("News", facility.name);
    player.tap(3);
  }
  // Called only for its effect: it clears the cheapest plot ahead of the next building, and finds
  // nothing to clear if a bare one is left. Sowing comes last so that fields built just now are
  // planted too.
  freePlot();
  sow(player);
}

// --- research points -------------------------------------------------------------------------------------------------

// The cheapest, but no automation before there is something to automate.
FoodOffer nextResearch() {
  std::vector<FoodOffer> offers = researchOffers();
  std::erase_if(offers, [](const FoodOffer& offer) {
    const std::string& facility = lookUp(foodResearchTable(), &FoodResearchRow::number, offer.item)->automates;
    return !facility.empty() && foodData().GetFacilityDataWithName(facility)->constructedCount == 0;
  });
  // Counts on the offers coming cheapest first, an order that the erasing keeps, and on at least
  // one being left.
  return offers.front();
}

// Takes what is cheapest for its worth, or saves up for it: a workbench pays for all else, and one field of many
// matters least.
bool spendPoints(Regular& player) {
  const FoodOffer research = nextResearch();
  // Research that is not open gets a price beyond reach, so that any upgrade is preferred to it.
  double best = research.state == FoodOffer::State::Open ? static_cast<double>(research.price.amount) : 1e18;
  FP_SectionDataModel* upgrade = nullptr;
  for (FP_SectionDataModel& section : sections()) {
    const auto cost = upgradeCost(section);
    if (!cost) continue;
    const FacilityWork work = facilityOn(section)->work();
    // A cost of 100 feels like 70 for a workbench, 100 for a kitchen and 800 for the rest. Against
    // research at 75 the workbench wins, while a field's upgrade at 10 feels like 80 and loses.
    const double felt = *cost * (work == FacilityWork::Research ? 0.7 : work == FacilityWork::Kitchen ? 1 : 8);
    if (felt >= best) continue;
    best = felt;
    upgrade = &section;
  }
  if (!upgrade) {
    if (owned(research.price.kind) < research.price.amount || !atOnce(takeOffer(research))) return false;
    player.noteFirst("Researched, planted", research.name + "の研究");
    return true;
  }
  // What is paid is the true cost, not the felt one. Returning false when it is out of reach keeps
  // the points for this choice instead of spending them on a lesser one, and ends the caller's
  // loop.
  if (stockOf(researchPointName) < *upgradeCost(*upgrade) || !atOnce(upgradeFacility(*upgrade))) return false;
  player.noteFirst("Built", nameAndLevel(*facilityOn(*upgrade), upgrade->facilityLevel));
  return true;
}

// --- cooking ---------------------------------------------------------------------------------------------------------

// Cooks the dishes that a recipe takes first.
void cookUpTo(const std::string& dish, int64_t stock) {
  if (!foodMaster(dish)->isDish() || !kitchenKnows(dish)) return;
  const CookMasterDataModel& recipe = recipeOf(dish);
  // One portion at a time, as each uses up the dishes that go into it and these must be cooked
  // again. With 2 in stock and 5 asked for, three are tried. When one fails the rest is given up,
  // but what was cooked stays. Recipes must not lead back to themselves, or the recursion would
  // not end.
  for (int64_t missing = stock - stockOf(dish); missing > 0; --missing) {
    for (const auto& [name, count] : recipe.consumeFoods) cookUpTo(name, count);
    if (cookablePortions(recipe) == 0 || !atOnce(cook(recipe, 1))) return;
  }
}

}  // namespace

void wishAtTheMarket(Regular&, Wishes& wishes) {
  if (!foodProductionIsOpen()) return;
  for (const FoodOffer& offer : marketOffers()) {
    if (offer.state != FoodOffer::State::Open || !wanted(offer)) continue;
    const double worth = offer.item == FacilityNo::Farm ? 1 : 3;
    // The offer is captured by value because the wish is carried out after this loop has moved on.
    wishes.push_back({"Food", {offer.price}, worth, [offer] { return atOnce(takeOffer(offer)); }});
  }
}

// What was researched is bought at the market and built in the same visit.
void farm(Regular& player) {
  if (!foodProductionIsOpen()) return;
  player.tap(2);
  for (FP_SectionDataModel& section : sections()) {
    if (!harvest(section).empty()) player.takeTime(1);
  }
  // Building comes first in a round and buying last, so purchases of one round can be built in the
  // next. Those of the third wait for another visit.
  for (int round = 0; round < 3; ++round) {
    build(player);
    while (spendPoints(player)) player.tap(2);
    fulfilWishes(player);
    // Wishes carry sections of their own, such as Growth or Summoning, so the player is led back
    // here.
    player.turnTo("Food");
  }
}

void cookAndEat(Regular& player) {
  if (!foodProductionIsOpen()) return;
  DiningTable table;
  // Fighters sit down first; companions of rarity 5 follow if they have no seat yet.
  for (const CharacterModel* c : fighters()) table.seat(*c);
  for (const CharacterModel* c : companions()) {
    if (c->rarity == 5 && table.seatOf(c->characterName) == 0) table.seat(*c);
  }
  std::vector<FoodMasterDataModel> dishes = foodMasters();
  std::erase_if(dishes, [](const FoodMasterDataModel& food) { return !food.isDish(); });
  // Most nutrition for the room it takes: 300 at a satiety of 20 comes before 400 at 40.
  std::ranges::sort(dishes, std::greater(), [](const auto& dish) { return dish.nutritionValue / dish.satietyValue; });
  for (const FoodMasterDataModel& dish : dishes) {
    // Only whole portions that still fit: with a hunger of 100, a satiety of 40 and a dish of 25,
    // 60 / 25 asks for a stock of 2. What room remains is left to the dishes further down.
    cookUpTo(dish.foodName, (table.hunger() - table.satiety()) / dish.satietyValue);
    while (table.serve(dish.foodName) == DiningTable::Serving::Served) {
    }
  }
  if (table.dishes().empty()) return;
  player.noteFirst("Best dish", table.dishes().front().name);
  // Counted before the meal: two dishes on the table make 10 taps.
  player.tap(4 + 3 * static_cast<int>(table.dishes().size()));
  table.eat();
}

}  // namespace mirewell
