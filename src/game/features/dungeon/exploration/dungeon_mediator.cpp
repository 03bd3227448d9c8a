// Answers the player's touches and what happens in the rooms.
#include "game/features/dungeon/exploration/dungeon_mediator.h"

#include "data/config/dungeon.h"
#include "data/db/dungeon.h"
#include "engine/camera/camera.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "framework/assets/visual_effect.h"
#include "framework/core/game_facade.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/dungeon_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/push_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/exploration/cut_scene_manager.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/exploration/room_triggers.h"
#include "game/features/dungeon/exploration/scene_battleground.h"
#include "game/features/dungeon/exploration/skills/dungeon_skill_manager.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/shell/goto_utils.h"
#include "game/ui/do_when_free.h"
#include "game/ui/sound_when_done.h"

using engine::Vector3;

// Turns taps, drags and events of the rooms into orders for the squad, requests to the server and
// windows. Tick drives either the fight or the walk, and then runs at most one of the deeds in
// _waiting, where WhenFree puts what must not open over a fight or another window. Answers to
// requests come back through callbacks, which change the grid's elements and refresh their tiles.
// Initialize creates the controllers that the gestures, events and ticks rely on, so it has to run
// before any of these arrive.
REGISTER_COMPONENT(BeastDungeonMarker);

namespace {

constexpr float SecondsBetweenDragMoves = 0.5f;

}  // namespace

DungeonMediator::DungeonMediator(BeastDungeonScene& scene)
    : _scene(&scene), _dungeonCamera(scene.MainCamera()) {}

void DungeonMediator::Initialize(std::shared_ptr<::DungeonGrid> grid, std::shared_ptr<FogOfWar> fogOfWar,
                                 engine::Transform& root) {
  _grid = std::move(grid);
  _fogOfWar = std::move(fogOfWar);
  _root = &root;
  _cruiseController = std::make_shared<::DungeonCruiseController>();
  // The parameters have been moved from and are empty by now, so the members are passed on.
  _cruiseController->Initialize(_grid, _fogOfWar, _dungeonCamera.Get());
  _dungeonSkillManager = std::make_shared<::DungeonSkillManager>(*this);
  _dungeonSkillManager->Init();
  _cutSceneManager = std::make_shared<CutSceneManager>(*this);
  _cutSceneManager->Init();
  // The fight's controller is a singleton that outlives this call. Release destroys it, and the
  // battleground of this scene must not be used by a later floor.
  DungeonBattleController::Instance().SetBattleground(std::make_shared<SceneBattleground>(*_scene));
}

void DungeonMediator::AddDragon(DungeonAvatar& avatar, int32_t i_beast) {
  _cruiseController->AddCruiseUnit(avatar, i_beast);
}

bool DungeonMediator::IsInBattle() {
  const auto& fight = DungeonBattleController::Instance();
  return fight.IsInBattle() || fight.IsPreparing();
}

void DungeonMediator::OnRegister() {
  GestureManager::Instance().AddListener(this);
  GameFacade::Instance().AddTicker(this);
  _listeners.Push(PushConstant::DUNGEON_CHANGE, &DungeonMediator::OnRoomChanged);
  _listeners.Event<BeastDungeonEnterTriggerEvent>(&DungeonMediator::OnEnterRoom);
  _listeners.Event<BeastDungeonGoNextFloorEvent>(&DungeonMediator::OnGoNextFloor);
  _listeners.Event<BeastDungeonOpenChestEvent>(&DungeonMediator::OnOpenChest);
  _listeners.Event<BeastDungeonTriggerGearEvent>(&DungeonMediator::OnTriggerGear);
  _listeners.Event(DungeonSkillManager::StartEvent, &DungeonMediator::OnSkillStart);
}

void DungeonMediator::OnRemove() {
  GestureManager::Instance().RemoveListener(this);
  GameFacade::Instance().RemoveTicker(this);
  _listeners.End();
}

void DungeonMediator::Release() {
  // Ticks, gestures and events are cut off first, so that none of them reaches a controller that
  // is already released.
  OnRemove();
  // The waiting deeds hold a pointer to this mediator, so they are dropped and not run.
  _waiting.clear();
  DungeonBattleController::Instance().Release();
  DungeonBattleController::DestroyInstance();
  _cruiseController->Release();
  _dungeonSkillManager->Release();
  _cutSceneManager->Release();
}

