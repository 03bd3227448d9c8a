// The state of the throne of each kingdom.
#include "game/features/throne/wonders/wonder_module.h"

#include <algorithm>

#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "game/base/module_catalogue.h"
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
