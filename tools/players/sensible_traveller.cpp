/*
 * Plays a whole expedition by rules of thumb. travel asks the traveller at each decision, and each
 * answer is the index of the option with the greatest worth, as the worthOf methods weigh it
 * against the present state of the run. Battles are played out at once by the simple lane player.
 * The seconds they took go into the estimate of how long a person would need.
 */
#include "players/sensible_traveller.h"

#include "characters/growth.h"
#include "players/auto_player.h"

namespace mirewell {
namespace {

// Everything is weighed in one unit, of which an ordinary treasure is worth about 3.
constexpr float treasureWorth = 3, coinWorth = 0.04f;
constexpr size_t fullTeam = 12;
constexpr int boldDays = 12;  // while the monsters are young, a battle is a cheap treasure

// The index of the greatest worth, the first one on a tie. An empty list gives 0, which is no
// valid index, so a caller that may have one must check. A worth may also be a tuple, compared
// part by part.
template <class List, class Worth>
size_t best(const List& list, Worth worth) {
  return static_cast<size_t>(std::ranges::max_element(list, {}, worth) - list.begin());
}

// Keeps a reference to the run, so every weighing sees its current points, coins, car and team.
class SensibleTraveller : public Traveller {
 public:
  explicit SensibleTraveller(const ExpeditionRun& run) : run_(run) {}

  // Looks two steps ahead and counts the second by half: a step worth 4 whose best successor is
  // worth 6 comes to 7. A space with no successor gets nothing added.
  Task<size_t> chooseSpace(const std::vector<int>& next) override {
    co_return best(next, [&](int space) {
      const std::vector<int>& then = JourneyMap::after(space);
      const auto step = [&](int to) { return worthOfStep(space, to); };
      return worthOfStep(run_.map.position(), space) + (then.empty() ? 0 : step(then[best(then, step)]) / 2);
    });
  }

  Task<size_t> chooseTreasure(const Treasures& offers) override {
    co_return best(offers, [&](const TreasureRow* row) { return worthOf(*row); });
  }

  // Whom it has trained most.
  Task<size_t> chooseRecruit(const Companions& candidates) override {
    co_return best(candidates, [](const CharacterRow* row) {
      return totalLevel(*saved<CharacterData>().GetCharacterData(row->number));
    });
  }

  Task<size_t> chooseAction(const std::vector<TaleChoice>& choices) override {
    co_return best(choices, [&](const TaleChoice& choice) {
      const int gained = choice.result == TaleResult::RecoveryAP ? choice.min : 0;
      const bool goesOn = run_.actionPoints - choice.cost + gained > 0;
      // Compared in this order: it can be paid, it leaves points to go on, and only then what it
      // is worth less its cost. With 2 points, a choice that costs 2 and restores 1 still goes on.
      return std::tuple(choice.cost <= run_.actionPoints, goesOn, worthOf(choice) - pointWorth() * real(choice.cost));
    });
  }

  Task<std::optional<size_t>> chooseWare(const std::vector<Ware>& wares) override {
    const auto bargain = [&](const Ware& ware) {
      const bool open = !ware.sold && ware.price <= run_.coins;
      // Worth for each coin, so that a cheap ware can beat a better but dear one. What is sold or
      // too dear counts 0.
      return open ? worthOf(*ware.treasure) / real(ware.price) : 0;
    };
    const size_t wanted = best(wares, bargain);
    // Emptiness must be tested before the index is used. A ware for 100 coins has to be worth at
    // least 2, or the coins are kept.
    if (wares.empty() || bargain(wares[wanted]) < coinWorth / 2) co_return std::nullopt;
    co_return wanted;
  }

  Task<> fight(LaneSetup setup, std::function<void(const LaneOutcome&)> decided) override {
    const LaneOutcome outcome = playOut(setup);
    // Added up over all battles for secondsOf.
    battleSeconds_ += outcome.seconds;
    decided(outcome);
    co_return;
  }

  // A tenth of the battles' time, and 12 seconds for each day and for two more: 600 seconds of
  // battle in 20 days make 60 + 264 = 324.
  float secondsOf(const JourneyReport& report) const { return battleSeconds_ / 10 + 12 * real(report.days + 2); }

