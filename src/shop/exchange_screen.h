// The shop's exchange: the hidden treasures, and a page for each released area whose materials are exchanged.
#pragma once

#include "shop/special_offers.h"
#include "shop/trade_counter.h"

namespace mirewell {

struct Question;

class ExchangeScreenDirector : public Component {
 public:
  void Button_OpenExchangeTab();
  void Button_OpenExchangeInfoScreen();
  void Button_OpenHeartExchange() { offerHearts(1); }
  void Button_ExchangeAllMaterialToGold();
  void Button_ExchangeAllMaterialToRokkahoju();
  ACTIONS(Button_OpenExchangeTab, Button_OpenExchangeInfoScreen, Button_OpenHeartExchange,
          Button_ExchangeAllMaterialToGold, Button_ExchangeAllMaterialToRokkahoju)

  void onEnable() override { showTabs(); }
  void update() override { showOffers(); }  // materials are gathered all the time
  void offerHearts(int64_t wanted);

 private:
  void showTabs();
  void showOffers();

  std::vector<const CampAreaRow*> tabs_;  // none stands for the hidden treasures
  const CampAreaRow* screenState = nullptr;
  std::vector<const CampMaterialRow*> offers_;
  Wired<Rows> tabRows_{this, "exchangeTabs"}, offerRows_{this, "exchangeOffers"};
  Wired<TradeCounter> counter_{this, "exchangeDecisionScreenCanvas"};
};
COMPONENT(ExchangeScreenDirector);

// Stands on the scene itself, so that the party and the camp can lead here for what they lack.
class ShopPaths : public Component {
 public:
  void GoToHeartExchange();
  void GoToMaps() { openShop("button_OpenMap"); }
  ACTIONS(GoToHeartExchange, GoToMaps)

 private:
  void openShop(const char* tab);

  Wired<ExchangeScreenDirector> exchange_{this};
};
COMPONENT(ShopPaths);

class SpecialOffersDirector : public Component {
 public:
  Task<> Button_SendSkinName();
  Task<> Button_OpenExchangeRarity5SelectTicketScreen();
  Task<> Button_OpenExchangeExchangeRCtoBSSScreen();
  ACTIONS(Button_SendSkinName, Button_OpenExchangeRarity5SelectTicketScreen, Button_OpenExchangeExchangeRCtoBSSScreen)

  void onEnable() override { update(); }
  void update() override;

 private:
  Task<bool> offer(SpecialOffer which, Question question);
};
COMPONENT(SpecialOffersDirector);

}  // namespace mirewell
