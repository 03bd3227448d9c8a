// What alliances hold: fortress and towers, portal, hospital, and the super mines that they fight for.
#include "data/config/alliance_building.h"
#include "data/config/map_block.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_portal.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/alliance_territory/buildings/alliance_building_utils.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

namespace {

using MarchType = MarchDatabaseCell::EnumType;

// The march type is a template argument so that each kind is a plain function of the tile, which a
// menu can take as a button's action. A tile without a row sends nothing.
template <MarchType Type>
void SendMarch(const TappedTile& tile) {
  if (tile.row) TileActions::OpenMarchPanel(tile, Type, tile.row->resource_id);
}

/// To friends who are there already.
template <MarchType Type>
void SendGarrison(const TappedTile& tile) {
  if (!tile.row) return;
  // Unlike SendMarch, this goes through the garrison panel. The march type still decides what the
  // troops do on arrival: this file uses it to build, to reinforce and even to attack.
  ModuleRefer::MarchModule().OpenGarrisonPanel(
      MarchUtils::GenerateStartMarchParameter(tile.location, Type, tile.type, tile.row->resource_id));
}

void OnBuildingInfo(const TappedTile& tile) {
  if (tile.row) Open<AllianceBuildingDetailsUIMediator>({.mapTileParam = tile.row});
}

/// Calls the player's own troops out of a building.
template <class Building>
void RecallFrom(const TappedTile& tile, const Building& building) {
  // The building is found through the tile's row, so when there is one, the row exists too and may
  // be read below. If the building has vanished since the menu was opened, nothing happens.
  if (building) {
    ModuleRefer::MarchModule().RecallMarch(tile.row->kid,
                                           building->GetMarchId(ModuleRefer::PlayerModule().Uid()));
  }
}

template <class Building>
bool HoldsOwnTroops(const Building& building) {
  // Expects a building; callers test for null first.
  return building->ContainsTroop(ModuleRefer::PlayerModule().Uid());
}

/// Fortresses and towers.
class KingdomAllianceFortressProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    const auto fortress = FortressOn(tile);
    // Without data for the building there is no menu at all, not even the info button. This also
    // guarantees a row to all that follows.
    if (!fortress) return std::nullopt;
    SoundManager::Instance().PlayUI(fortress->IsFortress()
                                        ? PrefabPathConstant::SFX_KINGDOM_CLICK_ALLIANCE_HQ
                                        : PrefabPathConstant::SFX_KINGDOM_CLICK_ALLIANCE_TOWER);
    TileMenu menu(tile);
    menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_INFO, &OnBuildingInfo);
    // Members and strangers get quite different buttons. The recall button below is added apart
    // from both, because a player's troops may also stand in a foreign building that they have
    // taken.
    if (TileActions::IsAlly(tile)) {
      AddOwn(menu, *fortress);
    } else {
      AddForeign(menu, tile, *fortress);
    }
    if (HoldsOwnTroops(fortress))
      menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_CALLBACK, &OnRecall);
    return menu.Buttons();
  }

 private:
  static std::shared_ptr<AllianceFortressDatabaseCell> FortressOn(const TappedTile& tile) {
    // An alliance has several of these buildings, so its id alone isn't enough and the row's
    // resource_id tells them apart.
    return tile.row
               ? DBRefer::AllianceFortressDatabase().FindCell(tile.row->AllianceID(), tile.row->resource_id)
               : nullptr;
  }

  static void AddOwn(TileMenu& menu, const AllianceFortressDatabaseCell& fortress) {
    using enum AllianceFortressDatabaseCell::EnumState;
    menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_VIEW, &OnView);
    // Members can always view; the state adds what the building needs now. Unfinished ones get a
    // build button and damaged ones a repair button, and both send the same build march. In
    // `demolishing`, a garrison gives way to attack and rally. Each case returns, so a new state
    // needs its own case or it shows the view button alone.
    switch (fortress.state) {
      case building:
      case un_complete:
        return menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_BUILD,
                              &SendGarrison<MarchType::build>);
      case broken:
      case repairing:
        return menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_REPAIR,
                              &SendGarrison<MarchType::build>);
      case un_defend:
      case defending:
        return menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_DEFEND,
                              &SendGarrison<MarchType::reinforce>);
      case demolishing:
        menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_ATTACK,
                       &SendMarch<MarchType::attack>);
        return menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_RALLY,
                              &TileActions::PrepareRally);
      default:
        return;
    }
  }

  /// A building that the player or an ally has already taken only has to be torn down.
  static void AddForeign(TileMenu& menu, const TappedTile& tile,
                         const AllianceFortressDatabaseCell& fortress) {
    const PlayerModule& player = ModuleRefer::PlayerModule();
    const auto holder = tile.row->userInfo();
    // Alliance ids are compared only if the player has an alliance. Otherwise two players without
    // one could match by the same blank id, and a stranger's hold would pass for a friend's.
    const bool isTaken = holder && (holder->uid == player.Uid() ||
                                    (player.IsInAllince() && holder->alliance_id == player.AllianceID()));
    // There is no point in scouting or rallying against one's own side, so these are for buildings
    // not yet taken.
    if (!isTaken) {
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_SCOUT, &TileActions::OnScout);
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_RALLY, &TileActions::PrepareRally);
    }
    // Label and action are chosen apart. Taken: dismantle, and the troops join the garrison. Not
    // taken, with no troops inside: also dismantle, but by a normal attack march. Not taken, with
    // 5 troops inside: attack, by the same march.
    menu.AddAtHome(isTaken || fortress.TroopCount() < 1
                       ? CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_DISMANTLE
                       : CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_ATTACK,
                   isTaken ? &SendGarrison<MarchType::attack> : &SendMarch<MarchType::attack>);
  }

  static void OnView(const TappedTile& tile) {
    // The row needs no test, since this button is only added after a fortress has been found
    // through it.
    Open<AllianceFortressBenefitUIMediator>({.allianceId = tile.row->AllianceID()});
  }
  // The fortress is looked up again at the click, as its troops may have changed while the menu
  // was open.
  static void OnRecall(const TappedTile& tile) { RecallFrom(tile, FortressOn(tile)); }
};
REGISTER_TILE_PROCESSOR(KingdomAllianceFortressProcessor, TileType::AllianceFortress,
                        TileType::AllianceTower);

class KingdomAlliancePortalProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    using enum AlliancePortalDatabaseCell::EnumState;
    const auto portal = PortalOn(tile);
    if (!portal) return std::nullopt;
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_KINGDOM_CLICK_PORTAL);
    TileMenu menu(tile);
    menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_INFO, &OnInfo);
    // Strangers may only read about the portal.
    if (!TileActions::IsAlly(tile)) return menu.Buttons();
    // The menu follows the portal's life: while it is built, members send builders and can call
    // them back; once complete, it serves either a rally or donations and trials. A state outside
    // these leaves just the info button.
    if (portal->state == building || portal->state == un_complete) {
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_BUILD, &SendGarrison<MarchType::build>);
      if (HoldsOwnTroops(portal))
        menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_CALLBACK, &OnRecall);
    } else if (portal->state == complete && portal->i_alliance_boss > 0) {
      // A chosen boss takes the whole menu: donating and the list of trials come back only when
      // i_alliance_boss is no longer above 0. This test therefore has to stand before the plain
      // `complete` one.
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_RALLY, &OnRally);
    } else if (portal->state == complete) {
      menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_PORTAL_DONATE,
               [](const TappedTile&) { Open<AlliancePortalDonateUIMediator>(); });
      menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_PORTAL_TRIAL,
               [](const TappedTile&) { Open<AllianceBossListUIMediator>(); });
    }
    return menu.Buttons();
  }

 private:
  static std::shared_ptr<AlliancePortalDatabaseCell> PortalOn(const TappedTile& tile) {
    // The alliance id alone is the key here, unlike for fortresses, which also need the
    // resource_id.
    return tile.row ? DBRefer::AlliancePortalDatabase().FindCell(tile.row->AllianceID()) : nullptr;
  }

  /// Who can still help to build the portal sees its garrison.
  static void OnInfo(const TappedTile& tile) {
    const auto portal = PortalOn(tile);
    if (!portal) return;
    // An ally at an unfinished portal gets the module's detail view. Everyone else, and allies
    // once it is complete, gets the window about the building, which is given plain values and not
    // the row.
    if (portal->GetState() != AllianceBuildingState::complete && TileActions::IsAlly(tile)) {
      ModuleRefer::AlliancePortalModule().ShowDetailInfo(tile.row);
      return;
    }
    Open<AllianceBossBuildInfoUIMediator>({.alliance_id = portal->alliance_id,
                                           .map_x = tile.row->map_x,
                                           .map_y = tile.row->map_y,
                                           .name = portal->GetLocName()});
  }
  // The tile isn't passed on; the module opens the rally for the boss by itself.
  static void OnRally(const TappedTile&) { ModuleRefer::AlliancePortalModule().OpenBossRally(); }
  static void OnRecall(const TappedTile& tile) { RecallFrom(tile, PortalOn(tile)); }
};
REGISTER_TILE_PROCESSOR(KingdomAlliancePortalProcessor, TileType::AlliancePortal);

class KingdomAllianceHospitalProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    using enum AllianceBuildingState;
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_KINGDOM_CLICK_ALLIANCE_HOSPITAL);
    TileMenu menu(tile);
    // For strangers, or when there is no data, the menu comes back without buttons, whereas
    // fortress and portal return no menu at all when their data is missing.
    if (!TileActions::IsAlly(tile) || !HospitalOn(tile)) return menu.Buttons();
    const AllianceHospitalModule& hospital = ModuleRefer::AllianceHospitalModule();
    // The module is asked without a tile. That is enough here because tiles that aren't an ally's
    // have been turned away above.
    const AllianceBuildingState state = hospital.BuildingState();
    if (state == building || state == un_complete) {
      menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_INFO, &OnBuildingInfo);
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_BUILD, &SendGarrison<MarchType::build>);
      if (hospital.HasBuildingTroops()) menu.Add(CircleButtonNameConst::KINGDOM_MARCH_CALLBACK, &OnRecall);
    } else if (state == complete) {
      menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_VIEW, &OnView);
      menu.Add(CircleButtonNameConst::ALLIANCE_HOSPITAL,
               [](const TappedTile&) { Open<AllianceHospitalUIMediator>(); });
    }
    return menu.Buttons();
  }

 private:
  static std::shared_ptr<AllianceHospitalDatabaseCell> HospitalOn(const TappedTile& tile) {
    return DBRefer::AllianceHospitalDatabase().FindCell(tile.row->AllianceID());
  }
  static void OnView(const TappedTile& tile) { Open<AllianceHospitalInfoUIMediator>({.mapTile = tile.row}); }
  static void OnRecall(const TappedTile& tile) { RecallFrom(tile, HospitalOn(tile)); }
};
REGISTER_TILE_PROCESSOR(KingdomAllianceHospitalProcessor, TileType::AllianceHospital);

}  // namespace

