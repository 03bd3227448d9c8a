// Compares versions and downloads what is out of date.
#include "game/startup/load_states/sync_languages_state.h"

#include "base/json.h"
#include "engine/assets/asset_path.h"
#include "framework/assets/io_utils.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/http_api.h"
#include "framework/service/logging/log_exception.h"
#include "framework/service/service_manager.h"
#include "framework/ui/window_template.h"
#include "game/ui/restart_dialogs.h"
#include "util/localization/localization.h"

namespace {

constexpr const char* LANGUAGES_PATH = "GameAssets/Languages";
// The versions of the packaged files.
constexpr const char* LOADING_LANGUAGE_VERSION_PATH = "GameAssets/Languages/loading_version.txt";
constexpr const char* INGAME_LANGUAGE_VERSION_PATH = "GameAssets/Languages/ingame_version.txt";

}  // namespace

/// One of the two files of the player's language.
struct SyncLanguagesState::LanguageFile {
  bool isLoadingLanguage;
  std::string language = Localization::Instance().CurrentLanguage();

  std::string Path() const {
    return Localization::Instance().GetLanguageFilePath(language, isLoadingLanguage);
  }

  std::string VersionPath() const {
    return Format(isLoadingLanguage ? "{0}/loading_language_{1}_version.txt" : "{0}/language_{1}_version.txt",
                  LANGUAGES_PATH, language);
  }

  bool IsReadable() const {
    return IOUtils::HaveGameAsset(Path(), false) &&
           Json::Parse(IOUtils::ReadGameAssetAsText(Path())).IsObject();
  }

  /// A file that is missing or damaged has no version, so it is fetched.
  std::string CurrentVersion() const {
    if (!IsReadable()) {
      return "";
    }
    if (IOUtils::HaveGameAsset(VersionPath(), false)) {
      return IOUtils::ReadGameAssetAsText(VersionPath());
    }
    const char* packaged = isLoadingLanguage ? LOADING_LANGUAGE_VERSION_PATH : INGAME_LANGUAGE_VERSION_PATH;
    return IOUtils::ReadGameAssetAsText(packaged);
  }

  const std::string& RemoteVersion() const {
    return isLoadingLanguage ? RemoteLoadingLanguageVersion : RemoteIngameLanguageVersion;
  }

  std::string Url() const {
    return Format(isLoadingLanguage ? "{0}_loading/{1}/language_{2}.json" : "{0}/{1}/language_{2}.json",
                  RemoteUrlPrefix, RemoteVersion(), language);
  }
};

void SyncLanguagesState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("SyncLanguagesState Enter");
  Check({.isLoadingLanguage = true});
  Check({.isLoadingLanguage = false});
}

void SyncLanguagesState::Tick(float) {
  if (_loadingLanguageCheckOk && _languageCheckOk) {
    Finish();
  }
}

void SyncLanguagesState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("SyncLanguagesState Exit");
}

void SyncLanguagesState::Check(const LanguageFile& file) {
  const std::string version = file.CurrentVersion();
  NLogger::Log(
      "SyncLanguagesState - curren language {0} : current {3} langugage version is {1}, remove version is "
      "{2}",
      file.language, version, file.RemoteVersion(), file.isLoadingLanguage ? "loading" : "ingame");
  // The language comes from the server and becomes part of paths.
  if (version == file.RemoteVersion() || !engine::IsPlainFileName(file.language)) {
    Done(file);
    return;
  }
  const auto onAnswer = [this, file](bool success, const std::shared_ptr<HttpResponseData>& answer) {
    OnDownloaded(file, success ? answer->responseContent : std::string_view());
  };
  ServiceManager::Instance().DownloadAsset(file.Url(), {},
                                           ServiceManager::DownloadCallback::While(this, onAnswer), true);
}

/// No list has the digests of texts: what can't be read must at least not replace the file that could.
void SyncLanguagesState::OnDownloaded(const LanguageFile& file, std::string_view content) {
  if (!Json::Parse(content).IsObject() || !IOUtils::WriteGameAsset(file.Path(), content)) {
    NLogger::Error("SyncLanguagesState - download failed");
    Utils::RestartForNetError(LogException::ERROR_SYNC_LANGUAGE_FAILED, {}, "ERROR_SYNC_LANGUAGE_FAILED");
    return;
  }
  NLogger::Log("SyncLanguagesState - download success");
  IOUtils::WriteGameAsset(file.VersionPath(), file.RemoteVersion());
  if (file.isLoadingLanguage) {
    Localization::Instance().ReloadLoadingLanguage();
  }
  Done(file);
}

void SyncLanguagesState::Done(const LanguageFile& file) {
  if (file.isLoadingLanguage) {
    _loadingLanguageCheckOk = true;
  } else {
    Localization::Instance().ReloadInGameLanguage();
    WindowTemplates::Clear();  // those made before a restart may speak another language
    _languageCheckOk = true;
  }
}
