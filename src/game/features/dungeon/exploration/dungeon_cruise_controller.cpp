// Leads the squad and lifts the fog around it.
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"

#include <cmath>

#include "engine/math/random.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/battle/scene/debug_draw.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/exploration/dungeon_avatar.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "util/scene/delayed_actions.h"

using engine::Vector3;

namespace {

constexpr int32_t LeaderTag = 10010;
constexpr float FlashSeconds = 0.3f;

}  // namespace

void DungeonCruiseController::Initialize(std::shared_ptr<DungeonGrid> grid,
                                         std::shared_ptr<FogOfWar> fogOfWar, BeastDungeonCamera* camera) {
  _grid = std::move(grid);
  _fogOfWar = std::move(fogOfWar);
  _camera = camera;
  _lastLocation = {};
  // Built from the member, because the parameter has been moved from and is empty by now.
  _fieldOfView.emplace(*_grid, SightRadius);
}

void DungeonCruiseController::AddCruiseUnit(DungeonAvatar& avatar, int32_t i_beast) {
  // Has to be asked before the avatar is added. The first one in becomes the leader, whose
  // position stands for the squad's and whose stop ends a move of the whole squad.
  const bool isLeader = _avatars.empty();
  if (isLeader) {
    avatar.Tag = LeaderTag;
  }
  _avatars.emplace_back(&avatar);
  const auto unit = std::make_shared<DungeonCruiseUnit>();
  unit->Initialize(&avatar, _grid, i_beast);
  unit->OnMoveStopped = Delegate<void()>::While(this, [this, isLeader] { OnUnitStopped(isLeader); });
  _cruiseUnits.push_back(unit);
}

DungeonCruiseUnit* DungeonCruiseController::GetUnit(int32_t i_beast) const {
  const auto found = std::ranges::find(_cruiseUnits, i_beast, &DungeonCruiseUnit::GetBeastId);
  return found == _cruiseUnits.end() ? nullptr : found->get();
}

// The room of the cell for which the fog was last lifted, which can lag behind the leader until
// the next tick.
int32_t DungeonCruiseController::LastRoomIndex() const {
  return _grid->GetCell(_lastLocation).RoomIndex();
}

bool DungeonCruiseController::IsPlayerLeader(const engine::SceneObject& go) const {
  const DungeonAvatar* leader = _cruiseUnits.empty() ? nullptr : _cruiseUnits.front()->Avatar();
  return leader && leader->Tag == LeaderTag && &leader->Object() == &go;
}

void DungeonCruiseController::Move2Pos(Vector3 targetPosition) {
  // Orders are refused during a fight, and while a cut scene's move that cannot be cancelled is
  // pending.
  if (DungeonMediator::IsInBattle() || (_cutSceneParam && !_cutSceneParam->canCancel)) {
    return;
  }
  // The pending move is taken out before it is told, so OnComplete finds none and may give a new
  // order.
  if (const auto cancelled = std::exchange(_cutSceneParam, {})) {
    cancelled->OnComplete(false);
  }
  // The wedge forms where the leader will stop, not behind the wall that was tapped.
  const Vector3 target =
      BeastDungeonPathUtils::GetReachablePlace(*_grid, targetPosition).value_or(targetPosition);
  const Vector3 direction = engine::Normalized(target - CurrentPosition());
  const Vector3 side = engine::Normalized(glm::cross(direction, engine::up));
  // An offset of 1.5 puts a beast 3 behind the target and 1.5 to the side, and -1.5 puts it as far
  // to the other side. Beasts beyond the number of offsets get no order.
  for (size_t i = 0; i < std::min(_cruiseUnits.size(), OFFSETS.size()); ++i) {
    const Vector3 place = target - direction * (std::abs(OFFSETS[i]) * 2) + side * OFFSETS[i];
    if (i == 0) {
      _cruiseUnits[i]->Move2Pos(place);
    } else {
      _cruiseUnits[i]->DelayMove2Pos(place);
    }
  }
}

// Goes past the checks of Move2Pos and leaves a pending cut scene move as it is. An unknown beast
// moves nothing.
void DungeonCruiseController::MoveUnit2Pos(int32_t i_beast, Vector3 targetPosition) {
  for (const auto& unit : _cruiseUnits) {
    if (unit->GetBeastId() == i_beast) unit->Move2Pos(targetPosition);
  }
}

void DungeonCruiseController::LookAtPos(Vector3 pos) {
  for (const auto& unit : _cruiseUnits) unit->ForceLookAt(pos);
}

// A move that can be cancelled is reported as failed before the units are halted, so a stop they
// report finds nothing left to complete. One that cannot be cancelled stays pending, though its
// units halt too.
void DungeonCruiseController::StopMove() {
  if (_cutSceneParam && _cutSceneParam->canCancel) {
    const auto cancelled = std::exchange(_cutSceneParam, {});
    cancelled->OnComplete(false);
  }
  for (const auto& unit : _cruiseUnits) unit->StopMove();
}

Vector3 DungeonCruiseController::CurrentPosition() const {
  return _cruiseUnits.empty() ? Vector3(0) : _cruiseUnits.front()->Position();
}

