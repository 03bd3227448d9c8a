// Sorts entries into rows of four, and puts the tip below the chosen one.
#include "game/features/inventory/items/inventory_panels.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/package.h"
#include "engine/ui/event_system.h"
#include "game/base/event_constant.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/inventory/items/inventory_window.h"

namespace {

/// For "all", what is for beasts only stays out.
bool IsInCategory(const ItemlistConfigCell& item, const std::string& category) {
  // A beast category chosen by its own id still shows its items, since the exclusion below applies
  // to ALL only.
  if (category != ResourceCatgory::ALL) {
    return item.Category == category;
  }
  return item.Category != ItemCatgory::BEAST_EQUIPMENT &&
         item.Category != ItemCatgory::BEAST_EQUIPMENT_MATERIAL;
}

/// An item or a resource.
int32_t IdOf(const InventoryModule::Entry& entry) {
  // An entry without an item must have a resource. The numbers of the two kinds are not told
  // apart, so ids may only be compared within the entries of one panel.
  return entry->item ? entry->item->i_item : entry->resource->InternalId;
}

}  // namespace

void InventoryStateMachine::InitAllStates() {
  // Runs after the states have been added, as it reaches only what States() holds by then. The
  // cast is to a reference and throws std::bad_cast for a state that is no InventoryMediatorState,
  // so only descendants of that class may be added to this machine.
  for (const auto& state : States()) {
    dynamic_cast<InventoryMediatorState&>(*state).Init();
  }
}

// ---- What both panels do ----

void InventoryMediatorState::SetDataListToGrid(TableViewEx& grid, const std::vector<Entry>& entries) {
  // The rows are built from nothing. helpData may still hold the tip of the former list; ShowRows
  // drops it, and finding no such row in allRows does no harm.
  grid.clear(false);
  allRows.clear();
  std::shared_ptr<InventoryDataRow> row;
  for (const Entry& entry : entries) {
    // A row is opened only when an entry needs one: nine entries give rows of 4, 4 and 1, and no
    // entries give no row at all.
    if (!row || row->DataCount() == row->RowSize()) {
      row = std::make_shared<InventoryDataRow>();
      row->sizeDelta = grid.cellSources[0]->Size();
      allRows.push_back(row);
    }
    row->AddData(entry);
  }
  // The id is read before Deselect clears the choice, and the entry is sought by id and not by
  // pointer, because the resource panel makes new entry objects on each update. If the chosen one
  // has gone or is filtered out, nothing is selected again and its tip closes. 0 stands for no
  // choice.
  const int32_t chosen = selectedData ? IdOf(selectedData) : 0;
  Deselect();
  if (const auto same = std::ranges::find(entries, chosen, &IdOf); same != entries.end()) {
    Select(*same);
  }
  ShowRows(grid);
}

void InventoryMediatorState::Select(const Entry& entry) {
  // Does not unmark an entry chosen before, so callers run Deselect first; otherwise two entries
  // would be marked.
  selectedData = entry;
  selectedData->selected = true;
}

void InventoryMediatorState::Deselect() {
  if (selectedData) {
    // The entry lives on in the lists of the bag or the panel, so its mark must be taken off
    // before the pointer is let go.
    selectedData->selected = false;
    selectedData = nullptr;
  }
}

void InventoryMediatorState::Choose(TableViewEx& grid, const Entry& entry) {
  if (engine::EventSystem::IsDoubleClick()) {
    return;  // he has double-clicked what he wants to see, or no longer
  }
  // Compared before Deselect, which sets selectedData to null. For the same reason the entry
  // passed in must not be a reference to selectedData. A tap on A opens its tip, a tap on B moves
  // the tip there, and another tap on B closes it.
  const bool isSecondTap = entry == selectedData;
  Deselect();
  if (!isSecondTap) {
    Select(entry);
  }
  ShowRows(grid);
  // The tip is in the list of the grid only after ShowRows, and is null if this tap has closed it.
  if (helpData) {
    grid.SetFocusDataConfirmVisible(helpData);
  }
}

