// Version lists, downloads and their move into place.
#include "game/startup/load_states/sync_configs_state.h"

#include "data/config/buildings.h"
#include "data/config/daily_reward.h"
#include "data/config/table_catalogue.h"
#include "engine/assets/asset_path.h"
#include "engine/system/files.h"
#include "framework/assets/file_check.h"
#include "framework/assets/io_utils.h"
#include "framework/assets/sync/checked_download.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_exception.h"
#include "framework/service/tables_ahead.h"
#include "game/ui/restart_dialogs.h"

namespace {

// Makes the tables on the device match the server by comparing MD5 sums. Enter stops early if the
// package already has the wanted version; otherwise it gathers the local sums and takes the
// server's list from the cache or downloads it. Compare then starts one ConfigLoader for each
// differing file, and Tick waits until all have arrived before TakeDownloads moves them into
// place. The lists on disk carry this knowledge to the next start, so they are written only after
// what they describe. Any failure ends in ReportFailure, and the state does not finish.
constexpr const char* localConfigPath = "GameAssets/Config";
constexpr const char* VersionFile = "VersionList.json";  // of the package, and on the server
constexpr const char* ConfigVersionInAPK = "__config_version__.json";
constexpr const char* DownloadedVersionFile = "ExVersionList.json";  // of the downloaded files
constexpr const char* CachedVersionFile = "CachedVersionList.json";  // the server's list as it was last
constexpr const char* CONFIG_VERSION_KEY = "config_version";

std::string PathOf(const std::string& fileName) {
  return std::string(localConfigPath) + "/" + fileName;
}

/// Names come from the server and become paths: only tables by their plain names are taken.
bool IsConfigFile(const std::string& name) {
  // The suffix also keeps out the config_version entry, which stands among the file names in the
  // server's list but is no file.
  return name.ends_with(".json") && engine::IsPlainFileName(name);
}

OrderedMap<std::string, std::string> ReadVersions(const char* fileName) {
  return DataUtils::FromJson<OrderedMap<std::string, std::string>>(
      IOUtils::ReadGameAssetAsText(PathOf(fileName)));
}

void ReportFailure() {
  // Without the cached list the next Enter has to download a new one, even for the same version.
  IOUtils::DeleteGameAsset(PathOf(CachedVersionFile));  // it may be the list that is wrong
  Utils::RestartForDamagedFiles(LogException::ERROR_SYNC_CONFIG_FILE_FAILED, "ERROR_SYNC_CONFIG_FILE_FAILED");
}

/// While the game goes on: each would otherwise be read at its first use. The two that are needed next come
/// first.
void ReadTablesAhead() {
  std::vector<ConfigType> tables{ConfigType::Of<BuildingsConfig>(), ConfigType::Of<DailyRewardTypeConfig>()};
  for (const CataloguedTable& table : TableCatalogue()) tables.push_back(table.type);
  TablesAhead::Begin(std::move(tables));
}

}  // namespace

ConfigLoader::ConfigLoader(std::string fileName, std::string md5, Delegate<void(const std::string&)> onLoaded)
    : _fileName(std::move(fileName)), _md5(std::move(md5)), _onLoaded(std::move(onLoaded)) {}

std::string ConfigLoader::TemporaryPath(const std::string& fileName) {
  // Lies outside the tables' folder, so a download that has not been taken over is never read as a
  // table.
  return IOUtils::PersistentDataPath() + "/Temp/" + fileName;
}

void ConfigLoader::Load(const std::string& remoteConfigPath) {
  // The lambda keeps the loader alive: Compare drops its own pointer as soon as Load returns,
  // while the answer may come much later.
  DownloadCheckedConfig(remoteConfigPath + _fileName, TemporaryPath(_fileName), HasMd5(_md5),
                        [self = Shared(this)](bool success) {
                          if (success) {
                            self->_onLoaded(self->_fileName);
                            return;
                          }
                          NLogger::Error("[SyncConfig] Download config file {0} fail", self->_fileName);
                          ReportFailure();
                        });
}

