// Open ground, water, mountains, and the spots where treasure maps say to dig.
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/map_actions/placement/placers.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

namespace {

using MarchType = MarchDatabaseCell::EnumType;

// Open ground has nothing standing on it to march against, so the target id is 0. The march is
// told apart by its place and the encamp type alone.
void OnOccupyTerrain(const TappedTile& tile) {
  TileActions::OpenMarchPanel(tile, MarchType::encamp, 0);
}

// The level is tested first, and the troops are looked at only when it passes. AreTroopsAtHome
// shows its own toast when it fails, so a refused player sees one message, not two.
void OnTeleport(const TappedTile& tile) {
  if (tile.isBlackEarth && !MayLiveOnBlackEarth()) {
    Toast("toast_zone_relocate_stronghold_too_low", 0, LowestLevelOnBlackEarth());
  } else if (TileActions::AreTroopsAtHome()) {
    TileActions::OnAdvancedTeleport(tile);
  }
}

class KingdomTerrainProcessor : public IKingdomTileEventProcessor {
 public:
  // The tile's kingdom decides first: abroad the menu ends with the join button, and the rest is
  // added only at home. On black earth at home just the teleport button remains, since occupying
  // and building are both left out there.
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    SoundManager::Instance().PlayUI(tile.type == TileType::Terrain
                                        ? PrefabPathConstant::SFX_KINGDOM_MAP_CLICK_FOREST
                                        : PrefabPathConstant::SFX_KINGDOM_MAP_CLICK_SPACE);
    const PlayerModule& player = ModuleRefer::PlayerModule();
    TileMenu menu(tile);
    if (!tile.isInUserKingdom) {
      // The check runs with false here, where it only picks the button's look. OnJoinKingdom
      // repeats it with true when the button is pressed, so the status chosen here does not
      // replace that second check.
      menu.Add(CircleButtonNameConst::KINGDOM_SLOT_JOIN_KINGDOM, &TileActions::OnJoinKingdom,
               player.CheckTransferKingdom(false) ? TileMenu::Status::Normal : TileMenu::Status::GrayEnable);
      return menu.Buttons();
    }
    if (!tile.isBlackEarth) menu.Add(CircleButtonNameConst::KINGDOM_SLOT_OCCUPY, &OnOccupyTerrain);
    menu.Add(CircleButtonNameConst::KINGDOM_SLOT_TARGETTELE, &OnTeleport);
    if (!tile.isBlackEarth && player.IsR4orAbove()) {
      menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_BUILD, &TileActions::OnPlaceBuilding);
    }
    return menu.Buttons();
  }
};
REGISTER_TILE_PROCESSOR(KingdomTerrainProcessor, TileType::None, TileType::Terrain);

/// The buttons only say why nobody can stay there.
class ObstacleProcessor : public IKingdomTileEventProcessor {
 public:
  // Subclasses differ only in the sound they hand over; the buttons and their toasts are shared.
  explicit ObstacleProcessor(const char* sound) : _sound(sound) {}

  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    SoundManager::Instance().PlayUI(_sound);
    TileMenu menu(tile);
    menu.AddAtHome(CircleButtonNameConst::KINGDOM_SLOT_OCCUPY,
                   [](const TappedTile&) { Toast("toast_terrain_issue_occupy"); });
    menu.AddAtHome(CircleButtonNameConst::KINGDOM_SLOT_TARGETTELE,
                   [](const TappedTile&) { Toast("toast_terrain_issue_relocate"); });
    return menu.Buttons();
  }

 private:
  // Only the pointer is kept, so the string must outlive the processor.
  const char* _sound;
};

class KingdomWaterProcessor : public ObstacleProcessor {
 public:
  KingdomWaterProcessor() : ObstacleProcessor(PrefabPathConstant::SFX_KINGDOM_MAP_CLICK_WATER) {}
};
REGISTER_TILE_PROCESSOR(KingdomWaterProcessor, TileType::Water);

class KingdomMountainProcessor : public ObstacleProcessor {
 public:
  KingdomMountainProcessor() : ObstacleProcessor(PrefabPathConstant::SFX_KINGDOM_MAP_CLICK_ROCK) {}
};
REGISTER_TILE_PROCESSOR(KingdomMountainProcessor, TileType::Mountain);

class KingdomBunkerProcessor : public IKingdomTileEventProcessor {
 public:
  // No sound is played and neither kingdom nor row is checked, so the one button is added for any
  // tile of this type.
  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    TileMenu menu(tile);
    menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_ATTACK, &OnDigMonster);
    return menu.Buttons();
  }

 private:
  // Builds the march itself instead of calling TileActions::OpenMarchPanel, because that would
  // pass on the tile's own type, DigMonsterAim. The dig march is sent to TileType::Terrain with
  // target id 0.
  static void OnDigMonster(const TappedTile& tile) {
    ModuleRefer::MarchModule().OpenMarchPanel(
        MarchUtils::GenerateStartMarchParameter(tile.location, MarchType::dig, TileType::Terrain, 0));
  }
};
REGISTER_TILE_PROCESSOR(KingdomBunkerProcessor, TileType::DigMonsterAim);

}  // namespace
