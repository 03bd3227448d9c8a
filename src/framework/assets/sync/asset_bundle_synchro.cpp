// Lists, versions and downloads of bundles.
#include "framework/assets/sync/asset_bundle_synchro.h"

#include <stdexcept>

#include "framework/assets/asset_manager.h"
#include "framework/assets/file_check.h"
#include "framework/assets/packaged_table.h"
#include "framework/assets/sync/checked_download.h"
#include "framework/assets/sync/synchro_states.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace {

using BundleSync::Channel;
constexpr LogColor Grey{128, 128, 128};

IAssetPathProvider& Paths() {
  return AssetManager::Instance().AssetPathProvider();
}
IIOtool& Files() {
  return AssetManager::Instance().IOtool();
}

}  // namespace

/// What the downloads of one SyncAssetBundles call share.
struct AssetBundleSynchro::SyncTask {
  // Bundles that needed work, whether the package could serve them or a download had to. Skipped
  // and up-to-date ones are not counted.
  int total = 0;
  int finished = 0;
  // Set by the first failure, so that failedCallback is called once however many downloads fail.
  bool hasFailed = false;
  Delegate<void()> finishedCallback;
  Delegate<void(int, int)> progressCallback;
  Delegate<void()> failedCallback;
};

void AssetBundleSynchro::Initialize(const std::shared_ptr<BrimObject>& configParam) {
  // A config of another type leaves the list of bundle types as it was.
  if (const auto config = std::dynamic_pointer_cast<AssetBundleSynchroConfig>(configParam)) {
    _allTypes = config->AllBundleType;
  }
  // The states have to be added before the machine can enter one of them.
  AddSynchroStates(*_statemation, *this);
  _statemation->ChangeState<BundleSync::IdleState>();
  GameFacade::Instance().AddTicker(this);
}

void AssetBundleSynchro::Reset() {
  // Takes back the signals and the state; the lists, versions and checksums stay as they are.
  ResetSignals();
  RequestUpdateOta = false;
  _statemation->ChangeState<BundleSync::IdleState>();
}

void AssetBundleSynchro::Release() {
  Reset();
  GameFacade::Instance().RemoveTicker(this);
}

void AssetBundleSynchro::ResetSignals() {
  RequestCheckUpdate = false;
  UpdateVersionListComplete = false;
  UpdateStaticBundleComplete = false;
  UpdateOtaBundleComplete = false;
}

void AssetBundleSynchro::Tick(float delta) {
  _statemation->Tick(delta);
  // SetLocalBundleMd5 merely raises this flag, so many changes between two ticks cost one round of
  // writing. Changes that a state makes in the Tick above are written in the same call.
  if (_bundleMd5Dirty) {
    _bundleMd5Dirty = false;
    WriteLocalLists();
  }
}

void AssetBundleSynchro::WriteLocalLists() {
  // One flag serves all types, so the lists of all of them are written, including those that
  // haven't changed.
  for (const std::string& type : _allTypes) {
    const Json list = DataUtils::FromObject(GetLocalBundleMd5s(type));
    Files().WriteGameAsset(GetLocalBundleListFilePath(type),
                           AssetManager::Instance().DataParser().ToJson(list));
  }
}

void AssetBundleSynchro::SetRemoteVersion(const std::string& bundleType, const std::string& version) {
  _allRemoteVersion[bundleType] = version;
}

std::string AssetBundleSynchro::GetRemoteVersion(const std::string& bundleType) const {
  const auto found = _allRemoteVersion.find(bundleType);
  // Throws rather than giving an empty version, which would end up in a download address.
  // SyncBundle relies on this to stop early.
  if (found == _allRemoteVersion.end()) {
    throw std::runtime_error(Format("Get Remote Version Failed: {0}", bundleType));
  }
  return found->second;
}

Json AssetBundleSynchro::ReadPackageVersions() {
  // A copy left in the writable folder by an earlier read would be preferred by ReadPackagedTable,
  // and after an update of the application it would still name the old versions.
  Files().DeleteGameAsset(Paths().BUNDLE_VERSION_FILE());  // only the package's own counts
  return ReadPackagedTable(Paths().BUNDLE_VERSION_FILE());
}

