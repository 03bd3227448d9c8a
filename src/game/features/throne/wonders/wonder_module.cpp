// The state of the throne of each kingdom.
#include "game/features/throne/wonders/wonder_module.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "data/db/wonder.h"
#include "framework/core/server_time.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(WonderModule);

bool WonderModule::CanShow(const MapTile& tile) const {
  const auto wonder = tile.Row() ? DBRefer::WonderDatabase().FindCell(tile.Row()->kid) : nullptr;
  return wonder && wonder->state == WonderDatabaseCell::EnumState::protecte;
}

bool WonderModule::IsHaveKingAssignButton(const UserInfoDatabaseCell& user) const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto wonder = DBRefer::WonderDatabase().FindCell(player.Kid());
  return wonder && wonder->king_uid == player.Uid() && user.kid == wonder->kid && user.uid != player.Uid() &&
         std::ranges::count(wonder->SentUsers, user.uid) == 0;
}

Number2I WonderModule::GetAttackTimesInfo() const {
  const auto total = static_cast<int32_t>(
      ModuleRefer::BenefitModule().GetValue("calc_kingdom_boss_attack_times", 0));
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  const int32_t secondsForOne = ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::KINGDOM_BOSS_ATTACK_TIMES_RECOVER_SPEED, 0);
  if (!user || secondsForOne <= 0) {
    return {total, total};
  }
  const int64_t seconds = std::max<int64_t>(
      0, user->wonder_monster_recover_time - ServerTime::Instance().ServerTimestampInSeconds());
  const auto recovering = static_cast<int32_t>((seconds + secondsForOne - 1) / secondsForOne);
  return {std::max(0, total - recovering), total};
}
