/*
 * Shows one offer at a time and leads to its draws. offer_ says which one; turn moves it and fills
 * the page again, and the list, the details and the window of rates read the offer through it.
 * confirm asks the player and hands the offer over to draws, which pays and shows the result.
 */
#include "summon/summon_screen.h"

#include <algorithm>

#include "characters/growth_grades.h"
#include "core/number_text.h"
#include "engine/log.h"
#include "frame/balance_label.h"
#include "frame/character_profile.h"
#include "frame/question.h"

namespace mirewell {
namespace {

// Takes a share of 1: 0.25 becomes 25 before it is written.
std::string percentText(double share) { return shortestText(share * 100, 3) + "%"; }

bool isFeatured(const SummonOffer& offer, const CharacterRow& character) {
  return std::ranges::count(offer.featured, character.name) > 0;
}

void showRates(Object& row, const SummonOffer& offer, int rarity) {
  auto pool = summonPool(rarity);
  // Brings the featured ones to the front and leaves the order within both groups as summonPool
  // gave it.
  std::ranges::stable_partition(pool, [&](const CharacterRow* character) { return isFeatured(offer, *character); });
  present(row, {{"ratioStars", starsText(rarity)}, {"ratioOfRarity", percentText(summonChance(offer, rarity))}});
  part<Rows>(row, "ratioCharacters").fill(pool.size(), [&](Object& cell, size_t i) {
    present(cell, {{"ratioFace", picture("face", *pool[i])},
                   {"ratioName", pool[i]->name},
                   {"ratioOfCharacter", percentText(summonChance(offer, *pool[i]))}});
    cell.get<Plate>()->setLook(isFeatured(offer, *pool[i]) ? "rarity5" : "card");
  });
}

}  // namespace

void TopScreenDirector::turn(size_t forward) {
  // The remainder wraps past the last offer. A step of 0 keeps the offer and just fills the page
  // again, as onEnable needs.
  offer_ = (offer_ + forward) % summonOffers().size();
  present(object(),
          {{"summonTitle", offer().title}, {"summonMotto", offer().motto}, {"r5Counter_Image", offer().pity}});
  part<Plate>(object(), "summonBanner").setLook(offer().look);
  part<PriceLabel>(object(), "summonPriceOnce").set(offer().priceOf(1));
  part<PriceLabel>(object(), "summonPrice10Time").set(offer().priceOf(10));
  list_->object().get<Scroll>()->toTop();
  // The list now holds other characters, so an earlier choice means nothing and the first one is
  // chosen.
  showDetails(0);
  update();
}

// Asked for anew at each update, so the counter follows the draws without a turn of the page.
void TopScreenDirector::update() { present(object(), {{"r5Counter_TMP", drawsUntilCertain()}}); }

// place is an index into introducedBy for the present offer, the same order in which the rows are
// filled, so the number of a tapped row can be passed on as it is. The whole list is filled again
// to move the mark of the chosen one.
void TopScreenDirector::showDetails(size_t place) {
  const auto introduced = introducedBy(offer());
  list_->fill(introduced.size(), [&](Object& row, size_t i) {
    const CharacterRow& listed = *introduced[i];
    row.standFor(listed.name);
    present(row, {{"listedFace", picture("face", listed)},
                  {"listedPickUp", isFeatured(offer(), listed)},
                  {"listedChosen", i == place}});
    row.get<Plate>()->setLook("rarity" + std::to_string(listed.rarity));
  });
  const CharacterRow& character = *introduced[place];
  // Introduced with skills at their highest level, whatever the player's own character has
  // reached.
  introduce(object(), character, highestSkillLevel, highestSkillLevel);
  features->Get_CharaName(character.name);
  grades_->fill(statCount, [&](Object& row, size_t i) {
    const auto kind = static_cast<StatKind>(i);
    present(row, {{"statName", statName(character, kind)}, {"statGrade", growthGrade(character, kind)}});
  });
  part<Animator>(object(), "summonFigure").restart("turnPage");
}

void TopScreenDirector::OpenOfferRatioWindow() {
  std::vector<int> rarities;
  for (int rarity = 5; rarity >= 1; --rarity) {
    // Rarities the offer cannot bring get no row. If just 3 to 5 have a chance, the rows are 5, 4
    // and 3.
    if (summonChance(offer(), rarity) > 0) rarities.push_back(rarity);
  }
  rates_->fill(rarities.size(), [&](Object& row, size_t i) { showRates(row, offer(), rarities[i]); });
  rates_->object().get<Scroll>()->toTop();
  present(object(), {{"offerRatioTitle", offer().title + "の提供割合"},
                     {"offerRatioPity", offer().pity},
                     {"offerRatioWindow", true}});
}

Task<> TopScreenDirector::confirm(int count) {
  // Held across the question, so that the offer drawn from is the one whose price was shown, even
  // if offer_ has moved on meanwhile.
  const SummonOffer& chosen = offer();
  const Question question{
      .title = chosen.title,
      .picture = "summon_door",
      .text = fill("{0}を使って、{1}回召喚しますか？", {nameOf(chosen.price.kind), std::to_string(count)}),
      .price = {chosen.priceOf(count)},
      .yes = "召喚する"};
  // Nothing is paid before the answer is yes; the payment itself happens within run.
  if (co_await ask(question)) co_await draws->run(chosen, count);
}

}  // namespace mirewell
