// Downloads that take their place only when their content is what the list says.
#include "framework/assets/sync/checked_download.h"

#include <filesystem>

#include "framework/assets/asset_manager.h"
#include "framework/core/n_logger.h"
#include "util/format/md5_utils.h"

namespace Brimwork {

void DownloadChecked(const std::string& url, const std::string& savePath, const std::string& md5,
                     bool downloadAsSoonAsPosible, Delegate<void(bool)> callback) {
  if (savePath.empty()) {
    callback(false);
    return;
  }
  const std::string temporary = savePath + ".download";
  AssetManager::Instance().DownLoader().DownloadAsset(
      url, temporary,
      [=](bool success, std::shared_ptr<HttpResponseData>) {
        std::error_code problem;
        if (success && !md5.empty() && Md5Utils::GetFileMd5(temporary) != md5) {
          NLogger::ErrorChannel("AssetBundleSynchro", "{0} is not the file that the list names", url);
          success = false;
        }
        if (success) {
          std::filesystem::rename(temporary, savePath, problem);
          success = !problem;
        }
        if (!success) {
          std::filesystem::remove(temporary, problem);
        }
        callback(success);
      },
      downloadAsSoonAsPosible);
}

}  // namespace Brimwork
