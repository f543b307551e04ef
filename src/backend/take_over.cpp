/*
 * Signs in with the given account, reads its game from cloud storage and puts it in place of the
 * device's. Download runs the steps after the sign-in, and their order counts: limit, code, fetch,
 * replace, and the counting last. A copy in one piece is preferred; without one the older separate
 * objects are joined into one text for the same parser. What a step throws, Run_SaveDataDownload
 * turns into Failed.
 */
#include "backend/take_over.h"

#include "backend/cloud_save.h"
#include "backend/settings.h"
#include "backend/sign_in.h"
#include "core/game_logger.h"
#include "engine/log.h"
#include "records/cloud_copy.h"
#include "records/menu_data.h"
#include "records/others_data.h"
#include "records/player_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

const LimitCounter takeOvers{"Limit_Datastore", "DatastoreCount", "DatastoreCount"};
constexpr int mostTakeOvers = 15;
constexpr int daysLeftAfterOlderBackup = 2;
// How much of the work is done after each step.
constexpr double signedIn = 0.2, admitted = 0.3, fetched = 0.9;

// Turns a failed answer into an exception, so that the steps of Download can go straight on with
// the value.
template <class T>
T need(Result<T> answer) {
  if (!answer) throw std::runtime_error(answer.message());
  return std::move(*answer);
}

// Gives its errors back instead of throwing them, since the caller tells an unknown user from a
// wrong password by them.
Task<Result<GameSession>> signInAs(Account account) {
  const BackendSettings& settings = backendSettings();
  const auto client = co_await backend().connect({settings.applicationClientId, settings.applicationClientSecret});
  if (!client) co_return client.error();
  co_return co_await backend().signIn(settings.accountNamespaceName, settings.accountEncryptionKeyId, account);
}

// The steps after the sign-in. What they cannot do, they throw.
class Download {
 public:
  // Keeps only a reference to the request, so the TakeOver must outlive this object and its
  // running task.
  Download(const TakeOver& takeOver, GameSession session) : takeOver_(takeOver), session_(std::move(session)) {}

  Task<TakeOverResult> run() {
    // Asked first and counted last, so that an attempt that fails on the way uses up none of the
    // take-overs. A count of 14 still passes, 15 does not.
    if (co_await takeOversSoFar() >= mostTakeOvers) co_return TakeOverResult::LimitReached;
    if (takeOver_.code && !co_await knowsCode(*takeOver_.code)) {
      logError("認証失敗: 入力されたコードに対応するファイルが見つかりません。");
      co_return TakeOverResult::WrongCode;
    }
    if (takeOver_.code) logInfo("認証成功。データ本体のダウンロードを開始します。");
    takeOver_.onProgress(admitted);
    DraftGame game = co_await fetchGame();
    // Withdrawals are counted anew under the draft's own name of the installation.
    game.of<ShopData>().gs2AccountUserID = session_.userId;
    game.of<ShopData>().gs2AccountPass = takeOver_.account.password;
    takeOver_.onProgress(fetched);
    if (!co_await PlayerDataManager::Instance().replaceWith(std::move(game))) co_return TakeOverResult::Failed;
    if (const auto logger = GameLogger::current()) logger->SetUserIdSafely(session_.userId);
    co_await Run_LimitCountUp();
    co_return TakeOverResult::Done;
  }

 private:
  // A counter that does not exist yet stands for 0; other trouble throws.
  Task<int> takeOversSoFar() {
    const auto count = co_await backend().readCounter(takeOvers, session_);
    co_return count.trouble() == Trouble::Missing ? 0 : need(count);
  }

  // Only logs when the counting is refused: by now the game has been replaced, and the result
  // stays Done.
  Task<> Run_LimitCountUp() {
    const auto count = co_await backend().countUp(takeOvers, session_, 1, mostTakeOvers);
    if (count) co_return;
    logInfo("ユーザーID：" + session_.userId +
            (count.trouble() == Trouble::Full ? "さんのカウンターは上限に達しました"
                                              : "さんのLimitのカウントUpでエラーが発生しました"));
  }

  // None when there is no such object.
  Task<std::optional<std::string>> fetch(CloudPlace place) {
    const auto bytes = co_await backend().download(place.namespaceName, session_, place.objectName);
    co_return bytes.trouble() == Trouble::Missing ? std::nullopt : std::optional(need(bytes));
  }

