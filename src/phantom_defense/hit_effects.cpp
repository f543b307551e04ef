/*
 * Turns battle hits into popups and camera shake, and derives how units look shortly after a hit.
 * PhantomHitEffects collects hits in add and ages them in pass; the free functions compute from a
 * unit and the current tick without changing the battle.
 */
#include "phantom_defense/hit_effects.h"

namespace mirewell {
namespace {

constexpr float aboveEnemy = 0.3f, arcHeight = 0.8f, widestDrift = 0.3f;
constexpr float criticalShake = 0.06f, crystalShake = 0.18f, shakeSeconds = 0.15f;
constexpr float flashSeconds = 0.08f, knockback = 0.15f, sinking = 0.5f;

}  // namespace

Vec DamagePopup_PD::place() const {
  // The arc is a parabola: 0.3 above the hit at the start, 1.1 at half its life, and 0.3 again at
  // the end.
  return hit.at + Vec{drift * share(), aboveEnemy + 4 * arcHeight * share() * (1 - share())};
}

Colour DamagePopup_PD::colour() const {
  // Opaque for the first half, then fading: at a share of 0.75 alpha is 127. The cap at 1 keeps
  // the value within a byte.
  const auto alpha = static_cast<uint8_t>(255 * std::min(1.0f, 2 - 2 * share()));
  return hit.critical ? Colour{255, 230, 51, alpha} : Colour{255, 255, 255, alpha};
}

void PhantomHitEffects::add(const PhantomHit& hit) {
  if (hit.on == PhantomHit::On::Enemy) popups_.push_back({hit, widestDrift * around()});
  if (!hit.critical && hit.on != PhantomHit::On::Crystal) return;
  // The newest shaking hit replaces the strength and restarts the time; shakes do not add up.
  shake_ = hit.critical ? criticalShake : crystalShake;
  shakeLeft_ = shakeSeconds;
}

void PhantomHitEffects::pass(float seconds) {
  for (DamagePopup_PD& popup : popups_) popup.age += seconds;
  std::erase_if(popups_, [](const DamagePopup_PD& popup) { return popup.share() >= 1; });
  shakeLeft_ = std::max(shakeLeft_ - seconds, 0.0f);
  // The shake fades linearly and reaches zero with the time left.
  shift_ = Vec{around(), around()} * (shake_ * shakeLeft_ / shakeSeconds);
}

bool flashes(const PhantomUnit& unit, int now) {
  // True in the tick of the hit and the one after it, since 0.05 is below 0.08 and 0.10 is not.
  return static_cast<float>(now - unit.hitAt) * phantomTickSeconds < flashSeconds;
}

Vec shownPlace(const PhantomAlly& ally, int now) {
  return ally.at + Vec{flashes(ally, now) ? knockback * ally.pushedTo : 0, 0};
}

float shownScale(const PhantomEnemy& enemy, int now) {
  // Two ticks after its defeat an enemy has a scale of 0.6. PhantomBattle removes it at five
  // ticks, before the scale could fall below zero.
  return enemy.alive() ? 1 : 1 - static_cast<float>(now - enemy.hitAt) / ticksToShrinkAway;
}

Vec shownPlace(const PhantomEnemy& enemy, int now) { return enemy.at - Vec{0, sinking * (1 - shownScale(enemy, now))}; }

}  // namespace mirewell
