// Mines, monsters, rebel camps and trading hubs.
#include "data/config/map_block.h"
#include "data/db/kingdom_map.h"
#include "data/db/trade.h"
#include "framework/core/sound_manager.h"
#include "game/base/activity_constant.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/activity/rebels/parameters.h"
#include "game/features/activity/rebels/rebel_module.h"
#include "game/features/map_actions/parameters.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

namespace {

void PlaySound(const char* name) {
  SoundManager::Instance().PlayUI(name);
}

// Null for a tile without a row, so callers check before they read the mine.
const BlockResourceTileConfigCell* MineOf(const TappedTile& tile) {
  return tile.row ? ConfigRefer::BlockResourceTileConfig().Find(tile.row->resource_id) : nullptr;
}

// One instance, made at registration, serves every tap. The handlers are therefore static and take
// the tile as an argument instead of keeping it in a field, where the next tap would overwrite it.
class KingdomResourceProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    TileMenu menu(tile);
    const int64_t owner = tile.row ? tile.row->owner_id : 0;
    // Owner 0 means a free mine, and also a tile without a row. In the second case the gather
    // button still appears, but OnOccupyResource finds neither a mine nor a row and does nothing.
    if (owner == 0) {
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_SLOT_GATHER, &OnOccupyResource);
    } else if (owner == ModuleRefer::PlayerModule().Uid()) {
      menu.Add(CircleButtonNameConst::KINGDOM_MARCH_CALLBACK, &TileActions::OnRecall);
      menu.Add(CircleButtonNameConst::KINGDOM_MARCH_INFO, &OnViewGatherDetail);
    } else {
      // An ally's mine offers the profile alone; attack and scout are left out rather than greyed.
      if (!TileActions::IsAlly(tile)) {
        menu.AddAtHome(CircleButtonNameConst::KINGDOM_CASTLE_ATTACK, &TileActions::AttackOwner);
        menu.AddAtHome(CircleButtonNameConst::KINGDOM_COMMON_SCOUT, &TileActions::OnScout);
      }
      menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_PROFILE, &TileActions::OnPlayerProfile);
    }
    PlaySoundOf(tile);
    return menu.Buttons();
  }

 private:
  static void OnOccupyResource(const TappedTile& tile) {
    const auto* mine = MineOf(tile);
    // A mine with Monster above 0 opens the monster window and no march panel. The row is read
    // when the button is pressed, so what counts is its resource_id at that moment, not at the
    // tap.
    if (mine && mine->Monster > 0) {
      Open<GatherMonsterMediator>({.tile = tile.row});
    } else if (tile.row) {
      TileActions::OpenMarchPanel(tile, MarchDatabaseCell::EnumType::gather, tile.row->resource_id);
    }
  }
  static void OnViewGatherDetail(const TappedTile& tile) { Open<GatherDetailMediator>({.tile = tile.row}); }

  static void PlaySoundOf(const TappedTile& tile) {
    constexpr std::pair<std::string_view, const char*> Sounds[] = {
        {"derelict_vault", PrefabPathConstant::SFX_KINGDOM_CLICK_VAULT},
        {"derelict_ammo_plant", PrefabPathConstant::SFX_KINGDOM_CLICK_RESOURCE_AMMO},
        {"derelict_energy_plant", PrefabPathConstant::SFX_KINGDOM_CLICK_RESOURCE_ENERGY},
        {"derelict_material_plant", PrefabPathConstant::SFX_KINGDOM_CLICK_RESOURCE_MATERIAL},
    };
    const auto* mine = MineOf(tile);
    const auto* kind = mine ? mine->BlockTileType2Cell() : nullptr;
    for (const auto& [id, sound] : Sounds) {
      // At most one of the ids can match, as they all differ; a mine of another kind, or one
      // without a config row, stays silent.
      if (kind && kind->Id == id) PlaySound(sound);
    }
  }
};
REGISTER_TILE_PROCESSOR(KingdomResourceProcessor, TileType::Mine);

class KingdomMonsterProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    // The window opens straight away, and returning none keeps a circle menu from opening as well.
    // A tile without a row offers nothing.
    if (tile.row) Open<KingdomMonsterDetailUIMediator>({.tile = tile.row});
    return std::nullopt;
  }
};
REGISTER_TILE_PROCESSOR(KingdomMonsterProcessor, TileType::Monster);

class KingdomGveCampProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    PlaySound(PrefabPathConstant::SFX_GVE_CAMP_CLICK);
    TileMenu menu(tile);
    menu.AddAtHome(CircleButtonNameConst::KINGDOM_CASTLE_ATTACK, &OnGveCampAttack);
    // Both are asked only while the menu is built: a player without an alliance, or one who taps
    // while the rebels haven't started, sees the attack button alone.
    if (ModuleRefer::RebelModule().IsRebelStart() && ModuleRefer::PlayerModule().IsInAllince()) {
      menu.AddAtHome(CircleButtonNameConst::KINGDOM_FALLEN_KNIGHT_INFO, &OnRebelInfoClick);
    }
    return menu.Buttons();
  }

 private:
  static void OnGveCampAttack(const TappedTile& tile) {
    // The menu doesn't depend on a row, so the check has to be here; without one the press does
    // nothing.
    if (tile.row) {
      Open<GveCampDetailUIMediator>({.kingdomMapDataCell = tile.row, .targetSlotPosition = tile.center});
    }
  }
  static void OnRebelInfoClick(const TappedTile&) {
    Open<RebelUIMediator>(
        {.activityData = ModuleRefer::ActivityModule().GetActivity(ActivityConstant::ACTIVITY_REBEL_EVENT)});
  }
};
REGISTER_TILE_PROCESSOR(KingdomGveCampProcessor, TileType::GveCamp);

/// A hub is closed until the monsters that guard it are beaten.
class KingdomTradeHubProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    PlaySound(PrefabPathConstant::SFX_KINGDOM_TRADE_HUB);
    if (!tile.row) return std::nullopt;
    const auto hub = DBRefer::TradeDatabase().FindCell(tile.row->kid, tile.row->resource_id);
    // A hub without a row in the trade table counts as closed, just like one whose unlock is
    // anything but 1, so both lead to the monsters' window instead of the menu.
    if (!hub || hub->unlock != 1) {
      Open<KingdomTradePostMonsterUIMediator>({.tile = tile.row});
      return std::nullopt;
    }
    TileMenu menu(tile);
    menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_PROFILE, &OnTradeInfo);
    return menu.Buttons();
  }

 private:
  static void OnTradeInfo(const TappedTile&) {
    ShowMessage("id_uppercase_trading_hub", "trade_central_hub_description");
  }
};
REGISTER_TILE_PROCESSOR(KingdomTradeHubProcessor, TileType::TradeHub);

}  // namespace
