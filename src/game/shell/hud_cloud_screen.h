// HudCloudScreen: the clouds that cover a change of scene, and the loading page while the next scene is
// downloaded.
#pragma once

#include <memory>

#include "framework/assets/game_object_create_helper.h"
#include "framework/core/event_manager.h"
#include "game/shell/cloud_utils.h"

// Declares the window that hides a change of scene behind clouds, together with the progress bar
// of its loading page. The window shares its parameter, takes the ends of the cloud animation and
// the wish to uncover as events, and keeps the state of the download beside them in its fields.
// ListenerSwitch and Animator are merely named here, so forward declarations do; code that uses
// their members needs the full definitions.
class ListenerSwitch;
namespace engine {
class Animator;
}

/// The bar of the loading page.
class CloudProgressComponent : public AttributeHelper {
 public:
  using Self = CloudProgressComponent;
  void SetDownloadProgressValue(float value);  // 0 to 1
  void SetDownloadProgressText(const std::string& text);
  void ShowProgress(bool isShown);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _loadDiscription;
};

class HudCloudScreen : public UIMediator {
 public:
  using Self = HudCloudScreen;
  using Parameter = HudCloudScreenParameter;
  enum class CloudDownLoadState { NO_NEED = 0, NEED_DOWNLOAD = 1, DOWNLOAD_DONE = 2 };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  bool IsPreventESC() override { return true; }
  bool IsRespondZBlock() override { return false; }
  static void Describe(WindowDescription<Self>& window);

 private:
  void Listen(const ListenerSwitch& turn);
  void StartDownload();
  void DoneDownLoadBundle();
  void SliderUpdate(int cur, int max);
  engine::Routine ClimbProgress();
  engine::Routine PretendDownload();

  void OnCoverDone(const IEvent& event);
  void OnUncoverDone(const IEvent& event);
  void OnUncoverAsked(const IEvent& event);
  void AfterCover();
  void AfterUncover();
  void OnLoadingPage(engine::SceneObject* page);
  void TryDoCoverActionAfterDownload();
  void LogDownloadState(const char* from) const;
  void RunUncoverAction();

  static constexpr const char* logChanel = "HudClound";

  Ref<engine::Animator> _animator;
  Ref<engine::SceneObject> _loadingPos;
  // Shared ownership lets the parameter outlive the call that handed it over.
  std::shared_ptr<Parameter> _param;
  Delegate<void()> _onUncover;
  bool _coverDone = false;
  bool _unCoverDone = false;
  CloudDownLoadState _downloadState = CloudDownLoadState::NO_NEED;
  bool _hasReceiveCloseEvt = false;
  GameObjectCreateHelper _helper;
  int _maxDownLoadCount = 0;
  int _curDownLoadedCount = 0;
  Ref<CloudProgressComponent> _progressComp;
  float _oneProgressMaxTime = 60;  // seconds in which the shown share climbs to the next bundle's
  // Measured against _oneProgressMaxTime: 30 of 60 seconds is half of the climb.
  float _curProgressTime = 0;
  // A whole percentage, while the slider takes 0 to 1: 35 here is 0.35 there.
  int oldPercentNum = 0;
  int curMinPercent = 0;
};
