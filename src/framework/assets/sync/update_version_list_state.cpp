// Fetching and reading the bundle lists, each type in a routine of its own.
#include "framework/assets/sync/update_version_list_state.h"

#include <ranges>

#include "framework/assets/asset_manager.h"
#include "framework/assets/file_check.h"
#include "framework/assets/sync/checked_download.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/n_logger.h"

namespace Brimwork::BundleSync {

namespace {

/// Empty for a text that is no list.
AssetBundleSynchro::BundleMd5s ParseList(const std::string& text) {
  AssetBundleSynchro::BundleMd5s list;
  DataUtils::TryParse(Json::Parse(text), list);
  return list;
}

/// "ota+art_shader" -> "ota". Tables among the bundles have no such prefix and come with the static ones.
std::string UpdateTypeOf(const std::string& name) {
  // Empty parts are skipped, so ota++a still gives ota, while a+b+c has three parts and no type.
  // The prefix goes before the ending: ota+a.json is ota, a.json is static.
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
  // Read before the routines start, as FindLists takes each package version from it.
  _packageVersions = AssetBundleSynchro::ReadPackageVersions();
  _allCoroutine.clear();
  for (const std::string& type : _context.AllBundleType()) {
    _allCoroutine[type] = CoroutineManager::Start(CheckType(type));
  }
}

// A routine removes its entry only on success, so one failed type keeps the map filled and the
// phase from completing.
void UpdateVersionListState::Tick(float) {
  _context.UpdateVersionListComplete = _allCoroutine.empty();
}

void UpdateVersionListState::Exit() {
  NLogger::LogChannel(Channel, "CheckNeedUpdateState:Exit");
  // The doubt ends only if the check went through for all types; a reset in the middle leaves it
  // standing for the next check.
  _context.AreFilesInDoubt &= !_context.UpdateVersionListComplete;
  for (const auto& [type, routine] : std::exchange(_allCoroutine, {})) {
    CoroutineManager::Stop(routine);
  }
}

// type is a copy because the routine goes on over several frames, when the string it was started
// with may be gone.
engine::Routine UpdateVersionListState::CheckType(std::string type) {
  // Enter stores the routine under its type after Start returns. The wait keeps the erase at the
  // end from coming before that, which would leave an entry that nobody removes.
  co_await engine::NextFrame();
  const std::optional<Lists> lists = FindLists(type);
  if (!lists) {
    Fail(type);
    co_return;
  }
  const std::string package = ReadPackageList(type, *lists);
  std::string remote = lists->remotePath == lists->packagePath
                           ? package
                           : ReadKept(lists->remotePath, &IsDigestList).value_or("");
  // Empty when no usable list is kept here, also when the versions agree but the package has none;
  // only then is the server asked.
  if (remote.empty()) {
    IIOtool& files = AssetManager::Instance().IOtool();
    // Shared with the callback, which may come after Exit has stopped this routine. No value means
    // no answer yet, false a failed download.
    const auto isThere = std::make_shared<std::optional<bool>>();
    DownloadChecked(lists->remoteUrl, files.GetExternalFullGameAssetPath(lists->remotePath), &IsDigestList,
                    true, [isThere](bool success) { *isThere = success; });
    while (!isThere->has_value()) {
      co_await engine::NextFrame();
    }
    if (!isThere->value()) {
      Fail(type);
      co_return;
    }
    remote = files.ReadGameAssetAsText(lists->remotePath);
  }
  TakeLists(type, ParseList(remote), ParseList(package));
  for (const std::string& name : _context.GetUncertainFiles(type)) {
    _context.CheckLocalFile(type, name);
    if (!name.ends_with(".json")) {
      co_await engine::NextFrame();  // a bundle may be large
    }
  }
  _allCoroutine.erase(type);
}

void UpdateVersionListState::Fail(const std::string& type) {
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
    // With equal versions, say 12 and 12, both paths are the same, which tells CheckType to use
    // the package's list instead of looking for another.
    return Lists{packagePath,
                 package == remote ? packagePath : _context.GetRemoteBundleListFilePath(type, remote),
                 _context.GetRemoteBundleListUrl(type, remote)};
  } catch (const std::runtime_error& problem) {
    NLogger::ErrorChannel(Channel, "{0}", problem.what());
    return std::nullopt;
  }
}

/// A copy is made once for each installed build, and again after any damage: the local list will soon hide
/// the package's. Empty when the package has none.
std::string UpdateVersionListState::ReadPackageList(const std::string& type, const Lists& lists) const {
  if (const auto copy = ReadKept(lists.packagePath, &IsDigestList)) {
    return *copy;
  }
  IIOtool& files = AssetManager::Instance().IOtool();
  // Inside the package the list has the path that the local list has in the writable folder, so it
  // is copied under another name.
  return files.CopyStreamingAssetToExternal(_context.GetLocalBundleListFilePath(type), lists.packagePath)
             ? files.ReadGameAssetAsText(lists.packagePath)
             : "";
}

void UpdateVersionListState::TakeLists(const std::string& type, const BundleMd5s& remote,
                                       const BundleMd5s& package) {
  _context.SetRemoteBundleMd5s(type, remote);
  _context.SetPackageBundleMd5s(type, package);
  _context.SetLocalBundleMd5s(type, ParseList(AssetManager::Instance().IOtool().ReadGameAssetAsText(
                                        _context.GetLocalBundleListFilePath(type))));

  OrderedMap<std::string, std::vector<std::string>> groups;
  for (const auto& [name, md5] : remote) {
    if (const std::string updateType = UpdateTypeOf(name); !updateType.empty()) {
      groups[updateType].push_back(name);
    } else {
      // The name stays in the remote list but gets into no group, so neither download phase
      // fetches it.
      NLogger::ErrorChannel(Channel, "invalid bundle name:{0}", name);
    }
  }
  for (const auto& [updateType, names] : groups) {
    _context.SetBundleUpdateType(type, updateType, names);
  }
  // Last, so that the map is rebuilt with the lists and groups of this type in place.
  _context.RegenerateBundleTypeMap();
}

}  // namespace Brimwork::BundleSync
