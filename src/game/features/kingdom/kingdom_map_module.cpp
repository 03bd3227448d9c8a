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

constexpr const char* kAllianceTeleport = "allianceteleport";

void HighlightTile(const Coordinate& location, engine::Vector3) {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  MapTile* tile = scene && scene->GridMap() ? scene->GridMap()->GetReferenceAt(location) : nullptr;
  const auto mediator = KingdomMediator::Find();
  if (!tile || !mediator) return;
  TouchCircleUtils::CloseKingdomTouchCircle();
  mediator->ShowTileHighlight(*tile, KingdomConstant::TILE_HIGHLIGHT_NORMAL);
}

}  // namespace

void KingdomMapModule::Listen(const ListenerSwitch& turn) {
  KingdomMapDatabase& database = DBRefer::KingdomMapDatabase();
  turn.Change(database.OnBatchAdd, To<&KingdomMapModule::SetKingdomMap>(this));
  turn.Change(database.OnBatchModify, To<&KingdomMapModule::SetKingdomMap>(this));
  turn.Change(database.OnBatchDelete, To<&KingdomMapModule::DeleteKingdomMap>(this));
  turn.Answer(MapFindMapSlotForTeleportParameter::SERVICE_EVENT_NAME,
              To<&KingdomMapModule::OnFindMapSlot4TeleportCallback>(this));
  turn.Answer(MapFindNearbyMaxLevelMonsterParameter::SERVICE_EVENT_NAME,
              To<&KingdomMapModule::OnMapFindNearbyMaxLevelMonsterCallback>(this));
}

void KingdomMapModule::SetKingdomMap(const Rows& rows) {
  RaiseEvent(KingdomUpdateEvent(rows));
}

void KingdomMapModule::DeleteKingdomMap(const Rows& rows) {
  RaiseEvent(KingdomDeleteEvent(rows));
}

void KingdomMapModule::FindNearMonsterByMaxLevel() {
  SendRequest(MapFindNearbyMaxLevelMonsterParameter());
}

void KingdomMapModule::OnMapFindNearbyMaxLevelMonsterCallback(bool ret, const BaseServiceResponse& response) {
  const Json& row = response.payload;
  if (ret && row.IsObject())
    GotoUtils::GotoMapLocation({row["kid"].AsInt(), row["map_x"].AsInt(), row["map_y"].AsInt()},
                               HighlightTile);
}

void KingdomMapModule::FindMapSlot4Teleport(int64_t targetKid, const std::string& type,
                                            Ref<engine::RectTransform> lockable, std::any userData) {
  SendRequest(MapFindMapSlotForTeleportParameter(targetKid, type), lockable, std::move(userData));
}

void KingdomMapModule::OnFindMapSlot4TeleportCallback(bool ret, const BaseServiceResponse& response) {
  const auto* kind = response.UserDataAs<std::string>();
  const Json& place = response.payload;
  if (!ret || !kind || *kind != kAllianceTeleport || !place.IsObject()) return;
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  GotoUtils::GotoMapLocation(
      {place["k"].AsInt(), place["map_x"].AsInt(), place["map_y"].AsInt()},
      [](const Coordinate& location, engine::Vector3) { RaiseEvent(NotifyAllianceTeleStart(location)); });
}