bool DungeonCruiseController::ExecuteCutScene(const std::optional<CutSceneParameter>& parameter) {
  // A pending move that cannot be cancelled would make Move2Pos refuse the new one.
  _cutSceneParam.reset();
  if (!parameter) {
    return false;
  }
  if (parameter->i_beast < 1) {
    Move2Pos(parameter->targetPos);
  } else {
    MoveUnit2Pos(parameter->i_beast, parameter->targetPos);
  }
  // Stored only after the order is given. Set earlier, it would make Move2Pos turn the order down,
  // or cancel it at once if `canCancel` is true.
  _cutSceneParam = parameter;
  return true;
}

/// The squad is where its leader is; the others may stop long before.
void DungeonCruiseController::OnUnitStopped(bool isLeader) {
  if (_cutSceneParam && _cutSceneParam->i_beast < 1 && !isLeader) {
    return;
  }
  // Cleared before the call, so each move is completed once and OnComplete may store the next one.
  if (const auto completed = std::exchange(_cutSceneParam, {})) {
    completed->OnComplete(true);
  }
}

void DungeonCruiseController::TransferUnits(Vector3 target) {
  StopMove();
  BeastDungeonScene* scene = SceneRefer::BeastDungeonScene();
  // Following is off while the beasts are under way, so the view can rest on the target. Arrive
  // brings the player's kept choice back after the last of them.
  scene->SetViewMode(false);
  _camera->LookAt(target);
  if (const DungeonRoom* room = _grid->GetRoom(target)) {
    scene->Mediator()->ClearFog(room->index);
  }
  // Has to be zero before the first flash is asked for, since Arrive knows the last beast by this
  // count: with four avatars, the fourth arrival gives the view back.
  _transferred = 0;
  engine::Random& random = engine::SharedRandom();
  for (const auto& avatar : _avatars) {
    const auto x = static_cast<float>(random.Range(-10, 10));
    const auto z = static_cast<float>(random.Range(-10, 10));
    Flash(avatar, target, {x, 0, z});
  }
}

// Loads the effect at the target and sets the beast down 0.3 seconds later. The callbacks hold
// copies of the arguments, as they run after this call has returned.
void DungeonCruiseController::Flash(Ref<DungeonAvatar> avatar, Vector3 target, Vector3 offset) {
  _helper.CreateGameObject(
      PrefabPathConstant::VFX_DUNGEON_BEAST_FLASH,
      GameObjectCreateHelper::Callback::While(this, [=, this](engine::SceneObject* flash) {
        const Vector3 destination = _transferred > 0 ? target + offset : target;
        // Arriving without the effect still raises the count, so one failed load does not keep the
        // view from being given back.
        if (!flash) {  // the beast comes without it
          Arrive(avatar, destination);
          return;
        }
        flash->Place().SetPosition(target);
        Utils::ExecuteInSecs(FlashSeconds,
                             Delegate<void()>::While(this, [=, this] { Arrive(avatar, destination); }));
      }));
}

void DungeonCruiseController::Arrive(Ref<DungeonAvatar> avatar, Vector3 destination) {
  StopMove();  // a way that began elsewhere would lead through the walls
  // The model may be gone by now; its arrival is counted below all the same, or the total would
  // never be reached.
  if (avatar) {
    avatar->SetPosition(destination);
  }
  BeastDungeonScene* scene = SceneRefer::BeastDungeonScene();
  if (++_transferred == _avatars.size() && scene) {
    scene->SetViewMode(scene->IsFollowCamera());
  }
}

void DungeonCruiseController::OnTick(float dt) {
  // Runs before the units' own tick, so the fog follows the cell that the leader had reached
  // before it.
  UpdateFogOfWar();
  for (const auto& unit : _cruiseUnits) unit->OnTick(dt);
}

void DungeonCruiseController::UpdateFogOfWar() {
  if (_cruiseUnits.empty()) {
    return;
  }
  const WorldCoordinate location = _cruiseUnits.front()->Location();
  // The field of view is worked out anew only when the leader enters another cell, not on each
  // tick.
  if (location == _lastLocation) {
    return;
  }
  // All visible cells are set between Begin and End, as one update of the fog.
  _fogOfWar->BeginUpdateCells();
  for (const auto& [x, y] : _fieldOfView->CalculateFieldOfView(location)) _fogOfWar->SetVisible(x, y);
  _fogOfWar->EndUpdateCells();
  _lastLocation = location;
}

void DungeonCruiseController::Release() {
  // Flashes still loading are cancelled before the units go, so that none of them brings a beast
  // to its place afterwards.
  _helper.CancelAllCreate();
  for (const auto& unit : _cruiseUnits) unit->Release();
  _cruiseUnits.clear();
}

void DungeonCruiseController::DrawFieldOfView() const {
  if (_fieldOfView && _grid) {
    // Shows the result of the last calculation without a new one. A radius of half a cell makes
    // each disc as wide as its cell.
    for (const WorldCoordinate cell : _fieldOfView->GetVisibleSet()) {
      DebugDraw::DrawSolidDisc(_grid->GetCellCenter(cell), engine::up, _grid->GridCellSize() / 2);
    }
  }
}

// Draws the search of the leader alone, whereas DrawPaths covers the whole squad.
void DungeonCruiseController::DrawAStarTraverse() const {
  if (!_cruiseUnits.empty()) {
    for (const DungeonCell* cell : _cruiseUnits.front()->DebugInfo()) {
      DebugDraw::DrawSolidDisc(_grid->GetCellCenter(cell->WorldCoordinate()), engine::up,
                               _grid->GridCellSize() / 2);
    }
  }
}

void DungeonCruiseController::DrawPaths() const {
  for (const auto& unit : _cruiseUnits) unit->DrawPaths();
}
