// Mazes: the server makes them, and the client builds rooms, doors and ways from them.
#include <filesystem>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/math/random.h"
#include "engine/platform/window.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "engine/system/files.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/exploration/path_finder.h"
#include "game/features/dungeon/fog/field_of_view.h"
#include "game/features/dungeon/fog/fog_of_war.h"
#include "game/features/dungeon/fog/fog_of_war_view.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/player/player_module.h"
#include "server/features/dungeon/maze.h"
#include "server/rules/tables.h"
#include "support/rules_test.h"

namespace {

/// A floor as the client gets it, without monsters: those need the tables of a running game.
std::shared_ptr<DungeonData> DataOf(const server::MazeWithContents& floor) {
  // Both halves go through the server's ToJson and the client's Decode, so a field on which the
  // two sides disagree shows up here as a wrong maze.
  const auto data = std::make_shared<DungeonData>();
  data->maze.Decode(server::ToJson(floor.maze));
  data->maze_ext.Decode(server::ToJson(floor.contents));
  // Emptied in the client's copy alone: questions about monsters and bosses have to go to the
  // server's floor, which still has them.
  data->maze_ext.monster_list.clear();
  data->maze_ext.boss_list.clear();
  return data;
}

// Rooms are counted row by row from the bottom left, x + 4 * y. So the main path runs 0, 1, 2
// along the bottom and up to 6 at (2, 1). Treasure room 5 at (1, 1) hangs above room 1, and hidden
// room 4 at (0, 1) above room 0. The gear in room 2 belongs to treasure room 5. Several tests
// below rely on these positions.
std::shared_ptr<DungeonData> SmallMaze() {
  const auto data = std::make_shared<DungeonData>();
  data->maze.width = data->maze.height = 4;
  data->maze.main_path = {0, 1, 2, 6};
  data->maze.treasure_path = {{1, 5}};
  data->maze.hidden_path = {4};
  data->maze_ext.gear_list[2] = 5;
  data->maze_ext.treasure_list[5][1] = 1;
  return data;
}

// Having a way is not enough, because the way to a locked room still exists and ends in the room
// before it. Hence the room of the last waypoint is compared with the one asked for.
bool CanReach(DungeonGrid& grid, int32_t room) {
  const auto way =
      BeastDungeonPathUtils::GetWaypoints(grid, grid.GetStartPosition(), grid.GetRoomPosition(room));
  return way && grid.GetCell(way->back()).RoomIndex() == room;
}

// Draws the maze as text, with the highest row first so that up is up. Two grids can then be
// compared as strings, and a failed comparison shows where they differ.
std::string PictureOf(const DungeonGrid& grid) {
  std::string picture;
  for (int32_t y = grid.CellHeight() - 1; y >= 0; --y) {
    for (int32_t x = 0; x < grid.CellWidth(); ++x) {
      const DungeonCell& cell = grid.GetCell(x, y);
      // The cell type's number is the index into these twelve characters, so their order has to
      // follow the enum, and a new type needs a character at the end.
      picture += " #DTLR.,oCGB"[static_cast<int>(cell.CellType())];
      // The seed's last digit and the sum of width and reference make the picture depend on a
      // cell's look and on how wall pieces are joined, not just on its type.
      picture += std::to_string(cell.RandomSeed % 10) + std::to_string(cell.CellWidth + cell.ReferenceID);
    }
    picture += '\n';
  }
  return picture;
}

class ServerMazes : public testing::Test {
 protected:
  // Runs once for the whole suite, before the first test asks for rows. The path is relative, so
  // the tests have to be started where "content" can be found.
  static void SetUpTestSuite() { server::LoadTables("content"); }
};

// Builds each floor of the table with twenty seeds and walks it twice: first with the gears
// untouched, then with all of them pulled.
TEST_F(ServerMazes, EveryRoomCanBeReachedInItsOwnWay) {
  const server::ChestDrops drops{{1}, {1}, {1}};
  for (const auto& floor : server::Rows<server::table::DungeonMain>()) {
    for (uint64_t seed = 1; seed <= 20; ++seed) {
      // Names the floor and the seed in each failure, which is what it takes to make the same maze
      // again.
      SCOPED_TRACE(floor.Id + " " + std::to_string(seed));
      const auto made = server::MakeMaze(floor, drops, seed);
      const auto data = DataOf(made);
      ASSERT_TRUE(made.maze.width == made.maze.height && (made.maze.width == 4 || made.maze.width == 8));
      ASSERT_EQ(std::ssize(made.maze.main_path), floor.MainRoad);
      ASSERT_EQ(std::ssize(made.maze.treasure_path), floor.TreasureRoom);
      // A floor without a BossId has no boss and any other has exactly one.
      ASSERT_EQ(made.contents.boss_list.size(), floor.BossId.empty() ? 0u : 1u);
      // The squad starts in the first room of the main path, so no monster may wait there.
      ASSERT_FALSE(made.contents.monster_list.contains(made.maze.main_path.front()));

      // Built while gear_state has none of this floor's gears added by the test, so the treasure
      // rooms are still shut.
      DungeonGrid locked(data);
      for (const auto& [index, room] : locked.AllRooms()) {
        const bool isClosed =
            DungeonUtils::IsTreasureRoom(index, *data) || DungeonUtils::IsHiddenRoom(index, *data);
        // Checks both directions: an open room that can't be reached fails, and so does a treasure
        // or hidden room that can be reached too early.
        ASSERT_EQ(CanReach(locked, index), !isClosed) << index;
      }
      for (const auto& [room, target] : data->maze_ext.gear_list) {
        // A gear behind a locked door could never be pulled, so its room must be within reach in
        // the locked maze.
        ASSERT_TRUE(CanReach(locked, room));
        data->maze_ext.gear_state.push_back(room);
      }
      // A second grid from the same data, now that the gears are entered in gear_state. Hidden
      // rooms are not asked for here, since it takes a blast to open them.
      DungeonGrid unlocked(data);
      // A treasure path starts in the room it branches off from and ends in the treasure room, as
      // {1, 5} does in SmallMaze.
      for (const auto& path : data->maze.treasure_path) ASSERT_TRUE(CanReach(unlocked, path.back()));
    }
  }
}

TEST(DungeonGrid, TheSameDataGiveTheSameMaze) {
  const auto data = SmallMaze();
  const std::string first = PictureOf(DungeonGrid(data));
  // Puts the shared random source into another state between the two grids. A grid that drew from
  // it, and not just from its data, would come out differently.
  engine::SharedRandom().Seed(5);
  EXPECT_EQ(PictureOf(DungeonGrid(data)), first);
}

// Pins the arithmetic between rooms, cells and places in the world. A room takes eight cells a
// side, its wall included, and one more wall closes the maze: 7 * 8 + 1 = 57.
TEST(DungeonGrid, PlacesAndCells) {
  const auto data = std::make_shared<DungeonData>();
  data->maze.width = data->maze.height = 7;
  data->maze.main_path = {0, 1};
  const DungeonGrid grid(data);
  EXPECT_EQ(grid.CellWidth(), 57);
  EXPECT_EQ(grid.GetRoomStart(1, 0), WorldCoordinate(9, 1));
  // Eight cells for each room before it and four to the middle: 2 * 8 + 4 = 20 and 3 * 8 + 4 = 28.
  EXPECT_EQ(grid.GetRoomCenter({2, 3}), WorldCoordinate(20, 28));
  // Cell 8 is the wall between rooms 0 and 1, and it counts as part of the room before it.
  EXPECT_EQ(grid.GetRoomCoordByCellCoord({8, 5}), WorldCoordinate(0, 0));
  // These values fit cells ten units wide whose middles lie on multiples of ten. The lower edge
  // belongs to the cell and the upper one to the next: 15 is already in cell 2 and 14.9 still in
  // cell 1, while -5 is in cell 0 and -5.1 in cell -1.
  EXPECT_EQ(grid.ConvertCellPositionToCoords(15, -5), WorldCoordinate(2, 0));
  EXPECT_EQ(grid.ConvertCellPositionToCoords(14.9f, -5.1f), WorldCoordinate(1, -1));
  // Coordinates outside the maze are brought back to its edge, here to 0 and to the last row, 56.
  EXPECT_EQ(grid.GetCell(-3, 70).WorldCoordinate(), WorldCoordinate(0, 56));
}

TEST(DungeonGrid, ABlastOpensAHiddenRoomButNoTreasureRoom) {
  const auto data = SmallMaze();
  DungeonGrid grid(data);
  ASSERT_TRUE(grid.IsRoomIsolate(4));
  // The centre of room (0, 0) is cell (4, 4), so four cells up is (4, 8), in the middle of the
  // wall that both rooms share.
  const WorldCoordinate wall = grid.GetRoomCenter({0, 0}) + WorldCoordinate(0, 4);  // room 4 is above room 0
  DungeonUtils::RemoveWalls(grid, wall, 2, true);
  EXPECT_FALSE(grid.IsRoomIsolate(4));
  EXPECT_TRUE(CanReach(grid, 4));

  // An opened wall is remembered by its cell index. A new grid made from the data must have the
  // same opening, or the room would be shut again.
  data->maze_ext.bomb_list = {grid.CellCoord2Index(wall)};  // the next visit
  DungeonGrid again(data);
  EXPECT_TRUE(CanReach(again, 4));

  // Cell (12, 8) is in the wall between room 1 and treasure room 5. The same blast must not save
  // the player the gear.
  DungeonUtils::RemoveWalls(grid, grid.GetRoomCenter({1, 0}) + WorldCoordinate(0, 4), 2, true);
  EXPECT_FALSE(CanReach(grid, 5));
  for (const int32_t cell : grid.GetDestroyable({0, 0})) {
    const auto [x, y] = grid.CellIndex2Coord(cell);
    EXPECT_TRUE(x > 0 && y > 0) << "the outer wall withstands any blast";
  }
  // Without this the loop above would also pass if there were no cells to look at.
  EXPECT_FALSE(grid.GetDestroyable({0, 0}).empty());
  // From a corner, a blast of this size also covers coordinates below zero, which are no cells of
  // the maze.
  DungeonUtils::RemoveWalls(grid, {0, 0}, 2, true);  // a corner of the maze
  EXPECT_EQ(grid.GetCell(0, 0).CellType(), DungeonCellType::Block);
  // This is column 32, at the opposite side of the maze. A blast over the left edge must not come
  // round to it.
  EXPECT_NE(grid.GetCell(grid.CellWidth() - 1, 1).CellType(), DungeonCellType::Block);
}

TEST(DungeonGrid, OnlyAWallWithARoomBehindItIsWorthABlast) {
  const DungeonGrid grid(SmallMaze());
  // The side is counted in cells from the room's centre: 4 lands on the wall, and a 3 in the other
  // direction moves along it, away from the middle where a door would be.
  const auto isWorthIt = [&grid](WorldCoordinate room, WorldCoordinate side) {
    return DungeonUtils::IsWallBetweenRooms(grid, grid.GetRoomCenter(room) + side);
  };
  EXPECT_TRUE(isWorthIt({0, 0}, {0, 4})) << "the hidden room";
  EXPECT_FALSE(isWorthIt({0, 0}, {4, 3})) << "a room that has a door already";
  // Room (2, 0) has (3, 0) as its right-hand neighbour, and that one is on none of the maze's
  // paths.
  EXPECT_FALSE(isWorthIt({2, 0}, {4, 0})) << "nothing";
  // Cell (24, 7) is right beside the corner where this wall meets the one between rooms 2 and 6.
  EXPECT_FALSE(isWorthIt({2, 0}, {4, 3})) << "nothing, though the blast also hits the way up";
  EXPECT_FALSE(isWorthIt({2, 1}, {-4, 0})) << "the treasure room";
  EXPECT_FALSE(isWorthIt({0, 0}, {-4, 0})) << "the maze's outer wall";
}

// Two wall cells can be drawn as one long piece: the first has the size of both, and the second
// refers to it by index. The test hits each half in turn, for the other must then stand and be
// drawn by itself.
TEST(DungeonGrid, ABlastLeavesTheOtherHalfOfALongWallPiece) {
  for (const bool isFirstHit : {true, false}) {
    DungeonGrid grid(SmallMaze());
    // Goes through the cells by index up to the first that refers to another one, since -1 means
    // that a cell refers to none. SmallMaze has to contain at least one long piece for the search
    // to end.
    int32_t second = 0;
    while (grid.GetCell(second).ReferenceID == -1) ++second;
    const int32_t first = grid.GetCell(second).ReferenceID;
    std::vector<int32_t> changed;
    grid.OnDungeonCellChanged.Add(
        [&](WorldCoordinate cell) { changed.push_back(grid.CellCoord2Index(cell)); });
    // With a size of 0 the blast takes in the hit cell and none of its neighbours.
    DungeonUtils::RemoveWalls(grid, grid.CellIndex2Coord(isFirstHit ? first : second), 0, true);
    const int32_t rest = isFirstHit ? second : first;
    EXPECT_EQ(grid.GetCell(rest).CellType(), DungeonCellType::Wall);
    EXPECT_EQ(grid.GetCell(rest).ReferenceID, -1) << "nothing else draws it";
    // Holds for both rounds: whether the first half was hit or left over, it may no longer cover
    // two cells.
    EXPECT_EQ(grid.GetCell(first).CellWidth * grid.GetCell(first).CellHeight, 1);
    // The remaining half looks different now, so its change has to be announced too, although the
    // blast did not hit it.
    EXPECT_THAT(changed, testing::Contains(rest));
  }
}

TEST(DungeonGrid, AClearedRoomOpensItsDoors) {
  // See UpdateRoom: the row has changed by then.
  const auto data = SmallMaze();
  DungeonGrid grid(data);
  DungeonRoom& room = *grid.GetRoom(1);
  // Set by hand because the data name no monsters. SetDoorsState then shuts the doors as for a
  // room that is still to be fought for.
  room.type = DungeonRoomType::Monster;
  grid.SetDoorsState();
  EXPECT_FALSE(grid.dungeonDoorManager().HasDoorOpen(room.location));
  int changes = 0;
  grid.OnDungeonCellEnableChanged.Add([&](WorldCoordinate) { ++changes; });
  grid.UpdateRoom(1);
  // Two doors, to rooms 0 and 2, of three cells each.
  EXPECT_EQ(changes, 2 * 3);  // the treasure room's door stays shut
  EXPECT_TRUE(grid.dungeonDoorManager().DoorOpen(room.location, DoorDirection::Left));
  EXPECT_FALSE(grid.dungeonDoorManager().DoorOpen(room.location, DoorDirection::Up));
}

using FloorFiles = RulesTest;

TEST_F(FloorFiles, AreKeptForEachPlayerAndADamagedOneIsNone) {
  constexpr int32_t Secret = 1;
  constexpr int64_t Floor = 42;
  DungeonUtils::SaveDungeonState({.x = 12.5f, .z = 30, .openRooms = {3, 5}, .enteredRooms = {3}}, Secret,
                                 Floor);
  const auto state = DungeonUtils::LoadDungeonState(Secret, Floor);
  ASSERT_TRUE(state);
  EXPECT_EQ(state->x, 12.5f);
  EXPECT_EQ(state->openRooms, (std::vector<int32_t>{3, 5}));
  EXPECT_EQ(state->enteredRooms, std::vector<int32_t>{3});
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  ModuleRefer::PlayerModule().SetUid(player + 1);  // on the same device
  EXPECT_FALSE(DungeonUtils::LoadDungeonState(Secret, Floor));
  // Deletes as the other player, after which the first one's file must still be there.
  DungeonUtils::DeleteDungeonState(Secret);
  ModuleRefer::PlayerModule().SetUid(player);
  EXPECT_TRUE(DungeonUtils::LoadDungeonState(Secret, Floor));
  FogOfWar fog;
  fog.Initialize(3, 3);
  fog.SetVisible(2, 0);
  DungeonUtils::SaveFogOfWar(fog, Secret, Floor);
  // The cells are kept by rows: front() is y = 0, and its third value is x = 2.
  EXPECT_EQ(DungeonUtils::LoadFogOfWar(Secret, Floor)->front(), (std::vector<uint8_t>{0, 0, 1}));

  const std::string path = DungeonUtils::GetDungeonSavePath(Secret) + "/" + std::to_string(Floor);
  // An empty file, one that was cut off while being written, and valid JSON that is no object.
  for (const char* damaged : {"", "{\"x\":1", "[3]"}) {
    engine::ReplaceFile(path, damaged);
    EXPECT_FALSE(DungeonUtils::LoadDungeonState(Secret, Floor)) << damaged;
  }
  // The damaged file has to go first, so that what is loaded further down can come from the shared
  // folder alone.
  DungeonUtils::DeleteDungeonState(Secret);
  DungeonUtils::DeleteFogOfWar(Secret);
  EXPECT_FALSE(DungeonUtils::LoadFogOfWar(Secret, Floor));

  // The first parent_path takes off the floor's name and the second the folder of this player.
  const auto shared = std::filesystem::path(path).parent_path().parent_path();  // as older versions kept it
  engine::ReplaceFile(shared / std::to_string(Floor), R"({"x": 1})");
  EXPECT_TRUE(DungeonUtils::LoadDungeonState(Secret, Floor));
  // That folder is not covered by the Delete functions used above, and the next test would find
  // the floor in it.
  std::filesystem::remove_all(shared);
}

TEST(FogOfWar, ASeenCellLiftsTheFogOfItsNeighboursInPart) {
  FogOfWar fog;
  fog.Initialize(5, 5);
  size_t changed = 0;
  fog.OnFogOfWarChanged.Add([&](const FogOfWar::Cells& cells) { changed = cells.size(); });
  // Returns how many cells one update has changed. The count is reset first, so that an update
  // which announces nothing gives 0 and not the number from last time.
  const auto reveal = [&] {
    changed = 0;
    fog.BeginUpdateCells();
    fog.SetVisible(2, 2);
    fog.EndUpdateCells();
    return changed;
  };
  // The cell itself and its eight neighbours.
  EXPECT_EQ(reveal(), 9u);
  EXPECT_EQ(fog.GetCell(2, 2), FogOfWar::AlwaysVisible);
  // A neighbour at a side is lifted in two parts, one at a corner in a single one. Both stay below
  // AlwaysVisible.
  EXPECT_EQ(fog.GetCell(1, 2), 1 + 4);
  EXPECT_EQ(fog.GetCell(1, 1), 4);
  EXPECT_EQ(reveal(), 0u);
}

TEST(FogOfWarView, IsSoonBackWhenADriverHasLostWhatWasDrawn) {
  const auto window = engine::Window::Open({.title = "", .isOffscreen = true});
  if (!window) GTEST_SKIP() << "there is no graphics driver here";
  const auto fog = std::make_shared<FogOfWar>();
  const auto shown = std::make_shared<engine::Material>(engine::Shader::Fog);
  const auto view = std::make_shared<FogOfWarView>();
  fog->Initialize(4, 4);
  // Four cells on 32 pixels make eight pixels a cell, so pixel (2, 2) lies in the revealed cell
  // (0, 0) and pixel (28, 28) in the unseen cell (3, 3).
  view->Initialize(fog, FogOfWarView::Pixels(32 * 32, 0), 32, 32, shown,
                   std::make_shared<engine::Material>(engine::Shader::Blur), 0.5f);
  fog->BeginUpdateCells();
  fog->SetVisible(0, 0);
  fog->EndUpdateCells();
  // A whole second, twice the 0.5 given above, so that the change has been drawn completely before
  // pixels are compared.
  for (int frame = 0; frame < 10; ++frame) view->OnTick(0.1f);
  const auto mask = std::dynamic_pointer_cast<engine::TargetTexture>(shown->GetTexture("_Mask1"));
  // Reads the mask back from the driver each time, as the pixels in memory would otherwise be
  // those of the last reading. An alpha of 0 is clear sight and 255 full fog.
  const auto thickness = [&](int x, int y) {
    mask->ReadBack();
    return mask->Pixel(x, y).a;
  };
  ASSERT_EQ(thickness(2, 2), 0);
  ASSERT_EQ(thickness(28, 28), 255);

  // Wipes the mask as a driver would that has lost its contents: no cell of the fog has changed,
  // so the view can't learn of it from there.
  engine::Renderer::Current()->Copy(engine::Texture(1, 1), *mask);
  ASSERT_EQ(thickness(28, 28), 0);
  for (int frame = 0; frame < 50; ++frame) {
    view->OnTick(0.1f);
    // Asked in each of the fifty frames, because a fade would be over by the end and go unnoticed.
    ASSERT_EQ(shown->GetFloat("_Factor"), 1) << "nothing fades in again";
  }
  EXPECT_EQ(thickness(2, 2), 0);
  EXPECT_EQ(thickness(28, 28), 255);
  view->Release();
}

TEST(FieldOfView, EndsAtWalls) {
  const DungeonGrid grid(SmallMaze());
  FieldOfView view(grid, 5);
  const WorldCoordinate middle = grid.GetRoomCenter({0, 0});
  const auto& seen = view.CalculateFieldOfView(middle);
  // The inside of a room is 7 * 7 = 49 cells, and most of them have to be in sight from its
  // middle.
  EXPECT_GT(seen.size(), 40u);
  for (const WorldCoordinate cell : seen) EXPECT_FALSE(grid.IsBlindSpot(cell));
  EXPECT_FALSE(seen.contains(grid.GetRoomCenter({0, 1})));
  // The corner of the maze is solid, and from within a wall nothing is seen.
  EXPECT_TRUE(view.CalculateFieldOfView({0, 0}).empty());
}

// The lowest number comes first, and among equal ones the one that was put in first. Other orders
// would also give shortest ways, but not the same one each time.
TEST(PathFinder, OfEqualPrioritiesTheQueueKeepsItsOwnOrder) {
  DungeonPriorityQueue<char> queue;
  queue.Put('a', 5);
  queue.Put('b', 3);
  queue.Put('c', 3);
  EXPECT_EQ(queue.Get(), 'b');
  EXPECT_EQ(queue.Get(), 'c');
  EXPECT_EQ(queue.Get(), 'a');
}

TEST(PathFinder, AWayEndsWhereItWasAskedFor) {
  DungeonGrid grid(SmallMaze());
  const engine::Vector3 from = grid.GetStartPosition();
  // Off the room's centre but still within the same cell, so a way that ended at the middle of a
  // cell would be noticed.
  const engine::Vector3 to = grid.GetRoomPosition(6) + engine::Vector3(3, 0, 2);
  const auto way = BeastDungeonPathUtils::GetWaypoints(grid, from, to);
  ASSERT_TRUE(way);
  EXPECT_EQ(way->front(), from);
  EXPECT_EQ(way->back(), to);
  for (const engine::Vector3 point : *way) EXPECT_TRUE(grid.GetCell(point).CanWalk());
  EXPECT_FALSE(CanReach(grid, 5));  // locked: the way ends in the room before it
}

}  // namespace
