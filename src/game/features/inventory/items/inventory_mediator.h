// InventoryMediator: the player's bag, with a page for things and one for resources. A touch on a cell opens
// a row below it that tells more and lets the player use the thing.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/ui/table_view_cell_base.h"
#include "framework/ui/table_view_ex.h"
#include "framework/ui/toggle_button_list.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/inventory/inventory_module.h"

// Holds the state of the bag window and the data it hands to its cells. Rows of entries and the
// tip row lie in one list, _rows, and the template index of each tells the grid which cell class
// draws it. Data goes down through OnFeedData or FeedData; touches on entries come back through
// the ClickHandler that the window puts on them.
class BaseIcon;

class InventoryMediator : public UIMediator {
 public:
  using Self = InventoryMediator;
  enum class OpenPanel : int { item = 0, resource = 1 };
  // Fill cuts the rows by this number and InventoryRow::Describe makes as many cells, so both
  // follow a change here.
  static constexpr size_t InventoryColumn = 8;  // cells in a row

  class Parameter : public UIParameter {
   public:
    OpenPanel openPanel = OpenPanel::item;
  };
  /// A category that a tab chooses; "all" for no choice.
  struct Category {
    // Compared with an item's config Category on one page and with a resource's Type on the other.
    std::string id;
    // Already localized; the tab shows it as it is.
    std::string label;
  };
  /// The cells of one row.
  class DataRow : public TableViewData {
   public:
    engine::Vector2 GetSize() const override { return size; }
    int GetTemplateIndex() const override { return 0; }

    // Holds 1 to 8 entries, as Fill opens a row only when it has an entry to put in.
    std::vector<InventoryModule::Entry> entries;
    // Zero until Fill copies the size of the grid's first template.
    engine::Vector2 size{0};
  };
  /// The row that tells more about the chosen cell.
  class HelpTipsData : public TableViewData {
   public:
    engine::Vector2 GetSize() const override { return size; }
    // ShowTip also finds the old tip by this number, so no other kind of row may return 1.
    int GetTemplateIndex() const override { return 1; }

    InventoryModule::Entry entry;
    engine::Vector2 size{0};
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Entry = InventoryModule::Entry;

  void OnItemSelect() { ShowPanel(OpenPanel::item); }
  void OnResourceSelect() { ShowPanel(OpenPanel::resource); }
  void ShowPanel(OpenPanel panel);
  void OnCategory(const DataObject& category);
  // Rebuilds the rows and so closes an open tip, whereas OnUpdated leaves the rows and the choice
  // alone.
  void OnChanged(const IEvent&) { Fill(); }
  void OnUpdated(const IEvent&) { _grid->UpdateAllData(); }
  void Fill();
  std::vector<Entry> ChosenItems() const;
  std::vector<Entry> ChosenResources() const;
  void OnDataClick(const Entry& entry);
  void ShowTip();

  Ref<engine::SceneObject> table1Selected;
  Ref<engine::SceneObject> table2Selected;
  Ref<ToggleButtonList> _categories;
  Ref<ToggleButtonList> _kinds;
  Ref<TableViewEx> _grid;
  Ref<engine::SceneObject> _empty;

  OpenPanel _panel = OpenPanel::item;
  // Empty only between ShowPanel's reset and the next choice of a tab.
  std::string _category;
  // DataRows in display order, with at most one HelpTipsData, right below the row of the chosen
  // entry.
  std::vector<std::shared_ptr<TableViewData>> _rows;
  // Null when nothing is chosen.
  Entry _selected;
};

class InventoryCell : public BaseComponent {
 public:
  using Self = InventoryCell;
  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::RectTransform> itemIconObj;
  Ref<engine::SceneObject> _selected;
  // Empty until the first feed, then placed under itemIconObj.
  Ref<BaseIcon> _icon;
};

class InventoryRow : public TableViewCellBase {
 public:
  using Self = InventoryRow;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);
};

class InventoryTips : public TableViewCellBase {
 public:
  using Self = InventoryTips;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnUseItemBtn();
  void UseOne();

  Ref<engine::Text> itemName;
  Ref<engine::Text> itemDes;
  Ref<engine::Text> useRequire;
  Ref<engine::Button> useItemBtn;
  // The entry on show, or null; OnUseItemBtn acts on this one.
  InventoryModule::Entry _entry;
};

class InventoryToggleButton : public ToggleButton {
 public:
  using Self = InventoryToggleButton;
  void FeedData(const DataObject& data) override;
  void SetSelected(bool selected) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> select1;
  Ref<engine::Text> select2;
  Ref<engine::Text> normaltext;
};
