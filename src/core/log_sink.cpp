#include "core/log_sink.h"

#include "engine/log.h"

namespace mirewell {
namespace {

std::function<LogIdentity()> identitySource;

}  // namespace

void setLogIdentity(std::function<LogIdentity()> source) { identitySource = std::move(source); }

LogIdentity logIdentity() { return identitySource ? identitySource() : LogIdentity{"unknown", -1, -1}; }

void BacktraceLogger::LogWithRCValue(const std::string& message) { logError(message); }

}  // namespace mirewell
