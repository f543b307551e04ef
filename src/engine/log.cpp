/*
 * Sends each line to stderr and to the hooks still alive. The list holds weak pointers, so a
 * listener leaves by dropping what listenToLog gave it. log copies out strong ones under the lock
 * and calls them after it is released.
 */
#include "engine/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <vector>

namespace mirewell {
namespace {

std::mutex hookLock;
std::vector<std::weak_ptr<LogHook>> hooks;
std::atomic<bool> echo = true;
std::function<void(const std::string&)> failureSink;

// A hook may write to the log itself, so none is called under the lock.
std::vector<std::shared_ptr<LogHook>> currentHooks() {
  const std::lock_guard guard(hookLock);
  std::vector<std::shared_ptr<LogHook>> listening;
  for (const auto& hook : hooks) {
    if (auto live = hook.lock()) listening.push_back(std::move(live));
  }
  return listening;
}

}  // namespace

void log(LogLevel level, const std::string& line) {
  if (echo) std::fprintf(stderr, "%s%s\n", level == LogLevel::Error ? "! " : "", line.c_str());
  for (const auto& hook : currentHooks()) (*hook)(level, line);
}

std::shared_ptr<void> listenToLog(LogHook hook) {
  const auto listening = std::make_shared<LogHook>(std::move(hook));
  const std::lock_guard guard(hookLock);
  // Entries whose owner has gone are cleared out here, so the list does not grow with every
  // listener there ever was.
  std::erase_if(hooks, [](const auto& old) { return old.expired(); });
  hooks.push_back(listening);
  return listening;
}

void setLogHook(LogHook hook) {
  static std::shared_ptr<void> listening;
  // The new hook is listed before the old one is dropped, so no line falls between them.
  listening = hook ? listenToLog(std::move(hook)) : nullptr;
}

void reportFailure(const std::string& line) { failureSink ? failureSink(line) : logError(line); }

void setFailureSink(std::function<void(const std::string&)> sink) { failureSink = std::move(sink); }

void setLogEcho(bool on) { echo = on; }

std::string fill(std::string text, std::initializer_list<std::string> arguments) {
  std::string filled;
  for (size_t at = 0; at < text.size(); ++at) {
    // Reads a single digit. A character below '0' wraps round to a huge number, so it stays as
    // written, as does "{7}" with two arguments. Inserted arguments are not searched again.
    const size_t number = at + 2 < text.size() && text[at] == '{' && text[at + 2] == '}' ? text[at + 1] - '0' : 10;
    if (number < arguments.size()) {
      filled += arguments.begin()[number];
      at += 2;
    } else {
      filled += text[at];
    }
  }
  return filled;
}

}  // namespace mirewell
