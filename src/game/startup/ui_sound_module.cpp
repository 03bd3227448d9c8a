// One sound for all of them.
#include "game/startup/ui_sound_module.h"

#include "framework/core/sound_manager.h"
#include "framework/ui/ui_events.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE_WITHOUT_ACCESSOR(UISoundModule);

void UISoundModule::OnRegister() {
  EventManager::Instance().AddListener(UIButtonClickEvent::NAME, To<&UISoundModule::OnUIEvent>(this));
  EventManager::Instance().AddListener(UIToggleOnEvent::NAME, To<&UISoundModule::OnUIEvent>(this));
}

void UISoundModule::OnRemove() {
  EventManager::Instance().RemoveListener(UIButtonClickEvent::NAME, To<&UISoundModule::OnUIEvent>(this));
  EventManager::Instance().RemoveListener(UIToggleOnEvent::NAME, To<&UISoundModule::OnUIEvent>(this));
}

void UISoundModule::OnUIEvent(const IEvent& event) {
  const auto* uiEvent = dynamic_cast<const UIEvent*>(&event);
  if (uiEvent != nullptr && uiEvent->playSFX) {
    SoundManager::Instance().PlayUI("sfx_ui_click");
  }
}
