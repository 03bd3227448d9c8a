// Fetching and reading the bundle lists, each type in a routine of its own.
#include "framework/assets/sync/update_version_list_state.h"

#include <ranges>

#include "framework/assets/asset_manager.h"
#include "framework/assets/sync/checked_download.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/n_logger.h"

namespace Brimwork::BundleSync {

namespace {

constexpr int ListTries = 3;

/// Nothing for a file that is missing or no list of texts.
std::optional<AssetBundleSynchro::BundleMd5s> ReadList(const std::string& path) {
  const std::string text = AssetManager::Instance().IOtool().ReadGameAssetAsText(path);
  AssetBundleSynchro::BundleMd5s list;
  if (text.empty() || !DataUtils::TryParse(AssetManager::Instance().DataParser().Parse(text), list)) {
    return std::nullopt;
  }
  return list;
}

/// "ota+art_shader" -> "ota". Tables among the bundles have no such prefix and come with the static ones.
std::string UpdateTypeOf(const std::string& name) {
  std::vector<std::string> parts;
  for (const auto part : std::views::split(name, '+')) {
    if (!part.empty()) {
      parts.emplace_back(part.begin(), part.end());
    }
  }
  if (parts.size() == 2) {
    return parts.front();
  }
  return name.find(".json") != std::string::npos ? "static" : "";
}

}  // namespace

void UpdateVersionListState::Enter() {
  BaseBundleSynchroState::Enter();
  NLogger::LogChannel(Channel, "CheckNeedUpdateState:Enter");
  _packageVersions = AssetBundleSynchro::ReadPackageVersions();
  _allCoroutine.clear();
  for (const std::string& type : _context.AllBundleType()) {
    _allCoroutine[type] = CoroutineManager::Start(CheckType(type));
  }
}

void UpdateVersionListState::Tick(float) {
  _context.UpdateVersionListComplete = _allCoroutine.empty();
}

void UpdateVersionListState::Exit() {
  NLogger::LogChannel(Channel, "CheckNeedUpdateState:Exit");
  for (const auto& [type, routine] : std::exchange(_allCoroutine, {})) {
    CoroutineManager::Stop(routine);
  }
}

engine::Routine UpdateVersionListState::CheckType(std::string type) {
  co_await engine::NextFrame();
  const std::optional<Lists> lists = FindLists(type);
  for (int tries = 0; lists && tries < ListTries; ++tries) {
    CopyPackageList(type, *lists);
    if (!AssetManager::Instance().IOtool().HaveGameAsset(lists->remotePath, false)) {
      const auto hasArrived = std::make_shared<std::optional<bool>>();
      DownloadChecked(lists->remoteUrl,
                      AssetManager::Instance().IOtool().GetExternalFullGameAssetPath(lists->remotePath), "",
                      true, [hasArrived](bool success) { *hasArrived = success; });
      while (!hasArrived->has_value()) {
        co_await engine::NextFrame();
      }
      if (!hasArrived->value()) {
        break;
      }
    }
    if (const std::optional<BundleMd5s> remote = ReadList(lists->remotePath)) {
      TakeLists(type, *lists, *remote);
      _allCoroutine.erase(type);
      co_return;
    }
    // Kept, it would spoil every check of this version.
    AssetManager::Instance().IOtool().DeleteGameAsset(lists->remotePath);
  }
  NLogger::ErrorChannel(Channel, "no bundle list of type {0}", type);
  TellFailure();
}

std::optional<UpdateVersionListState::Lists> UpdateVersionListState::FindLists(
    const std::string& type) const {
  try {
    const std::string package = AssetBundleSynchro::VersionIn(_packageVersions, type);
    const std::string remote = _context.GetRemoteVersion(type);
    NLogger::Log("{0} Local Version {1}, Remote Version {2}", type, package, remote);
    const std::string packagePath = _context.GetPackageBundleListFilePath(type);
    return Lists{packagePath,
                 package == remote ? packagePath : _context.GetRemoteBundleListFilePath(type, remote),
                 _context.GetRemoteBundleListUrl(type, remote)};
  } catch (const std::runtime_error& problem) {
    NLogger::ErrorChannel(Channel, "{0}", problem.what());
    return std::nullopt;
  }
}

/// Once for each installed build: the local list will soon hide the package's.
void UpdateVersionListState::CopyPackageList(const std::string& type, const Lists& lists) const {
  if (!AssetManager::Instance().IOtool().HaveGameAsset(lists.packagePath, false)) {
    AssetManager::Instance().IOtool().CopyStreamingAssetToExternal(_context.GetLocalBundleListFilePath(type),
                                                                   lists.packagePath);
  }
}

void UpdateVersionListState::TakeLists(const std::string& type, const Lists& lists,
                                       const BundleMd5s& remote) {
  const auto orEmpty = [](const std::string& path) { return ReadList(path).value_or(BundleMd5s()); };
  _context.SetRemoteBundleMd5s(type, remote);
  _context.SetLocalBundleMd5s(type, orEmpty(_context.GetLocalBundleListFilePath(type)));
  _context.SetPackageBundleMd5s(type,
                                lists.packagePath == lists.remotePath ? remote : orEmpty(lists.packagePath));

  OrderedMap<std::string, std::vector<std::string>> groups;
  for (const auto& [name, md5] : remote) {
    if (const std::string updateType = UpdateTypeOf(name); !updateType.empty()) {
      groups[updateType].push_back(name);
    } else {
      NLogger::ErrorChannel(Channel, "invalid bundle name:{0}", name);
    }
  }
  for (const auto& [updateType, names] : groups) {
    _context.SetBundleUpdateType(type, updateType, names);
  }
  _context.RegenerateBundleTypeMap();
}

}  // namespace Brimwork::BundleSync
