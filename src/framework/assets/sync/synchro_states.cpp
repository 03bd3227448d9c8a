// The phases of bundle synchronisation.
#include "framework/assets/sync/synchro_states.h"

#include "framework/assets/asset_manager.h"
#include "framework/assets/sync/update_version_list_state.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace BundleSync {

/// Holds when one of the synchroniser's signals is set.
template <bool AssetBundleSynchro::*Signal>
class BaseBundleSynchroCondition : public BaseCondition {
 public:
  explicit BaseBundleSynchroCondition(const AssetBundleSynchro& context) : _context(context) {}
  // Reads the signal anew at each call and leaves it set; the Enter of the next phase clears it
  // through ResetSignals.
  bool IsSatisfied() override { return _context.*Signal; }

 private:
  const AssetBundleSynchro& _context;
};

using RequestCheckUpdateCondition = BaseBundleSynchroCondition<&AssetBundleSynchro::RequestCheckUpdate>;
using RequestUpdateBundleTypeCondition =
    BaseBundleSynchroCondition<&AssetBundleSynchro::UpdateVersionListComplete>;
using StaticUpdateCompleteCondition =
    BaseBundleSynchroCondition<&AssetBundleSynchro::UpdateStaticBundleComplete>;
using OtaUpdateCompleteCondition = BaseBundleSynchroCondition<&AssetBundleSynchro::UpdateOtaBundleComplete>;

// The base clears the signals here, so a check requested before this state is entered is
// forgotten.
void IdleState::Enter() {
  BaseBundleSynchroState::Enter();
  NLogger::LogChannel(Channel, "IdleState:Enter");
}

void IdleState::Exit() {
  NLogger::LogChannel(Channel, "IdleState:Exit");
}

/// A phase that downloads one group of bundles of every type.
class DownloadState : public BaseBundleSynchroState {
 public:
  using BaseBundleSynchroState::BaseBundleSynchroState;

 protected:
  // Passes no finished callback, since the phases compare Finished with Total on their own ticks.
  // BeginRound must have run, because the round receives the counts. record is kept as a view, so
  // its text has to outlive the download, as a literal does.
  void Download(const std::string& type, const std::vector<std::string>& bundles, bool asSoonAsPossible,
                std::string_view record, Delegate<void()> failedCallback) {
    _context.GetRemoteVersion(type);  // throws without one: nothing of the type could be fetched
    // The raw pointer is usable because While ties the delegate to the round: once BeginRound
    // replaces it, late reports are dropped.
    const auto onProgress = [round = _round.get(), type, record](int finished, int total) {
      round->counts[type] = {finished, total};
      NLogger::LogChannel(Channel, record, type, finished, total);
    };
    _context.SyncAssetBundles(bundles, asSoonAsPossible, {},
                              Delegate<void(int, int)>::While(_round.get(), onProgress),
                              Delegate<void()>::While(_round.get(), [failedCallback] { failedCallback(); }));
  }

  /// Downloads that were begun before no longer count.
  void BeginRound() { _round = std::make_shared<Round>(); }
  // Sums over the types: with 3 of 5 for one and 2 of 2 for another, Finished is 5 and Total is 7.
  // A type without a report adds nothing.
  int Finished() const { return Sum(&Count::finished); }
  int Total() const { return Sum(&Count::total); }

 private:
  struct Count {
    int finished = 0;
    int total = 0;
  };
  struct Round : Managed {
    std::unordered_map<std::string, Count> counts;  // by bundle type
  };

  int Sum(int Count::*which) const {
    int sum = 0;
    for (const auto& [type, count] : _round->counts) {
      sum += count.*which;
    }
    return sum;
  }

  // Null until the first BeginRound, so Enter calls that before anything else uses the counts.
  std::shared_ptr<Round> _round;
};

class UpdateStaticBundleState : public DownloadState {
 public:
  using DownloadState::DownloadState;

  void Enter() override {
    BaseBundleSynchroState::Enter();
    NLogger::LogChannel(Channel, "UpdateStaticBundleState:Enter");
    BeginRound();
    for (const std::string& type : _context.AllBundleType()) {
      Download(type, _context.GetBundlesWithUpdateType(type, "static"), true, "Static Task {0} {1}/{2}",
               [this] { TellFailure(); });
    }
  }

  void Tick(float) override {
    // With nothing to download both sums are 0, so the signal is set at the first tick.
    _context.UpdateStaticBundleComplete = Finished() == Total();
    if (_context.Listener != nullptr) {
      _context.Listener->OnUpdateStaticBundleProgress(Finished(), Total());
    }
  }

