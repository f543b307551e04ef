// The back end that comes with the game. It answers from a file of its own, in the background.
#pragma once

#include <memory>
#include <string>

#include "backend/service.h"

namespace mirewell {

std::unique_ptr<BackendService> localService(const std::string& folder);

}  // namespace mirewell
