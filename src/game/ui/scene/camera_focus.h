// CameraUIMediatorProcessor: while a dialog about an object of the scene is open, the view shows that object
// beside the dialog, and afterwards it goes back. Below any dialog or popup the city can't be dragged or
// tapped.
#pragma once

#include "engine/animation/tween.h"
#include "engine/math/vector.h"
#include "framework/ui/ui_mediator_processor.h"

namespace engine {
class Camera;
}
namespace Brimwork {
class IFocusable;
}
class CityCamera;
class KingdomCamera;

class CameraUIMediatorProcessor : public IUIMediatorProcessor {
 public:
  void PreProcessOnShow(UIMediator& window) override;
  /// Also looks for news of levels: their popups wait for the player to be free.
  void PostProcessOnClose(UIMediator& window, const Param& param) override;

 private:
  void Focus(CityCamera& camera, const IFocusable* window);
  void Restore(CityCamera& camera, UIMediator& window);
  void Focus(KingdomCamera& camera, const IFocusable* window);
  void Restore(KingdomCamera& camera);
  void KeepView(engine::Vector3 position, float size);
  void StopGliding();
  void GlideTo(engine::Camera& eye, engine::Vector3 position, float seconds);
  template <class SceneCamera>
  void GlideToOldSize(SceneCamera& camera);

  // The view to come back to.
  engine::Vector3 _oldCameraPosition{0};
  float _oldOrthographicSize = 0;
  engine::Tween _move;
  engine::Tween _zoom;
};
