/*
 * Fills the exchange screen and turns a tap into a deal for the trade counter. The tabs and offers
 * are kept in lists drawn in the same order, so the index of a tapped row finds its entry again.
 * Other scenes come in through the shop's own action and tab button, and then ask for hearts. The
 * special offers run apart from this: each asks the player first, then buys, and celebrates only a
 * purchase that went through.
 */
#include "shop/exchange_screen.h"

#include "characters/growth_steps.h"
#include "characters/selection.h"
#include "core/number_text.h"
#include "economy/materials.h"
#include "engine/world.h"
#include "frame/balance_label.h"
#include "frame/question.h"
#include "frame/reveal.h"

namespace mirewell {
namespace {

constexpr const char *skinName = "クリスマスユイナ2022", *skinPicture = "skin_VavadChristmas2022";

std::string detailsOf(const std::string& ware) {
  const CampAreaRow* area = areaOfMaterial(ware);
  // A ware without an area is taken to be the orb at the end of the material chain, so another
  // such ware would get the orb's text as well.
  return area ? area->name + "で採れる素材です。" : "雪の花を閉じこめた宝珠。\n仲間の潜在能力を引き出します。";
}

void showEntry(Object& entry, const CampAreaRow& opener) {
  const bool open = isReleased(opener);
  entry.get<Button>()->setPressable(open);
  // The lock appears twice: the bool shows or hides it, the text names the area that has to be
  // released first.
  present(entry, {{"entryNote", open}, {"entryLock", !open}, {"entryLock", opener.name + "を解放すると使えます"}});
}

}  // namespace

void ExchangeScreenDirector::showTabs() {
  // The leading null is the tab of the hidden treasures. With two areas released the list is null,
  // first, second, and row 0 stands for the treasures.
  tabs_ = {nullptr};
  offers_.clear();
  for (const CampAreaRow& area : campAreaTable()) {
    if (isReleased(area)) tabs_.push_back(&area);
  }
  for (const CampMaterialRow& material : campMaterialTable()) {
    // On the treasures tab no area is chosen, so nothing is collected and showOffers() fills no
    // rows.
    if (screenState && material.area == screenState->key) offers_.push_back(&material);
  }
  tabRows_->fill(tabs_.size(), [&](Object& row, size_t i) {
    row.standFor(tabs_[i] ? tabs_[i]->key : "treasures");
    present(row, {{"exchangeTabIcon", tabs_[i] ? "map_" + tabs_[i]->key : "icon_item"},
                  {"exchangeTabName", tabs_[i] ? tabs_[i]->name : "秘宝"}});
    // Compares addresses: both pointers lead into the same area table, and null equals null on the
    // treasures tab.
    row.get<Plate>()->setLook(tabs_[i] == screenState ? "tabOn" : "tab");
  });
  present(object(), {{"hiddenTreasureExchangeCanvas", !screenState}, {"exchangeOffers", screenState != nullptr}});
  showEntry(part(object(), "button_ExchangeAllMaterialToRokkahoju"), areaOfAllToRokkahoju());
  showEntry(part(object(), "button_ExchangeAllMaterialToGold"), areaOfAllToGold());
  part<PriceLabel>(object(), "heartPrice").set(heartRate().given.count);
  showOffers();
}

// Draws from the list that showTabs() left and does not rebuild it. That lets update() call it
// alone to bring the owned amounts up to date.
void ExchangeScreenDirector::showOffers() {
  offerRows_->fill(offers_.size(), [&](Object& row, size_t i) {
    const auto [given, gained] = exchangeRate(*offers_[i]);
    row.standFor(offers_[i]->name);
    present(row, {{"offerGiven", warePicture(given.ware)},
                  {"offerGained", warePicture(gained.ware)},
                  {"offerName", gained.ware},
                  {"offerPrice", given.ware + " ×" + std::to_string(given.count)},
                  {"offerOwned", "所持 " + numberText(ownedOf(given.ware))}});
    // Warns while the stock does not cover a single exchange: at a price of 10, owning 9 warns and
    // owning 10 does not.
    part<Text>(row, "offerOwned").warn(ownedOf(given.ware) < given.count);
  });
}

void ExchangeScreenDirector::Button_OpenExchangeTab() {
  // The choice is read from the old list before showTabs() rebuilds it. Null is a valid choice and
  // leads back to the treasures.
  screenState = tabs_[tabRows_->tapped()];
  showTabs();
}

void ExchangeScreenDirector::Button_OpenExchangeInfoScreen() {
  const CampMaterialRow& material = *offers_[offerRows_->tapped()];
  Deal deal{material.nextMaterialName, detailsOf(material.nextMaterialName), exchangeRate(material)};
  // The reference is to the table's row, not to the slot in offers_, so the deal can still use it
  // after this handler has returned or the tab has changed. Only a material with others below it
  // gets this second way to trade.
  if (hasSubordinates(material)) deal.whole = [&material] { return quoteChain(material); };
  counter_->open(std::move(deal));
}

void ExchangeScreenDirector::offerHearts(int64_t wanted) {
  counter_->open({.ware = nameOf(Currency::Heart),
                  .details = "仲間の限界突破に使います。\n購入したゴールドは使えません。",
                  .rate = heartRate(),
                  .wanted = wanted});
}

void ExchangeScreenDirector::Button_ExchangeAllMaterialToGold() {
  // There is no single rate here, only a function for the whole stock, so nothing is worked out at
  // the tap itself. By the text shown, 250 of a material would sell as 200 and leave 50.
  counter_->open({.ware = nameOf(Currency::Gold),
                  .details = "すべての素材を100個単位で売却します。\n端数と邪龍の素材は手元に残ります。",
                  .whole = quoteAllToGold});
}

void ExchangeScreenDirector::Button_ExchangeAllMaterialToRokkahoju() {
  counter_->open({.ware = rokkahoju,
                  .details = "すべての素材を上位の素材へ順に交換し、\n最後に六花宝珠にします。端数は残ります。",
                  .whole = quoteAllToRokkahoju});
}

void ShopPaths::GoToHeartExchange() {
  const auto* selected = world().findComponent<SelectedCharacter>();
  const CharacterModel* character = selected ? selected->character() : nullptr;
  // With nobody selected one heart is asked for, as from the screen's own button; otherwise as
  // many as the character lacks.
  const int64_t wanted = character ? missingHearts(*character) : 1;
  openShop("button_OpenExchange");
  exchange_->offerHearts(wanted);
}

void ShopPaths::openShop(const char* tab) {
  // Takes the steps of a player, first the canvas and then the tab's button, so whatever hangs on
  // the tap happens here too.
  object().act("Shop_Canvas_Open");
  part<Button>(object(), tab).tap();
}

// --- special offers --------------------------------------------------------------------------------------------------

void SpecialOffersDirector::update() {
  using enum SpecialOffer;
  for (const auto& [which, id] :
       {std::pair{ChristmasSkin, "exchangeToVavadChristmas2022"}, std::pair{SelectTicket, "rarity5SelectTicketOffer"},
        std::pair{BlueStones, "button_ExchangeRCToBSS"}}) {
    Object& card = part(object(), id);
    // The blue stones can be had again each month, so their card stays and turns grey once taken;
    // the other two cards disappear.
    card.show(which == BlueStones || !isTaken(which));
    card.get<Button>()->setPressable(!isTaken(which));
    present(card, {{"specialPrice", !isTaken(which)}, {"grayoutAfterMonthlyExchange", isTaken(which)}});
    part<PriceLabel>(card, "specialPrice").set(priceOf(which));
  }
}

// The course that all three offers share. It adds price and label to the caller's question and
// returns whether the purchase went through, so that the caller decides what to reveal. The
// question is taken by value because it must last across the waits.
Task<bool> SpecialOffersDirector::offer(SpecialOffer which, Question question) {
  const auto showBlueStones = [&](bool on) {
    present(object(), {{"blueSpritStoneFrame", on}, {"rokkahojuFrame", !on}});
  };
  question.price = {priceOf(which)};
  question.yes = "交換する";
  // The skin is offered beside the rokkahoju frame, the other two beside the blue stones; the
  // rokkahoju frame is the one put back afterwards.
  showBlueStones(which != SpecialOffer::ChristmasSkin);
  // A refusal ends the expression, so buy() starts only after a yes.
  const bool bought = co_await ask(std::move(question)) && co_await buy(which);
  // The player may have left during either wait; the frames are touched only while the screen is
  // still shown.
  if (shown()) showBlueStones(false);
  if (bought) world().sounds->play("SE_Exchange");
  co_return bought;
}

Task<> SpecialOffersDirector::Button_SendSkinName() {
  const Question question{.title = skinName,
                          .picture = skinPicture,
                          .text =
                              "聖夜の装いに身を包んだユイナのスキンです。\nホーム画面に立たせることができ、\nユイナの最"
                              "大HP・攻撃力・防御力も3%上がります。"};
  if (!co_await offer(SpecialOffer::ChristmasSkin, question)) co_return;
  co_await reveal({{.picture = skinPicture, .name = skinName, .rarity = 5, .isNew = true}});
}

Task<> SpecialOffersDirector::Button_OpenExchangeRarity5SelectTicketScreen() {
  constexpr Currency ticket = Currency::Rarity5SelectTicket;
  const Question question{.title = nameOf(ticket), .picture = pictureOf(ticket), .text = selectTicketDetails};
  if (!co_await offer(SpecialOffer::SelectTicket, question)) co_return;
  co_await reveal({{pictureOf(ticket), nameOf(ticket), "アイテムボックスから使えます", 5}});
}

Task<> SpecialOffersDirector::Button_OpenExchangeExchangeRCtoBSSScreen() {
  constexpr Currency stones = Currency::BlueSpriteStone;
  // Read before the question, which shows the balance before and after; the purchase itself does
  // not use this number.
  const int64_t owned = purse().balance(stones);
  const Question question{.title = nameOf(stones),
                          .picture = pictureOf(stones),
                          .text = "月に一度だけ、虹結晶を碧霊石に交換できます。",
                          .changes = {{nameOf(stones), numberText(owned), numberText(owned + monthlyBlueStones)}}};
  // The result is dropped, since no reveal follows; offer() has already played the sound.
  co_await offer(SpecialOffer::BlueStones, question);
}

}  // namespace mirewell
