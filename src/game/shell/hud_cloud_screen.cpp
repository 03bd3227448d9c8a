// HudCloudScreen: the clouds that cover a change of scene, and the loading page while the next scene is
// downloaded.
#include "engine/animation/animator.h"
#include "engine/time.h"
#include "engine/web/arrivals.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "framework/service/logging/log_exception.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/guide_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/shell/cloud_utils.h"
#include "game/shell/curtain_wait.h"
#include "game/shell/goto_utils.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/screen/ui_iphone_adaptor.h"

namespace {

/// Belongs to the state at the end of the clouds' way in.
struct CloudCoverDoneState : engine::AnimationStateBehaviour {
  // HudCloudScreen waits for this event, so the change of scene follows the real end of the
  // animation and not a timer.
  void OnStateEntered(engine::Animator&) override { RaiseEvent(EventConstant::CLOUD_COVER_DONE); }
};
REGISTER_STATE_BEHAVIOUR(CloudCoverDoneState);

/// And to the one at the end of their way out.
struct CloudUncoverDoneState : engine::AnimationStateBehaviour {
  void OnStateEntered(engine::Animator&) override { RaiseEvent(EventConstant::CLOUD_UNCOVER_DONE); }
};
REGISTER_STATE_BEHAVIOUR(CloudUncoverDoneState);

/// Without the next scene the clouds could never open again.
void ReportFailedDownload() {
  Utils::RestartForNetError(LogException::ERROR_SYNC_BUNDLE_FAILED, {}, "ERROR_SYNC_BUNDLE_FAILED");
}

}  // namespace

/// The bar of the loading page.
class CloudProgressComponent : public AttributeHelper {
 public:
  using Self = CloudProgressComponent;
  static void Describe(WindowDescription<Self>& part);

  void SetDownloadProgressValue(float value) { _slider->SetValue(value); }  // 0 to 1
  void SetDownloadProgressText(const std::string& text) { _loadDiscription->SetText(text); }
  void ShowProgress(bool isShown) { _slider->Object().SetActive(isShown); }

 private:
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _loadDiscription;
};

REGISTER_PART(CloudProgressComponent);

void CloudProgressComponent::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_slider), "p_progress_bar_loading");
  part.Bind(FIELD(_loadDiscription), "p_text_loading_discription");
}

// The window takes one of two paths. With nothing to download, onCover runs under closed clouds,
// and a CloudUncoverEvent later sends them away. With a download, the clouds open early over the
// loading page, onCover runs once both the page and the bundles are there, and the page hides the
// change until the CloudUncoverEvent. On both paths the uncover action runs just before the window
// closes itself.
class HudCloudScreen : public Window<std::optional<HudCloudScreenParameter>> {
 public:
  using Self = HudCloudScreen;
  static void Describe(WindowDescription<Self>& window);

  bool IsPreventESC() override { return true; }
  bool IsRespondZBlock() override { return false; }

 private:
  // The state also chooses the path. DOWNLOAD_DONE is never turned back into NO_NEED once the page
  // is in use, so AfterUncover and UncoverSoon can still tell that a page lies over the scene.
  enum class CloudDownLoadState { NO_NEED = 0, NEED_DOWNLOAD = 1, DOWNLOAD_DONE = 2 };

  /// The shown share of the download, in percent.
  struct Climb {
    // The percentage that was shown when the last bundle arrived; the climb starts from it.
    int from = 0;
    int shown = 0;
    // Time since the last bundle arrived, counted up to `longest`.
    float seconds = 0;
    float longest = 60;  // seconds in which it climbs to the next bundle's share
  };

  void OnOpen(const HudCloudScreenParameter& given) override;
  void OnClose() override;

  void StartDownload(const HudCloudScreenParameter& given);
  void DoneDownLoadBundle();
  void SliderUpdate(int cur, int max);
  engine::Routine ClimbProgress();
  engine::Routine PretendDownload();

  void OnCoverDone();
  void OnUncoverDone();
  void OnUncoverAsked(const CloudUncoverEvent& event);
  engine::Routine UncoverSoon();
  void AfterCover();
  void AfterUncover();
  void OnLoadingPage(engine::SceneObject* page);
  void TryDoCoverActionAfterDownload();
  engine::Routine TurnBackInTime();
  void LogDownloadState(const char* from) const;
  void RunUncoverAction();

  static constexpr const char* logChanel = "HudClound";
  static constexpr float LongestSilence = 30;  // seconds in which nothing of the next scene arrives

