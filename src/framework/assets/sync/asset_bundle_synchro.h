// AssetBundleSynchro: keeps the bundles on the device in step with the content server.
//
// At start-up it goes through its states: fetch the bundle lists, download the "static" bundles while the
// player waits, then the "ota" bundles in the background. SyncAssetBundles brings any others up to date on
// demand.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/delegate.h"
#include "base/json.h"
#include "base/ordered_map.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/core/state_machine.h"
#include "framework/core/ticker.h"

namespace Brimwork {

class AssetBundleSynchroConfig : public BrimObject {
 public:
  std::vector<std::string> AllBundleType;  // in the order in which they are processed
};

class AssetBundleSynchro : public Singleton<AssetBundleSynchro>, public IManager, public ITicker {
 public:
  /// Name of a bundle -> MD5 of its file.
  using BundleMd5s = OrderedMap<std::string, std::string>;

  /// Watches the phases of start-up.
  class IListener {
   public:
    virtual ~IListener() = default;
    virtual void OnUpdateStaticBundleProgress(int currentCount, int totalCount) = 0;
    virtual void OnUpdateStaticBundleFinished(bool haveAssetChanged) = 0;
    virtual void OnUpdateOtaBundleFinished() = 0;
    virtual void OnUpdateFinished() = 0;
    /// A bundle list or a static bundle could not be downloaded.
    virtual void OnLoadAssetFailed() = 0;
  };

  IListener* Listener = nullptr;  // whoever sets it clears it before it goes
  std::string RemoteCDN;          // base address of the content server

  // Requests from outside, and what the states tell their transitions.
  bool RequestCheckUpdate = false;
  bool RequestUpdateOta = false;
  bool UpdateVersionListComplete = false;
  bool UpdateStaticBundleComplete = false;
  bool UpdateOtaBundleComplete = false;
  /// Some file was damaged, so the next check looks at all of them.
  bool AreFilesInDoubt = false;

  void Initialize(const std::shared_ptr<BrimObject>& configParam) override;
  void Reset() override;
  void Release() override;
  /// Clears what the states tell their transitions, and the request for a check.
  void ResetSignals();
  void Tick(float delta) override;

  const std::vector<std::string>& AllBundleType() const { return _allTypes; }

  void SetRemoteVersion(const std::string& bundleType, const std::string& version);
  /// Throws std::runtime_error for a type without one.
  std::string GetRemoteVersion(const std::string& bundleType) const;
  /// The version of the list that the application package carries. Throws std::runtime_error without one.
  std::string GetPackageVersion(const std::string& bundleType) const {
    return VersionIn(ReadPackageVersions(), bundleType);
  }
  // The same in two steps, for whoever asks about several types.
  static Json ReadPackageVersions();
  static std::string VersionIn(const Json& packageVersions, const std::string& bundleType);

  void SetPackageBundleMd5s(const std::string& bundleType, BundleMd5s bundleMd5s);
  void SetLocalBundleMd5s(const std::string& bundleType, BundleMd5s bundleMd5s);
  void SetRemoteBundleMd5s(const std::string& bundleType, BundleMd5s bundleMd5s);
  const BundleMd5s& GetPackageBundleMd5s(const std::string& bundleType) const;
  const BundleMd5s& GetLocalBundleMd5s(const std::string& bundleType) const;
  const BundleMd5s& GetRemoteBundleMd5s(const std::string& bundleType) const;
  // Empty for a bundle that the list lacks.
  std::string GetPackageBundleMd5(const std::string& assetBundle) const;
  std::string GetLocalBundleMd5(const std::string& assetBundle) const;
  std::string GetRemoteBundleMd5(const std::string& assetBundle) const;
  /// Notes what the device holds; the list is written at the end of the next tick.
  void SetLocalBundleMd5(const std::string& bundleType, const std::string& bundleName,
                         const std::string& md5);
  /// Deletes the copy in the writable folder, so that the device holds only what the package does.
  void DeleteLocalBundle(const std::string& bundleName);
  /// The files that pass for the server's and whose digests have to be read all the same: tables, which
  /// hardly cost anything and without which nothing is found, files that the local list doesn't know, and all
  /// of them while they are in doubt.
  std::vector<std::string> GetUncertainFiles(const std::string& bundleType) const;
  /// Reads the digest of such a file, and deletes it unless it is what the server has.
  void CheckLocalFile(const std::string& bundleType, const std::string& name);

  void SetBundleUpdateType(const std::string& bundleType, const std::string& updateType,
                           std::vector<std::string> bundles);
  std::vector<std::string> GetBundlesWithUpdateType(const std::string& bundleType,
                                                    const std::string& updateType) const;
  void RegenerateBundleTypeMap();
  /// Empty, with a warning, for a bundle that no list names.
  std::string GetBundleType(const std::string& bundleName) const;
  std::string GetBundleUpdateType(const std::string& assetBundle) const;
  /// The place to delete bundle files that no list names any more; they are kept.
  void RemoteUnusedBundleFiles(const std::string&) {}

  std::string GetBundleLocalPath(const std::string& bundleName) const;
  std::string GetLocalBundleListFilePath(const std::string& bundleType) const;
  std::string GetPackageBundleListFilePath(const std::string& bundleType) const;
  std::string GetRemoteBundleListFilePath(const std::string& bundleType, const std::string& version) const;
  std::string GetRemoteBundleUrl(const std::string& bundleType, const std::string& version,
                                 const std::string& bundleName) const;
  std::string GetRemoteBundleListUrl(const std::string& bundleType, const std::string& version) const;

  /// Brings bundles up to date. Returns whether downloads are pending; if none are, `finishedCallback` has
  /// already been called. `failedCallback` is called once when a bundle can't be had, and then
  /// `finishedCallback` never is.
  bool SyncAssetBundles(const std::vector<std::string>& assetBundles, bool asSoonAsPossible,
                        Delegate<void()> finishedCallback,
                        Delegate<void(int finished, int total)> progressCallback,
                        Delegate<void()> failedCallback = {});

  /// The bundles that a set of assets needs, added to `bundles`.
  static std::vector<std::string> GetSyncList(const std::vector<std::string>& assetPaths,
                                              std::vector<std::string> bundles = {});

 private:
  using TypeLists = std::unordered_map<std::string, BundleMd5s>;
  struct SyncTask;

  const BundleMd5s& ListOf(const TypeLists& lists, const std::string& bundleType) const;
  std::string Md5Of(const TypeLists& lists, const std::string& bundleName) const;
  void SyncBundle(const std::string& bundleName, bool asSoonAsPossible,
                  const std::shared_ptr<SyncTask>& task);
  void Download(const std::string& type, const std::string& bundleName, bool asSoonAsPossible,
                const std::shared_ptr<SyncTask>& task);
  void WriteLocalLists();

  std::shared_ptr<StateMachine> _statemation = std::make_shared<StateMachine>();
  std::vector<std::string> _allTypes;
  std::unordered_map<std::string, std::string> _allRemoteVersion;
  TypeLists _packageBundleMd5;
  TypeLists _localBundleMd5s;
  TypeLists _remoteBundleMd5s;
  OrderedMap<std::string, OrderedMap<std::string, std::vector<std::string>>> _allBundleUpdateTypes;
  std::unordered_map<std::string, std::string> _allBundleType;
  bool _bundleMd5Dirty = false;
};

}  // namespace Brimwork
