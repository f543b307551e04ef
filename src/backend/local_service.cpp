/*
 * Answers the calls of BackendService from a BackendStore in a folder. Each method packs its
 * arguments into a lambda and gives it to ask, which measures the call and reports it to the
 * tracer. In between, answerTo runs the lambda on the pool: it opens the store if need be, lets
 * admit decide, does the work and turns exceptions into a BackendError. The lambdas capture by
 * value, since they run apart from the method that made them.
 */
#include "backend/local_service.h"

#include "backend/api_tracer.h"
#include "backend/backend_store.h"
#include "backend/mail.h"
#include "core/tables.h"
#include "engine/world.h"

namespace mirewell {

void fields(Fields& f, Mail& mail) {
  f("item", mail.item);
  f("amount", mail.amount);
  f("text", mail.text);
}

namespace {

const std::vector<Mail>& welcomeMail() {
  return masterTable([] { return readList<Mail>("backend/backend.json", "welcomeMail"); });
}

// Opened by the first call, and anew, which mends it, after a failure or when another installation has restored it.
struct OpenStore {
  explicit OpenStore(std::string at) : folder(std::move(at)) {}
  // Kept beside the store, because it is needed to open the store again after a reset.
  const std::string folder;
  std::optional<BackendStore> store;
};

class LocalService final : public BackendService {
 public:
  // Nothing is opened yet, so a folder that cannot be used shows up as the answer to the first
  // call and not as an exception here.
  explicit LocalService(const std::string& folder) : open_(std::make_shared<OpenStore>(folder)) {}

  // Whoever can open the file is a client.
  Task<Result<>> connect(ClientCredential) override {
    // The work is empty, but the call still opens the store and passes admit, so it fails when
    // either of them does.
    return ask("connect", [](BackendStore&, Moment) {});
  }
  Task<Result<Account>> createAccount(std::string space) override {
    // The welcome mail is fetched while the lambda is made, and the copy travels with it, so the
    // pool does not touch the table.
    return ask("createAccount", [=, mails = welcomeMail()](BackendStore& store, Moment now) {
      std::vector<Letter> welcome;
      for (const Mail& mail : mails) {
        // The expiry counts from the back end's time, which may be ahead of the device's.
        welcome.push_back({mailNamespace, writeMail(mail), now + mailThatStays});
      }
      return store.createAccount(space, welcome);
    });
  }
  Task<Result<>> restoreAccount(std::string space, Account account) override {
    // No welcome letters are passed, so restoring an account does not hand out the welcome gifts
    // once more.
    return ask("restoreAccount", [=](BackendStore& store, Moment) { store.addAccount(space, account); });
  }
  // The file keeps hashes, so that it needs no key for the password.
  Task<Result<GameSession>> signIn(std::string space, std::string, Account account) override {
    return ask("signIn", [=](BackendStore& store, Moment now) { return store.signIn(space, account, now); });
  }

  Task<Result<Wallet>> readWallet(std::string space, GameSession session, int slot) override {
    return ask("readWallet", [=](BackendStore& store, Moment now) {
      // The session is turned into a user id first; if that throws, the wallet is not read. The
      // other calls with a session keep to the same order.
      return store.readWallet(space, store.player(session, now), slot);
    });
  }
  Task<Result<Withdrawal>> withdraw(GameSession session, int slot, std::vector<Draft> drafts,
                                    Deliveries deliveries) override {
    return ask("withdraw", [=](BackendStore& store, Moment now) {
      return store.withdraw(store.player(session, now), slot, drafts, deliveries, now);
    });
  }
  Task<Result<>> returnUndelivered(GameSession session, Deliveries deliveries) override {
    return ask("returnUndelivered", [=](BackendStore& store, Moment now) {
      store.returnUndelivered(store.player(session, now), deliveries, now);
    });
  }

  Task<Result<>> upload(std::string space, GameSession session, std::string name, std::string bytes) override {
    return ask("upload",
               [=](BackendStore& store, Moment now) { store.upload(space, store.player(session, now), name, bytes); });
  }
  Task<Result<std::string>> download(std::string space, GameSession session, std::string name) override {
    return ask("download", [=](BackendStore& store, Moment now) {
      return store.download(space, store.player(session, now), name);
    });
  }

  Task<Result<std::vector<std::string>>> listObjects(std::string space, GameSession session) override {
    return ask("listObjects",
               [=](BackendStore& store, Moment now) { return store.listObjects(space, store.player(session, now)); });
  }