  Ref<engine::Animator> _animator;
  Ref<engine::SceneObject> _loadingPos;
  Delegate<void()> _onUncover;
  // Cleared again by OnClose, which makes a late AfterCover return without doing anything.
  bool _coverDone = false;
  // On the download path this becomes true before the next scene is even entered, since the clouds
  // open over the loading page.
  bool _unCoverDone = false;
  // Set by the first CloudUncoverEvent. It keeps UncoverSoon from being started twice and ends
  // TurnBackInTime.
  bool _hasReceiveCloseEvt = false;
  bool _isSceneWhole = false;  // the wait for its pictures is over
  CloudDownLoadState _downloadState = CloudDownLoadState::NO_NEED;
  int _maxDownLoadCount = 0;
  int _curDownLoadedCount = 0;
  Climb _climb;
  GameObjectCreateHelper _helper;
  // Empty until the loading page has been created; the other methods take it as the sign that the
  // page is there.
  Ref<CloudProgressComponent> _progressComp;
};

REGISTER_WINDOW(HudCloudScreen);

void HudCloudScreen::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(500).Plain();
  window.Bind(FIELD(_animator), "p_clouds");
  window.Bind(FIELD(_loadingPos), "p_loading_pos");
}

void HudCloudScreen::OnOpen(const HudCloudScreenParameter& given) {
  _onUncover = nullptr;
  _coverDone = _unCoverDone = _hasReceiveCloseEvt = _isSceneWhole = false;
  _maxDownLoadCount = _curDownLoadedCount = 0;
  _climb = {};
  // AfterUncover switches this object off on the download path, so it has to be switched on for
  // each opening.
  _animator->Object().SetActive(true);
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_SWITCH_CITY_KINGDOM);
  Listen().Event<CloudUncoverEvent>(&Self::OnUncoverAsked);
  Listen().Event(EventConstant::CLOUD_COVER_DONE, &Self::OnCoverDone);
  Listen().Event(EventConstant::CLOUD_UNCOVER_DONE, &Self::OnUncoverDone);
  StartDownload(given);
}

void HudCloudScreen::OnClose() {
  // The field is emptied in the same step as the page is destroyed, because a set field means that
  // a page exists.
  if (_progressComp) {
    GameObjectCreateHelper::DestoryGameObject(&std::exchange(_progressComp, nullptr)->Object());
  }
  _coverDone = _unCoverDone = false;
  StopAllRoutines();
}

void HudCloudScreen::StartDownload(const HudCloudScreenParameter& given) {
  _downloadState = CloudDownLoadState::NO_NEED;
  if (const auto bundles = given.assetBundles; !bundles.empty()) {
    // The return value tells whether anything has to be fetched at all. If not, the window behaves
    // as if no bundles had been given.
    const bool isPending = AssetBundleSynchro::Instance().SyncAssetBundles(
        bundles, true, To<&HudCloudScreen::DoneDownLoadBundle>(this), To<&HudCloudScreen::SliderUpdate>(this),
        &ReportFailedDownload);
    if (isPending) {
      _downloadState = CloudDownLoadState::NEED_DOWNLOAD;
      _maxDownLoadCount = static_cast<int>(bundles.size());
    } else {
      _downloadState = CloudDownLoadState::NO_NEED;  // not "done": there is no page to show
    }
  }
  // The pretended download overrides the result above, so the loading page can be seen even when
  // the bundles are all present.
  if (given.debugInfo && given.debugInfo->isDebug) {
    _downloadState = CloudDownLoadState::NEED_DOWNLOAD;
    _maxDownLoadCount = given.debugInfo->debugDownloadCount;
    _climb.longest = given.debugInfo->fakePerDownloadTime;
    StartRoutine(PretendDownload());
  }
  // Started after both branches, because ClimbProgress reads _maxDownLoadCount only once, at its
  // start.
  if (_downloadState == CloudDownLoadState::NEED_DOWNLOAD) {
    StartRoutine(ClimbProgress());
  }
}

engine::Routine HudCloudScreen::PretendDownload() {
  const auto info = Given().debugInfo;
  // With a count of 3 and a wait of 2 seconds, SliderUpdate gets 1, 2 and 3 after about 2, 4 and 6
  // seconds, and the end is reported right after the last one.
  for (int done = 1; done <= info->debugDownloadCount; ++done) {
    co_await engine::Seconds(info->debugDownloadWait);
    SliderUpdate(done, info->debugDownloadCount);
  }
  DoneDownLoadBundle();
}

