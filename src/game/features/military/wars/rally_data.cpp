/*
 * Answers what the war screens ask about a rally or a rebel march, working from the one row that
 * each object holds. Names, pictures and garrisons are looked up on each call through that row's
 * ids and coordinates, in the databases, the configs and WarTargets. The troop figures sum up the
 * member lists that the subclasses supply, while the capacities come from WarListModule. Actions
 * go to RallyModule. A failed lookup leaves a plainer member or an empty list, so callers must
 * cope with both.
 */
#include "game/features/military/wars/rally_data.h"

#include "data/config/alliance_building.h"
#include "data/config/fallen_knight.h"
#include "data/config/game_configs.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/trading.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_portal.h"
#include "data/db/kingdom_map.h"
#include "data/db/super_mine.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/march/march_module.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/features/military/wars/war_targets.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/features/throne/wonders/wonder_tower_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

namespace {

// Takes any row that has GetStateDescription and Remaining, so rallies and rebel marches get the
// same wording.
std::string DescribeState(const auto& row) {
  return row.GetStateDescription() + " " + Utils::FormatSimpleTime(row.Remaining());
}

/// One for each march: those who stand there by the ids of their players.
template <class Row>
void AddMembers(WarMembers& members, const Row& war, const auto& marches) {
  // Appends without clearing, so a leader who was put in beforehand stays first.
  for (const auto& [uid, march] : marches) {
    members.push_back(RallyDataUtils::CreateMember(war, uid, march, false));
  }
}

// Each member counts as one, but those without a march add no troops. Two marches of 100 and 200
// and one member without a march give 3 members and 300 troops.
WarTroopStats StatsOf(const WarMembers& members, int64_t maxTroops) {
  WarTroopStats stats{.memberCount = std::ssize(members), .maxTroops = maxTroops};
  for (const WarMember& member : members) {
    stats.troopCount += member.MarchCell ? member.MarchCell->GetTroopCount() : 0;
  }
  return stats;
}

std::string LevelAndName(int32_t level, const NpcMonsterConfigCell& npc) {
  // Nothing separates the translated prefix from the number, so any gap between them has to be in
  // the text of id_lv.
  return Utils::I18N("id_lv") + std::to_string(level) + " " + npc.LocalizedName();
}

// An unknown player gives false, the same as a fellow member. Callers who take strangers for
// enemies must test for the missing row themselves.
bool IsOfOtherAlliance(int64_t uid) {
  const auto user = DBRefer::UserInfoDatabase().FindCell(uid);
  return user && user->alliance_id != ModuleRefer::PlayerModule().AllianceID();
}

}  // namespace

bool AbstractTrueRallyData::IsDefense() const {
  // There is no third answer: whatever the row doesn't call our own attack is a defence.
  return !_rallyCell->IsOwnAttack();
}

std::string AbstractTrueRallyData::StatusDescription() const {
  return DescribeState(*_rallyCell);
}

bool AbstractTrueRallyData::IsFull() const {
  const WarTroopStats stats = GetAttackTroopStats();
  // Reaching the capacity is enough: 1000 troops of 1000 are full, 999 are not.
  return stats.troopCount >= stats.maxTroops;
}

void AbstractTrueRallyData::Join() const {
  const WarTroopStats stats = GetAttackTroopStats();
  // Passes on the room that is left: a capacity of 1000 with 700 troops gives 300. Nothing is
  // clamped here, so ask CanJoin first; its test of IsFull keeps the difference above zero.
  ModuleRefer::RallyModule().StartJoin(_rallyCell->rally_id, stats.maxTroops - stats.troopCount);
}

void AbstractTrueRallyData::Repatriate(int64_t uid) const {
  ModuleRefer::RallyModule().RepatriatedMarch(_rallyCell->rally_id, uid);
}

void AbstractTrueRallyData::Recall() const {
  ModuleRefer::RallyModule().RecallRally(_rallyCell->rally_id);
}

void AbstractTrueRallyData::Reinforce() const {
  // Help goes to the defender and not to the rally, hence the target's place and the opponent's id
  // instead of rally_id.
  ModuleRefer::RallyModule().StartReinforce(Location(), _rallyCell->opp_uid);
}

