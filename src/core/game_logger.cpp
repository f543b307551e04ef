/*
 * Passes the game's log on to the diagnostics services: tagged lines as events, other errors as
 * error reports. AnalyticsServiceManager hooks a GameLogger into the log in awake, and from start
 * on waits for the services. Until they are ready, events and the user id are held back;
 * servicesReady delivers the id, and FlushPendingAnalyticsEvents then the events. Sending goes
 * through guarded, so an exception from a service switches the logger off instead of reaching the
 * code that logged.
 */
#include "core/game_logger.h"

#include <algorithm>
#include <mutex>

#include "engine/text_layout.h"
#include "engine/world.h"

namespace mirewell {
namespace {

// Marks the logger's own errors, which come back through HandleEngineLog and must not be sent on.
constexpr const char* ownMark = "[GL]";
// When this many are waiting, the earliest are kept and later ones dropped.
constexpr size_t mostPendingEvents = 64;
constexpr size_t longestEventName = 40;
constexpr int longestValue = 100, mostValues = 3;  // characters of an event's parameter, and parameters

std::mutex currentLock;
std::shared_ptr<GameLogger> currentLogger;

// A static inside the function exists from the first call on, so playerIsKnownTo can be called
// even while other statics are being set up.
std::function<LogIdentity()>& playerSource() {
  static std::function<LogIdentity()> source = [] { return LogIdentity{.userId = ""}; };
  return source;
}

// The services count in 16-bit units, of which rare characters take two.
int unitsOf(char32_t character) { return character > 0xffff ? 2 : 1; }

// Turns ASCII letters to lower case and keeps digits. Anything else gives one underscore per
// 16-bit unit: one for a kana, two for an emoji.
std::string sanitized(std::string_view tag) {
  std::string name;
  while (!tag.empty()) {
    const char32_t character = nextCharacter(tag);
    if (character >= 'A' && character <= 'Z') {
      name += static_cast<char>(character - 'A' + 'a');
    } else if ((character >= 'a' && character <= 'z') || (character >= '0' && character <= '9')) {
      name += static_cast<char>(character);
    } else {
      name.append(static_cast<size_t>(unitsOf(character)), '_');
    }
  }
  return name;
}

}  // namespace

// --- the logger ------------------------------------------------------------------------------------------------------

std::shared_ptr<GameLogger> GameLogger::current() {
  const std::lock_guard guard(currentLock);
  return currentLogger;
}

void GameLogger::setCurrent(std::shared_ptr<GameLogger> logger) {
  const std::lock_guard guard(currentLock);
  currentLogger = std::move(logger);
}

// The first failure of a service ends all sending until the game is started again.
void GameLogger::guarded(const std::string& step, const std::function<void()>& call) {
  try {
    call();
  } catch (const std::exception& error) {
    // Set before logging, since the log line comes back to this logger.
    disabled_ = true;
    logError(std::string(ownMark) + "[GameLogger] " + step + "失敗・以降無効化: " + error.what());
  }
}

void GameLogger::HandleEngineLog(LogLevel level, const std::string& line) {
  if (isEvent(line)) return TrySendToAnalytics(line);
  if (level != LogLevel::Error || line.starts_with(ownMark)) return;
  if (sends()) guarded("エンジンログフックでの送信", [&] { services_->recordError(line); });
}

void GameLogger::TrySendToCrashReports(const LogIdentity& who, const std::string& message) {
  if (!sends()) return;
  guarded("クラッシュレポート送信", [&] {
    services_->setCrashReportUserId(who.userId);
    services_->setCrashReportKey("paid_rainbow_crystal", std::to_string(who.paidCrystals));
    services_->setCrashReportKey("free_rainbow_crystal", std::to_string(who.freeCrystals));
    services_->recordError(message);
  });
}

void GameLogger::TrySendToAnalytics(const std::string& line) {
  // Lines may be logged on any thread, while analytics wants the main one. The line is copied, as
  // the caller's may be gone by then.
  tasks_.onMain([this, line] { DoSendToAnalytics(line); });
}

void GameLogger::DoSendToAnalytics(const std::string& line) {
  if (disabled_) return;
  if (!ready_) {
    if (!line.empty() && pendingEvents_.size() < mostPendingEvents) pendingEvents_.push_back(line);
    return;
  }
  guarded("Analytics送信",
          [&] { services_->logEvent(ExtractAnalyticsEventName(line), BuildAnalyticsMessageParameters(line)); });
}

void GameLogger::SetUserIdSafely(const std::string& id) {
  if (id.empty() || disabled_) return;
  if (!ready_) {
    pendingUserId_ = id;
    return;
  }
  guarded("SetUserId", [&] {
    services_->setCrashReportUserId(id);
    services_->setAnalyticsUserId(id);
  });
}

void GameLogger::servicesReady(std::shared_ptr<DiagnosticsServices> services) {
  services_ = std::move(services);
  ready_ = true;
  const std::string id = std::exchange(pendingUserId_, {});
  if (id.empty()) return;
  guarded("遅延クラッシュレポート SetUserId", [&] { services_->setCrashReportUserId(id); });
  // The call before this one may just have switched the logger off.
  if (!disabled_) guarded("遅延Analytics SetUserId", [&] { services_->setAnalyticsUserId(id); });
}

void GameLogger::FlushPendingAnalyticsEvents() {
  // The list is emptied before the loop: if this is called too early, DoSendToAnalytics puts the
  // lines back into it.
  for (const std::string& line : std::exchange(pendingEvents_, {})) DoSendToAnalytics(line);
}

bool GameLogger::isEvent(std::string_view line) { return line.starts_with("[ACTION]") || line.starts_with("[ALERT]"); }

// "[ACTION][Shop Open] 3" becomes action_shop_open. Without two adjoining tags, neither of them
// empty, the line counts as action_unknown.
std::string GameLogger::ExtractAnalyticsEventName(std::string_view line) {
  const size_t firstEnd = line.find(']');
  const size_t secondEnd = firstEnd == line.npos ? line.npos : line.find(']', firstEnd + 1);
  const bool tagged = line.starts_with('[') && secondEnd != line.npos && line[firstEnd + 1] == '[';
  if (!tagged || firstEnd < 2 || secondEnd < firstEnd + 3) return "action_unknown";
  const auto first = line.substr(1, firstEnd - 1), second = line.substr(firstEnd + 2, secondEnd - firstEnd - 2);
  const std::string name = sanitized(first) + "_" + sanitized(second);
  const bool startsWithLetter = name.front() >= 'a' && name.front() <= 'z';
  // The prefix makes a name begin with a letter, and the cut comes last so that it counts the
  // prefix. The name is plain ASCII by now, so no character is split.
  return ((startsWithLetter ? "" : "a_") + name).substr(0, longestEventName);
}

// 250 letters become values of 100, 100 and 50, and what goes beyond the third value is dropped. A
// two-unit character that would bring a value to 101 moves whole to the next one. An empty line
// still gives an empty message_1.
std::vector<EventParameter> GameLogger::BuildAnalyticsMessageParameters(std::string_view line) {
  std::vector<EventParameter> parameters{{"message_1", ""}};
  int units = 0;
  while (!line.empty()) {
    const std::string_view rest = line;
    const int size = unitsOf(nextCharacter(line));
    if (units + size > longestValue) {
      if (parameters.size() == mostValues) break;
      parameters.push_back({"message_" + std::to_string(parameters.size() + 1), ""});
      units = 0;
    }
    // nextCharacter has shortened the line, so the difference in size is the bytes of that one
    // character.
    parameters.back().value += rest.substr(0, rest.size() - line.size());
    units += size;
  }
  return parameters;
}

// --- its place in the game -------------------------------------------------------------------------------------------

bool playerIsKnownTo(std::function<LogIdentity()> source) {
  playerSource() = std::move(source);
  return true;
}

void AnalyticsServiceManager::awake() {
  logger_ = std::make_shared<GameLogger>(world().tasks);
  GameLogger::setCurrent(logger_);
  listening_ = listenToLog(
      [logger = logger_](LogLevel level, const std::string& line) { logger->HandleEngineLog(level, line); });
  setFailureSink(BacktraceLogger::LogWithRCValue);
  // Refers to this object, so onDestroy has to take it back.
  setLogIdentity([this] { return identity(); });
}

void AnalyticsServiceManager::onDestroy() {
  setLogIdentity(nullptr);
  setFailureSink(nullptr);
  listening_.reset();
  GameLogger::setCurrent(nullptr);
}

void AnalyticsServiceManager::start() {
  if (!services) services = diagnosticsInFile(world().tasks, world().saveFolder);
  routine(getReady());
}

Task<> AnalyticsServiceManager::getReady() {
  const std::string status = co_await services->checkAndFixDependencies();
  if (status != DiagnosticsServices::available) {
    logError("[AnalyticsServiceManager] 診断サービスを利用できません: " + status);
    // The logger isn't made ready then: events fill the waiting list and are not sent.
    co_return;
  }
  services->enableAnalytics();
  logger_->servicesReady(services);
  // Comes after servicesReady, so that the id goes out at once, and before the flush, so that the
  // waiting events follow it.
  TryRegisterCrashReportUser();
  logger_->FlushPendingAnalyticsEvents();
}

void AnalyticsServiceManager::TryRegisterCrashReportUser() {
  try {
    const std::string id = playerSource()().userId;
    logger_->SetUserIdSafely(id.empty() ? world().phone->preference(cachedUserId) : id);
  } catch (const std::exception& error) {
    logError(std::string("[AnalyticsServiceManager] クラッシュレポートユーザー登録に失敗: ") + error.what());
  }
}

LogIdentity AnalyticsServiceManager::identity() {
  LogIdentity who = playerSource()();
  if (!who.userId.empty()) return who;
  const std::string cached = world().phone->preference(cachedUserId);
  // The suffix tells an id remembered on the phone from one that the player's data gave.
  who.userId = cached.empty() ? LogIdentity{}.userId : cached + "_(from_prefs)";
  return who;
}

}  // namespace mirewell
