// Shows what PreloadingModule tells.
#include "game/startup/preloading_ui_mediator.h"

#include "engine/ui/widgets.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/scene_manager.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/startup/preloading_module.h"

REGISTER_WINDOW(PreloadingUIMediator);

void PreloadingUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(1000).FullScreen();
  window.Bind(FIELD(_textVersion), "p_text_loading_version");
  window.Bind(FIELD(_textDescription), "p_text_loading_discription");
  window.Bind(FIELD(_slider), "p_progress_bar_loading");
}

void PreloadingUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  _module = Shared(&ModuleRefer::PreloadingModule());
  const AppInfoManager& app = AppInfoManager::Instance();
  _appVersion = "v " + app.AppVersion + "." + app.AppBuildNumber;
  _slider->SetValue(0);
  _slider->SetInteractable(false);
  SoundManager::Instance().PlayBGM("bgm_loading");
  GameFacade::Instance().AddTicker(this);
  EventManager::Instance().AddListener(CinematicEvent::START,
                                       To<&PreloadingUIMediator::OnCinematicStart>(this));
}

void PreloadingUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().RemoveTicker(this);
  EventManager::Instance().RemoveListener(CinematicEvent::START,
                                          To<&PreloadingUIMediator::OnCinematicStart>(this));
}

void PreloadingUIMediator::Tick(float) {
  _textVersion->SetText(_appVersion + AppInfoManager::Instance().UpdateDesc);
  _textDescription->SetText(_module->Description());
  _slider->SetValue(_module->GetCurrentProgress());
  const auto scene = SceneManager::Instance().CurrentScene();
  if (scene && scene->Visible()) {
    CloseSelf();
    EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::SCENE_LOADED));
  }
}

void PreloadingUIMediator::OnCinematicStart(const IEvent&) {
  CloseSelf();
}
