/*
 * Leads a journey from packing to its end as a chain of coroutines. travel() lets the player pick
 * treasures and curses, then repeats choosing, entering and visiting a space until end_ is set.
 * The steps put a question to the Traveller, wait, and apply the answer to the shared
 * ExpeditionRun, so the order of changes and waits decides what the player sees. Battles report to
 * settle(), which ends the journey on a loss, a departure or a cleared boss; exhaustion is judged
 * after a visit.
 */
#include "expedition/run/journey.h"

#include "expedition/run/draws.h"
#include "expedition/run/happenings.h"
#include "expedition/run/journey_rewards.h"
#include "records/character_data.h"
#include "records/main_mission_data.h"

namespace mirewell {
namespace {

using enum Happening::Tone;

constexpr size_t offersPerPick = 3, waresPerTrader = 6;
constexpr const char* usefulFind = "このお宝が役に立ちそうだ！";

// 1 << 30 still fits a 32-bit int, the type the generator works with.
uint64_t drawSeed(Random& random) { return static_cast<uint64_t>(random.between(0, 1 << 30)); }

// Changes the counts in memory; settle() asks for the save after the battle.
void countKill(bool boss) {
  MainMissionData& missions = saved<MainMissionData>();
  ++(boss ? missions.kill_Boss_Count_Mission : missions.kill_Monster_Count_Mission);
}

Scenery packing(std::string words) { return {"旅支度", "lane_car", std::move(words)}; }
Scenery packingFreely(int picks) { return packing("あと" + std::to_string(picks) + "つは持てるかな？"); }
Scenery packingCurses(int picks) {
  return packing(picks > 0 ? "あと" + std::to_string(picks) + "つ選ぶ必要がありそうだ"
                           : "準備万端！冒険に出かけよう！");
}

// Holds the run and the traveller by reference, so both have to outlive the journey.
class Journey {
 public:
  Journey(ExpeditionRun& run, Traveller& traveller) : run_(run), traveller_(traveller) {}

  Task<JourneyReport> travel() {
    co_await pickFreely();
    co_await pickCurses();
    while (!end_) {
      // Fetched anew each round, as crossing a border replaces the map. The chosen space is copied
      // out before anything changes.
      const std::vector<int>& next = run_.map.next();
      const int space = next.at(co_await traveller_.chooseSpace(next));
      run_.enter(space);
      co_await visit(run_.map.type(space));
      // Judged after the visit, so a space can still save the traveller: entering a rest with the
      // last point leaves 0, and what the rest gives lets the journey go on. An end already set by
      // a battle is not overwritten.
      if (!end_ && run_.actionPoints < 1) fail(JourneyEnd::Exhausted);
    }
    co_return JourneyReport{*end_, won_, run_.days};
  }

 private:
  Task<> visit(SpaceType type) {
    switch (type) {
      case SpaceType::Enemy:
        return battle(LaneKind::Enemy);
      case SpaceType::StrongEnemy:
        return battle(LaneKind::StrongEnemy);
      case SpaceType::Boss:
        return battle(LaneKind::Boss);
      case SpaceType::Trader:
        return trade();
      case SpaceType::Rest:
        return rest();
      case SpaceType::Treasure:
        return find();
      case SpaceType::Event:
        return event();
      case SpaceType::NextStage:
        return crossBorder();
    }
    return {};
  }

  // Both failures, exhaustion and a fallen car, keep a carry-over. Leaving or clearing does not
  // come through here.
  void fail(JourneyEnd how) {
    end_ = how;
    keepCarryOver(run_);
  }

  // --- treasures ---

  Task<const TreasureRow*> pick(Treasures offers) {
    // Without offers the player is not asked, and callers take the null as the end of their picks.
    if (offers.empty()) co_return nullptr;
    co_return offers.at(co_await traveller_.chooseTreasure(offers));
  }

