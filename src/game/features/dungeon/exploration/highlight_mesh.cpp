// Builds the shine over chosen cells.
#include "game/features/dungeon/exploration/highlight_mesh.h"

#include <limits>

#include "engine/render/mesh_renderer.h"
#include "framework/assets/asset_manager.h"
#include "game/features/dungeon/maze/dungeon_grid.h"

using engine::Vector3;

// Only walls are raised; every other type of cell stays at floor level. Find and Generate both
// rely on this height, which keeps the place that can be hit in line with the square that is
// drawn.
Vector3 HighlightMesh::TopOf(const DungeonGrid& grid, int32_t cell) {
  constexpr float heightOfWalls = 6.8f;
  const bool isWall = grid.GetCell(cell).CellType() == DungeonCellType::Wall;
  return grid.GetCellCenter(cell) + Vector3(0, isWall ? heightOfWalls : 0, 0);
}

int32_t HighlightMesh::Find(const DungeonGrid& grid, const std::vector<int32_t>& cells,
                            const engine::Ray& ray) {
  const float half = grid.GridCellSize() / 2;
  int32_t nearest = -1;
  float shortest = std::numeric_limits<float>::infinity();
  for (const int32_t cell : cells) {
    // Each cell becomes a box from the floor to its top. With a cell size of 2 and a wall centred
    // at (5, 0, 7), it reaches from (4, 0, 6) to (6, 6.8, 8). For other cells the box is flat.
    const Vector3 foot = grid.GetCellCenter(cell) - Vector3(half, 0, half);
    const Vector3 top = TopOf(grid, cell) + Vector3(half, 0, half);
    const auto distance = engine::Bounds::FromCorners(foot, top).Raycast(ray);
    // At equal distances the cell that comes earlier in the list is kept.
    if (distance && *distance < shortest) {
      shortest = *distance;
      nearest = cell;
    }
  }
  return nearest;
}

void HighlightMesh::Generate(const DungeonGrid& grid, const std::vector<int32_t>& cells,
                             std::vector<Vector3>& vertices, std::vector<int>& indices) {
  vertices.clear();
  indices.clear();
  const float half = grid.GridCellSize() / 2;
  for (const int32_t cell : cells) {
    // Squares share no vertices, so the indices of each start at the number of vertices so far.
    const int first = static_cast<int>(vertices.size());
    const Vector3 middle = TopOf(grid, cell);
    for (const Vector3 corner :
         {Vector3(-half, 0, -half), {half, 0, -half}, {half, 0, half}, {-half, 0, half}}) {
      vertices.push_back(middle + corner);
    }
    // Two triangles share the diagonal from the first to the third corner. The second cell starts
    // at 4 and gets 4, 5, 6 and 4, 6, 7.
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }
}

engine::SceneObject* HighlightMesh::Display(const DungeonGrid& grid, const std::vector<int32_t>& cells,
                                            engine::Transform* parent) {
  std::vector<Vector3> vertices;
  std::vector<int> indices;
  // Generate adds exactly four vertices and six indices for each cell. An empty list still leads
  // to an object, with an empty mesh.
  vertices.reserve(4 * cells.size());
  indices.reserve(6 * cells.size());
  Generate(grid, cells, vertices, indices);
  const auto mesh = std::make_shared<engine::Mesh>("hightLight");
  mesh->SetVertices(vertices);
  mesh->SetTriangles(indices);
  engine::SceneObject& object = engine::SceneObject::Create("hightLight");
  object.Place().SetParent(parent);
  // The vertices already hold the full positions of the cells, so the object must add no offset of
  // its own.
  object.Place().SetPosition(Vector3(0));
  object.Add<engine::MeshFilter>().mesh = mesh;
  auto& renderer = object.Add<engine::MeshRenderer>();
  renderer.SetMaterial(AssetManager::Instance().LoadMaterial("DungeonSkillHighLight"));
  renderer.sortingLayer = engine::SortingLayer::ByName("Foreground");
  renderer.sortingOrder = 1;  // the fog itself has 0
  return &object;
}
