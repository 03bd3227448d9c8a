// Sorts the bag into rows, and puts the tip below the chosen one.
#include "game/features/inventory/items/inventory_mediator.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/package.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/inventory/items/inventory_use_mediator.h"
#include "game/features/player/player_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/message_boxes.h"
#include "game/ui/ui_component_helper.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

// Shows the player's items or resources in a grid, filtered by tab, with one extra row for the
// chosen entry. A page button leads to ShowPanel, which picks the first category; OnCategory
// stores its id and calls Fill, which collects the entries and cuts them into rows. A touch
// travels from the icon through the entry's ClickHandler to OnDataClick, and ShowTip then places
// or removes the tip row. The choice is kept twice, in _selected and in the entry's own flag that
// the cells draw from, so both must change together.
REGISTER_WINDOW(InventoryMediator);
REGISTER_PART(InventoryCell);
REGISTER_PART(InventoryRow);
REGISTER_PART(InventoryTips);
REGISTER_PART(InventoryToggleButton);

namespace {

// The first tab of both lists carries this id, and ChosenItems and ChosenResources take it to mean
// no single category.
constexpr const char* kAll = ResourceCatgory::ALL;

// These numbers are compared directly with the values in the item config, so they must stay equal
// to what the config holds.
enum UseType { Use = 1, Combine = 2 };
enum UseDialogType { DirectlyUse = 0, MultiUse = 1, ConfirmUse = 2 };

// Rows go by ascending Priority, and rows of equal Priority keep their config order. "All" is
// added after the sort and before the loop, so it is at index 0 whatever the priorities are;
// ShowPanel relies on that when it picks the first tab.
std::vector<std::shared_ptr<InventoryMediator::Category>> ItemCategories() {
  std::vector<std::shared_ptr<InventoryMediator::Category>> categories;
  const auto add = [&categories](const std::string& id, const std::string& label) {
    categories.push_back(
        std::make_shared<InventoryMediator::Category>(InventoryMediator::Category{id, label}));
  };
  auto rows = ConfigRefer::ItemlistCategoryConfig().All([](const auto&) { return true; });
  std::ranges::stable_sort(rows, {}, [](const auto* row) { return row->Priority; });
  add(kAll, Utils::I18N("id_all"));
  for (const auto* row : rows) {
    add(row->Id, Utils::I18N(row->Name));
  }
  return categories;
}

// The ids are compared with a resource's Type in ChosenResources. As with the items, "all" must
// come first.
std::vector<std::shared_ptr<InventoryMediator::Category>> ResourceKinds() {
  const auto kind = [](const char* id, const char* key) {
    return std::make_shared<InventoryMediator::Category>(InventoryMediator::Category{id, Utils::I18N(key)});
  };
  return {kind(kAll, "id_all"), kind(ResourceCatgory::BASIC, "id_resources"),
          kind(ResourceCatgory::COMPOSITE, "id_armaments"),
          kind(ResourceCatgory::SPECIAL, "special_resource")};
}

}  // namespace

void InventoryMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen().Title("id_uppercase_backpack");
  window.Child("p_group_tabs").Row();
  // Makes one page button with two looks: a plain label, and a selected sprite with a label of its
  // own. The sprite's name must match the one bound to table1Selected or table2Selected below,
  // since ShowPanel switches it through those fields.
  const auto tab = [&window](const char* name, const char* selected, const char* label,
                             const char* selectedLabel, const char* text, void (Self::*method)()) {
    window.Child<engine::Button>(name).In("p_group_tabs").Click(method);
    window.Child<engine::Text>(label).In(name).Label(text);
    window.Child(selected).In(name).Sprite("sp_tab_on");
    window.Child<engine::Text>(selectedLabel).In(selected).Label(text);
  };
  tab("p_tab_1_nml", "p_tab_1_selected", "p_text_tab_1_nml", "p_text_tab_1_selected", "id_uppercase_backpack",
      &Self::OnItemSelect);
  tab("p_tab_2_nml", "p_tab_2_selected", "p_text_tab_2_nml", "p_text_tab_2_selected",
      "id_uppercase_stockpile", &Self::OnResourceSelect);
  window.Bind(FIELD(table1Selected), "p_tab_1_selected");
  window.Bind(FIELD(table2Selected), "p_tab_2_selected");
  window.Bind(FIELD(_categories), "p_list_categories").Cells<InventoryToggleButton>(8);
  window.Bind(FIELD(_kinds), "p_list_kinds").Cells<InventoryToggleButton>(4).Hidden();
  // The order counts: InventoryRow is template 0 and InventoryTips template 1, as
  // GetTemplateIndex() of the row data and the cellSources indexes in Fill and ShowTip expect.
  window.Bind(FIELD(_grid), "p_grid").Cells<InventoryRow>().Cells<InventoryTips>();
  window.Bind(FIELD(_empty), "p_group_empty").Row().Hidden();
  window.Child<engine::Text>("p_text_empty").In("p_group_empty").Label("item_backpack_npc_description");
}

// A missing parameter, or one of another type, makes the cast give null and opens the item page.
// The lists get their data and listeners before ShowPanel, because the first filling of the grid
// comes through OnCategory.
void InventoryMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  _categories->SetDataList(ItemCategories());
  _kinds->SetDataList(ResourceKinds());
  _categories->AddDataToggleListener(To<&Self::OnCategory>(this));
  _kinds->AddDataToggleListener(To<&Self::OnCategory>(this));
  // Both events rebuild the rows through Fill, which also drops the choice and its tip.
  // INVENTORY_UPDATE below only has the grid update the rows it already has.
  for (const char* event : {EventConstant::INVENTORY_REFRESH, EventConstant::RESOURCE_CHANGED}) {
    EventManager::Instance().AddListener(event, To<&Self::OnChanged>(this));
  }
  EventManager::Instance().AddListener(EventConstant::INVENTORY_UPDATE, To<&Self::OnUpdated>(this));
  ShowPanel(given ? given->openPanel : OpenPanel::item);
}

// Undoes the registrations of OnOpen one for one, with the same methods and the same events. A
// listener added there needs its removal here, or it would go on filling the grid of a closed
// window.
void InventoryMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  _categories->RemoveDataToggleListener(To<&Self::OnCategory>(this));
  _kinds->RemoveDataToggleListener(To<&Self::OnCategory>(this));
  for (const char* event : {EventConstant::INVENTORY_REFRESH, EventConstant::RESOURCE_CHANGED}) {
    EventManager::Instance().RemoveListener(event, To<&Self::OnChanged>(this));
  }
  EventManager::Instance().RemoveListener(EventConstant::INVENTORY_UPDATE, To<&Self::OnUpdated>(this));
  _selected = nullptr;
  ModuleRefer::InventoryModule().ClearSelected();
  ModuleRefer::InventoryModule().ClearAllNews();
  CallBaseComponentsRelease();
}

void InventoryMediator::ShowPanel(OpenPanel panel) {
  // Set before a tab is picked, because Fill reads _panel to choose between items and resources.
  _panel = panel;
  const bool isItems = panel == OpenPanel::item;
  table1Selected->SetActive(isItems);
  table2Selected->SetActive(!isItems);
  BrimUtils::SetVisible(_categories, isItems);
  BrimUtils::SetVisible(_kinds, !isItems);
  // Both pages start with the same "all" id. Without this reset, going from "all" items to "all"
  // resources would look like no change to OnCategory, and the grid would keep the old page.
  _category.clear();
  ToggleButtonList& tabs = *(isItems ? _categories : _kinds);
  tabs.SetDefaultData(tabs.GetToggleData(0));
}

