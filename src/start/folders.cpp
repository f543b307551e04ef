#include "start/folders.h"

namespace mirewell {

std::string gameFolder() { return GAME_FOLDER; }

std::string soundFolder() { return SOUND_FOLDER; }

}  // namespace mirewell
