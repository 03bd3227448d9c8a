// What the bag's rows show, and where the buttons of its tips lead.
#include "game/features/inventory/items/inventory_cells.h"

#include <algorithm>
#include <map>

#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/package.h"
#include "game/base/common_constant.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/composition/parameters.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "util/ui/ui_utils.h"

// Builds the parts that a bag table shows and fills them from each row's data. A row of entries is
// rebuilt cell by cell on every feed, while a tip row carries only an id and a column, so the tips
// look up the config themselves. Both tips take their layout and PointAt from InventoryTipsBase
// and hang their own buttons in its "actions" column. A press either uses one item through the
// inventory module or opens another window with the id.
REGISTER_PART(InventoryCell);
REGISTER_PART(InventoryRow);
REGISTER_PART(InventoryTips);
REGISTER_PART(ResourceTips);
REGISTER_PART(InventoryToggleButton);
REGISTER_PART(ResourceToggleButton);

namespace {

constexpr float BagRowHeight = 146;

}  // namespace

// The index is read before the push, so the first entry gets 0 and the fourth 3. Nothing is
// checked against RowSize() here: whoever fills the rows starts a new one after four entries.
void InventoryDataRow::AddData(const InventoryModule::Entry& entry) {
  entry->ownerRow = ::Shared(this);
  entry->indexInRow = itemDatas.size();
  itemDatas.push_back(entry);
}

void InventoryCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(0, BagRowHeight);
  Pane place = cell.Stack().Grow();
  place.Stack().Size(142, 142).At(Edge::Middle).Cover(BIND(_selected, "p_selected"), "sp_frame_chosen");
  place.Part(BIND(_icon)).Size(128, 128).At(Edge::Middle);
}

// An entry holds an item or a resource. Without an item the resource is read unchecked, so one of
// the two must be set.
void InventoryCell::Show(const InventoryModule::Entry& entry) {
  SetVisible(_selected, entry->selected);
  const auto icon = entry->item ? IconOf::Item(entry->item->i_item, entry->item->quantity)
                                : IconOf::Resource(entry->resource->InternalId, entry->count);
  icon->IsShowCount = icon->ItemCount > 0;
  icon->IsNew = entry->isNew;
  // The handler keeps its own copy of entry and reads ClickHandler only at the touch, so it must
  // be set by then but not before Show.
  icon->SetIcon(*_icon, [entry] { entry->ClickHandler(entry); });
  Object().SetName(entry->item ? ConfigRefer::ItemlistConfig().i2s(icon->ItemId) : entry->resource->Id);
}

void InventoryRow::Describe(WindowDescription<Self>& row) {
  row.Size(0, BagRowHeight);
  row.Repeat<InventoryCell>(BIND(_cells), InventoryColumn);
}

void InventoryRow::OnFeed(const InventoryDataRow& row) {
  // Cells are made anew for each feed. The loop follows DataCount(), so a row of two entries gets
  // two cells and no blank ones.
  _cells->Clear();
  for (size_t index = 0; index < row.DataCount(); ++index) {
    _cells->Add<InventoryCell>().Show(row.GetData(index));
  }
}

void InventoryTipsBase::Describe(WindowDescription<Self>& tip) {
  tip.Size(0, 176);
  Pane whole = tip.Column().Spacing(0);
  Pane columns = whole.Grid(InventoryColumn, BIND(arrows)).Size(0, 18);
  for (size_t column = 0; column < InventoryColumn; ++column) {
    columns.Stack().Image("sp_tip_arrow").Size(36, 18).At(Edge::Bottom, {0, -3});
  }
  Pane plate = whole.Row().On("sp_panel_dark").Light().Size(0, 154);
  Pane texts = plate.Column().Spacing(0);
  texts.Heading(BIND(itemName, "p_text_name"));
  texts.Paragraph(BIND(itemDes, "p_text_description")).Small().Lines(2);
  texts.Text(BIND(useTips)).Small();
  // InventoryTips and ResourceTips find this column by its name to add their buttons, so the name
  // must be the same in all three places.
  plate.Column().Name("actions").Size(190, 0).Centered();
}

// Shows one arrow and hides the others: column 2 gives off, off, on, off. A column of 4 or more
// would hide them all.
void InventoryTipsBase::PointAt(size_t column) {
  size_t index = 0;
  for (const auto& place : arrows->Children()) {
    // Child 0 is the arrow image. Only that is switched, so the stack around it keeps its place in
    // the grid.
    place->Place().Child(0).Object().SetActive(index++ == column);
  }
}

void InventoryTips::Describe(WindowDescription<Self>& tip) {
  Pane actions = tip.Base<InventoryTipsBase>().In("actions");
  actions.Paragraph(BIND(useRequire, "p_text_require")).Small().Lines(3);
  actions.Button(BIND(useItemBtn, "p_btn_use"), "id_uppercase_use", &Self::OnUseItemBtn).Green();
  actions.Button(BIND(combineItemBtn, "p_btn_combine"), "id_uppercase_synthesize", &Self::OnCombineItemBtn)
      .Green();
}

