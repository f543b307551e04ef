// The food tab: the dining room with its table, and a card for each of the player's characters.
#pragma once

#include "food/dining_table.h"
#include "food/food_view.h"

namespace mirewell {

class FoodMainScreenDirector : public FoodView {
 public:
  DiningTable table;  // the windows of the tab show and change it too

  void OnClickCharaSelectButton();
  void Button_AllLeave();
  void Button_RunEatFood();
  Task<> Button_OpenSatietyResetScreen();
  ACTIONS(OnClickCharaSelectButton, Button_AllLeave, Button_RunEatFood, Button_OpenSatietyResetScreen)
  void onEnable() override;
  void refresh() override;

 private:
  void showSeats();
  void showDishes();
  void showButtons();
  void showCard(Object& card, const CharacterModel& character) const;

  Wired<Rows> cards_{this, "foodCharaList"}, seats_{this, "diningSeats"}, dishes_{this, "foodOnTableImageList"};
  Wired<Object> result_{this, "eatResultScreenCanvas"};
  std::vector<const CharacterModel*> listed_;
  int satietyResets_ = 0;
};
COMPONENT(FoodMainScreenDirector);

// Pieces that several windows of the tab have, filled by their ids.
void showDinerFace(Object& within, const std::string& name, bool content);
void showMealChange(Object& within, const Helping& helping);
void showDishEntry(Object& entry, const FoodMasterDataModel& dish);
void showDishPictures(Rows& slots, const FoodAmounts& dishes);

constexpr int contentSatiety = 80;  // from which a face shows it

}  // namespace mirewell
