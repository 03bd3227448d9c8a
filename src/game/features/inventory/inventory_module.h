// InventoryModule: what is in the player's bag, what of it is new, and using and composing items.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "base/delegate.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/base/amounts.h"

class InventoryDataRow;
class ItemUseItemParameter;
class PackageDatabaseCell;
class ResourceMainConfigCell;

/// One cell of the bag: a stack of items, or a resource with its amount.
struct InventoryData {
  std::shared_ptr<PackageDatabaseCell> item;
  const ResourceMainConfigCell* resource = nullptr;
  int64_t count = 0;
  bool selected = false;
  bool isNew = false;
  int64_t lastCount = 0;  // the quantity as it was last seen
  // Where the bag's grid shows it, and what a tap on it does there.
  std::weak_ptr<InventoryDataRow> ownerRow;
  size_t indexInRow = 0;
  Delegate<void(const std::shared_ptr<InventoryData>&)> ClickHandler;
};

class InventoryModule : public BaseModule {
 public:
  using Entry = std::shared_ptr<InventoryData>;

  void OnRegister() override;

  /// In the order of the bag.
  const std::vector<Entry>& GetAllInventoryData();
  void PrepareData();
  /// How many entries are new.
  int32_t GetRedPoint();
  void UpdateRedPoint();
  void RemoveRedPoint(const Entry& data);
  void ClearAllNews();
  void ClearSelected();
  /// Whether the bag shows the row.
  static bool ShouldProcess(const std::shared_ptr<PackageDatabaseCell>& cell);

  /// Some types of items lead to a window or to the map instead of being used at once.
  std::optional<SentRequest> UseItemInBagView(int32_t itemId, int64_t amount, Lockable lockable,
                                              std::any userData = {});
  // These two send whatever the item's type is.
  SentRequest UseItemNotBagView(std::shared_ptr<ItemUseItemParameter> param, Lockable lockable,
                                std::any userData = {});
  SentRequest UseItemNotBagView(int32_t itemId, int64_t amount, Lockable lockable, std::any userData = {});

  SentRequest RequestItemCompose(int32_t i_item_compose, int64_t amount, Lockable lockable,
                                 std::any userData = {});
  /// Buys first what `shopMap` lists: numbers by offer of the shop.
  SentRequest RequestItemQuickCompose(int32_t i_item_compose, int64_t amount, const Amounts& shopMap,
                                      Lockable lockable, std::any userData = {});

  /// Lists the items that an answer's payload names, if it names any. Whoever has gone on to something else
  /// sees them when he is free.
  void OpenInventoryManifest(const BaseServiceResponse& response, bool isAwaited = true);

 private:
  using Row = std::shared_ptr<PackageDatabaseCell>;

  InventoryData* Find(int32_t i_item) const;
  void OnPackageAdd(const Row& row);
  void OnPackageModify(const Row& row);
  void OnPackageRemove(const Row& row);
  void OnItemUseItemCallback(const BaseServiceResponse& response);

  std::vector<Entry> _allData;
};

/// It has neither state nor operations.
class InventoryManifestModule : public BaseModule {};
