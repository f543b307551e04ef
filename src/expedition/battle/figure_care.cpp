// What figures do for each other: heals and boosts, for those around them in their lane.
#include <algorithm>
#include <cmath>

#include "expedition/battle/field.h"

namespace mirewell {
namespace {

using Company = std::vector<LaneFigure*>;

constexpr float boostsReach = 2;
constexpr size_t crowd = 6;  // from so many others on, an extra heal reaches only as many as its skill says

// Reach is measured to the near edge of the other, ahead or behind: with a half width of 0.3 and a
// reach of 2, one whose middle is 2.3 away is still near. Nobody is near to itself, and the fallen
// are near to nobody.
bool near(const LaneBody& one, const LaneBody& other, float reach) {
  return one.id != other.id && one.lane == other.lane && other.standing() &&
         std::abs(other.x - one.x) - other.halfWidth <= reach;
}

// The pointers lead into field.figures, so they hold only until another figure enters.
Company othersNear(LaneField& field, const LaneFigure& figure, float reach) {
  Company others;
  for (LaneFigure& other : field.figures) {
    if (near(figure.body, other.body, reach)) others.push_back(&other);
  }
  return others;
}

// The others in reach and the healer, those first who have the smallest share of their HP. Nobody, when she is alone.
Company inNeed(LaneField& field, LaneFigure& healer) {
  Company all = othersNear(field, healer, healer.reach);
  // She is added last and the sort is stable, so among equal shares the others come before her.
  if (!all.empty()) all.push_back(&healer);
  std::ranges::stable_sort(all, {}, &LaneFigure::hpShare);
  return all;
}

void heal(LaneField& field, const LaneFigure& healer, LaneFigure& other, int64_t amount) {
  // The others were found standing, but the healer joined her company unchecked, and she may act
  // after her own fall.
  if (!other.body.standing()) return;
  const int64_t before = other.hp;
  other.heal(amount / healer.here->healDivisor);
  // Reports by how much the HP really rose, which may be less than the amount asked for.
  field.events.push_back({LaneEvent::Kind::Healed, other.body, healer.body, other.hp - before});
}

void giveBoosts(const LaneField& field, const LaneFigure& from, LaneFigure& to) {
  for (const Boost& boost : from.kit().boosts) {
    if (boost.changes.bits != 0) receiveAsNumbers(to, from.effect(boost, field.now));
  }
}

int64_t drawHeal(LaneField& field, const LaneFigure& healer) {
  const FigureValues& values = healer.values();
  return critical(healer[Strength::Attack], HitKind::Magic, values.criticalRatio, values.criticalDamage, field.random)
      .amount;
}

void tendOne(LaneField& field, const LaneFigure& healer, LaneFigure& other) {
  const Care& care = healer.kit().care;
  const int64_t amount = drawHeal(field, healer);
  heal(field, healer, other, amount);
  // The extra is a second heal from the same draw: 50 percent of 400 adds 200, before healDivisor.
  if (succeeds(healer.number(care.extraChance), field.random)) {
    heal(field, healer, other, amount * healer.number(care.extraPercent) / 100);
  }
  giveBoosts(field, healer, other);
}

void tendSeveral(LaneField& field, const LaneFigure& healer, const Company& all) {
  const Care& care = healer.kit().care;
  // `all` includes the healer and must not be empty, or the subtraction would wrap round; tend()
  // sees to that.
  const size_t others = all.size() - 1, plain = std::min(others, static_cast<size_t>(care.targets));
  for (size_t i = 0; i < plain; ++i) heal(field, healer, *all[i], drawHeal(field, healer));

  size_t reached = others;
  if (succeeds(healer.number(care.extraChance), field.random)) {
    // With 7 others, 3 plain targets and 2 extra ones, entries 0 to 2 get the plain heal and 3 and
    // 4 the extra. Below the crowd size the extra goes to the rest, up to the number of others.
    // `reached` also limits the boosts below.
    if (others >= crowd) reached = std::min(all.size(), plain + static_cast<size_t>(healer.number(care.extraTargets)));
    // A fixed share of the attack without a critical draw, the same for each, unlike the plain
    // heals, which are drawn one by one.
    const int64_t extra = healer[Strength::Attack] * healer.number(care.extraPercent) / 100;
    for (size_t i = plain; i < reached; ++i) heal(field, healer, *all[i], extra);
  }
  for (size_t i = 0; i < reached; ++i) giveBoosts(field, healer, *all[i]);
}

}  // namespace

void tend(LaneField& field, LaneFigure& healer) {
  const Company all = inNeed(field, healer);
  if (all.empty()) return;
  if (healer.row().has("TargetMultiple")) return tendSeveral(field, healer, all);
  // The front has the smallest share of HP, and that may be the healer herself.
  tendOne(field, healer, *all.front());
}

void healAround(LaneField& field, LaneFigure& striker, const Healing& healing) {
  const Company all = inNeed(field, striker);
  // At most as many heals as there are others: with three others and the striker, whoever is best
  // off gets none. Written as i + 1 so that an empty company ends the loop at once.
  for (size_t i = 0; i + 1 < all.size() && i < static_cast<size_t>(healing.targets); ++i) {
    heal(field, striker, *all[i], healing.amount);
  }
}

// Those ahead first, then those behind; the nearest of each first.
void boostAround(LaneField& field, LaneFigure& striker) {
  const auto most = static_cast<size_t>(striker.number(striker.kit().boostedNear));
  if (most == 0) return;
  Company others = othersNear(field, striker, boostsReach);
  // Flyers are dropped before counting, so they take no place from those on foot.
  std::erase_if(others, [](const LaneFigure* other) { return other->flies(); });
  std::ranges::stable_sort(others, {}, [&](const LaneFigure* other) {
    const float ahead = striker.body.ahead(other->body);
    // False sorts before true, so distances of 1.5, -0.3 and 0.4 come out as 0.4, 1.5, -0.3.
    return std::pair(ahead < 0, std::abs(ahead));
  });
  for (size_t i = 0; i < std::min(most, others.size()); ++i) giveBoosts(field, striker, *others[i]);
}

// Decides whether a healer stops walking. An ally in reach holds her at any height, but a monster
// or the circle only if its band includes groundHeight, so high flyers do not.
bool hasCompany(const LaneField& field, const LaneFigure& healer) {
  const auto ally = [&](const LaneFigure& other) { return near(healer.body, other.body, healer.reach); };
  const auto enemy = [&](const auto& other) {
    return near(healer.body, other.body, healer.reach) && other.body.low <= groundHeight &&
           other.body.high >= groundHeight;
  };
  return std::ranges::any_of(field.figures, ally) || std::ranges::any_of(field.monsters, enemy) || enemy(field.circle);
}

void receiveAsNumbers(Fighter& fighter, Effect effect) {
  for (size_t i = 0; i < strengthCount; ++i) {
    const auto strength = static_cast<Strength>(i);
    if (!effect.changes.has(strength)) continue;
    // A strength of 200 with 30 percent becomes 200 * 130 / 100 - 200 = 60, and stays 60 however
    // the strength changes later.
    effect.amounts[i] = fighter[strength] * (100 + effect.percent) / 100 - fighter[strength];
  }
  // The share is now in the amounts; left in place, it would reach the fighter a second time.
  effect.percent = 0;
  fighter.receive(effect);
}

}  // namespace mirewell
