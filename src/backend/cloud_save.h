// Keeps copies of the game with the back end: one by itself at a login every few days, one when the player asks for it.
// backend/take_over.h fetches them.
#pragma once

#include <optional>
#include <string>

#include "backend/service.h"

namespace mirewell {

struct CloudPlace {
  std::string namespaceName, objectName;
};
inline const CloudPlace manualCopy{"SaveDataBackUp", "ManualSave_Latest"};
// Each installation has its own, whose name begins so: an old device must not replace the copy of the new one.
inline const CloudPlace automaticCopies{"AutoBackUp", "AutoSave_Latest"};
// A code opens the manual copy as long as an object stands here. Whatever the player types, it can name no other one.
CloudPlace placeOfCode(const std::string& code);

bool isTakeOverCode(const std::string& code);  // 8 to 24 characters
size_t countCharacters(const std::string& text);

Task<bool> isUploadedCode(std::string code);  // as far as the back end can be reached

int daysUntilUpload();  // 0 when the player may upload
// Uploads the game, then the code. After a success the next one has to wait for two days.
Task<bool> UploadAllDataTogether(std::string code);

// The three things that a take-over asks for, as the player carries them on the clipboard.
struct TakeOverNote {
  Account account;
  std::string code;
};
std::string textOf(const TakeOverNote& note);
std::optional<TakeOverNote> readTakeOverNote(const std::string& text);

}  // namespace mirewell
