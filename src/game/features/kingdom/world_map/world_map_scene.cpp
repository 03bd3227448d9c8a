// Builds the board, and gives tiles to the kingdoms that come into view.
#include "game/features/kingdom/world_map/world_map_scene.h"

#include <set>

#include "engine/render/mesh_renderer.h"
#include "framework/assets/game_object_create_helper.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"
#include "game/features/kingdom/parameters.h"
#include "game/features/kingdom/world_map/world_map_camera.h"
#include "game/features/kingdom/world_map/world_map_utils.h"
#include "game/features/kingdom/world_map/world_map_wonder_tile.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/features/player/player_module.h"

// Keeps tiles only for the kingdoms in view. Each viewport event from the camera is turned into a
// set of kingdom ids, which is compared with the tiles shown: shells of kingdoms that left go to a
// pool, and newcomers take shells from it. A shell loads its tile once and then carries it from
// kingdom to kingdom. The scene creates the board, initializes it, and releases it before
// destroying its object.
REGISTER_COMPONENT(WorldMapSystem);

namespace {

/// Those that are open and that the client knows.
std::set<int64_t> KingdomsIn(const engine::Bounds& viewport) {
  const WorldModule& world = ModuleRefer::WorldModule();
  // Rounding outwards takes in cells that are only partly in view. If the radius were 4, a view
  // from -5 to 5 would cover the cells -2 to 2.
  const glm::ivec2 first(glm::floor(viewport.Min() / WorldMapUtils::Radius));
  const glm::ivec2 last(glm::ceil(viewport.Max() / WorldMapUtils::Radius));
  std::set<int64_t> kids;
  for (int32_t x = first.x; x <= last.x; ++x) {
    for (int32_t y = first.y; y <= last.y; ++y) {
      const int64_t kid = HelixArrayCalaculater::GetIndex(x, y);
      if (world.IsKingdomActive(kid) && world.FindKingdomByID(kid)) kids.insert(kid);
    }
  }
  return kids;
}

}  // namespace

// Owns its tile: the destructor destroys the object, so a shell that is dropped leaves nothing on
// the board.
class WorldMapSystem::WonderTileShell : public Managed {
 public:
  explicit WonderTileShell(engine::Transform& tileRoot) : _tileRoot(&tileRoot) {}
  ~WonderTileShell() override {
    if (_wonderTile) GameObjectCreateHelper::DestoryGameObject(&_wonderTile->Object());
  }

  /// Null hides the tile.
  void Show(std::shared_ptr<ActiveKingdom> kingdom) {
    // Stored even while the tile is loading, so OnLoaded applies the latest call: another kingdom,
    // or null if the shell went back to the pool meanwhile.
    _data = std::move(kingdom);
    if (_wonderTile) {
      Update();
    } else if (_data && !std::exchange(_isLoading, true)) {
      // The test above sets the loading flag, so repeated calls start one load. A shell without a
      // kingdom starts none.
      _helper.CreateGameObject("wonder_tile", _tileRoot.Get(), To<&WonderTileShell::OnLoaded>(this));
    }
  }

 private:
  void OnLoaded(engine::SceneObject* tile) {
    // Reset even if the load gave nothing, so the next Show with a kingdom tries again.
    _isLoading = false;
    _wonderTile = tile ? tile->Get<WorldMapWonderTile>() : nullptr;
    if (_wonderTile) Update();
  }

  void Update() {
    _wonderTile->Object().SetActive(_data != nullptr);
    _wonderTile->FeedData(_data);
  }

  Ref<engine::Transform> _tileRoot;
  GameObjectCreateHelper _helper;
  bool _isLoading = false;
  Ref<WorldMapWonderTile> _wonderTile;
  std::shared_ptr<ActiveKingdom> _data;
};

void WorldMapSystem::Describe(engine::ComponentDescription<WorldMapSystem>& type) {
  type.Field("camera", &WorldMapSystem::_mainCamera);
  type.Field("background", &WorldMapSystem::_background);
}

void WorldMapSystem::Initialize() {
  GestureManager::Instance().AddListener(_mainCamera.Get());
  // The listeners must be in place before the camera calls below, whose viewport events bring in
  // the first tiles.
  _listeners.Event<WorldMapViewportChangedEvent>(&WorldMapSystem::OnViewportChanged);
  _listeners.Event<WorldMapUpdateEvent>(&WorldMapSystem::OnWorldMapUpdate);
  FitBackground();
  // Measured after FitBackground, so the camera gets the bounds of the scaled sea.
  _mainCamera->UpdateCameraBounds(_background->WorldBounds());
  CenterOnKingdom(ModuleRefer::PlayerModule().Kid());
}

