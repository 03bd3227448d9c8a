// The left and the centre page.
#include "game/features/equipment/chips/chip_pages.h"

#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/db/lord.h"
#include "data/db/package.h"
#include "framework/core/sound_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/equipment/chips/chip_selection.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/ui/kit.h"
#include "net/requests/gem.h"

REGISTER_PART(EQChipLeftPage);
REGISTER_PART(EQChipCenterPage);

namespace {

EQChipSelectData& Selection() {
  return *ModuleRefer::EquipmentStoneModule().EQChipSelectedData();
}

/// The types of the slots to choose from: those of the piece, or one for each type without a piece.
std::vector<int32_t> SlotTypes() {
  // When the lookup finds no piece, the index counts along the type rows instead, just as in
  // EQChipTypeSelectedItem::Init, so slots and lists agree on the type.
  if (const auto* piece = ConfigRefer::EquipmentMainConfig().Find(Selection().i_equipment())) {
    return piece->GemType;
  }
  std::vector<int32_t> types;
  for (const LordGemTypeConfigCell* type : ConfigRefer::LordGemTypeConfig().Rows()) {
    types.push_back(type->InternalId);
  }
  return types;
}

int32_t ChosenType() {
  const std::vector<int32_t> types = SlotTypes();
  const auto index = static_cast<size_t>(Selection().index());
  // An index past the end, such as 3 with three types, gives type 0, and the lists are then filled
  // for that type.
  return index < types.size() ? types[index] : 0;
}

}  // namespace

// ---- The pieces ----

void EQChipLeftPage::Describe(WindowDescription<Self>& page) {
  page.List<EQChipEquipmentItem>(BIND(tableviewItemTable, "p_item_table"))
      .Empty("microchip_no_insert_equipment");
}

void EQChipLeftPage::SetTableView(int32_t i_equipment) {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  struct Entry {
    EQChipEquipmentData data;
    int32_t priority = 0;
  };
  std::vector<Entry> entries;
  for (const auto& owned : module.OrderAndReturnDepotData()) {
    const EquipmentGroupConfigCell& line = *owned->EquipmentGroupConfig();
    // Each owned line is represented by its default piece, whose id becomes the chosen equipment.
    // The slot cells find the owned entry again through that piece's group.
    const EquipmentMainConfigCell& piece = *line.DefaultEquipment2Cell();
    const auto* item = EquipmentDataExtensions::GetEquipmentItem(piece);
    // Pieces without slots are left out, so index 0, chosen below, names an existing slot of
    // whichever row is taken.
    if (!piece.GemType.empty()) {
      const bool isWorn = module.GetEquipmentState(line) == EquipmentModule::PageState::DRESSED;
      entries.push_back({{piece.InternalId, isWorn}, item ? item->Priority : 0});
    }
  }
  // Pairs compare worn first, then priority, in falling order: (true, 1), (false, 9), (false, 4).
  // Equal pairs keep the order the module gave them, as the sort is stable.
  std::ranges::stable_sort(entries, std::greater(),
                           [](const Entry& entry) { return std::pair(entry.data.equipped, entry.priority); });
  std::vector<std::shared_ptr<EQChipEquipmentData>> rows;
  for (const Entry& entry : entries) {
    rows.push_back(std::make_shared<EQChipEquipmentData>(entry.data));
  }
  tableviewItemTable->SetItems(rows);
  // The selection stays as it was; if it names no piece, the centre page offers a slot for each
  // type.
  if (rows.empty()) {
    return;
  }
  const auto wanted = std::ranges::find(rows, i_equipment, [](const auto& row) { return row->i_equipment; });
  const auto& chosen = wanted == rows.end() ? rows.front() : *wanted;
  // The slot goes back to the first one. If this piece and index 0 are chosen already, no event
  // goes out.
  Selection().SetGemTypeOrEquipment(chosen->i_equipment, 0);
  tableviewItemTable->FocusOnData(chosen);
}

// ---- Chips and drawings ----

void EQChipCenterPage::Describe(WindowDescription<Self>& page) {
  Pane slots = page.Row().On("sp_panel_dark").Centered();
  slots.Repeat<EQChipTypeSelectedItem>(BIND(_slots)).Sideways().Fit();
  page.Base<ItemViewCenterPage>();
}

void EQChipCenterPage::Open() {
  // Handed over before SetSelectionData, which ends in an automatic focus; entries reach the
  // selection through OnChildSelected.
  OnOpen(Weakly<const DataObject&>(this, &Self::OnChildSelected));
  _ownerAtlas->SetText(Utils::I18N("id_own"), Utils::I18N("microchip_forge_guide"));
  _baseAtlas->SetText(Utils::I18N("microchip_gallery"), "");
  // Called once by hand, since the listeners below hear only of later changes and the slot may
  // have been chosen already.
  SetSelectionData();
  Listen().Event(EventConstant::EQUIPMENT_CHIPMAINUI_SELECT_TYPE_UPDATA, &Self::SetSelectionData);
  Listen().On(ModuleRefer::EquipmentModule().OnItemStateChange, &Self::ReSetGemsAndBooks);
  Listen().Success<GemDisassembleParameter>(&Self::OnRemoveCallBack);
  Listen().Success<GemInlayParameter>(&Self::OnGemInlayCallback);
  Listen().Success<GemReplaceParameter>(&Self::OnGemInlayCallback);
  Listen().Success<GemActivateParameter>(&Self::OnGemActiveCallBack);
}

