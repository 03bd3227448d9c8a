// Windows that belong to a point of the scene: head icons, timer bars, circle menus. Each frame they move
// over it.
#pragma once

#include <memory>

#include "engine/math/vector.h"
#include "framework/core/ticker.h"
#include "framework/ui/ui_mediator.h"

namespace engine {
class Camera;
}

class SceneUIMediator : public UIMediator, public ISecondTicker {
 public:
  class SceneUIParameter : public UIParameter {
   public:
    engine::Vector3 mountPoint{0};  // in the scene
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  /// Once a second while the window is open.
  void Tick(float) override {}
  void OnFrame() override;
  void OnLateFrame() override;
  void OnShow() override;

  /// The point in the scene; two windows with the same one stand on the same object.
  virtual engine::Vector3 RootPosition() const { return _root; }
  /// The camera of the scene in which the point lies; null when there is none.
  virtual engine::Camera* GetActiveSceneCamera() = 0;
  /// Windows of which many are shown draw into the canvas of their layer.
  virtual bool NeedCombineCanvas() const { return false; }

 protected:
  /// Stands over the point, as large as the scene around it.
  void FollowPoint(const engine::Camera& camera);

 private:
  void CombineCanvas();

  Ref<engine::Camera> _uiCamera;
  engine::Vector3 _root{0};
  bool _combineCanvasFlag = false;
};

/// An icon over an object.
class HeadUIMediator : public SceneUIMediator {
 public:
  class HeadUIParameter : public SceneUIParameter {};

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;

 protected:
  std::shared_ptr<HeadUIParameter> _para;
};

/// The engine's camera of the city, looked up once.
class CityCameraFinder {
 public:
  engine::Camera* Find();

 private:
  Ref<engine::Camera> _cityCamera;
};

class CityHeadUIMediator : public HeadUIMediator {
 public:
  /// What moves about keeps one and writes its new place into it.
  class CityHeadUIParameter : public HeadUIParameter {};

  engine::Camera* GetActiveSceneCamera() override { return _cityCamera.Find(); }

 private:
  CityCameraFinder _cityCamera;
};