std::string AssetBundleSynchro::VersionIn(const Json& packageVersions, const std::string& bundleType) {
  if (packageVersions[bundleType].IsNull()) {
    throw std::runtime_error(Format("the package has no version for bundle type {0}", bundleType));
  }
  return packageVersions[bundleType].AsText();
}

void AssetBundleSynchro::SetPackageBundleMd5s(const std::string& bundleType, BundleMd5s bundleMd5s) {
  _packageBundleMd5[bundleType] = std::move(bundleMd5s);
}
void AssetBundleSynchro::SetLocalBundleMd5s(const std::string& bundleType, BundleMd5s bundleMd5s) {
  // Doesn't raise the dirty flag: a list set as a whole is not written to its file until a later
  // SetLocalBundleMd5 asks for it.
  _localBundleMd5s[bundleType] = std::move(bundleMd5s);
}
void AssetBundleSynchro::SetRemoteBundleMd5s(const std::string& bundleType, BundleMd5s bundleMd5s) {
  _remoteBundleMd5s[bundleType] = std::move(bundleMd5s);
}

const AssetBundleSynchro::BundleMd5s& AssetBundleSynchro::ListOf(const TypeLists& lists,
                                                                 const std::string& bundleType) const {
  // Static, because a reference to it is returned and must outlive the call. A type without a list
  // thus reads like one with an empty list.
  static const BundleMd5s none;
  const auto found = lists.find(bundleType);
  return found == lists.end() ? none : found->second;
}

const AssetBundleSynchro::BundleMd5s& AssetBundleSynchro::GetPackageBundleMd5s(
    const std::string& bundleType) const {
  return ListOf(_packageBundleMd5, bundleType);
}
const AssetBundleSynchro::BundleMd5s& AssetBundleSynchro::GetLocalBundleMd5s(
    const std::string& bundleType) const {
  return ListOf(_localBundleMd5s, bundleType);
}
const AssetBundleSynchro::BundleMd5s& AssetBundleSynchro::GetRemoteBundleMd5s(
    const std::string& bundleType) const {
  return ListOf(_remoteBundleMd5s, bundleType);
}

std::string AssetBundleSynchro::Md5Of(const TypeLists& lists, const std::string& bundleName) const {
  // The type is looked up by the bundle's name first, so RegenerateBundleTypeMap must have run
  // before checksums can be found by name alone.
  return ListOf(lists, GetBundleType(bundleName)).Get(bundleName);
}
std::string AssetBundleSynchro::GetPackageBundleMd5(const std::string& assetBundle) const {
  return Md5Of(_packageBundleMd5, assetBundle);
}
std::string AssetBundleSynchro::GetLocalBundleMd5(const std::string& assetBundle) const {
  return Md5Of(_localBundleMd5s, assetBundle);
}
std::string AssetBundleSynchro::GetRemoteBundleMd5(const std::string& assetBundle) const {
  return Md5Of(_remoteBundleMd5s, assetBundle);
}

void AssetBundleSynchro::SetLocalBundleMd5(const std::string& bundleType, const std::string& bundleName,
                                           const std::string& md5) {
  _bundleMd5Dirty = true;
  _localBundleMd5s[bundleType][bundleName] = md5;
}

void AssetBundleSynchro::DeleteLocalBundle(const std::string& bundleName) {
  // The list changes along with the file. With checksum A in the package and B on the device, the
  // file of B goes and A is noted, so a later comparison with a remote B finds a difference.
  Files().DeleteGameAsset(GetBundleLocalPath(bundleName));
  // The next load may put the package's older file there, which must not pass for the one that was deleted.
  SetLocalBundleMd5(GetBundleType(bundleName), bundleName, GetPackageBundleMd5(bundleName));
}