void InventoryMediatorState::ShowRows(TableViewEx& grid) {
  // Takes the old tip out of the rows and forgets it in one step, so that allRows holds one tip at
  // most however often this runs.
  std::erase(allRows, std::exchange(helpData, nullptr));
  if (selectedData) {
    helpData = std::make_shared<HelpTipsData>();
    helpData->itemId = selectedData->item ? selectedData->item->i_item : selectedData->resource->InternalId;
    helpData->showIndex = selectedData->indexInRow;
    helpData->sizeDelta = grid.cellSources[1]->Size();
    // With rows R0, R1, R2 and a choice in R1, the grid gets R0, R1, tip, R2. If the owning row no
    // longer exists or is not in the list, the search ends at end() and the tip goes last; end() +
    // 1 would be outside the vector, hence the case in the next line.
    const auto row = std::find(allRows.begin(), allRows.end(), selectedData->ownerRow.lock());
    allRows.insert(row == allRows.end() ? row : row + 1, helpData);
  }
  grid.SetDataList(allRows);
}

// ---- Items ----

void InventoryState::Init() {
  auto categories = ConfigRefer::ItemlistCategoryConfig().All([](const auto&) { return true; });
  // Categories of equal Priority keep the order that the config gives them. The ALL tab is no part
  // of the sort and stands first, as Enter takes front() for the default.
  std::ranges::stable_sort(categories, {}, &ItemlistCategoryConfigCell::Priority);
  inventoryList = {std::make_shared<InventoryInfo>(ResourceCatgory::ALL)};
  for (const auto* category : categories) {
    inventoryList.push_back(std::make_shared<InventoryInfo>(category->Id));
  }
}

void InventoryState::Enter() {
  InventoryModule& bag = ModuleRefer::InventoryModule();
  bag.PrepareData();
  bag.ClearSelected();
  // This state object is kept while the other panel is shown, so a choice from an earlier visit
  // may still be there. Without this, SetDataListToGrid would open its tip again.
  Deselect();
  _curItemType = ResourceCatgory::ALL;
  Mediator->_toggleListInventory->SetDataList(inventoryList);
  Mediator->_toggleListInventory->SetDefaultData(inventoryList.front());
  Mediator->_itemGrid->clear();
  SwitchInventoryType(_curItemType);
  // Listening starts last. What the tabs report while they are being filled does not reach
  // OnToggleData, so the first filling is the direct call above. Exit ends these listeners, and
  // each Enter adds them anew.
  _listeners.On(Mediator->_toggleListInventory->OnDataToggle, &InventoryState::OnToggleData);
  // A refresh builds the rows again from the bag, while an update only has the grid redraw the
  // rows it has.
  _listeners.Event(EventConstant::INVENTORY_REFRESH, &InventoryState::ShowItems);
  _listeners.Event(EventConstant::INVENTORY_UPDATE, [this] { Mediator->_itemGrid->UpdateAllData(); });
}

void InventoryState::OnToggleData(const DataObject& tab) {
  const std::string& category = tab.As<InventoryInfo>()->itemCatory;
  // The exchange stores the new category and returns the old one, so a tap on the tab that is
  // already chosen does nothing and leaves the tip open.
  if (std::exchange(_curItemType, category) != category) {
    Mediator->_itemGrid->clear();
    // Before the rows are built: an entry that is in both categories would otherwise keep its tip
    // open across the change.
    Deselect();
    SwitchInventoryType(category);
  }
}

void InventoryState::SwitchInventoryType(const std::string& category) {
  _curItemType = category;
  // Taken once for each change of category and not in ShowItems. A refresh therefore leaves an
  // entry in front even when it no longer counts as new.
  _inFront.clear();
  for (const Entry& entry : ModuleRefer::InventoryModule().GetAllInventoryData()) {
    if (entry->isNew) {
      _inFront.insert(IdOf(entry));
    }
  }
  ShowItems();
}

