// EquipmentMediator: the depot and the suits, with all about the chosen piece beside them.
#include "data/db/city_tile.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/depot_page.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/features/equipment/info_slot.h"
#include "game/features/equipment/parameters.h"
#include "game/features/equipment/suits/suit_page.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

// The chosen tab steers the window. The depot has its own content, while the Battle and Economic
// tabs share the other one and differ only in the suits fed to it. The chosen piece is kept in the
// equipment module's selection, not here.
class EquipmentMediator : public Window<std::optional<EquipmentParameter>> {
 public:
  using Self = EquipmentMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  enum class Tab { Depot, Battle, Economic };
  enum class Content { Depot, Suits };

  void OnOpen(const EquipmentParameter& given) override;
  void OnShow() override;
  // The selection belongs to the module and would outlive the window, so it is cleared here.
  void OnClose() override { ModuleRefer::EquipmentModule().Selection().Reset(); }
  Tab SelectIndex() const { return toggleList->Selected<Tab>(); }
  void OnToggleValueChange(int);
  void RefreshDepot(EquipmentModule::SlotType type) { GroupContent_depot->Show(type); }
  void RefreshSuitGroup();
  void OnItemStateChange();
  void RefreshRedDot();
  void OnBuildingChanged(const CityTileModifyEvent& event);
  void OnHandBookCallBack() { Open<EquipmentHandBookUIMediator>(); }

  Ref<TabPages> toggleList;
  Ref<StateSwitch> _content;
  Ref<EquipmentDepotPage> GroupContent_depot;
  Ref<EquipmentRightPage> GroupContent_forge;
  Ref<EquipmentInfoSlot> equipmentInfoSlot;
  EquipmentModule::SlotType openSlotType = EquipmentModule::SlotType::_NUM;  // for the depot's first showing
};

REGISTER_WINDOW(EquipmentMediator);

void EquipmentMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_equipment").Sample([] { return EquipmentParameter(); });
  window.Header()
      .Button("id_uppercase_showcase", &Self::OnHandBookCallBack)
      .Name("p_btn_handbook")
      .Size(170, 48);
  auto [left, right] = window.Columns(4, 3);
  Pane tabs = left.Tabs(BIND(toggleList, "p_toggle_list"), &Self::OnToggleValueChange);
  tabs.Tab("id_uppercase_armory_own", "p_tab_1").Tab("id_uppercase_battle", "p_tab_2");
  tabs.Tab("id_uppercase_economic", "p_tab_3");
  Pane content = left.States(BIND(_content)).Grow();
  content.Part(BIND(GroupContent_depot, "p_group_content_depot")).Grow();
  content.Part(BIND(GroupContent_forge, "p_group_content_forge")).Grow();
  right.Part(BIND(equipmentInfoSlot, "p_info_slot")).Grow();
}

void EquipmentMediator::OnOpen(const EquipmentParameter& given) {
  // Must be set before the tab is selected below, since OnToggleValueChange reads it for the
  // depot's first showing.
  openSlotType = given.slotType;
  RefreshRedDot();
  toggleList->Select(given.index);
}

void EquipmentMediator::OnShow() {
  ListenWhileShown().On(ModuleRefer::EquipmentModule().OnItemStateChange, &Self::OnItemStateChange);
  ListenWhileShown().Event<CityTileModifyEvent>(&Self::OnBuildingChanged);
  // The listeners above work only while the window is shown, so whatever changed in the meantime
  // has to be read again here.
  equipmentInfoSlot->UpdateSlotData();
  ModuleRefer::EquipmentModule().DoCollectEquipment();  // finished while another window lay over this one
}

void EquipmentMediator::OnToggleValueChange(int) {
  // A piece chosen on the previous tab need not be on the new one, so the choice is dropped before
  // the new page is filled.
  ModuleRefer::EquipmentModule().Selection().Reset();
  const bool isDepot = SelectIndex() == Tab::Depot;
  _content->Show(isDepot ? Content::Depot : Content::Suits);
  if (isDepot) {
    // The exchange hands the requested slot type over once and puts _NUM back. Opened for one slot
    // type, the depot starts with that type; coming back from another tab later, it gets _NUM.
    RefreshDepot(std::exchange(openSlotType, EquipmentModule::SlotType::_NUM));
  } else {
    RefreshSuitGroup();
  }
}

void EquipmentMediator::RefreshSuitGroup() {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  // Called only on the two suit tabs, so whatever is not Battle is taken to be Economic. A further
  // tab would need its own case here.
  GroupContent_forge->RefreshSuits(SelectIndex() == Tab::Battle ? module.BattleSuitGroup()
                                                                : module.ProductionSuitGroup());
}

void EquipmentMediator::OnItemStateChange() {
  // The badges sit on the tabs and are seen from each page, so they are updated whichever tab is
  // open. The depot's data is renewed only while it is shown; switching to it later goes through
  // RefreshDepot.
  RefreshRedDot();
  if (SelectIndex() == Tab::Depot) {
    GroupContent_depot->RefreashData();
  }
}

void EquipmentMediator::RefreshRedDot() {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  const auto needsAny = [&](const EquipmentModule::Suits& suits) {
    // One suit with something to report is enough for the badge, and the search stops at the
    // first. The suits are dereferenced, so the groups must hold no null entries.
    return std::ranges::any_of(suits, [&](const auto& suit) { return module.GetNotificcationItems(*suit); });
  };
  toggleList->SetBadge(Tab::Battle, needsAny(module.BattleSuitGroup()));
  toggleList->SetBadge(Tab::Economic, needsAny(module.ProductionSuitGroup()));
}

/// Collects what the forge has finished meanwhile.
void EquipmentMediator::OnBuildingChanged(const CityTileModifyEvent& event) {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  const auto forge = module.CityTile();
  // Events arrive for other tiles as well. Both the owner and the slot must match, as a tile of
  // another player may have the same slot number; the tile must also carry forge data. Without a
  // forge of one's own there is nothing to compare with, and the event is ignored.
  if (!event.cell || !forge || event.cell->uid != ModuleRefer::PlayerModule().Uid() ||
      event.cell->i_slot != forge->i_slot || !event.cell->GetForgeInBuilding()) {
    return;
  }
  if (module.HaveCollectionEquipment()) {
    // The collection's answer announces the piece and raises the state change, which then
    // refreshes this window through OnItemStateChange.
    module.DoCollectEquipment();
  } else {
    CloseSelf();
  }
}
