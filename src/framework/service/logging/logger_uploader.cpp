// The uploader's scan on the main thread, and its worker in the background.
#include "framework/service/logging/logger_uploader.h"

#include <sys/resource.h>

#include <chrono>

#include "framework/service/io_manager.h"

namespace Brimwork {
namespace {

constexpr std::chrono::milliseconds Pause(100);

}  // namespace

void LoggerUploader::Startup() {
  // Set before the thread starts, as the worker uses it without the lock.
  _http = IOManager::Instance().Http();
  _worker = std::jthread([this](const std::stop_token& stop) { OnLogProc(stop); });
}

void LoggerUploader::Shutdown() {
  // Assigning an empty jthread asks the old one to stop and joins it, so `_http` is cleared only
  // once the worker can't use it any more.
  _worker = {};  // ends after its pause
  _http = nullptr;
}

void LoggerUploader::SetConfigs(std::vector<LoggerConfigData> configs) {
  std::lock_guard guard(_locker);
  _configs = std::move(configs);
}

void LoggerUploader::SetServerURL(std::string url) {
  std::lock_guard guard(_locker);
  _serverURL = std::move(url);
}

void LoggerUploader::Update() {
  std::lock_guard guard(_locker);
  // Files stay on disk until the server has confirmed them, so a scan before then would list the
  // same ones again.
  if (!_batch.workloads.empty() || !_queue.workloads.empty()) {
    return;
  }
  for (auto config = _configs.begin(); config != _configs.end(); ++config) {
    if (!LogUtils::DirectoryExists(config->path)) {
      continue;
    }
    _queue = {config->tag, config->key, LogUtils::DirectoryGetFiles(config->path)};
    if (!_queue.workloads.empty()) {
      // With channels A, B, C and files in B, the order becomes C, A, B: the next scan begins
      // behind the channel just served.
      std::rotate(_configs.begin(), config + 1,
                  _configs.end());  // what can't be sent doesn't hold up the others
      return;
    }
    LogUtils::DirectoryDelete(config->path);
  }
}

void LoggerUploader::OnLogProc(const std::stop_token& stop) {
  setpriority(PRIO_PROCESS, 0, 19);  // this thread only
  while (!stop.stop_requested()) {
    SendBatchToLogServer();
    std::this_thread::sleep_for(Pause);
  }
}

void LoggerUploader::SendBatchToLogServer() {
  WorkloadGroup batch;
  std::string url;
  {
    std::lock_guard guard(_locker);
    if (_serverURL.empty() || !_batch.workloads.empty() || _queue.workloads.empty()) {
      return;
    }
    _batch.tag = _queue.tag;
    _batch.key = _queue.key;
    // 23 waiting files go out as 10, 10 and 3, taken from the back.
    while (!_queue.workloads.empty() && _batch.workloads.size() < BATCH_LOG_LIMIT) {
      _batch.workloads.push_back(std::move(_queue.workloads.back()));
      _queue.workloads.pop_back();
    }
    // The worker reads from this copy, while `_batch` stays filled: it blocks further scans and
    // sends, and tells the callback which files to delete.
    batch = _batch;
    url = _serverURL;
  }
  // Without the lock, as files may take their time and the main thread looks in every second.
  std::string text;
  int count = 0;
  for (const LogUtils::LogFile& file : batch.workloads) {
    if (const std::string record = LogUtils::ReadLog(file.path); !record.empty()) {
      text += (count++ > 0 ? "\n" : "") + record;
    }
  }
  // No request means no callback, so the batch has to be released here or nothing would be sent
  // again.
  if (count == 0) {
    std::lock_guard guard(_locker);
    _batch = {};
    return;
  }
  LogAgent::SendToLogServer(*_http, url, batch.tag, batch.key, count, text,
                            To<&LoggerUploader::OnSendToLogServerCallback>(this));
}

void LoggerUploader::OnSendToLogServerCallback(bool ok, const std::shared_ptr<HttpResponseData>& response) {
  std::lock_guard guard(_locker);
  // Without this answer the files stay, and a later scan finds them again. The batch is released
  // either way.
  if (ok && response->responseContent == "OK") {
    for (const LogUtils::LogFile& file : _batch.workloads) {
      LogUtils::FileDelete(file.path);
    }
  }
  _batch = {};
}

}  // namespace Brimwork
