/*
 * Asks for a save from a one-second loop, first after 115 waits and then after each 116 more.
 */
#include "records/autosave.h"

#include "records/save_record.h"

namespace mirewell {
namespace {

constexpr int SessionTimeOverCount = 115;  // seconds

}  // namespace

Task<> ForegroundAutoSaveManager::SessionTimeCounter() {
  while (true) {
    if (++timeCounter > SessionTimeOverCount) {
      timeCounter = 0;
      saveSoon();
    }
    co_await realSeconds(1);
  }
}

}  // namespace mirewell
