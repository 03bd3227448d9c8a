// What the rest of the game asks of the city.
#include "game/features/city/city_scene.h"

#include "data/config/rural.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/n_logger.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_mediator.h"
#include "game/features/city/city_resident.h"
#include "game/features/city/city_scene_states.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_terrain.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/residents/city_parade.h"

// Holds the loaded objects of the city and leaves the work of each phase to a state machine.
// EnterScene, ExitScene and Reset pick the next state, and Tick drives the current one. _isSoft
// links a leave to the next visit: ExitScene sets it, and EnterScene reads it to skip loading. The
// remaining methods serve the rest of the game and test that the part they need has arrived before
// they use it.
CityScene* SceneRefer::CityScene() {
  return SceneManager::Instance().GetScene<::CityScene>().get();
}

CityScene::CityScene()
    : _helper(std::make_shared<GameObjectCreateHelper>()), _cityTerrain(std::make_shared<::CityTerrain>()) {
  _stateMachine->AllowReEnter(true);
  _stateMachine->AddState(std::make_shared<CityAwakeState>(*this));
  _stateMachine->AddState(std::make_shared<CityEnableState>(*this));
  _stateMachine->AddState(std::make_shared<CityUpdateState>(*this));
  _stateMachine->AddState(std::make_shared<CityDisableState>(*this, _isSoft));
  _stateMachine->AddState(std::make_shared<CityDestoryState>(*this));
  _stateMachine->AddState(std::make_shared<CityIdleState>());
}

CityScene::~CityScene() = default;

void CityScene::EnterScene(const std::any&) {
  // A kept city still has its objects, so it goes straight to being shown; otherwise loading
  // starts from the root.
  if (_isSoft) {
    _stateMachine->ChangeState<CityEnableState>();
  } else {
    _stateMachine->ChangeState<CityAwakeState>();
  }
}

void CityScene::ExitScene(const std::any& para) {
  // The pointer form of any_cast gives null for an empty or differently typed value instead of
  // throwing, so only a bool that is true asks to keep the city. A city that was kept before may
  // be kept again even if it isn't running at this moment.
  const bool* isSoft = std::any_cast<bool>(&para);
  // A city that is half loaded is taken down.
  _isSoft = isSoft && *isSoft && (_isSoft || IsCityUpdateState());
  // _isSoft has to be settled by now, because it decides between keeping and destroying once the
  // city is hidden.
  _stateMachine->ChangeState<CityDisableState>();
}

void CityScene::SetVisible(bool visible) {
  if (engine::Camera* camera = EngineCamera()) {
    // Only the camera is switched; the city's objects stay active.
    camera->SetEnabled(visible);
  }
}

bool CityScene::Visible() const {
  return IsReady() && CityRoot->ActiveInHierarchy() && BuildingsRoot->ActiveInHierarchy();
}

void CityScene::Reset() {
  if (IsReady()) {
    // Cleared first, so that the city is thrown away after hiding and the next visit loads it
    // anew.
    _isSoft = false;
    _stateMachine->ChangeState<CityDisableState>();
  }
}

void CityScene::Tick(float delta) {
  _stateMachine->Tick(delta);
}

bool CityScene::IsCityUpdateState() const {
  return _stateMachine->IsIn<CityUpdateState>();
}

ICamera* CityScene::MainCamera() const {
  return CityRoot ? CityRoot->GetInChildren<ICamera>() : nullptr;
}
::CityCamera* CityScene::CityCamera() const {
  return CityRoot ? CityRoot->GetInChildren<::CityCamera>(true) : nullptr;
}
engine::Camera* CityScene::EngineCamera() const {
  const ICamera* camera = MainCamera();
  return camera ? camera->EngineCamera() : nullptr;
}

std::shared_ptr<CityTile> CityScene::TakeTile(int32_t i_slot) {
  const RuralSlotConfigCell* slot = ConfigRefer::RuralSlotConfig().Find(i_slot);
  if (slot == nullptr || !TilesRoot) {
    return nullptr;
  }
  // A slot with Id 1005 looks for a child named tile_1005.
  const std::string name = "tile_" + slot->Id;
  engine::Transform* place = TilesRoot->Place().Find(name);
  if (place == nullptr) {
    NLogger::Error("[CityEnableState]Tile {0} not found", name);
    return nullptr;
  }
  // The reference creates the map entry, which is filled just below. This must come after the
  // search for the place: a failed slot would otherwise leave a null entry, and hiding the city
  // calls each tile without a test.
  std::shared_ptr<CityTile>& tile = CityTilesDict[i_slot];
  if (!tile) {
    tile = CityTile::Create(place->Object());
  }
  // An existing tile gets its config again as well.
  tile->SetData(slot);
  return tile;
}

void CityScene::ShowCityFire() {
  if (VfxFireRoot) {
    VfxFireRoot->SetActive(true);
    return;
  }
  _helper->CancelAllCreate();  // one fire, however often it is asked for
  _helper->CreateGameObject(PrefabPathConstant::VFX_SCENE_CITYIMPAIRED, To<&CityScene::OnFireLoaded>(this));
}

void CityScene::OnFireLoaded(engine::SceneObject* fire) {
  // The root may have been thrown away while the fire was loading.
  if (fire != nullptr && CityRoot) {
    fire->Place().SetParent(&CityRoot->Place());
    VfxFireRoot = fire;
    fire->SetActive(true);
  } else {
    GameObjectCreateHelper::DestoryGameObject(fire);
  }
}

void CityScene::HideCityFire() {
  // A fire still on its way is cancelled too, or it would appear after being hidden.
  _helper->CancelAllCreate();
  GameObjectCreateHelper::DestoryGameObject(VfxFireRoot.Get());
  VfxFireRoot = nullptr;
}

void CityScene::UpdateParadeGround() {
  if (CityParade) {
    CityParade->UpdateParade();
  }
}

void CityScene::ShowDinoWalk() {
  if (DinoWalk) {
    DinoWalk->Show();
  }
}

void CityScene::HideDinoWalk() {
  if (DinoWalk) {
    DinoWalk->Hide();
  }
}

void CityScene::UpdateDungeonEntryVfx() {
  if (DungeonEntry) {
    DungeonEntry->Refresh();
  }
}
