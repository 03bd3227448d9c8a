/*
 * Turns a tap on a map tile into the buttons shown for it, or into no menu at all. OnClick builds
 * a Menu around the tile, makes sure a row exists where one is needed, and passes the menu to the
 * function for the tile's type. That function adds buttons in the order they are to appear, and
 * OnClick hands the finished list to the caller. The work of a button happens later, when it is
 * pressed, using values copied while the menu was built. Some types skip the menu and open a
 * window straight away or do nothing.
 */
#include "game/features/map_actions/processors/tile_event_processors.h"

#include "data/config/city_buff.h"
#include "data/config/game_configs.h"
#include "data/config/map_block.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/user_info.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/kingdom/kingdom_windows.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"
#include "game/ui/message_boxes.h"
#include "game/ui/messages.h"
#include "util/localization/i18n.h"

namespace {

using TileEventProcessors::Buttons;
using Row = std::shared_ptr<KingdomMapDatabaseCell>;
using MarchType = MarchDatabaseCell::EnumType;

void PlaySound(const char* name) {
  SoundManager::Instance().PlayUI(name);
}

/// A menu in the making. Buttons keep what they need of the tile: it may be another place's when they are pressed.
class Menu {
 public:
  // The row may be null here. OnClick sorts that out before any function that reads it runs.
  explicit Menu(MapTile& tile) : tile(tile), row(tile.Row()), location(tile.Location()) {}

  // Wraps a click without arguments into the callback the button data expects, dropping the
  // std::any. The returned reference is to the button itself, not to the vector's slot, so callers
  // can chain SetEnable and adding more buttons doesn't invalidate it.
  template <class Click>
  SceneUIButtonComponentData& Add(const char* button, Click click) {
    buttons.push_back(std::make_shared<SceneUIButtonComponentData>(
        ConfigRefer::CircleMenuButtonConfig().Find(button), [click](const std::any&) { click(); }));
    return *buttons.back();
  }
  /// Disabled outside the player's kingdom.
  template <class Click>
  void AddAtHome(const char* button, Click click) {
    Add(button, click).SetEnable(tile.InUserKingdom());
  }

  // What many kinds of tiles offer.
  void AddMarch(const char* button, MarchType type, int64_t target, bool greyOutside = false) {
    // Type, target, place and kind of tile are all fixed while the menu is built, so the march
    // goes to the tile that was tapped even if the tile object has moved on.
    auto click = [type, target, place = location, kind = tile.Type()] {
      ModuleRefer::MarchModule().OpenMarchPanel(
          MarchUtils::GenerateStartMarchParameter(place, type, kind, target));
    };
    // With greyOutside false the button is enabled everywhere. With true it follows the kingdom:
    // enabled at home, disabled abroad.
    Add(button, click).SetEnable(!greyOutside || tile.InUserKingdom());
  }
  void AddScout(bool greyOutside = false) {
    Add("kingdom_common_scout", [row = row] {
      KingdomWindows::Open(UINameConstant::ScoutConfirmUIMediator, row);
    }).SetEnable(!greyOutside || tile.InUserKingdom());
  }
  // Reads the owner while the menu is being built, so the row must not be null at this point, not
  // only when the button is pressed.
  void AddProfile() {
    Add("kingdom_castle_profile",
        [uid = row->owner_id] { ModuleRefer::PlayerModule().ViewPlayerInfo(uid, {}); });
  }
  // Holds the shared row and reads kingdom and march id from it at the press, so the march
  // recalled is the one the row names then.
  void AddRecall() {
    Add("kingdom_march_callback",
        [row = row] { ModuleRefer::MarchModule().RecallMarch(row->kid, row->march_id); });
  }
  void AddWindow(const char* button, const char* window) {
    Add(button, [row = row, window] { KingdomWindows::Open(window, row); });
  }

  // Use this only while the menu is being built. A click should capture values, as the ones here
  // do, because nothing in Menu keeps the tile alive.
  MapTile& tile;
  Row row;
  Coordinate location;
  Buttons buttons;
};

// The row must not be null. An alliance id of 0 never matches, so two players without an alliance
// are not allies.
bool IsAlly(const Row& row) {
  const int64_t alliance = row->AllianceID();
  return alliance > 0 && alliance == ModuleRefer::PlayerModule().AllianceID();
}

// Ground may have no row, so this works from the tile and the location alone.
void TapGround(Menu& menu) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  PlaySound(menu.tile.Type() == TileType::Terrain ? "sfx_kingdom_map_click_forest"
                                                  : "sfx_kingdom_map_click_space");
  if (!menu.tile.InUserKingdom()) {
    // Abroad this is the only button; the kingdom id is copied out because the tile can't be
    // relied on later.
    menu.Add("kingdom_slot_join_kingdom", [kid = menu.tile.KID()] { KingdomWindows::JoinKingdom(kid); });
    return;
  }
  const bool isBlackEarth = menu.tile.IsBlackEarth();
  if (!isBlackEarth) menu.AddMarch("kingdom_slot_occupy", MarchType::encamp, 0);
  // Whether the ground is black earth is settled now, but the required level and the player's
  // level are read at the press. If the least level were 10, a level 9 player would get the toast
  // and a level 10 player the confirmation. When no user info is loaded the level test is skipped.
  menu.Add("kingdom_slot_targettele", [isBlackEarth, place = menu.location] {
    const int32_t least = ConfigRefer::GameConfigsConfig().GetIntValue("black_land_migrate_min_level", 0);
    const auto& user = ModuleRefer::PlayerModule().UserInfo();
    if (isBlackEarth && user && user->level < least) {
      Toast(Utils::I18N("toast_zone_relocate_stronghold_too_low", 0, least));
    } else {
      KingdomWindows::ConfirmTeleport(place);
    }
  });
  if (!isBlackEarth && player.IsR4orAbove())
    menu.Add("kingdom_alliance_building_build",
             [] { UIManager::Instance().Open(UINameConstant::AllianceBuildingUIMediator); });
}

