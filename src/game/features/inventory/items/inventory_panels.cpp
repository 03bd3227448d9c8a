// Sorts entries into rows of four, and puts the tip below the chosen one.
#include "game/features/inventory/items/inventory_panels.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/package.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/kit.h"

REGISTER_PART(InventoryState);
REGISTER_PART(InventoryResourceState);

namespace {

constexpr const char* kAllFilter = ResourceCatgory::ALL;
constexpr int kMostFilters = 14;

bool IsInCategory(const ItemlistConfigCell& item, const std::string& category) {
  if (category != kAllFilter) {
    return item.Category == category;
  }
  return item.Category != "beast_equipment" && item.Category != "beast_equipment_material";
}

}  // namespace

template <class Tips>
void InventoryPanel::DescribeWith(Pane panel, const std::string& emptyKey) {
  Pane row = panel.Row().Grow();
  row.Scroll().Size(234, 0).ToggleList<InventoryToggleButton>(BIND(_filters), kMostFilters).Upright();
  row.List<InventoryRow, Tips>(BIND(_grid, "p_grid")).Empty(emptyKey);
}

void InventoryPanel::Enter() {
  std::vector<std::shared_ptr<InventoryFilter>> filters{
      std::make_shared<InventoryFilter>(kAllFilter, "id_all")};
  for (InventoryFilter& filter : Filters()) {
    filters.push_back(std::make_shared<InventoryFilter>(std::move(filter)));
  }
  _filter = kAllFilter;
  _filters->SetDataList(filters);
  _filters->SetDefaultData(filters.front());
  Listen().On(_filters->OnDataToggle, &Self::OnToggleData);
  _grid->clear();
  Fill();
}

void InventoryPanel::OnToggleData(const DataObject& filter) {
  const std::string& id = filter.As<InventoryFilter>()->id;
  if (std::exchange(_filter, id) != id) {
    _grid->clear();
    Fill();
  }
}

void InventoryPanel::Fill() {
  Select(nullptr);
  _rows.clear();
  const auto onClick = Weakly<const Entry&>(this, &Self::OnDataClick);
  for (Entry& entry : EntriesOf(_filter)) {
    if (_rows.empty() || _rows.back()->itemDatas.size() == InventoryColumn) {
      InventoryDataRow& row = *_rows.emplace_back(std::make_shared<InventoryDataRow>());
      row.itemDatas.reserve(InventoryColumn);
      row.ClickHandler = onClick;
      row.sizeDelta = _grid->cellSources[0]->Size();
    }
    _rows.back()->itemDatas.push_back(std::move(entry));
  }
  ShowRows();
}

void InventoryPanel::OnDataClick(const Entry& entry) {
  Select(entry == selectedData ? nullptr : entry);
  ShowRows();
}

void InventoryPanel::Select(Entry entry) {
  if (selectedData) {
    selectedData->selected = false;
  }
  selectedData = std::move(entry);
  if (selectedData) {
    selectedData->selected = true;
  }
}

void InventoryPanel::ShowRows() {
  std::vector<std::shared_ptr<TableViewData>> allRows;
  std::shared_ptr<HelpTipsData> tip;
  for (const auto& row : _rows) {
    allRows.push_back(row);
    if (const auto chosen = std::ranges::find(row->itemDatas, selectedData); chosen != row->itemDatas.end()) {
      tip = std::make_shared<HelpTipsData>();
      tip->itemId = selectedData->item ? selectedData->item->i_item : selectedData->resource->InternalId;
      tip->showIndex = static_cast<size_t>(chosen - row->itemDatas.begin());
      tip->sizeDelta = _grid->cellSources[1]->Size();
      allRows.push_back(tip);
    }
  }
  _grid->SetDataList(allRows);
  if (tip) {
    _grid->SetFocusDataConfirmVisible(tip);
  }
}

// ---- Items ----

void InventoryState::Describe(WindowDescription<Self>& panel) {
  DescribeWith<InventoryTips>(panel, "item_backpack_empty_tip");
}

void InventoryState::Enter() {
  ModuleRefer::InventoryModule().ClearSelected();
  InventoryPanel::Enter();
  Listen().Event(EventConstant::INVENTORY_REFRESH, &Self::Fill);
  Listen().Event(EventConstant::INVENTORY_UPDATE, [this] { _grid->UpdateAllData(); });
}

std::vector<InventoryFilter> InventoryState::Filters() const {
  auto categories = ConfigRefer::ItemlistCategoryConfig().All([](const auto&) { return true; });
  std::ranges::stable_sort(categories, {}, &ItemlistCategoryConfigCell::Priority);
  std::vector<InventoryFilter> filters;
  for (const auto* category : categories) {
    filters.push_back({category->Id, category->Name});
  }
  return filters;
}

std::vector<InventoryPanel::Entry> InventoryState::EntriesOf(const std::string& category) const {
  std::vector<Entry> entries;
  std::ranges::copy_if(
      ModuleRefer::InventoryModule().GetAllInventoryData(), std::back_inserter(entries),
      [&](const Entry& entry) { return IsInCategory(*entry->item->GetItemConfigCell(), category); });
  std::ranges::stable_partition(entries, &InventoryData::isNew);
  return entries;
}

void InventoryState::OnDataClick(const Entry& entry) {
  const Entry held = entry;  // the cell that has reported it is fed anew
  ModuleRefer::InventoryModule().RemoveRedPoint(held);
  InventoryPanel::OnDataClick(held);
}

// ---- Resources ----

void InventoryResourceState::Describe(WindowDescription<Self>& panel) {
  DescribeWith<ResourceTips>(panel, "item_stockpile_empty_tip");
}

void InventoryResourceState::Enter() {
  InventoryPanel::Enter();
  Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::Fill);
}

std::vector<InventoryFilter> InventoryResourceState::Filters() const {
  return {{ResourceCatgory::BASIC, "id_resources"},
          {ResourceCatgory::COMPOSITE, "id_armaments"},
          {ResourceCatgory::SPECIAL, "special_resource"}};
}

std::vector<InventoryPanel::Entry> InventoryResourceState::EntriesOf(const std::string& kind) const {
  std::vector<Entry> entries;
  for (const auto& [id, count] : ModuleRefer::ResourceModule().GetResourcesDict()) {
    const auto* resource = count > 0 ? ConfigRefer::ResourceMainConfig().Find(id) : nullptr;
    if (resource != nullptr && (kind == kAllFilter || resource->Type == kind)) {
      entries.push_back(std::make_shared<InventoryData>(InventoryData{.resource = resource, .count = count}));
    }
  }
  std::ranges::stable_sort(entries, {}, [](const Entry& entry) { return entry->resource->Priority; });
  return entries;
}
