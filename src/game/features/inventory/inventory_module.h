// InventoryModule: what is in the player's bag, what of it is new, and using things.
//
//   ModuleRefer::InventoryModule().UseItemInBagView(i_item, 1, lockable);     // asks first what its type
//   needs
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <vector>

#include "base/delegate.h"
#include "base/ref.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "game/features/economy/resources/formula_helper.h"

namespace engine {
class RectTransform;
}
class ItemlistConfigCell;
class ItemUseItemParameter;
class PackageDatabaseCell;
class ResourceMainConfigCell;

/// One cell of the bag.
struct InventoryData {
  std::shared_ptr<PackageDatabaseCell> item;         // or
  const ResourceMainConfigCell* resource = nullptr;  // with its amount
  int64_t count = 0;
  bool selected = false;
  bool isNew = false;
  int64_t lastCount = 0;  // as it was last seen
  Delegate<void(const std::shared_ptr<InventoryData>&)> ClickHandler;
};

class InventoryModule : public BaseModule {
 public:
  using Entry = std::shared_ptr<InventoryData>;
  using Lockable = Ref<engine::RectTransform>;

  /// In the order of the bag.
  const std::vector<Entry>& GetAllInventoryData();
  void PrepareData();
  /// How many of them are new.
  int32_t GetRedPoint();
  void UpdateRedPoint();
  void RemoveRedPoint(const Entry& data);
  void ClearAllNews();
  void ClearSelected();
  /// Whether the bag shows it.
  static bool ShouldProcess(const std::shared_ptr<PackageDatabaseCell>& cell);

  void UseItemInBagView(int32_t itemId, int64_t amount, Lockable lockable, std::any userData = {});
  // Without asking.
  void UseItemNotBagView(std::shared_ptr<ItemUseItemParameter> param, Lockable lockable,
                         std::any userData = {});
  void UseItemNotBagView(int32_t itemId, int64_t amount, Lockable lockable, std::any userData = {});
  void RequestItemCompose(int32_t i_item_compose, int64_t amount, Lockable lockable, std::any userData = {});
  /// Buys what is missing first: numbers by offer of the shop.
  void RequestItemQuickCompose(int32_t i_item_compose, int64_t amount, const Amounts& shopMap,
                               Lockable lockable, std::any userData = {});

  void OnRegister() override;
  void OnRemove() override;

 private:
  using Row = std::shared_ptr<PackageDatabaseCell>;

  std::vector<Entry>::iterator Find(int32_t i_item);
  void Sort();
  void OnPackageAdd(const Row& row);
  void OnPackageModify(const Row& row);
  void OnPackageRemove(const Row& row);
  void OnItemUsed(bool result, const BaseServiceResponse& response);

  std::vector<Entry> _allData;
};
