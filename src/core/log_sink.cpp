/*
 * Adds the player's id and crystal balances to a message, writes it to the engine's log and hands
 * it to the current GameLogger, as an event or as a crash report. The source of the identity is
 * called only on the thread that set it; its last answer is kept under a lock for the other
 * threads.
 */
#include "core/log_sink.h"

#include <atomic>
#include <mutex>
#include <thread>

#include "core/game_logger.h"
#include "engine/log.h"

namespace mirewell {
namespace {

std::function<LogIdentity()> identitySource;
std::atomic<std::thread::id> sourceThread;

std::mutex answerLock;
LogIdentity lastAnswer;

LogIdentity askSource() {
  try {
    return identitySource();
  } catch (const std::exception&) {
    // A failing source must not make logging fail, so the line then carries the default identity.
    return {};
  }
}

}  // namespace

void setLogIdentity(std::function<LogIdentity()> source) {
  identitySource = std::move(source);
  sourceThread = identitySource ? std::this_thread::get_id() : std::thread::id();
  const std::lock_guard guard(answerLock);
  lastAnswer = {};
}

LogIdentity logIdentity() {
  // Before a source is set, `sourceThread` equals no running thread's id, so callers get the
  // default: "unknown" and -1.
  if (sourceThread.load() != std::this_thread::get_id()) {
    const std::lock_guard guard(answerLock);
    return lastAnswer;
  }
  const LogIdentity answer = askSource();
  const std::lock_guard guard(answerLock);
  return lastAnswer = answer;
}

void BacktraceLogger::LogWithRCValue(const std::string& message) {
  const LogIdentity who = logIdentity();
  const std::string paid = std::to_string(who.paidCrystals), free = std::to_string(who.freeCrystals);
  log(message.starts_with("[ACTION]") ? LogLevel::Info : LogLevel::Error,
      fill("[GL]ユーザーID{0}のログ内容は：{1}、虹結晶の有償残高は{2}、無償残高は{3}です。",
           {who.userId, message, paid, free}));
  const auto logger = GameLogger::current();
  if (!logger) return;
  if (GameLogger::isEvent(message)) {
    logger->TrySendToAnalytics(fill("{0} ユーザーID:{1} 虹結晶有償:{2} 無償:{3}", {message, who.userId, paid, free}));
  } else {
    logger->TrySendToCrashReports(who, message);
  }
}

}  // namespace mirewell
