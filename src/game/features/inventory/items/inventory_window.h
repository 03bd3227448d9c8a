// InventoryMediator: the player's bag. Its panels, one of items and one of resources, are states of its
// machine.
#pragma once

#include "framework/ui/kit/tab_pages.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/table_view_ex.h"
#include "framework/ui/toggle_button_list.h"
#include "game/features/inventory/items/parameters.h"

class InventoryStateMachine;

class InventoryMediator : public Window<std::optional<InventoryParameter>> {
 public:
  using Self = InventoryMediator;
  static void Describe(WindowDescription<Self>& window);

  // What the panels fill.
  Ref<ToggleButtonList> _toggleListInventory;
  Ref<TableViewEx> _itemGrid;
  Ref<ToggleButtonList> ToggleListResource;
  Ref<TableViewEx> _resourceGrid;

 private:
  void OnCreate() override;
  void OnOpen(const InventoryParameter& given) override { _tabs->Select(given.openPanel); }
  void OnClose() override;
  void OnTabChosen(int panel);
  void OnItemSelect();
  void OnResourceSelect();

  Ref<TabPages> _tabs;
  std::shared_ptr<InventoryStateMachine> inventorySM;
};
