/*
 * Passes each amount spent to the listeners registered for its kind, at once and in the order of
 * their registration.
 */
#include "economy/spending.h"

#include <utility>
#include <vector>

namespace mirewell {
namespace {

using Listener = std::pair<Spending, std::function<void(int)>>;
// Built on first use, so registrations can come from any file's start-up code.
std::vector<Listener>& listeners() {
  static std::vector<Listener> all;
  return all;
}

}  // namespace

bool whenSpent(Spending what, std::function<void(int)> listener) {
  listeners().emplace_back(what, std::move(listener));
  return true;
}

void tellSpent(Spending what, int amount) {
  for (const auto& [interest, listener] : listeners()) {
    if (interest == what) listener(amount);
  }
}

}  // namespace mirewell
