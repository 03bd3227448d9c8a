// The two panels of the bag. Each is a column of filters and a grid, in which a tip opens below the chosen cell.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/features/inventory/items/inventory_cells.h"

class InventoryPanel : public BaseComponent {
 public:
  using Self = InventoryPanel;

  /// Starts with the filter "all" and nothing chosen.
  virtual void Enter();
  void Exit() { Listen().End(); }

 protected:
  using Entry = InventoryModule::Entry;

  template <class Tips>
  static void DescribeWith(Pane panel, const std::string& emptyKey);
  /// Those after "all".
  virtual std::vector<InventoryFilter> Filters() const = 0;
  virtual std::vector<Entry> EntriesOf(const std::string& filter) const = 0;
  virtual void OnDataClick(const Entry& entry);
  /// Fills the grid for the current filter, without a chosen cell.
  void Fill();

  Ref<TableViewEx> _grid;

 private:
  void OnToggleData(const DataObject& filter);
  void Select(Entry entry);
  void ShowRows();

  Ref<ToggleButtonList> _filters;
  std::string _filter;
  std::vector<std::shared_ptr<InventoryDataRow>> _rows;
  Entry selectedData;
};

/// The items.
class InventoryState : public InventoryPanel {
 public:
  using Self = InventoryState;
  static void Describe(WindowDescription<Self>& panel);
  void Enter() override;

 private:
  std::vector<InventoryFilter> Filters() const override;
  std::vector<Entry> EntriesOf(const std::string& category) const override;
  void OnDataClick(const Entry& entry) override;
};

/// The stockpile of resources.
class InventoryResourceState : public InventoryPanel {
 public:
  using Self = InventoryResourceState;
  static void Describe(WindowDescription<Self>& panel);
  void Enter() override;

 private:
  std::vector<InventoryFilter> Filters() const override;
  std::vector<Entry> EntriesOf(const std::string& kind) const override;
};