  void Exit() override {
    NLogger::LogChannel(Channel, "UpdateStaticBundleState:Exit");
    // Read before BeginRound, which replaces the counts with empty ones.
    const bool haveAssetChanged = Total() > 0;
    BeginRound();
    // Also done after a reset in the middle, since some bundles may already have been replaced,
    // and before the listener is told, so that it hears of the change after the reload.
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
    NLogger::LogChannel(Channel, "UpdateOtaBundleState:Enter");
    BaseBundleSynchroState::Enter();
    BeginRound();
    // Lets a later pass through this phase start its downloads again.
    _alreadyRequestDownLoad = false;
  }

  // Until RequestUpdateOta is set nothing is started and UpdateOtaBundleComplete stays as Enter
  // left it; otherwise 0 of 0 would end the phase at once.
  void Tick(float) override {
    if (!_context.RequestUpdateOta) {
      return;
    }
    if (!_alreadyRequestDownLoad) {
      _alreadyRequestDownLoad = true;
      NLogger::LogChannel(Channel, "UpdateOtaBundleState:StartDownload");
      for (const std::string& type : _context.AllBundleType()) {
        Download(type, InDownloadOrder(_context.GetBundlesWithUpdateType(type, "ota")), false,
                 "Ota Task:{0} {1}/{2}", {});
      }
    }
    _context.UpdateOtaBundleComplete = Finished() == Total();
  }

  void Exit() override {
    NLogger::LogChannel(Channel, "UpdateOtaBundleState:Exit");
    if (_context.Listener != nullptr && _context.UpdateOtaBundleComplete) {
      _context.Listener->OnUpdateOtaBundleFinished();
    }
  }

 private:
  /// What the player sees first comes first.
  static std::vector<std::string> InDownloadOrder(std::vector<std::string> bundles) {
    // Ranks 0 to 2 follow the words and 3 is for all other names. citybuildingbase has to stand
    // before city, which it contains, or it would never be reached.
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
    // Stable, so bundles of equal rank keep the order of the list: ota+kingdom_a, ota+city_b,
    // ota+art become ota+city_b, ota+kingdom_a, ota+art.
    std::stable_sort(bundles.begin(), bundles.end(),
                     [&rank](const std::string& a, const std::string& b) { return rank(a) < rank(b); });
    return bundles;
  }

  bool _alreadyRequestDownLoad = false;
};

// The end of the chain: AddSynchroStates gives it no transition out, so this state lasts until the
// machine is moved by other means.
class UpdateFinishedState : public BaseBundleSynchroState {
 public:
  using BaseBundleSynchroState::BaseBundleSynchroState;

  void Enter() override {
    BaseBundleSynchroState::Enter();
    NLogger::LogChannel(Channel, "UpdateFinishedState:Enter");
    for (const std::string& type : _context.AllBundleType()) {
      _context.RemoteUnusedBundleFiles(type);
    }
    if (_context.Listener != nullptr) {
      _context.Listener->OnUpdateFinished();
    }
  }

  void Exit() override { NLogger::LogChannel(Channel, "UpdateFinishedState:Exit"); }
};

}  // namespace BundleSync

// The phases form one chain without a branch for failure: a signal that isn't set keeps the
// machine where it is. States and conditions hold a reference to the context, which has to outlive
// them.
void AddSynchroStates(StateMachine& machine, AssetBundleSynchro& context) {
  using namespace BundleSync;
  machine.AddState(std::make_shared<IdleState>(context));
  machine.AddState(std::make_shared<UpdateVersionListState>(context));
  machine.AddState(std::make_shared<UpdateStaticBundleState>(context));
  machine.AddState(std::make_shared<UpdateOtaBundleState>(context));
  machine.AddState(std::make_shared<UpdateFinishedState>(context));
  machine.AddTransition<IdleState, UpdateVersionListState>(
      std::make_shared<RequestCheckUpdateCondition>(context));
  machine.AddTransition<UpdateVersionListState, UpdateStaticBundleState>(
      std::make_shared<RequestUpdateBundleTypeCondition>(context));
  machine.AddTransition<UpdateStaticBundleState, UpdateOtaBundleState>(
      std::make_shared<StaticUpdateCompleteCondition>(context));
  machine.AddTransition<UpdateOtaBundleState, UpdateFinishedState>(
      std::make_shared<OtaUpdateCompleteCondition>(context));
}

}  // namespace Brimwork
