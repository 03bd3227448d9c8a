// One download for all who wait for a file, and the check of what has arrived.
#include "framework/assets/sync/checked_download.h"

#include <filesystem>

#include "engine/assets/asset_path.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/n_logger.h"
#include "util/format/md5_utils.h"

namespace Brimwork {

namespace {

/// Only the downloader holds it, so one that a restart has dropped is not waited for.
class CheckedDownload : public Managed {
 public:
  CheckedDownload(std::string url, std::string savePath, std::string_view md5)
      : _url(std::move(url)), _savePath(std::move(savePath)), _md5(engine::Lower(md5)) {}

  bool IsOver() const { return _waiting.empty(); }

  void Join(bool isUrgent, Delegate<void(bool)> callback) {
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
    const auto onAnswer = [self = Shared(this), answers = _answers](bool hasArrived, const auto&) {
      if (self->_answers == answers) {  // asked twice, it is answered twice
        ++self->_answers;
        self->OnAnswer(hasArrived);
      }
    };
    AssetManager::Instance().DownLoader().DownloadAsset(_url, Temporary(), onAnswer, _isUrgent);
  }

  void OnAnswer(bool hasArrived) {
    const bool isWrong = hasArrived && !_md5.empty() && Md5Utils::GetFileMd5(Temporary()) != _md5;
    std::error_code problem;
    if (hasArrived && !isWrong) {
      std::filesystem::rename(Temporary(), _savePath, problem);
    }
    const bool isInPlace = hasArrived && !isWrong && !problem;
    std::filesystem::remove(Temporary(), problem);
    if (isWrong) {
      NLogger::ErrorChannel("AssetBundleSynchro", "{0} is not the file that the list names", _url);
    }
    if (isWrong && _answers < Tries) {
      Ask();
      return;
    }
    for (const auto& callback : std::exchange(_waiting, {})) {
      callback(isInPlace);
    }
  }

  std::string _url;
  std::string _savePath;
  std::string _md5;
  std::vector<Delegate<void(bool)>> _waiting;
  bool _isUrgent = false;
  int _answers = 0;
};

std::unordered_map<std::string, std::weak_ptr<CheckedDownload>> downloads;  // by address

}  // namespace

void DownloadChecked(const std::string& url, const std::string& savePath, const std::string& md5,
                     bool downloadAsSoonAsPosible, Delegate<void(bool)> callback) {
  if (savePath.empty()) {
    callback(false);
    return;
  }
  std::shared_ptr<CheckedDownload> download = downloads[url].lock();
  if (!download || download->IsOver()) {
    downloads[url] = download = std::make_shared<CheckedDownload>(url, savePath, md5);
  }
  download->Join(downloadAsSoonAsPosible, std::move(callback));
}

}  // namespace Brimwork
