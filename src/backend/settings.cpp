#include "backend/settings.h"

#include <cstdlib>

#include "core/master_data.h"

namespace mirewell {

void fields(Fields& f, BackendSettings& settings) {
  f("applicationClientId", settings.applicationClientId);
  f("applicationClientSecret", settings.applicationClientSecret);
  f("accountNamespaceName", settings.accountNamespaceName);
  f("accountEncryptionKeyId", settings.accountEncryptionKeyId);
}

const BackendSettings& backendSettings() {
  static const BackendSettings settings = [] {
    BackendSettings read;
    readMasterFile("backend/backend.json", [&](Fields& f) { f.visitMember("settings", read); });
    return read;
  }();
  return settings;
}

std::string backendFolder(const std::string& saveFolder) {
  const char* shared = std::getenv("MIREWELL_BACKEND");
  return shared && *shared ? shared : saveFolder + "/backend";
}

}  // namespace mirewell
