// The phases of bundle synchronisation.
#include "framework/assets/sync/synchro_states.h"

#include <numeric>

#include "engine/scene/routine.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/sync/checked_download.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace BundleSync {

constexpr std::string_view kChannel = "AssetBundleSynchro";

/// Ready when one of the synchroniser's signals is set.
class SignalCondition : public BaseCondition {
 public:
  SignalCondition(const AssetBundleSynchro& context, bool AssetBundleSynchro::*signal)
      : _context(context), _signal(signal) {}
  bool IsSatisfied() override { return _context.*_signal; }

 private:
  const AssetBundleSynchro& _context;
  bool AssetBundleSynchro::*_signal;
};

void IdleState::Enter() {
  BaseBundleSynchroState::Enter();
  NLogger::LogChannel(kChannel, "IdleState:Enter");
}

void IdleState::Exit() { NLogger::LogChannel(kChannel, "IdleState:Exit"); }

/// Fetches and reads the lists of every bundle type, each in a routine of its own.
class UpdateVersionListState : public BaseBundleSynchroState {
 public:
  using BaseBundleSynchroState::BaseBundleSynchroState;

  void Enter() override {
    BaseBundleSynchroState::Enter();
    NLogger::LogChannel(kChannel, "CheckNeedUpdateState:Enter");
    _allCoroutine.clear();
    for (const std::string& type : _context.AllBundleType()) {
      _allCoroutine[type] = CoroutineManager::Start(CheckType(type));
    }
  }

  void Tick(float) override { _context.UpdateVersionListComplete = _allCoroutine.empty(); }

  void Exit() override {
    NLogger::LogChannel(kChannel, "CheckNeedUpdateState:Exit");
    for (const auto& [type, routine] : _allCoroutine) {
      CoroutineManager::Stop(routine);
    }
    _allCoroutine.clear();
  }

 private:
  engine::Routine CheckType(std::string type) {
    co_await engine::NextFrame();
    std::string problem;
    try {
      const std::string packageVersion = _context.GetPackageVersion(type);
      const std::string remoteVersion = _context.GetRemoteVersion(type);
      NLogger::Log("{0} Local Version {1}, Remote Version {2}", type, packageVersion, remoteVersion);
      const std::string packagePath = _context.GetPackageBundleListFilePath(type);
      const std::string remotePath = packageVersion == remoteVersion
                                         ? packagePath
                                         : _context.GetRemoteBundleListFilePath(type, remoteVersion);
      // A list that can't be read, half-written by an earlier run for instance, is fetched anew.
      Json remoteList;
      for (int attempt = 0; attempt < 3 && !remoteList.IsObject(); ++attempt) {
        IIOtool& files = AssetManager::Instance().IOtool();
        if (!files.HaveGameAsset(packagePath, false)) {
          files.CopyStreamingAssetToExternal(_context.GetLocalBundleListFilePath(type), packagePath);
        }
        if (!files.HaveGameAsset(remotePath, false)) {
          enum class Answer { None, Failed, Arrived };
          const auto answer = std::make_shared<Answer>(Answer::None);
          DownloadChecked(_context.GetRemoteBundleListUrl(type, remoteVersion),
                          files.GetExternalFullGameAssetPath(remotePath), "", true,
                          [answer](bool success) { *answer = success ? Answer::Arrived : Answer::Failed; });
          engine::Wait isAnswered = engine::Until([answer] { return *answer != Answer::None; });
          co_await std::move(isAnswered);  // in two steps: GCC 12 ends captures of a lambda in co_await twice
          if (*answer == Answer::Failed) {
            break;
          }
        }
        remoteList = ReadList(remotePath);
        if (!remoteList.IsObject()) {
          files.DeleteGameAsset(remotePath);
        }
      }
      if (remoteList.IsObject()) {
        TakeLists(type, DataUtils::ToObject<AssetBundleSynchro::BundleMd5s>(remoteList), packagePath);
        _allCoroutine.erase(type);
        co_return;
      }
      problem = Format("no bundle list of type {0}", type);
    } catch (const std::exception& exception) {
      problem = exception.what();
    }
    NLogger::ErrorChannel(kChannel, "{0}", problem);
    if (_context.Listener != nullptr) {
      _context.Listener->OnLoadAssetFailed();
    }
    co_await engine::Until([] { return false; });  // a new check or a restart ends the wait
  }