 private:
  static float real(int number) { return static_cast<float>(number); }
  // The fewer points are left, the dearer each is: 4 below three points, 2 from three to six, 0.7
  // from seven on.
  float pointWorth() const { return run_.actionPoints < 3 ? 4 : run_.actionPoints < 7 ? 2 : 0.7f; }
  // Only missing HP count. At 800 of 1000, a repair of 500 mends 200 and is worth 1.6.
  float repairWorth(int hp) const {
    return 8 * real(std::min(hp, run_.car.maxHp - run_.car.hp)) / real(run_.car.maxHp);
  }
  // A recruit of rarity 3 is worth 7 while the team has room, and 1 once it is full.
  float recruitWorth(int rarity) const { return run_.team().size() < fullTeam ? 4 + real(rarity) : real(rarity) - 2; }

  // A straight road saves a day.
  float worthOfStep(int from, int to) const {
    return worthOf(run_.map.type(to)) + pointWorth() * real(JourneyMap::rowOf(to) - JourneyMap::rowOf(from)) / 2;
  }

  float worthOf(SpaceType type) const {
    switch (type) {
      case SpaceType::Rest:
        return 3 * pointWorth();
      case SpaceType::Treasure:
        return treasureWorth * 1.5f;
      case SpaceType::Event:
        return 1 + pointWorth();
      case SpaceType::Trader:
        // Coins beyond 200 add nothing, so a trader is worth 8 at most.
        return real(std::min(run_.coins, 200)) * coinWorth;
      case SpaceType::Enemy:
        return run_.days < boldDays ? 4 : -4;
      case SpaceType::StrongEnemy:
        return run_.days < boldDays ? 5 : -6;
      default:
        return 0;
    }
  }

  float worthOf(const TreasureRow& row) const {
    using enum TreasureEffect;
    const float amount = real(row.amount);
    switch (row.effect) {
      case SummonScroll:
      case SummonOrb:
        return recruitWorth(row.amount);
      case ActionPoints:
        return amount * pointWorth();
      case RestActionPoints:
      case BattleActionPoints:
        return 6 + amount;
      case Coins:
        return amount * coinWorth;
      case CarRepair:
        return repairWorth(run_.car.percentOfMax(row.amount));
      case Dispel:
        return run_.heldCurses().empty() ? 0 : 2 + amount;
      case Haste:
      case StartingCost:
        return amount / 4;
      case CostHaste:
        return amount / 3;
      case MonsterHp:
      case BossHp:
        // The sign is turned, so an amount below zero, which lowers the monsters' HP, is a gain.
        return -amount / 3;
      case HealerCard:
      case DearCard:
      case CheapCards:
      case CarArmour:
        return 1;
      case MaxCost:
        return amount / 20;
      case MaxHp:
      case Attack:
      case Defence:
      case CriticalRatio: {
        const auto helped =
            std::ranges::count_if(run_.team(), [&](const CharacterRow* one) { return row.worksOn(*one); });
        // Scaled by the share of the team that it works on. An amount of 30 that helps 3 of 7
        // gives 10 * 4 / 8 = 5. The added ones keep an empty team from dividing by zero.
        return amount / 3 * static_cast<float>(helped + 1) / static_cast<float>(run_.team().size() + 1);
      }
      default:
        return row.cursed ? -treasureWorth : treasureWorth;
    }
  }

  float worthOf(const TaleChoice& choice) const {
    using enum TaleResult;
    switch (choice.result) {
      case RecoveryAP:
        return real(choice.min) * pointWorth();
      case GoodTreasure:
        return treasureWorth;
      case TeamMember:
        return recruitWorth(3);
      case GetSilverCoin:
        return real(choice.min) * coinWorth;
      case HealMagicCar:
        return repairWorth(choice.min);
      case EnhanceMagicCar:
      case GetLotterySilverCoin:
        return 1;
      case LostCurseTreasure:
      case LostAllCurseTreasure:
        return run_.heldCurses().empty() ? 0 : 2 * treasureWorth;
      case Nothing:
        return 0;
      default:
        // Results not named above count as a loss.
        return -treasureWorth;
    }
  }

  const ExpeditionRun& run_;
  float battleSeconds_ = 0;  // of game time
};

}  // namespace

PlayedJourney playJourney(const Difficulty& difficulty, Random& random) {
  // The run must be made before the traveller, who refers to it until the end.
  ExpeditionRun run = beginJourney(difficulty, random);
  SensibleTraveller traveller(run);
  const JourneyReport report = travel(run, traveller).take();  // it never waits
  return {report, traveller.secondsOf(report)};
}

}  // namespace mirewell
