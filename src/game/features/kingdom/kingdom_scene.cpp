/*
 * Runs the kingdom map through a state machine: entering loads the map's root or reuses it, the
 * running state feeds the camera to the grid and ticks the marches, and leaving hides the map and
 * then keeps or unloads it. The states share the scene's root, camera, grid and march system,
 * which StartKingdom sets up and Unload drops. _ready tells whether these exist, and together with
 * _isSoft it decides whether an entry may skip loading. Both flags have to be right before the
 * state changes, because the next state acts on them in its Enter.
 */
#include "game/features/kingdom/kingdom_scene.h"

#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/event_manager.h"
#include "framework/core/mediator_manager.h"
#include "framework/core/n_logger.h"
#include "game/base/common_constant.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/kingdom/tiles/map_tile_views.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/units/march_pool.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/scene/touch_circle_window.h"

namespace {

constexpr const char* FIRST_VIEW = "first_view";  // a place in the player's city's stead
constexpr float RELOAD_KINDOM_TIMEOUT = 1200;  // seconds without a move, after which the map is loaded anew

GameObjectPool& MapPool() {
  return GameObjectPoolManager::Instance().GetPool(PoolUsage::MAP);
}

}  // namespace

// The leading :: is needed: inside this member the plain name KingdomScene finds the function, not
// the class.
KingdomScene* SceneRefer::KingdomScene() {
  return SceneManager::Instance().GetScene<::KingdomScene>().get();
}

/// What all states of the scene have.
class KingdomSceneState : public State {
 public:
  explicit KingdomSceneState(KingdomScene& scene) : _scene(scene) {}
  void Enter() override {}
  void Tick(float) override {}
  void Exit() override {}

 protected:
  KingdomScene& _scene;
};

class KingdomScene::KingdomAwakeState : public KingdomSceneState {
 public:
  using KingdomSceneState::KingdomSceneState;
  void Enter() override {
    _scene._ready = false;
    _scene._baseTerrainLoaded = false;
    _helper.CreateGameObject(PrefabPathConstant::GRID_MAP_SYSTEM, To<&KingdomAwakeState::OnRootLoaded>(this));
  }
  // If the player leaves before the root has arrived, the request is dropped, so that OnRootLoaded
  // doesn't start a map nobody is looking at.
  void Exit() override { _helper.CancelAllCreate(); }

 private:
  void OnRootLoaded(engine::SceneObject* root) {
    if (!root) {
      NLogger::Error("[KingdomAwakeState]Enter: Failed to load grid map root.");
      GotoUtils::TurnBackToCity();
      return;
    }
    _scene.StartKingdom(*root);
    _stateMachine->ChangeState<KingdomEnableState>();
  }

  GameObjectCreateHelper _helper;
};

class KingdomScene::KingdomEnableState : public KingdomSceneState {
 public:
  using KingdomSceneState::KingdomSceneState;

  void Enter() override {
    _scene._gridMap->Initialize();
    _scene._marchSystem->Initialize();
    _scene._root->SetActive(true);
    MediatorManager::Instance().RegisterMediator(_scene._mediator);
    // Told even if the place is the same as before. It also restarts the idle clock, which still
    // holds the time of the last visit: after a soft exit of more than 1200 seconds, the first
    // Tick would otherwise clear the map at once.
    TellLocation(_scene.LookAtLocation());
    const auto city = _scene._gotoMyCity ? ModuleRefer::PlayerModule().City() : nullptr;
    const std::any firstView = _stateMachine->StateParams().GetObject(FIRST_VIEW);
    // A place handed to EnterScene wins over the player's city. With neither, for instance when
    // _gotoMyCity is false, the camera stays where it was.
    if (const auto* place = std::any_cast<Coordinate>(&firstView)) {
      _scene.LookAt(_scene.ViewPointOf(*place));
    } else if (city) {
      _scene.LookAt(_scene.ViewPointOf(city->Location()));
    }
    GestureManager::Instance().AddListener(_scene._camera.Get());
  }

