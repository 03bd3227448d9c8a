// Recipe: what a row of item_compose makes, and what the player has of its materials.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "base/delegate.h"
#include "game/base/amounts.h"

class ItemComposeConfigCell;
namespace Brimwork {
class BaseServiceResponse;
}

struct InventoryItemSynthesizeCellData {
  int32_t itemId = 0;
  int64_t costPerItem = 0;
  int64_t amountHave = 0;
  Delegate<void()> onClick;
};

/// The user data of a compose request.
struct ItemSynthesizeSender {
  int32_t i_item_compose = 0;
  int64_t amount = 0;
};

struct Recipe {
  int32_t i_item_compose = 0;
  Amounts cost;  // of one compose
  int32_t resultItemId = 0;
  int64_t resultItemCount = 0;

  /// None for a missing row, and for one without a cost or a known result.
  static std::optional<Recipe> Of(const ItemComposeConfigCell* row);

  /// How often the player's materials allow it. A material that costs nothing limits nothing.
  int64_t PossibleCount() const;
  /// In the order of the bag.
  std::vector<InventoryItemSynthesizeCellData> Materials() const;
};

/// Tells what an answer has composed, if its user data is an ItemSynthesizeSender.
void ToastComposed(const Brimwork::BaseServiceResponse& response);