std::vector<std::string> AssetBundleSynchro::GetUncertainFiles(const std::string& bundleType) const {
  std::vector<std::string> names;
  // Lists files whose noted checksum can't be relied on. With nothing noted, a file that exists is
  // listed. With A noted and A remote, it is listed if it is a .json or if AreFilesInDoubt is set.
  // With A noted and B remote it is left out, since SyncBundle replaces it anyway.
  for (const auto& [name, remote] : GetRemoteBundleMd5s(bundleType)) {
    const std::string local = GetLocalBundleMd5s(bundleType).Get(name);
    const bool isUncertain =
        local.empty() || (local == remote && (AreFilesInDoubt || name.ends_with(".json")));
    // The storage is asked last, for uncertain names only. A file that lies in the package alone
    // is not listed.
    if (isUncertain && Files().HaveGameAssetInDocument(Paths().GetLocalBundleFilePath(bundleType, name))) {
      names.push_back(name);
    }
  }
  return names;
}

void AssetBundleSynchro::CheckLocalFile(const std::string& bundleType, const std::string& name) {
  const std::string remote = GetRemoteBundleMd5s(bundleType).Get(name);
  // Brings the list and the file into agreement with the remote checksum. A file that fails the
  // check is deleted and the package's checksum noted; one that passes gets the remote checksum
  // noted if the list said otherwise, as when it had no entry.
  if (!ReadKept(Paths().GetLocalBundleFilePath(bundleType, name), HasMd5(remote))) {
    DeleteLocalBundle(name);
  } else if (GetLocalBundleMd5s(bundleType).Get(name) != remote) {
    SetLocalBundleMd5(bundleType, name, remote);
  }
}

void AssetBundleSynchro::SetBundleUpdateType(const std::string& bundleType, const std::string& updateType,
                                             std::vector<std::string> bundles) {
  // GetBundleType doesn't see the change until RegenerateBundleTypeMap has run.
  _allBundleUpdateTypes[bundleType][updateType] = std::move(bundles);
}

std::vector<std::string> AssetBundleSynchro::GetBundlesWithUpdateType(const std::string& bundleType,
                                                                      const std::string& updateType) const {
  const auto* updateTypes = _allBundleUpdateTypes.Find(bundleType);
  return updateTypes ? updateTypes->Get(updateType) : std::vector<std::string>();
}

void AssetBundleSynchro::RegenerateBundleTypeMap() {
  // Built anew from all update types, so bundles that were taken out of them disappear here too.
  _allBundleType.clear();
  for (const auto& [type, updateTypes] : _allBundleUpdateTypes) {
    for (const auto& [updateType, bundles] : updateTypes) {
      for (const std::string& bundle : bundles) {
        // emplace keeps the entry that is there: a bundle listed twice is reported and stays with
        // the type met first.
        if (!_allBundleType.emplace(bundle, type).second) {
          NLogger::ErrorChannel(Channel, "bundle already exists {0}", bundle);
        }
      }
    }
  }
}

std::string AssetBundleSynchro::GetBundleType(const std::string& bundleName) const {
  const auto found = _allBundleType.find(bundleName);
  if (found == _allBundleType.end()) {
    NLogger::Warn("bundle {0} can not found in bundle type config file", bundleName);
    // The empty type is the sign for an unknown bundle; SyncBundle skips on it.
    return "";
  }
  return found->second;
}

std::string AssetBundleSynchro::GetBundleUpdateType(const std::string& assetBundle) const {
  // Searches the lists one by one, unlike GetBundleType, which has a map. The first list that
  // holds the bundle decides.
  for (const auto& [type, updateTypes] : _allBundleUpdateTypes) {
    for (const auto& [updateType, bundles] : updateTypes) {
      if (std::find(bundles.begin(), bundles.end(), assetBundle) != bundles.end()) {
        return updateType;
      }
    }
  }
  return "";
}

