// What the bag and the dialogs about single items are opened with.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/service/send_request.h"
#include "framework/ui/kit/window_parameter.h"
#include "game/base/amounts.h"

class ItemBuyAndUseGoodsParameter;
class ItemUseItemParameter;

struct InventoryParameter {
  enum class OpenPanel { item = 0, resource = 1 };
  OpenPanel openPanel = OpenPanel::item;
};
DECLARE_WINDOW(InventoryMediator, std::optional<InventoryParameter>);

/// Asks how many to use.
struct InventoryUseParameter {
  int32_t itemId = 0;
  int64_t maxCount = 0;
  /// If set, it runs instead of the use, and closes the window when it likes.
  Delegate<void(int32_t itemId, int64_t count, Lockable lockable)> callback;
};
DECLARE_WINDOW(InventoryUseMediator, InventoryUseParameter);

/// Uses one item, and buys it first if the player has none.
struct SingleItemUseOrBuyParameter {
  std::string ItemId;
  // Finished texts; empty ones keep the dialog's own.
  std::string Title;
  std::string UseButtonLabel;
  // Requests with further arguments; the dialog fills in the item or the offer, and the amount.
  std::shared_ptr<ItemUseItemParameter> ItemUserParam;
  std::shared_ptr<ItemBuyAndUseGoodsParameter> ItemBuyUserParam;
};
DECLARE_WINDOW(SingleItemUseOrBuyMediator, SingleItemUseOrBuyParameter);

/// Lists lacking items with their prices.
struct ItemInsufficientParameter {
  Amounts lackItems;
  Amounts lackRes;  // not listed
};
DECLARE_WINDOW(ItemInsufficientUIMediator, ItemInsufficientParameter);

struct ItemSynthesizeParameter {
  int32_t itemId = 0;
  bool useComposedID = false;  // the recipe is the item's BeComposed, not its Para1
  bool useQuick = false;       // a second button buys what is lacking
};
DECLARE_WINDOW(InventoryItemSynthesizeUIMediator, ItemSynthesizeParameter);

/// Asks how many to take apart, and leaves the request to the caller.
struct ItemDecomposeParameter {
  int32_t ItemId = 0;
  int64_t MaxCount = 0;  // 0 for all in the bag
  Amounts DecomposeOneGet;
  Delegate<void(int32_t itemId, int64_t count)> OnConfirmClick;
  Delegate<void(int32_t itemId, int64_t count, const std::any& customData)> OnCustomConfirmClick;
  // Keys, or finished texts.
  std::string Title;
  std::string Inquiry;
  std::string Reward;
  std::any CustomData;
};
DECLARE_WINDOW(ItemDecomposeUIMediator, ItemDecomposeParameter);

/// Lists what the player has received.
struct InventoryManifestParameter {
  std::string Title;  // a finished text; empty for the congratulations
  std::vector<int32_t> ItemsList;
  Amounts Items;
};
DECLARE_WINDOW(InventoryManifestMediator, InventoryManifestParameter);
