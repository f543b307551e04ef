// The dining table: who sits there in which order, which dishes stand on it, and who gets what of them. It never holds
// more than its diners can eat. Only the meal and the remembered seating are saved.
#pragma once

#include <string>
#include <vector>

#include "food/production.h"
#include "records/character_data.h"

namespace mirewell {

constexpr int highestFoodLevel = 100, fullSatiety = 100;
int CalculateRequiredNutrition(int level);  // to rise from it

struct Nourishment {
  int level = 0, satiety = 0;
  float nutrition = 0;  // toward the next level

  static Nourishment of(const CharacterModel& c) { return {c.foodLevel, c.satietyLevel, c.nutritionValue}; }
  Nourishment after(int portions, float eaten) const;
  int missing() const;  // to the next level
  float share() const;  // of the level's bar
  bool operator==(const Nourishment&) const = default;
};

// One diner's part of a meal. A portion fills one point of satiety.
struct Helping {
  std::string diner;
  int portions = 0;
  float nutrition = 0;
  Nourishment before = {}, after = {};
};

class DiningTable {
 public:
  static constexpr size_t mostKinds = 7;
  static size_t seats();  // one more than the chairs bought

  // The player comes to the table: the remembered diners sit down, and dishes are chosen if that is switched on.
  void prepare();
  void rememberSeating() const;

  const std::vector<std::string>& diners() const { return diners_; }
  int seatOf(const std::string& name) const;  // from 1; 0 for one who stands
  enum class Seating { Seated, HighestLevel, NoSeat, Full };
  Seating seat(const CharacterModel& character);
  bool leave(const std::string& name);  // false when the others could not eat up
  void allLeave();

  const FoodAmounts& dishes() const { return dishes_; }
  int64_t countOf(const std::string& dish) const;
  enum class Serving { Served, NoneLeft, TooMuch, TooManyKinds };
  Serving serve(const std::string& dish);  // one more of it
  void takeAway(const std::string& dish);
  void clearDishes() { dishes_.clear(); }
  void AutoSelectFoods();

  int hunger() const;
  int64_t satiety() const { return total(&FoodMasterDataModel::satietyValue); }
  int64_t nutrition() const { return total(&FoodMasterDataModel::nutritionValue); }

  // Portions go round in seat order, and each carries the average nutrition of the whole table.
  std::vector<Helping> preview() const;
  std::vector<Helping> eat();  // whoever is full then leaves

 private:
  int64_t total(int FoodMasterDataModel::*value) const;
  void seatRemembered();
  void keepToStock();

  std::vector<std::string> diners_;
  FoodAmounts dishes_;
};

std::vector<const FoodMasterDataModel*> ownedDishes();  // the most nourishing first

}  // namespace mirewell
