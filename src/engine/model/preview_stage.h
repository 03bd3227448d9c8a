// PreviewStage: a stage that draws one model and its shadow into a texture.
//
// It gives its object three children: "PreviewCamera"; "ShadowCamera", which sees the model from the sun; and
// "ShadowMap", the plane on the ground that shows that camera's picture in black.
#pragma once

#include <memory>

#include "engine/camera/camera.h"
#include "engine/camera/stage.h"

namespace engine {

class MeshRenderer;

class PreviewStage final : public Stage {
 public:
  /// Aims the cameras so that a model on the stage fills the picture, however it is turned afterwards.
  void Frame(const SceneObject& model);
  /// Where the picture goes. With none, nothing is drawn.
  void SetTarget(std::shared_ptr<TargetTexture> target);
  /// For who wants another light, or to aim it by hand.
  Camera& GetCamera() const { return *_camera; }

  void OnAwake() override;

 private:
  SceneObject& PartNamed(const char* name) const;
  void AimCamera();
  void AimShadow(const Vector3& foot, float height);

  Ref<Camera> _camera;
  Ref<Camera> _shadowCamera;
  Ref<MeshRenderer> _shadowMap;
  Vector3 _center{0, 1, 0};      // of the model, on the axis that it turns around
  float _radius = 1;             // how far it reaches from that axis
  float _distanceForHeight = 6;  // from where on the camera sees it from head to foot
};

}  // namespace engine