  void Tick(float delta) override {
    if (!_scene._ready || !_scene._camera) return;
    _scene._gridMap->UpdateCamera(*_scene.EngineCamera());
    _scene._marchSystem->Tick(delta);
    const Coordinate location = _scene.LookAtLocation();
    // Only a change of tile counts as a move, not each small shift of the camera. Over a kingdom
    // that isn't active neither _lookAt nor the idle clock is touched, so the last place told
    // stands.
    if (location != _lookAt && _scene._gridMap->IsKingdomActive(location.K)) TellLocation(location);
    // The blocks are cleared before the rows behind them are released. The clock then starts
    // again; without that, the map would be cleared in each following frame.
    if (engine::Time::RealSinceStartup() - _idleTimestamp > RELOAD_KINDOM_TIMEOUT) {
      _scene._gridMap->ClearAllBlocks();
      DBRefer::KingdomMapDatabase().Release();
      _idleTimestamp = engine::Time::RealSinceStartup();
    }
    // Set at the end of the first full frame, and Visible waits for it. A soft exit leaves it
    // true; the hidden root is then what makes Visible false.
    _scene._baseTerrainLoaded = true;
  }

  void Exit() override {
    GestureManager::Instance().RemoveListener(_scene._camera.Get());
    MediatorManager::Instance().RemoveMediator(KingdomMediator::NAME);
  }

 private:
  void TellLocation(const Coordinate& location) {
    _lookAt = location;
    _idleTimestamp = engine::Time::RealSinceStartup();
    RaiseEvent(KingdomLocationChanged(location));
  }

  Coordinate _lookAt;
  double _idleTimestamp = 0;
};

class KingdomScene::KingdomDisableState : public KingdomSceneState {
 public:
  using KingdomSceneState::KingdomSceneState;
  // The scene can be left or reset while the root is still loading, or when nothing is loaded,
  // hence the checks for null. Grid and marches are released on a soft exit, too;
  // KingdomEnableState initializes them again on return.
  void Enter() override {
    TouchCircleUtils::CloseKingdomTouchCircle();
    if (_scene._root) _scene._root->SetActive(false);
    if (_scene._marchSystem) _scene._marchSystem->Release();
    if (_scene._gridMap) _scene._gridMap->Release();
    // A soft exit during loading has nothing worth keeping, so it takes the same way as a full
    // one, and the next entry loads from the start.
    if (_scene._isSoft && _scene._ready) {
      _stateMachine->ChangeState<KingdomIdleState>();
    } else {
      _stateMachine->ChangeState<KingdomDestroyState>();
    }
  }
};

class KingdomScene::KingdomDestroyState : public KingdomSceneState {
 public:
  using KingdomSceneState::KingdomSceneState;
  void Enter() override {
    _scene.Unload();
    _stateMachine->ChangeState<KingdomIdleState>();
  }
};

class KingdomScene::KingdomIdleState : public KingdomSceneState {
 public:
  using KingdomSceneState::KingdomSceneState;
};

KingdomScene::KingdomScene() : _mediator(std::make_shared<KingdomMediator>(*this)) {
  _stateMachine->AllowReEnter(true);
  _stateMachine->AddState(std::make_shared<KingdomAwakeState>(*this));
  _stateMachine->AddState(std::make_shared<KingdomDestroyState>(*this));
  _stateMachine->AddState(std::make_shared<KingdomDisableState>(*this));
  _stateMachine->AddState(std::make_shared<KingdomEnableState>(*this));
  _stateMachine->AddState(std::make_shared<KingdomIdleState>(*this));
}

KingdomScene::~KingdomScene() = default;

// Accepts a bool or a Coordinate. The parameter is stored under FIRST_VIEW whatever its type,
// which also overwrites the place of an earlier entry; KingdomEnableState picks it up only if it
// is a Coordinate.
void KingdomScene::EnterScene(const std::any& para) {
  if (const bool* gotoMyCity = std::any_cast<bool>(&para)) _gotoMyCity = *gotoMyCity;
  _stateMachine->StateParams().SetObject(FIRST_VIEW, para);
  if (_isSoft && _ready) {
    _stateMachine->ChangeState<KingdomEnableState>();
  } else {
    _stateMachine->ChangeState<KingdomAwakeState>();
  }
}

// Anything other than a bool that is true means a full exit. _isSoft has to be set first, since
// KingdomDisableState reads it as soon as it is entered.
void KingdomScene::ExitScene(const std::any& para) {
  const bool* isSoft = std::any_cast<bool>(&para);
  _isSoft = isSoft && *isSoft;
  _stateMachine->ChangeState<KingdomDisableState>();
}

