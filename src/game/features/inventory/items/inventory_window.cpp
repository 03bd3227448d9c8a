/*
 * Builds the bag as a window with two tabbed pages and leaves filling them to the states of a
 * machine. The choice of a tab becomes a change of state, so that one panel at a time listens for
 * changes, and the states reach their lists and grids through the public members of the window.
 * The machine must be complete before the first tab is chosen, which is why OnCreate sets it up.
 * On closing, the change to EmptyState lets the last panel end its listeners before the components
 * are released.
 */
#include "game/features/inventory/items/inventory_window.h"

#include "game/base/module_refer.h"
#include "game/features/inventory/items/inventory_cells.h"
#include "game/features/inventory/items/inventory_panels.h"
#include "game/ui/kit.h"

REGISTER_WINDOW(InventoryMediator);

namespace {

// The ALL tab counts too, so 14 leaves room for 13 categories of items.
constexpr int MostFilters = 14;
constexpr float FilterWidth = 234;

}  // namespace

void InventoryMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_backpack");
  auto [keeper, bag] = window.Columns(1, 4);
  keeper.Stage().On("sp_card").Size(0, 241).Image("sp_portrait_merlow");
  keeper.Card().Grow().Paragraph("item_backpack_npc_description").Name("p_text_slogan");
  Pane tabs = bag.Tabs(BIND(_tabs), &Self::OnTabChosen);
  Pane items = tabs.Page("id_uppercase_backpack", "p_tab_1_nml").Row().Grow();
  items.Scroll()
      .Size(FilterWidth, 0)
      .ToggleList<InventoryToggleButton>(BIND(_toggleListInventory), MostFilters)
      .Upright();
  // The order of the two types matters: SetDataListToGrid takes the size of a row from cell source
  // 0 and that of a tip from cell source 1.
  items.List<InventoryRow, InventoryTips>(BIND(_itemGrid)).Empty("item_backpack_empty_tip");
  Pane resources = tabs.Page("id_uppercase_stockpile", "p_tab_2_nml").Row().Grow();
  resources.Scroll()
      .Size(FilterWidth, 0)
      .ToggleList<ResourceToggleButton>(BIND(ToggleListResource), MostFilters)
      .Upright();
  resources.List<InventoryRow, ResourceTips>(BIND(_resourceGrid)).Empty("item_stockpile_empty_tip");
}

void InventoryMediator::OnCreate() {
  inventorySM = std::make_shared<InventoryStateMachine>(*this);
  inventorySM->AddInventoryState<InventoryState>();
  inventorySM->AddInventoryState<InventoryResourceState>();
  inventorySM->AddInventoryState<EmptyState>();
  // Comes after all the states have been added, as it fills the tabs of those it finds in the
  // machine.
  inventorySM->InitAllStates();
}

void InventoryMediator::OnClose() {
  inventorySM->ChangeState<EmptyState>();
  ModuleRefer::InventoryModule().ClearAllNews();
  CallBaseComponentsRelease();
}

void InventoryMediator::OnTabChosen(int panel) {
  // Every value other than item leads to the resources.
  if (static_cast<InventoryParameter::OpenPanel>(panel) == InventoryParameter::OpenPanel::item) {
    OnItemSelect();
  } else {
    OnResourceSelect();
  }
}

void InventoryMediator::OnItemSelect() {
  inventorySM->ChangeState<InventoryState>();
}

void InventoryMediator::OnResourceSelect() {
  inventorySM->ChangeState<InventoryResourceState>();
}