void AbstractTrueRallyData::Disband() const {
  ModuleRefer::RallyModule().DisbandRally(_rallyCell->rally_id);
}

WarMember AbstractTrueRallyData::GetAttackLeader() const {
  // The row finds the leader's march by his player id.
  return RallyDataUtils::CreateMember(*_rallyCell, Uid(), _rallyCell->GetMarchIDByUid(Uid()), false);
}

WarMembers AbstractTrueRallyData::GetAttackMembers() const {
  WarMembers members;
  // The leader isn't added separately. He is in this list, and in the troop figures made from it,
  // only if GetJoiners names him.
  AddMembers(members, *_rallyCell, _rallyCell->GetJoiners());
  return members;
}

WarTroopStats AbstractTrueRallyData::GetAttackTroopStats() const {
  const auto* figures = ModuleRefer::WarListModule().GetRallyWarData(_rallyCell->rally_id);
  // GetAttackMembers is virtual, so a subclass that gathers its attackers differently gets
  // matching figures without overriding this method. The capacity is 0 while there are no figures
  // for the rally.
  return StatsOf(GetAttackMembers(), figures ? figures->AttackCapacity : 0);
}

WarTroopStats AbstractTrueRallyData::GetDefendTroopStats() const {
  const auto* figures = ModuleRefer::WarListModule().GetRallyWarData(_rallyCell->rally_id);
  return StatsOf(GetDefendMembers(), figures ? figures->DefendCapacity : 0);
}

// ---- Players ----

WarMember RallyDataCity::GetDefendLeader() const {
  // The lord is attacked at home and not on a march, so 0 is passed in place of a march id.
  return RallyDataUtils::CreateMember(*_rallyCell, _rallyCell->opp_uid, 0, true);
}

WarMembers RallyDataCity::GetDefendMembers() const {
  // The lord goes in first and his reinforcements follow. The list therefore has at least one
  // entry.
  WarMembers members{GetDefendLeader()};
  AddMembers(members, *_rallyCell, ModuleRefer::MarchModule().GetReinforceList(_rallyCell->opp_uid));
  return members;
}

WarMember RallyDataKingdomWarPvP::GetDefendLeader() const {
  // Who defends comes from the city's version, where he stands comes from the tile. Without a tile
  // he stays as the city's version made him.
  WarMember leader = RallyDataCity::GetDefendLeader();
  if (const auto tile = WarTargets::TileAt(Location())) {
    // Built only for its looks: the three fields below are copied, and its name and portrait are
    // dropped so that the player's own remain.
    const WarMember place = WarTargets::KingdomWarMonster(Location(), tile->resource_type, tile->resource_id);
    leader.Type = place.Type;
    leader.Prefab = place.Prefab;
    leader.TargetName = place.TargetName;
  }
  return leader;
}

WarMembers RallyDataKingdomWarPvP::GetDefendMembers() const {
  const auto tile = WarTargets::TileAt(Location());
  // Any tile that isn't the throne itself is looked up among the towers.
  const bool isThrone = tile && static_cast<TileType>(tile->resource_type) == TileType::Wonder;
  const auto site = !tile      ? nullptr
                    : isThrone ? ModuleRefer::WonderModule().SiteOn(*tile)
                               : ModuleRefer::WonderTowerModule().SiteOn(*tile);
  WarMembers members;
  // Without a tile or a site the loop gets a default list, and no defenders are shown.
  for (const auto& slot : site ? site->slots() : ContestedSite::Slots()) {
    // A slot without a march is skipped, so free places don't count as members.
    if (const auto& march = slot->marchInfo()) {
      members.push_back(RallyDataUtils::CreateMember(*_rallyCell, march->uid, march->march_id, false));
    }
  }
  return members;
}

WarMember RallyDataFortress::GetDefendLeader() const {
  return WarTargets::Fortress(Location(), _rallyCell->fortress_id, _rallyCell->opp_uid);
}

WarMembers RallyDataFortress::GetDefendMembers() const {
  WarMembers members;
  // The garrison is found by the target's coordinates. If there is no such fortress, the list
  // stays empty and the troop figures show no defenders.
  if (const auto fortress = DBRefer::AllianceFortressDatabase().GetFortressDatabaseCell(
          _rallyCell->kid, _rallyCell->map_x, _rallyCell->map_y)) {
    AddMembers(members, *_rallyCell, fortress->GetAllMarches());
  }
  return members;
}

