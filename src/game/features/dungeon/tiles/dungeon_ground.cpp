// Lays out the floor plane.
#include "game/features/dungeon/tiles/dungeon_ground.h"

#include "engine/render/mesh_renderer.h"
#include "util/scene/object_helpers.h"

using engine::Vector3;

// Lays a floor plane below a maze and eight copies around it, so that the floor goes on beyond the
// edges. OnAwake looks up the two objects it needs by name, and without them SetData only stores
// the size. SetData clears earlier copies first, so it may be called again for another maze.
REGISTER_COMPONENT(DungeonGround);

void DungeonGround::Describe(engine::ComponentDescription<DungeonGround>& type) {
  type.Field("textureSize", &DungeonGround::textureSize);
}

void DungeonGround::OnAwake() {
  const engine::SceneObject* root = Utils::FindChild(&Object(), "p_scale_root");
  _scaleRoot = root ? &root->Place() : nullptr;
  _center = Utils::FindChild(&Object(), "p_center");
}

void DungeonGround::SetData(float mazeSize) {
  Clear();
  size = mazeSize;
  if (!_scaleRoot || !_center) {
    return;
  }
  _scaleRoot->SetLocalScale({size, 1, size});
  _center->Place().SetLocalPosition({0.5f, 0, 0.5f});
  if (auto* floor = _center->Get<engine::MeshRenderer>()) {
    // Repeats the picture instead of stretching it: 100 units at a textureSize of 40 show it 2.5
    // times.
    floor->OwnMaterial().mainTextureScale = engine::Vector2(size / textureSize);
  }
  // In sides of the maze, as the parent is scaled by the size: at 100, an x of 1.5 lies at 150.
  constexpr std::pair<float, float> places[] = {{-0.5f, 0.5f},  {1.5f, 0.5f},  {0.5f, 1.5f},  {0.5f, -0.5f},
                                                {-0.5f, -0.5f}, {1.5f, -0.5f}, {-0.5f, 1.5f}, {1.5f, 1.5f}};
  for (const auto& [x, z] : places) {
    engine::SceneObject& copy = engine::Instantiate(*_center, _scaleRoot.Get());
    copy.SetActive(true);
    copy.Place().SetLocalPosition({x, 0, z});
    _gameObjects.emplace_back(&copy);
  }
}

void DungeonGround::Clear() {
  for (const auto& object : _gameObjects) {
    if (object) engine::Destroy(object);
  }
  _gameObjects.clear();
}
