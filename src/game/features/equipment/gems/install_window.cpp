// EquipmentGemInstallUIMediator: chooses one of the bag's chips for a slot.
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/equipment/equipment_samples.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/equipment/gems/parameters.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/gem.h"

// One tile's input: the bag row it stands for, and the call by which it tells its window that the
// choice has changed.
struct GemChoice {
  EquipmentStoneModule::PackageRow row;
  Delegate<void()> onClick;
};

/// A chip with what it gives. A second tap takes the choice back.
class EquipmentGemDetailComponent : public Part<GemChoice> {
 public:
  using Self = EquipmentGemDetailComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow().Size(0, 136).Name("p_gem").OnClick(&Self::OnClicked);
    card.Cover(BIND(_chosen), "sp_card_on");
    card.Part(BIND(baseIcon)).Size(84, 84);
    Pane texts = card.Column().Spacing(2);
    texts.Text(BIND(item_name_text)).Bold();
    texts.Repeat<EquipmentBenefitItem>(BIND(benfit_root)).Spacing(0);
  }

 private:
  void OnFeed(const GemChoice& choice) override {
    const EquipmentStoneModule& stones = ModuleRefer::EquipmentStoneModule();
    // Counts on the row being a chip's, as the rows from GetGemOrderListByType are.
    const LordGemMainConfigCell& gem = *stones.GetGemConfigCellByDBCell(choice.row);
    const auto icon = IconOf::Item(choice.row->i_item, choice.row->quantity);
    // The icon gets the same handler as the card around it, so a tap on either makes the choice.
    icon->SetIcon(*baseIcon, Weakly(this, &Self::OnClicked));
    item_name_text->SetText(gem.GetItem()->LocColorName());
    benfit_root->SetItems(gem.Benefits);
    // Compares the shared row itself, not the item id, so only the tile of the chosen bag row is
    // marked.
    SetVisible(_chosen, choice.row == stones.SelectedItemData_Install);
  }
  void OnClicked() {
    // Copied before use, because the call leads to ShowChips, which feeds the list again and may
    // replace Item() while its own callback is still running.
    const Delegate<void()> tell = Item().onClick;
    auto& chosen = ModuleRefer::EquipmentStoneModule().SelectedItemData_Install;
    // With row A chosen, a tap on A clears the choice and a tap on B moves it to B. The choice
    // lives in the module, where the window and the other tiles read it.
    chosen = chosen == Item().row ? nullptr : Item().row;
    tell();
  }

  Ref<engine::Image> _chosen;
  Ref<BaseIcon> baseIcon;
  Ref<engine::Text> item_name_text;
  Ref<PartList> benfit_root;
};

// Lists the bag's chips that fit the slot's type and sends the chosen one into the slot. ShowChips
// is the single place that brings the window up to date: it runs on opening, after a change of
// goods and after each tap on a tile.
class EquipmentGemInstallUIMediator : public Window<EquipmentGemInstallParameter> {
 public:
  using Self = EquipmentGemInstallUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const EquipmentGemInstallParameter& given) override;
  void ShowChips();
  void OnOperationButtonCallBack();

  Ref<PartList> table_view;
  Ref<engine::Button> operation_button;
};

REGISTER_PART(EquipmentGemDetailComponent);
REGISTER_WINDOW(EquipmentGemInstallUIMediator);

void EquipmentGemInstallUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_microchip_choose").Size(900, 600).Sample([] {
    return EquipmentGemInstallParameter{.gem_type = "assault",
                                        .i_equipment = EquipmentSamples::Piece("item_guard_coat").InternalId,
                                        .slot = 1};
  });
  window.Text("microchip_insert_to_gain_tip").Centered();
  window.Scroll().Repeat<EquipmentGemDetailComponent>(BIND(table_view), 2).Empty("microchip_forge_guide");
  window.Foot().Button(BIND(operation_button, "p_btn_insert"), "id_uppercase_insert",
                       &Self::OnOperationButtonCallBack);
}

void EquipmentGemInstallUIMediator::OnOpen(const EquipmentGemInstallParameter&) {
  ModuleRefer::EquipmentStoneModule().SelectedItemData_Install = nullptr;  // it may fit another slot only
  // The bag can change while the window is open, for instance when a chip is sold or composed, and
  // the tiles must not offer rows that are gone.
  Listen().Event<GoodsChangedEvent>(&Self::ShowChips);
  ShowChips();
}

void EquipmentGemInstallUIMediator::ShowChips() {
  if (ModuleRefer::EquipmentStoneModule().ChipIn(Given().i_equipment, Given().slot) > 0) {
    return CloseSelf();  // filled by an order of before it opened
  }
  std::vector<GemChoice> choices;
  for (const auto& row : ModuleRefer::EquipmentStoneModule().GetGemOrderListByType(Given().gem_type)) {
    choices.push_back({row, Weakly(this, &Self::ShowChips)});
  }
  // A reference, so that clearing it below reaches the module, from which the insert button reads
  // the choice.
  auto& chosen = ModuleRefer::EquipmentStoneModule().SelectedItemData_Install;
  // A chosen row that is no longer among the bag's fitting chips is dropped; otherwise the button
  // could send a chip that the list doesn't show. Without a choice, this only sets null again.
  if (std::ranges::find(choices, chosen, &GemChoice::row) == choices.end()) {
    chosen = nullptr;
  }
  table_view->SetItems(choices);
  SetGray(operation_button, chosen == nullptr);  // a tap says what is missing
}

void EquipmentGemInstallUIMediator::OnOperationButtonCallBack() {
  EquipmentStoneModule& stones = ModuleRefer::EquipmentStoneModule();
  // Holds its own share of the row, so clearing the module's choice during the request doesn't
  // take it away here.
  if (const auto chosen = stones.SelectedItemData_Install) {
    // The window closes only when the request is done. A change of goods can close it sooner,
    // through ShowChips, once the slot counts as filled.
    PlayWhenDone(
        PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
        stones.SendGemInlayMessage(chosen->i_item, Given().i_equipment, Given().slot, operation_button))
        .Then(this, &Self::CloseSelf);
  } else {
    Toast("toast_microchip_choose_chip_tip");
  }
}
