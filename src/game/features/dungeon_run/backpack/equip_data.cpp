// Follows the column "equipment" of the player's row.
#include "game/features/dungeon_run/backpack/equip_data.h"

#include <algorithm>

#include "data/db/beast_dungeon.h"
#include "framework/core/n_logger.h"

namespace {

// Keeps one slot for each type of worn item, filled from the player's row, and makes the tips of
// what lies in them. Initialize creates the slots, reads the row once and reads it again after
// each batch of database changes, until Release ends the listening. Position ties the parts
// together: this array, _slots and the keys in Refresh all run weapon, armor, gadget, so they have
// to be reordered together.
constexpr DungeonEquipSlotData::ItemType WornTypes[] = {DungeonEquipSlotData::ItemType::Weapon,
                                                        DungeonEquipSlotData::ItemType::Armor,
                                                        DungeonEquipSlotData::ItemType::Gadget};
// Indexed by the number of an ItemType in ToString, so a new type needs its name at the same
// position.
constexpr const char* TypeNames[] = {"None", "Consumable", "Weapon", "Armor", "Gadget"};

}  // namespace

void DungeonEquipSlotData::SetItemId(int32_t id) {
  _itemId = id;
  const auto* item = ConfigRefer::DungeonItemConfig().Find(id);
  _icon = item ? item->Icon : "";
}

std::shared_ptr<const BeastDungeonBackpackTipData> DungeonEquipSlotData::TipData() const {
  const auto* item = ConfigRefer::DungeonItemConfig().Find(_itemId);
  if (item == nullptr) {
    NLogger::Error("DungeonItemConfig not found id:{0}", _itemId);
    return std::make_shared<BeastDungeonBackpackTipData>();
  }
  // An item that cannot be worn gives a blank tip, not null, just as an unknown id does; only a
  // consumable is logged here.
  if (std::ranges::find(WornTypes, item->GetItemType()) == std::end(WornTypes)) {
    if (item->GetItemType() == ItemType::Consumable) {
      NLogger::Error("DungeonItemConfig type error id:{0}={1}", _itemId, item->Type);
    }
    return std::make_shared<BeastDungeonBackpackTipData>();
  }
  auto tip = std::make_shared<BeastDungeonBackpackTipData>(item->CreateTipData());
  tip->status = BeastDungeonBackpackTipData::ItemStatus::Slot;
  return tip;
}

std::string DungeonEquipSlotData::ToString() const {
  return std::string("type:") + TypeNames[static_cast<size_t>(_itemType)] +
         ", id:" + std::to_string(_itemId) + ", icon:" + _icon;
}

void DungeonEquipData::Initialize() {
  // The object must already be owned by a shared_ptr, so this cannot move into the constructor.
  const auto self = std::static_pointer_cast<DungeonEquipData>(shared_from_this());
  std::ranges::transform(WornTypes, _slots.begin(),
                         [&](ItemType type) { return DungeonEquipSlotData(self, type); });
  Refresh();
  _listeners.On(DBRefer::BeastDungeonDatabase().OnBatchChanged, [this] { Refresh(); });
}

void DungeonEquipData::Release() {
  _listeners.End();
}

void DungeonEquipData::Refresh() {
  const auto row = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(_secret);
  // Without a row the slots are still written, from an empty Json, so they do not keep the ids of
  // an earlier row.
  const Json worn = row ? row->equipment : Json();
  const char* const keys[] = {SLOT_WEAPON, SLOT_ARMOR, SLOT_GADGET};
  for (size_t slot = 0; slot < _slots.size(); ++slot) {
    _slots[slot].SetItemId(worn[keys[slot]].AsInt());
  }
}

const DungeonEquipSlotData& DungeonEquipData::GetItem(ItemType type) const {
  // Armor is found at 1, and 1 % 3 is 1. A type that is not worn, such as Consumable, ends at 3,
  // and 3 % 3 gives slot 0, the weapon.
  return _slots[static_cast<size_t>(std::ranges::find(WornTypes, type) - WornTypes) % _slots.size()];
}

const DungeonEquipSlotData* DungeonEquipData::GetItem(int32_t id) const {
  const auto slot = std::ranges::find(_slots, id, &DungeonEquipSlotData::ItemId);
  return slot == _slots.end() ? nullptr : &*slot;
}

int64_t DungeonEquipData::GetEquippedCount() const {
  return std::ranges::count_if(_slots, &DungeonEquipSlotData::HasEquip);
}

BeastDungeonBackpackTipPair DungeonEquipData::GetTipData(int64_t) const {
  // Worn items have no key in the backpack, so their tips are found by id alone.
  return {};
}

BeastDungeonBackpackTipPair DungeonEquipData::GetTipData(int32_t id) const {
  const DungeonEquipSlotData* slot = GetItem(id);
  return {.currentData = slot ? slot->TipData() : nullptr};
}
