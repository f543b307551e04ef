// Plays food production without a window, from floor 500 on, and writes the table of docs/food.md by which data/food/
// is tuned. Fails when one of the first fourteen days brings nothing new to build.
//   build/food_month [DAYS]
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <set>

#include "core/number_text.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "food/cooking.h"
#include "food/dining_table.h"
#include "food/food_offers.h"
#include "food/food_texts.h"
#include "food/land.h"
#include "records/dungeon_attack_data.h"
#include "start/game.h"

namespace {

using namespace mirewell;

// Runs a greedy player through a number of days with three visits each, in a throwaway game with a
// fixed seed. play pays the day's gold, lets time pass and calls the Farmer, who harvests, buys,
// builds, upgrades and cooks. What the Farmer does for the first time gathers in lists that play
// empties into the table's rows. The exit code tells whether the early days all had something new.
constexpr int hour = 3600, visitSeconds = 300;
// Hours from one visit's end to the next one's end. They add up to 24, so a day of play is a day
// of food production.
constexpr int hoursBeforeVisits[] = {11, 5, 8};  // morning, noon and evening
constexpr int partySize = 6, daysWithNews = 14;

// A third of what the rest of the game pays from floor 500 on.
int64_t goldOfDay(int day) { return (22'000'000 + int64_t{1'100'000} * day) / 3; }

// Nothing here waits, since no wallet of the back end pays.
bool now(Task<bool> rule) { return rule.done() && rule.take(); }

// Takes what looks best at the moment and never plans further than saving for one purchase. seen_
// lasts for the whole run, while built and other hold only the news since the last row.
class Farmer {
 public:
  void visit() {
    for (int minute = 0; minute < visitSeconds / 60; ++minute) {
      // Harvest comes first, so that its yield can be spent in the same minute. Each upgrade or
      // research may open something to build, so build runs again after each.
      for (FP_SectionDataModel& section : sections()) harvest(section);
      shop();
      build();
      while (spendPoints()) build();
      // Five turns of 60 seconds make up visitSeconds, which play takes off the wait before the
      // visit.
      advanceFood(60);
    }
    cookAndEat();
  }

  std::vector<std::string> built, other;  // for the first time, since they were last read
  // The first dish of the last meal; it stays when a visit brings no meal.
  std::string menu;

 private:
  static std::vector<FP_SectionDataModel>& sections() { return foodData().foodProductionSectionDataModels; }

  void note(std::vector<std::string>& news, const std::string& what) {
    if (seen_.insert(what).second) news.push_back(what);
  }

  // Fields only as far as there are seeds for them, and chairs for the party.
  static bool wanted(const FoodOffer& offer) {
    // Buys chairs until five are owned, one fewer than the party has members.
    if (offer.item == FacilityNo::chair) return offer.owned + 1 < partySize;
    // Relies on the order of the item numbers: everything from this one on counts as a seed.
    const bool seed = offer.item >= FacilityNo::NininjiSeed;
    // Whole division: up to five farms bought allow one of each seed, six to eleven allow two.
    if (seed) return offer.owned < 1 + kindData(FacilityNo::Farm).boughtMarketCount / 6;
    // Keeps one ahead of what is built: with two constructed it buys until three are owned.
    return offer.owned <= kindData(offer.item).constructedCount;
  }

  void shop() {
    // Affordability is asked anew for each offer, since the purchases before it have emptied the
    // purse further.
    for (const FoodOffer& offer : marketOffers()) {
      if (offer.state == FoodOffer::State::Open && wanted(offer) && affordable(offer.price)) now(takeOffer(offer));
    }
  }

  static bool affordable(Amount price) { return purse().covers(price.kind, price.amount); }

