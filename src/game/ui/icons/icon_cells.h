// Rows and cells of table views that show an item icon.
#pragma once

#include <memory>
#include <string>

#include "framework/ui/table_view_cell_base.h"
#include "game/ui/base_icon.h"

// The icon data comes ready-made and brings its own tap handler and tips filter; the cell only
// draws it.
class TableViewBaseIconComponent : public TableViewCellBase {
 public:
  using Self = TableViewBaseIconComponent;
  void OnFeedData(const DataObject& data) override;  // a BaseIcon::BaseIconData
  static void Describe(WindowDescription<Self>& cell);

 private:
  Ref<engine::Transform> icon_root;
  Ref<BaseIcon> baseIcon;
};

/// With name and count beside the icon.
class TableViewBaseIconHorComponent : public TableViewCellBase {
 public:
  using Self = TableViewBaseIconHorComponent;
  // Only an id and a count. The cell makes the icon data itself each time it is fed.
  struct Data {
    int32_t i_item = 0;
    // Decides in which way `i_item` is looked up, so it has to be right for the name and the
    // picture.
    bool isResource = false;
    int64_t count = 0;
  };
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& cell);

 private:
  Ref<engine::Transform> baseIconRoot;
  Ref<engine::Text> name_text;
  Ref<engine::Text> value_text;
  Ref<BaseIcon> baseIcon;
};

// Keeps what it was fed with, unlike the cells above, and so can draw it again.
class RewardsCell : public TableViewCellBase {
 public:
  using Self = RewardsCell;
  // A wrapper that the cell shares with whoever feeds it; `data` may be null, and then nothing is
  // drawn.
  struct Parameter {
    std::shared_ptr<BaseIcon::BaseIconData> data;
  };
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& cell);

 private:
  Ref<engine::SceneObject> _itemContainer;
  Ref<BaseIcon> _baseIcon;
  std::shared_ptr<Parameter> _para;
};

// Everything is ready to show; the cell looks up no item for it.
struct LootItemData {
  std::string iconPath;
  std::string itemName;  // in the player's language
  int64_t itemCount = 0;
};

// Has a plain picture instead of a BaseIcon, and sets no tap handler or tips.
class LootItemCell : public TableViewCellBase {
 public:
  using Self = LootItemCell;
  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& cell);

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemValue;
};
