// A shine over cells of the maze, for what the player may choose or has chosen.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/shapes.h"
#include "engine/scene/scene_object.h"

class DungeonGrid;

namespace HighlightMesh {

/// A new object below the parent; its owner destroys it. It shines through the fog, and nothing hides it.
engine::SceneObject* Display(const DungeonGrid& grid, const std::vector<int32_t>& cells,
                             engine::Transform* parent);
/// The one of these cells at which a ray points, -1 for none. What stands in front hides what lies behind it.
int32_t Find(const DungeonGrid& grid, const std::vector<int32_t>& cells, const engine::Ray& ray);
/// The middle of a cell, on top of its wall if it has one.
engine::Vector3 TopOf(const DungeonGrid& grid, int32_t cell);
/// A square for each cell.
void Generate(const DungeonGrid& grid, const std::vector<int32_t>& cells,
              std::vector<engine::Vector3>& vertices, std::vector<int>& indices);

}  // namespace HighlightMesh