  // Clears the land that costs least, when no plot is free.
  static FP_SectionDataModel* freePlot() {
    const SectionRow* easiest = nullptr;
    // Obstacles already gone cost nothing, so cleared land has a toil of 0 and is preferred to
    // land that still needs work. On a tie the earlier row stays.
    const auto toil = [](const SectionRow& row) {
      int sum = 0;
      for (const ObstacleRow& obstacle : row.obstacles) sum += stands(obstacle) ? vitalityToClear(obstacle) : 0;
      return sum;
    };
    for (const SectionRow& row : sectionTable()) {
      if (!facilityOn(sectionData(row.number)) && (!easiest || toil(row) < toil(*easiest))) easiest = &row;
    }
    // Every section carries a facility already.
    if (!easiest) return nullptr;
    std::ranges::for_each(easiest->obstacles, clearObstacle);
    return &sectionData(easiest->number);
  }

  void build() {
    for (const FacilityMaster& facility : facilityMasters()) {
      if (buildable(facility.number) != Buildable::Yes) continue;
      FP_SectionDataModel* plot = freePlot();
      if (plot && construct(*plot, facility.number)) note(built, facility.name);
    }
    // Called only for its clearing, so that land is made ready for the next facility even when
    // nothing could be built now.
    freePlot();
    std::vector<std::string> crops = facilityMaster(FacilityNo::Farm).productItems;
    for (FP_SectionDataModel& field : sections()) {
      // Sorted again for each field, so that the count of a crop planted a moment ago is taken
      // into account and the fields spread over the crops. The rarest comes first; equal ones keep
      // their order.
      std::ranges::stable_sort(crops, {},
                               [](const std::string& crop) { return kindData(seedOf(crop)).constructedCount; });
      for (const std::string& crop : crops) {
        if (!field.isPlanted && plant(field, crop)) note(other, crop);
      }
    }
  }

  // The cheapest, but no automation before there is something to automate.
  static FoodOffer nextResearch() {
    // Taking the front relies on researchOffers giving the cheapest first, and on at least one
    // offer being left after the erasing. Each offer needs a row in the research table.
    std::vector<FoodOffer> offers = researchOffers();
    std::erase_if(offers, [](const FoodOffer& offer) {
      const std::string& facility = lookUp(foodResearchTable(), &FoodResearchRow::number, offer.item)->automates;
      return !facility.empty() && foodData().GetFacilityDataWithName(facility)->constructedCount == 0;
    });
    return offers.front();
  }

  // Takes what is cheapest for its worth, or saves up for it: a workbench pays for all else, and one field of many
  // matters least.
  bool spendPoints() {
    // The bar that an upgrade must get under. Research that is not open sets it so high that any
    // upgrade wins.
    const FoodOffer research = nextResearch();
    double best = research.state == FoodOffer::State::Open ? static_cast<double>(research.price.amount) : 1e18;
    FP_SectionDataModel* upgrade = nullptr;
    for (FP_SectionDataModel& section : sections()) {
      const auto cost = upgradeCost(section);
      if (!cost) continue;
      const FacilityWork work = facilityOn(section)->work();
      // At a price of 100 a workbench feels like 70, a kitchen like 100 and anything else like
      // 800. Research for 90 thus loses to the workbench but beats the kitchen.
      const double felt = *cost * (work == FacilityWork::Research ? 0.7 : work == FacilityWork::Kitchen ? 1 : 8);
      if (felt >= best) continue;
      best = felt;
      upgrade = &section;
    }
    if (!upgrade) {
      // False ends the loop in visit. Nothing cheaper is bought instead, so the points are saved
      // for this choice.
      if (!affordable(research.price) || !now(takeOffer(research))) return false;
      note(other, research.name + "の研究");
      return true;
    }
    // The real price counts here, not the felt one.
    if (stockOf(researchPointName) < *upgradeCost(*upgrade) || !now(upgradeFacility(*upgrade))) return false;
    // The level is read after the upgrade and is part of the name, so each new level is news and
    // keeps a day from counting as empty.
    note(built, nameAndLevel(*facilityOn(*upgrade), upgrade->facilityLevel));
    return true;
  }

  // Cooks the dishes that a recipe takes first.
  static void cookUpTo(const std::string& dish, int64_t stock) {
    // Raw food ends the recursion; it must come from the harvest.
    if (!foodMaster(dish)->isDish() || !kitchenKnows(dish)) return;
    const CookMasterDataModel& recipe = recipeOf(dish);
    for (int64_t missing = stock - stockOf(dish); missing > 0; --missing) {
      // Makes sure of the ingredients for one portion at a time, so that a shortage still leaves
      // the portions cooked before it. The count is the stock to reach, not an addition to it.
      for (const auto& [name, count] : recipe.consumeFoods) cookUpTo(name, count);
      if (cookablePortions(recipe) == 0 || !now(cook(recipe, 1))) return;
    }
  }

