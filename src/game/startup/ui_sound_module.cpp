// One sound for all of them.
#include "game/startup/ui_sound_module.h"

#include "framework/core/sound_manager.h"
#include "framework/ui/ui_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"

REGISTER_MODULE_WITHOUT_ACCESSOR(UISoundModule, Wake::AtBoot);

void UISoundModule::OnRegister() {
  Listen().Event(EventConstant::SCENE_LOADED, &UISoundModule::OpenSounds);
  Listen().Event<UIButtonClickEvent>(&UISoundModule::OnUIEvent);
  Listen().Event<UIToggleOnEvent>(&UISoundModule::OnUIEvent);
}

void UISoundModule::OnRemove() {
  AssetManager::Instance().UnloadAsset(std::exchange(_heldSound, nullptr));
}

/// The click belongs to the program, all other sounds lie in one bundle. It stays open while one of them is
/// held, so the first tap on a building doesn't wait for it.
void UISoundModule::OpenSounds() {
  if (!_heldSound) {
    _heldSound = AssetManager::Instance().LoadAsset(PrefabPathConstant::SFX_CITY_CLICK_SPACE,
                                                    [](bool, const std::shared_ptr<AssetHandle>&) {});
  }
}

void UISoundModule::OnUIEvent(const UIEvent& event) {
  if (event.playSFX) {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_UI_CLICK);
  }
}