  Task<Result<int>> readCounter(LimitCounter counter, GameSession session) override {
    return ask("readCounter",
               [=](BackendStore& store, Moment now) { return store.readCounter(counter, store.player(session, now)); });
  }
  Task<Result<int>> countUp(LimitCounter counter, GameSession session, int amount, int maximum) override {
    return ask("countUp", [=](BackendStore& store, Moment now) {
      // The maximum goes along with the amount, so that the limit need not rest on an earlier
      // readCounter, which another installation may have outdated.
      return store.countUp(counter, store.player(session, now), amount, maximum);
    });
  }

  Task<Result<>> receiveGlobalMessages(std::string space, GameSession session) override {
    return ask("receiveGlobalMessages", [=](BackendStore& store, Moment now) {
      store.receiveGlobalMessages(space, store.player(session, now), now);
    });
  }
  Task<Result<std::vector<MailMessage>>> listMessages(std::string space, GameSession session) override {
    return ask("listMessages", [=](BackendStore& store, Moment now) {
      return store.listMessages(space, store.player(session, now), now);
    });
  }
  Task<Result<>> readMessage(std::string space, GameSession session, std::string name) override {
    return ask("readMessage",
               [=](BackendStore& store, Moment now) { store.readMessage(space, store.player(session, now), name); });
  }
  Task<Result<>> deleteMessage(std::string space, GameSession session, std::string name) override {
    return ask("deleteMessage",
               [=](BackendStore& store, Moment now) { store.deleteMessage(space, store.player(session, now), name); });
  }

  Task<Result<std::vector<NamedVersion>>> checkVersions(std::string space, GameSession session,
                                                        std::vector<NamedVersion> versions) override {
    return ask("checkVersions", [=](BackendStore& store, Moment now) {
      // Called only for its check of the session. The id is dropped, because the versions belong
      // to the namespace and not to a player.
      store.player(session, now);
      return store.checkVersions(space, versions);
    });
  }

 private:
  // Work that returns a Wallet gives Result<Wallet>; work that returns nothing gives
  // Result<std::monostate>, which is Result<>.
  template <class Work>
  using Answer = Result<std::conditional_t<std::is_void_v<std::invoke_result_t<Work, BackendStore&, Moment>>,
                                           std::monostate, std::invoke_result_t<Work, BackendStore&, Moment>>>;

  // The operation's name is also what admit receives and what failNext is given, so both must
  // spell it alike: failNext("withdraw", ...) is meant for the next ask("withdraw", ...).
  template <class Work>
  Task<Answer<Work>> ask(const char* operation, Work work) {
    const Clock& clock = World::current().clock;
    const double begun = clock.stopwatch();
    // The device's time is read here, before the work goes to the pool. The measured time includes
    // the wait for the pool and any opening of the store.
    Answer<Work> answer = co_await answerTo(operation, std::move(work), clock.now());
    Gs2ApiTracer::Add(operation, static_cast<bool>(answer), clock.stopwatch() - begun, clock.now());
    co_return answer;
  }

  // A file that cannot be used is a back end that cannot be reached.
  template <class Work>
  auto answerTo(const char* operation, Work work, Moment deviceNow) {
    // The lambda holds its own share of the open store and does not use the service itself, so a
    // running call can outlast the service.
    return onPool([=, open = open_]() -> Answer<Work> {
      try {
        // Checked at every call, since another installation may replace the file between two of
        // them. The old store is destroyed before the new one opens, and if that throws, none is
        // left.
        if (!open->store || open->store->wasReplaced()) open->store.emplace(open->folder);
        const Moment now = open->store->admit(operation, deviceNow);
        // Work without a result has no value to wrap, so it is run for its effect and an empty
        // success is returned.
        if constexpr (std::is_same_v<Answer<Work>, Result<>>) {
          work(*open->store, now);
          return {};
        } else {
          return work(*open->store, now);
        }
      } catch (const BackendRefusal& refusal) {
        return BackendError{refusal.trouble, refusal.what()};
      } catch (const std::exception& failure) {
        // Closes the store, so that the next call opens it anew.
        open->store.reset();
        return BackendError{Trouble::Offline, failure.what()};
      }
    });
  }

  const std::shared_ptr<OpenStore> open_;
};

}  // namespace

std::unique_ptr<BackendService> localService(const std::string& folder) {
  return std::make_unique<LocalService>(folder);
}

}  // namespace mirewell