  // An orb brings its recruit with the grant. A scroll brings none, so the player chooses among
  // the waiting characters of its rarity. At least one must be waiting, or there would be nothing
  // to choose.
  Task<> summon(const TreasureRow& treasure) {
    const CharacterRow* recruit = run_.grant(treasure).recruit;
    if (!recruit) {
      const Companions candidates = run_.recruitable(treasure.amount);
      recruit = candidates.at(co_await traveller_.chooseRecruit(candidates));
      run_.recruit(*recruit);
    }
    co_await traveller_.showResult(joining(treasure.name + "を使用した", *recruit));
  }

  // One treasure to keep, and two summons.
  Treasures startingOffers() {
    // Drawn separately so that summons cannot crowd out the one plain treasure. If either kind
    // runs short, there are fewer offers.
    Treasures plain, summons;
    for (const TreasureRow* row : run_.obtainable()) (row->summons() ? summons : plain).push_back(row);
    Treasures offers = drawDistinct(plain, 1, run_.random);
    for (const TreasureRow* row : drawDistinct(summons, offersPerPick - 1, run_.random)) offers.push_back(row);
    return offers;
  }

  Task<> pickFreely() {
    for (int left = run_.startingPicks; left > 0; --left) {
      traveller_.see(packingFreely(left));
      const TreasureRow* treasure = co_await pick(startingOffers());
      if (!treasure) co_return;
      // The count goes down as soon as the choice is made, so it is already right while the result
      // is shown.
      traveller_.see(packingFreely(left - 1));
      if (treasure->summons()) {
        co_await summon(*treasure);
      } else {
        run_.grant(*treasure);
        co_await traveller_.showResult({usefulFind, treasure->name + "を選んだ", Gain, treasure});
      }
    }
  }

  Task<> pickCurses() {
    for (int left = run_.difficulty.cursedPicks; left > 0; --left) {
      traveller_.see(packingCurses(left));
      // Up to three curses not yet held. Once none is left, the remaining picks are dropped.
      const TreasureRow* curse = co_await pick(drawDistinct(run_.obtainableCurses(), offersPerPick, run_.random));
      if (!curse) co_return;
      traveller_.see(packingCurses(left - 1));
      run_.grant(*curse);
      co_await traveller_.showResult({"あまり持っていきたくはないけど…", curse->name + "を選んだ", Loss, curse});
    }
  }

  // --- spaces ---

  Task<> find() {
    const Tale& tale = drawTale(tales().finds, run_.difficulty, run_.random);
    traveller_.see(tale.scenery);
    for (int left = tale.picks; left > 0; --left) {
      // Drawn afresh for each pick, so what was just taken, or somebody who just joined, is taken
      // into account.
      const TreasureRow* treasure = co_await pick(run_.drawWares(offersPerPick));
      if (!treasure) co_return;
      // Only scrolls go to summon() here; an orb has its recruit from the grant and is told by
      // gaining().
      if (treasure->effect == TreasureEffect::SummonScroll) {
        co_await summon(*treasure);
        continue;
      }
      Happening found = gaining(usefulFind, *treasure, run_.grant(*treasure), "を入手しました");
      // With three picks, the first result says that two more may be taken. The last one says
      // nothing of the kind, nor does one that brought a recruit.
      if (left > 1 && !found.recruit) found.line += "\nあと" + std::to_string(left - 1) + "つ選んでも良さそうだ";
      co_await traveller_.showResult(found);
    }
  }

  Task<> trade() {
    std::vector<Ware> wares;
    // Prices are fixed when the wares are laid out, so a treasure bought here that changes prices
    // does not touch the rest of this trader's wares.
    for (const TreasureRow* row : run_.drawWares(waresPerTrader)) wares.push_back({row, run_.priceOf(*row)});
    traveller_.see({"商人", "tale_trader"});
    while (const std::optional<size_t> wanted = co_await traveller_.chooseWare(wares)) {
      // A tap on a sold ware changes nothing and the question is put again.
      if (!wares.at(*wanted).sold) co_await buy(wares[*wanted]);
    }
  }

