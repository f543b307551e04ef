// Carries the log to the services outside. A line's first characters say where it goes: "[ACTION]" and "[ALERT]" lines
// are events for the analytics, the logger's own "[GL]" lines stay here, and every other error is a crash report.
#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/diagnostics_services.h"
#include "core/log_sink.h"
#include "engine/log.h"
#include "engine/object.h"

namespace mirewell {

// The phone's preference that remembers the first account's id, also when the save files are gone.
constexpr const char* cachedUserId = "gs2_account_user_id_cache";

class GameLogger {
 public:
  explicit GameLogger(Tasks& tasks) : tasks_(tasks) {}
  // The running game's own; none while no game runs.
  static std::shared_ptr<GameLogger> current();
  static void setCurrent(std::shared_ptr<GameLogger> logger);

  // Any thread may call these.
  void HandleEngineLog(LogLevel level, const std::string& line);
  void TrySendToAnalytics(const std::string& line);  // kept until the services are ready
  void TrySendToCrashReports(const LogIdentity& who, const std::string& message);

  // Main thread. An id that comes before the services are ready is kept for them.
  void SetUserIdSafely(const std::string& id);
  void servicesReady(std::shared_ptr<DiagnosticsServices> services);
  void FlushPendingAnalyticsEvents();

  static bool isEvent(std::string_view line);
  // "[ACTION][Loading] ..." is action_loading.
  static std::string ExtractAnalyticsEventName(std::string_view line);
  // The line in pieces as long as a parameter may be; its end is dropped when they do not suffice.
  static std::vector<EventParameter> BuildAnalyticsMessageParameters(std::string_view line);

 private:
  void DoSendToAnalytics(const std::string& line);
  void guarded(const std::string& step, const std::function<void()>& call);
  bool sends() const { return ready_ && !disabled_; }

  Tasks& tasks_;
  std::shared_ptr<DiagnosticsServices> services_;  // not touched before `ready_` is set, nor changed after it
  std::atomic<bool> ready_ = false, disabled_ = false;
  std::string pendingUserId_;
  std::deque<std::string> pendingEvents_;
};

// Stands on the world's root, from before the first scene to the end of the game: listens to the log, tells it who is
// playing, and gets the services ready.
class AnalyticsServiceManager : public Component {
 public:
  void awake() override;
  void start() override;
  void onDestroy() override;

  // The file in the save folder, unless something else is put here before the first step.
  std::shared_ptr<DiagnosticsServices> services;

 private:
  Task<> getReady();
  void TryRegisterCrashReportUser();
  LogIdentity identity();

  std::shared_ptr<GameLogger> logger_;
  std::shared_ptr<void> listening_;
};
COMPONENT(AnalyticsServiceManager);

// Whoever keeps the player's id and balances says here how to read them. Until an account exists the id is empty.
bool playerIsKnownTo(std::function<LogIdentity()> source);

}  // namespace mirewell
