// The way from a reminder that opened the game to the place that it was about.
#include "data/db/city_tile.h"
#include "data/db/db_refer.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/base/notification_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/setting_module.h"
#include "sdk/distribution_manager.h"

void SettingModule::HandleNotificationFocus() {
  const Json data = std::exchange(DistributionManager::Instance().NotificationData, {});
  if (!data.Has("no_id")) {
    return;
  }
  const std::string kind = data["no_id"].AsText();
  const int32_t slot = data["slot_id"].AsInt();
  NLogger::Trace("[NotificationFocus] no_id {0}, slot_id {1}", kind, slot);

  const auto& tiles = DBRefer::CityTileDatabase();
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const auto moveTo = [](const std::shared_ptr<CityTileDatabaseCell>& tile) {
    if (tile) {
      ModuleRefer::CityModule().TryMove2Slot(tile->i_slot, false);
    }
  };
  using namespace NotificationConstant;
  for (const char* own :
       {NOTIFICATION_BUILD_FINISH, NOTIFICATION_TRANSFORM_FINISH, NOTIFICATION_RESEARCH_FINISH,
        NOTIFICATION_TRAIN_FINISH, NOTIFICATION_MANUFACTURE_FINISH, NOTIFICATION_RESOURCE_BUILDING_FULL}) {
    if (kind == own) {
      ModuleRefer::CityModule().TryMove2Slot(slot, false);
      return;
    }
  }
  if (kind == NOTIFICATION_FORGE_FINISH) {
    moveTo(tiles.GetForge(uid));
  } else if (kind == NOTIFICATION_TREASURY_CAN_GET) {
    moveTo(tiles.GetTreasury(uid));
  } else if (kind == NOTIFICATION_LIMIT_MISSION_CAN_GET) {
    moveTo(tiles.GetWall(uid));
  } else if (kind == NOTIFICATION_INTELLIGENCE_REFRESH) {
    ModuleRefer::CityModule().TryMove2Spy();
  } else if (kind == NOTIFICATION_TRADE_SALE || kind == NOTIFICATION_TRADE_EXPIRE ||
             kind == NOTIFICATION_TRADING_SELL_PART) {
    moveTo(tiles.GetTradePost(uid));
  } else if (kind == NOTIFICATION_SOMEONE_GIFT_GET) {
    moveTo(tiles.GetBoat(uid));
  }
}