std::string AssetBundleSynchro::GetBundleLocalPath(const std::string& bundleName) const {
  return Paths().GetBundleLocalPath(GetBundleType(bundleName), bundleName);
}
std::string AssetBundleSynchro::GetLocalBundleListFilePath(const std::string& bundleType) const {
  return Paths().GetLocalBundleListFilePath(bundleType);
}
std::string AssetBundleSynchro::GetPackageBundleListFilePath(const std::string& bundleType) const {
  return Paths().GetPackageBundleListFilePath(bundleType);
}
std::string AssetBundleSynchro::GetRemoteBundleListFilePath(const std::string& bundleType,
                                                            const std::string& version) const {
  return Paths().GetRemoteBundleListFilePath(bundleType, version);
}
std::string AssetBundleSynchro::GetRemoteBundleUrl(const std::string& bundleType, const std::string& version,
                                                   const std::string& bundleName) const {
  return Paths().GetRemoteBundleUrl(RemoteCDN, bundleType, version, bundleName);
}
std::string AssetBundleSynchro::GetRemoteBundleListUrl(const std::string& bundleType,
                                                       const std::string& version) const {
  // The list lies beside the bundles of its version and is addressed like one of them.
  return GetRemoteBundleUrl(bundleType, version, "bundle_list.json");
}

bool AssetBundleSynchro::SyncAssetBundles(const std::vector<std::string>& assetBundles, bool asSoonAsPossible,
                                          Delegate<void()> finishedCallback,
                                          Delegate<void(int, int)> progressCallback,
                                          Delegate<void()> failedCallback) {
  // The task is shared with the download callbacks, which may come long after this method has
  // returned. The result is true when downloads are still under way or one has failed, and false
  // when all was done at once and finishedCallback has already been called.
  const auto task = std::make_shared<SyncTask>();
  task->progressCallback = std::move(progressCallback);
  ++task->total;  // holds the end back until all downloads are under way, since one may answer at once
  for (const std::string& bundle : assetBundles) {
    SyncBundle(bundle, asSoonAsPossible, task);
  }
  // With one bundle whose download answers at once, total is 2 and finished 1 during the loop, so
  // the callback doesn't take that for the end. Now both are 1, and the end is reported below.
  --task->total;
  // Copied, not moved, because the parameter itself is called at the end of this method.
  task->finishedCallback = finishedCallback;
  task->failedCallback = std::move(failedCallback);
  // Reports the starting position, which is 0 of 0 when there is nothing to do.
  task->progressCallback(task->finished, task->total);
  // A download that failed during the loop did so before failedCallback was set, so the failure is
  // passed on here.
  if (task->hasFailed) {
    task->failedCallback();
    return true;
  }
  // The last download to succeed will call finishedCallback from Download.
  if (task->total != task->finished) {
    return true;
  }
  finishedCallback();
  return false;
}

void AssetBundleSynchro::SyncBundle(const std::string& bundleName, bool asSoonAsPossible,
                                    const std::shared_ptr<SyncTask>& task) {
  const std::string type = GetBundleType(bundleName);
  // Skipping neither counts the bundle nor fails the task: the others can still finish
  // successfully.
  if (type.empty()) {
    NLogger::ErrorChannel(Channel, "{0} skipped, can not find bundle type", bundleName);
    return;
  }
  GetRemoteVersion(type);  // throws without one: nothing of the type could be fetched
  const std::string remote = GetRemoteBundleMd5s(type).Get(bundleName);
  const std::string package = GetPackageBundleMd5s(type).Get(bundleName);
  std::string local = GetLocalBundleMd5s(type).Get(bundleName);
  const std::string path = Paths().GetLocalBundleFilePath(type, bundleName);
  if (remote.empty() || path.empty()) {
    NLogger::ErrorChannel(Channel, "{0} skipped, can not find version from remote", bundleName);
    return;
  }
  NLogger::LogChannel(Grey, Channel, "{0}\r\nP {1}\r\nL {2}\r\n R {3}", bundleName, package, local, remote);

  bool isAdopted = false;
  // The list speaks of a file that is no longer in the writable folder, so the package's file is
  // what a load would find, and its checksum is noted instead. With P = A, L = B and no file, L
  // becomes A.
  if (local != package && !Files().HaveGameAssetInDocument(path)) {
    SetLocalBundleMd5(type, bundleName, package);
    local = package;
    isAdopted = true;
  }
  // Equal checksums aren't enough, as the file may be in neither place; then it is fetched below.
  // An adopted bundle that matches goes on as well, so that it is counted as finished rather than
  // passed over.
  if (local == remote && Files().HaveGameAsset(path, false)) {
    if (!isAdopted) {
      return;
    }
  } else if (Files().HaveGameAssetInDocument(path)) {
    // The file on the device is not the wanted one. It has to go even if the package's file is
    // current, since the writable folder is looked into first and would hide it.
    NLogger::LogChannel(Grey, Channel, "delete unused bundle from document");
    DeleteLocalBundle(bundleName);
  }
  // Counted before Download is called, because that may answer at once and finished must not
  // overtake total.
  ++task->total;
  // The package already holds the wanted content, so noting its checksum completes the bundle
  // without a download. If P = A, L = B and R = A, the file of B was deleted above and the
  // package's A now serves.
  if (package == remote && Files().HaveGameAssetInPackage(path)) {
    SetLocalBundleMd5(type, bundleName, remote);
    ++task->finished;
  } else {
    Download(type, bundleName, asSoonAsPossible, task);
  }
}

