// Covers the screen, downloads what is missing, and opens it again when the next scene asks.
#include "game/shell/hud_cloud_screen.h"

#include "engine/animation/animator.h"
#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "framework/service/logging/log_exception.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/guide_events.h"
#include "game/base/listener_switch.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/screen/ui_iphone_adaptor.h"

REGISTER_WINDOW(HudCloudScreen);
REGISTER_PART(CloudProgressComponent);

namespace {

/// Belongs to the state at the end of the clouds' way in.
struct CloudCoverDoneState : engine::AnimationStateBehaviour {
  void OnStateEntered(engine::Animator&) override {
    EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::CLOUD_COVER_DONE));
  }
};
REGISTER_STATE_BEHAVIOUR(CloudCoverDoneState);

/// And to the one at the end of their way out.
struct CloudUncoverDoneState : engine::AnimationStateBehaviour {
  void OnStateEntered(engine::Animator&) override {
    EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::CLOUD_UNCOVER_DONE));
  }
};
REGISTER_STATE_BEHAVIOUR(CloudUncoverDoneState);

/// Without the next scene the clouds could never open again.
void ReportFailedDownload() {
  Utils::RestartForNetError(LogException::ERROR_SYNC_BUNDLE_FAILED, {}, "ERROR_SYNC_BUNDLE_FAILED");
}

}  // namespace

void CloudProgressComponent::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_slider), "p_progress_bar_loading");
  part.Bind(FIELD(_loadDiscription), "p_text_loading_discription");
}

void CloudProgressComponent::SetDownloadProgressValue(float value) {
  _slider->SetValue(value);
}
void CloudProgressComponent::SetDownloadProgressText(const std::string& text) {
  _loadDiscription->SetText(text);
}

void CloudProgressComponent::ShowProgress(bool isShown) {
  _slider->Object().SetActive(isShown);
}

void HudCloudScreen::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(500).FullScreen().Plain();
  window.Bind(FIELD(_animator), "p_clouds");
  window.Bind(FIELD(_loadingPos), "p_loading_pos");
}

void HudCloudScreen::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  _onUncover = nullptr;
  _coverDone = _unCoverDone = _hasReceiveCloseEvt = false;
  _maxDownLoadCount = _curDownLoadedCount = oldPercentNum = curMinPercent = 0;
  _oneProgressMaxTime = 60;
  _curProgressTime = 0;
  _animator->Object().SetActive(true);
  SoundManager::Instance().PlayUI("sfx_switch_city_kingdom");
  Listen(ListenerSwitch::On);
  StartDownload();
}

void HudCloudScreen::OnClose(const std::shared_ptr<UIParameter>&) {
  Listen(ListenerSwitch::Off);
  if (_progressComp) {
    GameObjectCreateHelper::DestoryGameObject(&std::exchange(_progressComp, nullptr)->Object());
  }
  _coverDone = _unCoverDone = false;
  StopAllRoutines();
}

void HudCloudScreen::Listen(const ListenerSwitch& turn) {
  turn.Event(CloudUncoverEvent::NAME, To<&HudCloudScreen::OnUncoverAsked>(this));
  turn.Event(EventConstant::CLOUD_COVER_DONE, To<&HudCloudScreen::OnCoverDone>(this));
  turn.Event(EventConstant::CLOUD_UNCOVER_DONE, To<&HudCloudScreen::OnUncoverDone>(this));
}

void HudCloudScreen::StartDownload() {
  _downloadState = CloudDownLoadState::NO_NEED;
  if (_param && !_param->assetBundles.empty()) {
    const auto bundles = _param->assetBundles;
    const bool isPending = AssetBundleSynchro::Instance().SyncAssetBundles(
        bundles, true, To<&HudCloudScreen::DoneDownLoadBundle>(this), To<&HudCloudScreen::SliderUpdate>(this),
        &ReportFailedDownload);
    if (isPending) {
      _downloadState = CloudDownLoadState::NEED_DOWNLOAD;
      _maxDownLoadCount = static_cast<int>(bundles.size());
    } else {
      _downloadState = CloudDownLoadState::NO_NEED;
    }
  }
  if (_param && _param->debugInfo && _param->debugInfo->isDebug) {
    _downloadState = CloudDownLoadState::NEED_DOWNLOAD;
    _maxDownLoadCount = _param->debugInfo->debugDownloadCount;
    StartRoutine(PretendDownload());
  }
  if (_downloadState == CloudDownLoadState::NEED_DOWNLOAD) {
    StartRoutine(ClimbProgress());
  }
}

engine::Routine HudCloudScreen::PretendDownload() {
  const auto info = _param->debugInfo;
  for (int done = 1; done <= info->debugDownloadCount; ++done) {
    co_await engine::Seconds(info->debugDownloadWait);
    SliderUpdate(done, info->debugDownloadCount);
  }
  DoneDownLoadBundle();
}