  void cookAndEat() {
    DiningTable table;
    for (size_t i = 0; i < partySize; ++i) table.seat(saved<CharacterData>().CharacterDatas[i]);
    // A copy, so that erasing and sorting leave the game's own table alone.
    std::vector<FoodMasterDataModel> dishes = foodMasters();
    std::erase_if(dishes, [](const FoodMasterDataModel& food) { return !food.isDish(); });
    std::ranges::sort(dishes, std::greater(), [](const auto& dish) { return dish.nutritionValue / dish.satietyValue; });
    for (const FoodMasterDataModel& dish : dishes) {
      // As many portions as still fit: a hunger of 100 with 40 filled leaves 60, which holds two
      // portions of 25. The dishes that nourish most for the room they take come first, and later
      // ones fill what is left.
      cookUpTo(dish.foodName, (table.hunger() - table.satiety()) / dish.satietyValue);
      while (table.serve(dish.foodName) == DiningTable::Serving::Served) {
      }
    }
    if (table.dishes().empty()) return;
    menu = table.dishes().front().name;
    table.eat();
  }

  std::set<std::string> seen_;
};

std::string joined(const std::vector<std::string>& words) {
  std::string text;
  for (const std::string& word : words) text += (text.empty() ? "" : "、") + word;
  return text;
}

int64_t pointsADay() {
  int64_t points = 0;
  for (const FP_SectionDataModel& section : foodData().foodProductionSectionDataModels) {
    // Takes the harvest's amount as that of one second, so 2 become 172,800 a day.
    if (section.productionItemName == researchPointName) points += oneHarvest(section, "").front().amount * 24 * hour;
  }
  return points;
}

bool play(int days) {
  saved<DungeonAttackData>().highest_Reached_Floor = 500;
  Farmer farmer;
  bool alwaysNews = true;
  std::puts("| Day | Built for the first time | Researched, planted | Points a day | Best dish | Food level |");
  std::puts("|--:|---|---|--:|---|--:|");
  for (int day = 1; day <= days; ++day) {
    purse().earn(Currency::Gold, goldOfDay(day));
    for (const int hours : hoursBeforeVisits) {
      advanceFood(hours * hour - visitSeconds);
      farmer.visit();
    }
    // Must come before the row is printed, which empties built. Days after the fourteenth always
    // pass.
    alwaysNews &= day > daysWithNews || !farmer.built.empty();
    // After day 30 only every seventh day gets a row: 35, 42 and so on. The lists are not emptied
    // between, so such a row holds the news of all days since the last one.
    if (day > 30 && day % 7 != 0) continue;
    std::printf("| %d | %s | %s | %s | %s | %d |\n", day, joined(std::exchange(farmer.built, {})).c_str(),
                joined(std::exchange(farmer.other, {})).c_str(), numberText(pointsADay()).c_str(), farmer.menu.c_str(),
                saved<CharacterData>().CharacterDatas[partySize - 1].foodLevel);
  }
  return alwaysNews;
}

}  // namespace

int main(int count, char** arguments) {
  setLogEcho(false);
  // The process id keeps runs at the same time out of each other's folders.
  const auto folder = std::filesystem::temp_directory_path() / ("mirewell-food-" + std::to_string(getpid()));
  bool alwaysNews = false;
  {
    // The block ends the game before its folder is removed.
    Game game({.saveFolder = folder, .seed = 1, .clock = {}}, Game::Mode::Driven);
    game.open();
    alwaysNews = play(count > 1 ? std::atoi(arguments[1]) : 30);
  }
  std::filesystem::remove_all(folder);
  if (!alwaysNews) std::fputs("A day of the first two weeks brings nothing new to build.\n", stderr);
  return alwaysNews ? 0 : 1;
}
