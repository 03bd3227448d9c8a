// Members of this feature's table and database rows that need the game's modules.
#include "data/db/rally.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

bool RallyDatabaseCell::IsOwnAttack() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // The alliance is compared only if the player has one, so a placeholder id can't match. Having
  // joined is enough on its own.
  return (player.IsInAllince() && alliance_id == player.AllianceID()) || IsJoin(player.Uid());
}

bool RallyDatabaseCell::CanJoin() const {
  return state == EnumState::rallying && !IsJoin(ModuleRefer::PlayerModule().Uid());
}

bool RallyDatabaseCell::CanReinforce() const {
  // The attacked player is excluded as well as the attackers.
  return !IsOwnAttack() && opp_uid != ModuleRefer::PlayerModule().Uid();
}

bool RallyDatabaseCell::CanDisband() const {
  return state == EnumState::rallying && uid == ModuleRefer::PlayerModule().Uid();
}

bool RallyDatabaseCell::CanRecall() const {
  // Disbanding needs `rallying` and recalling `marching`, so the leader never has both.
  return state == EnumState::marching && uid == ModuleRefer::PlayerModule().Uid();
}
