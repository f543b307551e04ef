/*
 * Moves the moment up to which seconds are paid and the count paid since the last login forward
 * together, so that a login can settle that count against its own times.
 */
#include "economy/paid_seconds.h"

#include <algorithm>

namespace mirewell {
namespace {

constexpr int64_t longestUncheckedAbsence = 3500;

// Without a time it was so long ago that a login has to tell.
Moment paidUntil(const StaminaNewData& account) { return account.lastGetExpTime.value_or(0); }

void count(StaminaNewData& account, int seconds) {
  account.ga2SessionCount += seconds;
  countFrom(account, paidUntil(account) + seconds * msPerSecond);
}

}  // namespace

void countFrom(StaminaNewData& account, Moment now) { account.lastGetExpTime = account.lastStaminaUpdateTime = now; }

void countSecond(StaminaNewData& account) { count(account, 1); }

// Advances by whole seconds only, so the rest of a second stays for the next call. When it returns
// none, the account is unchanged.
std::optional<int64_t> takeAbsence(StaminaNewData& account, Moment now) {
  if (now < paidUntil(account)) countFrom(account, now);  // the clock was set back
  const int64_t seconds = (now - paidUntil(account)) / msPerSecond;
  if (seconds > longestUncheckedAbsence) return std::nullopt;
  account.progressTimeForExp = static_cast<int>(seconds);
  count(account, account.progressTimeForExp);
  return seconds;
}

int64_t takeTimeSinceLogin(StaminaNewData& account, Moment login, Moment now) {
  account.gs2LoginTime = login;
  countFrom(account, now);
  if (!account.lastGS2LoginTime || login < *account.lastGS2LoginTime) {
    account.ga2SessionCount = 0;
    return 0;
  }
  const int64_t passed = login / msPerSecond - *account.lastGS2LoginTime / msPerSecond;  // kept as whole seconds
  // With 100 seconds passed and 130 counted, due is -30: nothing is paid and 30 stay counted
  // against the next login. With 60 counted, 40 are paid.
  const int64_t due = passed - account.ga2SessionCount;
  account.ga2SessionCount = static_cast<int>(std::max<int64_t>(-due, 0));
  return std::max<int64_t>(due, 0);
}

}  // namespace mirewell
