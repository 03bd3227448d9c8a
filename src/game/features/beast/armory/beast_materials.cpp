// Finds a material's place in the table, and its recipe.
#include "game/features/beast/armory/beast_materials.h"

#include "data/config/beast_equipment.h"
#include "data/config/items.h"

namespace BeastMaterials {

// Both values start at 0, so an item that the table does not fill in has level 0; real levels
// begin at 1.
int32_t LevelOf(int32_t itemId) {
  int32_t level = 0, type = 0;
  ConfigRefer::BeastMaterialTypeLevelConfig().GetBeastMaterialInfo(itemId, level, type);
  return level;
}

int32_t LowerOf(int32_t itemId) {
  const BeastMaterialTypeLevelConfig& materials = ConfigRefer::BeastMaterialTypeLevelConfig();
  int32_t level = 0, type = 0;
  materials.GetBeastMaterialInfo(itemId, level, type);
  // Stays within the type: level 3 of type 2 leads to level 2 of type 2. Level 1 and unknown items
  // give 0.
  return level > 1 ? materials.GetBeastMaterialId(level - 1, type) : 0;
}

std::optional<Recipe> RecipeOf(int32_t itemId) {
  // The recipe hangs on the material that is used up: Para1 of the next lower one names it.
  // Without a lower one there is no recipe.
  const auto* lower = ConfigRefer::ItemlistConfig().FindLinked(LowerOf(itemId));
  return lower ? Recipe::Of(ConfigRefer::ItemComposeConfig().Find(lower->Para1)) : std::nullopt;
}

}  // namespace BeastMaterials
