// Dialogs about one chip: one that sits in a piece, one that is sold, and one that is only looked at.
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/config/resources.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/equipment/equipment_currency.h"
#include "game/features/equipment/equipment_samples.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/equipment/gems/gem_details.h"
#include "game/features/equipment/gems/parameters.h"
#include "game/features/equipment/suits/striped_benefit.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/inventory/items/item_header.h"
#include "game/features/inventory/items/yield_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"

// ---- A chip in its slot ----

class EquipmentStoneOperationUIMediator : public Window<EquipmentStoneOperationParameter> {
 public:
  using Self = EquipmentStoneOperationUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const EquipmentStoneOperationParameter& given) override;
  void OnLeftButtonCallBack();
  void OnRightButtonCallBack();

  Ref<GemDetailPanel> _details;
  Ref<engine::Button> left_button;
  Ref<engine::Button> right_button;
};

REGISTER_WINDOW(EquipmentStoneOperationUIMediator);

void EquipmentStoneOperationUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_microchip").Size(760, 0).Sample([] {
    return EquipmentStoneOperationParameter{
        .i_item = EquipmentSamples::Chip("item_chip_assault_standard_0").GetItemID(),
        .i_equipment = EquipmentSamples::Piece("item_guard_helmet").InternalId,
        .slot = 1};
  });
  window.Part(BIND(_details));
  window.Foot().Button(BIND(left_button, "p_btn_left"), "id_uppercase_remove", &Self::OnLeftButtonCallBack);
  window.Foot().Button(BIND(right_button, "p_btn_right"), "id_uppercase_microchip_upgrade",
                       &Self::OnRightButtonCallBack);
}

// Given an item that is no chip, the window opens without details, and the upgrade button keeps
// its state.
void EquipmentStoneOperationUIMediator::OnOpen(const EquipmentStoneOperationParameter& given) {
  if (const auto* gem = ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(given.i_item)) {
    const auto icon = IconOf::Item(given.i_item);
    // Switches off the icon's own tip, since the panel around it already tells what the chip is.
    icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
    _details->Show(*gem, icon);
    // On the highest level there is nothing to upgrade to; removing stays possible.
    BrimGUIUtils::ButtonEnable(*right_button, gem->HasNextLevel());
  }
}

// Closes without waiting for the answer, as SendGemRemoveMessage returns nothing to wait for. The
// module also copes with an upgrade under way: it takes out whatever that order makes of the chip.
void EquipmentStoneOperationUIMediator::OnLeftButtonCallBack() {
  ModuleRefer::EquipmentStoneModule().SendGemRemoveMessage(Given().i_item, Given().i_equipment, Given().slot,
                                                           left_button);
  CloseSelf();
}

void EquipmentStoneOperationUIMediator::OnRightButtonCallBack() {
  // The module may still have to ask the player about lacking experience, so the rest is left to
  // DoUpGradeAlert and this dialog makes room at once. The close sits inside the callback, so it
  // can't come before the upgrade has been handed over.
  DoWhenFree(*this, right_button, [this] {
    ModuleRefer::EquipmentStoneModule().DoUpGradeAlert(Given().i_item, Given().i_equipment, Given().slot,
                                                       right_button);
    CloseSelf();
  });
}

// ---- Selling ----

class EquipmentStoneSellUIMediator : public Window<EquipmentStoneSellParameter> {
 public:
  using Self = EquipmentStoneSellUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const EquipmentStoneSellParameter& given) override;
  // Runs on opening and again after each change of goods, so the header, the yield and the button
  // follow the amount in the bag.
  void ShowOwned();
  void OnOperationButtonCallBack();
  void OnSellCallback();

  Ref<ItemHeader> _item;
  Ref<YieldComponent> _yield;
  Ref<engine::Button> operation_button;
  // What the sale was to give when the button was tapped, kept until the answer comes.
  Amounts _sold;
};

REGISTER_WINDOW(EquipmentStoneSellUIMediator);

void EquipmentStoneSellUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_microchip_sell_confirm").Size(720, 0).Sample([] {
    return EquipmentStoneSellParameter{EquipmentSamples::Chip("item_chip_assault_standard_0").GetItemID()};
  });
  window.Part(BIND(_item));
  window.Part(BIND(_yield));
  window.Foot()
      .Button(BIND(operation_button, "p_btn_sell"), "id_uppercase_microchip_sell",
              &Self::OnOperationButtonCallBack)
      .Red();
}

