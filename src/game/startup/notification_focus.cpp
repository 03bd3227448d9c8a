// The way from a reminder that opened the game to the place that it was about.
#include "data/db/city_tile.h"
#include "data/notification_constant.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/city/city_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/setting_module.h"
#include "sdk/distribution_manager.h"

namespace {

// Slot leads to the slot that came with the reminder. The others stand for a place found by the
// reminder's kind, and Nowhere leaves the view where it is.
enum class Route { Slot, Forge, Treasury, Wall, Spy, TradePost, Boat, Nowhere };

// The table is built on the first call and then kept. A kind that isn't in it, such as
// NOTIFICATION_CALLBACK, gives Nowhere, so a new reminder needs an entry here to lead anywhere.
Route RouteOf(const std::string& kind) {
  using namespace NotificationConstant;
  static const OrderedMap<std::string, Route> routes{
      {NOTIFICATION_BUILD_FINISH, Route::Slot},           {NOTIFICATION_TRANSFORM_FINISH, Route::Slot},
      {NOTIFICATION_RESEARCH_FINISH, Route::Slot},        {NOTIFICATION_TRAIN_FINISH, Route::Slot},
      {NOTIFICATION_MANUFACTURE_FINISH, Route::Slot},     {NOTIFICATION_RESOURCE_BUILDING_FULL, Route::Slot},
      {NOTIFICATION_FORGE_FINISH, Route::Forge},          {NOTIFICATION_TREASURY_CAN_GET, Route::Treasury},
      {NOTIFICATION_LIMIT_MISSION_CAN_GET, Route::Wall},  {NOTIFICATION_INTELLIGENCE_REFRESH, Route::Spy},
      {NOTIFICATION_TRADE_SALE, Route::TradePost},        {NOTIFICATION_TRADE_EXPIRE, Route::TradePost},
      {NOTIFICATION_TRADING_SELL_PART, Route::TradePost}, {NOTIFICATION_SOMEONE_GIFT_GET, Route::Boat},
  };
  return routes.Get(kind, Route::Nowhere);
}

// The player may not have the building; a null then moves nothing.
void MoveTo(const std::shared_ptr<CityTileDatabaseCell>& building) {
  if (building) {
    ModuleRefer::CityModule().TryMove2Slot(building->i_slot, false);
  }
}

}  // namespace

void SettingModule::HandleNotificationFocus() {
  // Takes the data out as it reads them, so that a second call finds Null and doesn't move the
  // view again.
  const Json data = std::exchange(DistributionManager::Instance().NotificationData, {});
  if (data.IsNull()) {
    return;
  }
  const std::string kind = data["no_id"].AsText();
  // Only Route::Slot moves by this number: a finished construction with slot_id 7 leads to
  // TryMove2Slot(7, false). The other routes go by the kind alone.
  const int32_t slot = data["slot_id"].AsInt();
  NLogger::Trace("[NotificationFocus] no_id {0}, slot_id {1}", kind, slot);

  const auto& tiles = DBRefer::CityTileDatabase();
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  switch (RouteOf(kind)) {
    case Route::Slot:
      ModuleRefer::CityModule().TryMove2Slot(slot, false);
      break;
    case Route::Forge:
      MoveTo(tiles.GetForge(uid));
      break;
    case Route::Treasury:
      MoveTo(tiles.GetTreasury(uid));
      break;
    case Route::Wall:
      MoveTo(tiles.GetWall(uid));
      break;
    case Route::Spy:
      ModuleRefer::CityModule().TryMove2Spy();
      break;
    case Route::TradePost:
      MoveTo(tiles.GetTradePost(uid));
      break;
    case Route::Boat:
      MoveTo(tiles.GetBoat(uid));
      break;
    case Route::Nowhere:
      break;
  }
}
