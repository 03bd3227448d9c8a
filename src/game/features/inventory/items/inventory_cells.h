// The rows of the bag's grids: four cells, or the tip below the chosen one.
#pragma once

#include <string>
#include <vector>

#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/table_view_ex.h"
#include "framework/ui/toggle_button_list.h"
#include "game/features/inventory/inventory_module.h"

class BaseIcon;

constexpr size_t InventoryColumn = 4;

class InventoryDataRow : public TableViewData {
 public:
  engine::Vector2 GetSize() const override { return sizeDelta; }
  int GetTemplateIndex() const override { return 0; }

  /// The entry learns its place.
  void AddData(const InventoryModule::Entry& entry);
  static constexpr size_t RowSize() { return InventoryColumn; }
  size_t DataCount() const { return itemDatas.size(); }
  const InventoryModule::Entry& GetData(size_t index) const { return itemDatas[index]; }

  engine::Vector2 sizeDelta{0};

 private:
  std::vector<InventoryModule::Entry> itemDatas;
};

struct HelpTipsData : TableViewData {
  engine::Vector2 GetSize() const override { return sizeDelta; }
  int GetTemplateIndex() const override { return 1; }

  int32_t itemId = 0;    // an item or a resource
  size_t showIndex = 0;  // the column of the chosen cell
  engine::Vector2 sizeDelta{0};
};

class InventoryCell : public BaseComponent {
 public:
  using Self = InventoryCell;
  static void Describe(WindowDescription<Self>& cell);

  void Show(const InventoryModule::Entry& entry);

 private:
  Ref<BaseIcon> _icon;
  Ref<engine::Image> _selected;
};

class InventoryRow : public ListCell<InventoryDataRow> {
 public:
  using Self = InventoryRow;
  static void Describe(WindowDescription<Self>& row);

 private:
  void OnFeed(const InventoryDataRow& row) override;

  Ref<PartList> _cells;
};

/// What the tips of items and resources share: an arrow at the chosen cell, a name and a description.
class InventoryTipsBase : public ListCell<HelpTipsData> {
 public:
  using Self = InventoryTipsBase;
  static void Describe(WindowDescription<Self>& tip);

 protected:
  void PointAt(size_t column);

  Ref<engine::Transform> arrows;  // one for each column
  Ref<engine::Text> itemName;
  Ref<engine::Text> itemDes;
  Ref<engine::Text> useTips;
};

class InventoryTips : public InventoryTipsBase {
 public:
  using Self = InventoryTips;
  static void Describe(WindowDescription<Self>& tip);

 private:
  void OnFeed(const HelpTipsData& tip) override;
  void OnUseItemBtn();
  void DirectlyUseItem();
  void MultipleUseItem();
  void ConfirmUseItem();
  void OnCombineItemBtn();

  Ref<engine::Text> useRequire;
  Ref<engine::Button> useItemBtn;
  Ref<engine::Button> combineItemBtn;
};

class ResourceTips : public InventoryTipsBase {
 public:
  using Self = ResourceTips;
  static void Describe(WindowDescription<Self>& tip);

 private:
  void OnFeed(const HelpTipsData& tip) override;
  void OnResourceCompositeBtn();

  Ref<engine::Button> useItemBtn;
};

// What the tabs above the grids stand for.
struct InventoryInfo {
  std::string itemCatory;  // a category of items, or "all"
};
struct ResourceInfo {
  std::string resourceCatory;  // a kind of resources, or "all"
};

/// A tab that filters a grid.
class BagToggleButton : public ToggleButton {
 public:
  using Self = BagToggleButton;
  static void Describe(WindowDescription<Self>& tab);

  void SetSelected(bool selected) override;

 protected:
  void ShowLabel(const std::string& key);

 private:
  Ref<engine::Text> normaltext;
  Ref<engine::SceneObject> select1;
  Ref<engine::Text> select2;
};

class InventoryToggleButton : public BagToggleButton {
 public:
  static void Describe(WindowDescription<InventoryToggleButton>& tab) { tab.Base<BagToggleButton>(); }
  void OnFeedData(const DataObject& data) override;
};

class ResourceToggleButton : public BagToggleButton {
 public:
  static void Describe(WindowDescription<ResourceToggleButton>& tab) { tab.Base<BagToggleButton>(); }
  void OnFeedData(const DataObject& data) override;

 private:
  static std::string GetLocalKey(const std::string& kind);
};