void InventoryState::ShowItems() {
  const auto onClick = Weakly<const Entry&>(this, &InventoryState::OnDataClick);
  const std::vector<Entry>& bag = ModuleRefer::InventoryModule().GetAllInventoryData();
  std::vector<Entry> entries;
  entries.reserve(bag.size());
  for (const Entry& entry : bag) {
    // Each entry of the bag must have an item with a config cell here, as both are dereferenced.
    if (IsInCategory(*entry->item->GetItemConfigCell(), _curItemType)) {
      entry->ClickHandler = onClick;
      entries.push_back(entry);
    }
  }
  // Both groups keep the order of the bag: from A, B, C, D with B and D in front comes B, D, A, C.
  std::ranges::stable_partition(entries,
                                [this](const Entry& entry) { return _inFront.contains(IdOf(entry)); });
  SetDataListToGrid(*Mediator->_itemGrid, entries);
}

void InventoryState::OnDataClick(const Entry& entry) {
  const Entry held = entry;  // the cell that has reported it is fed anew
  ModuleRefer::InventoryModule().RemoveRedPoint(held);
  Choose(*Mediator->_itemGrid, held);
}

// ---- Resources ----

void InventoryResourceState::Init() {
  for (const char* kind :
       {ResourceCatgory::ALL, ResourceCatgory::BASIC, ResourceCatgory::COMPOSITE, ResourceCatgory::SPECIAL}) {
    // The order of the kinds is the order of the tabs. ALL has to be first, because Enter takes
    // front() for the default.
    resourceList.push_back(std::make_shared<ResourceInfo>(kind));
  }
}

void InventoryResourceState::Enter() {
  _curResourceType = ResourceCatgory::ALL;
  Mediator->ToggleListResource->SetDataList(resourceList);
  Mediator->ToggleListResource->SetDefaultData(resourceList.front());
  Mediator->_resourceGrid->clear();
  Deselect();
  // Must come before SwitchResourceType, which only filters allData.
  UpdateAllData();
  SwitchResourceType(_curResourceType);
  _listeners.On(Mediator->ToggleListResource->OnDataToggle, &InventoryResourceState::OnToggleData);
  _listeners.Event(EventConstant::RESOURCE_CHANGED, [this] {
    // The entries are made anew, and the open tip survives because SetDataListToGrid finds its
    // resource again by id.
    UpdateAllData();
    SwitchResourceType(_curResourceType);
  });
}

void InventoryResourceState::UpdateAllData() {
  allData.clear();
  const auto onClick = Weakly<const Entry&>(this, &InventoryResourceState::OnDataClick);
  for (const auto& [id, count] : ModuleRefer::ResourceModule().GetResourcesDict()) {
    // A resource with a count of zero or less is not looked up at all, and one that the config
    // does not know is left out as well.
    const auto* resource = count > 0 ? ConfigRefer::ResourceMainConfig().Find(id) : nullptr;
    if (resource != nullptr) {
      const auto& entry = allData.emplace_back(std::make_shared<InventoryData>());
      entry->resource = resource;
      entry->count = count;
      entry->ClickHandler = onClick;
    }
  }
  // Sorted once here; GetDisplayData copies in this order, so the filtered lists need no sort of
  // their own.
  std::ranges::stable_sort(allData, {}, [](const Entry& entry) { return entry->resource->Priority; });
}

std::vector<InventoryMediatorState::Entry> InventoryResourceState::GetDisplayData(
    const std::string& kind) const {
  std::vector<Entry> entries;
  std::ranges::copy_if(allData, std::back_inserter(entries), [&](const Entry& entry) {
    return kind == ResourceCatgory::ALL || entry->resource->Type == kind;
  });
  return entries;
}

void InventoryResourceState::SwitchResourceType(const std::string& kind) {
  SetDataListToGrid(*Mediator->_resourceGrid, GetDisplayData(kind));
}

void InventoryResourceState::OnToggleData(const DataObject& tab) {
  const std::string& kind = tab.As<ResourceInfo>()->resourceCatory;
  if (std::exchange(_curResourceType, kind) != kind) {
    Mediator->_resourceGrid->clear();
    Deselect();
    SwitchResourceType(kind);
  }
}

void InventoryResourceState::OnDataClick(const Entry& entry) {
  const Entry held = entry;
  Choose(*Mediator->_resourceGrid, held);
}
