/*
 * Builds the WarMember records that describe what is attacked and who takes part, by joining rows
 * of the client's databases with config rows. The target builders start from At, which fills in
 * the coordinates, the side and the tile type, and then write names and pictures over that where a
 * row is found. Missing data therefore leaves a field as it was instead of failing. RallyDataUtils
 * does the same for the players in a rally or a march. Nothing is cached here, so a record shows
 * what the databases held at the time of the call.
 */
#include "game/features/military/wars/war_targets.h"

#include "data/config/alliance_building.h"
#include "data/config/fallen_knight.h"
#include "data/config/kingdom_war_score.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/db/alliance_fortress.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "data/db/super_mine.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "game/base/module_refer.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "util/localization/i18n.h"

namespace {

// Goes from the uid to the city row, and from the city's level to the building config. A miss in
// either step gives an empty string, so callers assign the result unchecked.
std::string PictureOfCity(int64_t uid) {
  const auto city = DBRefer::CityDatabase().FindCell(uid);
  const auto* building =
      city ? ModuleRefer::StaticMapDataModule().Buildings().Get(TileType::City, city->level) : nullptr;
  return building ? building->Prefab : "";
}

/// The goal that a rally or a march names; null for bare ground.
template <class Row>
std::shared_ptr<KingdomMapDatabaseCell> GoalOf(const Row& row, const Coordinate& location, int64_t id) {
  // Type 0 means that no goal was recorded. TileAt then returns null as well, and At leaves the
  // type at its default.
  if (row.opp_resource_type == 0) {
    return nullptr;
  }
  // A stand-alone cell that is not put into the map database. Only the fields copied below are
  // filled in, so users of TileAt can't count on any others.
  const auto tile = std::make_shared<KingdomMapDatabaseCell>();
  tile->kid = location.K;
  tile->map_x = location.X;
  tile->map_y = location.Y;
  tile->resource_type = row.opp_resource_type;
  // SuperMine uses this as its config key, so the id has to survive even when the tile is known
  // only through troops.
  tile->resource_id = static_cast<int32_t>(id);
  tile->owner_id = row.opp_uid;
  tile->alliance_id = row.opp_alliance_id;
  return tile;
}

/// The map drops its rows when nobody has moved it for long.
std::shared_ptr<KingdomMapDatabaseCell> GoalOfTroopsAt(const Coordinate& location) {
  // A rally on the place is asked first; marches are searched only when there is none.
  if (const auto rally = DBRefer::RallyDatabase().FindCell(location.K, location.X, location.Y)) {
    return GoalOf(*rally, location, rally->opp_resource_id);
  }
  // Only a march still on its way counts. If several head for the same place, the first one found
  // supplies the goal.
  const auto march = DBRefer::MarchDatabase().First([&](const MarchDatabaseCell& each) {
    return each.endLocation == location && each.state == MarchDatabaseCell::EnumState::marching;
  });
  return march ? GoalOf(*march, location, march->opp_id) : nullptr;
}

}  // namespace

std::shared_ptr<KingdomMapDatabaseCell> WarTargets::TileAt(const Coordinate& location) {
  const auto known = DBRefer::KingdomMapDatabase().FindCell(location.K, location.X, location.Y);
  // The real map row wins, since the substitute built from troops holds fewer fields.
  return known ? known : GoalOfTroopsAt(location);
}

const MiniWonderConfigConfigCell* WarTargets::MiniWonderAt(const Coordinate& location) {
  return ConfigRefer::MiniWonderConfigConfig().First(
      [&](const auto& row) { return row.CoordinateX == location.X && row.CoordinateY == location.Y; });
}

void WarTargets::ShowPlayer(WarMember& member, int64_t uid) {
  if (const auto user = DBRefer::UserInfoDatabase().FindCell(uid)) {
    member.Name = user->FullNameWithAllianceAcronym();
    member.Portrait = user->ImagePath();
    member.CustomIcon = user->icon;
  }
}

void WarTargets::ShowNpc(WarMember& member, const NpcMonsterConfigCell* npc) {
  // Null is accepted so that callers can pass the result of a config reference straight in.
  if (npc != nullptr) {
    member.Name = npc->LocalizedName();
    member.Portrait = npc->Image;
  }
}

void WarTargets::ShowPlace(WarMember& member, const BlockTileConfigCell* place) {
  if (place != nullptr) {
    // Sets the picture only. The name is left to the caller, because each kind of place takes it
    // from a different row.
    member.Prefab = place->Prefab;
  }
}

WarMember WarTargets::At(const Coordinate& location) {
  WarMember target;
  target.IsDefense = true;
  target.K = location.K;
  target.X = location.X;
  target.Y = location.Y;
  // With neither a map row nor troops heading there, Type keeps its default; builders that know
  // the type better set it afterwards.
  if (const auto tile = TileAt(location)) {
    target.Type = static_cast<TileType>(tile->resource_type);
  }
  return target;
}

WarMember WarTargets::Fortress(const Coordinate& location, int64_t buildingId, int64_t owner) {
  WarMember target = At(location);
  if (const auto fortress =
          DBRefer::AllianceFortressDatabase().GetFortressDatabaseCell(location.K, location.X, location.Y)) {
    target.Name = fortress->NameWithAcronym();
  }
  if (const auto* row = ConfigRefer::AllianceBuildingsConfig().Find(static_cast<int32_t>(buildingId))) {
    ShowPlace(target, row->KingdomBuildingInfo2Cell());
  }
  // Has to come last: ShowPlayer writes Name too, so a known owner's name replaces that of the
  // fortress, while the building's Prefab stays.
  ShowPlayer(target, owner);
  return target;
}

