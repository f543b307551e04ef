/*
 * Applies the rules of a journey to its state: the car, the purse, the team and the treasures.
 * Treasures and characters are handled as pointers to table rows and compared by address. The
 * lists of what can be gained are worked out afresh from the table, the held treasures and the
 * waiting characters, so a change to one of these shows in the next draw. grant() and lose() are
 * the way in and out of the held treasures and keep the car in step with them. Draws share the
 * run's one random generator, so their order shapes what follows.
 */
#include "expedition/run/expedition_run.h"

#include <utility>

#include "expedition/run/draws.h"
#include "records/character_data.h"
#include "records/expedition_data.h"

namespace mirewell {
namespace {

// Collects pointers to the rows that pass, in table order. They point into the table itself, which
// must stay in place as long as the journey.
template <class Test>
Treasures treasuresThat(Test test) {
  Treasures found;
  for (const TreasureRow& row : treasureTable()) {
    if (test(row)) found.push_back(&row);
  }
  return found;
}

// Whole numbers, cut off towards zero: 15 raised by 10 percent is 16, and by -10 percent 14.
int raised(int amount, int percent) { return amount + amount * percent / 100; }

}  // namespace

// Stops at the maximum: at 90 of 100, a repair of 30 heals and returns 10.
int MagicCar::repair(int amount) {
  const int healed = std::min(amount, maxHp - hp);
  hp += healed;
  return healed;
}

// Leaves at least 1 HP: at 5 HP, a damage of 10 takes and returns 4. Expects a car with 1 HP or
// more.
int MagicCar::damage(int amount) {
  const int lost = std::min(amount, hp - 1);
  hp -= lost;
  return lost;
}

// Returns what the maximum lost, not what HP lost. At 80 of 100, lowering by 30 gives 70 of 70 and
// returns 30.
int MagicCar::lowerMax(int amount) {
  const int lost = std::min(amount, maxHp - 1);
  maxHp -= lost;
  hp = std::min(hp, maxHp);
  return lost;
}

// `random` must be declared before `map` in the class, as members are initialized in that order
// and the first map is built with it. The difficulty is kept by reference and has to outlive the
// run. What an earlier journey carried over is added to the difficulty's own start values.
ExpeditionRun::ExpeditionRun(const Difficulty& chosen, const ExpeditionModel& carried, const CharacterData& characters,
                             Random chance)
    : difficulty(chosen),
      random(chance),
      map(chosen, 1, random),
      car{chosen.carHp, chosen.carHp},
      actionPoints(chosen.actionPoints + carried.additionalAP),
      coins(chosen.coins + carried.carryoverSilverCoin),
      startingPicks(chosen.freePicks + carried.additionalTreasureAmount) {
  // Characters not yet owned take no part: the heroine starts in the team, and other owned ones
  // wait to be recruited.
  for (const CharacterModel& character : characters.CharacterDatas) {
    if (character.is_Character_Get) (character.characterName == heroine ? team_ : waiting_).push_back(&character.row());
  }
}

// --- the way ---------------------------------------------------------------------------------------------------------

void ExpeditionRun::enter(int space) {
  map.moveTo(space);
  visited_.push_back(map.type(space));
  ++days;
  // Crossing to the next map costs a day but no action point, so a last point is still there on
  // the other side.
  if (map.type(space) != SpaceType::NextStage) spendActionPoints(1);
}

// The visited spaces are kept, so visits() counts over the whole journey and not just this map.
void ExpeditionRun::openNextMap() { map = JourneyMap(difficulty, map.number() + 1, random); }

int ExpeditionRun::visits(SpaceType type) const { return static_cast<int>(std::ranges::count(visited_, type)); }

// Stops at 0, so a cost above what is left takes the rest. Whoever must refuse such a cost checks
// beforehand.
void ExpeditionRun::spendActionPoints(int amount) { actionPoints = std::max(0, actionPoints - amount); }

int ExpeditionRun::loseCoins(int amount) {
  const int lost = std::min(amount, coins);
  coins -= lost;
  return lost;
}

// --- the team --------------------------------------------------------------------------------------------------------

Companions ExpeditionRun::recruitable(int rarity) const {
  Companions found = waiting_;
  if (rarity > 0) std::erase_if(found, [&](const CharacterRow* row) { return row->rarity != rarity; });
  return found;
}

// Somebody who is not waiting is not added, which keeps a character from joining twice.
void ExpeditionRun::recruit(const CharacterRow& character) {
  if (std::erase(waiting_, &character) > 0) team_.push_back(&character);
}

// The pool is a copy of waiting characters, so recruit() is sure to find the drawn one and put
// them last in the team, where the return value is read.
const CharacterRow* ExpeditionRun::recruitAtRandom(int rarity) {
  Companions pool = recruitable(rarity);
  if (pool.empty()) return nullptr;
  recruit(*drawOut(pool, random));
  return team_.back();
}

// --- treasures -------------------------------------------------------------------------------------------------------

bool ExpeditionRun::holds(const TreasureRow& treasure) const { return std::ranges::count(held_.rows, &treasure) > 0; }

Treasures ExpeditionRun::heldCurses() const {
  Treasures curses = held_.rows;
  std::erase_if(curses, [](const TreasureRow* row) { return !row->cursed; });
  return curses;
}

// Treasures that worked at once are left out because taking them away would not undo what they
// did.
Treasures ExpeditionRun::losable() const {
  Treasures loose = held_.rows;
  std::erase_if(loose, [](const TreasureRow* row) { return row->cursed || row->worksAtOnce(); });
  return loose;
}

// For a summon, `amount` is the rarity it calls, with 0 for any rarity.
bool ExpeditionRun::unanswered(const TreasureRow& treasure) const {
  return treasure.summons() && recruitable(treasure.amount).empty();
}

// What lifts curses is judged by the held curses alone and can turn up again and again, since
// grant() does not put it among the held treasures. Others must be uncursed, not held, answerable
// and not withdrawn.
Treasures ExpeditionRun::obtainable() const {
  const bool cursed = !heldCurses().empty();
  return treasuresThat([&](const TreasureRow& row) {
    if (row.effect == TreasureEffect::Dispel) return cursed;
    return !row.cursed && !holds(row) && !unanswered(row) && std::ranges::count(withdrawn_, &row) == 0;
  });
}

// Empty on a difficulty without cursed picks, so tales cannot bring a curse there either.
Treasures ExpeditionRun::obtainableCurses() const {
  return treasuresThat([&](const TreasureRow& row) { return difficulty.cursedPicks > 0 && row.cursed && !holds(row); });
}

// Before a further ware is drawn, the last one's rival is withdrawn, so the fresh pool no longer
// has it. Returns fewer than `count` when the pool runs dry.
Treasures ExpeditionRun::drawWares(size_t count) {
  Treasures wares;
  while (wares.size() < count) {
    if (!wares.empty()) withdrawRival(*wares.back());
    Treasures pool = obtainable();
    for (const TreasureRow* drawn : wares) std::erase(pool, drawn);
    if (pool.empty()) break;
    wares.push_back(drawOut(pool, random));
  }
  return wares;
}

// An orb and a scroll never lie side by side for the last character of a rarity.
void ExpeditionRun::withdrawRival(const TreasureRow& summon) {
  // With two or more characters of that rarity waiting, both summons can be answered and nothing
  // is withdrawn. A withdrawn row stays so for the rest of the journey.
  if (!summon.summons() || recruitable(summon.amount).size() != 1) return;
  for (const TreasureRow& row : treasureTable()) {
    if (row.summons() && row.amount == summon.amount && &row != &summon) withdrawn_.push_back(&row);
  }
}

// Orbs, scrolls and what lifts curses are used up and return before anything is held. A treasure
// already held has no second effect. Others work at once if they can, then go to the front of the
// held ones.
TreasureGain ExpeditionRun::grant(const TreasureRow& treasure) {
  if (treasure.effect == TreasureEffect::SummonOrb) return {.recruit = recruitAtRandom(treasure.amount)};
  if (treasure.effect == TreasureEffect::Dispel) return {.lifted = liftCurses(static_cast<size_t>(treasure.amount))};
  if (treasure.effect == TreasureEffect::SummonScroll || holds(treasure)) return {};
  workAtOnce(treasure);
  held_.rows.insert(held_.rows.begin(), &treasure);
  return {};
}

void ExpeditionRun::workAtOnce(const TreasureRow& treasure) {
  using enum TreasureEffect;
  // Raises the maximum and leaves HP alone: at 150 of 200, 10 percent gives 150 of 220.
  if (treasure.effect == CarArmour) car.maxHp += car.percentOfMax(treasure.amount);
  // Remembers what was really taken, so that lose() gives back exactly that. A maximum of 200
  // cursed by 20 percent falls to 160 and later returns to 200, whatever the percentage would then
  // come to.
  if (treasure.effect == CarCurse) cursedMaxHp_ = car.lowerMax(car.percentOfMax(treasure.amount));
  if (treasure.effect == CarRepair) car.repair(car.percentOfMax(treasure.amount));
  if (treasure.effect == ActionPoints) actionPoints += treasure.amount;
  if (treasure.effect == Coins) coins += treasure.amount;
}

void ExpeditionRun::lose(const TreasureRow& treasure) {
  std::erase(held_.rows, &treasure);
  // Gives back the maximum but not the HP, and sets the remembered amount to 0 so it cannot be
  // returned twice.
  if (treasure.effect == TreasureEffect::CarCurse) car.maxHp += std::exchange(cursedMaxHp_, 0);
}

// Draws from a copy, so lose() can change the held treasures meanwhile. A count above the number
// of curses lifts them all.
Treasures ExpeditionRun::liftCurses(size_t count) {
  const Treasures lifted = drawDistinct(heldCurses(), count, random);
  for (const TreasureRow* curse : lifted) lose(*curse);
  return lifted;
}

// Against someone who knows how to bargain, a curse does no more than spoil the discount.
int ExpeditionRun::priceOf(const TreasureRow& treasure) const {
  const bool bargains = std::ranges::any_of(
      held_.rows, [](const TreasureRow* row) { return row->effect == TreasureEffect::Prices && row->amount < 0; });
  // With a discount of -20 and a curse of +30 the sum is 10, which is cut to 0: the plain price.
  // With the curse alone, a price of 100 becomes 130, and a price rise of 10 percent on top makes
  // 143.
  const int change = held_.sum(TreasureEffect::Prices);
  return raised(raised(treasure.price, bargains ? std::min(change, 0) : change), difficulty.priceRise);
}

// The upper bound itself is not drawn, unless it equals the lower. The bonus counts towards the
// base of the percentages. Each treasure adds its share of that base, cut off separately: two of
// 10 percent on 55 add 5 each and make 65.
int ExpeditionRun::drawVictoryCoins(int bonus) {
  const int plain = drawBelow(difficulty.minSilverCoin, difficulty.maxSilverCoin, random) + bonus;
  int total = plain;
  for (const TreasureRow* row : held_.rows) {
    if (row->effect == TreasureEffect::VictoryCoins) total += plain * row->amount / 100;
  }
  return total;
}

}  // namespace mirewell
