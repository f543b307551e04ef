// What begins anew each day. The day changes with the first login after midnight in Japan, by the back end's clock; the
// game has no timer for it.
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

int dateInJapan(Moment time);  // 20260131

// The daily bonus of free rainbow crystals, once a day. False when it was claimed already.
constexpr int dailyBonusCrystals = 100;
bool claimDailyBonus();

}  // namespace mirewell
