/*
 * Compares the game's own version with what the back end accepts and shows a screen when it is too
 * old. The login listener launches the check at an app start only, and the director in the scene
 * picks the screen from the answer. Without a director nothing is shown.
 */
#include "backend/version_check.h"

#include <cstdlib>
#include <sstream>

#include "backend/sign_in.h"
#include "core/log_sink.h"
#include "engine/log.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr int maintenance = 999;

// A check that fails lets the player play.
Task<> CheckVersionAsync() {
  const std::vector<NamedVersion> own{{versionName, parseVersion(gameVersion)}};
  const auto tooOld = co_await asPlayer([&](BackendService& service, GameSession session) {
    return service.checkVersions(versionNamespace, std::move(session), own);
  });
  // Looked up after the answer has come, since a component found before the wait could be gone by
  // then.
  auto* director = World::current().findComponent<GS2_VersionDirector>();
  if (tooOld && director) director->OnCheckVersion(*tooOld);
}

const bool checksVersion = onLogin(LoginTurn::VersionCheck, [](const Login& login) {
  if (login.reason == LoginReason::AppStart) launch(CheckVersionAsync());
});

}  // namespace

// "1.0.41" gives 1, 0 and 41. A piece that does not begin with a number counts as 0.
Version parseVersion(const std::string& text) {
  Version version;
  int* part = &version.major;
  std::istringstream pieces(text);
  for (std::string piece; std::getline(pieces, piece, '.');) {
    *part = std::atoi(piece.c_str());
    part = part == &version.major ? &version.minor : &version.micro;
  }
  return version;
}

void GS2_VersionDirector::OnCheckVersion(const std::vector<NamedVersion>& tooOld) {
  if (tooOld.empty()) return;
  if (tooOld.front().version.major >= maintenance) return maintenanceScreenCanvas->show();
  logInfo("ユーザーID：" + logIdentity().userId + "さんはアプリのバージョンが古いため、アップデートを促しました。");
  appVersionCheckCanvas->show();
}

}  // namespace mirewell
