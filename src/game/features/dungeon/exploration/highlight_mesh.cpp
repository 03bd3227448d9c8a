// Builds the shine over chosen cells.
#include "game/features/dungeon/exploration/highlight_mesh.h"

#include "engine/render/mesh_renderer.h"
#include "framework/assets/asset_manager.h"
#include "game/features/dungeon/maze/dungeon_grid.h"

using engine::Vector3;

Vector3 HighlightMesh::TopOf(const DungeonGrid& grid, int32_t cell) {
  constexpr float heightOfWalls = 6.8f;
  const bool isWall = grid.GetCell(cell).CellType() == DungeonCellType::Wall;
  return grid.GetCellCenter(cell) + Vector3(0, isWall ? heightOfWalls : 0, 0);
}

void HighlightMesh::Generate(const DungeonGrid& grid, const std::vector<int32_t>& cells,
                             std::vector<Vector3>& vertices, std::vector<int>& indices) {
  vertices.clear();
  indices.clear();
  const float half = grid.GridCellSize() / 2;
  for (const int32_t cell : cells) {
    const int first = static_cast<int>(vertices.size());
    const Vector3 middle = TopOf(grid, cell);
    for (const Vector3 corner :
         {Vector3(-half, 0, -half), {half, 0, -half}, {half, 0, half}, {-half, 0, half}}) {
      vertices.push_back(middle + corner);
    }
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }
}

engine::SceneObject* HighlightMesh::Display(const DungeonGrid& grid, const std::vector<int32_t>& cells,
                                            engine::Transform* parent) {
  std::vector<Vector3> vertices;
  std::vector<int> indices;
  vertices.reserve(4 * cells.size());
  indices.reserve(6 * cells.size());
  Generate(grid, cells, vertices, indices);
  const auto mesh = std::make_shared<engine::Mesh>("hightLight");
  mesh->SetVertices(vertices);
  mesh->SetTriangles(indices);
  engine::SceneObject& object = engine::SceneObject::Create("hightLight");
  object.Place().SetParent(parent);
  object.Place().SetPosition(Vector3(0));
  object.Add<engine::MeshFilter>().mesh = mesh;
  object.Add<engine::MeshRenderer>().SetMaterial(
      AssetManager::Instance().LoadMaterial("DungeonSkillHighLight"));
  return &object;
}
