// The armory's two pages, and the tabs of the first one.
#include "game/features/beast/armory/armory_window.h"

#include "data/config/resources.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/beast/armory/armory_item_cell.h"
#include "game/features/beast/armory/beast_materials.h"
#include "game/features/beast/armory/equipment_info.h"
#include "game/features/beast/armory/material_page.h"
#include "game/features/beast/beast_links.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/parameters.h"
#include "game/features/beast/potential/potential_store.h"
#include "net/requests/item.h"

/// The page of pieces and materials. Each tab remembers what was chosen on it.
class BeastArmoryCompoent : public BaseComponent {
 public:
  using Self = BeastArmoryCompoent;
  static void Describe(WindowDescription<Self>& part);

  void OnMediatorOpen(const OpenBeastArmoryParam& given);
  // Ends the subscriptions that OnMediatorOpen made.
  void Release() override { Listen().End(); }

 private:
  // The values follow the order in which Describe adds the states: the altar's picture, then the
  // details of a piece.
  enum class Detail { Nothing, Piece };

  void OnTabChosen(int) { OnToggleDataChanged(); }
  void OnToggleDataChanged();
  void ShowEquipment(int32_t chosen);
  void ShowMaterial(int32_t chosen);
  void OnMaterialSelect(int32_t materialId);
  // Below level 1 there is nothing, so LowerOf gives 0 there, and ShowMaterial answers a 0 with
  // its default material.
  void OnPreMaterialItemClick() { OnMaterialSelect(BeastMaterials::LowerOf(_activeMaterialItem)); }

  Ref<TabPages> _toggles;
  Ref<TableView> _equipmentTable;
  Ref<StateSwitch> _details;
  Ref<BeastEquipmentInfoComponent> _pluginInfo;
  Ref<BeastMaterialInfoUIComponent> _materialComp;
  Ref<BeastMaterialInfoComponent> _materialInfo;
  int32_t _activeEquipmentItem = 0;
  int32_t _activeMaterialItem = 0;
};

REGISTER_PART(BeastArmoryCompoent);
REGISTER_WINDOW(BeastArmoryUIMediator);

void BeastArmoryCompoent::Describe(WindowDescription<Self>& part) {
  Pane tabs = part.Tabs(BIND(_toggles), &Self::OnTabChosen).Upright();
  auto [pieces, piece] = tabs.Page("id_plugins").Columns(4, 3);
  pieces.List<BeastArmoryItemCell>(BIND(_equipmentTable), 5).Empty("beast_armory_no_equipment");
  Pane details = piece.States(BIND(_details)).Grow();
  details.Stage().Image("sp_building_beast_altar");
  details.Part(BIND(_pluginInfo));
  auto [materials, material] = tabs.Page("id_materials").Columns(13, 12);
  materials.Part(BIND(_materialComp)).Grow();
  material.Part(BIND(_materialInfo)).Grow();
}

// Expects a page to be chosen on each opening. Selecting a tab is also what fills it, by way of
// OnTabChosen, so nothing is shown from here directly.
void BeastArmoryCompoent::OnMediatorOpen(const OpenBeastArmoryParam& given) {
  // Handed over before a tab is selected, so that the material's details have their callback by
  // the time they are first fed.
  _materialInfo->onPreMaterialClick = Weakly(this, &Self::OnPreMaterialItemClick);
  if (given.page == BeastArmoryPage::Beast_Material) {
    OnMaterialSelect(given.materialId);
  } else {
    _toggles->Select(BeastArmoryPage::Beast_Plugin);
  }
  // Any change of the bag redraws the tab in view, which also replaces a chosen piece that is no
  // longer owned.
  Listen().Event<GoodsChangedEvent>(&Self::OnToggleDataChanged);
  Listen().Success<ItemComposeParameter>(&ToastComposed);
}

void BeastArmoryCompoent::OnToggleDataChanged() {
  if (_toggles->Selected<BeastArmoryPage>() == BeastArmoryPage::Beast_Plugin) {
    ShowEquipment(_activeEquipmentItem);
  } else {
    ShowMaterial(_activeMaterialItem);
  }
}

void BeastArmoryCompoent::ShowEquipment(int32_t chosen) {
  const auto owned = DBRefer::PackageDatabase().GetItemListByCategory(ItemCatgory::BEAST_EQUIPMENT);
  const bool isOwned = std::ranges::count(owned, chosen, &PackageDatabaseCell::i_item) > 0;
  // Keeps the choice while it is owned and otherwise takes the first piece. With 11 and 12 in the
  // bag, 12 stays 12, while the initial 0 becomes 11. With an empty bag the old number is kept, as
  // there is nothing to replace it.
  _activeEquipmentItem = isOwned || owned.empty() ? chosen : owned.front()->i_item;
  std::vector<BeastArmoryItemData> cells;
  for (const auto& row : owned) {
    // A click comes back into ShowEquipment with the cell's item, and building all cells anew is
    // what moves the frame to it.
    cells.push_back({row->i_item, row->i_item == _activeEquipmentItem, To<&Self::ShowEquipment>(this)});
  }
  _equipmentTable->SetItems(cells);
  _details->Show(owned.empty() ? Detail::Nothing : Detail::Piece);
  // An empty bag has no piece to describe, so the details are not fed and the other state covers
  // their place.
  if (!owned.empty()) {
    _pluginInfo->Feed(_activeEquipmentItem);
  }
}

