// Conversions between the scene, the viewport and the screen.
#include "engine/camera/camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/camera/stage.h"
#include "engine/scene/component_type.h"
#include "engine/scene/layers.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"

namespace engine {

// Turns points between the scene, the viewport and the screen, and builds the matrices for
// drawing. Both directions pass through viewport points: WorldToScreen is WorldToViewport followed
// by ViewportToScreen, and ScreenToWorld takes the opposite steps. HalfSize decides how much is
// seen at a distance and Unit how long a step is on a stage; points and matrices must agree on
// both. Enabled cameras enter a shared list, from which All makes the drawing order.
REGISTER_COMPONENT(Camera);

namespace {

std::vector<Ref<Camera>>& EnabledCameras() {
  static std::vector<Ref<Camera>> cameras;
  return cameras;
}

}  // namespace

void Camera::Describe(ComponentDescription<Camera>& type) {
  type.Field("orthographic", &Camera::orthographic);
  type.Field("orthographicSize", &Camera::orthographicSize);
  type.Field("fieldOfView", &Camera::fieldOfView);
  type.Field("near", &Camera::nearDistance);
  type.Field("far", &Camera::farDistance);
  type.Field("depth", &Camera::depth);
  type.Field("layers", &Camera::layers);
  type.Field("tapLayers", &Camera::tapLayers);
  type.Property(
      "clear", [](const Camera& camera) { return camera.clear == Clear::Color; },
      [](Camera& camera, bool clears) { camera.clear = clears ? Clear::Color : Clear::Nothing; });
  type.Field("background", &Camera::background);
  type.Property(
      "towardsSun", [](const Camera& camera) { return camera.lighting.towardsSun; },
      [](Camera& camera, Vector3 direction) { camera.lighting.towardsSun = direction; });
}

void Camera::OnEnable() {
  EnabledCameras().emplace_back(this);
}
void Camera::OnDisable() {
  std::erase(EnabledCameras(), Ref<Camera>(this));
}

std::vector<Camera*> Camera::All() {
  std::vector<Camera*> all;
  for (const Ref<Camera>& camera : EnabledCameras()) {
    if (camera) {
      all.push_back(camera.Get());
    }
  }
  // Stable, so that cameras of equal depth keep the order in which they were enabled.
  std::stable_sort(all.begin(), all.end(),
                   [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
  return all;
}

uint32_t Camera::DrawnLayers() const {
  return Stage::Of(Place()) ? layers : layers & ~(1u << LayerUI3D);
}

bool Camera::Draws(const SceneObject& object) const {
  // The mask keeps the shift below 32, the width of the layer bits. In the open scene both stages
  // are null and so match, too.
  return (DrawnLayers() >> (object.Layer() & 31) & 1) != 0 && Stage::Of(object.Place()) == Stage::Of(Place());
}

Vector3 Camera::Unit() const {
  return Stage::Of(Place()) ? Place().LossyScale() : Vector3(1);
}

Vector2 Camera::PixelSize() const {
  const Vector2 whole =
      target ? Vector2(target->Width(), target->Height()) : Vector2(Screen::Width(), Screen::Height());
  return whole * viewport.Size();
}

float Camera::Aspect() const {
  const Vector2 size = PixelSize();
  return size.y > 0 ? size.x / size.y : 1;
}

Vector2 Camera::HalfSize(float distance) const {
  // In perspective the half height grows with the distance: 90 degrees at distance 10 give tan(45
  // degrees) * 10 = 10. With an orthographicSize of 5 it is 5 everywhere, and an aspect of 2 makes
  // the half width 10.
  const float height =
      orthographic ? orthographicSize : std::tan(fieldOfView * DegreesToRadians / 2) * distance;
  return {height * Aspect(), height};
}

Vector3 Camera::WorldToViewport(const Vector3& point) const {
  const Vector3 seen = glm::inverse(Place().Rotation()) * (point - Place().Position()) / Unit();
  const Vector2 half = HalfSize(seen.z);
  // Maps -half to half onto 0 to 1: with half.x 10, a point 5 to the right gives 5 / 10 / 2 + 0.5
  // = 0.75. z is kept, because ViewportToWorld needs it for the way back.
  return {seen.x / half.x / 2 + 0.5f, seen.y / half.y / 2 + 0.5f, seen.z};
}

Vector3 Camera::ViewportToWorld(const Vector3& point) const {
  const Vector2 half = HalfSize(point.z);
  const Vector3 seen((point.x * 2 - 1) * half.x, (point.y * 2 - 1) * half.y, point.z);
  return Place().Position() + Place().Rotation() * (seen * Unit());
}

Vector3 Camera::ViewportToScreen(const Vector3& point) const {
  const Vector2 size = PixelSize();
  // PixelSize already contains the viewport's share, so this gives back the whole target. With 800
  // pixels, viewport.x 0.5 and a width of 0.5, point.x 0.25 lands at 400 + 0.25 * 400 = 500.
  const Vector2 whole = size / viewport.Size();
  return {viewport.x * whole.x + point.x * size.x, viewport.y * whole.y + point.y * size.y, point.z};
}

Vector3 Camera::ScreenToViewport(const Vector3& point) const {
  const Vector2 size = PixelSize();
  const Vector2 whole = size / viewport.Size();
  return {(point.x - viewport.x * whole.x) / size.x, (point.y - viewport.y * whole.y) / size.y, point.z};
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
  return ViewportToScreen(WorldToViewport(point));
}
Vector3 Camera::ScreenToWorld(const Vector3& point) const {
  return ViewportToWorld(ScreenToViewport(point));
}

Ray Camera::ViewportRay(const Vector2& point) const {
  const Vector3 origin = ViewportToWorld({point.x, point.y, nearDistance});
  // In perspective the rays spread from the eye through the near point; in an orthographic view
  // they are parallel.
  const Vector3 direction =
      orthographic ? Place().Rotation() * forward : glm::normalize(origin - Place().Position());
  return {origin, direction};
}

Ray Camera::ScreenRay(const Vector2& point) const {
  return ViewportRay(Vector2(ScreenToViewport({point.x, point.y, 0})));
}

Matrix Camera::ViewMatrix() const {
  const Matrix place =
      Stage::Of(Place()) ? Place().LocalToWorld()
                         : glm::translate(Matrix(1), Place().Position()) * glm::mat4_cast(Place().Rotation());
  // Points in front have a positive z here, but glm's projections look along negative z, hence the
  // flip after the inverse. On a stage the inverse also takes out the scale, as Unit does for
  // single points.
  return glm::scale(Matrix(1), {1, 1, -1}) * glm::inverse(place);
}

Matrix Camera::ProjectionMatrix() const {
  if (!orthographic) {
    return glm::perspective(fieldOfView * DegreesToRadians, Aspect(), nearDistance, farDistance);
  }
  const Vector2 half = HalfSize(0);
  return glm::ortho(-half.x, half.x, -half.y, half.y, nearDistance, farDistance);
}

std::array<Vector3, 4> Camera::Corners(float distance) const {
  return {ViewportToWorld({0, 0, distance}), ViewportToWorld({0, 1, distance}),
          ViewportToWorld({1, 1, distance}), ViewportToWorld({1, 0, distance})};
}

}  // namespace engine
