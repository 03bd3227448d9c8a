// Loads a floor, builds it, and keeps it on the device.
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "data/config/beast.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "engine/math/random.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/texture.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/cut_scene_manager.h"
#include "game/features/dungeon/exploration/dungeon_avatar.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/exploration/skills/dungeon_skill_manager.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"
#include "game/features/dungeon/tiles/dungeon_ground.h"
#include "game/features/dungeon_run/actions/local_dungeon_data.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/shell/cloud_utils.h"
#include "game/shell/goto_utils.h"
#include "util/format/player_prefs_ex.h"

using engine::Vector3;

namespace {

// Three models and the fog's texture load side by side, each arrival adds its bit to _state, and
// the complete set starts the dungeon. StartDungeon then builds grid, tiles, fog and mediator,
// restores what was saved for this run, and sends for the squad's beasts, which arrive later one
// by one. From then on Tick saves when the squad reaches another room; the end of a battle and a
// kept exit save as well. ExitScene takes everything down and resets the members, so that the
// scene can be entered again.
constexpr float FogFadeSeconds = 0.15f;

// Windows that SetupHuds has opened and ShutdownHuds has to close.
std::set<int> openHuds;

/// A squad never goes on inside a fight.
bool IsRestingPlace(const DungeonGrid& grid, Vector3 position) {
  const DungeonRoom* room = grid.GetRoom(position);
  // Outside of all rooms there is no room to ask, and such a place doesn't count either.
  return room && !room->IsFightRoom() && grid.GetCell(position).CanWalk();
}

}  // namespace

BeastDungeonScene* SceneRefer::BeastDungeonScene() {
  // The leading colons are needed: inside this method the bare name means the method, not the
  // class. The caller gets a plain pointer, which doesn't keep the scene alive.
  return SceneManager::Instance().GetScene<::BeastDungeonScene>().get();
}

void BeastDungeonScene::EnterScene(const std::any&) {
  _state = None;
  // Callbacks that remember an older number can tell that they belong to an earlier visit.
  ++_visit;
  _listeners.Event(EventConstant::BEAST_DUNGEON_BATTLE_END, &BeastDungeonScene::SaveDungeonStates);
  Load(PrefabPathConstant::BEAST_DUNGEON_SYSTEM, Root, &BeastDungeonScene::_root);
  Load(ModuleRefer::BeastDungeonModule().DungeonData()->theme->terrain, Ground, &BeastDungeonScene::_ground);
  Load("dungeon_fog_of_war", FogOfWarMesh, &BeastDungeonScene::_fogOfWarMesh);
  LoadFogPatterns();
}

void BeastDungeonScene::Load(const std::string& name, DungeonLoadState part,
                             Ref<engine::SceneObject> BeastDungeonScene::*object) {
  _helper.CreateGameObject(name, Weakly<engine::SceneObject*>(this, [=, this](engine::SceneObject* instance) {
                             // Stored before OnLoaded, because the last part to arrive starts the
                             // dungeon at once, and that uses all three objects.
                             this->*object = instance;
                             if (instance) {
                               OnLoaded(part);
                             } else {
                               // The part's bit stays unset, so the dungeon doesn't start without
                               // this model.
                               GiveUp(name);
                             }
                           }));
}

void BeastDungeonScene::LoadFogPatterns() {
  AssetManager::Instance().LoadAsset(
      DungeonConstants::FOG_OF_WAR_TEXTURE2D,
      AssetHandle::Callback::While(this, [this, visit = _visit](bool, std::shared_ptr<AssetHandle> handle) {
        const auto texture = handle ? std::dynamic_pointer_cast<engine::Texture>(handle->asset()) : nullptr;
        if (texture) {
          _fogOfWarWidth = texture->Width();
          _fogOfWarHeight = texture->Height();
          _fogOfWarTiles.clear();
          for (int y = 0; y < _fogOfWarHeight; ++y) {
            // Row by row, so pixel (x, y) lies at y * width + x: with a width of 4, pixel (1, 2)
            // is entry 9.
            for (int x = 0; x < _fogOfWarWidth; ++x) _fogOfWarTiles.push_back(texture->Pixel(x, y).a);
          }
        }
        // The alphas have been copied, so the texture is no longer needed.
        AssetManager::Instance().UnloadAsset(handle);
        // CancelAllCreate covers the models but not this load, so an answer from an earlier visit
        // must not set a bit in the present one. A missing texture still counts as loaded, unlike
        // a missing model.
        if (visit == _visit) {
          OnLoaded(FogOfWarTex2D);
        }
      }));
}

