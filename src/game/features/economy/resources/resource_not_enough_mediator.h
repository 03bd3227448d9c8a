// ResourceNotEnoughMediator: what is missing for something, and its price in diamonds.
#pragma once

#include <cstdint>
#include <string>

#include "base/delegate.h"
#include "framework/ui/table_view_cell_base.h"
#include "framework/ui/ui_mediator.h"
#include "game/features/economy/resources/formula_helper.h"

class BaseIcon;

/// A row of the list: a resource or an item.
struct ResourceNotEnoughItemData {
  int32_t i_resource = 0;
  int32_t i_item = 0;
  int64_t amount = 0;
};

class ResourceNotEnoughParameter : public UIMediator::UIParameter {
 public:
  // Told whether the player has agreed, and what that costs. Either or both may be set.
  Delegate<void(bool)> callback;
  Delegate<void(bool, int64_t)> callback2;
  // In the player's language; empty keeps the window's own texts.
  std::string LocTitle;
  std::string LocDescription;
  std::string LocSecondryTitle;
  std::string LocBtnText;

  // Missing amounts by id.
  const Amounts& AllLackResources() const { return _allLackResources; }
  const Amounts& AllNeedShopItems() const { return _allNeedShopItems; }
  const Amounts& AllNeedIapItems() const { return _allNeedIapItems; }
  void AddLackResource(int32_t i_resource, int64_t count) { _allLackResources[i_resource] += count; }
  /// An offer of the shop.
  void AddLackShopItem(int32_t i_shop, int64_t count) { _allNeedShopItems[i_shop] += count; }
  /// An item that is listed with its price but not bought here.
  void AddLackIapItem(int32_t i_item, int64_t count) { _allNeedIapItems[i_item] += count; }

  void SetCallback(Delegate<void(bool)> told) { callback = std::move(told); }
  void SetCallback(Delegate<void(bool, int64_t)> told) { callback2 = std::move(told); }
  void Invoke(bool result, int64_t diamond) const;

 private:
  Amounts _allLackResources;
  Amounts _allNeedShopItems;
  Amounts _allNeedIapItems;
};

class ResourceNotEnoughMediator : public UIMediator {
 public:
  using Self = ResourceNotEnoughMediator;
  using Parameter = ResourceNotEnoughParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void InitText();
  void InitItems();
  int64_t TotalPrice() const;
  void OnCloseBtn();
  void OnConfirmBtn();

  Ref<engine::Button> _closeBtn;
  Ref<engine::Text> diamondCost;
  Ref<engine::Text> _description;
  Ref<engine::Text> _title;
  Ref<engine::Text> _panelTitle;
  Ref<engine::Button> _confirmButton;
  Ref<engine::Text> _confirmText;
  Ref<TableView> _tableView;
  std::shared_ptr<Parameter> _param;
};

class ResourceNotEnoughItemCell : public TableViewCellBase {
 public:
  using Self = ResourceNotEnoughItemCell;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& cell);

 private:
  Ref<engine::Transform> _root;
  Ref<engine::Text> _name;
  Ref<engine::Text> _amount;
  Ref<engine::Image> _diamondIcon;
  Ref<engine::Text> _diamondValue;
  Ref<BaseIcon> _baseIcon;
};
