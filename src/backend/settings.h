// What the people who run the back end set: data/backend/backend.json.
#pragma once

#include <string>

namespace mirewell {

struct BackendSettings {
  std::string applicationClientId, applicationClientSecret;
  std::string accountNamespaceName, accountEncryptionKeyId;
};
const BackendSettings& backendSettings();

// Where the local back end keeps its state: MIREWELL_BACKEND, which several installations may share, or a folder beside
// the save files.
std::string backendFolder(const std::string& saveFolder);

}  // namespace mirewell