void BeastDungeonScene::OnLoaded(DungeonLoadState part) {
  // Bits are only added, so the parts may come in any order.
  _state |= part;
  if (_state == Finish && !_ready) {
    StartDungeon();
  }
}

void BeastDungeonScene::GiveUp(const std::string& missing) {
  NLogger::Error("[BeastDungeonScene] the dungeon can't be shown without {0}", missing);
  // This asks for the way back to the city but doesn't stop the caller, who has to return by
  // himself.
  GotoUtils::TurnBackToCity();
}

void BeastDungeonScene::StartDungeon() {
  const auto& data = ModuleRefer::BeastDungeonModule().DungeonData();
  const Run run = DBRefer::DungeonDatabase().GetMyDungeon(data->isSecret);
  _camera = _root->GetInChildren<BeastDungeonCamera>(true);
  if (!run || !_camera) {
    GiveUp(run ? "a camera" : "a run");
    return;
  }
  _ground->Place().SetParent(&_root->Place());
  _camera->SetScene(std::static_pointer_cast<BeastDungeonScene>(shared_from_this()));
  _camera->EnableClick(true);
  GestureManager::Instance().AddListener(_camera.Get());

  // The order matters from here on: the view needs the grid, InitFogOfWar needs both, and the
  // mediator takes the grid and the finished fog.
  _grid = std::make_shared<DungeonGrid>(data);
  _gridView = std::make_shared<DungeonGridView>();
  _gridView->Initialize(_grid, &_root->Place());
  // Marks which run this floor belongs to; SaveDungeonStates compares it before it writes.
  _floorTime = run->ctime;
  InitFogOfWar(run->ctime);
  if (auto* ground = _ground->GetInChildren<DungeonGround>(true)) {
    ground->SetData(static_cast<float>(_grid->CellWidth()) * _grid->GridCellSize());
  }
  _mediator = std::make_shared<DungeonMediator>(*this);
  _mediator->Initialize(_grid, _fogOfWar, _root->Place());
  MediatorManager::Instance().RegisterMediator(_mediator);
  // The HUD gets its mediator through the scene, so _mediator must be set by now.
  BeastDungeonUtils::SetupHuds();

  Vector3 position(0);
  const bool isKnown = RestoreState(run, position);
  if (DungeonRoom* entrance = _grid->GetRoom(_grid->StartRoomIndex())) {
    // A squad that has been here before finds the hatch closed; on a first visit it is open for
    // the cut scene below.
    entrance->hasClosedHatch = isKnown;
  }
  _camera->LookAt(position);
  LoadLocalDungeonData();
  LoadSquad(position);
  // Tick saves only after this, when the restored rooms and fog are in place and can't be
  // overwritten by a half-built floor.
  _ready = true;
  CloudUtils::Uncover(Weakly<>(this, [this, isKnown] {
    const auto begin = [] { RaiseEvent(EventConstant::TUTORIAL_DUNGEON_START); };
    // The player may have left while the clouds parted, and then there is no mediator to play the
    // scene.
    if (!isKnown && _mediator) {
      _mediator->cutSceneManager().PlayCutScene(CutSceneManager::LeaveEntrance, {}, begin);
    } else {
      begin();
    }
  }));
}

