// Sinks, scans and channels.
#include "framework/service/logging/logger_manager.h"

#include <mutex>

#include "framework/core/game_facade.h"
#include "framework/core/logging/logger_app_window.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_utils.h"
#include "framework/service/logging/logger_uploader.h"

namespace Brimwork {

/// Sends every error line to the log server at once.
class LoggerFile : public ILogger {
 public:
  void Log(const LogInfo& logInfo) override {
    std::lock_guard guard(_locker);
    if (logInfo.Severity == LogSeverity::Error || logInfo.Severity == LogSeverity::Assert) {
      LogAgent::LogBehavior(_behaviorTag, logInfo, true);
    }
  }

  void SetTag(const std::string& behaviorTag) {
    std::lock_guard guard(_locker);
    _behaviorTag = behaviorTag;
  }

 private:
  std::mutex _locker;
  std::string _behaviorTag;
};

LoggerManager::LoggerManager()
    : _loggerApp(std::make_shared<LoggerAppWindow>()),
      _loggerFile(std::make_shared<LoggerFile>()),
      _uploader(std::make_shared<LoggerUploader>()) {}

void LoggerManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("LoggerManager Initialize");
  LoggerHandler::AddLogger(_loggerFile, false);
  LoggerHandler::AddLogger(_loggerApp, true);
  _uploader->Startup();
  GameFacade::Instance().AddTicker(this);
  _lastTimestamp = TimeUtils::RealtimeSinceStartup();
}

void LoggerManager::Reset() {
  TimeUtils::UpdateRecord("LoggerManager Reset");
}

void LoggerManager::Release() {
  TimeUtils::UpdateRecord("LoggerManager Release");
  LoggerHandler::RemoveLogger(_loggerFile);
  LoggerHandler::RemoveLogger(_loggerApp);
  _uploader->Shutdown();
  GameFacade::Instance().RemoveTicker(this);
}

void LoggerManager::ShowAppWindow() {
  _loggerApp->ShowGUI();
}

void LoggerManager::Tick(float) {
  LoggerHandler::Update();
  const double now = TimeUtils::RealtimeSinceStartup();
  if (now - _lastTimestamp > SCAN_DURATION) {
    _lastTimestamp = now;
    _uploader->Update();
  }
}

void LoggerManager::LoadConfig(const std::string& serverURL, const std::string& tag,
                               const std::string& secret, const std::vector<std::string>& keywords) {
  BiAppTag = tag;
  const std::string root = LogUtils::LogCacheRootPath() + "/";
  std::vector<LoggerConfigData> configs;
  const auto add = [&configs, &root](const std::string& channel, const std::string& key) {
    // It names a folder, which is emptied after the upload.
    if (channel.find_first_of("/\\") == std::string::npos) {
      configs.push_back({channel, key, root + channel});
    }
  };
  for (const std::string& keyword : keywords) {
    add(tag + "." + keyword, secret);
  }
  if (!BehaviorTag.empty() && !BehaviorSecret.empty()) {
    add(BehaviorTag, BehaviorSecret);
  }
  ExceptionTag = tag + ".exception";
  LogAgent::SetConfigs(configs);
  LogAgent::SetServerURL(serverURL);
  _uploader->SetConfigs(std::move(configs));
  _uploader->SetServerURL(serverURL);
  _loggerFile->SetTag(BehaviorTag);
}

}  // namespace Brimwork
