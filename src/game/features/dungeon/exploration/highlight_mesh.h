// A shine over cells of the maze, for what the player may choose or has chosen.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/vector.h"
#include "engine/scene/scene_object.h"

class DungeonGrid;

namespace HighlightMesh {

/// A new object below the parent; its owner destroys it.
engine::SceneObject* Display(const DungeonGrid& grid, const std::vector<int32_t>& cells,
                             engine::Transform* parent);
/// The middle of a cell, on top of its wall if it has one.
engine::Vector3 TopOf(const DungeonGrid& grid, int32_t cell);
/// A square for each cell.
void Generate(const DungeonGrid& grid, const std::vector<int32_t>& cells,
              std::vector<engine::Vector3>& vertices, std::vector<int>& indices);

}  // namespace HighlightMesh
