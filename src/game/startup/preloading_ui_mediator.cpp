// PreloadingUIMediator: the loading screen: progress, what is being loaded, and the version. It closes itself
// over the first visible scene, once that has its pictures.
#include "framework/core/app_info_manager.h"
#include "framework/core/scene_manager.h"
#include "framework/core/sound_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/shell/curtain_wait.h"
#include "game/startup/preloading_module.h"

// Shows the state of start-up until there is something to see behind it. OnOpen takes a shared
// hold of the module and resets the widgets, then Tick copies description and progress to them in
// each frame. The window ends in one of two ways: Tick finds a visible scene with the wait over,
// closes and raises SCENE_LOADED, or a cinematic starts and it closes without that event.
class PreloadingUIMediator : public Window<> {
 public:
  using Self = PreloadingUIMediator;
  static void Describe(WindowDescription<Self>& window);

  bool IsPreventESC() override { return true; }

 private:
  void OnOpen() override;
  void Tick();

  Ref<engine::Slider> _slider;
  Ref<engine::Text> _textDescription;
  Ref<engine::Text> _textVersion;
  std::shared_ptr<PreloadingModule> _module;  // which leaves the registry before the scene is there
  std::string _appVersion;
  CurtainWait _wait;  // for the scene that is there
};

REGISTER_WINDOW(PreloadingUIMediator);

void PreloadingUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(1000).Plain();
  window.Bind(FIELD(_textVersion), "p_text_loading_version");
  window.Bind(FIELD(_textDescription), "p_text_loading_discription");
  window.Bind(FIELD(_slider), "p_progress_bar_loading");
}

void PreloadingUIMediator::OnOpen() {
  _module = Shared(&ModuleRefer::PreloadingModule());
  const AppInfoManager& app = AppInfoManager::Instance();
  _appVersion = "v " + app.AppVersion + "." + app.AppBuildNumber;
  _slider->SetValue(0);
  // A window that is opened again must not go on with the wait of its last showing.
  _wait = {};
  _slider->SetInteractable(false);
  SoundManager::Instance().PlayBGM(PrefabPathConstant::BGM_LOADING);
  Listen().EveryFrame(&Self::Tick);
  Listen().Event(CinematicEvent::START, &Self::CloseSelf);
}

void PreloadingUIMediator::Tick() {
  // UpdateDesc is read anew in each frame, so a change to it shows at once; the part before it is
  // put together once, in OnOpen.
  _textVersion->SetText(_appVersion + AppInfoManager::Instance().UpdateDesc);
  _textDescription->SetText(_module->Description());
  _slider->SetValue(_module->GetCurrentProgress());
  const auto scene = SceneManager::Instance().CurrentScene();
  // The order matters: IsOver is first asked when a visible scene is there, as the wait is for
  // that scene.
  if (scene && scene->Visible() && _wait.IsOver()) {
    CloseSelf();
    RaiseEvent(EventConstant::SCENE_LOADED);
  }
}
