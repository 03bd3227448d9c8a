// The rows of the bag's grids: four cells, or the tip below the chosen one.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/table_view_ex.h"
#include "framework/ui/toggle_button_list.h"
#include "game/features/inventory/inventory_module.h"

class BaseIcon;

constexpr size_t InventoryColumn = 4;

struct InventoryDataRow : TableViewData {
  engine::Vector2 GetSize() const override { return sizeDelta; }
  int GetTemplateIndex() const override { return 0; }

  std::vector<InventoryModule::Entry> itemDatas;
  Delegate<void(const InventoryModule::Entry&)> ClickHandler;
  engine::Vector2 sizeDelta{0};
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

  void Show(const InventoryData& entry, const Delegate<void()>& onClick);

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

  Ref<engine::Transform> _arrows;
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

/// A category of items or a kind of resources.
struct InventoryFilter {
  std::string id;
  std::string labelKey;
};

class InventoryToggleButton : public ToggleButton {
 public:
  using Self = InventoryToggleButton;
  static void Describe(WindowDescription<Self>& tab);

  void OnFeedData(const DataObject& data) override;
  void SetSelected(bool selected) override;

 private:
  Ref<engine::Text> normaltext;
  Ref<engine::SceneObject> select1;
  Ref<engine::Text> select2;
};
