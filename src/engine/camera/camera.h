// Camera: the eye through which a part of the scene is seen, on the screen or in a texture.
//
// All conversions work without a renderer too. Viewport points run from 0 to 1 with the origin at the lower
// left, screen points are pixels; z is the distance in front of the camera.
#pragma once

#include <memory>
#include <vector>

#include "base/delegate.h"
#include "engine/math.h"
#include "engine/rect.h"
#include "engine/render/color.h"
#include "engine/render/lighting.h"
#include "engine/render/texture.h"
#include "engine/scene/component.h"

namespace engine {

class Camera final : public Component {
 public:
  enum class Clear { Color, Nothing };

  bool orthographic = true;
  float orthographicSize = 5;  // half of the height that is seen
  float fieldOfView = 60;      // degrees, from the lower to the upper edge
  float nearDistance = 0.3f;
  float farDistance = 1000;
  /// Cameras with a higher depth draw later, over the others, and are the first to get touches.
  float depth = 0;
  uint32_t layers = ~0u;  // one bit for each layer that is drawn
  uint32_t tapLayers =
      ~0u;  // one bit for each layer whose colliders learn of touches; 0 switches them all off
  Clear clear = Clear::Color;
  Color background{0.1f, 0.1f, 0.12f};
  Rect viewport{0, 0, 1, 1};              // the part of the target, in fractions of its size
  std::shared_ptr<TargetTexture> target;  // none: the screen
  Lighting lighting;
  /// Called after the camera has drawn.
  Signal<> onRendered;

  Vector2 PixelSize() const;
  float Aspect() const;

  Vector3 WorldToViewport(const Vector3& point) const;
  Vector3 ViewportToWorld(const Vector3& point) const;
  Vector3 WorldToScreen(const Vector3& point) const;
  Vector3 ScreenToWorld(const Vector3& point) const;
  Vector3 ScreenToViewport(const Vector3& point) const;
  Vector3 ViewportToScreen(const Vector3& point) const;
  /// From the camera's near side into the scene.
  Ray ScreenRay(const Vector2& point) const;
  Ray ViewportRay(const Vector2& point) const;

  /// From the scene to the camera, which looks along its negative z axis there.
  Matrix ViewMatrix() const;
  Matrix ProjectionMatrix() const;
  Frustum FrustumPlanes() const { return FrustumOf(ProjectionMatrix() * ViewMatrix()); }
  /// The corners of what is seen at a distance: lower left, upper left, upper right, lower right.
  std::array<Vector3, 4> Corners(float distance) const;
  bool Sees(const Bounds& bounds) const { return IsInside(FrustumPlanes(), bounds); }

  /// The layers that it really draws: outside a stage never "UI3D".
  uint32_t DrawnLayers() const;
  /// Whether an object is on the camera's stage and one of its layers, in view or not.
  bool Draws(const SceneObject& object) const;

  /// The enabled cameras in the order in which they draw.
  static std::vector<Camera*> All();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ComponentDescription<Camera>& type);

 private:
  /// Half of the size that is seen at a distance.
  Vector2 HalfSize(float distance) const;
  /// How long the camera's units are in the scene: 1, but on a stage.
  Vector3 Unit() const;
};

}  // namespace engine
