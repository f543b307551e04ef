/*
 * Draws the dining table with its seats, dishes and character cards, and turns taps into seating,
 * leaving, eating and the reset of satiety. `refresh` rebuilds the whole picture from the saved
 * characters and `table`, so the handlers change the data first and then announce it with
 * `foodChanged`. Places are computed as fractions of the area by `seatPlace` and, through
 * `showDishes`, from the table units of `dishPlace`. The shared pieces at the top draw faces, meal
 * changes and dishes from the data they are given.
 */
#include "food/dining_screen.h"

#include <cmath>
#include <numbers>

#include "characters/character_order.h"
#include "core/log_sink.h"
#include "core/number_text.h"
#include "economy/notice.h"
#include "engine/animation.h"
#include "food/food_boosts.h"
#include "frame/question.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

std::string foodLevelText(int level) { return "食事" + levelText(level); }
std::string satietyText(int satiety) { return "満腹度" + std::to_string(satiety) + "%"; }

// Rows of ten behind the table, the first seats in front and on the left. The fewer there are, the larger they sit.
Box seatPlace(size_t seat, size_t seats) {
  constexpr size_t aRow = 10;
  // `seat` must be less than `seats`, or the unsigned subtraction below can wrap round. With 25
  // seats, seat 22 is in row 2, which holds only 5.
  const size_t row = seat / aRow;
  const auto inRow = static_cast<float>(std::min(aRow, seats - row * aRow));
  // The fullest row sets the spacing for all rows, and 0.2 limits it for small parties: 3 seats
  // get a step of 0.2 and a size of 0.3, 10 seats 0.1 and 0.2.
  const float step = std::min(0.2f, 1 / static_cast<float>(std::min(aRow, seats))), size = 0.1f + step;
  // Centres each row by its own number of seats: 3 seats stand at 0.3, 0.5 and 0.7. Odd rows shift
  // by 0.02, so that their figures are not exactly behind those in front.
  const float middle = 0.5f + (static_cast<float>(seat % aRow) - (inRow - 1) / 2) * step + (row % 2 ? 0.02f : 0);
  // The y axis points down here. The front row's lower edge lies 6% of a figure's height below the
  // area, and each further row stands 0.27 higher.
  const float height = size * 3.3f;
  return {middle - size / 2, 1 - height * 0.94f - static_cast<float>(row) * 0.27f, size, height};
}

// Seen from above, with the far side up; the table's middle is at y 21.9.
Vec dishPlace(size_t dish, size_t dishes) {
  constexpr float pi = std::numbers::pi_v<float>;
  constexpr Vec middle{0, 21.9f};
  const auto i = static_cast<float>(dish);
  // Gives a point on an oval around the middle; `wide` and `deep` are its half axes, and angle 0
  // lies to the right.
  const auto ring = [&](float angle, float wide, float deep) {
    return middle + Vec{wide * std::cos(angle), deep * std::sin(angle)};
  };
  switch (dishes) {
    case 2:
      return {dish == 0 ? -40.0f : 40.0f, 21.5f};
    case 3:
      return {(i - 1) * 40, dish == 1 ? 45.0f : -2.0f};
    case 4:
      return {dish % 2 ? 32.0f : -32.0f, dish < 2 ? 45.0f : -2.0f};
    case 5:
      // The first dish takes the middle and the other four the diagonals, at 45, 135, 225 and 315
      // degrees.
      return dish == 0 ? middle : ring((i - 1) * pi / 2 + pi / 4, 50, 50);
    case 6:
      return ring(i * pi / 3, 50, 30);
    case 7:
      // Here the last dish takes the middle, and the first six stand 60 degrees apart around it.
      return dish == 6 ? middle : ring(i * pi / 3, 55, 30);
    // A single dish lands here, and so would more than seven, all on the same spot.
    default:
      return middle;
  }
}

}  // namespace

// --- shared pieces ---------------------------------------------------------------------------------------------------

void showDinerFace(Object& within, const std::string& name, bool content) {
  present(within, {{"faceImage", picture("face", *characterRow(name))}, {"mogmogMark", content}});
}

