// What each step of an exploration skill does.
#include "game/features/dungeon/exploration/skills/dungeon_skill_nodes.h"

#include <algorithm>
#include <limits>

#include "data/config/dungeon_monster.h"
#include "data/db/beast_dungeon.h"
#include "engine/camera/camera.h"
#include "engine/input/input.h"
#include "engine/time.h"
#include "framework/assets/visual_effect.h"
#include "game/base/common_constant.h"
#include "game/base/dungeon_events.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/dungeon_avatar.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/exploration/highlight_mesh.h"
#include "game/features/dungeon/exploration/skills/dungeon_skill_manager.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon_run/actions/dungeon_action_loader.h"
#include "game/features/dungeon_run/actions/game_skill.h"
#include "game/features/dungeon_run/actions/game_vfx_helper.h"
#include "game/features/dungeon_run/actions/local_dungeon_data.h"
#include "game/features/dungeon_run/backpack/backpack.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/dungeon_run/squad/base_dungeon_actor.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "net/requests/beast_dungeon.h"
#include "util/scene/delayed_actions.h"
#include "util/skeleton/share_skeleton.h"

using engine::Vector3;

namespace {

// Implements the steps that a skill is put together from: choosing a target, checking that the use
// makes sense, asking the server and showing the effect. Steps pass their results on through the
// shared skill, where selecting steps write the cell, the room or the target position and later
// ones read them. A step reports that it is done by setting _isEnd, and gives up by calling Cancel
// on the skill. Prompting steps share one window, highlight and set of listeners, opened from
// Start and cleared in End.
constexpr const char* AimEffect = PrefabPathConstant::VFX_DUNGEON_BEAST_BASE_AIM_AT;

}  // namespace

void DungeonSkillPromptNode::Start() {
  // The node is started again for each use, and a true left from the last one would end it at
  // once.
  _isEnd = false;
  _listeners.Event<DungeonSkillBGClick>(&DungeonSkillPromptNode::OnBackgroundClicked);
  _listeners.Event<DungeonSkillMessageBoxResult>(&DungeonSkillPromptNode::OnAnswered);
}

void DungeonSkillPromptNode::Prompt(const char* text, bool canConfirm) {
  _runtimeId = Open<DungeonSkillUIMediator>(DungeonPromptParameter{.message = Utils::I18N(text)});
  // With canConfirm false the player has to choose by a tap; the highlighting steps pass true and
  // wait for an answer.
  RaiseEvent(DungeonSkillMessagebox(true, canConfirm));
}

void DungeonSkillPromptNode::End() {
  _listeners.End();
  // Zero means that no window is open. The id is reset as it is read, so a second End closes
  // nothing twice.
  if (_runtimeId != 0) {
    UIManager::Instance().Close(std::exchange(_runtimeId, 0));
  }
  if (_hightLight) {
    engine::Destroy(std::exchange(_hightLight, nullptr));
  }
  // Effects that are still being created are called off before the finished ones are destroyed, or
  // one could arrive after the list was emptied.
  _helper.CancelAllCreate();
  for (const auto& effect : std::exchange(_missleAimEffects, {})) {
    GameObjectCreateHelper::DestoryGameObject(effect.Get());
  }
}

void DungeonSkillPromptNode::OnBackgroundClicked() {
  const Vector3 place = Mediator().GetWorldHitPoint(Vector3(engine::Input::PointerPosition(), 0));
  const DungeonGrid& grid = Mediator().DungeonGrid();
  const auto [x, y] = grid.ConvertCellPositionToCoords(place.x, place.z);
  // The coordinates are tested before GetCell is called. A tap outside the maze reaches OnTapped
  // as null, which the steps that use the cell must handle.
  OnTapped(grid.IsValidCellCoords(x, y) ? &grid.GetCell(x, y) : nullptr);
}

void DungeonSkillPromptNode::OnAnswered(const DungeonSkillMessageBoxResult& answer) {
  if (answer.Result) {
    OnConfirmed();
  } else {
    // A refusal ends the whole skill, not just this step.
    _skill.Cancel();
  }
}

void DungeonSkillPromptNode::HighLight(const std::vector<int32_t>& cells) {
  // End destroys only the mesh held here, so a step calls this at most once for each Start.
  _hightLight = HighlightMesh::Display(Mediator().DungeonGrid(), cells, &Mediator().Root());
}

