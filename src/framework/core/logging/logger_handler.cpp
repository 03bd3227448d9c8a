// The way of a log line: into the engine's log, back through its hook, and on to the sinks.
#include "framework/core/logging/logger_handler.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <mutex>
#include <vector>

#include "engine/log.h"

namespace Brimwork {

namespace {

constexpr std::string_view TagBegin = "<color=\"";
constexpr std::string_view TagEnd = "\"></color>";
constexpr size_t _maxMessageToKeep = 1000;

struct LogMessage {
  std::string logString;
  std::string stackTrace;
  engine::LogKind logType;
};

struct Handler {
  std::atomic<int> _currentSeverity = 0;
  std::recursive_mutex _locker;  // the engine's hook runs inside the call that writes the line
  std::vector<std::shared_ptr<ILogger>> _loggers;
  std::deque<std::shared_ptr<const LogInfo>> _recentMessages;
  std::deque<LogMessage> _logQueue;
  bool _alreadyLogging = false;

  Handler() { TakeHook(); }

  void TakeHook() {
    engine::SetLogHook([this](auto kind, auto text, auto stack) { EngineLogHandler(kind, text, stack); });
  }

  void EngineLogHandler(engine::LogKind kind, std::string_view text, std::string_view stack) {
    std::lock_guard guard(_locker);
    _logQueue.push_back({std::string(text), std::string(stack), kind});
  }
};

Handler& TheHandler() {
  static Handler& handler = *std::make_unique<Handler>().release();  // lines may come until the process ends
  return handler;
}

/// Lines count from the program's start, before anybody writes or listens here.
[[maybe_unused]] const Handler& hooked = TheHandler();

/// Set while a line is accepted or delivered: what is written meanwhile by the same thread is dropped.
class Logging {
 public:
  explicit Logging(Handler& handler) : _handler(handler), _isNested(handler._alreadyLogging) {
    handler._alreadyLogging = true;
  }
  ~Logging() { _handler._alreadyLogging = _isNested; }
  bool IsNested() const { return _isNested; }

 private:
  Handler& _handler;
  bool _isNested;
};

LogSeverity GetSeverityByType(engine::LogKind kind) {
  switch (kind) {
    case engine::LogKind::Error:
    case engine::LogKind::Exception:
      return LogSeverity::Error;
    case engine::LogKind::Assert:
      return LogSeverity::Assert;
    case engine::LogKind::Warning:
      return LogSeverity::Warning;
    default:
      return LogSeverity::Message;
  }
}

void ForwardToEngine(LogSeverity severity, std::string_view text) {
  switch (severity) {
    case LogSeverity::Trace:
    case LogSeverity::Message:
      return engine::Log(engine::LogKind::Message, text);
    case LogSeverity::Warning:
      return engine::Log(engine::LogKind::Warning, text);
    case LogSeverity::Error:
    case LogSeverity::Assert:
      return engine::Log(engine::LogKind::Error, text);
    default:
      return;
  }
}

/// The last tag of a message: on the last line that has one, from the first beginning to the last end.
std::string_view FindTag(std::string_view message) {
  for (size_t end = message.rfind(TagEnd); end != std::string_view::npos;
       end = end == 0 ? std::string_view::npos : message.rfind(TagEnd, end - 1)) {
    const size_t line = message.rfind('\n', end);
    const size_t begin = message.find(TagBegin, line == std::string_view::npos ? 0 : line);
    if (begin != std::string_view::npos && begin + TagBegin.size() <= end) {
      return message.substr(begin, end + TagEnd.size() - begin);
    }
  }
  return {};
}

}  // namespace

std::string LogInfo::Channel() const {
  const std::string_view tag = FindTag(Message);
  return std::count(tag.begin(), tag.end(), '"') == 2
             ? std::string(tag.substr(TagBegin.size(), tag.size() - TagBegin.size() - TagEnd.size()))
             : std::string();
}

std::string LogInfo::MessageWithoutChannel() const {
  return Message.substr(0, Message.size() - FindTag(Message).size());
}

void LoggerHandler::Log(std::string_view channel, LogSeverity severity, std::string_view message,
                        std::span<const FormatArgument> arguments) {
  Handler& handler = TheHandler();
  std::lock_guard guard(handler._locker);
  const Logging logging(handler);
  if (logging.IsNested() || static_cast<int>(severity) < handler._currentSeverity) {
    return;
  }
  std::string text(message);
  text.append(TagBegin).append(channel).append(TagEnd);
  ForwardToEngine(severity, arguments.empty() ? text : FormatWith(text, arguments));
}

void LoggerHandler::SetSeverity(int severity) {
  TheHandler()._currentSeverity = severity;
}

void LoggerHandler::AddLogger(const std::shared_ptr<ILogger>& logger, bool populateWithExistingMessages) {
  Handler& handler = TheHandler();
  std::lock_guard guard(handler._locker);
  if (populateWithExistingMessages) {
    for (const auto& info : handler._recentMessages) {
      logger->Log(*info);
    }
  }
  if (std::find(handler._loggers.begin(), handler._loggers.end(), logger) == handler._loggers.end()) {
    handler._loggers.push_back(logger);
  }
}

void LoggerHandler::RemoveLogger(const std::shared_ptr<ILogger>& logger) {
  Handler& handler = TheHandler();
  std::lock_guard guard(handler._locker);
  std::erase(handler._loggers, logger);
}

void LoggerHandler::TakeHook() {
  TheHandler().TakeHook();
}

void LoggerHandler::Update() {
  Handler& handler = TheHandler();
  std::unique_lock guard(handler._locker);
  for (size_t count = handler._logQueue.size(); count > 0; --count) {
    LogMessage line = std::move(handler._logQueue.front());
    handler._logQueue.pop_front();
    const Logging logging(handler);
    if (logging.IsNested()) {
      continue;
    }
    const auto info = std::make_shared<const LogInfo>(GetSeverityByType(line.logType),
                                                      std::move(line.logString), std::move(line.stackTrace));
    handler._recentMessages.push_back(info);
    if (handler._recentMessages.size() > _maxMessageToKeep) {
      handler._recentMessages.pop_front();
    }
    for (const auto& logger : std::vector(handler._loggers)) {
      logger->Log(*info);
    }
  }
}

void NLogger::SetSeverity(int severity) {
  LoggerHandler::SetSeverity(severity);
}

void NLogger::Hand(std::string_view channel, LogSeverity severity, std::string_view message,
                   std::span<const FormatArgument> arguments) {
  LoggerHandler::Log(channel, severity, message, arguments);
}

std::string NLogger::Colored(LogColor color, std::string_view message) {
  return Format("<color=#{0:X2}{1:X2}{2:X2}>{3}</color>", color.r, color.g, color.b, message);
}

}  // namespace Brimwork