void showMealChange(Object& within, const Helping& helping) {
  present(within, {{"dinerName", helping.diner},
                   {"beforeFoodLevel_TMP", foodLevelText(helping.before.level)},
                   {"afterFoodLevel_TMP", foodLevelText(helping.after.level)},
                   {"beforeSatietyLevel_TMP", satietyText(helping.before.satiety)},
                   {"afterSatietyLevel_TMP", satietyText(helping.after.satiety)},
                   {"foodLevelRises", helping.after.level > helping.before.level}});
  part<Gauge>(within, "beforeLevelBarImage").set(helping.before.share());
  part<Gauge>(within, "afterLevelBarImage").set(helping.after.share());
}

void showDishEntry(Object& entry, const FoodMasterDataModel& dish) {
  entry.standFor(dish.foodName);
  present(entry, {{"foodImage", foodPicture(dish.foodName)},
                  {"foodName_TMP", dish.foodName},
                  {"foodCount_TMP", numberText(stockOf(dish.foodName), Notation::Stock)},
                  {"nutritionValue_TMP", numberText(dish.nutritionValue, Notation::Stock)},
                  {"satietyValue_TMP", dish.satietyValue}});
}

void showDishPictures(Rows& slots, const FoodAmounts& dishes) {
  slots.fill(dishes.size(), [&](Object& slot, size_t i) {
    slot.standFor(dishes[i].name);
    present(slot, {{"slotImage", foodPicture(dishes[i].name)}, {"slotCount", dishes[i].amount}});
  });
}

// --- showing ---------------------------------------------------------------------------------------------------------

void FoodMainScreenDirector::onEnable() {
  // The table is prepared before it is drawn, since `refresh` reads its diners and dishes.
  table.prepare();
  refresh();
  if (!saved<OthersData>().is_ReadTutorial_FoodTabPart) object().act("Run_Tutorial_FoodTabPart");
}

void FoodMainScreenDirector::refresh() {
  CharacterOrder order(saved<CharacterData>());
  order.reset();
  // Kept in the same order as the cards, because a tap reports only the index of a card. Filling
  // one without the other would seat the wrong character.
  listed_ = order.characters();
  cards_->fill(listed_.size(), [&](Object& card, size_t i) { showCard(card, *listed_[i]); });
  showSeats();
  showDishes();
  showButtons();
}

void FoodMainScreenDirector::showCard(Object& card, const CharacterModel& character) const {
  // Seats count from 1 here, and 0 means that the character is not at the table.
  const int seat = table.seatOf(character.characterName);
  card.standFor(character.characterName);
  showDinerFace(card, character.characterName,
                character.satietyLevel >= contentSatiety || character.foodLevel >= highestFoodLevel);
  present(card, {{"dinerName", character.characterName},
                 {"foodLevel_TMP", foodLevelText(character.foodLevel)},
                 {"satietyLevel_TMP", satietyText(character.satietyLevel)},
                 {"orderImageObject", seat > 0},
                 {"foodOrder_TMP", "食事\n優先度" + std::to_string(seat)}});
  part<Gauge>(card, "foodLevelBarImage").set(Nourishment::of(character).share());
}

void FoodMainScreenDirector::showSeats() {
  const size_t seats = DiningTable::seats();
  seats_->fill(seats, [&](Object& place, size_t i) {
    const size_t seat = seats - 1 - i;  // those behind are drawn first
    // Diners fill the seats from the first on without gaps, so a seat is free as soon as its index
    // reaches their number.
    const bool taken = seat < table.diners().size();
    place.place.at = seatPlace(seat, seats);
    present(place, {{"charaImage", taken ? picture("stand", *characterRow(table.diners()[seat])) : ""}});
  });
}

void FoodMainScreenDirector::showDishes() {
  constexpr Vec tableSize{150, 130};  // in the units of `dishPlace`
  std::vector<std::pair<Vec, std::string>> laid;
  const FoodAmounts& dishes = table.dishes();
  // `laid.size()` is the index of the dish about to be added, while the total decides the pattern.
  for (const FoodAmount& dish : dishes) laid.emplace_back(dishPlace(laid.size(), dishes.size()), dish.name);
  // Far dishes have the larger y and come first, so nearer plates are drawn over them. Dishes at
  // equal depth keep their order on the table.
  std::ranges::stable_sort(laid, std::greater(), [](const auto& dish) { return dish.first.y; });
  dishes_->fill(laid.size(), [&](Object& plate, size_t i) {
    Box& at = plate.place.at;
    // Turns table units into fractions and centres the plate by its own size, which is left as it
    // is. A dish at (40, 45) is centred at 0.5 + 40 / 150 = 0.767 and 0.5 - 23.1 / 130 = 0.322;
    // the minus is there because far is up on the table, while y grows downwards on the screen.
    at.x = 0.5f + laid[i].first.x / tableSize.x - at.w / 2;
    at.y = 0.5f - (laid[i].first.y - dishPlace(0, 1).y) / tableSize.y - at.h / 2;
    plate.get<Picture>()->set(foodPicture(laid[i].second));
  });
}

