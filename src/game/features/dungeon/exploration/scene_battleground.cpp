// Gives the fight its figures, and shows it.
#include "game/features/dungeon/exploration/scene_battleground.h"

#include "game/base/module_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"

// Lets the squad's fight reach the dungeon scene without knowing its classes. Lookups of avatars,
// monsters and the root pass through the scene's map and grid view and give null when something on
// the way is missing. ShowFight and LeaveFight are a pair that share the camera, and the end of a
// fight goes to the dungeon module as a request.
DungeonAvatar* SceneBattleground::FindAvatar(int32_t i_beast) const {
  return _scene.DungeonAvatarMap().Get(i_beast).Get();
}

std::shared_ptr<DungeonActorList> SceneBattleground::GetMonstersByRoom(int32_t roomIndex) const {
  const DungeonGridView* view = _scene.GridView();
  const auto [x, y] = _scene.Grid()->RoomIndex2Coord(roomIndex);
  // The view, the room's tile, its tile view and the monster asset may each be absent. All these
  // cases give a null list, which callers must test before they loop.
  const DungeonRoomTile* tile = view ? view->GetRoomTile(x, y) : nullptr;
  const auto* monsters =
      tile && tile->TileView() ? tile->TileView()->GetTileAsset<DungeonRoomTileAssetMonster>() : nullptr;
  return monsters ? monsters->GetMonsters() : nullptr;
}

engine::Transform* SceneBattleground::GetRoot() const {
  return _scene.GridView() ? _scene.GridView()->GetRoot() : nullptr;
}

void SceneBattleground::ShowFight(int32_t roomIndex) {
  _scene.Mediator()->ClearFog(roomIndex);
  // The lock and the battle radius stay until LeaveFight undoes both.
  _scene.MainCamera()->LockCamera(_scene.Grid()->GetRoomPosition(roomIndex));
  _scene.MainCamera()->SetRadius(DungeonBattleController::BattleRadius);
}

void SceneBattleground::LeaveFight() {
  // Without a camera there is no lock or radius to take back.
  if (BeastDungeonCamera* camera = _scene.MainCamera()) {
    camera->UnlockCamera();
    camera->SetRadius(DungeonBattleController::CruiseRaidus);
  }
}

void SceneBattleground::ShakeCamera() {
  if (BeastDungeonCamera* camera = _scene.MainCamera()) {
    camera->Shake(0.2f, 0.2f, 1);
  }
}

void SceneBattleground::ReportEnd(int32_t roomIndex, const Json& result) {
  ModuleRefer::BeastDungeonModule().RequestBattleEnd(roomIndex, result);
}
