// DungeonSteps: what a player does in the dungeon, from the gate in the city on.
#pragma once

#include "engine/rect.h"
#include "framework/ui/ui_manager.h"
#include "game/base/scene_refer.h"
#include "game/driver/driver.h"
#include "game/driver/reach.h"
#include "game/driver/screen_reading.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon_run/map/minimap.h"
#include "game/features/dungeon_run/map/minimap_system.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"

// Base of the tests that play the dungeon through the screen: it taps as a player would, and looks
// into the scene just to learn where to tap and when to go on. The driver is borrowed and has to
// outlive it.
class DungeonSteps {
 protected:
  explicit DungeonSteps(Driver& player) : _player(player) {}

  // Dereferenced unchecked, as are the mediator and the grid behind it, so these helpers are for
  // the time when the dungeon's scene is there.
  static BeastDungeonScene& Scene() { return *SceneRefer::BeastDungeonScene(); }
  static DungeonMediator& Mediator() { return *Scene().Mediator(); }
  static bool IsFighting() { return DungeonBattleController::Instance().IsInBattle(); }
  static int32_t RoomOfSquad() {
    return Scene().Grid()->GetCell(Mediator().DungeonCruiseController().CurrentPosition()).RoomIndex();
  }

  void OpenGate(const char* button) {
    _player.CloseWindows().Tap("p_response").Wait(std::chrono::seconds(1));
    if (_player.Count(button) == 0) {  // a guide's finger that comes just then ends the menu
      _player.CloseWindows().Tap("p_response");
    }
    _player.Tap(button);
  }
  /// The strongest that is free.
  void AssignBeastTo(const char* place) {
    _player.Tap(place).Tap("p_btn_assign").Tap("BeastDungeonAssignUIMediator/p_comp_btn_close");
  }

  /// By a tap on the big map. Whoever stands in the way is being fought then.
  void GoToRoom(int32_t room) {
    // The big map has to be open before its camera and picture are looked up.
    _player.Tap("p_mini_map_rt").Sees("BeastDungeonMinimapUIMeidator");
    const auto map = UIManager::Instance().UIRoot()->GetInChildren<BeastDungeonMinimap>(true)->Map();
    const engine::Vector3 place =
        map.minimapSystem->RenderCameraBig().WorldToViewport(Scene().Grid()->GetRoomPosition(room));
    const auto picture =
        UIManager::Instance().FindGameObject("BeastDungeonMinimapUIMeidator", "p_renderImage");
    const engine::Rect area = ScreenReading::RectOnScreen(*picture);
    // The viewport's 0 to 1 is stretched over the picture: 0.25 on one that starts at 100 and is
    // 400 wide gives 200.
    const engine::Vector2 point = area.Min() + engine::Vector2(place) * area.Size();
    // Points here are counted from the bottom and taps from the top: on a screen 1080 high, 300
    // becomes 780.
    _player.TapAt({point.x, ScreenReading::WholeScreen().Size().y - point.y});
    // Arriving is not enough in a room that is still to be fought for, since the fight starts a
    // little later. There the wait goes on until it has.
    _player.Until(
        "the squad is there",
        [&] {
          return IsFighting() || (RoomOfSquad() == room && !Scene().Grid()->GetRoom(room)->IsFightRoom());
        },
        std::chrono::seconds(30));
  }

  void TapInMaze(engine::Vector3 place) {
    // Turned over for the same reason as in GoToRoom.
    const engine::Vector2 point = Reach::ScreenPointOf(place);
    _player.TapAt({point.x, ScreenReading::WholeScreen().Size().y - point.y});
  }

 private:
  Driver& _player;
};
