// The two services outside that the people who look after the game watch: one counts events, one collects errors.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/task.h"

namespace mirewell {

struct EventParameter {
  std::string name, value;
};

// Each call may throw; the game then leaves the services alone until it is started again.
class DiagnosticsServices {
 public:
  virtual ~DiagnosticsServices() = default;

  // Gets both ready. Gives `available`, or a word for what is missing.
  static constexpr const char* available = "Available";
  virtual Task<std::string> checkAndFixDependencies() = 0;

  // Analytics, called on the main thread.
  virtual void enableAnalytics() = 0;
  virtual void setAnalyticsUserId(const std::string& id) = 0;
  virtual void logEvent(const std::string& name, const std::vector<EventParameter>& parameters) = 0;

  // Crash reports, called on any thread. User id and keys go with every later error.
  virtual void setCrashReportUserId(const std::string& id) = 0;
  virtual void setCrashReportKey(const std::string& key, const std::string& value) = 0;
  virtual void recordError(const std::string& text) = 0;
};

// Stands in for both on machines without them: a line for each event and error in the file `diagnostics.log`, written
// in the background. A full file makes room by taking the place of the one before it.
std::shared_ptr<DiagnosticsServices> diagnosticsInFile(Tasks& tasks, const std::string& folder);
void forgetDiagnostics(const std::string& folder);  // deletes both

}  // namespace mirewell