void DungeonSkillPromptNode::AimAt(Vector3 place) {
  _helper.CreateGameObject(AimEffect,
                           Weakly<engine::SceneObject*>(this, [this, place](engine::SceneObject* effect) {
                             if (effect) {
                               effect->Place().SetPosition(place);
                               // Kept so that End can remove it together with the window.
                               _missleAimEffects.emplace_back(effect);
                             }
                           }));
}

std::vector<int32_t> DungeonSkillPromptNode::CellsAround(int32_t radius) const {
  const DungeonGrid& grid = Mediator().DungeonGrid();
  const WorldCoordinate chosen = grid.CellIndex2Coord(_skill.CellIndex);
  // A negative radius stands for the whole room in RoomIndex; otherwise the square is centred on
  // CellIndex. Radius 1 around (5, 5) begins at (4, 4), has size 3 and yields 9 cells.
  const WorldCoordinate first = radius < 0 ? grid.GetRoomStart(grid.RoomIndex2Coord(_skill.RoomIndex))
                                           : chosen - WorldCoordinate(radius, radius);
  const int32_t size = radius < 0 ? grid.GridRoomSize() : 2 * radius + 1;
  std::vector<int32_t> cells;
  for (int32_t y = first.Y; y < first.Y + size; ++y) {
    for (int32_t x = first.X; x < first.X + size; ++x) {
      // The square may hang over the edge of the maze. Radius 1 around (0, 0) begins at (-1, -1),
      // and only 4 of its 9 cells are kept.
      if (grid.IsValidCellCoords(x, y)) cells.push_back(grid.CellCoord2Index(x, y));
    }
  }
  return cells;
}

void DungeonSkillSelectRoom::Start() {
  DungeonSkillPromptNode::Start();
  _rooms.clear();
  for (const DungeonRoom* room : _skill.GetAroundConnectivityRooms()) {
    // Only neighbouring rooms with monsters can be chosen.
    if (room->IsFightRoom()) _rooms.push_back(room->index);
  }
  if (_rooms.empty()) {
    Toast("dungeon_skill_no_enemies_nearby");
    // Cancel has already run End for this step, so the return is needed: a prompt opened after it
    // would stay without anyone to close it.
    _skill.Cancel();
    return;
  }
  const DungeonGrid& grid = Mediator().DungeonGrid();
  std::vector<int32_t> cells;
  for (const int32_t room : _rooms) {
    // In this mode each room gets an aiming effect, and cells stays empty so that no highlight is
    // made.
    if (displayMode == HighlightMode::MissileAim) {
      AimAt(grid.GetRoomPosition(room));
      continue;
    }
    // Takes the full square of the room: with a start of (6, 0) and a size of 3, x runs from 6 to
    // 8 and y from 0 to 2.
    const auto [startX, startY] = grid.GetRoomStart(grid.RoomIndex2Coord(room));
    for (int32_t x = startX; x < startX + grid.GridRoomSize(); ++x) {
      for (int32_t y = startY; y < startY + grid.GridRoomSize(); ++y)
        cells.push_back(grid.CellCoord2Index(x, y));
    }
  }
  if (!cells.empty()) {
    HighLight(cells);
  }
  ShowRooms();
  Prompt("dungeon_skill_room_select", false);
}

/// The window lies over the maze, so the player can't move the view to them.
void DungeonSkillSelectRoom::ShowRooms() const {
  Vector3 middle(0);
  for (const int32_t room : _rooms) {
    // Each position adds its share to the average: two rooms at x 0 and 10 give 0 + 5 = 5. Start
    // has ruled out an empty list, so the division has a count of at least 1.
    middle += Mediator().DungeonGrid().GetRoomPosition(room) / static_cast<float>(_rooms.size());
  }
  // The endless duration holds the view until End replaces it.
  Mediator().BeastDungeonCamera().FocusOn(middle, std::numeric_limits<float>::infinity());
}

void DungeonSkillSelectRoom::End() {
  DungeonSkillPromptNode::End();
  // Only a camera that is still in focus is touched. Focusing on the point it already looks at
  // swaps the endless duration for a short one without moving the view.
  if (auto& camera = Mediator().BeastDungeonCamera();
      camera.State() == BeastDungeonCamera::CameraState::Focus) {
    camera.FocusOn(camera.GetLookAtPosition(), 0.2f);  // the next steps may turn it to the chosen room
  }
}

