// Brings the cloud copy of an account onto this device. Everything is fetched and read before the first file is
// touched, and the account becomes the device's in the same save as its game.
//
// It signs in by itself and tells no login listener: the automatic backup would put this device's game over the copy.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "backend/service.h"

namespace mirewell {

struct TakeOver {
  Account account;
  std::optional<std::string> code;  // of the manual copy; without one the automatic backup is taken
  std::function<void(double share)> onProgress = [](double) {};
};

enum class TakeOverResult { Done, UnknownUser, WrongPassword, WrongCode, LimitReached, Failed };

// The device's game is as it was, unless this gives Done. To be launched.
Task<TakeOverResult> Run_SaveDataDownload(TakeOver takeOver);

}  // namespace mirewell
