// How markers are placed, shown and tapped.
#include "game/features/kingdom/mini_map/mini_map_markers.h"

#include "engine/animation/animator.h"
#include "engine/render/sprite_renderer.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"
#include "game/features/kingdom/mini_map/mini_map_controller.h"
#include "game/features/kingdom/mini_map/mini_map_scene.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/ui/kit.h"
#include "util/mesh/u2d_text_mesh.h"
#include "util/sprites/sprite_manager.h"

// Puts copies of marker templates on the map and runs the groups and arrows around them.
// PlaceMiniMapMarker serves both the slice and its plotters, and leaves on each tappable copy the
// place and kind that a later tap reads. A group listens for its option's event between Init and
// Release, and an arrow holds the neighbour it leads to until the next SetArrow.
REGISTER_COMPONENT(MiniMapLandMark);
REGISTER_COMPONENT(MiniMapLegendItem);
REGISTER_COMPONENT(MiniMapArrow);

void MiniMapLandMark::Describe(engine::ComponentDescription<MiniMapLandMark>& type) {
  type.Field("text", &MiniMapLandMark::_text);
}

Coordinate MiniMapLandMark::Location() const {
  // The stored location is where the marker stands, one tile short of the middle for these two
  // kinds: a city at (10, 20) is selected at (11, 21).
  const int32_t step = tileType == TileType::City || tileType == TileType::TradeHub ? 1 : 0;
  return {location.K, location.X + step, location.Y + step};
}

std::string MiniMapLandMark::Text() const {
  return _text ? _text->text() : "";
}

void MiniMapLandMark::SetText(std::string_view text) {
  if (_text) _text->SetText(text);
}

void MiniMapLandMark::PlayClick() {
  if (auto* animator = Get<engine::Animator>()) {
    // PlaceMiniMapMarker has switched the animator off, so it must be on again before the click
    // can play.
    animator->SetEnabled(true);
    animator->CrossFade("fx_mini_map_kingdom_click", 0);
  }
}

engine::SceneObject& PlaceMiniMapMarker(const engine::SceneObject& model, engine::Transform& parent,
                                        TileType tileType, const Coordinate& location) {
  engine::SceneObject& marker = engine::Instantiate(model, &parent);
  const WorldCoordinate zone = HelixArrayCalaculater::GetCoordinate(location.K);
  marker.Place().SetPosition(
      {MiniMapController::ConvertKXYToWorldPoint(zone.X, zone.Y, location.X, location.Y), 0});
  // The search goes up from the parent, which therefore has to lie below a MiniMapSystem.
  marker.Place().SetRotation(parent.Object().GetInParents<MiniMapSystem>(true)->FlagRotation());
  if (auto* mark = marker.Get<MiniMapLandMark>()) {
    mark->location = location;
    mark->tileType = tileType;
    if (auto* animator = marker.Get<engine::Animator>()) animator->SetEnabled(false);  // until it is tapped
  }
  marker.SetActive(true);
  return marker;
}

void MiniMapLegendItem::Describe(engine::ComponentDescription<MiniMapLegendItem>& type) {
  type.Field("itemType", &MiniMapLegendItem::_itemType);
}

void MiniMapLegendItem::Init() {
  _listeners.Event(MiniMapModule::GetEventName(_itemType), &MiniMapLegendItem::OnShowStatusChanged);
}

void MiniMapLegendItem::OnActivate(bool isMine) {
  // Both conditions must hold. A group of kind None stays hidden, as its value has no bit to be
  // set among the options.
  Object().SetActive(isMine && ModuleRefer::MiniMapModule().IsShow(_itemType));
}

void MiniMapLegendItem::Release() {
  // Without this, a change of the option would show the group again on a slice that has been
  // released.
  _listeners.End();
  Object().SetActive(false);
}

void MiniMapArrow::Describe(engine::ComponentDescription<MiniMapArrow>& type) {
  type.Field("label", &MiniMapArrow::_label);
  type.Field("flag", &MiniMapArrow::_flag);
}

void MiniMapArrow::SetArrow(std::shared_ptr<ActiveKingdom> kingdom) {
  _activeKingdom = std::move(kingdom);
  Object().SetActive(_activeKingdom != nullptr);
  UpdateUI();
}

void MiniMapArrow::UpdateUI() {
  if (!_activeKingdom) return;
  _label->SetText(Utils::I18N("id_zone_num", "0", _activeKingdom->k));
  const std::string flag = ModuleRefer::WorldModule().GetZoneFlag(_activeKingdom->k);
  _flag->Object().SetActive(!flag.empty());
  if (!flag.empty()) SpriteManager::Instance().LoadSprite(flag, _flag, "sp_icon_missing");
}

void MiniMapArrow::OnClick() {
  if (!_activeKingdom) return;
  auto* map = Object().GetInParents<MiniMapSystem>();
  // The answer may come after SetArrow has changed the arrow, so the question keeps its own hold
  // on the kingdom it named.
  Ask("id_uppercase_warning", "zone_enter_confirm_description", "0", _activeKingdom->k)
      .OnYes(map, [map, kingdom = _activeKingdom] { map->SwitchKingdom(*kingdom); });
}
