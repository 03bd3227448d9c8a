// What hangs on and over such a building.
#include "game/features/city/city_feature_building.h"

#include "game/base/prefab_path_constant.h"
#include "game/features/city/interactive_trigger.h"

// The lock is loaded only if the feature is closed at this moment. UpdateLock later shows or hides
// that one and never loads another.
void CityFeatureBuilding::Load(const char* model) {
  const auto onLoaded = [this](engine::SceneObject* object) {
    InteractiveTrigger::SetReceiver(object, *this);
  };
  _helper.CreateGameObject(model, &Place(), Delegate<void(engine::SceneObject*)>::While(this, onLoaded));
  if (!IsOpen()) {
    _helper.CreateGameObject(PrefabPathConstant::VFX_SCENE_BUILD_UNLOCK_1, &Place(),
                             To<&CityFeatureBuilding::OnLockLoaded>(this));
  }
}

void CityFeatureBuilding::OnLockLoaded(engine::SceneObject* lock) {
  if (lock) {
    _lockGo = lock;
    lock->Place().SetLocalPosition(engine::Vector3(0));
    // The feature may have opened while the lock was loading.
    UpdateLock();
  }
}

void CityFeatureBuilding::ShowBubble(const char* icon) {
  // The bubble is made when the first icon comes and reused from then on. Null without a bubble
  // does nothing.
  if (_bubbleView && icon == nullptr) {
    _bubbleView->Hide();
  } else if (_bubbleView) {
    _bubbleView->SetIcon(icon);
    _bubbleView->Show();
  } else if (icon != nullptr) {
    _bubbleView = std::make_shared<CityBubbleView>();
    _bubbleView->Create({.attach = Place().Find("bubble"), .icon = icon, .Delegate = this});
  }
}

void CityFeatureBuilding::Release() {
  _helper.CancelAllCreate();
  _listeners.End();
  // Emptying the member first makes a second call harmless to the bubble, as OnDestroy releases
  // too.
  if (const auto bubble = std::exchange(_bubbleView, nullptr)) {
    bubble->Release();
  }
}
