// Keeps the player signed in to the back end, without asking: the first start makes an account, later ones use it, and
// a session is renewed before it ends. Calls that need the player go through `asPlayer`:
//
//   const auto wallet = co_await asPlayer([=](BackendService& service, GameSession session) {
//     return service.readWallet("RainbowCrystal", session, slot);
//   });
//   if (wallet.trouble() == Trouble::Offline) ...
#pragma once

#include <functional>
#include <optional>
#include <type_traits>

#include "backend/service.h"
#include "engine/scene_singleton.h"

namespace mirewell {

// Why the game signed in. A renewal goes on with a session that was never left.
enum class LoginReason { Renewal, ReturnFromBackground, AppStart };

struct Login {
  GameSession session;
  LoginReason reason = LoginReason::AppStart;
  Moment time() const { return session.expiry - sessionLength; }  // by the back end's clock
};

// A day of the game begins at midnight in Japan, and with a login.
int dateInJapan(Moment time);  // 20260131

// Who hears of a login, one after the other. Stamina still reads the login before, which the daily reset then replaces.
enum class LoginTurn { Stamina, Season, DailyReset, VersionCheck, CloudSave, Wallet, Mail, Support };

// Called at every login. For files that listen, at the program's start:
//   const bool readsWallets = onLogin(LoginTurn::Wallet, [](const Login& login) { ... });
bool onLogin(LoginTurn turn, std::function<void(const Login&)> listener);

class GS2GameManager : public SceneSingleton<GS2GameManager> {
 public:
  // Signs in again, one sign-in at a time. The player waits for it, and can try again or leave when there is no
  // connection. The next login counts as the one that was asked for, whoever made it: a renewal after a failed start is
  // the start.
  Task<> signIn(LoginReason reason);
  void tryAgain() { ++tries_; }

  // The session to call the back end with. Waits for a sign-in that is under way, and silently renews a session that is
  // over.
  Task<Result<GameSession>> session();
  // The back end says that this session is over, whatever the device's clock reads.
  void drop(const GameSession& session);

  void awake() override;

 private:
  Task<Result<GameSession>> sessionFor(Moment ms);  // one that lasts at least so long
  Task<Result<GameSession>> attempt();
  Task<Result<GameSession>> AutoLoginAsync();
  void OnLogin(const Login& login);
  bool lastsFor(Moment ms) const;
  Task<> SessionTimeCounter();

  AsyncLock signingIn_;
  std::optional<GameSession> session_;
  Moment signedInAt_ = 0;                     // by the device's clock
  LoginReason owed_ = LoginReason::AppStart;  // what the next login counts as
  Trouble trouble_ = Trouble::None;           // of the latest sign-in
  int tries_ = 0;
  Task<> counting_;
};

// Stands in the main scene, whose opening signs the player in.
class SignInAtStart : public Component {
 public:
  void start() override { launch(GS2GameManager::Instance().signIn(LoginReason::AppStart)); }
};
COMPONENT(SignInAtStart);

// The back end that this game is connected to.
BackendService& backend();

// Calls the back end as the signed-in player. `call` takes the service and the session, and is made once more with a
// new session when the back end calls the first one expired.
template <class Call>
std::invoke_result_t<Call&, BackendService&, GameSession> asPlayer(Call call) {
  GS2GameManager& manager = GS2GameManager::Instance();
  for (bool again = true;; again = false) {
    const Result<GameSession> session = co_await manager.session();
    if (!session) co_return session.error();
    auto answer = co_await call(backend(), *session);
    if (answer.trouble() != Trouble::Expired || !again) co_return answer;
    manager.drop(*session);
  }
}

}  // namespace mirewell
