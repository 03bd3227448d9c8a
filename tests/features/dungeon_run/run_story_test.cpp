// Runs through the dungeon, from the gate in the city back to it.
#include "data/config/beast.h"
#include "data/config/dungeon.h"
#include "data/config/dungeon_monster.h"
#include "data/config/items.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "engine/camera/camera.h"
#include "engine/platform/window.h"
#include "engine/scene/scene_object.h"
#include "framework/ui/ui_manager.h"
#include "game/base/scene_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/driver/reach.h"
#include "game/driver/screen_reading.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/exploration/cut_scene_manager.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon_run/map/minimap.h"
#include "game/features/dungeon_run/map/minimap_system.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

using namespace std::chrono_literals;
using engine::Vector3;

namespace {

/// Rooms 0 to 3 lie side by side: the entrance, wolves, a chest and the way down.
constexpr const char* Row = R"({"width": 4, "height": 1, "main_path": [0, 1, 2, 3], "branch_path": [],
    "treasure_path": [], "hidden_path": []})";

class RunStory : public Story {
 protected:
  std::unique_ptr<engine::Window> window = getenv("SHOTS") ? engine::Window::Open({.title = "", .isOffscreen = true}) : nullptr;  // DEV
  void Shot(const char* name) {
    if (const char* folder = getenv("SHOTS")) {
      player.Frames().SetDrawing(true);
      player.Wait(0.3s);
      player.Shot(std::string(folder) + "/" + name + ".png");
      player.Frames().SetDrawing(false);
    }
  }

  int64_t Uid() { return ModuleRefer::PlayerModule().Uid(); }
  BeastDungeonScene& Scene() { return *SceneRefer::BeastDungeonScene(); }
  DungeonMediator& Mediator() { return *Scene().Mediator(); }
  bool IsFighting() { return DungeonBattleController::Instance().IsInBattle(); }
  int32_t RoomOfSquad() {
    return Scene().Grid()->GetCell(Mediator().DungeonCruiseController().CurrentPosition()).RoomIndex();
  }

  void AssignBeasts() {
    for (const char* place : {"p_item_slot1", "p_item_slot2"}) {
      player.Tap(place).Tap("p_btn_assign").Tap("BeastDungeonAssignUIMediator/p_comp_btn_close");
    }
  }

  /// The floor that the squad finds when it goes on with its run.
  void MakeFloor() {
    const auto wolves = ConfigRefer::DungeonMonsterGroupConfig().s2i("pack_of_wolves");
    const auto potion = ConfigRefer::DungeonItemConfig().s2i("item_dungeon_hp_potion");
    const auto claws = ConfigRefer::DungeonItemConfig().s2i("dungeon_claws_iron");
    Json contents = Json::Parse(R"({"boss_list": {}, "event_list": {}, "gear_list": {}, "gear_state": [],
                                    "bomb_list": [], "explored_list": []})");
    contents.Set("monster_list", Json::Object({{"1", wolves}}));
    const Json chest = Json::Object({{std::to_string(potion), 2}, {std::to_string(claws), 1}});
    contents.Set("treasure_list", Json::Object({{"2", chest}}));
    player.Put("dungeon", Json::Object({{"uid", Uid()},
                                        {"is_secret", 0},
                                        {"blasts_ready", 1},
                                        {"maze", Json::Parse(Row)},
                                        {"maze_ext", contents}}));
  }

  /// By a tap on the big map.
  void GoToRoom(int32_t room) {
    player.Tap("p_mini_map_rt").Sees("BeastDungeonMinimapUIMeidator");
    const auto map = UIManager::Instance().UIRoot()->GetInChildren<BeastDungeonMinimap>(true)->Map();
    const Vector3 place = map.minimapSystem->RenderCameraBig().WorldToViewport(Scene().Grid()->GetRoomPosition(room));
    const auto picture = UIManager::Instance().FindGameObject("BeastDungeonMinimapUIMeidator", "p_renderImage");
    const engine::Rect area = ScreenReading::RectOnScreen(*picture);
    const engine::Vector2 point = area.Min() + engine::Vector2(place) * area.Size();
    player.TapAt({point.x, ScreenReading::WholeScreen().Size().y - point.y});
    player.Until(
        "the squad is there", [&] { return IsFighting() || RoomOfSquad() == room; }, 30s);
  }

  void TapInMaze(Vector3 place) {
    const engine::Vector2 point = Reach::ScreenPointOf(place);
    player.TapAt({point.x, ScreenReading::WholeScreen().Size().y - point.y});
  }
};

TEST_F(RunStory, TheSquadGoesDownFightsAndComesHomeWithItsFinds) {
  player.Tap("p_response").Tap("city_dungedon_explore").Sees("BeastDungeonEntryUIMediator");
  AssignBeasts();
  Shot("1_entry");
  player.Tap("p_btn_enter").Arrive();
  Shot("2_floor");
  MakeFloor();
  player.Tap("p_btn_settings").Wait(1s);
  Shot("3_settings");
  player.Tap("p_btn_stepout").Tap("p_btn_confirm_red").Arrive();
  player.Tap("p_response").Tap("city_dungedon_explore").Wait(1s);
  Shot("4_entry");
  player.Tap("p_btn_enter").Arrive().Wait(5s);
  GoToRoom(1);
  player.Until("the fight is over", [&] { return !IsFighting(); }, 60s).Wait(2s);
  Shot("5_won");
  GoToRoom(2);
  player.Wait(3s);
  TapInMaze(Scene().Grid()->GetCellCenter(Scene().Grid()->GetRoom(2)->GetElement<DungeonElementTreasure>()->location));
  player.Sees("BeastDungeonOpenChestUIMediator").Wait(1s);
  Shot("6_chest");
  player.CloseWindows().Tap("p_btn_inventory").Wait(1s);
  Shot("7_backpack");
  player.Tap("p_item_avatar").Wait(0.5s);
  Shot("8_tip");
  player.CloseWindows();
  GoToRoom(3);
  player.Wait(3s);
  Shot("9_way_down");
}

}  // namespace