void SyncConfigsState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("SyncConfigsState Enter");
  const std::string& remoteVersion = AppInfoManager::Instance().ConfigVersion;
  NLogger::Log("[SyncConfig] Found remote config version {0}.", remoteVersion);

  IOUtils::DeleteGameAsset(PathOf(ConfigVersionInAPK));  // only the package's own counts
  const Json internal = Json::Parse(IOUtils::ReadGameAssetAsText(PathOf(ConfigVersionInAPK)));
  const std::string internalVersion = internal[CONFIG_VERSION_KEY].AsText();
  if (!internalVersion.empty()) {
    NLogger::Log("[SyncConfig] Found internal config version {0}.", internalVersion);
  }
  // An empty version never counts as equal, so a package without one goes through the full
  // comparison.
  if (!internalVersion.empty() && internalVersion == remoteVersion) {
    NLogger::Log(
        "[SyncConfig] Internal ConfigVersion is the same with server {0}. Delete external configs. Skip",
        remoteVersion);
    // Downloaded tables would be found before the packaged ones and hide them. The lists in the
    // same folder go too, so nothing still refers to the deleted files.
    IOUtils::DeleteGameAssetDir(localConfigPath);
    Finish();
    return;
  }
  // Must come before either path to Compare, which measures the server's list against what is
  // gathered here.
  ReadLocalVersions();
  if (const auto cached = ReadKept(PathOf(CachedVersionFile), &IsDigestList)) {
    _remoteVersionDict = DataUtils::FromJson<Versions>(*cached);
  }
  // The cached list bears the version it was fetched for, put in by OnVersionList. If it is the
  // wanted one, no request for the list is needed.
  if (const std::string* cached = _remoteVersionDict.Find(CONFIG_VERSION_KEY);
      cached && *cached == remoteVersion) {
    Compare();
  } else {
    DownloadVersionList();
  }
}

void SyncConfigsState::ReadLocalVersions() {
  if (const auto downloaded = ReadKept(PathOf(DownloadedVersionFile), &IsDigestList)) {
    _externalVersionDict = DataUtils::FromJson<Versions>(*downloaded);
  }
  for (auto& [file, md5] : _externalVersionDict) {
    if (!ReadKept(PathOf(file), HasMd5(md5))) {
      // The sum is emptied but the entry stays. It then overrides the package's sum further down,
      // so the file differs from the server's and is fetched again.
      md5.clear();
    }
  }
  // A copy in the writable folder would be read in place of the package's list.
  IOUtils::DeleteGameAsset(PathOf(VersionFile));
  if (IOUtils::HaveGameAssetInPackage(PathOf(VersionFile))) {
    _localVersionDict = ReadVersions(VersionFile);
  }
  for (const auto& [file, md5] : _localVersionDict) {
    if (!_externalVersionDict.contains(file)) {
      IOUtils::DeleteGameAsset(PathOf(file));  // nothing says that the copy is the package's
    }
  }
  for (const auto& [file, md5] : _externalVersionDict) {
    // Downloaded files win, as they do when tables are read: with sum A in the package and B
    // downloaded, B is what the client really uses.
    _localVersionDict[file] = md5;
  }
}

std::string SyncConfigsState::RemoteConfigPath() const {
  return Format("{0}/assets/config/{1}/", RemoteConfigUrl, AppInfoManager::Instance().ConfigVersion);
}

void SyncConfigsState::DownloadVersionList() {
  DownloadCheckedConfig(RemoteConfigPath() + VersionFile, ConfigLoader::TemporaryPath(VersionFile),
                        &IsDigestList, Delegate<void(bool)>::While(this, [this](bool success) {
                          if (success) {
                            OnVersionList();
                            return;
                          }
                          NLogger::Error("[SyncConfig] Download VersionList.json failed");
                          ReportFailure();
                        }));
}

void SyncConfigsState::OnVersionList() {
  const std::string downloaded = ConfigLoader::TemporaryPath(VersionFile);
  _remoteVersionDict = DataUtils::FromJson<Versions>(engine::ReadWholeFile(downloaded).value_or(""));
  std::remove(downloaded.c_str());
  NLogger::Log("[SyncConfig] Get remote VersionList.json");
  // Added before the list is cached, since Enter recognises a usable cache by this entry.
  _remoteVersionDict[CONFIG_VERSION_KEY] = AppInfoManager::Instance().ConfigVersion;
  IOUtils::WriteGameAsset(PathOf(CachedVersionFile), DataUtils::ToJson(_remoteVersionDict));
  NLogger::Log("[SyncConfig] Cache remote VersionList.json to CachedVersionList.json");
  Compare();
}

