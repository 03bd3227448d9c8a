// The three cut scenes of a floor, and how they are played.
#include "game/features/dungeon/exploration/cut_scene_manager.h"

#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "game/features/dungeon/exploration/cut_scene_nodes.h"
#include "game/features/dungeon_run/parameters.h"

namespace {

void AddDelay(BaseCutScene& scene, float seconds) {
  scene.AddNode<cut_scene::Delay>().DeltaTime = seconds;
}

class EnterNext final : public BaseCutScene {
 public:
  // FindNextRoom has to come first: BackToDoor, PlayOpenAnim and MoveToRoomCenter all read the
  // RoomIndex that it sets.
  explicit EnterNext(DungeonMediator& mediator) : BaseCutScene(mediator) {
    AddNode<cut_scene::FindNextRoom>();
    AddNode<cut_scene::BackToDoor>();
    AddDelay(*this, 0.5f);
    AddNode<cut_scene::PlayOpenAnim>();
    AddDelay(*this, 2);
    AddNode<cut_scene::MoveToRoomCenter>();
  }
};

class LeaveEntrance final : public BaseCutScene {
 public:
  explicit LeaveEntrance(DungeonMediator& mediator) : BaseCutScene(mediator) {
    // The walk is reckoned from the leader's position, which is zero while the squad is empty, so
    // a beast has to be there before BackToDoor starts.
    AddNode<cut_scene::WaitBeastCreate>();
    AddNode<cut_scene::FindEntranceRoom>();
    AddNode<cut_scene::BackToDoor>();
    AddNode<cut_scene::PlayOpenAnim>();
    AddDelay(*this, 2);
  }
};

class OpenTreasureDoor final : public BaseCutScene {
 public:
  explicit OpenTreasureDoor(DungeonMediator& mediator) : BaseCutScene(mediator) {
    auto& camera = AddNode<cut_scene::MoveCamera>();
    camera.DeltaTime = 0.75f;
    // As long as the two pauses of 1.5 seconds below, so that the view rests on the room while its
    // fog and barriers go. No step here looks for the room: RoomIndex comes from the caller.
    camera.KeepTime = 3;
    AddNode<cut_scene::ClearFog>();
    AddDelay(*this, 1.5f);
    AddNode<cut_scene::CutNodeCloseDoor>();
    AddDelay(*this, 1.5f);
    AddNode<cut_scene::CutNodeOpenRoom>();
    AddNode<cut_scene::DisplayHighLightOnMinimap>();
  }
};

}  // namespace

void CutSceneManager::Init() {
  GameFacade::Instance().AddTicker(this);
  // Within this class a bare EnterNext or LeaveEntrance is the name string; the leading `::` picks
  // the scene type instead.
  _allCutScenes = {{EnterNext, std::make_shared<::EnterNext>(_mediator)},
                   {OpenTreasure, std::make_shared<OpenTreasureDoor>(_mediator)},
                   {LeaveEntrance, std::make_shared<::LeaveEntrance>(_mediator)}};
}

void CutSceneManager::PlayCutScene(const std::string& name,
                                   const std::optional<CutSceneStartParameter>& parameter,
                                   Delegate<void()> onComplete) {
  const auto found = _allCutScenes.find(name);
  if (found == _allCutScenes.end()) {
    return;
  }
  CloseWindow();
  _runtimeId = Open<DungeonCutSceneUIMediator>();
  const auto cutScene = found->second;
  // The scenes are built once and played again, so without a parameter the indices of the last
  // play stay until a step sets them.
  if (parameter) {
    cutScene->CellIndex = parameter->cellIndex;
    cutScene->RoomIndex = parameter->roomIndex;
  }
  _currentCut = cutScene;
  _currentComplete = std::move(onComplete);
  cutScene->Start();
}

void CutSceneManager::Tick(float) {
  const auto cutScene = _currentCut;
  if (!cutScene) {
    return;
  }
  cutScene->Update();
  // Update may have led to another scene being played. That one must keep its window and its
  // action, hence the comparison with the scene held since the start of the tick.
  if (cutScene->IsEnd() && cutScene == _currentCut) {
    _currentCut = nullptr;
    CloseWindow();
    // Emptied before the call, so that the action of a scene started from within is not
    // overwritten.
    std::exchange(_currentComplete, {})();  // may leave the dungeon, and play another one
  }
}

void CutSceneManager::CloseWindow() {
  if (_runtimeId != -1) {
    UIManager::Instance().Close(std::exchange(_runtimeId, -1));
  }
}

// A scene that is still playing is dropped without its action being run.
void CutSceneManager::Release() {
  CloseWindow();
  _currentCut = nullptr;
  for (const auto& [name, cutScene] : _allCutScenes) cutScene->Release();
  _allCutScenes.clear();
  GameFacade::Instance().RemoveTicker(this);
}
