// The shop's item tab: the materials that can be sold, and the box of what is kept for use.
#pragma once

#include "characters/skins.h"
#include "economy/currency.h"
#include "shop/trade_counter.h"

namespace mirewell {

class ItemScreenDirector : public Component {
 public:
  void Button_OpenItemDetailsScreen();
  ACTIONS(Button_OpenItemDetailsScreen)

  void onEnable() override { update(); }
  void update() override;  // materials are gathered all the time

 private:
  std::vector<std::string> wares_;
  Wired<Rows> rows_{this, "itemRows"};
  Wired<TradeCounter> counter_{this, "itemDetailsScreenCanvas"};
};
COMPONENT(ItemScreenDirector);

class BillingItemScreenDirector : public Component {
 public:
  void Button_OpenBillingItemDetailsScreen();
  Task<> Button_OpenSupplyDetailsScreen();
  Task<> Button_OpenTicketDetailsScreen();
  Task<> Button_CharaSelected();
  ACTIONS(Button_OpenBillingItemDetailsScreen, Button_OpenSupplyDetailsScreen, Button_OpenTicketDetailsScreen,
          Button_CharaSelected)

  void onEnable() override { showItems(); }

 private:
  void showItems();
  void Button_OpenCharaSelectScreen();

  std::vector<Currency> supplies_;
  std::vector<Skin> skins_;
  std::vector<const CharacterRow*> candidates_;
  Wired<Rows> supplyRows_{this, "supplies"}, skinRows_{this, "billingItems"};
  Wired<Rows> candidateRows_{this, "rarity5Candidates"};
  Wired<Object> charaSelectScreenCanvas{this, "charaSelectScreenCanvas"};
};
COMPONENT(BillingItemScreenDirector);

}  // namespace mirewell