  // Works on the ware in trade()'s own list, so marking it sold is seen when the player is asked
  // again.
  Task<> buy(Ware& ware) {
    const TreasureRow& treasure = *ware.treasure;
    // Returns before anything has changed. Past this check loseCoins() can take the full price.
    if (run_.coins < ware.price) co_return co_await traveller_.refuse(JourneyLack::Coins);
    run_.loseCoins(ware.price);
    ware.sold = true;
    if (treasure.summons()) co_return co_await summon(treasure);
    const TreasureGain gain = run_.grant(treasure);
    // Ordinary treasures are bought without a result screen; summons have shown theirs already.
    if (treasure.effect != TreasureEffect::Dispel) co_return;
    const std::string story = treasure.name + "を購入した";
    // Such a ware is laid out only while a curse is held, but another bought before it may have
    // lifted the last one.
    co_await traveller_.showResult(gain.lifted.empty() ? Happening{story, "呪われたお宝を持っていなかったようだ…"}
                                                       : gaining(story, treasure, gain));
  }

  // Asks until the choice can be paid, so a tale needs a choice within the traveller's points,
  // such as one that costs nothing.
  Task<size_t> chooseAffordable(const std::vector<TaleChoice>& choices) {
    while (true) {
      const size_t side = co_await traveller_.chooseAction(choices);
      if (choices.at(side).cost <= run_.actionPoints) co_return side;
      co_await traveller_.refuse(JourneyLack::ActionPoints);
    }
  }

  Task<> rest() {
    // Given before the question, so these points can already pay for a choice.
    run_.actionPoints += run_.held().sum(TreasureEffect::RestActionPoints);
    const Tale& tale = drawTale(tales().rests, run_.difficulty, run_.random);
    traveller_.see(tale.scenery);
    const size_t side = co_await chooseAffordable(tale.choices);
    const TaleChoice& choice = tale.choices[side];
    run_.spendActionPoints(choice.cost);
    // Doing nothing shows the tale's words alone, without the line bringAbout() would add.
    co_await traveller_.showResult(choice.result == TaleResult::Nothing ? Happening{choice.story}
                                                                        : bringAbout(choice, side, run_));
  }

  Task<> event() {
    const Tale& tale = drawTale(tales().events, run_.difficulty, run_.random);
    // A copy, because the held treasures change the costs for this visit and the tale itself must
    // stay as it is.
    std::vector<TaleChoice> choices = tale.choices;
    // Cut off towards zero: at -50 percent a cost of 3 becomes 2, and at +50 percent it becomes 4.
    for (TaleChoice& choice : choices) choice.cost += choice.cost * run_.held().sum(TreasureEffect::ChoiceCost) / 100;
    traveller_.see(tale.scenery);
    const size_t side = co_await chooseAffordable(choices);
    // A sum of 20 waives the cost on rolls of 1 to 20, and a sum of 0 never does. The choice had
    // to be affordable all the same, as the roll comes after it.
    const bool waived = run_.random.between(1, 100) <= run_.held().sum(TreasureEffect::FreeChoice);
    if (!waived) run_.spendActionPoints(choices[side].cost);
    co_await traveller_.showResult(bringAbout(choices[side], side, run_));
    // The ambush is an ordinary enemy battle, with its toll and its spoils, and begins after the
    // words announcing it.
    if (choices[side].result == TaleResult::TDStart) co_await battle(LaneKind::Enemy);
  }

  Task<> crossBorder() {
    co_await traveller_.crossBorder();
    run_.openNextMap();
  }

  // --- battles ---

