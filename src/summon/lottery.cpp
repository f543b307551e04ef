/*
 * Draws characters by weighted chance and books what comes of it. A summon pays first, then for
 * each draw rolls a rarity, picks a character of that rarity and hands it over, or hearts if the
 * player already has it. The offers come from a master table that is checked as it is read, so the
 * drawing code can rely on usable weights and filled pools. Misses are counted in the saved record
 * and shared by all offers with pity. The chances shown to players are computed apart from the
 * draw and must follow the same rules.
 */
#include "summon/lottery.h"

#include <algorithm>
#include <numeric>
#include <ranges>

#include "core/catalogue.h"
#include "core/log_sink.h"
#include "economy/purse.h"
#include "economy/reward.h"
#include "engine/log.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/main_mission_data.h"
#include "records/others_data.h"

namespace mirewell {

void fields(Fields& f, SummonOffer& offer) {
  f("key", offer.key);
  f("title", offer.title);
  f("motto", offer.motto);
  f("look", offer.look);
  f("price", offer.price);
  f("weights", offer.weights);
  f("pity", offer.pity);
  f("featured", offer.featured);
}

namespace {

constexpr int best = 5;
// Also the index of the first character added later, as rows count from 0.
constexpr size_t charactersOfFirstGame = 26;  // they lead the table
// After so many misses each further one adds a percent, until the best rarity is certain.
constexpr int missesWithoutPity = 29, missesUntilCertain = 49;

struct Lottery {
  std::vector<SummonOffer> offers;
  std::vector<std::string> neverDrawn;
  // Given for a character drawn again; rarity 1 stands at index 0.
  std::array<int, best> hearts{};
};
void fields(Fields& f, Lottery& lottery) {
  f("offers", lottery.offers);
  f("neverDrawn", lottery.neverDrawn);
  f("hearts", lottery.hearts);
}

// Takes the table as an argument because the checks in `lottery` need pools before `lottery` can
// return. The pool keeps the order of the character table, which `introducedBy` relies on.
std::vector<const CharacterRow*> poolOf(const Lottery& lottery, int rarity) {
  std::vector<const CharacterRow*> pool;
  for (const CharacterRow& character : characterTable()) {
    if (character.rarity == rarity && std::ranges::count(lottery.neverDrawn, character.name) == 0) {
      pool.push_back(&character);
    }
  }
  return pool;
}

int weightOf(const SummonOffer& offer, int rarity) { return offer.weights[static_cast<size_t>(rarity - 1)]; }
int wholeWeight(const SummonOffer& offer) { return std::reduce(offer.weights.begin(), offer.weights.end()); }

const Lottery& lottery() {
  return masterTable([] {
    constexpr const char* file = "summon/offers.json";
    auto read = readMaster<Lottery>(file);
    const auto needCharacters = [](const std::vector<std::string>& names, const std::string& row) {
      for (const std::string& name : names) needKnown(characterRow(name), file, row, name, "the characters");
    };
    needUnique(read.offers, &SummonOffer::key, file);
    needCharacters(read.neverDrawn, "neverDrawn");
    for (const SummonOffer& offer : read.offers) {
      needCharacters(offer.featured, offer.key);
      for (const std::string& name : offer.featured) {
        needThat(std::ranges::count(read.neverDrawn, name) == 0, file, offer.key, name + " is never drawn");
      }
      const int whole = wholeWeight(offer);
      needThat(whole > 0, file, offer.key, "\"weights\" is missing");
      // Pity adds whole points to the best rarity's share of the roll, and these are percents only
      // if the weights sum to 100.
      needThat(!offer.pity || whole == 100, file, offer.key, "with \"pity\" the \"weights\" must add up to 100");
      // A rarity that can be rolled needs at least one character, or `pick` would choose from an
      // empty pool.
      for (int rarity = 1; rarity <= best; ++rarity) {
        needThat(weightOf(offer, rarity) == 0 || !poolOf(read, rarity).empty(), file, offer.key,
                 "nobody can be drawn of rarity " + std::to_string(rarity));
      }
    }
    return read;
  });
}

// If several featured characters share a rarity, the first in the character table is taken.
const CharacterRow* featuredOf(const SummonOffer& offer, int rarity) {
  for (const CharacterRow* character : summonPool(rarity)) {
    if (std::ranges::count(offer.featured, character->name) > 0) return character;
  }
  return nullptr;
}

// Half the draws go to the featured character, the rest evenly to the whole pool, which still
// contains it. In a pool of 10 it comes with 0.5 + 0.5 * 0.1 = 55 percent and each other with 5.
// summonChance states the same and has to change along.
const CharacterRow& pick(const SummonOffer& offer, int rarity, Random& random) {
  const CharacterRow* featured = featuredOf(offer, rarity);
  if (featured && random.between(0, 1) == 0) return *featured;
  const auto pool = summonPool(rarity);
  return *pool[static_cast<size_t>(random.between(1, static_cast<int>(pool.size())) - 1)];
}

Summoned receive(const CharacterRow& character) {
  if (welcome(*saved<CharacterData>().GetCharacterData(character.number))) return {&character, true};
  const int hearts = lottery().hearts[static_cast<size_t>(character.rarity - 1)];
  purse().earn(Currency::Heart, hearts);
  return {&character, false, hearts};
}

Summoned drawOne(const SummonOffer& offer, Random& random) {
  // A reference into the saved record, so the new count is kept by the saveSoon at the end of
  // `summon`.
  int& misses = saved<OthersData>().r5LimitCount;
  const int rarity = rarityOfRoll(offer, misses, random.between(1, wholeWeight(offer)));
  // Offers without pity leave the count alone, even when they bring the best rarity.
  if (offer.pity) misses = rarity == best ? 0 : misses + 1;
  return receive(pick(offer, rarity, random));
}

void logBatch(const SummonOffer& offer, const std::vector<Summoned>& batch) {
  const std::string who = "[ACTION][Summon] " + logIdentity().userId + "さんが" + offer.title;
  for (const Summoned& drawn : batch) {
    if (drawn.character->rarity == best) logError(who + "で" + drawn.character->name + "を入手しました！");
  }
  // Read after the payment, as the message speaks of what is left.
  const int64_t free = saved<CurrencyExpData>().free_RainbowCrystal,
                paid = saved<CurrencyExpData>().paid_RainbowCrystal;
  logError(who + fill("を{0}回引きました。消費後の虹結晶の所持数は無償:{1}個、有償:{2}個の合計{3}個です。",
                      {std::to_string(batch.size()), std::to_string(free), std::to_string(paid),
                       std::to_string(free + paid)}));
}

}  // namespace

const std::vector<SummonOffer>& summonOffers() { return lottery().offers; }

const SummonOffer& summonOffer(const std::string& key) {
  const SummonOffer* offer = lookUp(summonOffers(), &SummonOffer::key, key);
  if (!offer) throw std::invalid_argument("no lottery is called " + key);
  return *offer;
}

// `offer` and `random` are held by reference while the payment is awaited, so both must outlive
// the task.
Task<std::vector<Summoned>> summon(const SummonOffer& offer, int count, Random& random) {
  std::vector<Summoned> batch;
  // The name is made of key and count: "XOnce" for one draw from X, "X10Time" for ten.
  const Bill bill{{offer.priceOf(count)}, offer.key + (count == 1 ? "Once" : std::to_string(count) + "Time")};
  // An empty batch tells the caller that nothing was paid; nothing has been drawn or counted then.
  if (co_await purse().spend(bill) != Paid) co_return batch;
  for (int i = 0; i < count; ++i) batch.push_back(drawOne(offer, random));
  if (offer.forGold()) {
    saved<MainMissionData>().gold_Gacha_Count_Mission += count;
  } else {
    logBatch(offer, batch);
  }
  saveSoon();
  co_return batch;
}

// The rolls run from the best rarity down, so what pity adds is taken from rarity 4 first.
int rarityOfRoll(const SummonOffer& offer, int misses, int roll) {
  if (offer.pity && misses >= missesUntilCertain) return best;
  // With a weight of 3, 35 misses let rolls up to 3 + 35 - 29 = 9 win. Below 29 misses the limit
  // lies under the plain weight, which the loop below still grants in full.
  if (offer.pity && roll <= weightOf(offer, best) + misses - missesWithoutPity) return best;
  // Each rarity takes its weight off the roll until nothing is left. With weights of 3 for rarity
  // 5 and 7 for rarity 4, a roll of 3 stays at 5, while 9 leaves 6 and then -1, which stops at 4.
  // A weight of 0 is passed over.
  int rarity = best;
  while (rarity > 1 && (roll -= weightOf(offer, rarity)) > 0) --rarity;
  return rarity;
}

// Counts the certain draw itself: 50 with no misses, 38 after 12, 1 after 49. A higher count still
// gives 1.
int drawsUntilCertain() { return std::max(1, missesUntilCertain + 1 - saved<OthersData>().r5LimitCount); }

std::vector<const CharacterRow*> summonPool(int rarity) { return poolOf(lottery(), rarity); }

// Behind the featured ones stand those whom later versions of the game brought, the latest first.
std::vector<const CharacterRow*> introducedBy(const SummonOffer& offer) {
  // Starts from the best rarity this offer can roll. The check that the weights sum to more than 0
  // lets the loop find one.
  int rarity = best;
  while (weightOf(offer, rarity) == 0) --rarity;
  auto all = summonPool(rarity);
  // Compares addresses, which works because the pool points into one table in its order. It also
  // finds the border when that very row is not in the pool.
  const auto later = std::ranges::lower_bound(all, &characterTable()[charactersOfFirstGame]);
  std::reverse(later, all.end());
  // With A and B from the first game and X and Y later, the reversal gives A B Y X and this gives
  // Y X A B.
  std::rotate(all.begin(), later, all.end());
  // Each is put at the front, so going backwards keeps the offer's own order. Erasing first avoids
  // doubles, and a featured character of another rarity joins the list as well.
  for (const std::string& name : offer.featured | std::views::reverse) {
    std::erase(all, characterRow(name));
    all.insert(all.begin(), characterRow(name));
  }
  return all;
}

// The plain share of the weights, without what pity adds.
double summonChance(const SummonOffer& offer, int rarity) {
  return static_cast<double>(weightOf(offer, rarity)) / wholeWeight(offer);
}

double summonChance(const SummonOffer& offer, const CharacterRow& character) {
  const auto pool = summonPool(character.rarity);
  if (std::ranges::count(pool, &character) == 0) return 0;
  const double even = 1.0 / static_cast<double>(pool.size());
  const CharacterRow* featured = featuredOf(offer, character.rarity);
  // The comparison counts as 1 for the featured character and 0 for others: in a pool of 10, (0.1
  // + 1) / 2 = 0.55 against 0.05, as in `pick`.
  return summonChance(offer, character.rarity) * (featured ? (even + (featured == &character)) / 2 : even);
}

}  // namespace mirewell
