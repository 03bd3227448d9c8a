#include "game/features/equipment/chips/chip_cells.h"

#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/db/lord.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/chips/chip_selection.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/gems/chip_looks.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"

REGISTER_PART(EQChipTypeSelectedItem);
REGISTER_PART(EQChipEquipmentItem);
REGISTER_PART(EQChipBaseIconItem);

namespace {

EQChipSelectData& Selected() {
  return *ModuleRefer::EquipmentStoneModule().EQChipSelectedData();
}

}  // namespace

// ---- A slot ----

void EQChipTypeSelectedItem::Describe(WindowDescription<Self>& part) {
  part.Size(Side, Side);
  Pane slot = part.Stack().On("sp_item_frame_0_empty").Name("p_btn_chips").OnClick(&Self::OnClicked);
  slot.Cover(BIND(_focus), "sp_frame_chosen");
  ChipLooks::DescribeEmptySlot(slot, BIND(buttonIconChipsEmpty, "p_icon_chips_empty"), Side - 24)
      .At(Edge::Middle);
  slot.Image(BIND(imageIconPlus, "p_icon_plus"), "sp_btn_plus").Size(22, 22).At(Edge::BottomRight, {4, 4});
  slot.Image(BIND(imageIconChips, "p_icon_chips")).Size(Side - 14, Side - 14).At(Edge::Middle);
  slot.Text(BIND(textValueChipsLevel, "p_value_chips_level"))
      .Light()
      .Small()
      .Bold()
      .Fit()
      .At(Edge::BottomRight, {4, 2});
  slot.Part(BIND(hudprioritypointChipsSlotNotification, "p_chips_slot_notification"))
      .At(Edge::TopRight, {0, 0});
}

void EQChipTypeSelectedItem::OnBound() {
  Listen().Event(EventConstant::EQUIPMENT_CHIPMAINUI_SELECT_TYPE_UPDATA, &Self::ShowFocus);
  Listen().On(ModuleRefer::EquipmentModule().OnItemStateChange, &Self::UpdateSlot);
}

/// Without any piece there is a slot for each type of chips.
const LordGemTypeConfigCell* EQChipTypeSelectedItem::SlotType() const {
  if (const auto* piece = ConfigRefer::EquipmentMainConfig().Find(Item().i_equipment)) {
    return piece->GetGemSlotByIndex(Item().index);
  }
  const auto& types = ConfigRefer::LordGemTypeConfig().Rows();
  const auto index = static_cast<size_t>(Item().index);
  return index < types.size() ? types[index] : nullptr;
}

void EQChipTypeSelectedItem::UpdateSlot() {
  if (!HasItem()) {
    return;
  }
  EquipmentStoneModule& stones = ModuleRefer::EquipmentStoneModule();
  const auto* piece = ConfigRefer::EquipmentMainConfig().Find(Item().i_equipment);
  const auto owned = piece ? ModuleRefer::EquipmentModule().FindOwned(piece->EquipmentGroup) : nullptr;
  const auto* gem = owned ? stones.GetGemConfigCellByItem(owned->GetGemIdBySlot(Item().index)) : nullptr;
  const auto* type = SlotType();

  SetVisible(buttonIconChipsEmpty, gem == nullptr);
  SetVisible(imageIconPlus, gem == nullptr && owned);
  SetVisible(imageIconChips, gem != nullptr);
  textValueChipsLevel->SetText(gem ? ChipLooks::LevelText(*gem) : "");
  if (gem != nullptr) {
    ShowSprite(imageIconChips, gem->GetItem()->ImageCentral);
  } else {
    buttonIconChipsEmpty->Show(type ? type->EmptyIconCorners : -1);
  }
  const int32_t better = type ? stones.GetGemNotification(gem ? gem->InternalId : 0, type->InternalId) : 0;
  hudprioritypointChipsSlotNotification->FeedData("", better, 0, true);
  ShowFocus();
}

