/*
 * Draws the chip slots, the rows of pieces with their slots, and the icons of chips and drawings,
 * and turns taps on slots and pieces into one shared choice. Slots and rows store no choice of
 * their own: a tap writes the piece and slot index to the EQChipSelectData got from the stone
 * module, its setter raises an event, and the listening cells compare their own data with it to
 * set their frames. A slot first works out its type and chip in Init, because drawing,
 * notification and tap handling read the members left there. Slots also redraw when the equipment
 * module reports a changed item state.
 */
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
#include "game/features/equipment/gems/parameters.h"
#include "game/ui/hud_red_point_id.h"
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
  Pane slot = part.Stack()
                  .On("sp_item_frame_0_empty")
                  .Name("p_btn_chips")
                  .OnClick(&Self::buttonIconChipsEmptyCallBack);
  slot.Cover(BIND(_focus), "sp_frame_chosen");
  // With Side at 64 the empty picture is given 40 and the chip picture 50; HaveChip and HaveNoChip
  // show one and hide the other.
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
  Listen().Event(EventConstant::EQUIPMENT_CHIPMAINUI_SELECT_TYPE_UPDATA, &Self::OnSelectionChange);
  Listen().On(ModuleRefer::EquipmentModule().OnItemStateChange, &Self::UpdateSlot);
}

void EQChipTypeSelectedItem::UpdateSlot() {
  // The listeners are set at binding, so a change may be announced while the part has no item yet.
  if (!HasItem()) {
    return;
  }
  Init() ? HaveChip() : HaveNoChip();
  NotificationChange();
  // New data can make this part stand for another slot without a selection event, so the frame is
  // compared again here.
  OnSelectionChange();
}

bool EQChipTypeSelectedItem::Init() {
  // The same part is fed repeatedly. Without this reset, the early return below would leave the
  // former chip for the tap handler to open.
  ownGem = nullptr;
  const auto* piece = ConfigRefer::EquipmentMainConfig().Find(Item().i_equipment);
  if (piece == nullptr) {  // without any piece there is a slot for each type of chips
    const auto& types = ConfigRefer::LordGemTypeConfig().Rows();
    const auto index = static_cast<size_t>(Item().index);
    // With 4 type rows, index 3 gives the last one and index 4 gives null, which the drawing and
    // notification steps accept. A negative index turns huge in the cast and gives null too.
    SlotType = index < types.size() ? types[index] : nullptr;
    _isOwned = false;
    return false;
  }
  SlotType = piece->GetGemSlotByIndex(Item().index);
  const auto owned = ModuleRefer::EquipmentModule().FindOwned(piece->EquipmentGroup);
  _isOwned = owned != nullptr;
  if (owned) {
    // GetGemIdBySlot takes the index from 0, unlike the windows opened by a tap, which get index +
    // 1.
    ownGem = ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(owned->GetGemIdBySlot(Item().index));
  }
  return ownGem != nullptr;
}

void EQChipTypeSelectedItem::HaveChip() {
  SetVisible(buttonIconChipsEmpty, false);
  SetVisible(imageIconPlus, false);
  SetVisible(imageIconChips, true);
  // Reads ownGem unchecked, so this may run only after Init has returned true.
  ShowSprite(imageIconChips, ownGem->GetItem()->ImageCentral);
  textValueChipsLevel->SetText(ChipLooks::LevelText(*ownGem));
}

void EQChipTypeSelectedItem::HaveNoChip() {
  SetVisible(buttonIconChipsEmpty, true);
  buttonIconChipsEmpty->Show(SlotType ? SlotType->EmptyIconCorners : -1);
  // The plus follows the same condition that lets a tap on the chosen empty slot open the install
  // window.
  SetVisible(imageIconPlus, _isOwned);
  SetVisible(imageIconChips, false);
  textValueChipsLevel->SetText("");
}

/// The bag has a chip for the slot that is better than the one in it.
void EQChipTypeSelectedItem::NotificationChange() {
  const int32_t gem = ownGem ? ownGem->InternalId : 0;
  // An empty slot asks with chip 0; a slot without a type is not asked about and gets 0.
  const int32_t red =
      SlotType ? ModuleRefer::EquipmentStoneModule().GetGemNotification(gem, SlotType->InternalId) : 0;
  hudprioritypointChipsSlotNotification->FeedData(HudPriorityPointId::ID_EQUIPMENT_GEM_SLOT_POS, red, 0,
                                                  true);
}

void EQChipTypeSelectedItem::OnSelectionChange() {
  SetVisible(_focus, HasItem() && IsSelected());
}

bool EQChipTypeSelectedItem::IsSelected() const {
  // Pieces share index values, so comparing the index alone would light a slot in several rows at
  // once.
  return Selected().i_equipment() == Item().i_equipment && Selected().index() == Item().index;
}

void EQChipTypeSelectedItem::buttonIconChipsEmptyCallBack() {
  const Data slot = Item();
  if (!IsSelected()) {
    Selected().SetGemTypeOrEquipment(slot.i_equipment, slot.index);
  } else if (ownGem != nullptr) {
    // The window counts slots from 1: the third slot, index 2, is passed as 3. An empty slot of a
    // piece the player lacks opens nothing.
    Open<EquipmentStoneOperationUIMediator>(
        {.i_item = ownGem->GetItemID(), .i_equipment = slot.i_equipment, .slot = slot.index + 1});
  } else if (_isOwned) {
    Open<EquipmentGemInstallUIMediator>(
        {.gem_type = SlotType->Id, .i_equipment = slot.i_equipment, .slot = slot.index + 1});
  }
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
  // The id must exist in the configuration. It does for rows from EQChipLeftPage::SetTableView,
  // which takes it from configured pieces.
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
  // The event tells of later changes, so a row fed after the choice was made has to compare once
  // by itself.
  OnSelectionChange();
}

void EQChipEquipmentItem::OnSelectionChange() {
  SetVisible(_selected, Selected().i_equipment() == Item().i_equipment);
}

void EQChipEquipmentItem::OnSlotToggleChanged() {
  // Without this test, tapping the chosen row while slot index 2 is chosen would throw the choice
  // back to index 0.
  if (Selected().i_equipment() != Item().i_equipment) {
    Selected().SetGemTypeOrEquipment(Item().i_equipment, 0);
  }
}

// ---- Chips and drawings ----

const IDrawingItemConfig* EQChipEntry::GetDrawingCreateConfig() const {
  const EquipmentStoneModule& stones = ModuleRefer::EquipmentStoneModule();
  // The id belongs to a drawing or to an item, so IsAtlas must pick the lookup; both lead to the
  // configuration of a chip.
  return IsAtlas ? stones.GetGemOfDrawing(i_operationID) : stones.GetGemConfigCellByItem(i_operationID);
}

bool EQChipEntry::IsChosen() const {
  // An inserted chip and a spare of the same kind share the item id and differ only in equippd.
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
  // IsAtlas is tested before gem is read, so a plain chip gets no mark. A locked drawing is
  // checked by its own id, an activated one by the id of its chip.
  const bool isReady = chip.IsAtlas && EQChipSelectData::HaveEquipemnt() &&
                       (gem->IsLocked() ? stones.EnoughActiveGemBook(chip.i_operationID)
                                        : stones.EnoughBuildGemBook(gem->GetInternalId()));
  _hudPoint->FeedData("", 0, isReady, true);
}
