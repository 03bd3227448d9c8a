// Building the cameras of a preview, and aiming them.
#include "engine/model/preview_stage.h"

#include "engine/model/round_shadow.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/transform.h"

namespace engine {

// Draws a model and its shadow with two cameras and a ground plane, all children of the stage.
// OnAwake finds or makes these parts, SetTarget switches both cameras together, and OnLateFrame
// has a new model measured. Frame leaves its result in _center, _radius and _distanceForHeight,
// from which AimCamera and AimShadow work out positions local to the stage.
REGISTER_COMPONENT(PreviewStage);

namespace {

constexpr float PreviewDepth = -100;  // before all cameras that may show the picture
constexpr float PreviewFieldOfView = 24;
constexpr float PreviewPitch = 12;
constexpr float PreviewMargin = 1.16f;  // for parts, and for limbs in motion
constexpr int ShadowPixels = 256;
constexpr Vector3 TowardsShadowSun(0.25f, 0.92f, 0.3f);  // steep, so that the shadow stays in the picture
constexpr Color ShadowColor(0, 0, 0, 0.32f);

/// From -1 to 1 on the ground.
std::shared_ptr<Mesh> MakeGroundSquare() {
  auto square = std::make_shared<Mesh>("ground");
  square->SetVertices(std::array<Vector3, 4>{{{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}}});
  square->SetUvs(std::array<Vector2, 4>{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}});
  square->SetTriangles(std::array{0, 1, 2, 0, 2, 3});
  return square;
}

// It stays off until SetTarget gives the stage a picture to fill; without tapLayers no touch finds
// a collider through it.
void SetUpCamera(Camera& camera, float depth) {
  camera.SetEnabled(false);
  camera.depth = depth;
  camera.tapLayers = 0;
  camera.background = Color::Clear();
}

float HalfHeightAtOneUnit() {
  return std::tan(PreviewFieldOfView / 2 * DegreesToRadians);
}

}  // namespace

/// A copy of a stage has its parts already.
SceneObject& PreviewStage::PartNamed(const char* name) const {
  if (const Transform* known = Place().Find(name)) {
    return known->Object();
  }
  SceneObject& part = SceneObject::Create(name);
  part.Place().SetParent(&Place(), false);
  return part;
}

void PreviewStage::OnAwake() {
  _camera = &PartNamed("PreviewCamera").GetOrAdd<Camera>();
  SetUpCamera(*_camera, PreviewDepth);
  _camera->orthographic = false;
  _camera->fieldOfView = PreviewFieldOfView;
  _camera->lighting.towardsSun = Lighting().towardsSun * Vector3(-1, 1, -1);  // turned round with the camera

  _shadowCamera = &PartNamed("ShadowCamera").GetOrAdd<Camera>();
  // One less than the other camera, so that the shadow is ready when the map shows it.
  SetUpCamera(*_shadowCamera, PreviewDepth - 1);
  _shadowCamera->target = std::make_shared<TargetTexture>(ShadowPixels, ShadowPixels);

  SceneObject& map = PartNamed("ShadowMap");
  map.GetOrAdd<MeshFilter>().mesh = MakeGroundSquare();
  _shadowMap = &map.GetOrAdd<MeshRenderer>();
  _shadowMap->sortingOrder = -1;
  _shadowMap->OwnMaterial().shader = Shader::Blur;
  _shadowMap->OwnMaterial().SetColor("_Color", ShadowColor);
  _shadowMap->OwnMaterial().SetTexture("_MainTex", _shadowCamera->target);

  AimCamera();
  AimShadow(Vector3(0), 2 * _center.y);
}

void PreviewStage::SetTarget(std::shared_ptr<TargetTexture> target) {
  if (!_camera || !_shadowCamera || target == _camera->target) {
    return;
  }
  // Both switches come before the move, which leaves target empty. Aiming comes last, as the
  // distance depends on the new picture's proportions.
  _camera->SetEnabled(target != nullptr);
  _shadowCamera->SetEnabled(target != nullptr);
  _camera->target = std::move(target);
  AimCamera();
}

const SceneObject* PreviewStage::FindModel() const {
  for (const auto& child : Place().Children()) {
    // The map has a mesh too and must not be taken for the model.
    if (const MeshRenderer* mesh = child->GetInChildren<MeshRenderer>(); mesh && _shadowMap != mesh) {
      return child.get();
    }
  }
  return nullptr;
}

void PreviewStage::OnLateFrame() {
  // A model is remembered only once Frame succeeds; until then it is measured again in each frame.
  if (const SceneObject* model = FindModel(); model && _framed != model && Frame(*model)) {
    _framed = model;
  }
}

