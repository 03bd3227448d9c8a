// LoggerHandler: takes lines to the engine's log, and hands every line of that log to the sinks on the main
// thread.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "framework/core/n_logger.h"

namespace Brimwork {

/// One line as the sinks see it.
class LogInfo {
 public:
  LogInfo(LogSeverity severity, std::string message, std::string stack)
      : Severity(severity), Message(std::move(message)), EngineCallStack(std::move(stack)) {}

  LogSeverity Severity;
  std::string Message;  // with the channel's tag at its end
  std::string EngineCallStack;

  // Both are worked out anew on each call.
  std::string Channel() const;
  std::string MessageWithoutChannel() const;
};

/// A sink of log lines.
class ILogger {
 public:
  virtual ~ILogger() = default;
  virtual void Log(const LogInfo& logInfo) = 0;
};

class LoggerHandler {
 public:
  /// From any thread. Lines written while a line is handled on the same thread are dropped.
  static void Log(std::string_view channel, LogSeverity severity, std::string_view message,
                  std::span<const FormatArgument> arguments = {});
  static void SetSeverity(int severity);
  /// With `populateWithExistingMessages` the sink first gets the last thousand lines.
  static void AddLogger(const std::shared_ptr<ILogger>& logger, bool populateWithExistingMessages);
  static void RemoveLogger(const std::shared_ptr<ILogger>& logger);
  /// Takes the engine's lines again, after somebody else has set a hook.
  static void TakeHook();
  /// Delivers what was queued; once a frame on the main thread.
  static void Update();
};

}  // namespace Brimwork
