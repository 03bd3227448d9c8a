// Sends the records that wait in files, up to ten at a time, one channel after the other.
#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "framework/service/logging/log_agent.h"
#include "framework/service/logging/log_utils.h"

namespace Brimwork {

class LoggerUploader : public BrimObject {
 public:
  static constexpr size_t BATCH_LOG_LIMIT = 10;

  void Startup();
  void Shutdown();

  /// Looks for waiting files, unless some are on their way. At most once a second, on the main thread.
  void Update();
  void SetConfigs(std::vector<LoggerConfigData> configs);
  void SetServerURL(std::string url);

 private:
  struct WorkloadGroup {
    std::string tag;
    std::string key;
    std::vector<LogUtils::LogFile> workloads;
  };

  void OnLogProc(const std::stop_token& stop);
  void SendBatchToLogServer();
  void OnSendToLogServerCallback(bool ok, const std::shared_ptr<HttpResponseData>& response);

  std::mutex _locker;  // guards what follows
  std::vector<LoggerConfigData> _configs;
  std::string _serverURL;
  WorkloadGroup _queue;
  WorkloadGroup _batch;  // on its way
  std::shared_ptr<IHttpApi> _http;
  std::jthread _worker;  // last: it uses all of the above
};

}  // namespace Brimwork