void DungeonSkillSelectRoom::OnTapped(const DungeonCell* cell) {
  // A tap elsewhere is ignored, and the step goes on waiting.
  if (cell && std::ranges::find(_rooms, cell->RoomIndex()) != _rooms.end()) {
    _skill.RoomIndex = cell->RoomIndex();
    _skill.SetTargetPosition(Mediator().DungeonGrid().GetRoomPosition(cell->RoomIndex()));
    _isEnd = true;
  }
}

void DungeonSkillSelectCell::Start() {
  DungeonSkillPromptNode::Start();
  Prompt("dungeon_skill_room_select", false);
}

void DungeonSkillSelectCell::OnTapped(const DungeonCell* cell) {
  // A tap that misses the maze and one on a cell without a room get the same message. The step
  // stays open, so the player can try again.
  if (!cell || !Mediator().DungeonGrid().GetRoom(cell->RoomIndex())) {
    Toast("dungeon_skill_no_room");
    return;
  }
  // A room that is already open has nothing left to reveal, so it can't be chosen.
  if (Mediator().DungeonGrid().dungeonRoomManager().RoomOpened(cell->RoomIndex())) {
    Toast("dungeon_skill_known_room");
    return;
  }
  // Cell and room are both stored, because later steps may work from either. The target position
  // is that of the room, not of the tapped cell.
  _skill.CellIndex = Mediator().DungeonGrid().CellCoord2Index(cell->WorldCoordinate());
  _skill.RoomIndex = cell->RoomIndex();
  _skill.SetTargetPosition(Mediator().DungeonGrid().GetRoomPosition(cell->RoomIndex()));
  _isEnd = true;
}

/// Only walls through which a new way can be made shine: for anything else the skill would be spent in vain.
void DungeonSkillSelectWall::Start() {
  DungeonSkillPromptNode::Start();
  const DungeonGrid& grid = Mediator().DungeonGrid();
  // The walls are looked for around the squad's own room, wherever the beast of the skill may
  // stand.
  const int32_t room = grid.GetCell(Mediator().DungeonCruiseController().CurrentPosition()).RoomIndex();
  _currentUnwalkables = grid.GetDestroyable(grid.RoomIndex2Coord(room));
  std::erase_if(_currentUnwalkables, [&grid](int32_t cell) {
    return !DungeonUtils::IsWallBetweenRooms(grid, grid.CellIndex2Coord(cell));
  });
  if (_currentUnwalkables.empty()) {
    Toast("dungeon_skill_no_wall");
    // As in the choice of rooms, the step is ended here and must not open its prompt afterwards.
    _skill.Cancel();
    return;
  }
  Prompt("dungeon_skill_room_select", false);
  HighLight(_currentUnwalkables);
}

/// The shine lies on top of walls, where the floor below the finger is that of another cell.
void DungeonSkillSelectWall::OnTapped(const DungeonCell*) {
  const DungeonGrid& grid = Mediator().DungeonGrid();
  const engine::Camera& camera = *Mediator().BeastDungeonCamera().EngineCamera();
  // The tapped cell is ignored, and a ray from the pointer is tested against the shining cells
  // instead.
  const int32_t index =
      HighlightMesh::Find(grid, _currentUnwalkables, camera.ScreenRay(engine::Input::PointerPosition()));
  // A negative index means that the ray met none of them; the player may tap again.
  if (index < 0) {
    Toast("dungeon_skill_solid_wall");
    return;
  }
  _skill.CellIndex = index;
  _skill.SetTargetPosition(grid.GetCellCenter(index));
  _isEnd = true;
}

void DungeonSkillHighLightCells::Start() {
  DungeonSkillPromptNode::Start();
  Prompt("dungeon_skill_room_select_confirm", true);
  // Relies on an earlier step having set CellIndex, or RoomIndex when Radius is negative.
  HighLight(CellsAround(Radius));
}

void DungeonSkillHighLightWalls::Start() {
  DungeonSkillPromptNode::Start();
  Prompt("dungeon_skill_room_select_confirm", true);
  const DungeonGrid& grid = Mediator().DungeonGrid();
  if (displayMode == HighlightMode::MissileAim) {
    // One effect on top of the chosen wall takes the place of the highlight, so Radius plays no
    // part in this mode.
    AimAt(HighlightMesh::TopOf(grid, _skill.CellIndex));
    return;
  }
  std::vector<int32_t> cells = CellsAround(Radius);
  // Around a cell only what can be destroyed is shown. With a negative radius the whole room
  // shines, unfiltered.
  if (Radius >= 0) {
    std::erase_if(cells, [&grid](int32_t cell) {
      return !DungeonUtils::CheckCellCanDestroy(grid.CellIndex2Coord(cell), grid);
    });
  }
  HighLight(cells);
}