  static Json ReadList(const std::string& path) {
    IIOtool& files = AssetManager::Instance().IOtool();
    const std::string text = files.HaveGameAsset(path, false) ? files.ReadGameAssetAsText(path) : "";
    return text.empty() ? Json() : AssetManager::Instance().DataParser().Parse(text);
  }

  static AssetBundleSynchro::BundleMd5s ReadMd5s(const std::string& path) {
    const Json list = ReadList(path);
    return list.IsObject() ? DataUtils::ToObject<AssetBundleSynchro::BundleMd5s>(list)
                           : AssetBundleSynchro::BundleMd5s();
  }

  void TakeLists(const std::string& type, const AssetBundleSynchro::BundleMd5s& remote,
                 const std::string& packagePath) {
    _context.SetRemoteBundleMd5s(type, remote);
    _context.SetLocalBundleMd5s(type, ReadMd5s(_context.GetLocalBundleListFilePath(type)));
    _context.SetPackageBundleMd5s(type, ReadMd5s(packagePath));
    OrderedMap<std::string, std::vector<std::string>> groups;
    for (const auto& [name, md5] : remote) {
      const std::string updateType = UpdateTypeOf(name);
      if (updateType.empty()) {
        NLogger::ErrorChannel(kChannel, "invalid bundle name:{0}", name);
      } else {
        groups[updateType].push_back(name);
      }
    }
    for (const auto& [updateType, names] : groups) {
      _context.SetBundleUpdateType(type, updateType, names);
    }
    _context.RegenerateBundleTypeMap();
  }

  /// "ota+art_shader" -> "ota". Lists and tables among the bundles have no such prefix and come with the static ones.
  static std::string UpdateTypeOf(const std::string& name) {
    std::vector<std::string_view> parts;
    for (std::string_view rest = name; !rest.empty();) {
      const size_t end = std::min(rest.find('+'), rest.size());
      if (end > 0) {
        parts.push_back(rest.substr(0, end));
      }
      rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    if (parts.size() == 2) {
      return std::string(parts[0]);
    }
    return name.find(".json") != std::string::npos ? "static" : "";
  }

  std::unordered_map<std::string, engine::RoutineId> _allCoroutine;
};

/// A phase that downloads one group of bundles of every type.
class DownloadState : public BaseBundleSynchroState {
 public:
  using BaseBundleSynchroState::BaseBundleSynchroState;

 protected:
  void Download(const std::string& type, const std::vector<std::string>& bundles, bool asSoonAsPossible,
                std::string_view record, Delegate<void()> failedCallback) {
    _context.GetRemoteVersion(type);  // without one nothing of the type can be fetched
    _context.SyncAssetBundles(
        bundles, asSoonAsPossible, {},
        Delegate<void(int, int)>::While(this,
                                        [this, type, record](int finished, int total) {
                                          _allFinishedCount[type] = finished;
                                          _allTotalCount[type] = total;
                                          NLogger::LogChannel(kChannel, record, type, finished, total);
                                        }),
        std::move(failedCallback));
  }

  void ForgetCounts() {
    _allFinishedCount.clear();
    _allTotalCount.clear();
  }
  int Finished() const { return Sum(_allFinishedCount); }
  int Total() const { return Sum(_allTotalCount); }

 private:
  using Counts = std::unordered_map<std::string, int>;

  static int Sum(const Counts& counts) {
    return std::accumulate(counts.begin(), counts.end(), 0,
                           [](int sum, const Counts::value_type& entry) { return sum + entry.second; });
  }

  Counts _allFinishedCount;
  Counts _allTotalCount;
};

class UpdateStaticBundleState : public DownloadState {
 public:
  using DownloadState::DownloadState;

  void Enter() override {
    BaseBundleSynchroState::Enter();
    NLogger::LogChannel(kChannel, "UpdateStaticBundleState:Enter");
    ForgetCounts();
    for (const std::string& type : _context.AllBundleType()) {
      Download(type, _context.GetBundlesWithUpdateType(type, "static"), true, "Static Task {0} {1}/{2}",
               Delegate<void()>::While(this, [this] {
                 if (_context.Listener != nullptr) {
                   _context.Listener->OnLoadAssetFailed();
                 }
               }));
    }
  }

  void Tick(float) override {
    _context.UpdateStaticBundleComplete = Finished() == Total();
    if (_context.Listener != nullptr) {
      _context.Listener->OnUpdateStaticBundleProgress(Finished(), Total());
    }
  }

