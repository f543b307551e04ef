// What begins anew each day. The day changes with the first login after midnight in Japan, by the back end's clock. A
// game that is open then signs in by itself.
#pragma once

#include "engine/clock.h"

namespace mirewell {

enum class LOGIN_TYPE {
  TODAY_LOGIN,    // the first login of a new day
  ALREADY_LOGIN,  // another one on the same day
  ERROR_LOGIN     // the day lies before that of the last login
};

// Judges a login by the one before, resets what the new day resets, and remembers this login as the last one.
LOGIN_TYPE DateTimeJudg(Moment login);

// The daily bonus of free rainbow crystals, once a day. False when it was claimed already.
constexpr int dailyBonusCrystals = 100;
bool claimDailyBonus();

}  // namespace mirewell
