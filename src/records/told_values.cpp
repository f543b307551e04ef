/*
 * Collects functions as they are registered and runs them in that order when asked.
 */
#include "records/told_values.h"

#include <vector>

namespace mirewell {
namespace {

std::vector<std::function<void()>>& fillers() {
  // Built on first use, so a registration during static initialisation finds it ready.
  static std::vector<std::function<void()>> all;
  return all;
}

}  // namespace

bool tellInSaves(std::function<void()> fill) {
  fillers().push_back(std::move(fill));
  return true;
}

void fillToldValues() {
  for (const auto& fill : fillers()) fill();
}

}  // namespace mirewell