/// Nobody knows how far a bundle is: the shown share climbs slowly towards the end of the present one.
engine::Routine HudCloudScreen::ClimbProgress() {
  if (_param->debugInfo && _param->debugInfo->isDebug) {
    _oneProgressMaxTime = _param->debugInfo->fakePerDownloadTime;
  }
  const float share = 1 / static_cast<float>(std::max(_maxDownLoadCount, 1));
  while (_downloadState != CloudDownLoadState::DOWNLOAD_DONE) {
    if (_curProgressTime < _oneProgressMaxTime) {
      _curProgressTime += engine::Time::Delta();
      const int target = static_cast<int>(share * static_cast<float>(_curDownLoadedCount + 1) * 100);
      const int climbed = static_cast<int>(_curProgressTime / _oneProgressMaxTime *
                                           static_cast<float>(target - curMinPercent));
      const int shown = curMinPercent + climbed >= 100 ? 98 : curMinPercent + climbed;
      oldPercentNum = shown;
      if (_progressComp) {
        _progressComp->SetDownloadProgressText(std::to_string(shown) + "%");
        _progressComp->SetDownloadProgressValue(static_cast<float>(shown) / 100);
      }
    }
    co_await engine::NextFrame();
  }
}

void HudCloudScreen::SliderUpdate(int cur, int max) {
  NLogger::LogChannel(logChanel, "SliderUpdate cur {0} max {1}", cur, max);
  _curDownLoadedCount = cur;
  _curProgressTime = 0;
  curMinPercent = oldPercentNum;
}

void HudCloudScreen::DoneDownLoadBundle() {
  _downloadState = CloudDownLoadState::DOWNLOAD_DONE;
  LogDownloadState("DoneDownLoadBundle");
  if (_progressComp) {
    _progressComp->SetDownloadProgressValue(1);
    _progressComp->SetDownloadProgressText("100%");
    TryDoCoverActionAfterDownload();
  }
}

void HudCloudScreen::LogDownloadState(const char* from) const {
  constexpr const char* Names[] = {"NO_NEED", "NEED_DOWNLOAD", "DOWNLOAD_DONE"};
  NLogger::LogChannel(logChanel, "{0} the page is {1} downloadState {2}", from,
                      static_cast<bool>(_progressComp), Names[static_cast<size_t>(_downloadState)]);
}

/// Whichever comes second, the page or the end of the download, lets the change of scene begin.
void HudCloudScreen::TryDoCoverActionAfterDownload() {
  LogDownloadState("TryDoCoverActionAfterDownload");
  if (_progressComp && _downloadState == CloudDownLoadState::DOWNLOAD_DONE && _param) {
    NLogger::LogChannel(logChanel, "do cover action, action is  {0}", static_cast<bool>(_param->onCover));
    _param->onCover();
  }
}

void HudCloudScreen::OnCoverDone(const IEvent&) {
  NLogger::LogChannel(logChanel, "Receive animator cover done  evt ");
  _coverDone = true;
  StartRoutine(engine::Routine::From([this]() -> engine::Routine {
    co_await engine::EndOfFrame();
    AfterCover();
  }));
}

void HudCloudScreen::AfterCover() {
  if (!_coverDone) {
    return;
  }
  if (_downloadState != CloudDownLoadState::NO_NEED) {
    _animator->SetTrigger("Exit");  // the clouds open over the loading page
    _helper.CreateGameObject("ui_loading_progress", To<&HudCloudScreen::OnLoadingPage>(this));
  } else if (_param) {
    _param->onCover();
  }
}

void HudCloudScreen::OnLoadingPage(engine::SceneObject* page) {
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
  _progressComp->ShowProgress(_downloadState == CloudDownLoadState::NEED_DOWNLOAD);
  TryDoCoverActionAfterDownload();
}

void HudCloudScreen::OnUncoverAsked(const IEvent& event) {
  _onUncover = static_cast<const CloudUncoverEvent&>(event).onUncover;
  _hasReceiveCloseEvt = true;
  NLogger::LogChannel(logChanel, _unCoverDone ? "Receive Close evt, the uncover is done"
                                              : "Receive Close evt, the uncover not start yet");
  if (_downloadState == CloudDownLoadState::NO_NEED) {
    NLogger::LogChannel(logChanel, "Start UnCover animation");
    _animator->SetTrigger("Exit");
  } else if (_unCoverDone) {
    NLogger::LogChannel(logChanel, "cloud un cover is done, close the ui ");
    RunUncoverAction();
    CloseSelf();
  }
}

void HudCloudScreen::OnUncoverDone(const IEvent&) {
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
  _animator->Object().SetActive(false);  // only the loading page is left
  if (_hasReceiveCloseEvt) {
    NLogger::LogChannel(logChanel, "the download is done, and receive the close evt, close the cloud");
    RunUncoverAction();
    CloseSelf();
  }
}

void HudCloudScreen::RunUncoverAction() {
  NLogger::LogChannel(logChanel, _onUncover ? "cloud un cover is done, do the uncover action"
                                            : "cloud un cover is done, the uncover action is empty");
  _onUncover();
}
