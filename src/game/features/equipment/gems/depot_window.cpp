// EquipmentsStoneUIMediator: all chips, first those in worn pieces, with the chosen one beside them.
#include <any>

#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/db/package.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_currency.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/equipment/gems/gem_details.h"
#include "game/features/equipment/gems/parameters.h"
#include "game/ui/icons/icon_choice_cell.h"
#include "game/ui/kit.h"

namespace {

using Chip = std::shared_ptr<EquipmentGemData>;

IconOf::Data IconOfChip(const EquipmentGemData& chip) {
  return chip.Equiped ? IconOf::Item(chip.i_item, Utils::I18N("id_inserted"))
                      : IconOf::Item(chip.i_item, chip.quantity);
}

/// Whether it is the same slot, or the same stack in the bag.
bool IsSamePlace(const EquipmentGemData& one, const EquipmentGemData& other) {
  return one.i_equipment == other.i_equipment && one.i_slot == other.i_slot &&
         (one.Equiped || one.i_item == other.i_item);
}

}  // namespace

class EquipmentGemComponent : public IconChoiceCell {
 public:
  static void Describe(WindowDescription<EquipmentGemComponent>& cell) { cell.Base<IconChoiceCell>(); }

  void Show(const Chip& chip) {
    item_data = chip;
    ShowIcon(IconOfChip(*chip));
    ShowFocus(chip == ModuleRefer::EquipmentStoneModule().SelectedItemData_Depot);
  }

 private:
  void OnToggleValueChanged() override {
    if (toggle->IsOn()) {
      ModuleRefer::EquipmentStoneModule().SelectedItemData_Depot = item_data;
      RaiseEvent(EventConstant::EQUIPMENT_STONE_CHOOSE_ITEM, std::any(item_data));
    }
  }

  Chip item_data;
};

class EquipmentsStoneUIMediator : public Window<> {
 public:
  using Self = EquipmentsStoneUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUserGems();
  void UpdateFocusItem();
  void OnLeftButtonCallBack();
  void OnRightButtonCallBack();
  void OnHandbookClick() { Open<EquipmentStoneHandbookUIMediator>(); }
  static const Chip& Chosen() { return ModuleRefer::EquipmentStoneModule().SelectedItemData_Depot; }

  Ref<EquipmentCurrencyBar> token;
  Ref<PartList> data_view;
  Ref<engine::SceneObject> left_info_root;
  Ref<GemDetailPanel> _details;
  Ref<engine::Button> left_button;
  Ref<engine::Image> left_button_face;
  Ref<engine::Text> left_button_text;
  Ref<engine::Button> right_button;
};

REGISTER_PART(EquipmentGemComponent);
REGISTER_WINDOW(EquipmentsStoneUIMediator);

void EquipmentsStoneUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_microchip_depot");
  window.Header().Part(BIND(token)).Size(180, 48);
  window.Header()
      .Button("id_uppercase_showcase", &Self::OnHandbookClick)
      .Name("p_btn_handbook")
      .Size(170, 48);
  auto [left, right] = window.Columns(4, 3);
  left.Scroll()
      .With<engine::ToggleGroup>()
      .Repeat<EquipmentGemComponent>(BIND(data_view), 6)
      .Empty("microchip_forge_guide");
  right.Also(BIND(left_info_root));
  right.Scroll().Part(BIND(_details));
  Pane foot = right.Foot();
  foot.Button(BIND(left_button, "p_btn_left"), "", &Self::OnLeftButtonCallBack)
      .Also(BIND(left_button_face))
      .Caption(BIND(left_button_text));
  foot.Button(BIND(right_button, "p_btn_right"), "id_uppercase_microchip_upgrade",
              &Self::OnRightButtonCallBack)
      .Green();
}

void EquipmentsStoneUIMediator::OnOpen() {
  Listen().Event(EventConstant::EQUIPMENT_STONE_CHOOSE_ITEM, &Self::UpdateFocusItem);
  Listen().On(ModuleRefer::EquipmentModule().OnItemStateChange, &Self::UpdateUserGems);
  token->Show(GameConfigNameConstant::GEM_EXP_DISPLAY);
  UpdateUserGems();
}

void EquipmentsStoneUIMediator::UpdateUserGems() {
  EquipmentStoneModule& stones = ModuleRefer::EquipmentStoneModule();
  std::vector<EquipmentGemData> chips =
      stones.GetGemOrderList(ModuleRefer::EquipmentModule().GetAllEquipedStone());
  for (const auto& row : stones.GetGemOrderList()) {
    chips.push_back({.i_item = row->i_item, .quantity = row->quantity});
  }
  const Chip former = std::exchange(stones.SelectedItemData_Depot, nullptr);
  std::vector<Chip> shown;
  for (const EquipmentGemData& chip : chips) {
    shown.push_back(std::make_shared<EquipmentGemData>(chip));
    if (former && IsSamePlace(*former, chip)) {
      stones.SelectedItemData_Depot = shown.back();
    }
  }
  if (!stones.SelectedItemData_Depot && !shown.empty()) {
    stones.SelectedItemData_Depot = shown.front();
  }
  data_view->Clear();
  for (const Chip& chip : shown) {
    data_view->Add<EquipmentGemComponent>().Show(chip);
  }
  UpdateFocusItem();
}

void EquipmentsStoneUIMediator::UpdateFocusItem() {
  const auto* gem =
      Chosen() ? ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(Chosen()->i_item) : nullptr;
  SetVisible(left_info_root, gem != nullptr);
  if (gem != nullptr) {
    _details->Show(*gem, IconOfChip(*Chosen()));
    left_button_text->SetText(
        Utils::I18N(Chosen()->Equiped ? "id_uppercase_remove" : "id_uppercase_microchip_sell"));
    ShowSprite(left_button_face, Chosen()->Equiped ? "sp_btn_blue" : "sp_btn_red");
    BrimGUIUtils::ButtonEnable(*right_button, gem->HasNextLevel());
  }
}

void EquipmentsStoneUIMediator::OnLeftButtonCallBack() {
  const EquipmentGemData& chip = *Chosen();
  if (chip.Equiped) {
    ModuleRefer::EquipmentStoneModule().SendGemRemoveMessage(chip.i_item, chip.i_equipment, chip.i_slot,
                                                             left_button);
  } else {
    Open<EquipmentStoneSellUIMediator>({.i_item = chip.i_item});
  }
}

void EquipmentsStoneUIMediator::OnRightButtonCallBack() {
  const EquipmentGemData& chip = *Chosen();
  ModuleRefer::EquipmentStoneModule().DoUpGradeAlert(chip.i_item, chip.i_equipment, chip.i_slot,
                                                     right_button);
}
