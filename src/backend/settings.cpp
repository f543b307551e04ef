/*
 * Loads the back end's settings from a master file and picks the folder for the local back end's
 * state.
 */
#include "backend/settings.h"

#include <cstdlib>

#include "core/tables.h"

namespace mirewell {

// These strings are the keys inside the file's "settings" member, so both must change together.
void fields(Fields& f, BackendSettings& settings) {
  f("applicationClientId", settings.applicationClientId);
  f("applicationClientSecret", settings.applicationClientSecret);
  f("accountNamespaceName", settings.accountNamespaceName);
  f("accountEncryptionKeyId", settings.accountEncryptionKeyId);
}

const BackendSettings& backendSettings() {
  return masterTable([] {
    BackendSettings read;
    readMasterFile("backend/backend.json", [&](Fields& f) { f.visitMember("settings", read); });
    return read;
  });
}

std::string backendFolder(const std::string& saveFolder) {
  const char* shared = std::getenv("MIREWELL_BACKEND");
  // A variable set to an empty text counts as unset.
  return shared && *shared ? shared : saveFolder + "/backend";
}

}  // namespace mirewell
