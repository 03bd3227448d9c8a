/*
 * Passes on changes of the map's rows as events and handles two searches that the server answers.
 * OnRegister binds the listeners; a request then leaves with user data, which the callback reads
 * from the response to decide whether the answer still matters. A good answer ends in
 * GotoUtils::GotoMapLocation, whose callback marks the found tile or raises
 * NotifyAllianceTeleStart, on which KingdomMediator begins the placing.
 */
#include "game/features/kingdom/kingdom_map_module.h"

#include "data/db/kingdom_map.h"
#include "framework/core/event_manager.h"
#include "framework/core/mediator_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_catalogue.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/shell/goto_utils.h"
#include "game/ui/scene/touch_circle_window.h"
#include "net/requests/map.h"

REGISTER_MODULE(KingdomMapModule);

namespace {

constexpr const char* AllianceTeleport = "allianceteleport";

/// The middle of what the player sees of the map; nothing while he is elsewhere.
Coordinate PresentView() {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  return scene ? scene->LookAtLocation() : Coordinate();
}

void HighlightTile(const Coordinate& location, engine::Vector3) {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  MapTile* tile = scene && scene->GridMap() ? scene->GridMap()->GetReferenceAt(location) : nullptr;
  const auto mediator = KingdomMediator::Find();
  if (!tile || !mediator) return;
  // Has to come before the highlight: KingdomMediator hides its highlight on the event
  // KINGDOM_TOUCH_CIRCLE_CLOSE.
  TouchCircleUtils::CloseKingdomTouchCircle();
  mediator->ShowTileHighlight(*tile, KingdomConstant::TILE_HIGHLIGHT_NORMAL);
}

}  // namespace

void KingdomMapModule::OnRegister() {
  using Self = KingdomMapModule;
  KingdomMapDatabase& database = DBRefer::KingdomMapDatabase();
  Listen().On(database.OnBatchAdd, &Self::SetKingdomMap);
  Listen().On(database.OnBatchModify, &Self::SetKingdomMap);
  Listen().On(database.OnBatchDelete, &Self::DeleteKingdomMap);
  Listen().Success<MapFindMapSlotForTeleportParameter>(&Self::OnFindMapSlot4TeleportCallback);
  Listen().Success<MapFindNearbyMaxLevelMonsterParameter>(&Self::OnMapFindNearbyMaxLevelMonsterCallback);
}

void KingdomMapModule::SetKingdomMap(const Rows& rows) {
  RaiseEvent(KingdomUpdateEvent(rows));
}

void KingdomMapModule::DeleteKingdomMap(const Rows& rows) {
  RaiseEvent(KingdomDeleteEvent(rows));
}

void KingdomMapModule::FindNearMonsterByMaxLevel() {
  SendRequest(MapFindNearbyMaxLevelMonsterParameter(), {}, PresentView());
}

void KingdomMapModule::OnMapFindNearbyMaxLevelMonsterCallback(const BaseServiceResponse& response) {
  const Json& row = response.payload;
  const auto* view = response.UserDataAs<Coordinate>();
  // Asked for at x = 100 and answered when the view is at x = 101, the result is dropped. Without
  // a view in the user data nothing can be compared, and the answer counts.
  const bool hasMovedOn = view && *view != PresentView();  // he has dragged the map, or left it
  if (row.IsObject() && !hasMovedOn)
    GotoUtils::GotoMapLocation({row["kid"].AsInt(), row["map_x"].AsInt(), row["map_y"].AsInt()},
                               HighlightTile);
}

void KingdomMapModule::FindMapSlot4Teleport(int64_t targetKid, const std::string& type,
                                            const Lockable& lockable, std::any userData) {
  // The callback asks for the user data as a std::string, so a caller should pass one and not a
  // bare literal.
  SendRequest(MapFindMapSlotForTeleportParameter(targetKid, type), lockable, std::move(userData));
}

void KingdomMapModule::OnFindMapSlot4TeleportCallback(const BaseServiceResponse& response) {
  const auto* kind = response.UserDataAs<std::string>();
  const Json& place = response.payload;
  // Answers with another kind of user data, or with none, are not for this callback and change
  // nothing here.
  if (!kind || *kind != AllianceTeleport || !place.IsObject()) return;
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  // This answer names the kingdom "k", where the one for monsters has "kid".
  GotoUtils::GotoMapLocation(
      {place["k"].AsInt(), place["map_x"].AsInt(), place["map_y"].AsInt()},
      [](const Coordinate& location, engine::Vector3) { RaiseEvent(NotifyAllianceTeleStart(location)); });
}
