// Item icons in table views.
#include "game/ui/icons/icon_cells.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/ui/amount_format.h"
#include "game/ui/required_data.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/ui_component_helper.h"

REGISTER_PART(TableViewBaseIconComponent);
REGISTER_PART(TableViewBaseIconHorComponent);
REGISTER_PART(RewardsCell);
REGISTER_PART(LootItemCell);

void TableViewBaseIconComponent::Describe(WindowDescription<Self>& cell) {
  cell.Size(130, 150);
  cell.Bind(FIELD(icon_root), "p_icon_root");
}

void TableViewBaseIconComponent::OnFeedData(const DataObject& data) {
  auto* thing = data.As<BaseIcon::BaseIconData>();
  // Data of another type, or no icon to draw on, leaves the cell as it is.
  if (thing && UIComponentHelper::CreateOnce(baseIcon, *icon_root)) {
    thing->SetIcon(*baseIcon, thing->OnClick, thing->TipsFilter);
  }
}

void TableViewBaseIconHorComponent::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.CardRow();
  row.Slot(BIND(baseIconRoot, "p_icon_root")).Size(68, 68);
  row.Text(BIND(name_text, "p_text_name")).Bold();
  row.Text(BIND(value_text, "p_text_value")).AlignRight();
}

void TableViewBaseIconHorComponent::OnFeedData(const DataObject& data) {
  const Data& row = Required<Data>(data);
  // The second argument tells that the id is an item's, hence the negation. With `isResource` true
  // it is looked up as a resource.
  const auto thing = BaseIconDataUtils::CreateIconData(row.i_item, !row.isResource);
  name_text->SetText(thing->GetName());
  if (UIComponentHelper::CreateOnce(baseIcon, *baseIconRoot)) {
    thing->SetIcon(*baseIcon);
  }
  // The count stands in the row's own text, in full, and isn't given to the icon: 5 becomes "x5"
  // if that is how it is formatted.
  value_text->SetText("x" + AmountFormat::Whole(row.count));
}

void RewardsCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(130, 150);
  cell.Bind(FIELD(_itemContainer), "p_item_container");
}

void RewardsCell::OnFeedData(const DataObject& data) {
  // Other data doesn't clear `_para`. The cell then draws its last parameter again.
  if (const auto parameter = data.Shared<Parameter>()) {
    _para = parameter;
  }
  BaseIcon* icon = UIComponentHelper::CreateOnce(_baseIcon, _itemContainer->Place());
  // Each of the three can be missing: the icon, a parameter if none has come yet, and the thing
  // inside it.
  if (icon && _para && _para->data) {
    _para->data->SetIcon(*icon, _para->data->OnClick, _para->data->TipsFilter);
  }
}

void LootItemCell::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.CardRow();
  row.Image(BIND(_icon, "p_icon_item")).Size(68, 68);
  row.Text(BIND(_itemName, "p_text_item_name")).Bold();
  row.Text(BIND(_itemValue, "p_text_item_value")).AlignRight();
}

void LootItemCell::OnFeedData(const DataObject& data) {
  // Data of another type changes nothing, so the former picture and texts stay.
  if (const auto* loot = data.As<LootItemData>()) {
    ShowSprite(_icon, loot->iconPath);
    _itemName->SetText(loot->itemName);
    _itemValue->SetText(AmountFormat::Short(loot->itemCount));
  }
}

// The base class is released first, then the picture that OnFeedData has shown.
void LootItemCell::Release() {
  TableViewCellBase::Release();
  ReleaseSprite(_icon);
}
