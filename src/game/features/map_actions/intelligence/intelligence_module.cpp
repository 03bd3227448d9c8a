// Waits for the courier, and asks what he brings; the marks of treasure maps on the kingdom map.
#include "game/features/map_actions/intelligence/intelligence_module.h"

#include <algorithm>
#include <utility>

#include "base/parse_number.h"
#include "data/db/bookmark.h"
#include "data/db/package.h"
#include "data/db/row_time.h"
#include "data/db/user_info_ext.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/service/send_request.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/item_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/scene_refer.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/kingdom/grid/block_data.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_map_utils.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/scene_states.h"
#include "net/requests/intelligence.h"
#include "net/requests/treasury_map.h"

REGISTER_MODULE(IntelligenceModule, Wake::AtFirstScene);

namespace {

// Looks the player's row up anew on each call. It can be null while data are loading, so each
// caller tests it first.
std::shared_ptr<IntelligenceDatabaseCell> IntelligenceCell() {
  return DBRefer::IntelligenceDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
}

// False both when the map's row is gone and when it now leads elsewhere; in either case a mark at
// this place is out of date.
bool IsTreasureAt(const Coordinate& location, int64_t mapId) {
  const auto map = DBRefer::TreasureMapDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), mapId);
  return map && map->Location() == location;
}

/// Whether the player is in the kingdom, and its tile at that place is of one of two types.
bool IsShownTileOf(const Coordinate& location, TileType one, TileType other) {
  const KingdomScene* scene =
      GameFacade::Instance().GameStateMachine().IsIn<KingdomState>() ? SceneRefer::KingdomScene() : nullptr;
  const MapTile* tile = scene && scene->GridMap() ? scene->GridMap()->GetReferenceAt(location) : nullptr;
  // A tile counts only once its block's dynamic data are loaded. Before that, a type of None could
  // not be told from land that is really free.
  const bool isKnown = tile != nullptr && (tile->Block().State() & BlockData::DynamicLoaded) != 0;
  return isKnown && (tile->Type() == one || tile->Type() == other);
}

}  // namespace

void IntelligenceModule::OnRegister() {
  Listen().EveryFrame(&Self::UpdateTimer);
  // Checked at once too, so a courier who is already due need not wait for the next frame.
  UpdateTimer();
}

void IntelligenceModule::OnRemove() {
  _itemId = 0;
  // Must come before the list is emptied, because ClearBunkers walks the list to find the tiles to
  // clear.
  ClearBunkers();
  _bunkers.clear();
}

bool IntelligenceModule::IsIntelligenceActive() {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::INTELLIGENCE);
}

bool IntelligenceModule::Triggered() const {
  const auto row = IntelligenceCell();
  // The moment itself does not count yet: with an active_time of 500 this is false at 500 and true
  // at 501.
  return row && row->active_time < ServerTime::Now();
}

int64_t IntelligenceModule::LeftTime() const {
  const auto row = IntelligenceCell();
  return row ? RowTime::Until(row->active_time) : 0;
}

bool IntelligenceModule::NeedShowBubble() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  return user && IsIntelligenceActive() &&
         (user->digMonster.IsYesterday() || user->digMonster.count < TIMES_FOR_ONE_DAY) &&
         DBRefer::PackageDatabase().HasItemByType(ItemType::TREASURY_MAP_ATTACK);
}

void IntelligenceModule::UpdateTimer() {
  if (!IntelligenceCell()) return;  // while the game loads anew
  const bool isTriggered = Triggered();
  // The exchange stores the new state and yields the old one, so the event is raised only on the
  // step from false to true and not in every frame. Once active_time is moved ahead, the state
  // falls back to false and the next courier can raise it again.
  if (!std::exchange(_lastTigger, isTriggered) && isTriggered) {
    RaiseEvent(EventConstant::TRIGGER_INTELLIGENCE);
  }
}

ServiceResult IntelligenceModule::GetInfo(Ref<engine::RectTransform> lockable, OnParcel callback) {
  if (_itemId != 0) {
    // The callback runs before this method returns, and Ignored tells the caller that no request
    // is under way.
    callback(_itemId, _count);
    return ServiceResult::Ignored;
  }
  SendRequest(IntelligenceGetInfoParameter(), lockable)
      .Then(this, [this, callback](const BaseServiceResponse& response) { OnInfo(response, callback); });
  return ServiceResult::Sent;
}

