/*
 * Seats characters, serves them dishes from the stock and turns a meal into satiety, nutrition and
 * food levels. The diners' combined hunger is the limit: serve, leave and AutoSelectFoods compare
 * the satiety on the table with it, so that the portions dealt later find room. preview calculates
 * the whole meal without changing anything, and eat writes that same result to the characters and
 * takes the dishes from the stock. Diners are kept by name, and their records are looked up again
 * when needed.
 */
#include "food/dining_table.h"

#include <algorithm>

#include "core/log_sink.h"
#include "engine/log.h"

namespace mirewell {
namespace {

// The lookup is dereferenced unchecked, so the name must come from a character's record, as those
// in diners_ do.
CharacterModel& diner(const std::string& name) { return *saved<CharacterData>().GetCharacterDataWithName(name); }
int hungerOf(const std::string& name) { return std::max(0, fullSatiety - diner(name).satietyLevel); }

// Goes round until the portions run out or nobody has room. With 5 portions worth 100 nutrition
// and two diners at satiety 98 and 0, a portion carries 20: the first is full after two rounds
// with 40, and the second ends with three portions and 60.
void deal(std::vector<Helping>& helpings, int64_t portions, float nutrition) {
  const float each = nutrition / static_cast<float>(portions);
  for (bool dealt = true; dealt;) {
    dealt = false;
    for (Helping& helping : helpings) {
      if (portions == 0 || helping.before.satiety + helping.portions >= fullSatiety) continue;
      const float share = std::min(each, nutrition);  // rounding may leave less for the last ones
      ++helping.portions;
      helping.nutrition += share;
      --portions;
      nutrition -= share;
      dealt = true;
    }
  }
}

}  // namespace

// --- food levels -----------------------------------------------------------------------------------------------------

// In single precision, so level 1 needs 52,499.
int CalculateRequiredNutrition(int level) {
  int need = 20'000;
  for (int i = 0; i < std::min(level, highestFoodLevel); ++i) {
    // The fraction is cut off at each step and the result carried into the next: level 2 needs
    // (52,499 + 30,000) * 1.05, cut to 86,623.
    need = static_cast<int>(static_cast<float>(need + 30'000) * 1.05f);
  }
  return need;
}

// One meal can lift a diner several levels, and the rest stays as progress: 80,000 eaten at level
// 0 pays 20,000 and then 52,499, which leaves level 2 with 7,501. Satiety is not capped here; deal
// sees to that.
Nourishment Nourishment::after(int portions, float eaten) const {
  Nourishment fed{level, satiety + portions, nutrition + eaten};
  for (bool rises = true; rises;) {
    const auto need = static_cast<float>(CalculateRequiredNutrition(fed.level));
    if (fed.nutrition < need) break;
    fed.nutrition -= need;
    rises = fed.level < highestFoodLevel;
    fed.level = std::min(fed.level + 1, highestFoodLevel);
  }
  return fed;
}

int Nourishment::missing() const {
  // Cutting off the fraction of the nutrition rounds the missing amount up: at level 0, 19,999.5
  // still lacks 1.
  return level >= highestFoodLevel ? 0 : CalculateRequiredNutrition(level) - static_cast<int>(nutrition);
}

float Nourishment::share() const {
  return level >= highestFoodLevel ? 0 : nutrition / static_cast<float>(CalculateRequiredNutrition(level));
}

// --- seats -----------------------------------------------------------------------------------------------------------

size_t DiningTable::seats() {
  // A negative count has to become 0 before the cast, or it would wrap to a huge number of seats.
  return static_cast<size_t>(std::max(0, kindData(FacilityNo::chair).boughtMarketCount)) + 1;
}

// The order matters: seatRemembered clears diners and dishes alike, and AutoSelectFoods needs the
// diners who sit there afterwards. Without a remembered seating the present diners stay.
void DiningTable::prepare() {
  keepToStock();
  if (!foodData().seatedCharacterNameModels.empty()) seatRemembered();
  if (foodData().isAutoFoodSelectActive) AutoSelectFoods();
}

void DiningTable::seatRemembered() {
  allLeave();
  for (const FP_SeatedCharacterNameModel& place : foodData().seatedCharacterNameModels) {
    const CharacterModel* character = saved<CharacterData>().GetCharacterDataWithName(place.seatedCharacterName);
    if (!character || !character->is_Character_Get || character->satietyLevel >= fullSatiety) continue;
    // A full table ends the loop, while a character at the highest level is merely passed over.
    if (seat(*character) == Seating::NoSeat) {
      return BacktraceLogger::LogWithRCValue("椅子の数を超えているため、これ以上着席できません。");
    }
  }
}

void DiningTable::rememberSeating() const {
  auto& places = foodData().seatedCharacterNameModels;
  places.clear();
  for (const std::string& name : diners_) places.push_back({name, static_cast<int>(places.size())});
  saveSoon();
}

int DiningTable::seatOf(const std::string& name) const {
  const auto found = std::ranges::find(diners_, name);
  return found == diners_.end() ? 0 : static_cast<int>(found - diners_.begin()) + 1;
}

DiningTable::Seating DiningTable::seat(const CharacterModel& character) {
  if (seatOf(character.characterName)) return Seating::Seated;
  if (character.foodLevel >= highestFoodLevel) return Seating::HighestLevel;
  if (diners_.size() >= seats()) return Seating::NoSeat;
  if (character.satietyLevel >= fullSatiety) return Seating::Full;
  diners_.push_back(character.characterName);
  return Seating::Seated;
}

// With hungers of 60 and 40 and dishes worth 50 satiety, the first diner must stay, since 40 is
// less than 50, but the second may go. The last diner can go in any case, because the dishes are
// cleared first.
bool DiningTable::leave(const std::string& name) {
  if (!seatOf(name)) return true;
  if (diners_.size() == 1) clearDishes();
  if (hunger() - hungerOf(name) < satiety()) return false;
  diners_.erase(diners_.begin() + seatOf(name) - 1);
  return true;
}

void DiningTable::allLeave() {
  diners_.clear();
  dishes_.clear();
}

int DiningTable::hunger() const {
  int sum = 0;
  for (const std::string& name : diners_) sum += hungerOf(name);
  return sum;
}

// --- dishes ----------------------------------------------------------------------------------------------------------

std::vector<const FoodMasterDataModel*> ownedDishes() {
  std::vector<const FoodMasterDataModel*> dishes;
  for (const FoodMasterDataModel& food : foodMasters()) {
    if (food.isDish() && stockOf(food.foodName) > 0) dishes.push_back(&food);
  }
  std::ranges::stable_sort(dishes, std::greater(), &FoodMasterDataModel::nutritionValue);
  return dishes;
}

int64_t DiningTable::countOf(const std::string& dish) const {
  const FoodAmount* served = lookUp(dishes_, &FoodAmount::name, dish);
  return served ? served->amount : 0;
}

int64_t DiningTable::total(int FoodMasterDataModel::*value) const {
  int64_t sum = 0;
  for (const auto& [name, count] : dishes_) sum += count * (foodMaster(name)->*value);
  return sum;
}

DiningTable::Serving DiningTable::serve(const std::string& dish) {
  if (countOf(dish) >= stockOf(dish)) return Serving::NoneLeft;
  if (satiety() + foodMaster(dish)->satietyValue > hunger()) return Serving::TooMuch;
  if (FoodAmount* served = lookUp(dishes_, &FoodAmount::name, dish)) {
    ++served->amount;
    return Serving::Served;
  }
  if (dishes_.size() >= mostKinds) return Serving::TooManyKinds;
  dishes_.push_back({dish, 1});
  return Serving::Served;
}

void DiningTable::takeAway(const std::string& dish) {
  if (const FoodAmount* served = lookUp(dishes_, &FoodAmount::name, dish)) {
    // The name may belong to the very entry erased here, as it does when DeselectFoodByIndex
    // calls, so it must not be read afterwards.
    dishes_.erase(dishes_.begin() + (served - dishes_.data()));
  }
}

// Bread, cheese and sugar may have gone into other dishes since they were put on the table.
void DiningTable::keepToStock() {
  for (auto& [name, count] : dishes_) count = std::min(count, stockOf(name));
  std::erase_if(dishes_, [](const FoodAmount& dish) { return dish.amount <= 0; });
}

// Of each dish every diner asks for as many as would fit the own hunger, as long as the table's hunger lasts.
void DiningTable::AutoSelectFoods() {
  clearDishes();
  const auto owned = ownedDishes();
  if (owned.empty()) return logInfo("所持している料理がありません");
  if (diners_.empty()) return logInfo("着席しているキャラがいません");
  for (const FoodMasterDataModel* dish : owned) {
    int64_t asked = 0;
    for (const std::string& name : diners_) asked += hungerOf(name) / dish->satietyValue;
    // Hungers of 50 and 35 ask for 2 + 1 = 3 of a dish with 20 satiety, although the whole table
    // could take 4. satiety() already includes the dishes chosen in earlier rounds.
    const int64_t count = std::min({asked, stockOf(dish->foodName), (hunger() - satiety()) / dish->satietyValue});
    if (count > 0 && dishes_.size() < mostKinds) dishes_.push_back({dish->foodName, count});
  }
}

// --- the meal --------------------------------------------------------------------------------------------------------

std::vector<Helping> DiningTable::preview() const {
  std::vector<Helping> helpings;
  for (const std::string& name : diners_) helpings.push_back({.diner = name, .before = Nourishment::of(diner(name))});
  if (!dishes_.empty()) deal(helpings, satiety(), static_cast<float>(nutrition()));
  for (Helping& helping : helpings) helping.after = helping.before.after(helping.portions, helping.nutrition);
  return helpings;
}

std::vector<Helping> DiningTable::eat() {
  keepToStock();
  if (dishes_.empty() || diners_.empty()) {
    logError(logIdentity().userId + "のエラー：valuateFood: No food or characters to distribute.");
    return {};
  }
  const std::vector<Helping> helpings = preview();
  // The table is emptied after preview has read it, but before anyone leaves, because leave
  // refuses while the dishes still need that diner's hunger.
  for (const auto& [name, count] : std::exchange(dishes_, {})) addToStock({{name, -count}});
  for (const Helping& helping : helpings) {
    CharacterModel& character = diner(helping.diner);
    character.foodLevel = helping.after.level;
    character.satietyLevel = helping.after.satiety;
    character.nutritionValue = helping.after.nutrition;
    if (character.satietyLevel >= fullSatiety || character.foodLevel >= highestFoodLevel) leave(helping.diner);
  }
  saveSoon();
  return helpings;
}

}  // namespace mirewell