void BeastDungeonScene::InitFogOfWar(int64_t timestamp) {
  _fogOfWar = std::make_shared<FogOfWar>();
  _fogOfWar->Initialize(_grid->CellWidth(), _grid->CellWidth());
  _gridView->FollowFog(_fogOfWar);
  const float height = _grid->DungeonData().theme->fogHeight;
  const float side = static_cast<float>(_grid->CellWidth()) * _grid->GridCellSize();
  engine::Transform& place = _fogOfWarMesh->Place();
  place.SetParent(&_root->Place());
  // Half a cell back, so that cell 0 is centred on the origin: with cells of 2 and a width of 100
  // the mesh reaches from -1 to 199.
  place.SetLocalPosition({-_grid->GridCellSize() / 2, height, -_grid->GridCellSize() / 2});
  place.SetLocalScale({side, 1, side});  // its mesh is a square of 1, from its corner
  auto* renderer = _fogOfWarMesh->GetInChildren<engine::MeshRenderer>(true);
  const auto* holder = _fogOfWarMesh->GetInChildren<MaterialHolder>(true);
  // Without a renderer the fog isn't drawn, but its cells are still kept and saved.
  if (renderer) {
    _fogOfWarView = std::make_shared<FogOfWarView>();
    _fogOfWarView->Initialize(
        _fogOfWar, _fogOfWarTiles, _fogOfWarWidth, _fogOfWarHeight, renderer->SharedMaterial(),
        holder && !holder->materials.empty() ? holder->materials.front() : nullptr, FogFadeSeconds);
  }
  const auto saved = DungeonUtils::LoadFogOfWar(_grid->DungeonData().isSecret, timestamp);
  if (!saved) {
    return;
  }
  _fogOfWar->BeginUpdateCells();
  for (size_t y = 0; y < saved->size(); ++y) {
    const std::vector<uint8_t>& row = (*saved)[y];
    for (size_t x = 0; x < row.size(); ++x) {
      // The outer index is y and the inner one x. Cells with another value than 1 are left as
      // Initialize made them.
      if (row[x] == 1) _fogOfWar->SetVisible(static_cast<int32_t>(x), static_cast<int32_t>(y));
    }
  }
  _fogOfWar->EndUpdateCells();
}

bool BeastDungeonScene::RestoreState(const Run& run, Vector3& position) {
  const auto state = DungeonUtils::LoadDungeonState(run->is_secret, run->ctime);
  position = state ? Vector3(state->x, state->y, state->z) : _grid->GetStartPosition();
  // The saved place is checked again against the present grid; a fight room or a blocked cell
  // sends the squad to the start.
  if (!IsRestingPlace(*_grid, position)) {
    position = _grid->GetStartPosition();
  }
  // Without a saved state only the start room is open. With {1, 3} saved and {3, 4} explored on
  // the server, the rooms become {1, 3, 4}.
  std::vector<int32_t> opened = state ? state->openRooms : std::vector<int32_t>{_grid->StartRoomIndex()};
  // What the server knows is opened too, in case the file is from another time or damaged.
  for (const int32_t room : _grid->DungeonData().maze_ext.explored_list) {
    if (std::ranges::find(opened, room) == opened.end()) opened.push_back(room);
  }
  if (!opened.empty()) {
    _grid->dungeonRoomManager().InitOpenRooms(std::move(opened));
  }
  for (const int32_t room : state ? state->enteredRooms : std::vector<int32_t>()) {
    _grid->dungeonRoomManager().Enter(room);
  }
  // Tells whether a saved state was found, not whether its position could be used.
  return state.has_value();
}

void BeastDungeonScene::LoadSquad(Vector3 position) {
  const auto progress = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(_grid->DungeonData().isSecret);
  if (!progress) {
    NLogger::Error("beast_dungeon is null");
    return;
  }
  for (const auto& [slot, beast] : progress->GetSlot2BeastMap()) {
    // Slots without a beast are passed over.
    if (beast > 0) LoadBeast(static_cast<int32_t>(beast), position);
  }
}

void BeastDungeonScene::LoadBeast(int32_t i_beast, Vector3 position) {
  const auto* row = ConfigRefer::BeastConfig().Find(i_beast);
  if (!row) {
    NLogger::Error("找不到巨兽配置 {0}", i_beast);  // no row for this beast
    return;
  }
  // Place and number are captured by value, since the model arrives after this call's arguments
  // are gone.
  _helper.CreateGameObject(row->DungeonModel, &_root->Place(),
                           Weakly<engine::SceneObject*>(this, [=, this](engine::SceneObject* model) {
                             OnBeastLoaded(i_beast, position, model);
                           }));
}

