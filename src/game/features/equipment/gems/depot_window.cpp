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
#include "game/ui/do_when_free.h"
#include "game/ui/icons/icon_choice_cell.h"
#include "game/ui/kit.h"

namespace {

using Chip = std::shared_ptr<EquipmentGemData>;

// A worn chip carries a label in place of a number, while a stack in the bag shows its quantity.
IconOf::Data IconOfChip(const EquipmentGemData& chip) {
  return chip.Equiped ? IconOf::Item(chip.i_item, Utils::I18N("id_inserted"))
                      : IconOf::Item(chip.i_item, chip.quantity);
}

int64_t CountInBag(const std::vector<Chip>& chips, int32_t item) {
  // Worn chips of the same item are passed over. An item that isn't in the bag counts as 0, which
  // also covers the id 0 that HeirOf passes when there is no next level.
  const auto stack =
      std::ranges::find_if(chips, [=](const Chip& chip) { return !chip->Equiped && chip->i_item == item; });
  return stack == chips.end() ? 0 : (*stack)->quantity;
}

/// What the chosen chip is now: the same or its next level, in its slot or in the bag. One that has gone is
/// followed by the one beside it in the bag. A worn one never takes its place: REMOVE would stand where SELL
/// was.
Chip HeirOf(const Chip& chosen, const std::vector<Chip>& before, const std::vector<Chip>& now) {
  // Chips are matched by item id because each update makes new objects, so a pointer from the old
  // list never equals one in the new list.
  const auto inBag = [&](int32_t item) {
    const auto found =
        std::ranges::find_if(now, [=](const Chip& one) { return !one->Equiped && one->i_item == item; });
    return found == now.end() ? nullptr : *found;
  };
  if (chosen->Equiped) {
    // A worn chip is followed by its piece and slot and not by its item, since an upgrade changes
    // the item. If the slot has been emptied, the same item is looked for in the bag.
    const auto inSlot = std::ranges::find_if(now, [&](const Chip& one) {
      return one->i_equipment == chosen->i_equipment && one->i_slot == chosen->i_slot;
    });
    return inSlot == now.end() ? inBag(chosen->i_item) : *inSlot;
  }
  const auto* level = ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(chosen->i_item);
  const int32_t next = level ? level->Next : 0;
  // One stack shrinking while the next level grows is taken for an upgrade. With 3 chips of a
  // level and none of the next becoming 2 and 1, the choice moves to the next level although 2 are
  // left. A sale shrinks the stack alone, so the choice stays. Without a next level both counts of
  // it are 0 and the test fails.
  if (CountInBag(now, chosen->i_item) < CountInBag(before, chosen->i_item) &&
      CountInBag(now, next) > CountInBag(before, next)) {
    return inBag(next);
  }
  const auto stillThere = [&](const Chip& one) { return one->Equiped ? nullptr : inBag(one->i_item); };
  const auto place = std::ranges::find(before, chosen);
  // The search starts at the chosen chip itself, so a stack that still exists keeps the choice. If
  // it is gone, the following ones are tried: with A, B, C in the bag and B sold out, C is chosen.
  for (auto one = place; one != before.end(); ++one) {
    if (const Chip chip = stillThere(*one)) {
      return chip;
    }
  }
  // Then the search goes back towards the front, nearest first. The iterator is decreased before
  // it is read, so the chosen place isn't tried twice and the first chip is still reached.
  for (auto one = place; one != before.begin();) {
    if (const Chip chip = stillThere(*--one)) {
      return chip;
    }
  }
  return nullptr;
}

}  // namespace

// One chip in the depot's list. It doesn't know the window: it writes the choice into the stone
// module and raises an event, upon which the window redraws its details.
class EquipmentGemComponent : public IconChoiceCell {
 public:
  static void Describe(WindowDescription<EquipmentGemComponent>& cell) { cell.Base<IconChoiceCell>(); }

