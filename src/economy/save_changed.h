// For what touches many records at once, as the time away and the new day do.
#pragma once

#include "core/save_record.h"

namespace mirewell {

// Saves every record that differs from its file. Nobody needs to wait for it.
inline void saveChangedRecords() {
  for (const auto& record : SaveRecords::current()) {
    if (record->changed()) launch(record->SaveWithLockAsync());
  }
}

}  // namespace mirewell