void BeastDungeonScene::OnBeastLoaded(int32_t i_beast, Vector3 position, engine::SceneObject* model) {
  auto* avatar = model ? model->Get<DungeonAvatar>() : nullptr;
  if (!avatar) {
    NLogger::Error("巨兽上缺组件 DungeonAvatar");  // the beast lacks this component
    return;
  }
  // Has to come before the beast is entered below: the empty map is what marks the first to
  // arrive, and only that one carries the light.
  if (_dragonMap.empty()) {
    TryAddLight(model->Place());
  }
  _dragonMap[i_beast] = avatar;
  // Beside the others, towards the middle of their room: behind its door there may be monsters.
  engine::Random& random = engine::SharedRandom();
  const DungeonRoom* room = _grid->GetRoom(position);
  const Vector3 middle = room ? _grid->GetRoomPosition(room->index) : position;
  // The random number gives the distance and the middle gives the sign: from x = 40 with the
  // middle at 30, a 7 becomes -7.
  const float x = std::copysign(static_cast<float>(random.Range(0, 15)), middle.x - position.x);
  const float z = std::copysign(static_cast<float>(random.Range(0, 15)), middle.z - position.z);
  avatar->SetPosition(position);
  // Tries both directions together, then x alone, then z alone. If no such cell can be walked on,
  // the beast stays at the shared position set above.
  for (const Vector3 aside : {Vector3(x, 0, z), {x, 0, 0}, {0, 0, z}}) {
    if (_grid->GetCell(position + aside).CanWalk()) {
      avatar->SetPosition(position + aside);
      break;
    }
  }
  _mediator->AddDragon(*avatar, i_beast);
  // Until a beast was there the camera had nothing to follow, so the choice is applied again with
  // each arrival.
  SetViewMode(IsFollowCamera());
}

void BeastDungeonScene::TryAddLight(engine::Transform& parent) {
  const std::string& light = _grid->DungeonData().theme->beastLight;
  if (!light.empty()) {
    _helper.CreateGameObject(light, &parent, {});
  }
}

void BeastDungeonScene::ExitScene(const std::any& para) {
  // The pointer form of the cast gives null for an empty or different value instead of throwing,
  // so only an explicit true keeps the run's state.
  const bool* isKept = std::any_cast<bool>(&para);
  if (isKept && *isKept && _mediator) {
    _mediator->DungeonSkillManager().FinishSkill();  // its rooms are kept, too
  }
  BeastDungeonUtils::ShutdownHuds();
  if (isKept && *isKept) {
    // Must happen while mediator, grid and fog still exist, as SaveDungeonStates reads all three.
    SaveDungeonStates();
  }
  ++_visit;
  // Models still on their way would otherwise arrive in a scene that has been taken down.
  _helper.CancelAllCreate();
  if (_camera) {
    GestureManager::Instance().RemoveListener(_camera.Get());
  }
  // The member is emptied first, so whatever Release sets off no longer finds the mediator here.
  if (const auto mediator = std::exchange(_mediator, nullptr)) {
    mediator->Release();
    MediatorManager::Instance().RemoveMediator(DungeonMediator::NAME);
  }
  if (const auto view = std::exchange(_gridView, nullptr)) {
    view->Release();  // its tiles go back to the pool before that is cleared
  }
  if (const auto view = std::exchange(_fogOfWarView, nullptr)) {
    view->Release();
  }
  for (const auto& [beast, avatar] : _dragonMap) {
    if (avatar) avatar->Release();
  }
  _dragonMap.clear();
  for (auto* object : {&_root, &_ground, &_fogOfWarMesh}) {
    GameObjectCreateHelper::DestoryGameObject(std::exchange(*object, nullptr).Get());
  }
  GameObjectPoolManager::Instance().GetPool(PoolUsage::DUNGEON).ClearCache();
  _grid = nullptr;
  _fogOfWar = nullptr;
  _camera = nullptr;
  _ready = false;
  // No room counts as saved, so the next visit saves at its first resting room.
  _savedRoom = -1;
  _state = None;
  _listeners.End();
}

/// The game may end at any moment, without another word.
void BeastDungeonScene::SaveInNewRoom() {
  const DungeonCruiseController& squad = _mediator->DungeonCruiseController();
  const DungeonRoom* room = squad.HasBeastCreate() ? _grid->GetRoom(squad.CurrentPosition()) : nullptr;
  // Fight rooms leave _savedRoom alone: going from room 3 into fight room 4 and back to 3 causes
  // no further save here.
  if (room && room->index != _savedRoom && !room->IsFightRoom()) {
    _savedRoom = room->index;
    SaveDungeonStates();
  }
}