/// Nobody knows how far a bundle is: the shown share climbs slowly towards the end of the present one.
engine::Routine HudCloudScreen::ClimbProgress() {
  // At least one bundle is assumed, which keeps a count of 0 from being a divisor.
  const float share = 1 / static_cast<float>(std::max(_maxDownLoadCount, 1));
  while (_downloadState != CloudDownLoadState::DOWNLOAD_DONE) {
    // After `longest` seconds the number stands still until SliderUpdate restarts the clock. A
    // `longest` of 0 never gets in here, so it is never divided by.
    if (_climb.seconds < _climb.longest) {
      _climb.seconds += engine::Time::Delta();
      // The goal is the share at the end of the bundle now loading. With 4 bundles, 1 of them
      // loaded and `from` at 20, the goal is 50; after 30 of 60 seconds 15 of the 30 points are
      // climbed, and 35 is shown.
      const int target = static_cast<int>(share * static_cast<float>(_curDownLoadedCount + 1) * 100);
      const int climbed =
          static_cast<int>(_climb.seconds / _climb.longest * static_cast<float>(target - _climb.from));
      // An estimate must not claim the end, so 100 or more becomes 98; DoneDownLoadBundle alone
      // writes 100%. A single bundle would otherwise reach 100 after its 60 seconds, loaded or
      // not.
      _climb.shown = _climb.from + climbed >= 100 ? 98 : _climb.from + climbed;
      // The share climbs even before the page exists, so the page joins in at the current number.
      if (_progressComp) {
        _progressComp->SetDownloadProgressText(std::to_string(_climb.shown) + "%");
        _progressComp->SetDownloadProgressValue(static_cast<float>(_climb.shown) / 100);
      }
    }
    co_await engine::NextFrame();
  }
}

void HudCloudScreen::SliderUpdate(int cur, int max) {
  NLogger::LogChannel(logChanel, "SliderUpdate cur {0} max {1}", cur, max);
  _curDownLoadedCount = cur;
  _climb.seconds = 0;
  // The climb goes on from the number on screen, so the arrival of a bundle doesn't make the bar
  // jump. `max` serves the log only.
  _climb.from = _climb.shown;
}

void HudCloudScreen::DoneDownLoadBundle() {
  _downloadState = CloudDownLoadState::DOWNLOAD_DONE;
  LogDownloadState("DoneDownLoadBundle");
  // If the page isn't there yet, OnLoadingPage finds the state DOWNLOAD_DONE later and makes the
  // same call.
  if (_progressComp) {
    _progressComp->SetDownloadProgressValue(1);
    _progressComp->SetDownloadProgressText("100%");
    TryDoCoverActionAfterDownload();
  }
}

void HudCloudScreen::LogDownloadState(const char* from) const {
  // The state is used as the index, so the order must match the values of CloudDownLoadState.
  constexpr const char* Names[] = {"NO_NEED", "NEED_DOWNLOAD", "DOWNLOAD_DONE"};
  NLogger::LogChannel(logChanel, "{0} the page is {1} downloadState {2}", from,
                      static_cast<bool>(_progressComp), Names[static_cast<size_t>(_downloadState)]);
}

/// Whichever comes second, the page or the end of the download, lets the change of scene begin.
void HudCloudScreen::TryDoCoverActionAfterDownload() {
  LogDownloadState("TryDoCoverActionAfterDownload");
  if (_progressComp && _downloadState == CloudDownLoadState::DOWNLOAD_DONE) {
    NLogger::LogChannel(logChanel, "do cover action, action is  {0}", static_cast<bool>(Given().onCover));
    Given().onCover();
  }
}

/// A part of the next scene that can't be fetched is tried again and again for many minutes. On a slow
/// connection it may take long, too, but then there is always something on its way.
engine::Routine HudCloudScreen::TurnBackInTime() {
  int64_t arrived = 0;
  float silence = 0;
  while (!_hasReceiveCloseEvt) {
    // `before` gets the count of the last frame and `arrived` the present one. Equal counts add
    // the frame's time to the silence, and a difference sets it back to 0, so 29 quiet seconds
    // followed by one byte start the count anew.
    const int64_t before = std::exchange(arrived, engine::DownloadedBytes());
    silence = arrived == before ? silence + engine::Time::Delta() : 0;
    if (silence >= LongestSilence) {
      // The watch goes on after it has acted, and the next step comes only after another full 30
      // seconds.
      silence = 0;
      NLogger::WarnChannel(logChanel, "the next scene doesn't arrive");
      const NewbieModule& intro = ModuleRefer::NewbieModule();
      // While bundles are missing the game is restarted through the network error. Otherwise the
      // player is sent back to the city, except while the intro is enabled and running: then the
      // warning is all that happens.
      if (_downloadState == CloudDownLoadState::NEED_DOWNLOAD) {
        ReportFailedDownload();
      } else if (!intro.Enable() || !intro.IsRunning()) {
        GotoUtils::TurnBackToCity();
      }
    }
    co_await engine::NextFrame();
  }
}