bool FakeRallyDataMarchFortress::IsDefense() const {
  // Despite the method's name, this Uid belongs to the owner of a demolishing march;
  // GetDefendLeader below puts it there.
  const int64_t attacker = GetDefendLeader().Uid;
  // The missing row is tested first because IsOfOtherAlliance answers false for strangers, and
  // here they count as enemies.
  return !DBRefer::UserInfoDatabase().FindCell(attacker) || IsOfOtherAlliance(attacker);
}

WarMembers FakeRallyDataMarchFortress::GetAttackMembers() const {
  // No row lists these attackers, so they are gathered from all marches: those that are
  // demolishing and whose end is the fortress's tile.
  auto marches = DBRefer::MarchDatabase().All([this](const MarchDatabaseCell& march) {
    return march.IsInFortressDemolishing() && march.end_x == _rallyCell->map_x &&
           march.end_y == _rallyCell->map_y;
  });
  // The oldest march comes first, as GetAttackLeader relies on: creation times 30, 10, 20 become
  // 10, 20, 30. Marches of the same time keep the order in which the database gave them.
  std::ranges::stable_sort(marches, {}, &MarchDatabaseCell::ctime);
  WarMembers members;
  for (const auto& march : marches) {
    members.push_back(RallyDataUtils::CreateMember(*march, march->uid, march->march_id, false));
  }
  return members;
}

WarMember FakeRallyDataMarchFortress::GetAttackLeader() const {
  const WarMembers members = GetAttackMembers();
  // The front of the sorted list is the march that was created first. Without marches the member
  // is blank and its Uid is 0.
  return members.empty() ? WarMember() : members.front();
}

WarMember FakeRallyDataMarchFortress::GetDefendLeader() const {
  // Takes the first match in the database's own order, without sorting by ctime.
  const auto march = DBRefer::MarchDatabase().First([this](const MarchDatabaseCell& each) {
    return each.IsInFortressDemolishing() && each.end_x == _rallyCell->map_x &&
           each.end_y == _rallyCell->map_y;
  });
  if (!march) {
    return {};
  }
  WarMember leader = WarTargets::Fortress(Location(), _rallyCell->fortress_id, 0);
  // The fortress is built with owner 0 and then given the march owner's id. IsDefense reads it to
  // tell whose attack this is, so changing it changes the side that is shown.
  leader.Uid = march->uid;
  leader.Type = TileType::AllianceFortress;
  return leader;
}

WarMember RallyDataMiniWonder::GetDefendLeader() const {
  return WarTargets::MiniWonder(Location(), _rallyCell->opp_uid);
}

WarMembers RallyDataMiniWonder::GetDefendMembers() const {
  WarMembers members;
  // Two steps: the location leads to the config row, and its InternalId together with the kingdom
  // leads to the database row. If either is missing, the list is empty.
  const auto* row = WarTargets::MiniWonderAt(Location());
  if (const auto wonder =
          row ? DBRefer::MiniWonderDatabase().FindCell(_rallyCell->kid, row->InternalId) : nullptr) {
    AddMembers(members, *_rallyCell, wonder->GetAllMarches());
  }
  return members;
}

bool RallyDataSuperMine::IsSlotLimited() const {
  // Looks at the slots of the side that the local player is on. With a limit of 5, 5 slots are
  // limited and 4 are not; a missing setting counts as a limit of 0.
  const int64_t slots = IsDefense() ? GetDefendMaxSlots() : GetAttackMaxSlots();
  return slots >= ConfigRefer::GameConfigsConfig().GetIntValue(
                      GameConfigNameConstant::SUPER_MINE_DEFEND_MAX_PEOPLE_NUM, 0);
}

