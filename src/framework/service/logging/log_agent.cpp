// Building, signing and sending of records.
#include "framework/service/logging/log_agent.h"

#include <map>
#include <mutex>

#include "base/json.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/device_info.h"
#include "framework/core/server_time.h"
#include "framework/core/time_utils.h"
#include "framework/service/io_manager.h"
#include "framework/service/logging/log_utils.h"
#include "framework/service/logging/logger_manager.h"
#include "framework/service/publisher_agent.h"
#include "util/format/md5_utils.h"

namespace Brimwork {
namespace {

constexpr const char* Channel = "LogAgent";
constexpr const char* ClientError = "CLIENT_ERROR";
constexpr size_t AllLines = SIZE_MAX;
constexpr size_t FirstLines = 2;

struct Agent {
  std::mutex lock;  // nothing is logged under it: the log, too, waits for it while it hands on its lines
  std::map<std::string, LoggerConfigData> configs;
  std::string serverURL;
};

Agent& TheAgent() {
  static Agent agent;
  return agent;
}

Json StackLines(const std::string& stack, size_t most) {
  Json lines = Json::Array();
  for (size_t begin = 0; begin < stack.size() && lines.Size() < most;) {
    const size_t end = std::min(stack.find('\n', begin), stack.size());
    if (end > begin) {
      lines.Add(stack.substr(begin, end - begin));
    }
    begin = end + 1;
  }
  return lines;
}

Json TextOrNull(const std::string& text) {
  return text.empty() ? Json() : Json(text);
}

std::string DeviceId() {
  return IPublisherAgent::Current ? IPublisherAgent::Current->DeviceId() : std::string();
}

Json UserInfo() {
  return Json::Object({{"kvid", LoggerManager::Instance().Kvid}, {"log_id", TextOrNull(DeviceId())}});
}

/// What both kinds of record begin with.
Json BeginRecord(const std::string& level) {
  return Json::Object({{"category", "exception"},
                       {"level", level},
                       {"utc", TimeUtils::UnixTimeStmapToUtcDateTime(ServerTime::Now())},
                       {"server_region", LoggerManager::Instance().Region}});
}

std::string BehaviorRecord(const std::string& message, const std::string& level, int64_t code, Json trace) {
  Json record = BeginRecord(level);
  record.Set("uid", LoggerManager::Instance().Uid);
  record.Set("error",
             Json::Object({{"error_msg", message}, {"trace", std::move(trace)}, {"error_code", code}}));
  record.Set("user_info", UserInfo());
  return record.Write();
}

std::string ExceptionRecord(const std::string& message, const std::string& level, int64_t code, Json trace) {
  const auto& publisher = IPublisherAgent::Current;
  Json record = BeginRecord(level);
  record.Set("error_msg", message);
  record.Set("uid", LoggerManager::Instance().Uid);
  record.Set("error_code", code);
  record.Set("ts", ServerTime::Now());
  record.Set("app_id", LoggerManager::Instance().BiAppTag);
  record.Set("user_info", UserInfo());
  record.Set("deviceInfo", DeviceInfo::CurrentDeviceInfo().ToJson());
  record.Set("client_version", AppInfoManager::Instance().AppVersion);
  record.Set("os", TextOrNull(publisher ? publisher->OsName() : std::string()));
  record.Set("os_version", TextOrNull(publisher ? publisher->OsVersion() : std::string()));
  record.Set("device_id", TextOrNull(DeviceId()));
  record.Set("trace", std::move(trace));
  return record.Write();
}

}  // namespace

void LogAgent::SetConfigs(const std::vector<LoggerConfigData>& configs) {
  Agent& agent = TheAgent();
  std::lock_guard guard(agent.lock);
  agent.configs.clear();
  for (const LoggerConfigData& config : configs) {
    agent.configs.emplace(config.tag, config);
  }
}

void LogAgent::SetServerURL(const std::string& url) {
  std::lock_guard guard(TheAgent().lock);
  TheAgent().serverURL = url;
}

void LogAgent::LogBehavior(const std::string& channel, const LogInfo& logInfo, bool remote) {
  Write(channel,
        BehaviorRecord(logInfo.MessageWithoutChannel(), ClientError, 0,
                       StackLines(logInfo.EngineCallStack, AllLines)),
        remote);
}

void LogAgent::LogBehavior(const std::string& channel, const std::string& message, bool remote,
                           const std::string& level, int64_t errorCode, const std::string& stackTrace) {
  Write(channel, BehaviorRecord(message, level, errorCode, StackLines(stackTrace, FirstLines)), remote);
}

void LogAgent::LogException(const std::string& channel, const LogInfo& logInfo, bool remote) {
  Write(channel,
        ExceptionRecord(logInfo.MessageWithoutChannel(), ClientError, 0,
                        StackLines(logInfo.EngineCallStack, FirstLines)),
        remote);
}

void LogAgent::LogException(const std::string& channel, const std::string& message, bool remote,
                            const std::string& level, int64_t errorCode, const std::string& stackTrace) {
  Write(channel, ExceptionRecord(message, level, errorCode, StackLines(stackTrace, FirstLines)), remote);
}

void LogAgent::Write(const std::string& channel, const std::string& message, bool remote) {
  LoggerConfigData config;
  std::string serverURL;
  {
    Agent& agent = TheAgent();
    std::lock_guard guard(agent.lock);
    const auto found = agent.configs.find(channel);
    if (found == agent.configs.end()) {
      return;
    }
    config = found->second;
    serverURL = agent.serverURL;
  }
  if (remote) {
    SendToLogServer(*IOManager::Instance().Http(), serverURL, channel, config.key, 1, message, {});
  } else {
    LogUtils::WriteLog(config.path, message);
  }
  NLogger::TraceChannel(Channel,
                        remote ? "[LogAgent]LogAtOnce: Channel = {0}, Message = {1}"
                               : "[LogAgent]Log: Channel = {0}, Message = {1}",
                        channel, message);
}

void LogAgent::SendToLogServer(IHttpApi& http, const std::string& url, const std::string& tag,
                               const std::string& key, int count, const std::string& message,
                               IHttpApi::Callback callback) {
  if (!http.IsThreadSupported()) {
    return;
  }
  const std::string time = std::to_string(TimeUtils::LocalTimestamp());
  HttpRequestData request;
  request.url = url + "?tag=" + tag + "&num=" + std::to_string(count) + "&timestamp=" + time +
                "&signature=" + LogUtils::Signature(tag, time, key);
  request.requestContent = message;
  request.headersDict["Content-Type"] = "application/json";
  http.Send(request, std::move(callback));
}

}  // namespace Brimwork
