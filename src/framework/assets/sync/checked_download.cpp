// One download for all who wait for a file, and the check of what has arrived.
#include "framework/assets/sync/checked_download.h"

#include <filesystem>

#include "engine/system/files.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"

namespace Brimwork {

namespace {

using Queue = void (*)(const std::string& url, const std::string& savePath, IDownLoader::Callback callback,
                       bool isUrgent);

// This and DownloadConfig have the signature of Queue, so that one CheckedDownload serves both
// kinds and only the service that fetches differs.
void DownloadAsset(const std::string& url, const std::string& savePath, IDownLoader::Callback callback,
                   bool isUrgent) {
  AssetManager::Instance().DownLoader().DownloadAsset(url, savePath, std::move(callback), isUrgent);
}

void DownloadConfig(const std::string& url, const std::string& savePath, IDownLoader::Callback callback,
                    bool isUrgent) {
  ServiceManager::Instance().DownloadConfig(url, savePath, std::move(callback), isUrgent);
}

/// Only the downloader holds it, so one that a restart has dropped is not waited for.
class CheckedDownload : public Managed {
 public:
  CheckedDownload(Queue queue, std::string url, std::string savePath, FileCheck check)
      : _queue(queue), _url(std::move(url)), _savePath(std::move(savePath)), _check(std::move(check)) {}

  bool IsOver() const { return _waiting.empty(); }

  void Join(bool isUrgent, Delegate<void(bool)> callback) {
    // A late joiner causes a second request only if it is urgent and none before it was; the next
    // urgent one finds _isUrgent set and just waits.
    const bool mustAsk = _waiting.empty() || (isUrgent && !_isUrgent);  // asked again, it moves to the front
    _waiting.push_back(std::move(callback));
    _isUrgent = _isUrgent || isUrgent;
    if (mustAsk) {
      Ask();
    }
  }

 private:
  static constexpr int Tries = 3;

  std::string Temporary() const { return _savePath + ".download"; }

  void Ask() {
    // Each request remembers the count of answers so far. After an urgent joiner two requests with
    // count 0 may be under way; the first answer raises it to 1 and the second no longer matches.
    const auto onAnswer = [self = Shared(this), answers = _answers](bool hasArrived, const auto&) {
      if (self->_answers == answers) {  // asked twice, it is answered twice
        ++self->_answers;
        self->OnAnswer(hasArrived);
      }
    };
    _queue(_url, Temporary(), onAnswer, _isUrgent);
  }

  void OnAnswer(bool hasArrived) {
    // A file that can't be read goes to the check as an empty text.
    const bool isWrong = hasArrived && !_check(engine::ReadWholeFile(Temporary()).value_or(""));
    std::error_code problem;
    if (hasArrived && !isWrong) {
      std::filesystem::rename(Temporary(), _savePath, problem);
    }
    // Settled before the removal below, which overwrites problem.
    const bool isInPlace = hasArrived && !isWrong && !problem;
    std::filesystem::remove(Temporary(), problem);
    if (isWrong) {
      NLogger::ErrorChannel("AssetBundleSynchro", "{0} is not what it has to be", _url);
    }
    // Only a wrong content is retried: _answers is 1 and then 2 after the first two, so both ask
    // again, and the third gives up. A download that didn't arrive, or a rename that failed, is
    // reported at once.
    if (isWrong && _answers < Tries) {
      Ask();
      return;
    }
    // The list is emptied first, so a callback that asks for the same address again finds this
    // download over and starts a fresh one.
    for (const auto& callback : std::exchange(_waiting, {})) {
      callback(isInPlace);
    }
  }

  Queue _queue;
  std::string _url;
  std::string _savePath;
  FileCheck _check;
  std::vector<Delegate<void(bool)>> _waiting;
  bool _isUrgent = false;
  int _answers = 0;
};

std::unordered_map<std::string, std::weak_ptr<CheckedDownload>> downloads;  // by address

void Download(Queue queue, const std::string& url, const std::string& savePath, FileCheck check,
              bool isUrgent, Delegate<void(bool)> callback) {
  if (savePath.empty()) {
    callback(false);
    return;
  }
  // lock gives null for a new address and for a download that has been dropped. A request that
  // joins uses the savePath and check of the first, so an address has to go with one place.
  std::shared_ptr<CheckedDownload> download = downloads[url].lock();
  if (!download || download->IsOver()) {
    downloads[url] = download = std::make_shared<CheckedDownload>(queue, url, savePath, std::move(check));
  }
  download->Join(isUrgent, std::move(callback));
}

}  // namespace

void DownloadChecked(const std::string& url, const std::string& savePath, FileCheck check,
                     bool downloadAsSoonAsPosible, Delegate<void(bool)> callback) {
  Download(&DownloadAsset, url, savePath, std::move(check), downloadAsSoonAsPosible, std::move(callback));
}

void DownloadCheckedConfig(const std::string& url, const std::string& savePath, FileCheck check,
                           Delegate<void(bool)> callback) {
  Download(&DownloadConfig, url, savePath, std::move(check), true, std::move(callback));
}

}  // namespace Brimwork