// Picking the current category again does nothing, so the chosen cell and its tip stay as they
// are.
void InventoryMediator::OnCategory(const DataObject& category) {
  const auto* chosen = category.As<Category>();
  if (chosen != nullptr && chosen->id != _category) {
    _category = chosen->id;
    Fill();
  }
}

// The entries are the inventory module's, not new ones, so flags set on them outlast a refill.
// Each must have an item with a config row, as neither is checked.
std::vector<InventoryMediator::Entry> InventoryMediator::ChosenItems() const {
  std::vector<Entry> entries;
  std::ranges::copy_if(ModuleRefer::InventoryModule().GetAllInventoryData(), std::back_inserter(entries),
                       [this](const Entry& entry) {
                         const std::string& category = entry->item->GetItemConfigCell()->Category;
                         // The two beast categories are left out of "all" only. If one of them is
                         // itself the chosen category, the second branch lets its items through.
                         return _category == kAll
                                    ? category != "beast_equipment" && category != "beast_equipment_material"
                                    : category == _category;
                       });
  // New items move to the front and the order within both groups is kept: a, b (new), c, d (new)
  // becomes b, d, a, c.
  std::ranges::stable_partition(entries, [](const Entry& entry) { return entry->isNew; });
  return entries;
}

std::vector<InventoryMediator::Entry> InventoryMediator::ChosenResources() const {
  std::vector<Entry> entries;
  for (const auto& [id, count] : ModuleRefer::ResourceModule().GetResourcesDict()) {
    // A count of zero or less skips the lookup, and an id without a config row is dropped as well.
    const auto* resource = count > 0 ? ConfigRefer::ResourceMainConfig().Find(id) : nullptr;
    if (resource != nullptr && (_category == kAll || resource->Type == _category)) {
      // Resource entries are made afresh on each call, so a pointer from an earlier fill matches
      // none of them. They get no item, which is how the cell and the tip tell them from items.
      const auto entry = std::make_shared<InventoryData>();
      entry->resource = resource;
      entry->count = count;
      entries.push_back(entry);
    }
  }
  std::ranges::stable_sort(entries, {}, [](const Entry& entry) { return entry->resource->Priority; });
  return entries;
}

void InventoryMediator::Fill() {
  // The flag has to be cleared on the old entry itself: an item's entry can come back in the new
  // rows and would be drawn as chosen with no tip below it.
  if (const Entry before = std::exchange(_selected, nullptr)) {
    before->selected = false;
  }
  _rows.clear();
  const std::vector<Entry> entries = _panel == OpenPanel::item ? ChosenItems() : ChosenResources();
  for (size_t i = 0; i < entries.size(); ++i) {
    entries[i]->ClickHandler = To<&Self::OnDataClick>(this);
    // Every eighth entry opens a row: with 10 entries, rows start at i = 0 and i = 8 and hold 8
    // and 2. As i = 0 always opens one, back() below has a row to return.
    if (i % InventoryColumn == 0) {
      const auto row = std::make_shared<DataRow>();
      row->size = _grid->cellSources[0]->Size();
      _rows.push_back(row);
    }
    // The cast holds because _rows was cleared above and has no tip row until ShowTip adds one.
    static_cast<DataRow&>(*_rows.back()).entries.push_back(entries[i]);
  }
  _grid->SetDataList(_rows);
  _empty->SetActive(entries.empty());
}

void InventoryMediator::OnDataClick(const Entry& entry) {
  // A second touch on the chosen entry clears the choice. Touching A, B, B chooses A, then B, then
  // nothing; the old entry's flag goes off before the new one's goes on.
  const Entry before = std::exchange(_selected, entry == _selected ? nullptr : entry);
  if (before) {
    before->selected = false;
  }
  if (_selected) {
    _selected->selected = true;
  }
  if (_panel == OpenPanel::item) {
    ModuleRefer::InventoryModule().RemoveRedPoint(entry);
  }
  ShowTip();
}