void EquipmentStoneSellUIMediator::OnOpen(const EquipmentStoneSellParameter&) {
  // The sale can use up the row that the install window had chosen, so no choice is carried over
  // it.
  ModuleRefer::EquipmentStoneModule().SelectedItemData_Install = nullptr;
  Listen().Event<GoodsChangedEvent>(&Self::ShowOwned);
  ShowOwned();
}

void EquipmentStoneSellUIMediator::ShowOwned() {
  const int32_t chip = Given().i_item;
  // Read from the database each time and never kept, because it sets both the amount on offer and
  // whether selling is possible.
  const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(chip);
  const auto* gem = ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(chip);
  const auto* experience = ResourceOfConstant(GameConfigNameConstant::GEM_EXP_DISPLAY);
  // Both rows are needed: the chip's for the experience it gives, the resource's for the id under
  // which that is shown.
  if (gem != nullptr && experience != nullptr) {
    _item->Show(IconOf::Item(chip, owned));
    _yield->Show(Utils::I18N("id_gives_you"), {{experience->InternalId, gem->Exp}}, 1, owned, 1);
  }
  // After selling 3 of 3, the change of goods brings the count to 0 and this turns the button off.
  BrimGUIUtils::ButtonEnable(*operation_button, owned > 0);
}

// Sends the amount picked in the yield part. The window stays open until the answer, and
// OnSellCallback then shows the gain and closes it.
void EquipmentStoneSellUIMediator::OnOperationButtonCallBack() {
  _sold = _yield->Yield();  // by the answer, the chips have gone from the slider
  // An amount together with piece 0 and slot 0 means a sale from the bag; a chip in a slot is sold
  // by naming the slot without an amount.
  ModuleRefer::EquipmentStoneModule()
      .SendGemSelMessage(Given().i_item, _yield->Count(), 0, 0, operation_button)
      .Then(this, &Self::OnSellCallback);
}

/// The experience flies to its place in the depot's window.
void EquipmentStoneSellUIMediator::OnSellCallback() {
  // Built from the amounts saved at the tap, because by now the yield part has been fed with what
  // is left. The target is named by window and by element, and the collection window is opened
  // before this one closes.
  HudItemCollectionParameter gains;
  gains.AddRewards(_sold);
  gains.uiName = UINameConstant::EquipmentsStoneUIMediator;
  gains.UiTarget = "icon_currency";
  Open<HudItemCollectionMediator>(std::move(gains));
  CloseSelf();
}

// ---- Only looking ----

class EquipmentStoneUpGradeUIMediator : public Window<EquipmentStoneUpGradeParameter> {
 public:
  using Self = EquipmentStoneUpGradeUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_microchip").Sample([] {
      return EquipmentStoneUpGradeParameter{.config_cell =
                                                &EquipmentSamples::Chip("item_chip_armour_superior_2")};
    });
    window.Part(BIND(_item));
    Pane card = window.Card();
    card.Heading("id_benefits").Small();
    card.Repeat<EquipmentStoneBenefitComponent>(BIND(benefit_root)).Spacing(0);
    window.Foot().Button("id_uppercase_confirm", &Self::OnComfirmButtonCallBack).Name("p_btn_confirm");
  }

 private:
  // The row is read without a check, so whoever opens the window must pass one. GemDetailPanel
  // does so by opening it only when there is a next level.
  void OnOpen(const EquipmentStoneUpGradeParameter& given) override {
    _item->Show(IconOf::Item(given.config_cell->GetItemID()));
    std::vector<EquipmentStoneBenefitData> rows;
    for (const Benefit& benefit : given.config_cell->Benefits) {
      // The index is the size before the row is added, so the rows count 0, 1, 2 in the order of
      // the chip's benefits. The heading and colour stay empty, since a single chip has no parts
      // to tell apart.
      rows.push_back(
          {.index = static_cast<int32_t>(rows.size()), .namehead = {}, .color_nul = {}, .benefit = benefit});
    }
    benefit_root->SetItems(rows);
  }

  // Nothing is sent or changed here; confirming only closes the window.
  void OnComfirmButtonCallBack() { CloseSelf(); }

  Ref<ItemHeader> _item;
  Ref<PartList> benefit_root;
};

REGISTER_WINDOW(EquipmentStoneUpGradeUIMediator);
