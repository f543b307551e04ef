#include "core/autosave.h"

#include <algorithm>

#include "core/save_record.h"

namespace mirewell {
namespace {

constexpr int SessionTimeOverCount = 115;  // seconds

// Balances, camp and stamina grow on their own. Everything else is saved by the action that changes it.
constexpr const char* growing[] = {"CurrencyExpData", "CampData", "StaminaNewData"};

Task<> Run_AutoSave() {
  for (const char* name : growing) {
    const SaveRecords& records = SaveRecords::current();
    const auto record = std::ranges::find(records, name, [](const auto& entry) { return entry->name(); });
    if (record != records.end()) co_await (*record)->SaveWithLockAsync();
  }
}

}  // namespace

Task<> ForegroundAutoSaveManager::SessionTimeCounter() {
  while (true) {
    if (++timeCounter > SessionTimeOverCount) {
      timeCounter = 0;
      co_await logged(Run_AutoSave());
    }
    co_await realSeconds(1);
  }
}

}  // namespace mirewell
