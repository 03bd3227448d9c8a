// Records for the log server. Each goes to a channel that the configuration knows, at once or by way of a
// file that the uploader sends later; records for other channels are dropped.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/format.h"
#include "framework/core/logging/logger_handler.h"
#include "framework/service/http_api.h"

namespace Brimwork {

/// One channel. Its key signs what is sent and appears nowhere else.
struct LoggerConfigData {
  std::string tag;
  std::string key;
  std::string path;  // folder of the records that wait
};

class LogAgent {
 public:
  static void SetConfigs(const std::vector<LoggerConfigData>& configs);
  static void SetServerURL(const std::string& url);

  template <class... A>
  static void Log(const std::string& channel, const std::string& message, bool remote,
                  const A&... arguments) {
    Write(channel, Format(message, arguments...), remote);
  }
  static void LogBehavior(const std::string& channel, const LogInfo& logInfo, bool remote);
  static void LogBehavior(const std::string& channel, const std::string& message, bool remote,
                          const std::string& level, int64_t errorCode, const std::string& stackTrace);
  static void LogException(const std::string& channel, const LogInfo& logInfo, bool remote);
  static void LogException(const std::string& channel, const std::string& message, bool remote,
                           const std::string& level, int64_t errorCode, const std::string& stackTrace);

  /// Posts `count` records, one a line, with the channel's signature.
  static void SendToLogServer(IHttpApi& http, const std::string& url, const std::string& tag,
                              const std::string& key, int count, const std::string& message,
                              IHttpApi::Callback callback);

 private:
  static void Write(const std::string& channel, const std::string& message, bool remote);
};

}  // namespace Brimwork
