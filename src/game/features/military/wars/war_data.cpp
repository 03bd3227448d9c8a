// Single marches as wars, and which class stands for which row.
#include "game/features/military/wars/war_data.h"

#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/military/wars/rally_data.h"
#include "game/features/military/wars/war_targets.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

namespace {

// One player's march against another, and the base for marches on special targets. The subclasses
// replace just the leader that differs and keep the rest.
class MarchDataSoloAttack : public IMarchData {
 public:
  // The march must not be null; the methods use it without a check.
  explicit MarchDataSoloAttack(std::shared_ptr<MarchDatabaseCell> march) : _marchCell(std::move(march)) {}

  const std::shared_ptr<MarchDatabaseCell>& MarchCell() const override { return _marchCell; }
  /// Rebels have no row, so whoever is unknown is an enemy.
  bool IsDefense() const override {
    const auto owner = _marchCell->UserInfo();
    return !owner || owner->alliance_id != ModuleRefer::PlayerModule().AllianceID();
  }
  int64_t Uid() const override { return _marchCell->uid; }
  bool CanShow() const override { return _marchCell->CanShowInWarList(); }
  float Progress() const override { return _marchCell->Progress(); }
  std::string StatusDescription() const override {
    return _marchCell->GetStateDescription() + " " + Utils::FormatSimpleTime(_marchCell->Remaining());
  }
  bool Is(int64_t marchId) const override { return _marchCell->march_id == marchId; }
  int64_t CTime() const override { return _marchCell->ctime; }

  WarMember GetAttackLeader() const override {
    // The attacker is shown at the place he set out from, the defender at the place the march goes
    // to.
    WarMember leader = WarTargets::At(_marchCell->startLocation);
    // WarTargets::At also serves defenders, so the side is set here explicitly.
    leader.IsDefense = false;
    // No type, because this member is a player and not a building on the map.
    leader.Type = TileType::None;
    WarTargets::ShowPlayer(leader, _marchCell->uid);
    return leader;
  }
  WarMember GetDefendLeader() const override {
    WarMember leader = WarTargets::At(Target());
    leader.Type = TileType::None;
    WarTargets::ShowPlayer(leader, _marchCell->opp_uid);
    return leader;
  }

 protected:
  const Coordinate& Target() const { return _marchCell->endLocation; }

  std::shared_ptr<MarchDatabaseCell> _marchCell;
};

class MarchDataKingdomWar : public MarchDataSoloAttack {
 public:
  using MarchDataSoloAttack::MarchDataSoloAttack;
  WarMember GetDefendLeader() const override {
    // An opponent's id means that players hold the place, and then he is shown as in any solo
    // attack. With 0 it is a monster, described by the target's type and id.
    if (_marchCell->opp_uid != 0) {
      return MarchDataSoloAttack::GetDefendLeader();
    }
    WarMember monster =
        WarTargets::KingdomWarMonster(Target(), _marchCell->opp_resource_type, _marchCell->opp_id);
    monster.Prefab.clear();  // the list shows the monster's face
    return monster;
  }
};

class MarchDataMiniWonder : public MarchDataSoloAttack {
 public:
  using MarchDataSoloAttack::MarchDataSoloAttack;
  WarMember GetDefendLeader() const override { return WarTargets::MiniWonder(Target(), _marchCell->opp_uid); }
};

class MarchDataFortress : public MarchDataSoloAttack {
 public:
  using MarchDataSoloAttack::MarchDataSoloAttack;
  WarMember GetDefendLeader() const override {
    const auto tile = WarTargets::TileAt(Target());
    // The march's row has no fortress id, so the tile supplies it, or 0 if there is none. The last
    // 0 is the owner, where RallyDataFortress passes opp_uid.
    return WarTargets::Fortress(Target(), tile ? tile->resource_id : 0, 0);
  }
};

class MarchDataSuperMine : public MarchDataSoloAttack {
 public:
  using MarchDataSoloAttack::MarchDataSoloAttack;
  // Passes on the opponent's id alone. The guard of a free mine is filled in only by
  // RallyDataSuperMine.
  WarMember GetDefendLeader() const override { return WarTargets::SuperMine(Target(), _marchCell->opp_uid); }
};

class MarchDataRebelSoloAttack : public MarchDataSoloAttack {
 public:
  using MarchDataSoloAttack::MarchDataSoloAttack;
  WarMember GetAttackLeader() const override {
    // Uses the start of the march, as for other solo attackers, while rebel rallies are placed at
    // their target.
    return WarTargets::RebelWave(_marchCell->uid, _marchCell->startLocation);
  }
};

// What stands on the map now goes before what the row noted. Only if the tile isn't found does
// opp_resource_type decide.
TileType TargetOf(const RallyDatabaseCell& rally) {
  const auto tile = DBRefer::KingdomMapDatabase().FindCell(rally.kid, rally.map_x, rally.map_y);
  return static_cast<TileType>(tile ? tile->resource_type : rally.opp_resource_type);
}

std::shared_ptr<ITrueRallyData> CreateForPlayers(const std::shared_ptr<RallyDatabaseCell>& rally) {
  // Tested before the map, so a rally with a fortress id stays a fortress rally whatever its tile
  // says.
  if (rally->fortress_id > 0) {
    return std::make_shared<RallyDataFortress>(rally);
  }
  switch (TargetOf(*rally)) {
    case TileType::Wonder:
    case TileType::WonderTower:
      return std::make_shared<RallyDataKingdomWarPvP>(rally);
    case TileType::MiniWonder:
      return std::make_shared<RallyDataMiniWonder>(rally);
    case TileType::SuperMine:
      return std::make_shared<RallyDataSuperMine>(rally);
    // Covers cities as well as any tile type not named above.
    default:
      return std::make_shared<RallyDataCity>(rally);
  }
}

// The one branch of the factory that can return null, so callers must test the result before using
// it.
std::shared_ptr<IWarData> CreateForRebels(const std::shared_ptr<MarchDatabaseCell>& march) {
  switch (march->RebelMarchType()) {
    case RebelUtils::REBEL_TYPE_FORTRESS_RALLY:
      return std::make_shared<RallyDataRebelFortress>(march);
    case RebelUtils::REBEL_TYPE_CITY_RALLY:
      return std::make_shared<RallyDataRebelCity>(march);
    case RebelUtils::REBEL_TYPE_NORMAL_ATTACK:
      return std::make_shared<MarchDataRebelSoloAttack>(march);
    default:
      return nullptr;
  }
}

}  // namespace