/// Water and mountains: the buttons only say why not.
void TapObstacle(Menu& menu) {
  // Two types share this function, so whatever isn't water gets the rock sound.
  PlaySound(menu.tile.Type() == TileType::Water ? "sfx_kingdom_map_click_water"
                                                : "sfx_kingdom_map_click_rock");
  menu.AddAtHome("kingdom_slot_occupy", [] { Toast(Utils::I18N("toast_terrain_issue_occupy")); });
  menu.AddAtHome("kingdom_slot_targettele", [] { Toast(Utils::I18N("toast_terrain_issue_relocate")); });
}

void TapCity(Menu& menu) {
  PlaySound("sfx_kingdom_map_click_city");
  const Row& row = menu.row;
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Abroad, a city offers just the profile, which is added after this block in every case.
  if (menu.tile.InUserKingdom()) {
    // The player's own city has to be recognised before the alliance test, which could count it as
    // an ally's. A row without user info takes this branch too.
    if (!row->userInfo() || row->owner_id == player.Uid()) {
      menu.Add("kingdom_castle_city_buff",
               [] { UIManager::Instance().Open(UINameConstant::CityBuffUIMediator); });
    } else if (!IsAlly(row)) {
      menu.AddMarch("kingdom_castle_attack", MarchType::attack, row->owner_id);
      menu.AddWindow("kingdom_castle_rally", UINameConstant::RallyPrepareMediator);
      menu.AddScout();
    } else if (ModuleRefer::MarchModule().IsPlayerReinforcedBySelf(row->owner_id)) {
      // Although row is a reference here, capturing it by name copies the shared pointer, so the
      // cell stays alive after the menu is gone.
      menu.Add("kingdom_castle_reinforce_info", [row] {
        Open<MarchReinforceDetailMediator>({.mapDataCell = row, .titleKey = "id_reinforcement_details"});
      });
    } else {
      menu.Add("kingdom_castle_reinforce", [row] {
        ModuleRefer::MarchModule().StartReinforce(row->Location(), TileType::City, row->owner_id);
      });
    }
  }
  menu.AddProfile();
}

void TapCamp(Menu& menu) {
  // The player's own camp returns early with its two buttons, so the code below deals only with
  // other people's camps.
  if (menu.row->owner_id == ModuleRefer::PlayerModule().Uid()) {
    menu.Add("kingdom_march_info", [row = menu.row] {
      Open<MarchDetailUIMediator>({.marchCell = DBRefer::MarchDatabase().GetMarch(row->march_id)});
    });
    menu.AddRecall();
    return;
  }
  menu.AddProfile();
  // Camps abroad and camps of allies stop at the profile; the two hostile buttons are for the
  // rest.
  if (!menu.tile.InUserKingdom() || IsAlly(menu.row)) return;
  menu.AddMarch("kingdom_castle_attack", MarchType::attack, menu.row->owner_id);
  menu.AddScout();
}

// Goes from the row's resource id to the mine's config and on to its block type, whose id is
// looked up in the table. A type that isn't listed, or a missing config, plays nothing. A new kind
// of mine needs its own entry here to be heard.
void PlayMineSound(const Row& row) {
  constexpr std::pair<const char*, const char*> kSounds[] = {
      {"derelict_vault", "sfx_kingdom_click_vault"},
      {"derelict_ammo_plant", "sfx_kingdom_click_resource_ammo"},
      {"derelict_energy_plant", "sfx_kingdom_click_resource_energy"},
      {"derelict_material_plant", "sfx_kingdom_click_resource_material"},
  };
  const auto* mine = ConfigRefer::BlockResourceTileConfig().Find(row->resource_id);
  const auto* kind = mine ? mine->BlockTileType2Cell() : nullptr;
  for (const auto& [id, sound] : kSounds)
    if (kind && kind->Id == id) PlaySound(sound);
}