void BeastArmoryCompoent::ShowMaterial(int32_t chosen) {
  // Level 0 means that the table does not know the item, as with the 0 that stands for no choice
  // yet. Then the material of level 1 and type 1 is shown.
  const bool isMaterial = BeastMaterials::LevelOf(chosen) > 0;
  _activeMaterialItem =
      isMaterial ? chosen : ConfigRefer::BeastMaterialTypeLevelConfig().GetBeastMaterialId(1, 1);
  // The list and the details get the same corrected number, so the frame and the description
  // cannot disagree. The list calls this method again with what is clicked.
  _materialComp->InitStaticUI(To<&Self::ShowMaterial>(this), _activeMaterialItem);
  _materialInfo->Feed(_activeMaterialItem);
}

void BeastArmoryCompoent::OnMaterialSelect(int32_t materialId) {
  // The order matters: ShowMaterial, reached through Select and OnTabChosen, reads the active
  // item, so that must be set first. Scrolling comes last, when the list has been built. This
  // rests on Select reporting a tab that is already chosen too, as when the lower material is
  // clicked on this very page.
  _activeMaterialItem = materialId;
  _toggles->Select(BeastArmoryPage::Beast_Material);
  _materialComp->GotoScrollRect(materialId);
}

void BeastArmoryUIMediator::Describe(WindowDescription<Self>& window) {
  // A popup, since it must lie over those of the forge, which lead here.
  window.Popup("beast_armory_title").Size(1220, 660);
  Pane header = window.Header();
  Pane currency = header.Row(BIND(_currencyBar)).Fit();
  currency.Amount(BIND(_beastPotentialIcon), BIND(_currencyValue, "p_value_study_exp"));
  currency.IconButton({}, "sp_btn_plus", &Self::OnAddCurrencyClick).Name("p_btn_plus_currency").Size(44, 44);
  header
      .Button(BIND(_handbookBtn, "p_btn_handbook"), "beast_potential_showcase_button", &Self::OnHandbookClick)
      .Size(170, 48);
  Pane tabs = window.Tabs(BIND(_toggleList), &Self::OnPageToggled);
  tabs.Page("beast_potential_materials_uppercase").Part(BIND(_beastArmory)).Grow();
  tabs.Page("beast_potential_skills_uppercase").Part(BIND(_beastPotentialStore)).Grow();
}

void BeastArmoryUIMediator::OnOpen(const OpenBeastArmoryParam& given) {
  ShowCurrencyIcon();
  // Selecting the page leads to OnPageToggled, which shows or hides the currency and fills the
  // store if that is the page asked for.
  _toggleList->Select(given.armoyPage);
  // Done whichever page was asked for, so the pieces and materials are ready when the player
  // switches over.
  _beastArmory->OnMediatorOpen(given);
  // Keeps the amount current while the window is open; otherwise it is written only when the
  // store's page comes up.
  Listen().On(DBRefer::BeastAltarDatabase().OnModify, &Self::ShowCurrency);
}

void BeastArmoryUIMediator::OnPageToggled(int index) {
  const bool isStore = static_cast<ArmorySkillStorePage>(index) == ArmorySkillStorePage::page_Potential;
  SetVisible(_currencyBar, isStore);
  SetVisible(_handbookBtn, isStore);
  if (isStore) {
    // 0 asks for no potential in particular. The store is filled anew each time its page is
    // chosen.
    SetBeastPotentialFocusOn(0);
    ShowCurrency();
  }
}

void BeastArmoryUIMediator::SetBeastPotentialFocusOn(int32_t itemInternalId) {
  _beastPotentialStore->Feed(itemInternalId);
}

void BeastArmoryUIMediator::ShowCurrencyIcon() {
  // Without a resource to display, the icon keeps the sprite it has.
  if (const ResourceMainConfigCell* experience = BeastStudyModule::DisplayedExpResource()) {
    ShowSprite(_beastPotentialIcon, experience->Icon);
  }
}

void BeastArmoryUIMediator::ShowCurrency() {
  _currencyValue->SetText(AmountFormat::Short(ModuleRefer::BeastStudyModule().ExpOwn()));
}

void BeastArmoryUIMediator::OnAddCurrencyClick() {
  BeastLinks::OpenOffersOf(ResourceConstant::BEAST_STUDY_EXP);
}

void BeastArmoryUIMediator::OnHandbookClick() {
  Open<BeastPotentialHandbookUIMediator>();
}