void InventoryMediator::ShowTip() {
  // The old tip goes first. This keeps at most one tip in _rows, and the search below casts each
  // row to DataRow, which a tip row is not.
  std::erase_if(_rows, [](const auto& row) { return row->GetTemplateIndex() == 1; });
  std::shared_ptr<HelpTipsData> tip;
  if (_selected) {
    const auto row = std::ranges::find_if(_rows, [this](const auto& one) {
      const auto& entries = static_cast<const DataRow&>(*one).entries;
      return std::ranges::find(entries, _selected) != entries.end();
    });
    if (row != _rows.end()) {
      tip = std::make_shared<HelpTipsData>();
      tip->entry = _selected;
      tip->size = _grid->cellSources[1]->Size();
      // The tip goes right after the row that holds the entry: an entry in row 1 puts it at index
      // 2, and later rows move down by one.
      _rows.insert(row + 1, tip);
    }
  }
  // Needed even without a tip, so that a closed one disappears and the cells redraw their frames.
  // The focus call follows it because the tip must be in the grid's list by then.
  _grid->SetDataList(_rows);
  if (tip) {
    _grid->SetFocusDataConfirmVisible(tip);
  }
}

void InventoryCell::Describe(WindowDescription<Self>& part) {
  part.Plain().Layered().Size(130, 130);
  part.Bind(FIELD(itemIconObj), "p_item_icon");
  part.Bind(FIELD(_selected), "p_selected").Hidden();
}

void InventoryCell::OnFeedData(const DataObject& data) {
  const auto entry = data.Shared<InventoryData>();
  if (!entry) {
    return;
  }
  // The icon is created on the first feed and used again for later ones.
  if (!_icon) {
    _icon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", *itemIconObj);
  }
  _selected->SetActive(entry->selected);
  if (!_icon || (!entry->item && !entry->resource)) {
    return;
  }
  std::shared_ptr<BaseIcon::BaseIconData> icon;
  // The two kinds of data fill the same fields, but ItemId comes from different config tables, so
  // the type made here must fit the id.
  if (entry->item) {
    icon = std::make_shared<BaseIcon::ItemIconData>();
    icon->ItemId = entry->item->i_item;
    icon->ItemCount = entry->item->quantity;
  } else {
    icon = std::make_shared<BaseIcon::ResourceIconData>();
    icon->ItemId = entry->resource->InternalId;
    icon->ItemCount = entry->count;
  }
  icon->IsShowCount = icon->ItemCount > 0;
  icon->IsNew = entry->isNew;
  // ClickHandler is looked up at the touch, not now, so a handler that Fill sets later takes
  // effect without a new feed.
  icon->OnClick = [entry] {
    if (entry->ClickHandler) {
      entry->ClickHandler(entry);
    }
  };
  _icon->FeedData(icon);
}

// The icon is created in OnFeedData, so a cell that was never fed has none to release.
void InventoryCell::Release() {
  BaseComponent::Release();
  if (_icon) {
    _icon->Release();
  }
}

void InventoryRow::Describe(WindowDescription<Self>& part) {
  part.Plain().Horizontal().Size(0, 142);
  for (size_t i = 0; i < InventoryMediator::InventoryColumn; ++i) {
    part.Child<InventoryCell>("p_cell_" + std::to_string(i));
  }
}

void InventoryRow::OnFeedData(const DataObject& data) {
  const auto* row = data.As<InventoryMediator::DataRow>();
  const auto cells = Object().GetAllInChildren<InventoryCell>(true);
  // Each feed sets every cell on or off, since a row may have shown a fuller one before: 3 entries
  // turn on cells 0 to 2 and turn off 3 to 7. Data of another type changes nothing.
  for (size_t i = 0; row != nullptr && i < cells.size(); ++i) {
    const bool isUsed = i < row->entries.size();
    cells[i]->Object().SetActive(isUsed);
    if (isUsed) {
      cells[i]->FeedData(row->entries[i]);
    }
  }
}

