// PreviewStage: a stage that draws one model and its shadow into a texture.
//
// It gives its object three children: "PreviewCamera"; "ShadowCamera", which sees the model from the sun; and
// "ShadowMap", the plane on the ground that shows that camera's picture in black. The model is
// the first other child with a mesh. Each new one is framed so that it fills the picture however it is
// turned. The camera looks along -z, so a model that is not turned faces the viewer.
#pragma once

#include <memory>

#include "engine/camera/camera.h"
#include "engine/camera/stage.h"

namespace engine {

class MeshRenderer;

class PreviewStage final : public Stage {
 public:
  /// Where the picture goes. With none, nothing is drawn.
  void SetTarget(std::shared_ptr<TargetTexture> target);
  bool HasModel() const { return FindModel() != nullptr; }
  /// For who wants another light, or to aim it by hand.
  Camera& GetCamera() const { return *_camera; }

  void OnAwake() override;
  void OnLateFrame() override;

 private:
  SceneObject& PartNamed(const char* name) const;
  const SceneObject* FindModel() const;
  /// False while the model has no size, as in a window that grows from nothing.
  bool Frame(const SceneObject& model);
  void AimCamera();
  void AimShadow(const Vector3& foot, float height);

  Ref<Camera> _camera;
  Ref<Camera> _shadowCamera;
  Ref<MeshRenderer> _shadowMap;
  Ref<const SceneObject> _framed;
  Vector3 _center{0, 1, 0};      // of the model, on the axis that it turns around
  float _radius = 1;             // how far it reaches from that axis
  float _distanceForHeight = 6;  // from where on the camera sees it from head to foot
};

}  // namespace engine