std::shared_ptr<ITrueRallyData> WarDataFactory::Create(const std::shared_ptr<RallyDatabaseCell>& rally) {
  // The row's type decides first; the map is asked only for rallies against players. Each path
  // returns an object, also for unknown types, but the row itself must not be null.
  switch (rally->type) {
    case RallyDatabaseCell::TYPE_RALLY_FAKE_FORTRESS:
      return std::make_shared<FakeRallyDataMarchFortress>(rally);
    case RallyDatabaseCell::TYPE_RALLY_PVP:
      return CreateForPlayers(rally);
    case RallyDatabaseCell::TYPE_RALLY_GVE:
      // Both kinds share one rally type and are told apart by the boss: an i_boss of 7 makes a
      // camp, 0 a trade post.
      if (rally->i_boss > 0) {
        return std::make_shared<RallyDataGveCamp>(rally);
      }
      return std::make_shared<RallyDataTradePost>(rally);
    case RallyDatabaseCell::TYPE_RALLY_ALLIANCE_BOSS:
      return std::make_shared<RallyDataPortal>(rally);
    case RallyDatabaseCell::TYPE_RALLY_KINGDOM_WAR:
      return std::make_shared<RallyDataKingdomWar>(rally);
    default:
      return std::make_shared<RallyDataCity>(rally);
  }
}

std::shared_ptr<IWarData> WarDataFactory::Create(const std::shared_ptr<MarchDatabaseCell>& march) {
  // Must come first: the switch below looks only at the target, so a rebel march on a mini wonder
  // would otherwise be shown as a player's.
  if (RebelUtils::IsRebel(march->uid)) {
    return CreateForRebels(march);
  }
  // Read from the march's own row and not from the map, unlike TargetOf for rallies.
  switch (static_cast<TileType>(march->opp_resource_type)) {
    case TileType::Wonder:
    case TileType::WonderTower:
      return std::make_shared<MarchDataKingdomWar>(march);
    case TileType::MiniWonder:
      return std::make_shared<MarchDataMiniWonder>(march);
    case TileType::AllianceFortress:
    // Towers share the fortress's class, which reads the building's id from the tile.
    case TileType::AllianceTower:
      return std::make_shared<MarchDataFortress>(march);
    case TileType::SuperMine:
      return std::make_shared<MarchDataSuperMine>(march);
    default:
      return std::make_shared<MarchDataSoloAttack>(march);
  }
}

std::shared_ptr<MarchDatabaseCell> MarchOf(const IWarData& war) {
  // IMarchData and IRebelRallyData each declare a MarchCell of their own and share no base that
  // has it, so both are tried in turn. A rally with its own row matches neither and gives null.
  if (const auto* march = dynamic_cast<const IMarchData*>(&war)) {
    return march->MarchCell();
  }
  const auto* rebels = dynamic_cast<const IRebelRallyData*>(&war);
  return rebels ? rebels->MarchCell() : nullptr;
}
