#include "engine/log.h"

#include <atomic>
#include <cstdio>
#include <memory>
#include <mutex>

namespace mirewell {
namespace {

std::mutex hookLock;
std::shared_ptr<LogHook> hook;
std::atomic<bool> echo = true;

std::shared_ptr<LogHook> currentHook() {
  const std::lock_guard guard(hookLock);
  return hook;
}

}  // namespace

void log(LogLevel level, const std::string& line) {
  if (echo) std::fprintf(stderr, "%s%s\n", level == LogLevel::Error ? "! " : "", line.c_str());
  if (const auto listener = currentHook()) (*listener)(level, line);
}

void setLogHook(LogHook listener) {
  const std::lock_guard guard(hookLock);
  hook = listener ? std::make_shared<LogHook>(std::move(listener)) : nullptr;
}

void setLogEcho(bool on) { echo = on; }

std::string fill(std::string text, std::initializer_list<std::string> arguments) {
  std::string filled;
  for (size_t at = 0; at < text.size(); ++at) {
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
