// The engine's log. Any thread may write, and whoever asks hears what is written.
#pragma once

#include <functional>
#include <memory>
#include <string>

namespace mirewell {

enum class LogLevel { Info, Warning, Error };

void log(LogLevel level, const std::string& line);
inline void logInfo(const std::string& line) { log(LogLevel::Info, line); }
inline void logError(const std::string& line) { log(LogLevel::Error, line); }

// Called for every line on the thread that wrote it, for as long as the result is kept.
using LogHook = std::function<void(LogLevel, const std::string&)>;
[[nodiscard]] std::shared_ptr<void> listenToLog(LogHook hook);
// One such hook that lasts until it is replaced. An empty one stops the listening.
void setLogHook(LogHook hook);

// For a failure that nothing else handles. The game may listen for these to add what it knows; otherwise they are plain
// errors. Main thread only.
void reportFailure(const std::string& line);
void setFailureSink(std::function<void(const std::string&)> sink);

// Lines also go to the terminal unless this is off, as it is in tests.
void setLogEcho(bool on);

// Puts the arguments in place of "{0}", "{1}" and so on.
std::string fill(std::string text, std::initializer_list<std::string> arguments);

}  // namespace mirewell