WarMember WarTargets::MiniWonder(const Coordinate& location, int64_t owner) {
  WarMember target = At(location);
  // Set outright, because At finds no type when the map row is gone and no troops are heading
  // here.
  target.Type = TileType::MiniWonder;
  const auto* row = MiniWonderAt(location);
  if (const auto* place = row ? row->ImageConfig2Cell() : nullptr) {
    target.Name = Utils::I18N(place->TileName, "0", row->Level);
    ShowPlace(target, place);
  }
  ShowPlayer(target, owner);
  return target;
}

WarMember WarTargets::SuperMine(const Coordinate& location, int64_t owner) {
  WarMember target = At(location);
  // Looked up again because At keeps only the type of the tile, while the config row is found by
  // its resource_id.
  const auto tile = TileAt(location);
  if (const auto* row = tile ? ConfigRefer::SuperMineRefreshConfig().Find(tile->resource_id) : nullptr) {
    // TargetName keeps the name of the mine, since ShowPlayer below may replace Name with the
    // owner's.
    target.Name = target.TargetName = row->LocName();
    ShowPlace(target, row->BuildingInfo2Cell());
  }
  ShowPlayer(target, owner);
  return target;
}

WarMember WarTargets::KingdomWarMonster(const Coordinate& location, int32_t tileType, int64_t towerId) {
  constexpr const char* PVE_MONSTER_ID = "5";
  constexpr const char* ACTIVITY_MONSTER_ID = "6";  // while the throne is protected
  WarMember target = At(location);
  // The config is keyed by text: tower 3 is looked up as "3". For the throne itself the tower id
  // is ignored and the state of the wonder picks the key.
  std::string id = std::to_string(towerId);
  if (static_cast<TileType>(tileType) == TileType::Wonder) {
    const auto wonder = DBRefer::WonderDatabase().FindCell(location.K);
    // A kingdom without a wonder row counts as unprotected and gets "5"; only a row in the
    // protected state gives "6".
    const bool isProtected = wonder && wonder->state == WonderDatabaseCell::EnumState::protecte;
    id = isProtected ? ACTIVITY_MONSTER_ID : PVE_MONSTER_ID;
  }
  if (const auto* row = ConfigRefer::KingdomWarPveKillConfig().Find(id)) {
    ShowNpc(target, row->BossId2Cell());
    if (const auto* place = row->ImageConfig2Cell()) {
      ShowPlace(target, place);
      target.TargetName = place->LocName();
    }
  }
  return target;
}

WarMember WarTargets::RebelWave(int64_t uid, const Coordinate& location) {
  WarMember rebels = At(location);
  // At marks its result as the defending side, but here the rebels are the attackers.
  rebels.IsDefense = false;
  const auto* wave = RebelUtils::GetRebelConfigCell(uid);
  if (const auto* npc = wave ? wave->NpcId2Cell() : nullptr) {
    rebels.Name = RebelUtils::GetRebelName(uid);
    rebels.Portrait = npc->Image;
  }
  return rebels;
}

WarMember RallyDataUtils::CreateMember(const RallyDatabaseCell& rally, int64_t uid, int64_t marchId,
                                       bool isDefense) {
  WarMember member;
  member.IsDefense = isDefense;
  member.Uid = uid;
  // The type becomes City only if the player's row is known; otherwise it keeps its default. The
  // overload for marches sets it in either case.
  if (DBRefer::UserInfoDatabase().FindCell(uid)) {
    WarTargets::ShowPlayer(member, uid);
    member.Type = TileType::City;
  }
  // Defenders stand at the place the rally is aimed at. All attackers get the starting point of
  // the leader's march, not their own; if that march isn't known, the coordinates keep their
  // defaults.
  if (isDefense) {
    member.K = rally.kid;
    member.X = rally.map_x;
    member.Y = rally.map_y;
  } else if (const auto leader = DBRefer::MarchDatabase().GetRallyMarch(rally.rally_id, rally.uid)) {
    member.K = leader->kid;
    member.X = leader->start_x;
    member.Y = leader->start_y;
  }
  // This is the member's own march, unlike the leader's march used for the coordinates above.
  member.MarchCell = DBRefer::MarchDatabase().GetMarch(marchId);
  // The picture shows the city of the attacked player on both sides of the war, and is empty if
  // that city isn't known.
  member.Prefab = PictureOfCity(rally.opp_uid);
  return member;
}

WarMember RallyDataUtils::CreateMember(const MarchDatabaseCell& march, int64_t uid, int64_t marchId,
                                       bool isDefense) {
  WarMember member;
  member.IsDefense = isDefense;
  member.Uid = uid;
  member.Type = TileType::City;
  WarTargets::ShowPlayer(member, uid);
  member.K = march.kid;
  // For a march from (10, 20) to (30, 40), the defender is placed at (30, 40) and the attacker at
  // (10, 20).
  member.X = isDefense ? march.end_x : march.start_x;
  member.Y = isDefense ? march.end_y : march.start_y;
  member.MarchCell = DBRefer::MarchDatabase().GetMarch(marchId);
  member.Prefab = PictureOfCity(march.opp_uid);
  return member;
}

int32_t RallyDataUtils::GetPvpRallySlotMax() {
  return static_cast<int32_t>(ModuleRefer::BenefitModule().GetValue("calc_rally_slot", 0));
}