void AssetBundleSynchro::Download(const std::string& type, const std::string& bundleName,
                                  bool asSoonAsPossible, const std::shared_ptr<SyncTask>& task) {
  // Fixed when the download starts. The same value checks the file and is noted afterwards, even
  // if the remote list is replaced in the meantime.
  const std::string remote = GetRemoteBundleMd5(bundleName);
  const std::string url = GetRemoteBundleUrl(type, GetRemoteVersion(type), bundleName);
  const std::string savePath = Files().GetExternalFullGameAssetPath(GetBundleLocalPath(bundleName));
  // Everything is captured by copy, including what the reference parameters refer to, as the
  // answer may come after the caller's variables are gone. `self` keeps this object alive until
  // then.
  const auto onEnd = [=, this, self = Shared(this)](bool success) {
    if (!success) {
      // It may be the list that is wrong.
      Files().DeleteGameAsset(GetRemoteBundleListFilePath(type, GetRemoteVersion(type)));
      Files().DeleteGameAsset(GetPackageBundleListFilePath(type));
      NLogger::ErrorChannel(Channel, "SyncAssetBundles Download Error Url:{0} SavePath:{1}", url, savePath);
      // Only the first failure is passed on. The other downloads continue, but a failed one
      // doesn't raise finished: with 1 of 3 failed it stops at 2, so finishedCallback is not
      // called for this task.
      if (!std::exchange(task->hasFailed, true)) {
        task->failedCallback();
      }
      return;
    }
    // Noted first: the callbacks below may ask for this very bundle.
    SetLocalBundleMd5(type, bundleName, remote);
    ++task->finished;
    NLogger::LogChannel(Channel, "SyncAssetBundles Success Url:{0} SavePath:{1}", url, savePath);
    task->progressCallback(task->finished, task->total);
    if (task->total == task->finished) {
      task->finishedCallback();
    }
  };
  DownloadChecked(url, savePath, HasMd5(remote), asSoonAsPossible, onEnd);
}

std::vector<std::string> AssetBundleSynchro::GetSyncList(const std::vector<std::string>& assetPaths,
                                                         std::vector<std::string> bundles) {
  // Holds `bundles` by reference and so sees what the loop adds, which keeps added names from
  // appearing twice.
  const auto contains = [&bundles](const std::string& name) {
    return std::find(bundles.begin(), bundles.end(), name) != bundles.end();
  };
  for (const std::string& path : assetPaths) {
    const auto asset = BundleAssetDataManager::Instance().GetAssetData(path);
    // A bundle that is listed already is passed over together with its dependences, whether it
    // came from the caller or from an earlier asset.
    if (!asset || asset->BundleName().empty() || contains(asset->BundleName())) {
      continue;
    }
    bundles.push_back(asset->BundleName());
    if (const auto data = BundleDependence::Instance().GetBundleDependence(asset->BundleName())) {
      // Takes the dependences named in the bundle's own record and doesn't follow them further.
      // For assets in A and B that both depend on C, an empty start gives A, C, B.
      for (const std::string& dependence : data->dependences) {
        if (!dependence.empty() && !contains(dependence)) {
          bundles.push_back(dependence);
        }
      }
    }
  }
  return bundles;
}

}  // namespace Brimwork
