// Compares versions and downloads what is out of date.
#include "game/startup/load_states/sync_languages_state.h"

#include "engine/assets/asset_path.h"
#include "engine/system/package_files.h"
#include "framework/assets/file_check.h"
#include "framework/assets/io_utils.h"
#include "framework/assets/sync/checked_download.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_exception.h"
#include "framework/ui/window_template.h"
#include "game/ui/restart_dialogs.h"
#include "net/strategies/request_strategies.h"
#include "util/localization/localization.h"

namespace {

// Brings two text files of the player's language up to date, one for the loading screen and one
// for the game itself. Enter starts a Check for each; a file whose version matches is done at
// once, another is downloaded and goes through OnDownloaded. If that fails, an existing copy or
// the default language takes its place. Done sets one flag for each kind of file, and Tick
// finishes when both are set.
constexpr const char* LANGUAGES_PATH = "GameAssets/Languages";
// The versions of the packaged files.
constexpr const char* LOADING_LANGUAGE_VERSION_PATH = "GameAssets/Languages/loading_version.txt";
constexpr const char* INGAME_LANGUAGE_VERSION_PATH = "GameAssets/Languages/ingame_version.txt";

}  // namespace

/// One of the two files of the player's language.
struct SyncLanguagesState::LanguageFile {
  bool isLoadingLanguage;
  std::string language;

  std::string Path() const {
    return Localization::Instance().GetLanguageFilePath(language, isLoadingLanguage);
  }

  std::string VersionPath() const {
    // For language en this gives loading_language_en_version.txt or language_en_version.txt, so
    // each file has a version of its own.
    return Format(isLoadingLanguage ? "{0}/loading_language_{1}_version.txt" : "{0}/language_{1}_version.txt",
                  LANGUAGES_PATH, language);
  }

  /// A file that is missing or damaged has no version, so it is fetched.
  std::string CurrentVersion() const {
    // The version counts only together with a sound file; a version left behind by a damaged one
    // would pass for up to date.
    if (ReadKept(Path(), Localization::GetLanguageFileCheck(isLoadingLanguage)) &&
        IOUtils::HaveGameAssetInDocument(VersionPath())) {
      return IOUtils::ReadGameAssetAsText(VersionPath());
    }
    IOUtils::DeleteGameAsset(Path());  // without its version, nobody knows how old it is
    const char* packaged = isLoadingLanguage ? LOADING_LANGUAGE_VERSION_PATH : INGAME_LANGUAGE_VERSION_PATH;
    // The packaged version file is shared by all languages, so it says something about this one
    // only if the package has its text file. Otherwise the empty version leads to a download.
    return IOUtils::HaveGameAssetInPackage(Path()) ? engine::PackageFiles::Read(packaged).value_or("") : "";
  }

  /// In any version.
  bool Exists() const { return IOUtils::HaveGameAsset(Path(), false); }

  const std::string& RemoteVersion() const {
    return isLoadingLanguage ? RemoteLoadingLanguageVersion : RemoteIngameLanguageVersion;
  }

  std::string Url() const {
    // With prefix P, version 7 and language en, the loading texts are at
    // P_loading/7/language_en.json and the others at P/7/language_en.json.
    return Format(isLoadingLanguage ? "{0}_loading/{1}/language_{2}.json" : "{0}/{1}/language_{2}.json",
                  RemoteUrlPrefix, RemoteVersion(), language);
  }
};

void SyncLanguagesState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("SyncLanguagesState Enter");
  // Set before the checks because they may start downloads; Exit takes it back so that it holds
  // for this state alone.
  AssetStrategy::CanGoOnWithout = true;
  const std::string language = Localization::Instance().CurrentLanguage();
  Check({.isLoadingLanguage = true, .language = language});
  Check({.isLoadingLanguage = false, .language = language});
}

void SyncLanguagesState::Tick(float) {
  // The two checks may end in either order, even within Enter.
  if (_loadingLanguageCheckOk && _languageCheckOk) {
    Finish();
  }
}

void SyncLanguagesState::Exit() {
  BaseLoadState::Exit();
  AssetStrategy::CanGoOnWithout = false;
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
    // A language that is no plain file name is never downloaded; the state goes on with the texts
    // there are.
    Done(file);
    return;
  }
  // The lambda copies the file description, since Enter passes a temporary that is gone when the
  // answer comes.
  DownloadChecked(
      file.Url(), IOUtils::GetExternalFullGameAssetPath(file.Path()),
      Localization::GetLanguageFileCheck(file.isLoadingLanguage), true,
      Delegate<void(bool)>::While(this, [this, file](bool success) { OnDownloaded(file, success); }));
}

/// Texts that can't be had must not keep the player out: older ones do, or English ones.
void SyncLanguagesState::OnDownloaded(const LanguageFile& file, bool success) {
  if (success) {
    NLogger::Log("SyncLanguagesState - download success");
    // Follows the download, so an interruption in between leaves the old version beside the new
    // file, which only costs another download.
    IOUtils::WriteGameAsset(file.VersionPath(), file.RemoteVersion());
    if (file.isLoadingLanguage) {
      // Needed only when new loading texts have arrived. In-game texts are reloaded in Done,
      // whether downloaded or not.
      Localization::Instance().ReloadLoadingLanguage();
    }
    Done(file);
    return;
  }
  NLogger::Error("SyncLanguagesState - download failed");
  if (file.Exists()) {
    Done(file);
  } else if (file.language != Localization::DEFAULT_LANGUAGE) {
    // Runs the whole check again for the default language, which may already be up to date. It
    // can't go round in circles: a second failure has the default language and ends here or below.
    Check({.isLoadingLanguage = file.isLoadingLanguage, .language = Localization::DEFAULT_LANGUAGE});
  } else {
    // No flag is set on this path, so the state does not finish.
    Utils::RestartForDamagedFiles(LogException::ERROR_SYNC_LANGUAGE_FAILED, "ERROR_SYNC_LANGUAGE_FAILED");
  }
}

void SyncLanguagesState::Done(const LanguageFile& file) {
  if (file.isLoadingLanguage) {
    // The flag belongs to the kind of file, not to the language, so the default language in its
    // place counts as well.
    _loadingLanguageCheckOk = true;
  } else {
    Localization::Instance().ReloadInGameLanguage();
    WindowTemplates::Clear();  // those made before a restart may speak another language
    _languageCheckOk = true;
  }
}