bool PreviewStage::Frame(const SceneObject& model) {
  for (RoundShadow* shadow : model.GetAllInChildren<RoundShadow>(true)) {
    shadow->SetEnabled(false);  // here it has a real one
  }
  const Matrix toStage = Place().WorldToLocal();
  Vector3 foot = toStage * Vector4(model.Place().Position(), 1);
  std::vector<Vector2> outline;  // of each vertex: its distance from the axis, and its height
  for (const MeshRenderer* renderer : model.GetAllInChildren<MeshRenderer>()) {
    const std::vector<Vector3> vertices = renderer->WorldVertices();
    outline.reserve(outline.size() + vertices.size());
    for (const Vector3& vertex : vertices) {
      const Vector3 point = toStage * Vector4(vertex, 1);
      const Vector2 fromAxis(point.x - foot.x, point.z - foot.z);
      // Turning about the axis changes neither number: a vertex 3 to the side and 4 to the front
      // stays 5 away.
      outline.emplace_back(glm::length(fromAxis), point.y);
    }
  }
  float top = foot.y;
  for (const Vector2& point : outline) {
    foot.y = std::min(foot.y, point.y);
    top = std::max(top, point.y);
  }
  // There are no vertices, or they all lie level with the model's origin. The old framing stays.
  if (!(top > foot.y)) {
    return false;
  }
  _center = {foot.x, (foot.y + top) / 2, foot.z};
  _radius = _distanceForHeight = 0;
  const float sine = std::sin(PreviewPitch * DegreesToRadians);
  const float cosine = std::cos(PreviewPitch * DegreesToRadians);
  const float distanceOfOneUnit = 1 / HalfHeightAtOneUnit();
  for (const Vector2& point : outline) {
    _radius = std::max(_radius, point.x);
    const float y = point.y - _center.y;
    for (const float z : {-point.x, point.x}) {  // turned to the front, and to the back
      // The point's height in the picture demands a distance, less what the point lies behind the
      // centre. For one that is 1 from the axis and 1 below the centre, the front gives 1.186 *
      // 4.705 + 0.770 = 6.35 and the back 0.770 * 4.705 - 1.186 = 2.44.
      const float distance = std::abs(y * cosine + z * sine) * distanceOfOneUnit - (z * cosine - y * sine);
      _distanceForHeight = std::max(_distanceForHeight, distance);
    }
  }
  AimCamera();
  AimShadow(foot, top - foot.y);
  return true;
}

void PreviewStage::AimCamera() {
  if (!_camera) {
    return;
  }
  const float halfWidth = HalfHeightAtOneUnit() * _camera->Aspect();
  // For the width, the sides of the view must clear a circle of _radius. That takes _radius / sin
  // of half the horizontal angle, which hypot gets from the tangent: 4.81 for radius 1 and a
  // square picture.
  const float distance =
      PreviewMargin * std::max(_distanceForHeight, _radius * std::hypot(1.f, 1 / halfWidth));
  const Quaternion looking = Euler({PreviewPitch, 180, 0});
  _camera->Place().SetLocalRotation(looking);
  _camera->Place().SetLocalPosition(_center - looking * forward * distance);
  _camera->nearDistance = distance / 10;
  _camera->farDistance = distance * 3;
}

/// The camera looks at the foot along the light; the map is the piece of ground that it sees.
void PreviewStage::AimShadow(const Vector3& foot, float height) {
  if (!_shadowCamera || !_shadowMap) {
    return;
  }
  const Vector3 towardsSun = glm::normalize(TowardsShadowSun);
  const float half = 1.3f * _radius + 0.6f * height;
  const float distance = 2 * (_radius + height);
  _shadowCamera->orthographicSize = half;
  _shadowCamera->nearDistance = 0;
  _shadowCamera->farDistance = 2 * distance;
  _shadowCamera->Place().SetLocalRotation(LookRotation(-towardsSun));
  _shadowCamera->Place().SetLocalPosition(foot + towardsSun * distance);
  Transform& map = _shadowMap->Place();
  map.SetLocalPosition(foot);
  // Its z axis points away from the sun, like the top of the shadow camera's picture, so that the
  // texture matches the ground.
  map.SetLocalRotation(LookRotation({-towardsSun.x, 0, -towardsSun.z}));
  // The light comes at a slant, so the camera's square covers a longer piece of ground: with
  // radius 1 and height 2, half is 2.5 and the length 2.5 / 0.92 = 2.72.
  map.SetLocalScale({half, 1, half / towardsSun.y});
}

}  // namespace engine
