// The dungeon's frames against the young account's city, and what the squad's steps cost. The maze has 8 x 8
// rooms, all of them used. A frame should cost at most twice the city's. The column CPU is the main thread's
// time. Run it in the build folder.
#include "benchmarks/in_game.h"
#include "data/config/beast.h"
#include "data/config/dungeon.h"
#include "data/config/dungeon_monster.h"
#include "engine/camera/camera.h"
#include "engine/frame.h"
#include "engine/render/renderer.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/exploration/path_finder.h"
#include "game/features/dungeon/fog/field_of_view.h"
#include "game/features/dungeon/fog/fog_of_war_view.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"

namespace {

constexpr float Frame = 1.0f / 60;
constexpr int32_t Side = 8;
// Null until main hands it to RunBenchmarksInGame; the functions below use it without a check.
Driver* player = nullptr;

/// One way through all rooms, row by row and back again.
Json LongMaze() {
  Json path = Json::Array();
  for (int32_t y = 0; y < Side; ++y) {
    // Odd rows run backwards, so that each step leads to an adjoining room. Row 0 ends with room
    // 7, and row 1 starts at 1 * 8 + 7 - 0 = 15, right beside it, and ends at 8.
    for (int32_t x = 0; x < Side; ++x) path.Add(y * Side + (y % 2 ? Side - 1 - x : x));
  }
  return Json::Object({{"width", Side},
                       {"height", Side},
                       {"main_path", path},
                       {"branch_path", Json::Array()},
                       {"treasure_path", Json::Array()},
                       {"hidden_path", Json::Array()}});
}

BeastDungeonScene& Dungeon() {
  return *SceneRefer::BeastDungeonScene();
}

void EnterDungeon() {
  // The dungeon is entered once and then shared, so a later call with the scene ready changes
  // nothing.
  if (Dungeon().IsReady()) {
    return;
  }
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  Json squad = Json::Object();
  for (const char* beast : {"beast_tyrannosaurus", "beast_triceratops", "beast_pterosaur"}) {
    const int32_t id = ConfigRefer::BeastConfig().s2i(beast);
    // The keys count from 1: Size() is still 0 for the first beast, so the three get "1", "2" and
    // "3".
    squad.Set(std::to_string(squad.Size() + 1), id);
    player->Put("beast", Json::Object({{"uid", uid}, {"i_beast", id}, {"rank", 1}, {"is_unlock", 1}}));
  }
  player->Put("beast_dungeon",
              Json::Object({{"uid", uid}, {"is_secret", 0}, {"state", 0}, {"squad", squad}}));
  player->As(std::to_string(uid), "BeastDungeon:Enter", Json::Object({{"diffcult", 1}}));  // arms the squad
  // This row follows the request and precedes the module's EnterDungeon, so that the scene is
  // built from the maze made here. Its maze_ext is empty; BeginFight adds the monsters later.
  player->Put("dungeon",
              Json::Object({{"uid", uid},
                            {"is_secret", 0},
                            {"i_difficult", ConfigRefer::DungeonDifficultConfig().s2i("difficulty_1")},
                            {"i_dungeon", ConfigRefer::DungeonMainConfig().s2i("cave_entrance")},
                            {"dungeon_floor", 1},
                            {"ctime", 1},
                            {"maze", LongMaze()},
                            {"maze_ext", Json::Object()}}));
  ModuleRefer::BeastDungeonModule().EnterDungeon(1);
  player->Pass(Driver::Seconds(1));
  GotoUtils::GotoBeastDungeonState();
  player->Arrive().Pass(Driver::Seconds(12));  // the squad has left the entrance
}

/// Sends the squad on whenever it has arrived.
void KeepWalking() {
  DungeonCruiseController& squad = Dungeon().Mediator()->DungeonCruiseController();
  const DungeonGrid& grid = *Dungeon().Grid();
  // Static, so that the tour goes on from one frame to the next instead of starting again at room
  // 0.
  static int32_t room = 0;
  // Only the first unit is asked. While it runs no new target is set, so the search for a way
  // isn't repeated in every frame.
  if (squad.Units().front()->State() != DungeonCruiseUnit::AvatarState::Run) {
    // 3 and 64 have no common divisor, so all 64 rooms get their turn before one repeats: 0, 3, 6
    // and so on to 63, then 66 % 64 = 2.
    room = (room + 3) % (Side * Side);
    squad.Move2Pos(grid.GetRoomPosition(room));
  }
}

/// Three beasts against five monsters that nobody can beat, in a room beside the squad's.
void BeginFight() {
  constexpr int64_t Endless = 1'000'000'000'000;
  DungeonBattleController& fight = DungeonBattleController::Instance();
  if (fight.IsInBattle()) {
    return;
  }
  DungeonGrid& grid = *Dungeon().Grid();
  DungeonCruiseController& squad = Dungeon().Mediator()->DungeonCruiseController();
  // All rooms of the 8 x 8 maze are used, so the squad's room has a neighbour and front() has
  // something to take.
  const int32_t room = grid.NeighbourRooms(grid.GetRoom(squad.CurrentPosition())).front()->index;
  const auto* group = ConfigRefer::DungeonMonsterGroupConfig().Find("hunters");
  Json monsters = Json::Array();
  // The group holds a count for each kind of monster, while the dungeon's row wants one entry for
  // each single monster. A kind with a count of 3 is therefore added three times.
  for (const auto& [monster, count] : group->MonsterId) {
    for (int i = 0; i < count; ++i) {
      monsters.Add(Json::Object({{"i_monster", monster}, {"hp", Endless}, {"max_hp", Endless}}));
    }
  }
  const std::string key = std::to_string(room);
  player->Put(
      "dungeon",
      Json::Object({{"uid", ModuleRefer::PlayerModule().Uid()},
                    {"is_secret", 0},
                    {"maze_ext", Json::Object({{"monster_list", Json::Object({{key, group->InternalId}})}})},
                    {"monster", Json::Object({{key, monsters}})}}));
  // The grid has to take up the changed room after the row has arrived and before the squad is
  // sent there, or the squad would walk into a room without the new monsters.
  grid.UpdateRoom(room);
  player->Pass(Driver::Seconds(1));
  squad.Move2Pos(grid.GetRoomPosition(room));
  player->Until("the fight has begun", [&] { return fight.IsInBattle(); }).Pass(Driver::Seconds(4));
  // The monsters got their endless hit points with the row. These values belong to the controller
  // and are set once the fight is on, both alike, so that Hp is still full against MaxHp.
  fight.Hp = fight.MaxHp = Endless;
}

enum class Place { City, Maze, Fight };

void Frames(benchmark::State& state, Place place) {
  if (place != Place::City) {
    EnterDungeon();
  }
  if (place == Place::Fight) {
    BeginFight();
  }
  player->Frames().SetDrawing(true);
  // Entering, starting the fight and these three frames all lie before the measured loop.
  for (int frame = 0; frame < 3; ++frame) {  // the driver prepares itself
    engine::Step(Frame);
  }
  for ([[maybe_unused]] const auto _ : state) {
    // Sending the squad on is part of the measured time, as is the search for its way whenever a
    // new room is due.
    if (place == Place::Maze) KeepWalking();
    engine::Step(Frame);
  }
  // These figures describe the last frame alone and are no average over the run.
  const auto drawn = engine::Renderer::Current()->LastFrame();
  state.counters["calls"] = drawn.drawCalls;
  state.counters["triangles"] = drawn.triangles;
}

// The name becomes the part after the slash, as in Frames/City. The 300 frames of 1/60 second make
// 5 seconds of play.
#define FRAMES(name, place) \
  BENCHMARK_CAPTURE(Frames, name, place)->Iterations(300)->Unit(benchmark::kMillisecond)
// Has to come before the other places: Frames never travels back to the city, so after Walking
// this would measure the dungeon.
FRAMES(City, Place::City);
// Enters the dungeon for the benchmarks from BuildTheGrid to LiftTheFog, which don't call
// EnterDungeon themselves and so have to stay behind it.
FRAMES(Walking, Place::Maze);

void BuildTheGrid(benchmark::State& state) {
  const auto data = ModuleRefer::BeastDungeonModule().DungeonData();
  for ([[maybe_unused]] const auto _ : state) {
    // The grid is a temporary, so each turn pays for building and destroying it. Asking for the
    // width gives DoNotOptimize a result to hold on to.
    benchmark::DoNotOptimize(DungeonGrid(data).CellWidth());
  }
}
BENCHMARK(BuildTheGrid)->Iterations(50)->Unit(benchmark::kMillisecond);

void FindWhatTheCameraSees(benchmark::State& state) {
  for ([[maybe_unused]] const auto _ : state) {
    Dungeon().GridView()->UpdateCamera(Dungeon().MainCamera()->EngineCamera());
  }
}
BENCHMARK(FindWhatTheCameraSees)->Iterations(300)->Unit(benchmark::kMillisecond);

/// From the first room to the last, for a full squad.
void FiveWaysAcrossTheFloor(benchmark::State& state) {
  DungeonGrid& grid = *Dungeon().Grid();
  for ([[maybe_unused]] const auto _ : state) {
    for (int unit = 0; unit < 5; ++unit) {
      // The five units stand at -8, -4, 0, 4 and 8 along x. Start and end get the same shift, so
      // the ways run side by side.
      const engine::Vector3 aside(static_cast<float>(unit) * 4 - 8, 0, 0);
      benchmark::DoNotOptimize(BeastDungeonPathUtils::GetWaypoints(
          grid, grid.GetRoomPosition(0) + aside, grid.GetRoomPosition(Side * Side - 1) + aside));
    }
  }
}
BENCHMARK(FiveWaysAcrossTheFloor)->Iterations(50)->Unit(benchmark::kMillisecond);

/// What the leader sees from a new cell, and the picture of the fog that follows.
void LiftTheFog(benchmark::State& state) {
  const DungeonGrid& grid = *Dungeon().Grid();
  // A fog and a view of its own, so that the one shown in the scene keeps its state.
  const auto fog = std::make_shared<FogOfWar>();
  const auto shown = std::make_shared<FogOfWarView>();
  FieldOfView sight(grid, DungeonCruiseController::SightRadius);
  int32_t room = 0;
  fog->Initialize(grid.CellWidth(), grid.CellWidth());
  shown->Initialize(fog, FogOfWarView::Pixels(32 * 32, 0), 32, 32,
                    std::make_shared<engine::Material>(engine::Shader::Fog),
                    std::make_shared<engine::Material>(engine::Shader::Blur), 0);
  for ([[maybe_unused]] const auto _ : state) {
    fog->BeginUpdateCells();
    // The visible cells are set between BeginUpdateCells and EndUpdateCells, and the view ticks
    // after that, so that its picture follows from the finished set.
    for (const auto& [x, y] : sight.CalculateFieldOfView(grid.GetRoomCenter(grid.RoomIndex2Coord(room)))) {
      fog->SetVisible(x, y);
    }
    fog->EndUpdateCells();
    shown->OnTick(Frame);
    state.PauseTiming();
    shown->OnTick(Frame);  // its fading in ends
    // The 60 turns stay below the 64 rooms, so each turn looks from a room that hasn't been used
    // before.
    room = (room + 1) % (Side * Side);
    state.ResumeTiming();
  }
}
BENCHMARK(LiftTheFog)->Iterations(60)->Unit(benchmark::kMillisecond);

// Stands last because the fight isn't ended afterwards; anything measured behind it would share
// the frame with the battle.
FRAMES(Fighting, Place::Fight);

}  // namespace

int main(int count, char** arguments) {
  return RunBenchmarksInGame(count, arguments, player);
}
