// The panels of the bag, as states of its machine. Each has a list of filters and a grid, in which a tip
// opens below the chosen cell.
#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "framework/core/listeners.h"
#include "framework/core/state_machine.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/inventory_cells.h"

class InventoryMediator;

class InventoryMediatorState : public State {
 public:
  using Entry = InventoryModule::Entry;

  /// Fills the tabs of the filters, once for each window.
  virtual void Init() {}
  void Enter() override {}
  void Tick(float /*delta*/) override {}
  void Exit() override { _listeners.End(); }

  InventoryMediator* Mediator = nullptr;

 protected:
  /// Four entries a row. The tip of an entry that is still there stays open.
  void SetDataListToGrid(TableViewEx& grid, const std::vector<Entry>& entries);
  /// Marks the entry and opens its tip; a second tap closes it again.
  void Choose(TableViewEx& grid, const Entry& entry);
  void Deselect();

  Listeners _listeners{this};

 private:
  void Select(const Entry& entry);
  /// With the tip below the chosen entry, if there is one.
  void ShowRows(TableViewEx& grid);

  std::vector<std::shared_ptr<TableViewData>> allRows;
  std::shared_ptr<HelpTipsData> helpData;  // null while no tip is open
  Entry selectedData;
};

/// The items.
class InventoryState : public InventoryMediatorState {
 public:
  void Init() override;
  void Enter() override;

 private:
  /// Shows the category, with what is new in front.
  void SwitchInventoryType(const std::string& category);
  /// What stands in front stays there: the player may be about to use more of it.
  void ShowItems();
  void OnToggleData(const DataObject& tab);
  void OnDataClick(const Entry& entry);

  std::vector<std::shared_ptr<InventoryInfo>> inventoryList;
  std::string _curItemType;
  std::set<int32_t> _inFront;
};

/// The stockpile of resources.
class InventoryResourceState : public InventoryMediatorState {
 public:
  void Init() override;
  void Enter() override;

 private:
  void UpdateAllData();
  std::vector<Entry> GetDisplayData(const std::string& kind) const;
  void SwitchResourceType(const std::string& kind);
  void OnToggleData(const DataObject& tab);
  void OnDataClick(const Entry& entry);

  std::vector<std::shared_ptr<ResourceInfo>> resourceList;
  std::string _curResourceType;
  std::vector<Entry> allData;
};

/// The bag is closed.
class EmptyState : public InventoryMediatorState {};

class InventoryStateMachine : public StateMachine {
 public:
  explicit InventoryStateMachine(InventoryMediator& window) : mediator(&window) {}

  template <class T>
  void AddInventoryState() {
    const auto state = std::make_shared<T>();
    state->Mediator = mediator;
    AddState(state);
  }
  void InitAllStates();

 private:
  InventoryMediator* mediator;
};
