// One sound for all of them.
#include "game/startup/ui_sound_module.h"

#include "framework/core/sound_manager.h"
#include "framework/ui/ui_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"

REGISTER_MODULE_WITHOUT_ACCESSOR(UISoundModule);

void UISoundModule::OnRegister() {
  Listen().Event(EventConstant::SCENE_LOADED, &UISoundModule::OpenSounds);
  EventManager::Instance().AddListener(UIButtonClickEvent::NAME, To<&UISoundModule::OnUIEvent>(this));
  EventManager::Instance().AddListener(UIToggleOnEvent::NAME, To<&UISoundModule::OnUIEvent>(this));
}

void UISoundModule::OnRemove() {
  AssetManager::Instance().UnloadAsset(std::exchange(_heldSound, nullptr));
  EventManager::Instance().RemoveListener(UIButtonClickEvent::NAME, To<&UISoundModule::OnUIEvent>(this));
  EventManager::Instance().RemoveListener(UIToggleOnEvent::NAME, To<&UISoundModule::OnUIEvent>(this));
}

/// The click belongs to the program, all other sounds lie in one bundle. It stays open while one of them is
/// held, so the first tap on a building doesn't wait for it.
void UISoundModule::OpenSounds() {
  if (!_heldSound) {
    _heldSound = AssetManager::Instance().LoadAsset(PrefabPathConstant::SFX_CITY_CLICK_SPACE,
                                                    [](bool, const std::shared_ptr<AssetHandle>&) {});
  }
}

void UISoundModule::OnUIEvent(const IEvent& event) {
  const auto* uiEvent = dynamic_cast<const UIEvent*>(&event);
  if (uiEvent != nullptr && uiEvent->playSFX) {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_UI_CLICK);
  }
}