void SyncConfigsState::Compare() {
  NLogger::Log("[SyncConfig] Prepare to compare md5");
  // From here on an empty list means that nothing has to be fetched, while no list at all means
  // that the comparison has not been made. Tick tells the two apart.
  _willDownloadList.emplace();
  for (const auto& [file, md5] : _remoteVersionDict) {
    if (!IsConfigFile(file)) {
      continue;
    }
    const std::string localMd5 = _localVersionDict.Get(file);
    // With no local sums at all, every table on the server's list is fetched.
    if (_localVersionDict.empty() || localMd5 != md5) {
      NLogger::Log("[SyncConfig] {0} Md5 changed need update. local md5 {1}, remote md5 {2}", file, localMd5,
                   md5);
      _willDownloadList->push_back(file);
    }
  }
  NLogger::Log("[SyncConfig] {0} configs will update", _willDownloadList->size());
  for (const std::string& file : *_willDownloadList) {
    // The callback touches only _downloadedList, so the list being walked stays unchanged even if
    // an answer comes at once. A file that fails is never added, which keeps the two sizes apart
    // and Tick waiting.
    const auto onLoaded = Delegate<void(const std::string&)>::While(
        this, [this](const std::string& name) { _downloadedList.push_back(name); });
    std::make_shared<ConfigLoader>(file, _remoteVersionDict[file], onLoaded)->Load(RemoteConfigPath());
  }
}

void SyncConfigsState::Tick(float) {
  // With 3 files wanted and 2 arrived this returns; at 3 the files are moved. Finished() prevents
  // a second round if Tick is called again.
  if (!_willDownloadList || Finished() || _downloadedList.size() != _willDownloadList->size()) {
    return;
  }
  if (_downloadedList.empty() || TakeDownloads()) {
    Finish();
  } else {
    // Without this the sizes would still match, and the next Tick would try to move files that are
    // gone and report again.
    _willDownloadList.reset();
    ReportFailure();
  }
}

bool SyncConfigsState::TakeDownloads() {
  bool areAllTaken = true;
  for (const std::string& file : _downloadedList) {
    const std::string downloaded = ConfigLoader::TemporaryPath(file);
    const std::optional<std::string> content = engine::ReadWholeFile(downloaded);
    std::remove(downloaded.c_str());
    if (!content || !IOUtils::WriteGameAsset(PathOf(file), *content)) {
      // The loop goes on after a failure, so the files that did get into place are noted and need
      // not be downloaded again.
      areAllTaken = false;
      continue;
    }
    NLogger::Log("[SyncConfig] Update local {0}", file);
    // Noted only after a successful write; the sum must describe the file that is really there.
    _externalVersionDict[file] = _remoteVersionDict[file];
    NLogger::Log("[SyncConfig] save download file {0} md5 {1} to ExVersionFile.Json", file,
                 _remoteVersionDict[file]);
  }
  // Written after the files. If the game dies before this, the new files don't fit the old list
  // and the next start fetches them again.
  IOUtils::WriteGameAsset(PathOf(DownloadedVersionFile), DataUtils::ToJson(_externalVersionDict));
  return areAllTaken;
}

void SyncConfigsState::Exit() {
  BaseLoadState::Exit();
  // The state can also be left unfinished, and then the tables may not be the right ones to read.
  if (Finished()) {
    ReadTablesAhead();
  }
  TimeUtils::UpdateRecord("SyncConfigsState Exit");
}

float SyncConfigsState::Progress() const {
  // An empty list would give 0 divided by 0, so the base class answers then, as it does before the
  // comparison.
  return _willDownloadList && !_willDownloadList->empty()
             ? static_cast<float>(_downloadedList.size()) / static_cast<float>(_willDownloadList->size())
             : BaseLoadState::Progress();
}

std::string SyncConfigsState::Description() const {
  return LoadingConstants::WithSizes(PlainLoadState::Description(), static_cast<int>(_downloadedList.size()),
                                     _willDownloadList ? static_cast<int>(_willDownloadList->size()) : 0,
                                     LoadingConstants::ConfigSize);
}