void DungeonMediator::Tick(float delta) {
  // The squad's units don't advance while a fight runs or gets ready, because only one of the two
  // is ticked.
  if (IsInBattle()) {
    DungeonBattleController::Instance().OnTick(delta);
  } else {
    _cruiseController->OnTick(delta);
  }
  // One deed in a tick is enough: it may open a window itself, and then the others have to wait
  // until that is closed.
  if (!_waiting.empty() && IsViewFree()) {
    const Delegate<void()> next = std::move(_waiting.front());
    // The deed leaves the queue before it runs, so a WhenFree called inside it doesn't find the
    // deed itself still waiting.
    _waiting.pop_front();
    next();
  }
}

bool DungeonMediator::IsViewFree() {
  return !IsInBattle() &&
         !UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup);
}

void DungeonMediator::WhenFree(Delegate<void()> deed) {
  // A free view alone isn't enough. With others in the queue a new deed goes behind them, so the
  // order in which they came is kept.
  if (_waiting.empty() && IsViewFree()) {
    deed();
  } else {
    _waiting.push_back(std::move(deed));
  }
}

Vector3 DungeonMediator::GetWorldHitPoint(Vector3 screenPosition) const {
  return _dungeonCamera->GetWorldHitPoint(screenPosition);
}

void DungeonMediator::OnClick(const TapGesture& gesture) {
  const Vector3 tap = gesture.position;
  // The width and the height themselves are already outside: on a screen 1920 wide, x may go from
  // 0 to just below 1920.
  if (tap.x < 0 || tap.y < 0 || tap.x >= static_cast<float>(engine::Screen::Width()) ||
      tap.y >= static_cast<float>(engine::Screen::Height())) {
    return;
  }
  const engine::Ray ray = _dungeonCamera->EngineCamera()->ScreenRay(engine::Vector2(tap));
  // The array is reused for each tap and holds ten hits at most. The span covers only those that
  // this ray has filled, so hits of an earlier tap aren't seen.
  const std::span hits(_raycastHits.data(), engine::RaycastAll(ray, _raycastHits));
  // Everything under the finger hears of the tap before a trigger can claim it. The first trigger
  // that does claim it ends the tap, without a move or an effect.
  for (const engine::RaycastHit& hit : hits) hit.collider->Object().Send("OnRaycastClick");
  for (const engine::RaycastHit& hit : hits) {
    auto* trigger = hit.collider->Get<BaseDungeonEventTrigger>();
    if (trigger && trigger->ProcessClick()) {
      return;
    }
  }
  const Vector3 place = GetWorldHitPoint(tap);
  if (!_dungeonSkillManager->SkillInUsing) {
    _cruiseController->Move2Pos(place);
  }
  // The effect depends only on the marked ground, so it also shows when a skill in use has kept
  // the squad from moving.
  if (std::ranges::any_of(hits,
                          [](const auto& hit) { return hit.collider->template Get<BeastDungeonMarker>(); })) {
    ShowTapEffect(place);
  }
}

void DungeonMediator::ShowTapEffect(Vector3 place) const {
  SoundManager::Instance().Create(PrefabPathConstant::SFX_DUNGEON_MAP_MOVEMENT_TAP, nullptr);
  VisualEffectManager::Instance().Create(
      PrefabPathConstant::VFX_SCENE_CLICK_01, PoolUsage::CITY, _root.Get(),
      [place](bool success, IVisualEffect* effect) {
        if (success) {
          engine::Transform& transform = effect->AttachedObject()->Place();
          transform.SetLocalPosition(place);
          transform.SetLocalEulerAngles({30, 45, 0});
          transform.SetLocalScale(Vector3(0.1f));
        }
      },
      true);
}

void DungeonMediator::OnDrag(const DragGesture& gesture) {
  HandleSeccsessionMove(gesture.position);
}

/// In follow mode the finger leads the squad.
void DungeonMediator::HandleSeccsessionMove(Vector3 screenPosition) {
  // After a move at 10.0 s, drags up to 10.5 s are ignored and the first one later than that is
  // taken, which limits how often ways are searched.
  if (IsInBattle() || !_scene->IsFollowCamera() || _dungeonSkillManager->SkillInUsing ||
      engine::Time::Now() - _lastDragTime <= SecondsBetweenDragMoves) {
    return;
  }
  _cruiseController->Move2Pos(GetWorldHitPoint(screenPosition));
  // Only a drag that was taken sets the time. Ignored ones don't put off the next move.
  _lastDragTime = engine::Time::Now();
}

