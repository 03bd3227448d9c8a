// Small parts that show what something costs and what the player has.
#pragma once

#include <any>
#include <string>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/ui/table_view_cell_base.h"
#include "framework/ui/ui_button.h"
#include "game/ui/advanced_component.h"

class ICurrency;
class ResourceMainConfigCell;

/// A button with its price.
class CostButtonComponent : public BaseComponent {
 public:
  using Self = CostButtonComponent;
  struct Data {
    std::string text;
    std::string icon;
    int32_t cost = 0;
    bool lack = false;  // the player can't pay
    bool isFree = false;
    std::any userdata;
    Delegate<void(const Data& data, engine::RectTransform& rect)> onClick;
  };

  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClicked();

  Ref<engine::Image> _iconCost;
  Ref<engine::Text> _textCost;
  Ref<engine::Text> _valueCost;
  std::shared_ptr<Data> _data;
  Ref<UIButton> _button;
};

/// The player's amount of a currency, always up to date while it is shown.
class CurrencyBar : public AdvancedComponent {
 public:
  using Self = CurrencyBar;
  void OnFeedData(const DataObject& data) override;  // an ICurrency
  void OnShow() override;
  void OnHide() override;
  void RefreshData();
  void ShowAddButton(bool v);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnCurrencyEvent(const IEvent&) { RefreshData(); }
  void OnAddCurrencyBtn();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _value;
  Ref<engine::Button> _addCurrencyBtn;
  std::shared_ptr<ICurrency> _currencyHandler;
  std::string _event;  // the one that it listens to
};

/// What an action needs of one resource; a click leads to more.
class ResourceRequirementSubItem : public AttributeHelper {
 public:
  using Self = ResourceRequirementSubItem;

  int32_t ResourceInternalId = 0;
  int64_t CurrentCount = 0;

  void SetData(int32_t resourceInteralId, int64_t currentCount, int64_t needCount);
  static void Describe(WindowDescription<Self>& part);

 private:
  void GetMoreRes();

  Ref<engine::Image> _imageResourceIcon;
  Ref<engine::Text> _textResourceCount;
  Ref<engine::Image> _addIcon;
  Ref<UIButton> _getMoreResBtn;
};

class ResourceRequirementItem : public AttributeHelper {
 public:
  using Self = ResourceRequirementItem;
  void OnAwake() override;
  void AddRequirement(int32_t resourceInternalId, int64_t currentCount, int64_t needCount);
  void UpdateRequirement(ResourceRequirementSubItem& row, int64_t currentCount, int64_t needCount) {
    row.SetData(row.ResourceInternalId, currentCount, needCount);
  }
  void ClearAllRequirement();
  const std::vector<Ref<ResourceRequirementSubItem>>& AllResourceItem() const { return _allResourceItem; }
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<ResourceRequirementSubItem> _resourceItemTemplate;
  std::vector<Ref<ResourceRequirementSubItem>> _allResourceItem;
};

struct ResourceSelectData {
  int32_t i_resource = 0;
  int64_t amount = 0;  // needed
};

/// The same in a table view.
class ResourceSelectCell : public TableViewCellBase {
 public:
  using Self = ResourceSelectCell;
  void OnFeedData(const DataObject& data) override;  // a ResourceSelectData
  void Release() override;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnGetMore();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _value;
  Ref<UIButton> _getMoreBtn;
  const ResourceMainConfigCell* resourceConfig = nullptr;
};