  LaneSetup setupOf(LaneKind kind) {
    // The battle gets a seed of its own instead of the run's generator, so the number of draws it
    // makes does not alter the rest of the journey.
    LaneSetup setup{.difficulty = &run_.difficulty,
                    .kind = kind,
                    .day = run_.days,
                    .seed = drawSeed(run_.random),
                    .carHp = run_.car.hp,
                    .carMaxHp = run_.car.maxHp,
                    .treasures = run_.held(),
                    .artifacts = laneArtifacts(),
                    .onKill = countKill};
    // The run knows table rows, so each member's saved data is looked up by number and turned into
    // battle values for this difficulty.
    for (const CharacterRow* member : run_.team()) {
      setup.party.push_back(laneValues(*saved<CharacterData>().GetCharacterData(member->number), run_.difficulty));
    }
    return setup;
  }

  Task<> battle(LaneKind kind) {
    // Spent before the gain below: with 1 point, a toll of 2 and a gain of 1, the traveller is
    // left with 1 and not 0. Reaching 0 here does not stop the battle.
    if (kind == LaneKind::Enemy) run_.spendActionPoints(run_.held().sum(TreasureEffect::EnemyToll));
    run_.actionPoints += run_.held().sum(TreasureEffect::BattleActionPoints);
    LaneOutcome outcome;
    // Settled at the moment the battle is decided, while the screen may still be busy with it. The
    // outcome is also kept for the spoils.
    co_await traveller_.fight(setupOf(kind), [&](const LaneOutcome& decided) { settle(outcome = decided); });
    // After a won battle that was not the boss's, end_ is still empty and the spoils are due.
    if (!end_) co_await shareSpoils(outcome, kind == LaneKind::StrongEnemy ? 2 : 1);
  }

  void settle(const LaneOutcome& outcome) {
    run_.car.hp = outcome.carHp;
    saveSoon();  // the kills
    if (outcome.end == LaneEnd::CarFallen) return fail(JourneyEnd::CarFallen);
    if (outcome.end == LaneEnd::Left) {
      // Set directly and not through fail(), so leaving keeps no carry-over.
      end_ = JourneyEnd::Left;
      return;
    }
    // Counted before creditClear() looks at the run, so the boss is among the victories.
    ++run_.victories;
    if (outcome.end != LaneEnd::BossFallen) return;
    end_ = JourneyEnd::Cleared;
    won_ = creditClear(run_);
  }

  // Coins and action points are added before the first pick, so they stay even if no treasure is
  // left to offer. A strong enemy with one bonus pick gives three rounds, and the count shown
  // falls from 3 to 1.
  Task<> shareSpoils(const LaneOutcome& outcome, int picks) {
    Spoils spoils{run_.drawVictoryCoins(outcome.bonusCoins), outcome.bonusActionPoints, picks + outcome.bonusPicks};
    run_.coins += spoils.coins;
    run_.actionPoints += spoils.actionPoints;
    for (; spoils.picks > 0; --spoils.picks) {
      traveller_.seeSpoils(spoils);
      const TreasureRow* treasure =
          co_await pick(drawDistinct(withoutScrolls(run_.obtainable()), offersPerPick, run_.random));
      if (!treasure) co_return;
      co_await traveller_.showResult(gaining("このお宝が良いだろう", *treasure, run_.grant(*treasure)));
    }
  }

  ExpeditionRun& run_;
  Traveller& traveller_;
  // Empty as long as the journey is under way; this is what the loop and the battles check.
  std::optional<JourneyEnd> end_;
  // Stays all false unless the boss falls.
  std::array<bool, missionsPerDifficulty> won_{};
};

}  // namespace

int ownedCharacterCount() {
  return static_cast<int>(
      std::ranges::count_if(saved<CharacterData>().CharacterDatas, &CharacterModel::is_Character_Get));
}

// One draw from the caller's generator seeds the run's own, which then goes its separate way.
ExpeditionRun beginJourney(const Difficulty& difficulty, Random& random) {
  return {difficulty, recordOf(difficulty), saved<CharacterData>(), Random(drawSeed(random))};
}

// The Journey lives in this coroutine's frame and so lasts as long as the steps that refer to it.
Task<JourneyReport> travel(ExpeditionRun& run, Traveller& traveller) {
  Journey journey(run, traveller);
  co_return co_await journey.travel();
}

}  // namespace mirewell