void DungeonSkillCheckHealth::Start() {
  const auto squad =
      DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(Mediator().DungeonGrid().DungeonData().isSecret);
  // With 80 of 100 health the step is done at once, with 100 of 100 the skill is cancelled before
  // anything is spent. A missing record counts as not hurt.
  _isEnd = squad && squad->hp < squad->max_hp;
  if (!_isEnd) {
    Toast("toast_dungeon_hp_full");
    _skill.Cancel();
  }
}

void DungeonSkillCheckTreasure::Start() {
  const DungeonGrid& grid = Mediator().DungeonGrid();
  // One treasure room that is still closed is enough; the search stops at the first.
  _isEnd = std::ranges::any_of(grid.AllRooms(), [&grid](const auto& entry) {
    return entry.second->type == DungeonRoomType::Treasure &&
           !grid.dungeonRoomManager().RoomOpened(entry.first);
  });
  if (!_isEnd) {
    Toast("dungeon_no_chest_left");
    _skill.Cancel();
  }
}

ServiceResult DungeonSkillServerConfirm::Send() {
  const int32_t isSecret = Mediator().DungeonGrid().DungeonData().isSecret;
  // Item ids begin at 1, so the -1 of a beast's skill leads to the request that names beast, skill
  // and room. An item is sent with a quantity of 1 instead.
  if (_skill.ItemID < 1) {
    return SendRequest(BeastDungeonPlayBeastSkillParameter(_skill.BeastID(), _skill.Config().InternalId,
                                                           _skill.RoomIndex, isSecret))
        .Result();
  }
  return SendRequest(BeastDungeonUseItemParameter(_skill.ItemID, 1, isSecret), {},
                     BeastDungeonBackpackDataBase::UseItemUserData{_skill.ItemID})
      .Result();
}

void DungeonSkillServerConfirm::Start() {
  // Any result but Sent cancels the skill, so the steps behind this one, which show the effect,
  // don't run.
  _isEnd = Send() == ServiceResult::Sent;
  if (!_isEnd) {
    _skill.Cancel();
  }
}

void DungeonSkillPlayAction::Start() {
  _isEnd = false;
  DungeonCruiseUnit* unit = Mediator().DungeonCruiseController().GetUnit(_skill.BeastID());
  // Falls back from the chosen target to the beast's own position, and to the origin when there is
  // no beast either.
  _skillTargetPos = _skill.TargetPosition().value_or(unit ? unit->Position() : Vector3(0));
  _unit = unit;
  // This may be null, so OnCustomEvent and Hit test it before they use it.
  _localSkillData = LocalDungeonSkillDataManager::Instance().GetDungeonSKillData(_skill.BeastID());
  if (!unit) {  // an item has no beast that would play it, nor tell of its end
    Hit();
    _isEnd = true;
    return;
  }
  // An end reported for another beast leaves the flag alone, and once it is true no later event
  // takes it back.
  _listeners.Event<DungeonSkillEndEvent>(
      [this](const DungeonSkillEndEvent& event) { _isEnd |= event.i_beast == _skill.BeastID(); });
  _listeners.Event<GameCustomEvent>(&DungeonSkillPlayAction::OnCustomEvent);
  // Called after the listeners are in place, so that events raised while the skill begins are
  // heard too.
  unit->PlaySkill(_skillTargetPos);
}

void DungeonSkillPlayAction::OnCustomEvent(const GameCustomEvent& event) {
  // Hits of other units arrive through the same event and are told apart by userData.
  if (event.userData != _unit || event.eventType != GameActionEvent::ATTACK_HIT || !_localSkillData) {
    return;
  }
  // An Effect given to the step comes before the prefab of the skill's data. An empty name plays
  // nothing.
  if (const std::string effect = Effect.value_or(_localSkillData->prefab); !effect.empty()) {
    GameVFXHelper::PlayVisualEffect(
        effect, Weakly<SimpleVisualEffect&>(this, &DungeonSkillPlayAction::OnEffectLoaded));
  }
}

