// Compares versions and downloads what is out of date.
#include "game/startup/sync_languages_state.h"

#include "framework/assets/io_utils.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_exception.h"
#include "framework/service/service_manager.h"
#include "game/ui/restart_dialogs.h"
#include "util/localization/localization.h"

namespace {

// Compares the loading screen's texts and the game's texts in the current language with the
// manifest's versions, and downloads those that differ. Enter starts both checks, and each sets
// its own flag through Done, either at once or in the download's callback. Tick finishes the state
// when both flags are set, in whichever order they came. The static Remote fields must be filled
// before Enter, since Check reads them straight away.
std::string PathOf(const std::string& name) {
  return "GameAssets/Languages/" + name;
}

/// A language is part of file names and addresses.
bool IsLanguageName(const std::string& language) {
  // The empty name needs its own test, because find_first_not_of returns npos for it just as for a
  // good one. "pt-BR" passes; a name with a dot, a slash or a space doesn't.
  return !language.empty() && language.find_first_not_of(
                                  "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ"
                                  "0123456789-_") == std::string::npos;
}

}  // namespace

void SyncLanguagesState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("SyncLanguagesState Enter");
  Check(true);
  Check(false);
}

void SyncLanguagesState::Tick(float) {
  // When neither check needs a download, both flags are set within Enter and the first tick
  // finishes the state.
  if (_loadingLanguageCheckOk && _languageCheckOk) {
    Finish();
  }
}

void SyncLanguagesState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("SyncLanguagesState Exit");
}

void SyncLanguagesState::Check(bool isLoadingLanguage) {
  const std::string language = Localization::Instance().CurrentLanguage();
  const std::string& remoteVersion =
      isLoadingLanguage ? RemoteLoadingLanguageVersion : RemoteIngameLanguageVersion;
  const std::string languageFile = Localization::Instance().GetLanguageFilePath(language, isLoadingLanguage);
  const std::string versionFile = PathOf(
      Format(isLoadingLanguage ? "loading_language_{0}_version.txt" : "language_{0}_version.txt", language));

  std::string version;
  // The version noted by the last download comes first. Without it, a language file that is there
  // counts as having the version in the common file. With neither, the version stays empty and
  // differs from any that the manifest names.
  if (IOUtils::HaveGameAsset(versionFile, false)) {
    version = IOUtils::ReadGameAssetAsText(versionFile);
  } else if (IOUtils::HaveGameAsset(languageFile, false)) {
    version = IOUtils::ReadGameAssetAsText(
        PathOf(isLoadingLanguage ? "loading_version.txt" : "ingame_version.txt"));
  }
  NLogger::Log(
      "SyncLanguagesState - curren language {0} : current {3} langugage version is {1}, remove version is "
      "{2}",
      language, version, remoteVersion, isLoadingLanguage ? "loading" : "ingame");
  if (version == remoteVersion || !IsLanguageName(language)) {
    // The game's texts are reloaded even if nothing was fetched; the loading screen's texts are
    // reloaded only after a download.
    if (!isLoadingLanguage) {
      Localization::Instance().ReloadInGameLanguage();
    }
    Done(isLoadingLanguage);
    return;
  }
  const std::string url =
      Format(isLoadingLanguage ? "{0}_loading/{1}/language_{2}.json" : "{0}/{1}/language_{2}.json",
             RemoteUrlPrefix, remoteVersion, language);
  // remoteVersion refers to a static field, but the capture copies the string, so the version
  // written later is the one in this URL.
  ServiceManager::Instance().DownloadAsset(url, IOUtils::GetExternalFullGameAssetPath(languageFile),
                                           Delegate<void(bool, std::shared_ptr<HttpResponseData>)>::While(
                                               this,
                                               [this, isLoadingLanguage, versionFile, remoteVersion](
                                                   bool success, const std::shared_ptr<HttpResponseData>&) {
                                                 // Done isn't called here, so the flag stays false
                                                 // and Tick can't finish the state with outdated
                                                 // texts.
                                                 if (!success) {
                                                   NLogger::Error("SyncLanguagesState - download failed");
                                                   Utils::RestartForNetError(
                                                       LogException::ERROR_SYNC_LANGUAGE_FAILED, {},
                                                       "ERROR_SYNC_LANGUAGE_FAILED");
                                                   return;
                                                 }
                                                 NLogger::Log("SyncLanguagesState - download success");
                                                 // Written only after the texts have arrived. If it
                                                 // came first, a failed download would pass for up to
                                                 // date at the next check.
                                                 IOUtils::WriteGameAsset(versionFile, remoteVersion);
                                                 if (isLoadingLanguage) {
                                                   Localization::Instance().ReloadLoadingLanguage();
                                                 } else {
                                                   Localization::Instance().ReloadInGameLanguage();
                                                 }
                                                 Done(isLoadingLanguage);
                                               }),
                                           true);
}

void SyncLanguagesState::Done(bool isLoadingLanguage) {
  (isLoadingLanguage ? _loadingLanguageCheckOk : _languageCheckOk) = true;
}
