#include "core/autosave.h"

#include "core/save_record.h"

namespace mirewell {
namespace {

constexpr int SessionTimeOverCount = 115;  // seconds

// Balances, camp and stamina grow on their own. Everything else is saved by the action that changes it.
constexpr const char* growing[] = {"CurrencyExpData", "CampData", "StaminaNewData"};

Task<> Run_AutoSave() {
  for (const char* name : growing) co_await SaveRecords::current().named(name).SaveWithLockAsync();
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