void DungeonSkillPlayAction::OnEffectLoaded(SimpleVisualEffect& effect) {
  // The effect arrives after a load, and the beast or its avatar may be gone by then, so both are
  // looked up again.
  const DungeonCruiseUnit* unit = Mediator().DungeonCruiseController().GetUnit(_skill.BeastID());
  if (!unit || !unit->Avatar()) {
    return;
  }
  engine::Transform& place = effect.AttachedObject()->Place();
  // Below 1 the effect hangs on the beast's dummy0 and moves with it, with its local placement
  // reset. From 1 on it has no parent and stands at the target.
  if (_localSkillData->root < 1) {
    place.SetParent(unit->Avatar()->GetChildByName("dummy0"), false);
    place.SetLocalPosition(Vector3(0));
    place.SetLocalScale(Vector3(1));
    place.SetLocalRotation(engine::noRotation);
  } else {
    place.SetParent(nullptr);
    place.SetPosition(_skillTargetPos);
  }
  // The monsters react after hit_delay seconds, but only for an attack that uses the effect from
  // the skill's own data.
  if (!Effect && _localSkillData->is_attack >= 1) {
    Utils::ExecuteInSecs(_localSkillData->hit_delay, Weakly<>(this, &DungeonSkillPlayAction::Hit));
  }
}

void DungeonSkillPlayAction::Hit() const {
  if (!_localSkillData) {
    return;
  }
  const auto action = DungeonActionLoader::Instance().LoadGameSkill(_localSkillData->hit_action);
  const auto* ground = DungeonBattleController::Instance().Battleground();
  // Without a battleground, or with no monster list for the room, the loop below doesn't run.
  const auto monsters = ground ? ground->GetMonstersByRoom(_skill.RoomIndex) : nullptr;
  for (size_t i = 0; monsters && i < monsters->size(); ++i) {
    // A monster may be listed before its avatar exists; such a one is passed over.
    if (const auto& avatar = (*monsters)[i]->Avatar()) avatar->SetSkill(action, true, nullptr);
  }
}

void DungeonSkillRemoveWall::Start() {
  _isEnd = false;
  DungeonGrid& grid = Mediator().DungeonGrid();
  // The walls are removed before the request is sent, so the player sees the blast without
  // waiting. The answer decides whether the chain goes on or is cancelled.
  DungeonUtils::RemoveWalls(grid, grid.CellIndex2Coord(_skill.CellIndex), BombRadius, true);
  SendRequest(BeastDungeonUseBombParameter(_skill.CellIndex, grid.DungeonData().isSecret))
      .Then(this, [this] { _isEnd = true; })
      .Else(this, [this] {
        // A step that has ended must not cancel the skill, which may be in a later step by now.
        if (!_isEnd) _skill.Cancel();
      });
}

void DungeonSkillSpawnObject::Start() {
  _isEnd = false;
  _startTime = engine::Time::Now();
  _runtimeId = Open<DungeonSkillUIMediator>(DungeonPromptParameter{});  // keeps touches away
  const Vector3 place = Mediator().DungeonGrid().GetCellCenter(_skill.CellIndex);
  // The callback captures the place by value and not the node, so the effect is put in its place
  // even when the step is over.
  VisualEffectManager::Instance().Create(
      AssetName, PoolUsage::DUNGEON, nullptr,
      [place](bool success, IVisualEffect* effect) {
        if (success) effect->AttachedObject()->Place().SetPosition(place);
      },
      false);
}

void DungeonSkillSpawnObject::Update() {
  // The time runs from Start, not from the moment the effect is loaded. Started at 10 with a delay
  // of 2, the step ends at the first update after 12.
  _isEnd = engine::Time::Now() - _startTime > DelayTime;
}

void DungeonSkillMoveCamera::Start() {
  Mediator().BeastDungeonCamera().FocusOn(Mediator().DungeonGrid().GetRoomPosition(_skill.RoomIndex),
                                          duration);
  // Done at once, so the next step may begin while the camera is still on its way.
  _isEnd = true;
}

void DungeonSkillClearFog::Start() {
  Mediator().ClearFog(_skill.RoomIndex);
  _isEnd = true;
}

void DungeonSkillAffectRoom::Start() {
  // The step only announces the room and doesn't wait for what listeners make of it.
  RaiseEvent(DungeonSkillExploreRoom(_skill.RoomIndex, true));
  _isEnd = true;
}

void DungeonSkillFindRoomType::Start() {
  // No room is chosen here: the event carries a type, and finding the rooms that have it is left
  // to the listeners.
  RaiseEvent(DungeonSkillFindRoom(DungeonRoomType));
  _isEnd = true;
}
