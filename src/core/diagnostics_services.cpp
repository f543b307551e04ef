/*
 * Writes events and errors as single lines to a log file, which is set aside for a new one when it
 * is full. Each call builds its line on the caller's thread and hands it to the pool, where
 * LogFile appends it. A failure there can't reach the call that caused it, so it is kept and
 * thrown at the next write. It is never cleared, so later lines are refused as well.
 */
#include "core/diagnostics_services.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <map>
#include <mutex>
#include <system_error>

#include "engine/clock.h"

namespace mirewell {
namespace {

constexpr uintmax_t fullSize = 1 << 20;
constexpr const char *logFile = "/diagnostics.log", *olderLog = "/diagnostics.log.old";

// Writes on the pool thread. What goes wrong there is told to whoever writes next.
class LogFile {
 public:
  explicit LogFile(const std::string& folder) : folder_(folder), path_(folder + logFile) {}

  void append(const std::string& text) {
    try {
      std::error_code none;
      // For a missing file file_size gives the largest number and sets the error, so without the
      // second test rename would be tried and throw. The size is taken before writing, so a file
      // may pass the limit by its last text.
      if (std::filesystem::file_size(path_, none) >= fullSize && !none) {
        std::filesystem::rename(path_, folder_ + olderLog);
      }
      write(text);
    } catch (const std::exception& error) {
      const std::lock_guard guard(lock_);
      failure_ = error.what();
    }
  }

  std::string failure() const {
    const std::lock_guard guard(lock_);
    return failure_;
  }

 private:
  void write(const std::string& text) const {
    const int file = ::open(path_.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    const bool written = file >= 0 && ::write(file, text.data(), text.size()) == static_cast<ssize_t>(text.size());
    // Taken before close, which may set errno itself.
    const std::error_code problem(errno, std::generic_category());
    if (file >= 0) ::close(file);
    if (!written) throw std::system_error(problem, path_);
  }

  const std::string folder_, path_;
  mutable std::mutex lock_;
  std::string failure_;
};

std::string onOneLine(std::string text) {
  // The replacement holds no line break, so searching on from the same place comes to an end.
  for (size_t at = 0; (at = text.find('\n', at)) != std::string::npos;) text.replace(at, 1, "\\n");
  return text;
}

class DiagnosticsInFile final : public DiagnosticsServices {
 public:
  DiagnosticsInFile(Tasks& tasks, const std::string& folder)
      : tasks_(tasks), file_(std::make_shared<LogFile>(folder)) {}

  Task<std::string> checkAndFixDependencies() override {
    // An empty text creates the file and shows whether it can be opened, without adding a line.
    co_await onPool([file = file_] { file->append(""); });
    const std::string failure = file_->failure();
    co_return failure.empty() ? available : failure;
  }

  void enableAnalytics() override {}
  void setAnalyticsUserId(const std::string& id) override { analyticsUser_ = id; }
  void logEvent(const std::string& name, const std::vector<EventParameter>& parameters) override {
    std::string line = "event " + name + " user=" + analyticsUser_;
    for (const auto& [key, value] : parameters) line += " " + key + "=" + value;
    write(line);
  }

  void setCrashReportUserId(const std::string& id) override { setCrashReportKey("user", id); }
  void setCrashReportKey(const std::string& key, const std::string& value) override {
    // Errors may be recorded on any thread, so the keys need the lock; analyticsUser_ is used on
    // the main thread alone and has none.
    const std::lock_guard guard(lock_);
    errorKeys_[key] = value;
  }
  void recordError(const std::string& text) override {
    std::string line = "error";
    {
      const std::lock_guard guard(lock_);
      for (const auto& [key, value] : errorKeys_) line += " " + key + "=" + value;
    }
    write(line + " " + text);
  }

 private:
  void write(const std::string& line) {
    if (const std::string failure = file_->failure(); !failure.empty()) throw std::runtime_error(failure);
    const std::string time = localText(Clock().now(), "%Y-%m-%d %H:%M:%S ");
    // The time is that of the call, not of the writing. The task shares the file, which may so
    // outlive this object.
    tasks_.toPool([file = file_, text = time + onOneLine(line) + "\n"] { file->append(text); }, [] {});
  }

  Tasks& tasks_;
  std::shared_ptr<LogFile> file_;
  std::string analyticsUser_;
  std::mutex lock_;
  std::map<std::string, std::string> errorKeys_;
};

}  // namespace

std::shared_ptr<DiagnosticsServices> diagnosticsInFile(Tasks& tasks, const std::string& folder) {
  return std::make_shared<DiagnosticsInFile>(tasks, folder);
}

void forgetDiagnostics(const std::string& folder) {
  std::error_code staysThen;
  // The error code keeps remove from throwing, and a file that is not there is simply passed over.
  for (const char* file : {logFile, olderLog}) std::filesystem::remove(folder + file, staysThen);
}

}  // namespace mirewell