void IntelligenceModule::OnInfo(const BaseServiceResponse& response, const OnParcel& callback) {
  if (!response.payload.IsObject()) {
    NLogger::Warn("[IntelligenceModule]OnGetInfoCallback: Wrong server data.");
    return;
  }
  // The key is the item and the value its count: "4021": 3 gives _itemId 4021 and _count 3. If
  // there are several members, the last one stays. An empty object changes nothing, and the
  // callback still runs.
  for (const Json::Member& item : response.payload.Members()) {
    _itemId = ParseInt(item.Key());
    _count = _itemId != 0 ? item.value.AsInt() : _count;
  }
  callback(_itemId, _count);
}

SentRequest IntelligenceModule::Collect() {
  return SendRequest(IntelligenceGainParameter(), Lockable::Screen()).Then(this, &Self::OnCollected);
}

void IntelligenceModule::OnCollected() {
  HudItemCollectionParameter gains;
  // The id is handed over and set to 0 in one step, so the next GetInfo asks the server again
  // instead of telling of the parcel just taken.
  gains.AddItem(std::exchange(_itemId, 0), _count);
  Brimwork::Open<HudItemCollectionMediator>(std::move(gains));
  RaiseEvent(EventConstant::COLLECT_INTELLIGENCE);
}

// Reports failure as well as success, unlike Open and ChangePlace, which call back only when the
// request succeeds.
void IntelligenceModule::GetMapList(Delegate<void(bool, const BaseServiceResponse&)> callback) {
  SendRequest(TreasuryMapGetListParameter(), Lockable::Screen())
      .Then(this, [callback](const BaseServiceResponse& response) { callback(true, response); })
      .Else(this, [callback](const BaseServiceResponse& response) { callback(false, response); });
}

void IntelligenceModule::Open(int32_t item_id, Delegate<void()> callback) {
  SendRequest(TreasuryMapOpenParameter(item_id), Lockable::Screen()).Then(this, [callback] { callback(); });
}

SentRequest IntelligenceModule::Discard(int64_t item_id, int64_t map_id) {
  return SendRequest(TreasuryMapDiscardParameter(item_id, map_id), Lockable::Screen());
}

void IntelligenceModule::ChangePlace(int64_t map_id, Delegate<void(int64_t)> callback) {
  SendRequest(TreasuryMapChangePlaceParameter(map_id), Lockable::Screen()).Then(this, [map_id, callback] {
    callback(map_id);
  });
}

void IntelligenceModule::CreateBunkerAim(const Coordinate& location, int64_t mapId) {
  if (IsShownTileOf(location, TileType::None, TileType::Terrain)) {
    KingdomMapUtils::SetKingdomMapCell(location, 1, 1, static_cast<int32_t>(TileType::DigMonsterAim), 0,
                                       mapId);
    // An older entry of the same map goes first, so each map has one entry at most, with its
    // newest place.
    std::erase_if(_bunkers, [mapId](const Bunker& bunker) { return bunker.mapId == mapId; });
    _bunkers.push_back({location, mapId});
  }
}

void IntelligenceModule::ShowBunkers() {
  std::erase_if(_bunkers, [](const Bunker& bunker) { return !IsTreasureAt(bunker.location, bunker.mapId); });
  // Walks a copy, because CreateBunkerAim erases from _bunkers and adds to it, which would break a
  // loop over the list itself.
  for (const auto& [location, mapId] : std::vector(_bunkers)) {
    CreateBunkerAim(location, mapId);
  }
}

// Leaves the list as it is, so ShowBunkers can bring the marks back; OnRemove empties it
// separately.
void IntelligenceModule::ClearBunkers() {
  for (const auto& [location, mapId] : _bunkers) {
    // Clears only a tile that still shows a mark or a dig monster; if something else has taken the
    // place, it stays.
    if (IsShownTileOf(location, TileType::DigMonsterAim, TileType::DigMonster)) {
      KingdomMapUtils::ClearKingdomMapCell(location);
    }
  }
}
