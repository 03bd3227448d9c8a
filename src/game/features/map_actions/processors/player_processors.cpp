// The cities and camps of players.
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/buildings/buffs/parameters.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"

namespace {

class KingdomCityProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_KINGDOM_MAP_CLICK_CITY);
    TileMenu menu(tile);
    // AddActions and the reinforce handler read the row without a check, so this test must stay in
    // front of them. The profile button needs no such guard, as its handler does nothing without a
    // row.
    if (tile.isInUserKingdom && tile.row) AddActions(tile, menu);
    menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_PROFILE, &TileActions::OnPlayerProfile);
    return menu.Buttons();
  }

 private:
  // Picks one of four cases, and their order matters. A missing owner is caught first, so the
  // later branches may read owner->uid. The player's own city comes before the alliance test,
  // which could otherwise take it for an ally's and offer to reinforce it.
  static void AddActions(const TappedTile& tile, TileMenu& menu) {
    const auto owner = tile.row->userInfo();
    if (!owner || owner->uid == ModuleRefer::PlayerModule().Uid()) {
      menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_CITY_BUFF, &OnCityBuff);
    } else if (!TileActions::IsAlly(tile)) {
      menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_ATTACK, &TileActions::AttackOwner);
      menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_RALLY, &TileActions::PrepareRally);
      menu.Add(CircleButtonNameConst::KINGDOM_COMMON_SCOUT, &TileActions::OnScout);
    } else if (ModuleRefer::MarchModule().IsPlayerReinforcedBySelf(owner->uid)) {
      menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_REINFORCE_INFO, &OnTroopDetail);
    } else {
      menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_REINFORCE, &OnReinforce);
    }
  }

  static void OnCityBuff(const TappedTile&) { Open<CityBuffUIMediator>(); }
  static void OnTroopDetail(const TappedTile& tile) {
    Open<MarchReinforceDetailMediator>({.mapDataCell = tile.row, .titleKey = "id_reinforcement_details"});
  }
  // Reads the row unchecked; the button exists only on menus that AddActions filled, where the row
  // is known to be there.
  static void OnReinforce(const TappedTile& tile) {
    ModuleRefer::MarchModule().StartReinforce(tile.location, tile.type, tile.row->owner_id);
  }
};
REGISTER_TILE_PROCESSOR(KingdomCityProcessor, TileType::City);

class KingdomEncampProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    TileMenu menu(tile);
    // A player's own camp gets just these two buttons and returns early, so attack or scout can't
    // be offered against it. Without a row the test fails and the menu goes on to the profile
    // button.
    if (tile.row && tile.row->owner_id == ModuleRefer::PlayerModule().Uid()) {
      menu.Add(CircleButtonNameConst::KINGDOM_MARCH_INFO, &OnMarchInfo);
      menu.Add(CircleButtonNameConst::KINGDOM_MARCH_CALLBACK, &TileActions::OnRecall);
      return menu.Buttons();
    }
    menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_PROFILE, &TileActions::OnPlayerProfile);
    // The row has to be tested here as well: IsAlly answers false for a tile without one, so its
    // negation alone would let such a tile through to attack and scout.
    if (tile.row && tile.isInUserKingdom && !TileActions::IsAlly(tile)) {
      menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_ATTACK, &TileActions::AttackOwner);
      menu.Add(CircleButtonNameConst::KINGDOM_COMMON_SCOUT, &TileActions::OnScout);
    }
    return menu.Buttons();
  }

 private:
  // The march is looked up at the moment of the press, by kingdom, owner and march id together.
  // The row is dereferenced unchecked, which holds because the button is added only after the row
  // was tested.
  static void OnMarchInfo(const TappedTile& tile) {
    const KingdomMapDatabaseCell& row = *tile.row;
    Open<MarchDetailUIMediator>(
        {.marchCell = DBRefer::MarchDatabase().FindCell(row.kid, row.owner_id, row.march_id)});
  }
};
REGISTER_TILE_PROCESSOR(KingdomEncampProcessor, TileType::Camp);

}  // namespace
