// BattleCamera publishes the battle scene's camera. LookAtCamera keeps a sprite or a label turned to the
// player.
#pragma once

#include "engine/camera/camera.h"

namespace Brimwork {

class BattleCamera : public engine::Component {
 public:
  /// The one that was created last; null when it is gone.
  static BattleCamera* Instance() { return _Instance.Get(); }
  engine::Camera* camera() const { return _camera.Get(); }

  void OnAwake() override;

 private:
  static inline Ref<BattleCamera> _Instance;
  Ref<engine::Camera> _camera;
};

class LookAtCamera : public engine::Component {
 public:
  void SetCamera(engine::Camera* camera) { _focusCamera = camera; }

  void OnLateFrame() override;

 private:
  /// Where it and the camera stood when it was turned last: most of an army stands still.
  struct Turned {
    const engine::Camera* camera = nullptr;
    uint32_t cameraRevision = 0;
    uint32_t revision = 0;
    bool operator==(const Turned&) const = default;
  };

  Ref<engine::Camera> _focusCamera;  // none: the battle scene's
  Turned _turned;
};

}  // namespace Brimwork
