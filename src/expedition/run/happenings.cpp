/*
 * Turns a tale's choice into a change of the run and the words that report it. bringAbout() picks
 * the result; small helpers change the run first and then word what really happened, or tell
 * another story when nothing could be gained or lost. They run to their end without waiting for
 * the player, which is why scrolls, whose character the player chooses, are kept out here.
 * joining() and gaining() word the news for the journey's other finds as well.
 */
#include "expedition/run/happenings.h"

#include "expedition/run/draws.h"

namespace mirewell {
namespace {

using enum Happening::Tone;
using std::to_string;

constexpr int stakes[] = {30, 50};  // of a wager on the first and on the second choice
constexpr const char* goOn = "…旅を続けよう";

// The pool is a copy, so drawing from it takes nothing from the run. Null when it is empty.
const TreasureRow* anyOf(Treasures pool, ExpeditionRun& run) {
  return pool.empty() ? nullptr : drawOut(pool, run.random);
}

// A tale's own story tells of what was gained or lost, so another is told when there was nothing of the kind.
Happening goodTreasure(const std::string& story, ExpeditionRun& run) {
  // An obtainable orb has somebody to call and a dispelling treasure has a curse to lift, so the
  // grant has something to report.
  const TreasureRow* treasure = anyOf(withoutScrolls(run.obtainable()), run);
  return treasure ? gaining(story, *treasure, run.grant(*treasure))
                  : Happening{"めぼしいものは、もう残っていなかった。", goOn};
}

Happening lostTreasure(const std::string& story, ExpeditionRun& run) {
  const TreasureRow* treasure = anyOf(run.losable(), run);
  if (!treasure) return {"荷台には、手放すほどのお宝もなかった。", "運よく何も失わずに済んだようだ"};
  // The row stays in the table after it is lost, so its name and pointer can still be used for the
  // report.
  run.lose(*treasure);
  return {story, treasure->name + "を失った", Loss, treasure};
}

Happening newCurse(const std::string& story, ExpeditionRun& run) {
  const TreasureRow* curse = anyOf(run.obtainableCurses(), run);
  if (!curse) return {"嫌な気配がしたが、これ以上は呪われようがないらしい。", goOn};
  run.grant(*curse);
  return {story, curse->name + "を入手してしまった。\n呪われているようだ…", Loss, curse};
}

Happening noCurseHeld() {
  return {"荷台をすみずみまで確かめたが、黒い染みひとつない。", "呪われたお宝をもっていなかったようだ"};
}

// One held curse drawn at random; an empty result means that none was held.
Happening oneCurseLifted(const std::string& story, ExpeditionRun& run) {
  const Treasures lifted = run.liftCurses(1);
  if (lifted.empty()) return noCurseHeld();
  return {story, lifted.front()->name + "を手放すことができたようだ", Gain, lifted.front()};
}

Happening allCursesLifted(const std::string& story, ExpeditionRun& run) {
  // Asking for as many as are held lifts every one of them.
  if (run.liftCurses(run.heldCurses().size()).empty()) return noCurseHeld();
  return {story, "呪われたお宝を全て手放すことができた！", Gain};
}

Happening lostCoins(const std::string& story, int amount, ExpeditionRun& run) {
  if (run.coins == 0) return {"払おうにも、財布はからっぽだった。", goOn};
  // Names what was really taken: a loss of 30 from a purse of 10 reads 10.
  return {story, "銀貨が" + to_string(run.loseCoins(amount)) + "枚減った", Loss};
}

// Here `min` is the chance to win in percent and `max` the multiple paid out. With 40 and 3 and a
// stake of 30, a roll of 1 to 40 adds 90 coins, and a higher one takes the 30. A purse of 12
// lowers the stake to 12, and an empty one ends the matter before the roll.
Happening wager(const TaleChoice& choice, int wantedStake, ExpeditionRun& run) {
  const int stake = std::min(wantedStake, run.coins);
  if (stake == 0) return {"なんのつもりだ？", "渡そうと財布の中を見たが、銀貨がなかった…", Loss};
  if (run.random.between(1, 100) > choice.min) {
    return lostCoins("いつまで待っても男は現れなかった", stake, run);
  }
  // The stake has not left the purse at this point, so a win adds the full multiple on top of it.
  run.coins += stake * choice.max;
  return {choice.story, "銀貨が" + to_string(stake * choice.max) + "枚増えた！", Gain};
}

Happening newMember(const std::string& story, ExpeditionRun& run) {
  const CharacterRow* recruit = run.recruitAtRandom();
  return recruit ? joining(story, *recruit) : Happening{"話は弾んだが、相手には相手の旅があるらしい。", goOn};
}

}  // namespace

Happening bringAbout(const TaleChoice& choice, size_t side, ExpeditionRun& run) {
  const std::string& story = choice.story;
  // Drawn before the result is known, so the generator moves on even for results that ignore the
  // amount. `max` itself is left out: 10 and 21 give 10 to 20. A wager's 40 and 3 give 40, which
  // goes unused.
  const int amount = drawBelow(choice.min, choice.max, run.random);
  using enum TaleResult;
  switch (choice.result) {
    case GoodTreasure:
      return goodTreasure(story, run);
    case LostTreasure:
      return lostTreasure(story, run);
    case GetCurseTreasure:
      return newCurse(story, run);
    case LostCurseTreasure:
      return oneCurseLifted(story, run);
    case LostAllCurseTreasure:
      return allCursesLifted(story, run);
    case GetSilverCoin:
      run.coins += amount;
      return {story, "銀貨が" + to_string(amount) + "枚増えた", Gain};
    case LostSilverCoin:
      return lostCoins(story, amount, run);
    case GetLotterySilverCoin:
      // There are stakes for sides 0 and 1 alone, so a tale must not put a wager in third place.
      return wager(choice, stakes[side], run);
    case HealMagicCar:
      // Shows what was healed, which is less than the amount when the car is nearly whole.
      return {story, "魔動車のHP+" + to_string(run.car.repair(amount)), Gain};
    case EnhanceMagicCar:
      // HP stays as it is; the car merely has more room for repairs.
      run.car.maxHp += amount;
      return {story, "魔動車の最大HP+" + to_string(amount), Gain};
    case DamageMagicCar:
      return {story, "魔動車のHP-" + to_string(run.car.damage(amount)), Loss};
    case DownHPMagicCar:
      return {story, "魔動車の最大HP-" + to_string(run.car.lowerMax(amount)), Loss};
    case RecoveryAP:
      run.actionPoints += amount;
      return {story, "AP+" + to_string(amount), Gain};
    case TeamMember:
      return newMember(story, run);
    case TDStart:
      // Changes nothing in the run. Whoever called has to start the battle once the words have
      // been shown.
      return {story, "いきなり襲い掛かってきた！！", Loss};
    case Nothing:
      break;
  }
  return {story, goOn};
}

Happening joining(std::string story, const CharacterRow& recruit) {
  return {std::move(story), recruit.name + "が仲間になった！", Gain, nullptr, &recruit};
}

// The plain line is replaced when somebody was called or curses were lifted. Two lifted curses A
// and B are joined as AとB.
Happening gaining(std::string story, const TreasureRow& treasure, const TreasureGain& gain, const char* kept) {
  std::string line = treasure.name + kept;
  if (gain.recruit) line = treasure.name + "を獲得した\n" + gain.recruit->name + "が仲間になった！";
  if (!gain.lifted.empty()) {
    std::string names;
    for (const TreasureRow* curse : gain.lifted) names += (names.empty() ? "" : "と") + curse->name;
    line = treasure.name + "の効果で\n" + names + "を手放すことができた";
  }
  return {std::move(story), line, Gain, &treasure, gain.recruit};
}

Treasures withoutScrolls(Treasures treasures) {
  std::erase_if(treasures, [](const TreasureRow* row) { return row->effect == TreasureEffect::SummonScroll; });
  return treasures;
}

}  // namespace mirewell