void InventoryTips::OnFeed(const HelpTipsData& tip) {
  PointAt(tip.showIndex);
  const auto* item = ConfigRefer::ItemlistConfig().Find(tip.itemId);
  if (item == nullptr) {
    NLogger::Error("can not find item {0}", tip.itemId);
    return;
  }
  itemName->SetText(item->LocColorName());
  itemDes->SetText(item->LocDescription());
  useTips->SetText(item->UseMethod);
  // A level of 0 or less in the config counts as 1. If an item to use has UsableLevel 5, a
  // stronghold at 4 shows the requirement and one at 5 shows the button.
  const int32_t level = std::max(item->UsableLevel, 1);
  const bool isReached = ModuleRefer::PlayerModule().StrongholdLevel() >= level;
  const auto type = static_cast<ItemUseType>(item->UseType);
  useRequire->SetText(
      UIUtils::Colorful(Utils::I18N("id_requires_hq_lv_num", "0", level), ColorConstant::TEXT_RED));
  // At most one of these three is visible: the requirement needs isReached to be false, the
  // buttons need it true and differ by type. Other use types show none.
  SetVisible(useRequire, (type == ItemUseType::Use || type == ItemUseType::Combine) && !isReached);
  SetVisible(useItemBtn, type == ItemUseType::Use && isReached);
  SetVisible(combineItemBtn, type == ItemUseType::Combine && isReached);
}

void InventoryTips::OnUseItemBtn() {
  const auto* item = ConfigRefer::ItemlistConfig().Find(Item().itemId);
  if (item == nullptr) {
    return;
  }
  switch (static_cast<ItemUseDialogType>(item->UseDialogType)) {
    case ItemUseDialogType::DirectlyUse:
      return DirectlyUseItem();
    case ItemUseDialogType::MultiUse:
      return MultipleUseItem();
    case ItemUseDialogType::ConfirmUse:
      return ConfirmUseItem();
  }
}

void InventoryTips::DirectlyUseItem() {
  ModuleRefer::InventoryModule().UseItemInBagView(Item().itemId, 1, useItemBtn);
}

void InventoryTips::MultipleUseItem() {
  const int32_t itemId = Item().itemId;
  Open<InventoryUseMediator>(
      {.itemId = itemId, .maxCount = DBRefer::PackageDatabase().GetUserItemCount(itemId)});
}

// Find is not checked for null here, because OnUseItemBtn, the one caller, has just found the row
// of the same id.
void InventoryTips::ConfirmUseItem() {
  const auto* item = ConfigRefer::ItemlistConfig().Find(Item().itemId);
  // The tip may have closed or moved to another item by then.
  Ask("id_uppercase_use_item", "id_item_use_named_confirm", "0", item->LocName(), "1", item->LocDescription())
      .OnYes([itemId = item->InternalId, button = useItemBtn] {
        ModuleRefer::InventoryModule().UseItemInBagView(itemId, 1, button);
      });
}

void InventoryTips::OnCombineItemBtn() {
  Open<InventoryItemSynthesizeUIMediator>({.itemId = Item().itemId});
}

void ResourceTips::Describe(WindowDescription<Self>& tip) {
  Pane actions = tip.Base<InventoryTipsBase>().In("actions");
  actions.Button(BIND(useItemBtn, "p_btn_decompose"), "id_uppercase_dismantle",
                 &Self::OnResourceCompositeBtn);
}

void ResourceTips::OnFeed(const HelpTipsData& tip) {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(tip.itemId);
  if (resource == nullptr) {
    return;
  }
  PointAt(tip.showIndex);
  itemName->SetText(resource->LocName());
  itemDes->SetText(resource->LocDescription());
  // In this class useItemBtn is the dismantle button; a resource that is not composite shows no
  // button.
  SetVisible(useItemBtn, resource->Type == ResourceCatgory::COMPOSITE);
}

void ResourceTips::OnResourceCompositeBtn() {
  Open<ResourceDecomposeUIMediator>({.i_resource = Item().itemId});
}

void BagToggleButton::Describe(WindowDescription<Self>& tab) {
  tab.Size(0, 58);
  Pane looks = tab.Stack().Centered().Bold();
  looks.Row().On("sp_btn_wood").Light().Text(BIND(normaltext));
  // select2 sits inside select1, so SetSelected hides both by hiding the row.
  looks.Row(BIND(select1)).On("sp_card_on").Hidden().Text(BIND(select2));
}

void BagToggleButton::SetSelected(bool selected) {
  SetVisible(normaltext, !selected);
  SetVisible(select1, selected);
}

void BagToggleButton::ShowLabel(const std::string& key) {
  normaltext->SetText(Utils::I18N(key));
  select2->SetText(Utils::I18N(key));
}

// The data must be an InventoryInfo, as it is read without a check. "All" is settled before the
// lookup, and a category without a config row leaves the label as it was.
void InventoryToggleButton::OnFeedData(const DataObject& data) {
  BagToggleButton::OnFeedData(data);
  const std::string& category = data.As<InventoryInfo>()->itemCatory;
  if (category == ResourceCatgory::ALL) {
    ShowLabel("id_all");
  } else if (const auto* row = ConfigRefer::ItemlistCategoryConfig().Find(category)) {
    ShowLabel(row->Name);
  }
}

void ResourceToggleButton::OnFeedData(const DataObject& data) {
  BagToggleButton::OnFeedData(data);
  ShowLabel(GetLocalKey(data.As<ResourceInfo>()->resourceCatory));
}

std::string ResourceToggleButton::GetLocalKey(const std::string& kind) {
  static const std::map<std::string, std::string> keys{{ResourceCatgory::ALL, "id_all"},
                                                       {ResourceCatgory::BASIC, "id_resources"},
                                                       {ResourceCatgory::COMPOSITE, "id_armaments"}};
  const auto known = keys.find(kind);
  // An unlisted kind comes back unchanged, so ShowLabel then uses the kind itself as the
  // localization key.
  return known == keys.end() ? kind : known->second;
}