void DungeonMediator::SimulateScreenClick(Vector3 worldPos) {
  if (!_cruiseController->HasBeastCreate() || IsInBattle()) {
    return;
  }
  const auto way =
      BeastDungeonPathUtils::GetWaypoints(*_grid, _cruiseController->CurrentPosition(), worldPos);
  // A place without a way, or with a way of one point, gives no room, so the squad is never
  // transferred to where it couldn't walk.
  const DungeonRoom* room = way && way->size() > 1 ? _grid->GetRoom(worldPos) : nullptr;
  if (room && !room->IsFightRoom() && !_grid->IsRoomIsolate(room->index) &&
      _grid->dungeonRoomManager().WasEntered(room->index)) {
    // The squad lands at the room's own position and not at the point that was tapped. Fight
    // rooms, isolated rooms and rooms not yet entered are left to walking.
    const Vector3 target = _grid->GetRoomPosition(room->index);
    _cruiseController->TransferUnits(target);
    _dungeonCamera->LookAt(target);
  } else {
    _cruiseController->Move2Pos(worldPos);
  }
}

void DungeonMediator::ClearFog(int32_t roomIndex) {
  // A room that starts at cell (14, 7) with a size of 7 covers x from 14 to 20 and y from 7 to 13.
  const auto [startX, startY] = _grid->GetRoomStart(_grid->RoomIndex2Coord(roomIndex));
  const int32_t size = _grid->GridRoomSize();
  _fogOfWar->BeginUpdateCells();
  for (int32_t x = startX; x < startX + size; ++x) {
    for (int32_t y = startY; y < startY + size; ++y) _fogOfWar->SetVisible(x, y);
  }
  _fogOfWar->EndUpdateCells();
}

void DungeonMediator::DrawPaths() const {
  _cruiseController->DrawPaths();
}

void DungeonMediator::OnEnterRoom(const BeastDungeonEnterTriggerEvent& event) {
  // Every beast has a collider that can set off the trigger. Only the leader's counts, so one
  // entry of the squad starts one fight.
  if (!event.collider || !_cruiseController->IsPlayerLeader(event.collider->Object())) {
    return;
  }
  const DungeonRoom* room = _grid->GetRoom(event.roomIndex);
  if (room && room->IsFightRoom()) {
    _cruiseController->StopMove();
    DungeonBattleController::Instance().Initialize(_grid, _cruiseController->LastRoomIndex(), room->index);
  }
}

void DungeonMediator::OnOpenChest(const BeastDungeonOpenChestEvent& event) {
  const DungeonRoom* room = _grid->GetRoom(event.roomIndex);
  const auto chest = room ? room->GetElement<DungeonElementTreasure>() : nullptr;
  const SentRequest request = PlayWhenDone(PrefabPathConstant::SFX_DUNGEON_REWARD_CLAIM,
                                           ModuleRefer::BeastDungeonModule().OpenChest(event.roomIndex));
  // A request that wasn't sent leaves the chest closed, and nothing needs to be taken back.
  if (request.Result() != ServiceResult::Sent) {
    return;
  }
  // The chest opens on the map before the server has answered, and Else below closes it again when
  // the request fails.
  SetChestActive(chest, true);
  // The index and the rewards are copied, because the event is only a reference and may be gone
  // when the answer comes. The completion is told at once; only the window waits for a free view.
  request.Then(this, [this, index = event.roomIndex, rewards = event.rewards] {
    RaiseEvent(BeastDungeonOpenChestCompleteEvent(index));
    WhenFree([rewards] { Open<BeastDungeonOpenChestUIMediator>({.treasures = rewards}); });
  });
  request.Else(this, [this, chest] { SetChestActive(chest, false); });
}

void DungeonMediator::SetChestActive(const std::shared_ptr<DungeonElementTreasure>& chest, bool isActive) {
  if (chest && _scene->GridView()) {
    chest->active = isActive;
    _scene->GridView()->RefreshTile(chest->location, false);
  }
}

/// The whole squad steps on a switch, and only the first beast throws it.
void DungeonMediator::OnTriggerGear(const BeastDungeonTriggerGearEvent& event) {
  const DungeonRoom* room = _grid->GetRoom(event.sourceRoomIndex);
  const auto gear = room ? room->GetElement<DungeonElementGear>() : nullptr;
  // The exchange sets the mark and returns the old one, so the second beast finds true and leaves.
  // A failed request clears the mark, and the switch can be thrown again.
  if (!gear || std::exchange(gear->isAsked, true)) {
    return;
  }
  SoundManager::Instance().Create(PrefabPathConstant::SFX_DUNGEON_MAP_TRIGGER_BUTTON, nullptr);
  const SentRequest request = ModuleRefer::BeastDungeonModule().UnlockGear(event.sourceRoomIndex);
  request.Then(this, [this, source = event.sourceRoomIndex, target = event.targetRoomIndex] {
    const Delegate<void()> open = [this, source, target] { OpenTreasureRoom(source, target); };
    // In a fight it runs at once, since OpenTreasureRoom then takes the branch without a cut scene
    // and has no view to wait for.
    IsInBattle() ? open() : WhenFree(open);  // behind the open bag nobody would see it
  });
  request.Else(this, [gear] { gear->isAsked = false; });
}

