// Which buttons a tile offers, and to whom.
#include "data/config/map_block.h"
#include "data/db/alliance_fortress.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "features/kingdom/map_story.h"
#include "game/features/map_actions/processors/tile_processor.h"

namespace {

// Stands for the player in the table of cases, because his real uid is known just at run time.
// Tile() puts the uid in its place.
constexpr int64_t Me = -1;
constexpr int64_t Ally = 102;      // Arwen
constexpr int64_t Stranger = 104;  // Morgana

// Asks the tile processors directly, without tapping the map. Tile() makes up a tile of the wanted
// type and owner, and Menu() turns the buttons offered for it into one line of text, so that a
// whole menu can be compared at once.
class TileMenuTest : public MapStory {
 protected:
  /// A tile of the player's kingdom, whatever really stands there.
  TappedTile Tile(TileType type, int64_t owner = 0) const {
    // Copies a real tile for the fields that aren't set here. The row below is a new one, so the
    // changes don't reach the client's database.
    TappedTile tile(TileAt(104, 100));
    tile.type = type;
    tile.row = std::make_shared<KingdomMapDatabaseCell>();
    tile.row->kid = 1;
    tile.row->resource_type = static_cast<int32_t>(type);
    tile.row->owner_id = owner == Me ? ModuleRefer::PlayerModule().Uid() : owner;
    return tile;
  }
  // Writes the names in the order they are offered, with a mark behind those that are off or grey,
  // such as "kingdom_slot_gather(off)". The type must have a processor, since the result is used
  // without a check for null.
  static std::string Menu(const TappedTile& tile) {
    const auto buttons = TileProcessors::CreateTileEventProcessor(tile.type)->OnClick(tile);
    if (!buttons) return "no menu";
    std::string names;
    for (const auto& button : *buttons) {
      names += (names.empty() ? "" : " ") + button->buttonType;
      if (button->status == SceneUIButtonComponentData::Status::GrayDisable) names += "(off)";
      if (button->status == SceneUIButtonComponentData::Status::GrayEnable) names += "(grey)";
    }
    return names;
  }
};

}  // namespace

// Compares whole lines, so a missing, extra or misplaced button fails as much as a wrong state.
TEST_F(TileMenuTest, EveryKindOfTileHasItsOwnButtonsInTheirOrder) {
  struct Case {
    TileType type;
    int64_t owner;
    bool isAtHome;
    std::string buttons;
  };
  using enum TileType;
  // The same owner appears at home and abroad where that matters. A stranger's city loses attack,
  // rally and scouting abroad and keeps the profile, while a free mine keeps its button but has it
  // switched off.
  const Case cases[] = {
      {City, Me, true, "kingdom_castle_city_buff kingdom_castle_profile"},
      {City, Ally, true, "kingdom_castle_reinforce kingdom_castle_profile"},
      {City, Stranger, true,
       "kingdom_castle_attack kingdom_castle_rally kingdom_common_scout kingdom_castle_profile"},
      {City, Stranger, false, "kingdom_castle_profile"},
      {Camp, Me, true, "kingdom_march_info kingdom_march_callback"},
      {Camp, Ally, true, "kingdom_castle_profile"},
      {Camp, Stranger, true, "kingdom_castle_profile kingdom_castle_attack kingdom_common_scout"},
      {Camp, Stranger, false, "kingdom_castle_profile"},
      {Mine, 0, true, "kingdom_slot_gather"},
      {Mine, 0, false, "kingdom_slot_gather(off)"},
      {Mine, Me, true, "kingdom_march_callback kingdom_march_info"},
      {Mine, Ally, true, "kingdom_castle_profile"},
      {Mine, Stranger, true, "kingdom_castle_attack kingdom_common_scout kingdom_castle_profile"},
      {GveCamp, 0, true, "kingdom_castle_attack kingdom_fallen_knight_info"},
      {Water, 0, true, "kingdom_slot_occupy kingdom_slot_targettele"},
      {Mountain, 0, false, "kingdom_slot_occupy(off) kingdom_slot_targettele(off)"},
      {Terrain, 0, false, "kingdom_slot_join_kingdom(grey)"},
      {DigMonsterAim, 0, true, "kingdom_castle_attack"},
  };
  for (const Case& each : cases) {
    TappedTile tile = Tile(each.type, each.owner);
    tile.isInUserKingdom = each.isAtHome;
    EXPECT_EQ(Menu(tile), each.buttons) << static_cast<int>(each.type) << " of " << each.owner;
  }

  TappedTile ground = Tile(None);
  EXPECT_EQ(Menu(ground), "kingdom_slot_occupy kingdom_slot_targettele kingdom_alliance_building_build");
  // Black earth is a flag on the tile and not its type here. It takes away occupying and building
  // and leaves the relocation.
  ground.isBlackEarth = true;
  EXPECT_EQ(Menu(ground), "kingdom_slot_targettele");
}

TEST_F(TileMenuTest, NoTroopsAreSentToABuildingInAnotherKingdom) {
  const auto fortress = DBRefer::AllianceFortressDatabase()
                            .GetAllianceFortressByAllianceId(ModuleRefer::PlayerModule().AllianceID())
                            .front();
  player.Put("alliance_fortress", Json::Object({{"alliance_id", fortress->alliance_id},
                                                {"i_alliance_building", fortress->i_alliance_building},
                                                {"state", 3}}));
  TappedTile tile = Tile(TileType::AllianceFortress);
  // These two ids tie the made-up tile to the fortress whose row was just changed. Its state then
  // decides the buttons.
  tile.row->alliance_id = fortress->alliance_id;
  tile.row->resource_id = fortress->i_alliance_building;
  const std::string atHome =
      "kingdom_alliance_building_info kingdom_alliance_building_view "
      "kingdom_alliance_building_repair";
  EXPECT_EQ(Menu(tile), atHome);
  tile.isInUserKingdom = false;
  // The added mark falls on the last name, so repairing alone is switched off abroad; info and
  // view stay as they were.
  EXPECT_EQ(Menu(tile), atHome + "(off)");
}

TEST_F(TileMenuTest, ATileOfAnUnknownKindAsksForANewerVersion) {
  // These two kinds have no processor at all, so they are compared with null and not passed to
  // Menu().
  EXPECT_EQ(TileProcessors::CreateTileEventProcessor(TileType::BlackEarth), nullptr);
  EXPECT_EQ(TileProcessors::CreateTileEventProcessor(TileType::DigMonster), nullptr);
  // A number without a kind does get a processor. It offers no buttons and opens the message about
  // an update instead.
  EXPECT_EQ(Menu(Tile(static_cast<TileType>(8))), "no menu");
  player.Sees("MessageBoxOneMediator", "update_option_feature_description");
}
