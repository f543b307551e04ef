/*
 * Runs the window for one sale or exchange. open takes a deal, and update then makes a fresh quote
 * from the chosen count, or from the deal's whole function, shows it and decides whether the
 * button can be pressed. The button trades the latest quote; when that fails, the window stays
 * open, rests the button and quotes again.
 */
#include "shop/trade_counter.h"

#include "core/number_text.h"
#include "economy/currency.h"
#include "engine/world.h"

namespace mirewell {
namespace {

// A finger that slips off the slider must not sell.
constexpr double secondsToSteady = 0.4;

// The exchange keeps one decimal of 億, where a sale keeps two.
std::string amountText(int64_t value, bool sale) {
  std::string text = numberText(value);
  // "1.23億" becomes "1.2億": the second digit after the point is cut.
  if (!sale && text.ends_with("億") && text.find('.') != std::string::npos) text.erase(text.find('.') + 2, 1);
  return text;
}

int64_t sumOf(const std::vector<Lot>& lots) {
  int64_t sum = 0;
  for (const Lot& lot : lots) sum += lot.count;
  return sum;
}

bool isSale(const Quote& quote) { return quote.gained.ware == nameOf(Currency::Gold); }

}  // namespace

void TradeCounter::open(Deal deal) {
  deal_ = std::move(deal);
  present(object(), {{"tradePicture", warePicture(deal_.ware)},
                     {"tradeName", deal_.ware},
                     {"tradeDetails", deal_.details},
                     {"tradeCount", deal_.rate.has_value()},
                     {"subordinateChoice", deal_.rate && deal_.whole}});
  useSubordinateMaterial->set(false);
  count_->setRange(1, 1);
  // The first update sets the range the player can pay, so that the wanted count is set within it;
  // the second quotes that count.
  update();
  count_->set(deal_.wanted);
  update();
  object().show();
}

void TradeCounter::GetValueChanged_Slider() {
  button_RunExchange->rest(secondsToSteady);
  update();
}

// The stock grows by itself while the window is open.
void TradeCounter::update() {
  // A deal without a rate must bring a whole function. The count is put back to the top each time,
  // so the slider cannot ask for less than the whole.
  if (takesWhole()) {
    quote_ = deal_.whole();
    count_->setRange(1, quote_.gained.count);
    count_->set(quote_.gained.count);
    payable_ = quote_.gained.count > 0;
  } else {
    count_->setRange(1, deal_.rate->mostTimes());
    quote_ = quote(*deal_.rate, count_->value());
    payable_ = deal_.rate->mostTimes() > 0;
  }
  showQuote();
  button_RunExchange->setPressable(payable_);
}

void TradeCounter::showQuote() {
  const auto text = [sale = isSale(quote_) && deal_.rate](int64_t value) { return amountText(value, sale); };
  // With subordinates used, quote_ lists only what leaves the stock; the window shows the last
  // step in full, with the pieces made on the way.
  const Quote shown = deal_.rate ? quote(*deal_.rate, count_->value()) : quote_;
  const Lot given = deal_.rate ? shown.given.front() : Lot{"手持ちの素材", sumOf(quote_.given)};
  const std::string lack = deal_.rate ? given.ware + "があと" + text(given.count - ownedOf(given.ware)) + "足りません"
                                      : "交換できるだけの素材がありません";
  present(object(), {{"tradeOwned", "所持 " + text(ownedOf(deal_.ware))},
                     {"chosenNumber", text((isSale(quote_) ? given : shown.gained).count) + "個"},
                     {"givenPicture", deal_.rate ? warePicture(given.ware) : "icon_item"},
                     {"givenName", given.ware},
                     {"consumeItemAmount_TMP", text(given.count)},
                     {"gainedPicture", warePicture(shown.gained.ware)},
                     {"gainedName", shown.gained.ware},
                     {"getItemExchangeAmount_TMP", text(shown.gained.count)},
                     {"tradeLack", lack},
                     {"tradeLack", !payable_},
                     {"button_RunExchange", isSale(quote_) ? "売却する" : "交換する"}});
  part<Text>(object(), "consumeItemAmount_TMP").warn(!payable_);
}

Task<> TradeCounter::Button_RunExchange() {
  const auto once = button_RunExchange->lock();
  // trade gets its own copy, so a quote renewed by update while it waits does not change what is
  // paid.
  if (!co_await trade(quote_)) co_return GetValueChanged_Slider();
  world().sounds->play(isSale(quote_) ? "SE_SellItem" : "SE_Exchange");
  object().hide();
}

}  // namespace mirewell
