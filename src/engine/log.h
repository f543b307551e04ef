// The engine's log. Any thread may write; one hook may listen to what is written.
#pragma once

#include <functional>
#include <string>

namespace mirewell {

enum class LogLevel { Info, Warning, Error };

void log(LogLevel level, const std::string& line);
inline void logInfo(const std::string& line) { log(LogLevel::Info, line); }
inline void logError(const std::string& line) { log(LogLevel::Error, line); }

// Called for every line on the thread that wrote it. An empty hook stops the listening.
using LogHook = std::function<void(LogLevel, const std::string&)>;
void setLogHook(LogHook hook);

// Lines also go to the terminal unless this is off, as it is in tests.
void setLogEcho(bool on);

// Puts the arguments in place of "{0}", "{1}" and so on.
std::string fill(std::string text, std::initializer_list<std::string> arguments);

}  // namespace mirewell
