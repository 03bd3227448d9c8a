// Members of this feature's table and database rows that need the game's modules.
#include "data/db/march.h"
#include "data/db/rally.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/unit_info.h"

std::vector<SoldierInfo> MarchDatabaseCell::GetCurrentSoldiers() const {
  std::vector<SoldierInfo> soldiers;
  for (const auto& [unit, count] : _currentTroops) {
    SoldierInfo& info = soldiers.emplace_back();
    info.unitId = unit;
    info.totalCount = count;
    info.needDisplayCount = false;
  }
  return soldiers;
}

bool MarchDatabaseCell::CanShowInWarList() const {
  if (rally_id > 0) return false;  // its rally stands for it
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (state != EnumState::marching || Remaining() <= 0) return false;
  if (!IsOurRelatedMarch(player.Uid(), player.AllianceID())) return false;
  // Only the attacks listed here are shown; a new sub type stays hidden until it is added.
  switch (sub_type) {
    case EnumSubType::city_attack:
    case EnumSubType::encamp_attack:
    case EnumSubType::gather_attack:
    case EnumSubType::alliance_building_attack:
    case EnumSubType::wonder_attack:
    case EnumSubType::mini_wonder_attack:
    case EnumSubType::super_mine_attack:
    case EnumSubType::wonder_monster_attack:
      return true;
    default:
      return false;
  }
}

// Open to the march's owner, to the player a reinforcement is bound for, and to the one whose uid
// its rally carries. A march with no time left has nothing to cut.
bool MarchDatabaseCell::CanSpeedUp() const {
  if (RemainingMarchingTime() <= 0) return false;
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  if (uid == player || (type == EnumType::reinforce && opp_uid == player)) return true;
  const auto rally = Rally();
  return rally && rally->uid == player;
}

// Covers other players' marches, never the player's own. For a reinforcement, being its target
// decides alone, and no rally is looked at.
bool MarchDatabaseCell::CanRepatriate() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  if (uid == player) return false;
  if (type == EnumType::reinforce) return opp_uid == player;
  using enum RallyDatabaseCell::EnumState;
  const auto rally = Rally();
  // A rally's marches can be sent off only while it is still gathering or waiting to attack.
  return rally && (rally->state == rallying || rally->state == wait_attack) && rally->uid == player;
}