/// The sea grows with the rings of kingdoms, and its picture repeats.
void WorldMapSystem::FitBackground() {
  const auto newest = static_cast<int32_t>(ModuleRefer::WorldModule().MaxKid);
  // At least two rings, plus two more as a margin: if the newest kingdom lies in ring 1, the sea
  // reaches 4 radii from the centre, and for ring 5 it reaches 7.
  const int32_t rings = std::max(2, HelixArrayCalaculater::GetLoopIndex(newest));
  const float reach = static_cast<float>(rings + 2) * WorldMapUtils::Radius;
  const engine::Vector2 factor = reach / engine::Vector2(_background->WorldBounds().Max());
  // Replaces the scale, while the factor is relative to the bounds measured just before. It
  // therefore has to run on the template's own scale, once per board; a second run would get a
  // factor near 1 and shrink the sea again.
  _background->Place().SetLocalScale({2 * factor.x, 1, factor.y});
  _background->OwnMaterial().mainTextureScale = factor;
}

// Has to run before the object is destroyed, so that neither the gesture manager nor an event
// still calls the board or its camera.
void WorldMapSystem::Release() {
  _lastVisibleKingdoms.clear();
  _wonderPool.clear();
  GestureManager::Instance().RemoveListener(_mainCamera.Get());
  _listeners.End();
}

void WorldMapSystem::CenterOnKingdom(int64_t kid) {
  const WorldCoordinate zone = ModuleRefer::WorldModule().GetCoordinateByWorldId(kid);
  _mainCamera->CenterOnPosition(WorldMapUtils::GetPosition(zone.X, zone.Y));
}

/// Kingdoms that were not known before come into view, wherever the player looks by now.
void WorldMapSystem::OnWorldMapUpdate() {
  for (const auto& [kid, shell] : _lastVisibleKingdoms)
    shell->Show(ModuleRefer::WorldModule().FindKingdomByID(kid));
  // Raises a viewport event although nothing moved, which makes OnViewportChanged add the new
  // kingdoms. It stands after the loop because that handler changes the map being walked.
  _mainCamera->UpdateCameraBounds(_background->WorldBounds());
}

void WorldMapSystem::OnViewportChanged(const WorldMapViewportChangedEvent& event) {
  const std::set<int64_t> visible = KingdomsIn(event.viewport);
  // Runs before new shells are taken, so a kingdom entering as another leaves can use the freed
  // shell. The pool gets its own shared pointer before the entry is erased.
  std::erase_if(_lastVisibleKingdoms, [&](const auto& entry) {
    if (visible.contains(entry.first)) return false;
    _wonderPool.emplace_back(entry.second)->Show(nullptr);
    return true;
  });
  for (const int64_t kid : visible) {
    // The index operator inserts an empty shell for a new kingdom. One that was already in view
    // keeps its shell and isn't fed again, which keeps dragging cheap.
    if (Shell& shell = _lastVisibleKingdoms[kid]; !shell) {
      shell = TakeShell();
      shell->Show(ModuleRefer::WorldModule().FindKingdomByID(kid));
    }
  }
}

WorldMapSystem::Shell WorldMapSystem::TakeShell() {
  if (_wonderPool.empty()) return std::make_shared<WonderTileShell>(Place());
  Shell shell = std::move(_wonderPool.back());
  _wonderPool.pop_back();
  return shell;
}

void WorldMapScene::EnterScene(const std::any&) {
  ModuleRefer::WorldModule().LoadAllMapData();
  engine::SceneObject* root = GameObjectCreateHelper::CreateTemplateGameObject(
      PrefabPathConstant::TEMPLATE_WORLD_MAP_SYSTEM, nullptr);
  // Without a template or its component the board stays null and Visible gives false, yet the
  // window still opens.
  _worldMapSystem = root ? root->Get<WorldMapSystem>() : nullptr;
  if (_worldMapSystem) _worldMapSystem->Initialize();
  _runtimeId = Open<WorldMapUIMediator>();
}

void WorldMapScene::ExitScene(const std::any&) {
  // Both members are emptied as they are read, so a second exit does nothing.
  if (const auto board = std::exchange(_worldMapSystem, nullptr)) {
    board->Release();
    GameObjectCreateHelper::DestoryGameObject(&board->Object());
  }
  if (_runtimeId > 0) UIManager::Instance().Close(std::exchange(_runtimeId, 0));
}
