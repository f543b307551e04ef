/*
 * Keeps counters and price tags in step with the purse by asking it at each update and writing
 * only when the answer differs. Both labels remember their last answer in an optional, where empty
 * means that nothing has been written yet.
 */
#include "frame/balance_label.h"

#include <algorithm>

#include "core/number_text.h"
#include "economy/passing_time.h"
#include "engine/animation.h"
#include "engine/world.h"

namespace mirewell {
namespace {

Currency readCurrency(Attributes& attributes) {
  const std::string key = attributes.text("currency", "Gold");
  const CurrencyRow* row = currencyRow(key);
  if (!row) attributes.fault("no currency is called \"" + key + "\"");
  return row ? row->currency : Currency::Gold;
}

}  // namespace

void answerRise(Object& counter) {
  World& world = World::current();
  const auto* time = world.findComponent<PassingTime>();
  // Stays quiet for a rise that comes from time just passed. Without a PassingTime in the world
  // each rise is answered.
  if (time && time->justPassed()) return;
  counter.get<Animator>()->restart("rise");
  world.sounds->play("SE_BalanceRises");
}

void BalanceLabel::configure(Attributes& attributes) { currency_ = readCurrency(attributes); }

void BalanceLabel::awake() { present(object(), {{"balancePicture", pictureOf(currency_)}}); }

void BalanceLabel::update() {
  const int64_t now = purse().balance(currency_);
  const auto before = std::exchange(shown_, now);
  if (before == now) return;
  object().get<Text>()->set(numberText(now));
  // The first reading has no value before it and is not greeted as a rise. From 100 to 150 is
  // answered; from 150 to 120 only the text changes.
  if (before && now > *before) answerRise(*object().parent());
}

void PriceLabel::configure(Attributes& attributes) {
  price_ = {readCurrency(attributes), static_cast<int64_t>(attributes.number("amount", 0))};
  const std::string funds = attributes.text("funds", "all");
  if (funds == "all" || funds == "earned") funds_ = funds == "all" ? Funds::All : Funds::Earned;
  if (!funds_ && funds != "none") attributes.fault("unknown funds \"" + funds + "\"");
}

void PriceLabel::set(Amount price) {
  price_ = price;
  picture_->set(pictureOf(price.kind));
  // Forgets the last answer, so update() writes the new amount even if it is affordable just as
  // the old one was.
  short_.reset();
  if (shown()) update();
}

void PriceLabel::update() {
  const bool isShort = funds_ && !purse().covers(price_.kind, price_.amount, *funds_);
  if (std::exchange(short_, isShort) == isShort) return;
  text_->set(numberText(price_.amount));
  text_->warn(isShort);
}

// How wide the two are is known only now, so they are placed here, before they are drawn.
void PriceLabel::draw(Painter&) {
  const Box& box = object().box;
  const float letters = text_->writing().size * object().zoom, side = std::min(box.h, letters * 1.6f), gap = side / 6;
  // Long amounts get only the width that the picture and the gap leave over.
  const float words = std::min(text_->naturalWidth() * object().zoom + 2, box.w - side - gap);
  // Centres picture, gap and words as one: 30, 5 and 65 wide, they start 50 left of the middle.
  const float left = box.centre().x - (side + gap + words) / 2;
  picture_->object().box = {left, box.centre().y - side / 2, side, side};
  text_->object().box = {left + side + gap, box.y, words, box.h};
}

}  // namespace mirewell