void DungeonMediator::OpenTreasureRoom(int32_t sourceRoom, int32_t targetRoom) {
  const int32_t before = DungeonUtils::GetTreasureRoomPreviousRoom(targetRoom, _grid->DungeonData());
  // Asked anew here, because a skill or a cut scene may have started since the request was sent.
  const bool isBusy = IsInBattle() || _dungeonSkillManager->SkillInUsing || _cutSceneManager->IsPlaying();
  if (!isBusy && _grid->dungeonRoomManager().RoomOpened(before)) {
    _cruiseController->StopMove();  // it would meet monsters while the view is elsewhere
    _cutSceneManager->PlayCutScene(CutSceneManager::OpenTreasure,
                                   CutSceneStartParameter{.roomIndex = targetRoom});
  } else {
    _grid->CloseDoor(_grid->RoomIndex2Coord(targetRoom));
    Toast("toast_dungeon_step_trigger");
  }
  // The switch itself is shown as thrown in both cases, with the cut scene or with the toast.
  const DungeonRoom* room = _grid->GetRoom(sourceRoom);
  if (const auto gear = room ? room->GetElement<DungeonElementGear>() : nullptr) {
    gear->active = true;
    _scene->GridView()->RefreshTile(gear->location, false);
  }
}

void DungeonMediator::OnGoNextFloor(const BeastDungeonGoNextFloorEvent& event) {
  // During a fight the event is dropped and not queued. Otherwise the question may wait, and
  // AskForNextFloor checks the place again.
  if (!IsInBattle()) {
    WhenFree([this, room = event.roomIndex] { AskForNextFloor(room); });
  }
}

void DungeonMediator::AskForNextFloor(int32_t room) {
  // While the question waited, the leader may have walked out of the room, and then it is no
  // longer asked.
  if (_grid->GetCell(_cruiseController->CurrentPosition()).RoomIndex() != room) {
    return;
  }
  const auto run = DBRefer::DungeonDatabase().GetMyDungeon(_grid->DungeonData().isSecret);
  const IDungeonDifficult* difficulty = run ? DungeonUtils::FindDifficult(run->i_difficult) : nullptr;
  if (!difficulty) {
    return;
  }
  // On floor 3 of 5 there is a next one. On floor 5 of 5 the comparison 5 < 5 fails, and the texts
  // for a completed region are shown; a yes leads to GoNextFloor either way.
  const bool hasNext = run->dungeon_floor < difficulty->GetLevelCount();
  Ask(hasNext ? "dungeon_explore_next_area_title" : "id_uppercase_tip",
      hasNext ? "dungeon_explore_next_area_confirm" : "dungeon_explore_region_complete_tip")
      .Buttons("id_uppercase_confirm", "id_uppercase_cancel")
      .Risky()
      .OnYes(this, &DungeonMediator::GoNextFloor);
}

/// What a chest has just brought is shown before: it would lie over the way down.
void DungeonMediator::GoNextFloor() {
  // First the screen has to be free, then fights and windows have to be over. Only then is the
  // request sent, and each later step starts from the callback of the one before: the state check,
  // the cut scene, and at its end the change of level.
  DoWhenFree(Lockable::Screen(), Weakly<>(this, [this] {
               WhenFree([this] {
                 BeastDungeonModule& module = ModuleRefer::BeastDungeonModule();
                 module.GotoNext().Then(this, [this, &module](const BaseServiceResponse& response) {
                   module.CheckState(module.IsSecret(), response.payload, Weakly<>(this, [this] {
                                       _cutSceneManager->PlayCutScene(CutSceneManager::EnterNext, {}, [] {
                                         GotoUtils::GotoNextDungeonLevel();
                                       });
                                     }));
                 });
               });
             }));
}

void DungeonMediator::OnSkillStart() {
  // The squad stops first, so the camera focuses on a leader that isn't walking out of the
  // picture.
  _cruiseController->StopMove();
  _dungeonCamera->FocusOn(_cruiseController->CurrentPosition(), _dungeonCamera->zoomDuration);
}

void DungeonMediator::OnRoomChanged(const Json& payload) {
  // A payload that isn't an object is ignored. Of the others only the room is taken over into the
  // grid.
  if (payload.IsObject()) {
    _grid->UpdateRoom(DataUtils::ToObject<DungeonChangePayload>(payload).room);
  }
}
