// Keeps the bag's list in step with the player's items. Using and composing them is in items/item_use.cpp.
#include "game/features/inventory/inventory_module.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/db/package.h"
#include "framework/core/event_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/red_point_events.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "net/requests/item.h"

// Holds a list of the player's bag items, sorted by priority, and raises events when it changes.
// The list is built from the package database when it is first asked for; after that the
// database's add, modify and delete signals keep it in step. Entries are shared pointers, so
// whoever holds one sees the same isNew and selected flags as the module. The red point's number
// is the count of new entries, worked out afresh at each update.
REGISTER_MODULE(InventoryModule);
REGISTER_MODULE_WITHOUT_ACCESSOR(InventoryManifestModule);

namespace {

// Reads the config row without a check: entries enter _allData only after ShouldProcess has found
// one.
auto PriorityOf(const InventoryModule::Entry& entry) {
  return entry->item->GetItemConfigCell()->Priority;
}

}  // namespace

void InventoryModule::OnRegister() {
  Listen().Success<ItemUseItemParameter>(&InventoryModule::OnItemUseItemCallback);
  Listen().On(DBRefer::PackageDatabase().OnAdd, &InventoryModule::OnPackageAdd);
  Listen().On(DBRefer::PackageDatabase().OnModify, &InventoryModule::OnPackageModify);
  Listen().On(DBRefer::PackageDatabase().OnDelete, &InventoryModule::OnPackageRemove);
}

const std::vector<InventoryModule::Entry>& InventoryModule::GetAllInventoryData() {
  PrepareData();
  return _allData;
}

bool InventoryModule::ShouldProcess(const Row& cell) {
  if (!cell || cell->uid != ModuleRefer::PlayerModule().Uid()) {
    return false;
  }
  const auto* item = cell->GetItemConfigCell();
  return item != nullptr && item->InventoryType == "inventory";
}

void InventoryModule::PrepareData() {
  // An empty list stands for one not yet built, so with an empty bag each call reads the database
  // again. Entries made here keep isNew false: what was there before the first look is not news.
  if (!_allData.empty()) {
    return;
  }
  for (const Row& row : DBRefer::PackageDatabase().All()) {
    if (!ShouldProcess(row)) {
      continue;
    }
    const auto entry = std::make_shared<InventoryData>();
    entry->item = row;
    entry->lastCount = row->quantity;
    _allData.push_back(entry);
  }
  // Stable, so items of equal priority keep the order of the database.
  std::ranges::stable_sort(_allData, {}, PriorityOf);
}

InventoryData* InventoryModule::Find(int32_t i_item) const {
  const auto found =
      std::ranges::find(_allData, i_item, [](const Entry& entry) { return entry->item->i_item; });
  return found == _allData.end() ? nullptr : found->get();
}

int32_t InventoryModule::GetRedPoint() {
  // Goes through GetAllInventoryData, so asking for the number also builds the list if it is
  // empty.
  return static_cast<int32_t>(
      std::ranges::count_if(GetAllInventoryData(), [](const Entry& entry) { return entry->isNew; }));
}

void InventoryModule::UpdateRedPoint() {
  RaiseEvent(RedPointEvent(HudRedPointId::ID_INVENTORY_CHANGED, GetRedPoint()));
}

void InventoryModule::RemoveRedPoint(const Entry& data) {
  // Matched by pointer, so an entry that has since left the list changes nothing and raises no
  // event.
  if (std::ranges::find(_allData, data) != _allData.end()) {
    data->isNew = false;
    RaiseEvent(EventConstant::INVENTORY_UPDATE);
    UpdateRedPoint();
  }
}

void InventoryModule::ClearAllNews() {
  for (const Entry& entry : _allData) {
    entry->isNew = false;
  }
  // Unlike RemoveRedPoint, this raises no INVENTORY_UPDATE.
  UpdateRedPoint();
}

void InventoryModule::ClearSelected() {
  for (const Entry& entry : _allData) {
    entry->selected = false;
  }
}

void InventoryModule::OnPackageAdd(const Row& row) {
  if (!ShouldProcess(row)) {
    return;
  }
  if (_allData.empty()) {  // nobody has asked for the list yet, and all but this row are old
    PrepareData();
    // PrepareData may have picked up the added row as an old one. Taking it out again lets the
    // branch below insert it as new.
    std::erase_if(_allData, [&row](const Entry& entry) { return entry->item == row; });
  }
  if (InventoryData* entry = Find(row->i_item)) {
    entry->item = row;
    entry->lastCount = row->quantity;
  } else {
    const auto added = std::make_shared<InventoryData>(
        InventoryData{.item = row, .isNew = true, .lastCount = row->quantity});
    // Inserts behind entries of equal priority, which keeps the list sorted: among priorities 1,
    // 2, 2, 3 another 2 lands at index 3.
    _allData.insert(std::ranges::upper_bound(_allData, PriorityOf(added), {}, PriorityOf), added);
  }
  RaiseEvent(EventConstant::INVENTORY_REFRESH);
  UpdateRedPoint();
}

void InventoryModule::OnPackageModify(const Row& row) {
  if (!ShouldProcess(row)) {
    return;
  }
  if (InventoryData* entry = Find(row->i_item)) {
    // Only growth makes an entry new, and a later loss does not undo it: going from 5 to 8 sets
    // the flag, and from 8 to 6 leaves it set.
    entry->isNew |= entry->lastCount < row->quantity;
    entry->lastCount = row->quantity;
    RaiseEvent(EventConstant::INVENTORY_UPDATE);
  }
  // If the list was not built yet, Find gave null and this call builds it with the quantities of
  // now, none of them new.
  UpdateRedPoint();
}

void InventoryModule::OnPackageRemove(const Row& row) {
  if (!ShouldProcess(row)) {
    return;
  }
  std::erase_if(_allData, [&row](const Entry& entry) { return entry->item->i_item == row->i_item; });
  UpdateRedPoint();
  RaiseEvent(EventConstant::INVENTORY_REFRESH);
}
