// NLogger: how every part of the client writes its log lines.
//
//   NLogger::Warn("cannot find row {0} of {1}", id, name);
//   NLogger::ErrorChannel("Ticker Dump", "ticker type {0}", type);  // a channel sorts the lines
#pragma once

#include <span>
#include <string>
#include <string_view>

#include "base/format.h"

namespace Brimwork {

enum class LogSeverity : int { Trace = 0, Message = 1, Warning = 2, Error = 3, Assert = 4, Disable = 5 };

/// The colour of a line in the log window.
struct LogColor {
  uint8_t r, g, b;
};

class NLogger {
 public:
  template <class... A>
  static void Trace(std::string_view message, const A&... arguments) {
    Write({}, LogSeverity::Trace, message, arguments...);
  }
  template <class... A>
  static void Trace(LogColor color, std::string_view message, const A&... arguments) {
    Write({}, LogSeverity::Trace, Colored(color, message), arguments...);
  }
  template <class... A>
  static void TraceChannel(std::string_view channel, std::string_view message, const A&... arguments) {
    Write(channel, LogSeverity::Trace, message, arguments...);
  }
  template <class... A>
  static void Log(std::string_view message, const A&... arguments) {
    Write({}, LogSeverity::Message, message, arguments...);
  }
  template <class... A>
  static void Log(LogColor color, std::string_view message, const A&... arguments) {
    Write({}, LogSeverity::Message, Colored(color, message), arguments...);
  }
  template <class... A>
  static void LogChannel(std::string_view channel, std::string_view message, const A&... arguments) {
    Write(channel, LogSeverity::Message, message, arguments...);
  }
  template <class... A>
  static void LogChannel(LogColor color, std::string_view channel, std::string_view message,
                         const A&... arguments) {
    Write(channel, LogSeverity::Message, Colored(color, message), arguments...);
  }
  template <class... A>
  static void Warn(std::string_view message, const A&... arguments) {
    Write({}, LogSeverity::Warning, message, arguments...);
  }
  template <class... A>
  static void WarnChannel(std::string_view channel, std::string_view message, const A&... arguments) {
    Write(channel, LogSeverity::Warning, message, arguments...);
  }
  template <class... A>
  static void Error(std::string_view message, const A&... arguments) {
    Write({}, LogSeverity::Error, message, arguments...);
  }
  template <class... A>
  static void ErrorChannel(std::string_view channel, std::string_view message, const A&... arguments) {
    Write(channel, LogSeverity::Error, message, arguments...);
  }
  /// Writes an error when the condition doesn't hold; the caller goes on.
  template <class... A>
  static void Assert(bool condition, std::string_view message, const A&... arguments) {
    if (!condition) {
      Write({}, LogSeverity::Error, message, arguments...);
    }
  }
  /// The least severity that is written.
  static void SetSeverity(int severity);

 private:
  template <class... A>
  static void Write(std::string_view channel, LogSeverity severity, std::string_view message,
                    const A&... arguments) {
    if constexpr (sizeof...(A) == 0) {
      Hand(channel, severity, message, {});
    } else {
      const FormatArgument list[] = {FormatArgument(arguments)...};
      Hand(channel, severity, message, list);
    }
  }
  static void Hand(std::string_view channel, LogSeverity severity, std::string_view message,
                   std::span<const FormatArgument> arguments);
  static std::string Colored(LogColor color, std::string_view message);
};

}  // namespace Brimwork

using namespace Brimwork;  // as brim_object.h does
