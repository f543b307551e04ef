/*
 * Takes a summoning from payment to its cards, and repeats it while the automatic draw is on. run
 * keeps the offer and the count and calls drawBatch for each round, which pays, plays the show
 * unless it is skipped, and ends in layOut. layOut notes the real time in laidOutAt_; update deals
 * the cards by it, and run waits for the next batch by it. The automatic toggle is the one signal
 * to stop: whoever switches it off ends the waiting in run.
 */
#include "summon/summon_result.h"

#include "core/number_text.h"
#include "economy/purse.h"
#include "engine/world.h"
#include "frame/balance_label.h"
#include "frame/character_profile.h"

namespace mirewell {
namespace {

constexpr double betweenCards = 0.07;
constexpr double beforeNextBatch = 0.9;  // after the last card: time to see them, and to stop
// Whoever still taps on through the show, or taps twice to stop, has not asked for more.
constexpr double untilMoreIsMeant = 1;

void showCard(Object& card, const Summoned& drawn) {
  const CharacterRow& character = *drawn.character;
  present(card, {{"resultPicture", picture("stand", character)},
                 {"resultStars", starsText(character.rarity)},
                 {"resultName", character.name},
                 {"resultIsNew", drawn.isNew},
                 {"resultIsDouble", !drawn.isNew},
                 {"resultHearts", "+" + std::to_string(drawn.hearts)},
                 {"resultKirakira", character.rarity == 5}});
  // Measured after present has set the text, since the width depends on the number just written.
  const auto& hearts = part<Text>(card, "resultHearts");
  hearts.object().place.size = hearts.naturalWidth();  // so that they stand in the middle
  part<Plate>(card, "resultFace").setLook("rarity" + std::to_string(character.rarity));
}

}  // namespace

Task<> Character_Gacha_Director::run(const SummonOffer& offer, int count) {
  // Sets the flag and tests it in one go, so a second call during a running one leaves without
  // paying.
  if (std::exchange(running_, true)) co_return;
  // A shared_ptr calls its deleter even for a null pointer, so running_ is cleared on every way
  // out of run.
  const std::shared_ptr<void> ends(nullptr, [this](void*) { running_ = false; });
  const auto lock = oneMore_->lock();
  offer_ = &offer;
  count_ = count;
  // Only offers for gold may repeat by themselves. This has to come before the toggle is read
  // below.
  if (!offer.forGold()) autoSummon_->set(false);
  const bool automatic = autoSummon_->on();  // switched on during a result, it waits for "one more"
  while (co_await drawBatch()) {
    if (!automatic) co_return;
    // For ten cards this is 10 * 0.07 + 0.9 = 1.6 seconds after they were laid out.
    const double next = laidOutAt_ + betweenCards * count + beforeNextBatch;
    while (autoSummon_->on() && world().clock.realSeconds() < next) co_await nextStep();
    if (!autoSummon_->on()) co_return;
  }
  // Reached when a batch was not paid for or the page was gone after the payment. It brings the
  // ordinary buttons back.
  Button_StopAutoSummon();
}

Task<bool> Character_Gacha_Director::drawBatch() {
  const std::vector<Summoned> batch = co_await summon(*offer_, count_, world().random);
  // The page may have been left while the payment was awaited. The draws are then paid for, and
  // just their showing is dropped.
  if (batch.empty() || !shown()) co_return false;
  if (!effectSkip_->on()) {
    result_->hide();
    if (co_await show_->play(batch)) oneMore_->rest(untilMoreIsMeant);
  }
  // The purse is asked before layOut, so that the last batch it can pay for comes up with the
  // ordinary buttons instead of the one that stops.
  const Amount next = offer_->priceOf(count_);
  if (!purse().covers(next.kind, next.amount)) autoSummon_->set(false);
  if (shown()) layOut(batch);
  co_return true;
}

void Character_Gacha_Director::layOut(const std::vector<Summoned>& batch) {
  int64_t hearts = 0;
  for (const Summoned& drawn : batch) hearts += drawn.hearts;
  const bool single = batch.size() == 1;
  // Ten cards make two rows of five; a single one stands in the middle at double size.
  cards_->object().arrangement.columns = single ? 1 : 5;
  cards_->object().place.at = single ? Box{0.36f, 0.25f, 0.28f, 0.5f} : Box{0, 0.03f, 1, 0.94f};
  cards_->object().place.zoom = single ? 2 : 1;
  cards_->fill(batch.size(), [&](Object& card, size_t i) { showCard(card, batch[i]); });
  present(*result_, {{"heartAmount_TMP", numberText(hearts)},
                     {"resultCounter", offer_->pity},
                     {"resultCounter_TMP", drawsUntilCertain()},
                     {"resultGold", offer_->forGold()},
                     {"resultCrystals", !offer_->forGold()},
                     {"oneMoreLabel", count_ == 1 ? "もう1回" : "もう10回"}});
  part<PriceLabel>(*result_, "oneMorePrice").set(offer_->priceOf(count_));
  showButtons();
  oneMore_->object().standFor(std::to_string(++batches_));  // who sees new cards has paid for these
  // The page has to be timed and shown before update is called: update does nothing on a hidden
  // page, and with no time gone by it turns all cards face down.
  laidOutAt_ = world().clock.realSeconds();
  result_->show();
  update();
}

// The cards are dealt one by one, and nobody has to wait for them.
void Character_Gacha_Director::update() {
  if (!result_->shown()) return;
  // After 0.25 seconds, 0.25 / 0.07 is cut to 3, so the cards 0, 1 and 2 show their faces.
  const auto dealt = static_cast<size_t>((world().clock.realSeconds() - laidOutAt_) / betweenCards);
  for (size_t i = 0; i < cards_->count(); ++i) present(cards_->row(i), {{"resultFace", i < dealt}});
}

void Character_Gacha_Director::showButtons() {
  const bool automatic = autoSummon_->on();
  present(*result_, {{"resultButtons", !automatic},
                     {"skipEffectAndAutoSummonImage", !automatic && offer_->forGold()},
                     {"button_StopAutoSummon", automatic}});
}

// A run that waits between batches sees the toggle at its next step and returns. A batch already
// being drawn is still finished and laid out.
void Character_Gacha_Director::Button_StopAutoSummon() {
  autoSummon_->set(false);
  showButtons();
  oneMore_->rest(untilMoreIsMeant);
}

void Character_Gacha_Director::Button_ReturnToTopScreen() {
  effectSkip_->set(false);
  autoSummon_->set(false);
  result_->hide();
}

}  // namespace mirewell
