// A development scene with two cameras: one draws into a texture, the other puts that texture on the screen.
#include "engine/camera/camera.h"
#include "engine/render/renderer.h"
#include "engine/scene/component_type.h"

/// Lets the camera on its object draw into a texture.
class CameraRenderTarget : public engine::Component {
 public:
  /// The one that was enabled last.
  static CameraRenderTarget* Instance() { return _instance.Get(); }
  const std::shared_ptr<engine::TargetTexture>& Target() const { return _target; }

  void OnEnable() override {
    _instance = this;
    if (auto* camera = Get<engine::Camera>()) {
      camera->target = _target = std::make_shared<engine::TargetTexture>(1280, 720);
    }
  }

 private:
  static inline Ref<CameraRenderTarget> _instance;
  std::shared_ptr<engine::TargetTexture> _target;
};

/// Shows that texture in place of the picture of the camera on its object.
class CameraPostEffect : public engine::Component {
 public:
  void OnAwake() override {
    if (auto* camera = Get<engine::Camera>()) {
      camera->onRendered.Add(To<&CameraPostEffect::OnRendered>(this));
    }
  }

 private:
  void OnRendered() {
    const CameraRenderTarget* source = CameraRenderTarget::Instance();
    if (IsActiveAndEnabled() && source != nullptr && source->Target()) {
      engine::Renderer::Current()->CopyToWindow(*source->Target());
    }
  }
};

REGISTER_COMPONENT(CameraRenderTarget);
REGISTER_COMPONENT(CameraPostEffect);