void BeastDungeonScene::SaveDungeonStates() {
  const Run run = _grid ? DBRefer::DungeonDatabase().GetMyDungeon(_grid->DungeonData().isSecret) : nullptr;
  // If another run has begun meanwhile, its time differs from _floorTime, and this floor's rooms
  // must not be stored under it.
  if (!run || !_mediator || run->ctime != _floorTime ||
      !_mediator->DungeonCruiseController().HasBeastCreate()) {
    return;  // while the squad's models load, it stands nowhere
  }
  Vector3 position = _mediator->DungeonCruiseController().CurrentPosition();
  // Only the position falls back to the start; open rooms and fog are saved as they are.
  if (!IsRestingPlace(*_grid, position)) {
    position = _grid->GetStartPosition();
  }
  DungeonUtils::SaveDungeonState({.x = position.x,
                                  .y = position.y,
                                  .z = position.z,
                                  .openRooms = _grid->dungeonRoomManager().OpenRooms(),
                                  .enteredRooms = _grid->dungeonRoomManager().EnteredRooms()},
                                 run->is_secret, run->ctime);
  DungeonUtils::SaveFogOfWar(*_fogOfWar, run->is_secret, run->ctime);
}

void BeastDungeonScene::Tick(float delta) {
  if (_gridView && _camera) {
    _gridView->UpdateCamera(_camera->EngineCamera());
  }
  if (_fogOfWarView) {
    _fogOfWarView->OnTick(delta);
  }
  // The camera and fog above are served as soon as they exist, but saving waits for the whole
  // floor.
  if (_ready && _mediator) {
    SaveInNewRoom();
  }
}

void BeastDungeonScene::SetVisible(bool visible) {
  if (_camera && _camera->EngineCamera()) {
    // Only the camera is switched; the dungeon stays built and Tick goes on.
    _camera->EngineCamera()->SetEnabled(visible);
  }
}

bool BeastDungeonScene::Visible() const {
  return _ready && _root && _root->ActiveInHierarchy();
}

bool BeastDungeonScene::IsFollowCamera() const {
  // Following is on until the player has chosen otherwise.
  return PlayerPrefsEx::GetIntByUid(FollowCameraKey, 1) > 0;
}

void BeastDungeonScene::SetIsFollowCamera(bool follow) {
  // Stored before it is applied, because OnBeastLoaded reads it again for beasts that arrive
  // later.
  PlayerPrefsEx::SetIntByUid(FollowCameraKey, follow ? 1 : 0);
  SetViewMode(follow);
}

void BeastDungeonScene::SetViewMode(bool follow) {
  if (_camera) {
    const auto first = follow && !_dragonMap.empty() ? _dragonMap.front().second : nullptr;
    // SetFollowTarget also puts the camera into Idle, so a call here breaks off a running focus.
    _camera->SetFollowTarget(first ? &first->Place() : nullptr);
  }
}

void BeastDungeonScene::DrawGrid(bool showGrid, bool showDisc) const {
  if (_grid) {
    _grid->DebugDrawInfo(showGrid, showDisc);
  }
}

void BeastDungeonScene::DrawPaths() const {
  if (_mediator) {
    _mediator->DrawPaths();
  }
}

void BeastDungeonScene::DrawFogOfWar(bool show) const {
  if (show && _fogOfWar) {
    // The grid needs no check of its own: it is made before the fog and cleared together with it.
    _fogOfWar->DrawDebugInfo(_grid->GridCellSize());
  }
}

void BeastDungeonScene::DrawFieldOfView(bool show) const {
  if (show && _mediator) {
    _mediator->DungeonCruiseController().DrawFieldOfView();
  }
}

void BeastDungeonScene::DrawAStarTraverse(bool show) const {
  if (show && _mediator) {
    _mediator->DungeonCruiseController().DrawAStarTraverse();
  }
}

void BeastDungeonUtils::SetupHuds() {
  SoundManager::Instance().PlayBGM(PrefabPathConstant::BGM_KINGDOM);
  openHuds.insert(
      Open<BeastDungeonHudUIMediator>({.dungeonMediator = SceneRefer::BeastDungeonScene()->Mediator()}));
  openHuds.insert(UIManager::Instance().Open(UINameConstant::HudMiniChatMediator));
}

void BeastDungeonUtils::ShutdownHuds() {
  // The set is emptied before the first window closes, so a second call finds nothing left to
  // close.
  for (const int window : std::exchange(openHuds, {})) UIManager::Instance().Close(window);
}