// Plays the sound and nothing more, like OnGemInlayCallback; the lists are renewed by
// ReSetGemsAndBooks, which listens to the item state.
void EQChipCenterPage::OnRemoveCallBack() {
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_ARMORY_CHIP_REMOVE);
}

void EQChipCenterPage::OnGemInlayCallback() {
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_ARMORY_CHIP_INSERT);
}

/// The drawing stays chosen, but from now on chips are composed from it.
void EQChipCenterPage::OnGemActiveCallBack() {
  ReSetGemsAndBooks();
  // The chosen id and flags are the same as before, so SetOpration would stay silent. Raising the
  // event here makes the right page go from the activation view to the composing one.
  RaiseEvent(EventConstant::EQUIPMENT_CHIPMAINUI_SELECT_ITEM);
}

void EQChipCenterPage::OnChildSelected(const DataObject& entry) {
  if (const auto* chip = entry.As<EQChipEntry>()) {
    // Choosing the same entry again raises nothing, so a renewed focus after a rebuild does not
    // stir the right page.
    Selection().SetOpration(chip->i_operationID, chip->IsAtlas, chip->equippd);
  }
}

void EQChipCenterPage::SetChips() {
  std::vector<EQChipSlotData> slots;
  for (int32_t index = 0; index < std::ssize(SlotTypes()); ++index) {
    slots.push_back({Selection().i_equipment(), index});
  }
  _slots->SetItems(slots);
}

void EQChipCenterPage::SetSelectionData() {
  // The focus has to come last, because it should pick from the lists of the new slot and not from
  // those of the former one.
  SetChips();
  SetLeftActiveItem({});
  AutoFocusData();
}

void EQChipCenterPage::ReSetGemsAndBooks() {
  // Taken from the lists before they are renewed. An upgrade or a move can change a chip's item id
  // or its inserted flag, so Update gets the old entry to go by.
  const DataObject chosen = ChosenEntry();
  if (const auto* chip = chosen.As<EQChipEntry>(); chip && !chip->IsAtlas) {
    return Update({}, chosen);
  }
  SetLeftActiveItem({});
  // A drawing keeps its id when activated, so it can be found again. ChosenEntry is asked anew
  // because GetBaseItemsFor makes new entry objects on each call.
  if (!_baseAtlas->SetFocusOnData(ChosenEntry())) {
    AutoFocusData();
  }
}

DataObject EQChipCenterPage::ChosenEntry() const {
  for (const Entries* entries : {&_ownerDataList, &_baseDataList}) {
    for (const DataObject& entry : *entries) {
      // The cast goes unchecked: GetOwnerItemsFor and GetBaseItemsFor, which supply these lists,
      // put only EQChipEntry objects into them.
      if (entry.As<EQChipEntry>()->IsChosen()) {
        return entry;
      }
    }
  }
  return {};
}

EQChipCenterPage::Entries EQChipCenterPage::GetOwnerItemsFor(const DataObject&) {
  Entries entries;
  // The inserted chip leads with a count of 1. If the module also lists 3 of the same kind, they
  // follow as an entry of their own with count 3.
  if (const int32_t inlaid = Selection().InlaidChip(); inlaid > 0) {
    entries.emplace_back(std::make_shared<EQChipEntry>(inlaid, false, true, 1));
  }
  for (const auto& row : ModuleRefer::EquipmentStoneModule().GetGemOrderListByType(ChosenType())) {
    entries.emplace_back(std::make_shared<EQChipEntry>(row->i_item, false, false, row->quantity));
  }
  return entries;
}

/// Activated drawings come first.
EQChipCenterPage::Entries EQChipCenterPage::GetBaseItemsFor(const DataObject&) {
  // Chips without a drawing are left out, since the entries made below carry the drawing's id.
  auto gems = ConfigRefer::LordGemMainConfig().All([type = ChosenType()](const LordGemMainConfigCell& gem) {
    return gem.Drawing2Cell() != nullptr && gem.Type == type;
  });
  // False sorts before true, so the order is for example (false, 2), (false, 5), (true, 1): lower
  // grades first within each group.
  std::ranges::stable_sort(
      gems, {}, [](const LordGemMainConfigCell* gem) { return std::pair(gem->IsLocked(), gem->Grade); });
  Entries entries;
  for (const LordGemMainConfigCell* gem : gems) {
    entries.emplace_back(std::make_shared<EQChipEntry>(gem->Drawing, true, false, 1));
  }
  return entries;
}

// Searches the chips and not the drawings. The flag is compared too, as an inserted chip and a
// spare can share an id; without a match the result is an empty DataObject.
DataObject EQChipCenterPage::GetData(int32_t internalId, bool isInUsed) {
  const auto found = std::ranges::find_if(_ownerDataList, [=](const DataObject& entry) {
    return entry.As<EQChipEntry>()->i_operationID == internalId &&
           entry.As<EQChipEntry>()->equippd == isInUsed;
  });
  return found == _ownerDataList.end() ? DataObject() : *found;
}
