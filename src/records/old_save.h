// The first version of the game kept everything in one file. docs/old_saves.md describes its form.
#pragma once

#include <optional>
#include <string>

#include "records/draft_game.h"

namespace mirewell {

constexpr const char* oldSaveFile = "SaveFile.es3";
constexpr int lastRecordOfOldSave = 12;  // by the records' numbers; the later ones did not exist yet

// The game in this text; none when it has no list of characters. Throws when any part of it cannot be read, since
// nobody could add that part once the rest is played on.
std::optional<DraftGame> readOldSave(const std::string& text);

// The text without the account's password, for whoever is asked to look at it. Throws when it is no JSON.
std::string withoutPassword(const std::string& text);

}  // namespace mirewell