WarMember RallyDataSuperMine::GetDefendLeader() const {
  WarMember leader = WarTargets::SuperMine(Location(), _rallyCell->opp_uid);
  const auto tile = WarTargets::TileAt(Location());
  const auto* mine = tile ? ConfigRefer::SuperMineRefreshConfig().Find(tile->resource_id) : nullptr;
  // Free means held by neither an alliance nor a known player. GetDefendMembers tests the exact
  // opposite, so change both together.
  const bool isFree =
      _rallyCell->opp_alliance_id <= 0 && !DBRefer::UserInfoDatabase().FindCell(_rallyCell->opp_uid);
  // The conditional applies to both tests at once: the guard is looked up only for a known mine
  // that is free.
  if (const auto* guard = mine && isFree ? mine->NpcDefender2Cell() : nullptr) {
    WarTargets::ShowNpc(leader, guard);
    // The guard's image also takes the field that otherwise holds a player's own picture.
    leader.CustomIcon = guard->Image;
  }
  return leader;
}

/// An alliance may hold it without whoever has won it.
WarMembers RallyDataSuperMine::GetDefendMembers() const {
  WarMembers members;
  if (_rallyCell->opp_alliance_id > 0 || DBRefer::UserInfoDatabase().FindCell(_rallyCell->opp_uid)) {
    // A mine that is held but has no row gives an empty list; the guard doesn't step in for it.
    if (const auto mine =
            DBRefer::SuperMineDatabase().FindCell(_rallyCell->kid, _rallyCell->map_x, _rallyCell->map_y)) {
      AddMembers(members, *_rallyCell, mine->GetGuardTroops());
    }
  } else {
    // This getter also writes: it reports the rally to WarListModule each time the list of a free
    // mine is built, and so on each call of GetDefendTroopStats as well.
    ModuleRefer::WarListModule().SetLoneDefender(_rallyCell->rally_id);
    members.push_back(GetDefendLeader());
  }
  return members;
}

// ---- Monsters ----

WarMember RallyDataGveCamp::GetDefendLeader() const {
  WarMember leader = WarTargets::At(Location());
  leader.Type = TileType::GveCamp;
  // The boss comes from the rally's row and the camp's picture from the tile, so either can be
  // shown when the other isn't found.
  const auto* boss = ConfigRefer::GveBossConfig().Find(static_cast<int32_t>(_rallyCell->i_boss));
  if (const auto* npc = boss ? boss->Monster2Cell() : nullptr) {
    leader.Name = LevelAndName(boss->BossLevel, *npc);
    leader.Portrait = npc->Image;
  }
  const auto tile = WarTargets::TileAt(Location());
  if (const auto* camp = tile ? ConfigRefer::GveTileConfigConfig().Find(tile->resource_id) : nullptr) {
    WarTargets::ShowPlace(leader, camp->ImageConfig2Cell());
  }
  return leader;
}

WarMember RallyDataTradePost::GetDefendLeader() const {
  WarMember leader = WarTargets::At(Location());
  leader.Type = TileType::TradeHub;
  const auto tile = WarTargets::TileAt(Location());
  // Unlike at a camp, the tile's config gives both the monster and the place, so without it
  // neither is filled in.
  if (const auto* post = tile ? ConfigRefer::TradingPostConfigConfig().Find(tile->resource_id) : nullptr) {
    WarTargets::ShowNpc(leader, post->MonsterInit2Cell());
    WarTargets::ShowPlace(leader, post->ImageConfig2Cell());
  }
  return leader;
}

WarMember RallyDataPortal::GetDefendLeader() const {
  WarMember leader = WarTargets::At(Location());
  const auto tile = WarTargets::TileAt(Location());
  // Both lookups below start from the tile, so there is nothing to add without it.
  if (!tile) {
    return leader;
  }
  // The boss is found through the owner of the tile: alliance, then its portal, then the boss
  // stored there. A break in this chain costs the name and portrait, while the building below is
  // still shown.
  const auto portal = DBRefer::AlliancePortalDatabase().FindCell(tile->AllianceID());
  const auto* boss =
      portal ? ConfigRefer::AllianceBossMainConfig().Find(static_cast<int32_t>(portal->i_alliance_boss))
             : nullptr;
  if (const auto* npc = boss ? boss->AllianceBoss2Cell() : nullptr) {
    leader.Name = LevelAndName(boss->BossLevel, *npc);
    leader.Portrait = npc->Image;
  }
  if (const auto* building = ConfigRefer::AllianceBuildingsConfig().Find(tile->resource_id)) {
    WarTargets::ShowPlace(leader, building->KingdomBuildingInfo2Cell());
  }
  return leader;
}

