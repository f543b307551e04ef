#include "backend/sign_in.h"

#include <algorithm>
#include <chrono>
#include <map>

#include "backend/api_tracer.h"
#include "backend/connection_screens.h"
#include "backend/local_service.h"
#include "backend/settings.h"
#include "core/game_logger.h"
#include "core/loading_time.h"
#include "core/log_sink.h"
#include "engine/log.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

constexpr Moment second = msPerSecond;
constexpr Moment SessionTimeOverCount = 3500 * second;  // then it is renewed, before anybody has to wait for it
constexpr Moment needed = 60 * second;                  // a call must not outlive its session
constexpr double secondsBetweenTries = 50;              // a new day comes within a minute of the connection
constexpr Moment japanIsAheadBy = 9 * 3600 * second;

using Listener = std::function<void(const Login&)>;
std::multimap<LoginTurn, Listener>& listeners() {
  static std::multimap<LoginTurn, Listener> all;
  return all;
}

ShopData& shop() { return saved<ShopData>(); }

void OnLoginError(const BackendError& error) {
  BacktraceLogger::LogWithRCValue(error.message);
  if (error.trouble != Trouble::WrongPassword) return;
  logError("OnLoginErrorのエラーメッセージは" + error.message + "ユーザーIDは" + shop().gs2AccountUserID);
}

// The connection outlives its scenes, since what was asked is still answered when another one is shown.
struct Connection : SceneSingleton<Connection> {
  const std::unique_ptr<BackendService> service = localService(backendFolder(World::current().saveFolder));
};

}  // namespace

int dateInJapan(Moment time) {
  using namespace std::chrono;
  const year_month_day date(floor<days>(sys_time<milliseconds>(milliseconds(time + japanIsAheadBy))));
  return int{date.year()} * 10'000 + static_cast<int>(unsigned{date.month()} * 100 + unsigned{date.day()});
}

bool onLogin(LoginTurn turn, Listener listener) {
  listeners().emplace(turn, std::move(listener));
  return true;
}

BackendService& backend() { return *Connection::Instance().service; }

void GS2GameManager::awake() { counting_ = SessionTimeCounter(); }

Task<> GS2GameManager::signIn(LoginReason reason) {
  owed_ = std::max(owed_, reason);
  while (true) {
    Trouble trouble = Trouble::None;
    {
      const WaitOverlay waiting = waitOverlay();
      const auto turn = co_await signingIn_.take();
      if (owed_ == LoginReason::Renewal) co_return;  // a call that needed a session was faster
      trouble = (co_await attempt()).trouble();
    }
    if (trouble == Trouble::None) co_return;
    askToTryAgain(trouble);
    for (const int tries = tries_; tries_ == tries;) co_await nextStep();
  }
}

Task<Result<GameSession>> GS2GameManager::session() { return sessionFor(needed); }

Task<Result<GameSession>> GS2GameManager::sessionFor(Moment ms) {
  const auto turn = co_await signingIn_.take();
  if (lastsFor(ms)) co_return *session_;
  co_return co_await attempt();
}

void GS2GameManager::drop(const GameSession& session) {
  if (session_ && session_->accessToken == session.accessToken) session_.reset();
}

// The device's clock need not agree with the back end's, so only the time since the login counts. The account changes
// when the player deletes the save or takes another one over, and no session lasts into the next day.
bool GS2GameManager::lastsFor(Moment ms) const {
  if (!session_ || session_->userId != shop().gs2AccountUserID) return false;
  const Moment login = session_->expiry - sessionLength, since = world().clock.now() - signedInAt_;
  return since + ms < sessionLength && dateInJapan(login + since) == dateInJapan(login);
}

Task<Result<GameSession>> GS2GameManager::attempt() {
  if (owed_ == LoginReason::AppStart) LoadingTimeReporter::MarkServerConnectStart();
  const Result<GameSession> session = co_await AutoLoginAsync();
  const Trouble before = std::exchange(trouble_, session.trouble());
  if (session) {
    session_ = *session;
    signedInAt_ = world().clock.now();
    OnLogin({*session, std::exchange(owed_, LoginReason::Renewal)});
  } else if (trouble_ != before) {
    OnLoginError(session.error());  // once, not in every minute of a night without a connection
  }
  co_return session;
}

Task<Result<GameSession>> GS2GameManager::AutoLoginAsync() {
  const BackendSettings& settings = backendSettings();
  const auto client = co_await backend().connect({settings.applicationClientId, settings.applicationClientSecret});
  if (!client) co_return client.error();
  if (shop().gs2AccountUserID.empty()) {
    const auto account = co_await backend().createAccount(settings.accountNamespaceName);
    if (!account) co_return account.error();
    shop().gs2AccountUserID = account->userId;
    shop().gs2AccountPass = account->password;
    saveSoon();
  }
  const Account own{shop().gs2AccountUserID, shop().gs2AccountPass};
  const auto signInAsOwn = [&] {
    return backend().signIn(settings.accountNamespaceName, settings.accountEncryptionKeyId, own);
  };
  const auto session = co_await signInAsOwn();
  if (session.trouble() != Trouble::UnknownUser) co_return session;
  // A back end that has lost its books must not lock a good save out.
  const auto restored = co_await backend().restoreAccount(settings.accountNamespaceName, own);
  if (!restored) co_return restored.error();
  BacktraceLogger::LogWithRCValue("[ALERT][AccountRestored] サーバーにないアカウントを、端末のIDで作り直しました。");
  co_return co_await signInAsOwn();
}

void GS2GameManager::OnLogin(const Login& login) {
  if (login.reason != LoginReason::AppStart) Gs2ApiTracer::FlushSummary();
  Gs2ApiTracer::Reset(login.session.userId);
  if (const auto logger = GameLogger::current()) logger->SetUserIdSafely(login.session.userId);
  logInfo("GS2GameManager:LoginComplete");
  logInfo("GS2のユーザーID : " + login.session.userId);
  for (const auto& [turn, listener] : listeners()) logged([&] { listener(login); });
  LoadingTimeReporter::ReportServerConnectComplete();
}

// The day changes at a login only, so a game that runs for long must sign in by itself.
Task<> GS2GameManager::SessionTimeCounter() {
  constexpr Moment rest = sessionLength - SessionTimeOverCount;
  while (true) {
    co_await realSeconds(1);
    if (owed_ == LoginReason::AppStart || lastsFor(rest)) continue;
    if (!co_await sessionFor(rest)) co_await realSeconds(secondsBetweenTries);
  }
}

}  // namespace mirewell
