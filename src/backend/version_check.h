// Asks at every start whether the back end still takes this version of the game. One that requires version 999 or
// higher is under maintenance.
#pragma once

#include "backend/service.h"
#include "engine/object.h"

namespace mirewell {

constexpr const char* versionNamespace = "Mirewell_Version";
constexpr const char* versionName = "Mirewell_VersionCheck";

class GS2_VersionDirector : public Component {
 public:
  void OnCheckVersion(const std::vector<NamedVersion>& tooOld);

 private:
  Wired<Object> maintenanceScreenCanvas{this, "maintenanceScreenCanvas"};
  Wired<Object> appVersionCheckCanvas{this, "appVersionCheckCanvas"};
};
COMPONENT(GS2_VersionDirector);

Version parseVersion(const std::string& text);  // "1.0.41"

}  // namespace mirewell