void HudCloudScreen::OnCoverDone() {
  NLogger::LogChannel(logChanel, "Receive animator cover done  evt ");
  _coverDone = true;
  // The event comes from the animator's own state change. The follow-up waits for the end of the
  // frame, so that it doesn't change the scene or set a trigger from within that callback.
  StartRoutine(engine::Routine::From([this]() -> engine::Routine {
    co_await engine::EndOfFrame();
    AfterCover();
  }));
}

void HudCloudScreen::AfterCover() {
  if (!_coverDone) {
    return;
  }
  // The silence is counted only from here on, so the time of the closing clouds is not part of it.
  StartRoutine(TurnBackInTime());
  // This includes a download that ended while the clouds were closing. The page is created even
  // then, because on this path onCover is called only through TryDoCoverActionAfterDownload.
  if (_downloadState != CloudDownLoadState::NO_NEED) {
    _animator->SetTrigger("Exit");  // the clouds open over the loading page
    _helper.CreateGameObject(PrefabPathConstant::UI_LOADING_PROGRESS,
                             To<&HudCloudScreen::OnLoadingPage>(this));
  } else {
    Given().onCover();
  }
}

void HudCloudScreen::OnLoadingPage(engine::SceneObject* page) {
  // Without the page onCover would never run, and the player would be stuck, so this is treated
  // like a failed download.
  if (page == nullptr) {
    ReportFailedDownload();
    return;
  }
  if (UIIphoneAdaptor::Instance()) {
    UIIphoneAdaptor::AdaptorObject(*page);
  }
  page->Place().SetParent(&_loadingPos->Place(), false);
  page->Place().SetLocalScale(engine::Vector3(1));
  if (engine::RectTransform* rect = engine::RectOf(*page)) {
    rect->Stretch();
  }
  _progressComp = &page->GetOrAdd<CloudProgressComponent>();
  _progressComp->SetDownloadProgressValue(0);
  _progressComp->SetDownloadProgressText("");
  // If the download ended before the page came, the bar stays hidden, and the next call starts the
  // change of scene at once.
  _progressComp->ShowProgress(_downloadState == CloudDownLoadState::NEED_DOWNLOAD);
  TryDoCoverActionAfterDownload();
}

void HudCloudScreen::OnUncoverAsked(const CloudUncoverEvent& event) {
  // A repeated event replaces the action, so the last one given is run, but the wait below is
  // started only once.
  _onUncover = event.onUncover;
  NLogger::LogChannel(logChanel, _unCoverDone ? "Receive Close evt, the uncover is done"
                                              : "Receive Close evt, the uncover not start yet");
  if (!std::exchange(_hasReceiveCloseEvt, true)) {
    StartRoutine(UncoverSoon());
  }
}

engine::Routine HudCloudScreen::UncoverSoon() {
  // One CurtainWait is made for the whole loop and asked once per frame until it is over.
  for (CurtainWait wait; !wait.IsOver();) {
    co_await engine::NextFrame();
  }
  // Must be set before the branches: if the clouds are still opening over the page, neither branch
  // applies, and AfterUncover closes the window when it finds this flag.
  _isSceneWhole = true;
  if (_downloadState == CloudDownLoadState::NO_NEED) {
    NLogger::LogChannel(logChanel, "Start UnCover animation");
    _animator->SetTrigger("Exit");
  } else if (_unCoverDone) {
    NLogger::LogChannel(logChanel, "cloud un cover is done, close the ui ");
    RunUncoverAction();
    CloseSelf();
  }
}

void HudCloudScreen::OnUncoverDone() {
  NLogger::LogChannel(logChanel, "Receive animator uncover done  evt ");
  _unCoverDone = true;
  StartRoutine(engine::Routine::From([this]() -> engine::Routine {
    co_await engine::EndOfFrame();
    AfterUncover();
  }));
}

void HudCloudScreen::AfterUncover() {
  if (_downloadState == CloudDownLoadState::NO_NEED) {
    RunUncoverAction();
    CloseSelf();
    return;
  }
  // If the scene isn't whole yet, the window stays open with the page, and UncoverSoon closes it
  // later because _unCoverDone is set.
  _animator->Object().SetActive(false);  // only the loading page is left
  if (_isSceneWhole) {
    NLogger::LogChannel(logChanel, "the download is done, and receive the close evt, close the cloud");
    RunUncoverAction();
    CloseSelf();
  }
}

void HudCloudScreen::RunUncoverAction() {
  NLogger::LogChannel(logChanel, _onUncover ? "cloud un cover is done, do the uncover action"
                                            : "cloud un cover is done, the uncover action is empty");
  // Called without a check although it may be empty, as when TurnBackToCity passes no action.
  _onUncover();
}
