// An arrow at the edge of the screen that points to the player's city while that is out of sight.
#include "data/db/city.h"
#include "framework/ui/shrink_text.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/kingdom/camera_utils.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"

using engine::Vector3;

class HudCityMarker : public Window<> {
 public:
  using Self = HudCityMarker;
  static void Describe(WindowDescription<Self>& window);
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  void OnOpen() override;
  void PlaceMarker();
  /// From the city's point in the plane of the windows to the middle of the screen.
  void PointAlong(const engine::Ray& ray, float reach);
  /// What the windows' camera sees, with its corners moved by so many units of the canvas.
  engine::Bounds VisibleBox(Vector3 addedToMin, Vector3 addedToMax) const;
  void OnResponseClicked() { GotoUtils::ReturnToMyCity(); }

  // Settings of the template: where the city counts as seen, and where the arrow may sit.
  Vector3 borderMin{0};
  Vector3 borderMax{0};
  Vector3 marginMin{0};
  Vector3 marginMax{0};

  Ref<engine::SceneObject> _distanceMarker;
  Ref<engine::SceneObject> _pivot;
  Ref<ShrinkText> _distance;
  std::string KM;
};
REGISTER_WINDOW(HudCityMarker);

void HudCityMarker::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain().Scene("KingdomScene");
  window.Bind(FIELD(_distanceMarker), "p_distance_marker");
  window.Bind(FIELD(_pivot), "p_center_info");
  window.Child<engine::Button>("p_response").Click(&Self::OnResponseClicked);
  window.Bind(FIELD(_distance), "p_text_distance");
}

void HudCityMarker::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("borderMin", &Self::borderMin);
  type.Field("borderMax", &Self::borderMax);
  type.Field("marginMin", &Self::marginMin);
  type.Field("marginMax", &Self::marginMax);
}

void HudCityMarker::OnOpen() {
  KM = Utils::I18N("id_km");
  Listen().EveryFrame(&Self::PlaceMarker);
}

engine::Bounds HudCityMarker::VisibleBox(Vector3 addedToMin, Vector3 addedToMax) const {
  const engine::Camera& eye = *UIManager::Instance().UICamera();
  const AABB box = CameraUtils::CalculateFrustomWorldAABB(eye, eye.nearDistance, eye.farDistance);
  const Vector3 unit = Place().LossyScale();
  return engine::Bounds::FromCorners(box.min + addedToMin * unit, box.max + addedToMax * unit);
}

void HudCityMarker::PlaceMarker() {
  const KingdomCamera* camera = SceneRefer::KingdomScene()->KingdomCamera();
  const auto& city = ModuleRefer::PlayerModule().City();
  if (!camera || !camera->EngineCamera() || !city) return;

  StaticMapDataModule& map = ModuleRefer::StaticMapDataModule();
  const Vector3 site = MapUtils::CalculateCenterPosition(map.Terrains(), map.Buildings(), map.Configs(),
                                                         city->Location(), TileType::City, 0);
  const Vector3 onScreen = camera->EngineCamera()->WorldToScreen(site);
  const Vector3 point(engine::Vector2(UIManager::Instance().UICamera()->ScreenToWorld(onScreen)), 0);
  // The menu of a tile and the buttons of what is being placed need the middle of the screen.
  const bool isMiddleTaken = UIManager::Instance().IsOpened(UINameConstant::KingdomTouchCircleUIMediator) ||
                             SceneRefer::KingdomScene()->Mediator().IsPlacing();
  if (isMiddleTaken || VisibleBox(borderMin, borderMax).Contains(point)) {
    _distanceMarker->SetActive(false);
    return;
  }
  const engine::Bounds seats = VisibleBox(marginMin, marginMax);
  const engine::Ray ray{point, glm::normalize(Vector3(engine::Vector2(seats.center), 0) - point)};
  const std::optional<float> reach = seats.Raycast(ray);
  _distanceMarker->SetActive(reach.has_value());
  if (!reach) return;
  PointAlong(ray, *reach);
  const float tiles =
      glm::distance(camera->GetLookAtPosition(), site) / static_cast<float>(map.Terrains().UnitsPerTileX);
  _distance->SetText(AmountFormat::Whole(std::lround(tiles)) + KM);
}

void HudCityMarker::PointAlong(const engine::Ray& ray, float reach) {
  _distanceMarker->Place().SetPosition(ray.At(reach));
  _distanceMarker->Place().SetRotation(engine::LookRotation(ray.direction, -engine::forward));
  _pivot->Place().SetRotation(engine::noRotation);
}