  // Earlier versions kept a code beside the copies, whose own names must not pass for one.
  Task<bool> knowsCode(std::string code) {
    const auto [space, name] = placeOfCode(code);
    if (co_await backend().download(space, session_, name)) co_return true;
    const auto older = co_await backend().download(manualCopy.namespaceName, session_, code);
    // Stays false unless an older object is found and its field says true.
    bool certified = false;
    LooseFields object{[&](Fields& f) { f("pw_Certification", certified); }};
    if (older) fromJson(*older, object);
    co_return certified;
  }

  Task<DraftGame> fetchGame() {
    // With a code the automatic copies are not looked at, even when the manual copy is missing.
    // Both ways fall back to the older objects of their own namespace.
    if (takeOver_.code) {
      if (const auto text = co_await fetch(manualCopy)) co_return Deserialize_AllSaveData(*text);
    } else if (auto game = co_await fetchAutomaticCopy()) {
      co_return std::move(*game);
    }
    logInfo("新形式データが見つかりません。旧形式(バラバラ)のダウンロードを開始します。");
    const CloudPlace& place = takeOver_.code ? manualCopy : automaticCopies;
    DraftGame game = Deserialize_AllSaveData(co_await joinOlderObjects(place.namespaceName));
    game.of<MenuData>().daysLeftForUpload = daysLeftAfterOlderBackup;
    co_return game;
  }

  // The game that was played on most days. The latest copy may come from an old device that was started once more.
  Task<std::optional<DraftGame>> fetchAutomaticCopy() {
    // The object name serves as a prefix here; listed names that do not begin with it are skipped
    // without a download.
    const auto& [space, start] = automaticCopies;
    std::optional<DraftGame> furthest;
    const auto days = [](DraftGame& game) { return game.of<OthersData>().totalLoginDays; };
    for (const std::string& name : need(co_await backend().listObjects(space, session_))) {
      const auto text = name.starts_with(start) ? co_await fetch({space, name}) : std::nullopt;
      if (!text) continue;
      // A copy that cannot be read is logged and passed over, but a failed download throws and
      // ends the search.
      try {
        DraftGame game = Deserialize_AllSaveData(*text);
        // On a tie the later one in the list wins: of 12, 30 and 30 days the third is kept.
        if (!furthest || days(game) >= days(*furthest)) furthest = std::move(game);
      } catch (const std::exception& error) {
        logError(name + ": " + error.what());
      }
    }
    co_return furthest;
  }

  // Gives the text that a whole copy would have had.
  Task<std::string> joinOlderObjects(std::string space) {
    std::string members;
    double done = admitted;
    for (const auto& [name, section, mayBeMissing] : olderObjects()) {
      const auto text = co_await fetch({space, name});
      // Missing objects count too, so that the share climbs evenly from 0.3 to 0.9, with 6 objects
      // by 0.1 each.
      takeOver_.onProgress(done += (fetched - admitted) / static_cast<double>(olderObjects().size()));
      if (text) {
        LooseFields oneObject{[](Fields&) {}};
        fromJson(*text, oneObject);  // so that it cannot spill into its neighbours
        members += std::string(members.empty() ? "\"" : ",\"") + section + "\":" + *text;
      } else if (mayBeMissing) {
        log(LogLevel::Warning,
            name + std::string(
                       "BackUpDataが存在しない古いデータのため、ダウンロードをスキップして次のデータへ進みます。"));
      } else {
        throw std::runtime_error(name + std::string(" does not exist"));
      }
    }
    co_return "{" + members + "}";
  }

  const TakeOver& takeOver_;
  const GameSession session_;
};

}  // namespace

Task<TakeOverResult> Run_SaveDataDownload(TakeOver takeOver) {
  // Read before the download replaces it, so that the log names the device's own user and not the
  // account asked for.
  const std::string ownId = saved<ShopData>().gs2AccountUserID;
  const auto session = co_await signInAs(takeOver.account);
  if (!session) {
    logError("TitleSceneでのOnLoginErrorのエラーメッセージは" + session.message() + "ユーザーIDは" + ownId);
    if (session.trouble() == Trouble::UnknownUser) co_return TakeOverResult::UnknownUser;
    co_return session.trouble() == Trouble::WrongPassword ? TakeOverResult::WrongPassword : TakeOverResult::Failed;
  }
  takeOver.onProgress(signedIn);
  Download download(takeOver, *session);
  try {
    // Awaited inside the try block, so that what the task throws is caught here.
    co_return co_await download.run();
  } catch (const std::exception& error) {
    logError(ownId + " はダウンロードに失敗しました: " + error.what());
  }
  co_return TakeOverResult::Failed;
}

}  // namespace mirewell