void EQChipTypeSelectedItem::ShowFocus() {
  SetVisible(_focus, HasItem() && Selected().i_equipment() == Item().i_equipment &&
                         Selected().index() == Item().index);
}

void EQChipTypeSelectedItem::OnClicked() {
  const Data slot = Item();
  Selected().SetGemTypeOrEquipment(slot.i_equipment, slot.index);
}

// ---- A piece ----

void EQChipEquipmentItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 122).CardRow().Name("p_slot_base_nml").OnClick(&Self::OnSlotToggleChanged);
  card.Cover(BIND(_selected), "sp_card_on");
  card.Part(BIND(baseIcon, "p_item_avatar")).Size(72, 72);
  Pane texts = card.Column().Spacing(4);
  texts.Text(BIND(textEquipmentName, "p_text_equipment_name")).Small().Bold();
  texts.Repeat<EQChipTypeSelectedItem>(BIND(_slots), 3).Spacing(2);
}

void EQChipEquipmentItem::OnFeed(const Data& data) {
  const EquipmentMainConfigCell& piece = *ConfigRefer::EquipmentMainConfig().Find(data.i_equipment);
  const int32_t itemId = EquipmentDataExtensions::GetItemInternalID(piece);
  const auto icon = data.equipped ? IconOf::Item(itemId, Utils::I18N("id_equipped")) : IconOf::Item(itemId);
  icon->SetIcon(*baseIcon, Weakly(this, &Self::OnSlotToggleChanged));
  textEquipmentName->SetText(icon->GetName());
  std::vector<EQChipSlotData> slots;
  for (int32_t index = 0; index < std::ssize(piece.GemType); ++index) {
    slots.push_back({data.i_equipment, index});
  }
  _slots->SetItems(slots);
  Listen().Event(EventConstant::EQUIPMENT_CHIPMAINUI_SELECT_TYPE_UPDATA, &Self::OnSelectionChange);
  OnSelectionChange();
}

void EQChipEquipmentItem::OnSelectionChange() {
  SetVisible(_selected, Selected().i_equipment() == Item().i_equipment);
}

void EQChipEquipmentItem::OnSlotToggleChanged() {
  if (Selected().i_equipment() != Item().i_equipment) {
    Selected().SetGemTypeOrEquipment(Item().i_equipment, 0);
  }
}

// ---- Chips and drawings ----

const IDrawingItemConfig* EQChipEntry::GetDrawingCreateConfig() const {
  const EquipmentStoneModule& stones = ModuleRefer::EquipmentStoneModule();
  return IsAtlas ? stones.GetGemOfDrawing(i_operationID) : stones.GetGemConfigCellByItem(i_operationID);
}

bool EQChipEntry::IsChosen() const {
  return Selected().i_oprationID() == i_operationID && Selected().isAtlas() == IsAtlas &&
         Selected().equipped() == equippd;
}

void EQChipBaseIconItem::OnFeedData(const DataObject& entry) {
  const EQChipEntry& chip = *entry.As<EQChipEntry>();
  ShowIcon(chip.IsAtlas   ? IconOf::Drawing(chip.i_operationID, chip.GetDrawingCreateConfig()->IsLocked())
           : chip.equippd ? IconOf::Item(chip.i_operationID, Utils::I18N("id_inserted"))
                          : IconOf::Item(chip.i_operationID, chip.quantity));
}

/// A drawing shows that it can be activated, or that its chip can be composed.
void EQChipBaseIconItem::ShowHudPoint() {
  const EquipmentStoneModule& stones = ModuleRefer::EquipmentStoneModule();
  const EQChipEntry& chip = *Data().As<EQChipEntry>();
  const auto* gem = chip.GetDrawingCreateConfig();
  const bool isReady = chip.IsAtlas && EQChipSelectData::HaveEquipemnt() &&
                       (gem->IsLocked() ? stones.EnoughActiveGemBook(chip.i_operationID)
                                        : stones.EnoughBuildGemBook(gem->GetInternalId()));
  _hudPoint->FeedData("", 0, isReady, true);
}