void InventoryTips::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(itemName), "p_text_name").Size(260, 40);
  part.Bind(FIELD(itemDes), "p_text_description").Size(500, 72);
  part.Bind(FIELD(useRequire), "p_text_require");
  part.Bind(FIELD(useItemBtn), "p_btn_use").Click(&Self::OnUseItemBtn);
  part.Child<engine::Text>("p_text_use").Label("id_uppercase_use");
}

void InventoryTips::OnFeedData(const DataObject& data) {
  const auto* tip = data.As<InventoryMediator::HelpTipsData>();
  // Cleared when the data is not a tip, so that the use button has no earlier entry to act on.
  _entry = tip ? tip->entry : nullptr;
  if (!_entry) {
    return;
  }
  if (_entry->resource != nullptr) {
    itemName->SetText(_entry->resource->LocName());
    itemDes->SetText(_entry->resource->LocDescription());
    BrimUtils::SetVisible(useRequire, false);
    BrimUtils::SetVisible(useItemBtn, false);
    return;
  }
  const auto& item = *_entry->item->GetItemConfigCell();
  itemName->SetText(item.LocColorName());
  itemDes->SetText(item.LocDescription());
  const int32_t level = std::max(item.UsableLevel, 1);
  const bool isReached = ModuleRefer::PlayerModule().StrongholdLevel() >= level;
  // Items to combine show the level they need as well, but the use button is for UseType::Use
  // alone.
  const bool isUseful = item.UseType == UseType::Use || item.UseType == UseType::Combine;
  useRequire->SetText(
      BrimGUIUtils::GetColoredText("#FF0000FF", Utils::I18N("id_requires_hq_lv_num", "0", level)));
  BrimUtils::SetVisible(useRequire, isUseful && !isReached);
  BrimUtils::SetVisible(useItemBtn, item.UseType == UseType::Use && isReached);
}

void InventoryTips::UseOne() {
  ModuleRefer::InventoryModule().UseItemInBagView(_entry->item->i_item, 1,
                                                  useItemBtn->Get<engine::RectTransform>());
}

void InventoryTips::OnUseItemBtn() {
  // Resources have no item, so a press does nothing for them.
  if (!_entry || !_entry->item) {
    return;
  }
  switch (_entry->item->GetItemConfigCell()->UseDialogType) {
    case UseDialogType::DirectlyUse:
      UseOne();
      return;
    case UseDialogType::MultiUse: {
      const auto parameter = std::make_shared<InventoryUseMediator::Parameter>();
      parameter->itemId = _entry->item->i_item;
      // The limit is the count in the package at the time of the press, not the quantity the cell
      // was drawn with.
      parameter->maxCount = DBRefer::PackageDatabase().GetUserItemCount(_entry->item->i_item);
      UIManager::Instance().Open(UINameConstant::InventoryUseMediator, parameter);
      return;
    }
    case UseDialogType::ConfirmUse: {
      const auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
      box->title = Utils::I18N("id_uppercase_use_item");
      box->content = Utils::I18N("id_item_use_confirm");
      box->confirmCallback = To<&Self::UseOne>(this);
      UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
      return;
    }
    default:
      return;
  }
}

void InventoryToggleButton::Describe(WindowDescription<Self>& part) {
  part.Layered();
  part.Bind(FIELD(normaltext), "p_text_normal");
  part.Bind(FIELD(select1), "p_selected");
  part.Bind(FIELD(select2), "p_text_selected");
}

// Both texts get the same label, so SetSelected only has to switch which one is seen.
void InventoryToggleButton::FeedData(const DataObject& data) {
  ToggleButton::FeedData(data);
  if (const auto* category = data.As<InventoryMediator::Category>()) {
    normaltext->SetText(category->label);
    select2->SetText(category->label);
  }
}

void InventoryToggleButton::SetSelected(bool selected) {
  BrimUtils::SetVisible(normaltext, !selected);
  select1->SetActive(selected);
  BrimUtils::SetVisible(select2, selected);
}
