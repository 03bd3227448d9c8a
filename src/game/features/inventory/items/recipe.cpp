// Reads recipes and counts their materials in the bag.
#include "game/features/inventory/items/recipe.h"

#include <algorithm>
#include <limits>

#include "data/config/items.h"
#include "data/db/package.h"
#include "framework/service/service_response.h"
#include "game/ui/amount_format.h"
#include "game/ui/goods_name.h"
#include "game/ui/messages.h"

// Turns a configuration row into a Recipe value, then works out from the bag how often it can be
// made, lists its materials for display and announces a finished compose. Of reads just the first
// entry of the row's results, and gives no recipe if that item is unknown. The other steps start
// from the recipe it returns.
std::optional<Recipe> Recipe::Of(const ItemComposeConfigCell* row) {
  if (row == nullptr || row->CostItem.empty() || row->ResultItem.empty()) {
    return std::nullopt;
  }
  const auto& [result, count] = *row->ResultItem.begin();
  if (ConfigRefer::ItemlistConfig().Find(result) == nullptr) {
    return std::nullopt;
  }
  Recipe recipe{.i_item_compose = row->InternalId, .resultItemId = result, .resultItemCount = count};
  for (const auto& [material, need] : row->CostItem) {
    recipe.cost[material] = need;
  }
  return recipe;
}

int64_t Recipe::PossibleCount() const {
  int64_t possible = std::numeric_limits<int64_t>::max();
  for (const auto& [material, need] : cost) {
    if (need > 0) {
      // The scarcest material decides, and the division rounds down: 7 owned at 3 each allow 2. If
      // no material has a positive need, the starting maximum is returned.
      possible = std::min(possible, DBRefer::PackageDatabase().GetUserItemCount(material) / need);
    }
  }
  return possible;
}

std::vector<InventoryItemSynthesizeCellData> Recipe::Materials() const {
  std::vector<InventoryItemSynthesizeCellData> materials;
  for (const auto& [material, need] : cost) {
    materials.push_back({material, need, DBRefer::PackageDatabase().GetUserItemCount(material), {}});
  }
  // Lower Priority comes first, and items without a configuration row go last. The stable sort
  // keeps materials of equal priority in the order of the cost.
  std::ranges::stable_sort(materials, {}, [](const InventoryItemSynthesizeCellData& material) {
    const auto* item = ConfigRefer::ItemlistConfig().Find(material.itemId);
    return item ? item->Priority : std::numeric_limits<int32_t>::max();
  });
  return materials;
}

void ToastComposed(const BaseServiceResponse& response) {
  const auto* sender = response.UserDataAs<ItemSynthesizeSender>();
  if (sender == nullptr) {
    return;
  }
  // The user data carries just the row's id and the amount, so the result is looked up again. A
  // result count of 5 composed 3 times is announced as 15.
  if (const auto recipe = Recipe::Of(ConfigRefer::ItemComposeConfig().Find(sender->i_item_compose))) {
    Toast("toast_synthesis_num_success", "0", GoodsName::OfItem(recipe->resultItemId), "1",
          AmountFormat::Whole(recipe->resultItemCount * sender->amount));
  }
}