void FoodMainScreenDirector::showButtons() {
  const bool seated = !table.diners().empty(), laid = !table.dishes().empty();
  present(object(),
          {{"emptyTableHint", !seated},
           {"button_OpenFoodMenuScreen", seated && !laid},
           {"tableButton_OpenFoodMenuScreen", laid},
           {"seatCount", std::to_string(table.diners().size()) + " / " + std::to_string(DiningTable::seats())}});
  part<Button>(object(), "button_RunAllLeave").setPressable(seated);
  part<Button>(object(), "openFoodMenuScreenButton").setPressable(seated);
  part<Button>(object(), "button_OpenHealthCheckScreen").setPressable(laid);
  part<Button>(object(), "button_RunEatFood").setPressable(laid);
  // Depends on the characters and not on the table, so a reset can be offered while nobody is
  // seated.
  part<Button>(object(), "button_OpenSatietyResetScreen").setPressable(anyoneHasEaten());
}

// --- doing -----------------------------------------------------------------------------------------------------------

void FoodMainScreenDirector::OnClickCharaSelectButton() {
  using enum DiningTable::Seating;
  const CharacterModel& character = *listed_[cards_->tapped()];
  if (table.seatOf(character.characterName)) {
    // Leaving can be refused when the dishes laid would be too many for those who remain; the
    // notice then asks to take dishes away first.
    if (table.leave(character.characterName)) return foodChanged("SE_Cancel");
    return showNotice("いま席を立つと、料理が余ってしまいます。\n先に料理を減らしてください。");
  }
  const DiningTable::Seating seating = table.seat(character);
  if (seating == Seated) return foodChanged("SE_Tap");
  if (seating == NoSeat) return;
  Object& card = cards_->row(cards_->tapped());
  // Without a seat, the card itself shows why: one image for a full character, the other for the
  // remaining refusal. A lack of free seats was passed over above without a hint.
  part<Animator>(card, seating == Full ? "fullSatietyImage" : "maxFoodLevelImage").restart("foodCardHint");
}

void FoodMainScreenDirector::Button_AllLeave() {
  table.allLeave();
  foodChanged("SE_AllLeave");
}

void FoodMainScreenDirector::Button_RunEatFood() {
  // Each helping holds the state before and after the meal, so the results can show both although
  // the meal is already over.
  const std::vector<Helping> helpings = table.eat();
  Rows& results = part<Rows>(*result_, "eatResultList");
  results.fill(helpings.size(), [&](Object& card, size_t i) {
    showDinerFace(card, helpings[i].diner, helpings[i].after.satiety >= contentSatiety);
    showMealChange(card, helpings[i]);
  });
  constexpr float mostCardsInSight = 6.5f;
  const Arrangement& list = results.object().arrangement;
  // The list grows with the diners up to six and a half cards: 4 helpings take four cells, 10 take
  // 6.5 and the rest is reached by scrolling.
  results.object().place.size =
      std::min(static_cast<float>(helpings.size()), mostCardsInSight) * (list.cellHeight + list.gap);
  results.object().get<Scroll>()->toTop();
  result_->show(!helpings.empty());
  foodChanged("SE_Eat");
}

Task<> FoodMainScreenDirector::Button_OpenSatietyResetScreen() {
  if (!co_await ask({.title = "満腹度の解消",
                     .picture = "dining_content",
                     .text = "みんなで腹ごなしの散歩に出かけて、\n全員の満腹度を0%にします。",
                     .price = {boostPrice(BoostSize::Once)},
                     .yes = "解消する"})) {
    co_return;
  }
  if (!co_await buySatietyReset()) co_return;
  // Counts only resets that went through, since a refused question or purchase has returned by
  // now. The third, sixth and ninth are logged, and so on.
  if (++satietyResets_ % 3 == 0) {
    BacktraceLogger::LogWithRCValue("[ACTION][FoodProduction] 満腹度解消を3回実行しました。");
  }
  foodChanged("SE_SatietyReset");
}

}  // namespace mirewell
