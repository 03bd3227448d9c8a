// Beast materials come in levels and types. Each is made from the one of its type a level below.
#pragma once

#include <cstdint>
#include <optional>

#include "game/features/inventory/items/recipe.h"

namespace BeastMaterials {

/// 0 for an item that is no material.
int32_t LevelOf(int32_t itemId);
/// The material that it is made from; 0 for none.
int32_t LowerOf(int32_t itemId);
std::optional<Recipe> RecipeOf(int32_t itemId);

}  // namespace BeastMaterials