void KingdomScene::Reset() {
  _isSoft = false;
  _stateMachine->ChangeState<KingdomDisableState>();
}

void KingdomScene::Tick(float delta) {
  _stateMachine->Tick(delta);
}

// Switches only the camera's object. The root stays active and the states go on ticking, so
// Visible doesn't follow from this call.
void KingdomScene::SetVisible(bool visible) {
  if (engine::Camera* camera = EngineCamera()) camera->Object().SetActive(visible);
}

bool KingdomScene::Visible() const {
  return _ready && _root && _root->ActiveInHierarchy() && _baseTerrainLoaded;
}

engine::Camera* KingdomScene::EngineCamera() const {
  return _camera ? _camera->EngineCamera() : nullptr;
}

void KingdomScene::LookAt(engine::Vector3 position) {
  if (!_camera) return;
  // The camera moves first, because the mediator then asks whether the thing being placed is still
  // in reach, and if not, ends the placing.
  _camera->LookAt(position);
  _mediator->OnSentElsewhere();
}

const StaticTerrainCollection& KingdomScene::StaticTerrains() const {
  return ModuleRefer::StaticMapDataModule().PvPTerrains();
}

Coordinate KingdomScene::LookAtLocation() const {
  return _camera ? MapUtils::CalculatePositionToCoordinate(_camera->GetLookAtPosition(), StaticTerrains())
                 : Coordinate();
}

/// Near the tile's far corner, which is the middle of a city. A point on the corner itself would lie on the
/// next tile, and the coordinates above the map would name that one.
engine::Vector3 KingdomScene::ViewPointOf(const Coordinate& location) const {
  // If tiles are 10 units wide and one begins at x = 200, this gives 209.5, while 210 would belong
  // to its neighbour. LookAtLocation thus names the same tile that was asked for.
  constexpr float Inside = 0.95f;
  const StaticTerrainCollection& map = StaticTerrains();
  return MapUtils::ConvertTileCoordinateToWorldPosition(location, map) +
         engine::Vector3(map.UnitsPerTileX, 0, map.UnitsPerTileY) * Inside;
}

bool KingdomScene::IsVisibleBlocksLoaded() const {
  return _gridMap && _gridMap->IsVisibleBlocksLoaded();
}

/// Tells the pool where everything lies that can stand on the map, and builds the map around the root.
void KingdomScene::StartKingdom(engine::SceneObject& root) {
  StaticMapDataModule& data = ModuleRefer::StaticMapDataModule();
  GameObjectPool& pool = MapPool();
  const auto add = [&pool](const std::string& prefab) { pool.AddRouteMapping(prefab, prefab); };
  for (const char* name : {"kingdom_fortress_border", "kingdom_fortress_border_dynamic"}) add(name);
  for (const StaticTerrainData& terrain : data.PvPTerrains().Tiles()) add(terrain.Prefab);
  add(data.PvPTerrains().GroundPrefab);
  for (const StaticBuildingData& building : data.Buildings().All()) add(building.Prefab);
  for (const auto& entry : data.Configs().All()) add(entry->Prefab);
  for (const StaticBannerData& banner : data.Banners().All()) add(banner.Prefab);

  _root = &root;
  _gridMap = std::make_shared<GridMapSystem>(data.PvPTerrains(), std::make_unique<MapTileViewFactory>(), "",
                                             root.Place());
  _camera = root.GetInChildren<::KingdomCamera>(true);
  if (_camera) _camera->gridMap = _gridMap;
  _marchSystem = std::make_shared<::MarchSystem>(EngineCamera(), *_gridMap, root.Place());
  // Set last: Tick and a soft return take it as a promise that grid and march system exist.
  _ready = true;
}

// Undoes StartKingdom. The march system was built on the grid map and goes before it, and the
// pools are emptied only after the root has been destroyed. With _ready false, the next EnterScene
// has to load again.
void KingdomScene::Unload() {
  _marchSystem = nullptr;
  _gridMap = nullptr;
  _camera = nullptr;
  _ready = false;
  _baseTerrainLoaded = false;
  GameObjectCreateHelper::DestoryGameObject(_root.Get());
  _root = nullptr;
  MapPool().ClearCache();
  MarchPool::Shared().ClearCache();
}
