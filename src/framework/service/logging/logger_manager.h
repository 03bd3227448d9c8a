// LoggerManager: drives the log once a frame, reports errors to the log server and knows its channels.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/core/ticker.h"

namespace Brimwork {

class LoggerAppWindow;
class LoggerFile;
class LoggerUploader;

class LoggerManager : public Singleton<LoggerManager>, public IManager, public ITicker {
 public:
  static constexpr const char* DEFAULT_CONFIG_PATH = "TextAsset/Logger/LoggerDefault";
  static constexpr float SCAN_DURATION = 1;

  LoggerManager();

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;
  void Tick(float delta) override;

  /// Draws the log window once; only inside engine::ToolGui::Draw().
  void ShowAppWindow();

  /// Makes one channel for each keyword, and the behaviour channel when its tag and secret are known.
  void LoadConfig(const std::string& serverURL, const std::string& tag, const std::string& secret,
                  const std::vector<std::string>& keywords);

  // Written into every record.
  std::string Region;
  int64_t Kvid = 0;
  int64_t Uid = 0;

  std::string BehaviorTag;
  std::string BehaviorSecret;
  std::string BiAppTag;
  std::string ExceptionTag;

 private:
  std::shared_ptr<LoggerAppWindow> _loggerApp;
  std::shared_ptr<LoggerFile> _loggerFile;
  std::shared_ptr<LoggerUploader> _uploader;
  double _lastTimestamp = 0;
};

}  // namespace Brimwork