// The menu of a super mine depends on who holds it: monsters, another alliance or the player's
// own. The actions are passed to SuperMineModule, except for the monster window; this class only
// decides which buttons appear and asks before a second mine is fought for.
class KingdomSuperMineProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_KINGDOM_CLICK_SUPER_MINE);
    TileMenu menu(tile);
    // Without an alliance the player gets a notice and an empty menu, whoever holds the mine.
    if (!ModuleRefer::PlayerModule().IsInAllince()) {
      Toast("toast_alliance_must_join_tip");
      return menu.Buttons();
    }
    const auto mine = MineOn(tile);
    // A mine without data is treated as held by monsters. The null pointer therefore never reaches
    // the `AllianceOccupy` case, which dereferences it.
    switch (mine ? mine->status() : SuperMineStatus::MonsterOccupy) {
      case SuperMineStatus::MonsterOccupy:
        menu.AddAtHome(CircleButtonNameConst::KINGDOM_SLOT_OCCUPY, &OnOccupy);
        break;
      case SuperMineStatus::OthersOccupy:
        menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_SCOUT, &OnScout);
        menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_RALLY, &OnRally);
        menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_ATTACK, &OnAttack);
        break;
      case SuperMineStatus::AllianceOccupy:
        AddOwn(menu, *mine);
        break;
      default:
        break;
    }
    return menu.Buttons();
  }

 private:
  static SuperMineModule& Mines() { return ModuleRefer::SuperMineModule(); }
  static std::shared_ptr<SuperMineData> MineOn(const TappedTile& tile) {
    return tile.row ? Mines().GetMineData(*tile.row) : nullptr;
  }

  static void AddOwn(TileMenu& menu, const SuperMineData& mine) {
    menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_INFO, &OnShowInfo);
    // Three cases: a gatherer sees defend and recall; a guard sees reinforce, gather and recall; a
    // member with no troops there sees defend and gather. Gathering is tested first, so it wins if
    // both should hold.
    if (mine.IsGatheringByMe()) {
      // For someone who gathers already this button only leads to the notice in MayJoin, which
      // asks for the troops' role again at the click. The same goes for a guard's gather button.
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_DEFEND, &OnGuard);
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_CALLBACK, &OnRecall);
    } else if (mine.IsGuardByMe()) {
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_CASTLE_REINFORCE, &OnReinforce);
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_SLOT_GATHER, &OnGather);
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_CALLBACK, &OnRecall);
    } else {
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_DEFEND, &OnGuard);
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_SLOT_GATHER, &OnGather);
    }
  }

  static void OnOccupy(const TappedTile& tile) {
    // Occupying starts with the window about the monster, which is opened with the tile's row; no
    // march is sent from here.
    if (tile.row) Open<SuperMineMonsterUIMediator>({.tile = tile.row});
  }
  static void OnShowInfo(const TappedTile& tile) { Mines().ShowInfo(tile.row); }
  static void OnScout(const TappedTile& tile) { Mines().TryScout(tile.row); }
  static void OnReinforce(const TappedTile& tile) { Mines().TryReinforce(tile.row); }
  static void OnRecall(const TappedTile& tile) { Mines().TryRecall(tile.row); }

  /// A player either guards a mine or gathers there.
  static bool MayJoin(const TappedTile& tile) {
    // Read afresh, since troops may have arrived after the menu was opened. A mine without data
    // doesn't stop anyone: the answer is true and the module decides.
    const auto mine = MineOn(tile);
    const bool isThere = mine && (mine->IsGatheringByMe() || mine->IsGuardByMe());
    if (isThere) Toast("alliance_vault_send_defense_tip");
    return !isThere;
  }
  static void OnGuard(const TappedTile& tile) {
    if (MayJoin(tile)) Mines().TryGuard(tile.row);
  }
  static void OnGather(const TappedTile& tile) {
    if (MayJoin(tile)) Mines().TryGather(tile.row);
  }

  static void OnRally(const TappedTile& tile) {
    // The row is copied into the action, not a reference to the tile, because the action may run
    // only after the player has answered a question.
    CheckAlliance([row = tile.row] { Mines().TryRally(row); });
  }
  static void OnAttack(const TappedTile& tile) {
    CheckAlliance([row = tile.row] { Mines().TryAttack(row); });
  }
  /// An alliance holds only one super mine.
  static void CheckAlliance(Delegate<void()> action) {
    // An alliance that holds a mine already is warned but not stopped: on yes the same action
    // runs. Without a mine it runs at once. Scouting doesn't pass through here, as it can't win a
    // mine.
    if (Mines().IsAllianceOccupyMine()) {
      Ask("id_uppercase_notice", "alliance_vault_occupied_already_tip").Risky().OnYes(std::move(action));
    } else {
      action();
    }
  }
};
REGISTER_TILE_PROCESSOR(KingdomSuperMineProcessor, TileType::SuperMine);
