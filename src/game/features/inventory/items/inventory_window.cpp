// InventoryMediator: the player's bag, with a panel of items and one of resources.
#include "game/base/module_refer.h"
#include "game/features/inventory/items/inventory_panels.h"
#include "game/features/inventory/items/parameters.h"
#include "game/ui/kit.h"

class InventoryMediator : public Window<std::optional<InventoryParameter>> {
 public:
  using Self = InventoryMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const InventoryParameter& given) override { _tabs->Select(given.openPanel); }
  void OnClose() override;
  void OnTabChosen(int tab);
  void ChangePanel(InventoryPanel* panel);

  Ref<TabPages> _tabs;
  Ref<InventoryState> _items;
  Ref<InventoryResourceState> _resources;
  Ref<InventoryPanel> _current;
};

REGISTER_WINDOW(InventoryMediator);

void InventoryMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_backpack");
  auto [keeper, bag] = window.Columns(1, 4);
  keeper.Stage().Size(0, 241).Image("sp_portrait_merlow");
  keeper.Card().Grow().Paragraph("item_backpack_npc_description").Name("p_text_slogan");
  Pane tabs = bag.Tabs(BIND(_tabs), &Self::OnTabChosen);
  tabs.Page("id_uppercase_backpack", "p_tab_1_nml").Part(BIND(_items));
  tabs.Page("id_uppercase_stockpile", "p_tab_2_nml").Part(BIND(_resources));
}

void InventoryMediator::OnClose() {
  ChangePanel(nullptr);
  ModuleRefer::InventoryModule().ClearAllNews();
}

void InventoryMediator::OnTabChosen(int tab) {
  if (static_cast<InventoryParameter::OpenPanel>(tab) == InventoryParameter::OpenPanel::item) {
    ChangePanel(_items.Get());
  } else {
    ChangePanel(_resources.Get());
  }
}

void InventoryMediator::ChangePanel(InventoryPanel* panel) {
  if (panel == _current.Get()) {
    return;
  }
  if (_current) {
    _current->Exit();
  }
  _current = panel;
  if (_current) {
    _current->Enter();
  }
}