  void Exit() override {
    NLogger::LogChannel(kChannel, "UpdateStaticBundleState:Exit");
    const bool haveAssetChanged = Total() > 0;
    if (haveAssetChanged) {
      AssetManager::Instance().ClearAll();
      AssetManager::Instance().ReloadConfig();
    }
    // A reset in the middle leaves this state, too, and then nothing is finished.
    if (_context.Listener != nullptr && _context.UpdateStaticBundleComplete) {
      _context.Listener->OnUpdateStaticBundleFinished(haveAssetChanged);
    }
  }
};

class UpdateOtaBundleState : public DownloadState {
 public:
  using DownloadState::DownloadState;

  void Enter() override {
    NLogger::LogChannel(kChannel, "UpdateOtaBundleState:Enter");
    BaseBundleSynchroState::Enter();
    ForgetCounts();
    _alreadyRequestDownLoad = false;
  }

  void Tick(float) override {
    if (!_context.RequestUpdateOta) {
      return;
    }
    if (!_alreadyRequestDownLoad) {
      _alreadyRequestDownLoad = true;
      NLogger::LogChannel(kChannel, "UpdateOtaBundleState:StartDownload");
      for (const std::string& type : _context.AllBundleType()) {
        Download(type, InDownloadOrder(_context.GetBundlesWithUpdateType(type, "ota")), false, "Ota Task:{0} {1}/{2}",
                 {});
      }
    }
    _context.UpdateOtaBundleComplete = Finished() == Total();
  }

  void Exit() override {
    NLogger::LogChannel(kChannel, "UpdateOtaBundleState:Exit");
    if (_context.Listener != nullptr && _context.UpdateOtaBundleComplete) {
      _context.Listener->OnUpdateOtaBundleFinished();
    }
  }

 private:
  /// What the player sees first comes first.
  static std::vector<std::string> InDownloadOrder(std::vector<std::string> bundles) {
    const auto rank = [](const std::string& name) {
      int place = 0;
      for (const char* word : {"citybuildingbase", "city", "kingdom"}) {
        if (name.find(word) != std::string::npos) {
          break;
        }
        ++place;
      }
      return place;
    };
    std::stable_sort(bundles.begin(), bundles.end(),
                     [&rank](const std::string& a, const std::string& b) { return rank(a) < rank(b); });
    return bundles;
  }

  bool _alreadyRequestDownLoad = false;
};

class UpdateFinishedState : public BaseBundleSynchroState {
 public:
  using BaseBundleSynchroState::BaseBundleSynchroState;

  void Enter() override {
    BaseBundleSynchroState::Enter();
    NLogger::LogChannel(kChannel, "UpdateFinishedState:Enter");
    for (const std::string& type : _context.AllBundleType()) {
      _context.RemoteUnusedBundleFiles(type);
    }
    if (_context.Listener != nullptr) {
      _context.Listener->OnUpdateFinished();
    }
  }

  void Exit() override { NLogger::LogChannel(kChannel, "UpdateFinishedState:Exit"); }
};

}  // namespace BundleSync

void AddSynchroStates(StateMachine& machine, AssetBundleSynchro& context) {
  using namespace BundleSync;
  machine.AddState(std::make_shared<IdleState>(context));
  machine.AddState(std::make_shared<UpdateVersionListState>(context));
  machine.AddState(std::make_shared<UpdateStaticBundleState>(context));
  machine.AddState(std::make_shared<UpdateOtaBundleState>(context));
  machine.AddState(std::make_shared<UpdateFinishedState>(context));
  const auto when = [&context](bool AssetBundleSynchro::*signal) {
    return std::make_shared<SignalCondition>(context, signal);
  };
  machine.AddTransition<IdleState, UpdateVersionListState>(when(&AssetBundleSynchro::RequestCheckUpdate));
  machine.AddTransition<UpdateVersionListState, UpdateStaticBundleState>(
      when(&AssetBundleSynchro::UpdateVersionListComplete));
  machine.AddTransition<UpdateStaticBundleState, UpdateOtaBundleState>(
      when(&AssetBundleSynchro::UpdateStaticBundleComplete));
  machine.AddTransition<UpdateOtaBundleState, UpdateFinishedState>(when(&AssetBundleSynchro::UpdateOtaBundleComplete));
}

}  // namespace Brimwork
