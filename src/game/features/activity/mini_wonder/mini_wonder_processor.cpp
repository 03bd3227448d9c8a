// What a tap on a mini wonder of the map offers.
#include "data/db/kingdom_map.h"
#include "data/db/wonder.h"
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/activity/mini_wonder/mini_wonder_module.h"
#include "game/features/activity/mini_wonder/parameters.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"

// Chooses the buttons shown for a tapped mini wonder and carries out what they do. OnClick finds
// the wonder's row through the tile, GetMiniWonderStatus weighs it against the player's kingdom,
// alliance and troops, and the resulting status picks the buttons. Each handler is given the tile
// again and looks up the rest itself, so the processor keeps no state of its own.
class KingdomMiniWonderProcessor : public IKingdomTileEventProcessor {
 public:
  enum class MiniWonderStatus {
    None = 0,
    NotOccupy = 1,
    EnemyOccupy = 2,
    AllianceOccupy = 3,
    SelfOccupy = 4,
    FinishOccupy = 5,
    OtherKingdom = 6,
    EventNotOpen = 7,
  };

  static MiniWonderStatus GetMiniWonderStatus(const MiniWonderDatabaseCell* wonder) {
    const PlayerModule& player = ModuleRefer::PlayerModule();
    // This comes first because the lines below read the row. A player without an alliance also
    // ends here and is offered no fighting.
    if (wonder == nullptr || !player.IsInAllince()) return MiniWonderStatus::None;
    // The kingdom is compared before the state, so a wonder of another kingdom offers no attack
    // even while it is being fought over.
    if (wonder->kid != player.Kid()) return MiniWonderStatus::OtherKingdom;
    switch (wonder->state) {
      case MiniWonderDatabaseCell::EnumState::unOpen:
        return MiniWonderStatus::EventNotOpen;
      case MiniWonderDatabaseCell::EnumState::protecte:
        return MiniWonderStatus::FinishOccupy;
      case MiniWonderDatabaseCell::EnumState::fighting:
        break;
      default:
        return MiniWonderStatus::None;
    }
    // The order matters. A player with troops inside can also belong to the owning alliance, so
    // the own troops are asked about first, or the recall button would be lost. Player 7 with
    // troops in a wonder owned by ally 9 gets SelfOccupy, and without troops there AllianceOccupy.
    return wonder->owner_uid == 0 ? MiniWonderStatus::NotOccupy
           : wonder->owner_uid == player.Uid() || wonder->ContainsTroop(player.Uid())
               ? MiniWonderStatus::SelfOccupy
           : wonder->owner_alliance_id == player.AllianceID() ? MiniWonderStatus::AllianceOccupy
                                                              : MiniWonderStatus::EnemyOccupy;
  }

  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_KINGDOM_CLICK_MINI_WONDER);
    TileMenu menu(tile);
    // The temporary pointer lives until the status is computed, which is enough because the status
    // is a plain value. A missing row becomes None.
    switch (GetMiniWonderStatus(WonderOf(tile).get())) {
      case MiniWonderStatus::NotOccupy:
        menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_RALLY, &TileActions::PrepareRally);
        menu.Add(CircleButtonNameConst::KINGDOM_SLOT_OCCUPY, &OnAttack);
        break;
      case MiniWonderStatus::EnemyOccupy:
        menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_RALLY, &TileActions::PrepareRally);
        menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_ATTACK, &OnAttack);
        menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_SCOUT, &TileActions::OnScout);
        break;
      case MiniWonderStatus::SelfOccupy:
        menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_CALLBACK, &OnRecall);
        // Whoever has troops inside may also reinforce and see the details, after the recall
        // button.
        [[fallthrough]];
      case MiniWonderStatus::AllianceOccupy:
        menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_REINFORCE, &OnReinforce);
        menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_INFO, &OnDetail);
        break;
      // None, FinishOccupy, OtherKingdom and EventNotOpen add nothing, which leaves them the view
      // button alone.
      default:
        break;
    }
    menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_VIEW, &OnFeature);
    return menu.Buttons();
  }

 private:
  static std::shared_ptr<MiniWonderDatabaseCell> WonderOf(const TappedTile& tile) {
    return tile.row ? DBRefer::MiniWonderDatabase().FindCell(tile.row->kid,
                                                             static_cast<int32_t>(tile.row->resource_id))
                    : nullptr;
  }
  static void OnAttack(const TappedTile& tile) {
    // The row is read without a test: this button is added only for a status that required a
    // wonder, and WonderOf finds one only through a row.
    TileActions::OpenMarchPanel(tile, MarchDatabaseCell::EnumType::attack, tile.row->resource_id);
  }
  static void OnReinforce(const TappedTile& tile) { ModuleRefer::MiniWonderModule().Reinforce(*tile.row); }
  static void OnRecall(const TappedTile& tile) {
    // The wonder is looked up anew at the press, and if its row has gone by then nothing is
    // recalled.
    if (const auto wonder = WonderOf(tile)) {
      ModuleRefer::MarchModule().RecallMarch(wonder->kid,
                                             wonder->GetMarchId(ModuleRefer::PlayerModule().Uid()));
    }
  }
  static void OnDetail(const TappedTile& tile) {
    Open<MiniWonderDetailUIMediator>({.mapTile = tile.row, .center = tile.center});
  }
  static void OnFeature(const TappedTile& tile) {
    // The view button is added for every status, even when the tile has no row, so the row is
    // tested here.
    if (tile.row) {
      Open<MiniWonderFeatureUIMediator>(
          {.i_resource = static_cast<int32_t>(tile.row->resource_id), .kid = tile.row->kid});
    }
  }
};
REGISTER_TILE_PROCESSOR(KingdomMiniWonderProcessor, TileType::MiniWonder);
