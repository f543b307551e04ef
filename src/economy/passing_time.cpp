/*
 * Pays passing seconds to the registered listeners. Three paths lead to the one function that
 * calls them: each running second, a return from the background, and a login. A short absence is
 * paid from the device's clock; a longer one starts a sign-in, and the login pays it. What
 * absences produced is gathered until it was shown and the player leaves again.
 */
#include "economy/passing_time.h"

#include <algorithm>
#include <limits>
#include <map>
#include <utility>

#include "backend/sign_in.h"
#include "economy/paid_seconds.h"
#include "economy/stamina.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr int64_t shortestAbsence = 6;  // below it the player has hardly been away

// Buildings stop after a day without the player. Food production hears of an hour more, in which stomachs still empty.
int64_t longest(TimeTurn turn) {
  if (turn == TimeTurn::Stamina) return std::numeric_limits<int64_t>::max();
  return turn == TimeTurn::FoodProduction ? 90'000 : 86'400;
}

using Listener = std::function<Produce(PassedTime)>;
std::multimap<TimeTurn, Listener>& listeners() {
  static std::multimap<TimeTurn, Listener> all;
  return all;
}

// The map sorts by turn, whatever the order of registration. An absence of 100,000 seconds reaches
// Stamina whole, FoodProduction as 90,000 and Bank as 86,400.
Produce pass(PassedTime time) {
  Produce produced;
  for (const auto& [turn, listener] : listeners()) {
    logged([&] { produced.add(listener({std::min(time.seconds, longest(turn)), time.away})); });
  }
  return produced;
}

StaminaNewData& account() { return saved<StaminaNewData>(); }

const bool paysLogins = onLogin(LoginTurn::Stamina, [](const Login& login) {
  if (auto* time = World::current().findComponent<PassingTime>()) time->payLogin(login.time());
});

}  // namespace

void Produce::add(const Produce& more) {
  gold += more.gold;
  exp += more.exp;
  goddessStamina = std::max(goddessStamina, more.goddessStamina);
  for (const auto& material : more.materials) {
    const auto same =
        std::ranges::find(materials, material.materialName, &TimeLeftAcquisitionMaterialModel::materialName);
    if (same == materials.end()) {
      materials.push_back(material);
    } else {
      same->dropValue += material.dropValue;
    }
  }
}

bool Produce::empty() const {
  return gold == 0 && exp == 0 && goddessStamina == 0 &&
         std::ranges::all_of(materials, [](const auto& material) { return material.dropValue == 0; });
}

bool whenTimePasses(TimeTurn turn, Listener listener) {
  listeners().emplace(turn, std::move(listener));
  return true;
}

// --- the running game ------------------------------------------------------------------------------------------------

void PassingTime::start() {
  counted_ = world().clock.realSeconds();
  countFrom(account(), world().clock.now());
  world().listen(
      *this,
      {.background = [this](bool background) { setBackground(background); }, .lostFocus = saveSoon, .quit = saveSoon});
}

void PassingTime::update() {
  // Catches up one second at a time after a long step: 3.2 real seconds since the last count give
  // three passes and leave 0.2.
  while (world().clock.realSeconds() >= counted_ + 1) {
    counted_ += 1;
    countSecond(account());
    pass({});
  }
}

bool PassingTime::justPassed() const { return world().clock.realSeconds() - counted_ < 2.5 / stepsPerSecond; }

void PassingTime::setBackground(bool background) {
  if (background) {
    // Cleared on leaving, not on showing, so a screen can still read the reference it was given.
    if (std::exchange(shown_, false)) producedAway_ = {};
    remindOfFullStamina();
  } else if (const auto seconds = takeAbsence(account(), world().clock.now())) {
    payAbsence(*seconds);
  } else {
    launch(GS2GameManager::Instance().signIn(LoginReason::ReturnFromBackground));
  }
}

void PassingTime::payLogin(Moment login) {
  // The login covers the time up to now, so the running count starts here and update does not pay
  // those seconds again.
  counted_ = world().clock.realSeconds();
  payAbsence(takeTimeSinceLogin(account(), login, world().clock.now()));
}

void PassingTime::payAbsence(int64_t seconds) {
  const bool away = seconds >= shortestAbsence;
  const Produce produced = pass({seconds, away});
  // Below six seconds the listeners have been paid all the same; only the gathering for display,
  // the reminder and the save are left out.
  if (!away) return;
  producedAway_.add(produced);
  remindOfFullStamina();
  saveSoon();
}

}  // namespace mirewell
