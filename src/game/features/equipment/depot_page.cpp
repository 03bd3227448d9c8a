/*
 * Lists the player's pieces under tabs by position and passes the chosen one to the Selection of
 * EquipmentModule, which the windows of equipment share. A change of tab marks the worn or the
 * first piece, while a plain refresh carries the mark over from the old list to the new one.
 * RefreashData does both and tells them apart by whether _lines is empty. A click on a cell goes
 * straight to the same Selection and not through the page.
 */
#include "game/features/equipment/depot_page.h"

#include "data/config/equipment.h"
#include "data/db/lord.h"
#include "data/db/user_info.h"
#include "framework/ui/widget_utils.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/icon_choice_cell.h"
#include "game/ui/kit.h"

class EquipmentDepotItem : public IconChoiceCell {
 public:
  static void Describe(WindowDescription<EquipmentDepotItem>& cell) { cell.Base<IconChoiceCell>(); }

  // The line must have a piece, for it is dereferenced unchecked; OrderAndReturnDepotData lets
  // only such lines through. Only a worn piece gets a caption, one in the forge doesn't.
  void Show(const EquipmentGroupConfigCell& line) {
    _line = &line;
    const EquipmentModule& module = ModuleRefer::EquipmentModule();
    const int32_t item = EquipmentDataExtensions::GetItemInternalID(*line.DefaultEquipment2Cell());
    const auto state = module.GetEquipmentState(line);
    ShowIcon(state == EquipmentModule::PageState::DRESSED
                 ? IconOf::Item(item, EquipmentModule::GetEquipmentStateString(state))
                 : IconOf::Item(item));
  }

 private:
  void OnToggleValueChanged() override {
    // A click on another cell turns one toggle off and one on. Only the one that goes on may
    // write, or the old cell could overwrite the new choice.
    if (toggle->IsOn()) {
      ModuleRefer::EquipmentModule().Selection().SetFocus(_line, nullptr);
    }
  }

  const EquipmentGroupConfigCell* _line = nullptr;
};

REGISTER_PART(EquipmentDepotItem);
REGISTER_PART(EquipmentDepotPage);

void EquipmentDepotPage::Describe(WindowDescription<Self>& page) {
  // All, and then the positions in their order.
  Pane tabs = page.Tabs(BIND(tabGroup, "p_tab_content"), &Self::OnToggleValueChange).Small();
  // The order of the tabs is part of the logic: ShownType casts a tab's index to SlotType, so the
  // sixth tab, index 5, must be that of WEAPON.
  tabs.Tab("id_all", "p_tab_template_all");
  tabs.Tab("equipment_type_head", "p_tab_template_head");
  tabs.Tab("equipment_type_body", "p_tab_template_chest");
  tabs.Tab("equipment_type_legs", "p_tab_template_glove");
  tabs.Tab("equipment_type_feet", "p_tab_template_leg");
  tabs.Tab("equipment_type_main_hand", "p_tab_template_weapon");
  tabs.Tab("equipment_type_drone", "p_tab_template_uav");
  page.Scroll(BIND(_scroll))
      .With<engine::ToggleGroup>()
      .Repeat<EquipmentDepotItem>(BIND(tableView, "p_equipment_table"), 6)
      .Empty("forge_armory_no_equipment_type_tip");
}

EquipmentModule::SlotType EquipmentDepotPage::ShownType() const {
  const int tab = tabGroup->Selected();
  return tab == 0 ? EquipmentModule::SlotType::_NUM : static_cast<EquipmentModule::SlotType>(tab);
}

void EquipmentDepotPage::Show(EquipmentModule::SlotType type) {
  tabGroup->Select(type == EquipmentModule::SlotType::_NUM ? 0 : static_cast<int>(type));
}

void EquipmentDepotPage::OnToggleValueChange(int) {
  ModuleRefer::EquipmentModule().Selection().Reset();
  WidgetUtils::MoveToTop(_scroll.Get());
  // Emptying the old lines makes RefreashData start afresh with FirstToMark instead of looking for
  // an heir from the other tab.
  _lines.clear();
  RefreashData();
}

int32_t EquipmentDepotPage::GetSelectItemByType() const {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  const EquipmentModule::SlotType type = ShownType();
  return lord && type != EquipmentModule::SlotType::_NUM
             ? lord->GetEquipmentIDbyPos(static_cast<int32_t>(type))
             : -1;
}

const EquipmentGroupConfigCell* EquipmentDepotPage::FirstToMark(const Lines& lines) const {
  const auto worn =
      std::ranges::find(lines, GetSelectItemByType(), &EquipmentGroupConfigCell::DefaultEquipment);
  return worn != lines.end() ? *worn : lines.empty() ? nullptr : lines.front();
}

// Null if nothing was chosen, or if no shown piece may follow. It reads the old list in _lines, so
// it must run before that is replaced.
const EquipmentGroupConfigCell* EquipmentDepotPage::HeirOfChosen(const Lines& lines) const {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  const auto* chosen = ModuleRefer::EquipmentModule().Selection().EquipmentGroup;
  const auto isShown = [&](const EquipmentGroupConfigCell* line) {
    return std::ranges::count(lines, line) > 0;
  };
  if (!chosen || isShown(chosen)) {
    return chosen;
  }
  const auto* piece = chosen->DefaultEquipment2Cell();
  const auto* enhanced =
      piece ? ConfigRefer::EquipmentMainConfig().Find(std::to_string(piece->UpgradeNext)) : nullptr;
  if (enhanced && isShown(enhanced->EquipmentGroup2Cell())) {
    return enhanced->EquipmentGroup2Cell();
  }
  const EquipmentGroupConfigCell* heir = nullptr;
  bool isBehind = false;
  // Up to the chosen line each candidate replaces the one before, and behind it the first one ends
  // the search. With A B C D and C gone, D follows; if D is worn, it is B.
  for (const auto* line : _lines) {
    isBehind = isBehind || line == chosen;
    if (isShown(line) && !module.IsDressed(line->DefaultEquipment)) {
      heir = line;
      if (isBehind) {
        break;
      }
    }
  }
  return heir;
}

void EquipmentDepotPage::RefreashData() {
  EquipmentModule& module = ModuleRefer::EquipmentModule();
  Lines lines;
  for (const auto& row : module.GetEquipmentListByType(ShownType())) {
    lines.push_back(row->EquipmentGroupConfig());
  }
  const auto* marked = _lines.empty() ? FirstToMark(lines) : HeirOfChosen(lines);
  _lines = std::move(lines);
  tableView->Clear();
  for (const auto* line : _lines) {
    auto& cell = tableView->Add<EquipmentDepotItem>();
    cell.Show(*line);
    cell.ShowFocus(line == marked);
  }
  // A choice that stays the same isn't set again. If no piece is left to mark, null is passed on
  // and clears the old line.
  if (marked != module.Selection().EquipmentGroup) {
    module.Selection().SetFocus(marked, nullptr);
  }
}
