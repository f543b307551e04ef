// What monsters do: those of the wave walk to the car and strike what is in their way, the guards of the side lanes
// strike where they stand, and the treasure monsters behind them wait to be caught.
#include "core/weighted_pick.h"
#include "expedition/battle/field.h"

namespace mirewell {
namespace {

using enum LaneEvent::Kind;
using Kind = LaneMonster::Kind;

constexpr float unrest = 0.3f;  // seconds by which a wave monster's strikes come sooner or later

// No fight with those who strike from afar lasts for ever: after so many strikes comes one that nobody survives.
constexpr int strikesToDeadly = 1000, strikesToDeadlyInTheAir = 500, deadlyFactor = 10'000;

// A boss stamps along: of every fifteen looks it stands for five.
constexpr Ticks looksOfStamp = 15, firstStandingLook = 4, standingLooks = 5;

constexpr std::array bonusWeights{70, 20, 10};  // coins, an action point, a pick
constexpr int fewestCoins = 5, mostCoins = 10;

struct Aim {
  LaneTarget<LaneFigure> target;
  bool inTheAir = false;
};

Aim aimOf(LaneField& field, const LaneMonster& monster) {
  const auto at = [&](float height) { return aim(field.figures, field.car, monster.body, height, monster.reach); };
  const auto low = at(groundHeight);
  if (low || (monster.kind != Kind::Flying && monster.kind != Kind::Guard)) return {low};
  return {at(airHeight), true};
}

void look(LaneField& field, LaneMonster& monster) {
  const Ticks age = field.now - monster.entered - 1;
  if (!monster.inWave() || age % ticksPerLook != 0) return;
  const Ticks stamp = age / ticksPerLook % looksOfStamp - firstStandingLook;
  const bool rests = monster.kind == Kind::Boss && stamp >= 0 && stamp < standingLooks;
  const float speed = field.now < monster.slowEnd ? monster.slowedSpeed : monster.body.speed;
  monster.body.pace = rests || aimOf(field, monster).target ? 0 : speed;
}

int64_t attackOf(const LaneArtifacts& artifacts, LaneMonster& monster, bool inTheAir) {
  const int lessPercent = monster.kind == Kind::Boss ? artifacts.Gungnir : artifacts.Gram;
  const int64_t attack = monster[Strength::Attack] * (100 - lessPercent) / 100;
  if (monster.kind == Kind::Melee || monster.kind == Kind::Boss) return attack;
  if (++monster.strikes < (inTheAir ? strikesToDeadlyInTheAir : strikesToDeadly)) return attack;
  monster.strikes = 0;
  return attack * deadlyFactor;
}

void wound(LaneField& field, const LaneMonster& monster, LaneFigure& figure, int64_t attack) {
  const Figure::Suffered suffered = figure.suffer(attack, field.now, field.random);
  field.events.push_back({suffered.barrier ? Barred : Taken, figure.body, monster.body, suffered.loss});
  if (!suffered.barrier && monster.inWave()) figure.body.stagger(laneFigures().push, field.now, field.random);
  if (figure.alive()) return;
  if (figure.rise()) return field.events.push_back({Rose, figure.body});
  field.fell(figure.body);
}

void strike(LaneField& field, LaneMonster& monster) {
  monster.nextAct = field.now + ticks(monster.interval + (monster.inWave() ? field.between(-unrest, unrest) : 0));
  const auto [target, inTheAir] = aimOf(field, monster);
  if (!target) return;
  const int64_t attack = attackOf(field.setup.artifacts, monster, inTheAir);
  if (target.who) return wound(field, monster, *target.who, attack);
  field.events.push_back({Taken, field.car.body, monster.body, field.car.take(attack)});
}

void grantBonus(LaneField& field, const LaneBody& from) {
  constexpr std::array kinds{BonusCoins, BonusActionPoint, BonusPick};
  constexpr std::array tallies{&LaneOutcome::bonusCoins, &LaneOutcome::bonusActionPoints, &LaneOutcome::bonusPicks};
  const size_t drawn = pickWeighted(bonusWeights, field.random);
  const int amount = kinds[drawn] == BonusCoins ? field.random.between(fewestCoins, mostCoins) : 1;
  field.tally.*tallies[drawn] += amount;
  field.events.push_back({kinds[drawn], from, {}, amount});
}

void waitToBeCaught(LaneField& field, LaneBody& body) {
  const auto touches = [&](const LaneFigure& figure) {
    return figure.body.lane == body.lane && figure.body.wayTo(body) <= figure.body.halfWidth;
  };
  if (!body.standing() || !std::ranges::any_of(field.figures, touches)) return;
  grantBonus(field, body);
  field.fell(body);
}

}  // namespace

// Who has fallen still strikes when it is due, until it has vanished.
void act(LaneField& field, LaneMonster& monster) {
  if (monster.kind == Kind::Treasure) return waitToBeCaught(field, monster.body);
  monster.pass(field.now - 1, field.now);
  if (!monster.alive()) field.fell(monster.body);
  look(field, monster);
  monster.body.move(field.now);
  if (field.now >= monster.nextAct) strike(field, monster);
}

}  // namespace mirewell