  void Show(const Chip& chip) {
    item_data = chip;
    ShowIcon(IconOfChip(*chip));
    // This compares pointers, so the module's choice must already refer to an object of the
    // current list when the cell is shown.
    ShowFocus(chip == ModuleRefer::EquipmentStoneModule().SelectedItemData_Depot);
  }

 private:
  void OnToggleValueChanged() override {
    // A cell that is being switched off must not touch the choice, which belongs to the cell
    // switched on.
    if (toggle->IsOn()) {
      // The choice is stored before the event is raised, because the window's handler takes no
      // argument and reads it from the module.
      ModuleRefer::EquipmentStoneModule().SelectedItemData_Depot = item_data;
      RaiseEvent(EventConstant::EQUIPMENT_STONE_CHOOSE_ITEM, std::any(item_data));
    }
  }

  Chip item_data;
};

// Lists worn chips and the stacks in the bag, and acts on the chosen one. The choice itself lives
// in the stone module and is shared with the cells, while _chips holds the list as last built,
// which the next update needs to find the successor of a vanished chip.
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

  std::vector<Chip> _chips;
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
  // The binding covers the whole right column with its buttons, so hiding it also takes away the
  // buttons that act on a chosen chip.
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
  // At this first call _chips is still empty, so the choice falls on the first chip, whatever the
  // module had kept from an earlier opening.
  UpdateUserGems();
}

void EquipmentsStoneUIMediator::UpdateUserGems() {
  EquipmentStoneModule& stones = ModuleRefer::EquipmentStoneModule();
  // Worn chips and stacks are sorted separately and then joined, so that a worn chip comes first
  // even when the bag holds a better one.
  std::vector<EquipmentGemData> chips =
      stones.GetGemOrderList(ModuleRefer::EquipmentModule().GetAllEquipedStone());
  for (const auto& row : stones.GetGemOrderList()) {
    // The piece and slot keep their default of -1, by which the module's requests recognise a chip
    // in the bag.
    chips.push_back({.i_item = row->i_item, .quantity = row->quantity});
  }
  // The old list is kept until the end of the method, because HeirOf looks up the former choice in
  // it by pointer.
  const std::vector<Chip> before = std::exchange(_chips, {});
  for (const EquipmentGemData& chip : chips) {
    _chips.push_back(std::make_shared<EquipmentGemData>(chip));
  }
  // An empty former list means a first showing, or a depot that had no chips until now. If chips
  // were there but nothing was chosen, it stays that way.
  if (before.empty()) {
    stones.SelectedItemData_Depot = _chips.empty() ? nullptr : _chips.front();
  } else if (const Chip former = stones.SelectedItemData_Depot) {
    stones.SelectedItemData_Depot = HeirOf(former, before, _chips);
  }
  // The cells are built after the choice is settled, since each compares itself with it to show
  // its focus.
  data_view->Clear();
  for (const Chip& chip : _chips) {
    data_view->Add<EquipmentGemComponent>().Show(chip);
  }
  UpdateFocusItem();
}

void EquipmentsStoneUIMediator::UpdateFocusItem() {
  // With no choice, or an item without a chip row, the details are hidden and their contents are
  // left as they were.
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
  // The choice is dereferenced without a check. This relies on UpdateFocusItem hiding the column
  // while nothing is chosen.
  const EquipmentGemData& chip = *Chosen();
  if (chip.Equiped) {
    ModuleRefer::EquipmentStoneModule().SendGemRemoveMessage(chip.i_item, chip.i_equipment, chip.i_slot,
                                                             left_button);
  } else {
    Open<EquipmentStoneSellUIMediator>({.i_item = chip.i_item});
  }
}

void EquipmentsStoneUIMediator::OnRightButtonCallBack() {
  // The chip is copied at the press, so a later change of the choice can't redirect an upgrade
  // that had to wait for the button.
  DoWhenFree(*this, right_button, [this, chip = *Chosen()] {
    ModuleRefer::EquipmentStoneModule().DoUpGradeAlert(chip.i_item, chip.i_equipment, chip.i_slot,
                                                       right_button);
  });
}
