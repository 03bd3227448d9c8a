// CityFeatureBuilding: a building that always stands in the city and belongs to a feature, such as the hero
// altar. Its model takes taps, a lock hangs over it while the feature is closed, and a bubble may float
// there.
#pragma once

#include "framework/assets/game_object_create_helper.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/listeners.h"
#include "game/features/city/overlays/city_bubble_view.h"

class CityFeatureBuilding : public BrimBehaviour, public IInteractiveableReceiver, public ICityBubbleView {
 public:
  void OnDestroy() override { Release(); }
  void Release() override;
  void OnClickBubble(engine::SceneObject&) override {}

 protected:
  virtual bool IsOpen() const = 0;
  /// Loads the model and, if the feature is closed now, the lock.
  void Load(const char* model);
  /// To be called when the feature may have opened.
  void UpdateLock() { SetVisible(_lockGo, !IsOpen()); }
  /// Null hides it.
  void ShowBubble(const char* icon);

  Listeners _listeners{this};

 private:
  void OnLockLoaded(engine::SceneObject* lock);

  Ref<engine::SceneObject> _lockGo;  // only if the feature was closed when the city was entered
  std::shared_ptr<CityBubbleView> _bubbleView;
  GameObjectCreateHelper _helper;
};