bool RallyDataKingdomWar::HasTimes() const {
  return ModuleRefer::WonderModule().GetAttackTimesInfo().First > 0;
}

WarMember RallyDataKingdomWar::GetDefendLeader() const {
  // The type and id come from the rally's row, so no tile is needed, unlike in
  // RallyDataKingdomWarPvP.
  return WarTargets::KingdomWarMonster(Location(), _rallyCell->opp_resource_type,
                                       _rallyCell->opp_resource_id);
}

// ---- Rebels ----

std::string AbstractRebelRallyData::StatusDescription() const {
  return DescribeState(*_marchCell);
}

bool AbstractRebelRallyData::CanReinforce() const {
  // Everyone but the attacked player himself may send help; nothing else is asked here.
  return _marchCell->opp_uid != ModuleRefer::PlayerModule().Uid();
}

void AbstractRebelRallyData::Reinforce() const {
  ModuleRefer::RallyModule().StartReinforce(_marchCell->endLocation, _marchCell->opp_uid);
}

WarMember AbstractRebelRallyData::GetAttackLeader() const {
  // The wave is placed at the march's end, the spot it attacks. The type is set afterwards so that
  // it replaces whatever RebelWave has chosen.
  WarMember leader = WarTargets::RebelWave(Uid(), _marchCell->endLocation);
  leader.Type = TileType::GveCamp;
  return leader;
}

WarMembers AbstractRebelRallyData::GetAttackMembers() const {
  const auto* wave = RebelUtils::GetRebelConfigCell(Uid());
  if (wave == nullptr) {
    return {};
  }
  // At least one entry is made, since front() on an empty vector is undefined. With a
  // CommanderCount of 4 the list has the leader and three blank members; with 0 it has the leader
  // alone.
  WarMembers members(static_cast<size_t>(std::max(1, wave->CommanderCount)));
  members.front() = GetAttackLeader();
  return members;
}

WarTroopStats AbstractRebelRallyData::GetAttackTroopStats() const {
  const auto* wave = RebelUtils::GetRebelConfigCell(Uid());
  const auto* figures = ModuleRefer::WarListModule().GetKnightWarData(_marchCell->march_id);
  // Taken from the wave's config and not through StatsOf, because the blank members have no
  // marches whose troops could be summed.
  return {.memberCount = wave ? wave->CommanderCount : 0,
          .troopCount = wave ? wave->GetTroopCount() : 0,
          .maxTroops = figures ? figures->AttackCapacity : 0};
}

WarTroopStats AbstractRebelRallyData::GetDefendTroopStats() const {
  // Rebels have no rally id, so their capacities are kept under the march's id.
  const auto* figures = ModuleRefer::WarListModule().GetKnightWarData(_marchCell->march_id);
  return StatsOf(GetDefendMembers(), figures ? figures->DefendCapacity : 0);
}

WarMember RallyDataRebelCity::GetDefendLeader() const {
  return RallyDataUtils::CreateMember(*_marchCell, _marchCell->opp_uid, 0, true);
}

WarMembers RallyDataRebelCity::GetDefendMembers() const {
  // The same order as in RallyDataCity, with the lord in front, but read from the march's row.
  WarMembers members{GetDefendLeader()};
  AddMembers(members, *_marchCell, ModuleRefer::MarchModule().GetReinforceList(_marchCell->opp_uid));
  return members;
}

WarMember RallyDataRebelFortress::GetDefendLeader() const {
  const auto tile = WarTargets::TileAt(_marchCell->endLocation);
  // The config id is read from the map tile, where RallyDataFortress has it in the rally's row.
  // Without a tile it is 0.
  return WarTargets::Fortress(_marchCell->endLocation, tile ? tile->resource_id : 0, _marchCell->opp_uid);
}

WarMembers RallyDataRebelFortress::GetDefendMembers() const {
  WarMembers members;
  if (const auto fortress = DBRefer::AllianceFortressDatabase().GetFortressDatabaseCell(
          _marchCell->kid, _marchCell->end_x, _marchCell->end_y)) {
    AddMembers(members, *_marchCell, fortress->GetAllMarches());
  }
  return members;
}
