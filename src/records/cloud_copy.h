// The cloud copy of a game: one JSON text with a section for each record, under the records' cloud names.
#pragma once

#include <span>
#include <string>

#include "records/draft_game.h"

namespace mirewell {

std::string CreateAllSaveDataInstance();

// What the text leaves out starts as in a new game. Throws when it cannot be read, or lacks a section that every
// version of the game has written.
DraftGame Deserialize_AllSaveData(const std::string& text);

// Earlier versions stored each section as an object of its own.
struct OlderObject {
  const char *name, *section;
  bool mayBeMissing = false;  // the first versions did not have it
};
std::span<const OlderObject> olderObjects();

// Whether the game being played is worth an automatic backup, which takes the place of the one before.
enum class DataHealthState { Healthy, NewUser, Corrupted };
struct DataHealth {
  DataHealthState state;
  std::string reason;
};
DataHealth CheckSaveDataHealth();

}  // namespace mirewell
