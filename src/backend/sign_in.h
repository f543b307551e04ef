// Keeps the player signed in to the back end, without asking: the first start makes an account, later ones use it, and
// a session is renewed before it ends. Calls that need the player go through `asPlayer`:
//
//   const auto wallet = co_await asPlayer([=](BackendService& service, GameSession session) {
//     return service.withdraw("RainbowCrystal", session, slot, price, label);
//   });
//   if (wallet.trouble() == Trouble::Offline) ...
#pragma once

#include <functional>
#include <optional>
#include <type_traits>

#include "backend/service.h"
#include "engine/object.h"

namespace mirewell {

// Why the game signed in. A renewal goes on with a session that was never left, so no time has passed between.
enum class LoginReason { Renewal, ReturnFromBackground, AppStart };

struct Login {
  GameSession session;
  LoginReason reason = LoginReason::AppStart;
  Moment time() const { return session.expiry - sessionLength; }  // by the back end's clock
};

// Who hears of a login, one after the other. Stamina still reads the login before, which the daily reset then replaces,
// and the session's seconds, which start again after it.
enum class LoginTurn { Stamina, Training, DailyReset, SessionCount, VersionCheck, CloudSave, Wallet, Mail, Support };

// Called at every login of the main scene. For files that listen, at the program's start:
//   const bool readsWallets = onLogin(LoginTurn::Wallet, [](const Login& login) { ... });
bool onLogin(LoginTurn turn, std::function<void(const Login&)> listener);

class GS2GameManager : public Component {
 public:
  static GS2GameManager& Instance();

  // Signs in again. One sign-in runs at a time; what an earlier one could not finish is made up for by the next.
  Task<Result<GameSession>> signIn(LoginReason reason);
  // The session to call the back end with. Waits for a sign-in that is under way, and renews a session that is over.
  Task<Result<GameSession>> session();
  // The back end says that this session is over, whatever the device's clock reads.
  void drop(const GameSession& session);

  void start() override;
};
COMPONENT(GS2GameManager);

// The back end that this game is connected to.
BackendService& backend();

// Calls the back end as the signed-in player. `call` takes the service and the session, and is made once more with a
// new session when the back end calls the first one expired.
template <class Call>
std::invoke_result_t<Call&, BackendService&, GameSession> asPlayer(Call call) {
  GS2GameManager& manager = GS2GameManager::Instance();
  for (bool again = true;; again = false) {
    const Result<GameSession> session = co_await manager.session();
    if (!session) co_return BackendError{session.trouble(), session.message()};
    auto answer = co_await call(backend(), *session);
    if (answer.trouble() != Trouble::Expired || !again) co_return answer;
    manager.drop(*session);
  }
}

}  // namespace mirewell