// An owner id of 0 means the mine is free, and that case splits on whether a monster is configured
// for it. The other branches are the player's own mine and somebody else's.
void TapMine(Menu& menu) {
  const Row& row = menu.row;
  const auto* mine = ConfigRefer::BlockResourceTileConfig().Find(row->resource_id);
  // The config must be found for the monster case. Without it a free mine falls to the next branch
  // and offers plain gathering.
  if (row->owner_id == 0 && mine && mine->Monster > 0) {
    menu.AddAtHome("kingdom_slot_gather",
                   [row] { KingdomWindows::Open(UINameConstant::GatherMonsterMediator, row); });
  } else if (row->owner_id == 0) {
    // The march targets the mine by its resource id, whereas the attack further down targets the
    // owner.
    menu.AddMarch("kingdom_slot_gather", MarchType::gather, row->resource_id, true);
  } else if (row->owner_id == ModuleRefer::PlayerModule().Uid()) {
    menu.AddRecall();
    menu.AddWindow("kingdom_march_info", UINameConstant::GatherDetailMediator);
  } else {
    // An ally's mine shows only the profile.
    if (!IsAlly(row)) {
      menu.AddMarch("kingdom_castle_attack", MarchType::attack, row->owner_id, true);
      menu.AddScout(true);
    }
    menu.AddProfile();
  }
  PlayMineSound(row);
}

// The march is sent to TileType::Terrain rather than the tile's own type, so AddMarch, which
// copies that type, can't be used.
void TapDigSpot(Menu& menu) {
  menu.Add("kingdom_castle_attack", [place = menu.location] {
    ModuleRefer::MarchModule().OpenMarchPanel(
        MarchUtils::GenerateStartMarchParameter(place, MarchType::dig, TileType::Terrain, 0));
  });
}

// Shown for tile types this build has no case for. The update page opens only if the player
// confirms.
void AskForUpdate() {
  auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
  box->Title = Utils::I18N("id_uppercase_new_update");
  box->Content = Utils::I18N("update_option_feature_description");
  box->ButtonText = Utils::I18N("id_uppercase_update");
  box->ConfirmCallback = [] { KingdomWindows::OpenUpdatePage(); };
  UIManager::Instance().Open(UINameConstant::MessageBoxOneMediator, box);
}

}  // namespace

// An empty optional means there is no menu to show, either because the row is missing or because
// the tap was dealt with otherwise.
std::optional<Buttons> TileEventProcessors::OnClick(KingdomMediator&, MapTile& tile) {
  Menu menu(tile);
  const TileType type = tile.Type();
  // Ground, water and mountains can do without a row. The other types give up here when it is
  // null, because several of their cases dereference it unchecked. A new type that works without a
  // row must be added to this test.
  if (!menu.row && type != TileType::None && type != TileType::Terrain && type != TileType::Water &&
      type != TileType::Mountain)
    return std::nullopt;  // the server's row is gone
  switch (type) {
    case TileType::None:
    case TileType::Terrain:
      TapGround(menu);
      break;
    case TileType::Water:
    case TileType::Mountain:
      TapObstacle(menu);
      break;
    case TileType::City:
      TapCity(menu);
      break;
    case TileType::Camp:
      TapCamp(menu);
      break;
    case TileType::Mine:
      TapMine(menu);
      break;
    case TileType::DigMonsterAim:
      TapDigSpot(menu);
      break;
    case TileType::Monster:
      // A monster has its own window, so it opens at once and no buttons are returned.
      KingdomWindows::Open(UINameConstant::KingdomMonsterDetailUIMediator, menu.row);
      return std::nullopt;
    case TileType::GveCamp:
      PlaySound("sfx_gve_camp_click");
      // Pressing attack opens the camp's window first instead of the march panel.
      menu.AddAtHome("kingdom_castle_attack", [row = menu.row] {
        KingdomWindows::Open(UINameConstant::GveCampDetailUIMediator, row);
      });
      break;
    // These types are known but offer nothing. Listing them keeps them out of the default case,
    // which would ask the player to update.
    case TileType::BlackEarth:
    case TileType::DigMonster:
      return std::nullopt;
    case TileType::TradeHub:
    case TileType::Wonder:
    case TileType::WonderTower:
    case TileType::MiniWonder:
    case TileType::AllianceFortress:
    case TileType::AllianceTower:
    case TileType::AlliancePortal:
    case TileType::AllianceHospital:
    case TileType::SuperMine:
      // Attack and scout are what these have in common.
      if (!IsAlly(menu.row)) {
        // The target is the building's resource id, not its owner. Both this button and the scout
        // button are shown abroad too, but disabled.
        menu.AddMarch("kingdom_alliance_building_attack", MarchType::attack, menu.row->resource_id, true);
        menu.AddScout(true);
      } else {
        // For the player's own alliance the same building is marched to as a reinforcement, and
        // scouting is left out.
        menu.AddMarch("kingdom_alliance_building_defend", MarchType::reinforce, menu.row->resource_id, true);
      }
      break;
    default:
      AskForUpdate();
      return std::nullopt;
  }
  // A member of a local is not moved implicitly on return, so without std::move the whole list
  // would be copied into the optional.
  return std::move(menu.buttons);
}
