// Item icons in table views.
#include "game/ui/icon_cells.h"

#include "data/config/config_refer.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/ui_component_helper.h"
#include "util/format/num_utils.h"

// These cells show things of different kinds through icons or plain sprites. Three of them hold a
// BaseIcon that IconIn makes at the first feed and reuses afterwards, and the icon data fed to
// them, or built from the row, draws itself into it. The loot cell has no such icon: it sets a
// sprite and two texts directly. Feeding a cell again therefore only redraws it.
REGISTER_PART(TableViewBaseIconComponent);
REGISTER_PART(TableViewBaseIconHorComponent);
REGISTER_PART(RewardsCell);
REGISTER_PART(LootItemCell);

namespace {

/// The cell's own icon, made when it is first needed.
BaseIcon* IconIn(Ref<BaseIcon>& icon, engine::Transform& root) {
  // Made once per cell: creating it replaces the children of the root, so doing that on each feed
  // would throw away a usable icon. Callers still test the result for null.
  if (!icon) {
    icon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", root);
  }
  return icon.Get();
}

}  // namespace

void TableViewBaseIconComponent::Describe(WindowDescription<Self>& cell) {
  cell.Plain().Size(130, 150);
  cell.Bind(FIELD(icon_root), "p_icon_root");
}

void TableViewBaseIconComponent::OnFeedData(const DataObject& data) {
  auto* thing = data.As<BaseIcon::BaseIconData>();
  // Data of another type makes no icon and leaves the cell as it was.
  BaseIcon* icon = thing ? IconIn(baseIcon, *icon_root) : nullptr;
  if (icon) {
    thing->SetIcon(*icon, thing->OnClick, thing->TipsFilter);
  }
}

void TableViewBaseIconHorComponent::Describe(WindowDescription<Self>& cell) {
  cell.Horizontal();
  cell.Bind(FIELD(baseIconRoot), "p_icon_root");
  cell.Bind(FIELD(name_text), "p_text_name");
  cell.Bind(FIELD(value_text), "p_text_value");
}

void TableViewBaseIconHorComponent::OnFeedData(const DataObject& data) {
  const auto* row = data.As<Data>();
  if (!row) {
    // Unlike the other cells here, this one does not pass over data of a wrong type.
    throw std::invalid_argument("an icon row without its data");
  }
  std::shared_ptr<BaseIcon::BaseIconData> thing;
  // An id alone doesn't tell the table, so the row's flag chooses the kind of data; name and
  // picture then both come from that kind.
  if (row->isResource) {
    thing = std::make_shared<BaseIcon::ResourceIconData>();
  } else {
    thing = std::make_shared<BaseIcon::ItemIconData>();
  }
  thing->ItemId = row->i_item;
  name_text->SetText(thing->GetName());
  if (BaseIcon* icon = IconIn(baseIcon, *baseIconRoot)) {
    thing->SetIcon(*icon);
  }
  // A count of 5 is meant to read "x5": the sign is put before the formatted number.
  value_text->SetText(
      "x" + NumUtils::Format(row->count, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA));
}

void RewardsCell::Describe(WindowDescription<Self>& cell) {
  cell.Plain().Size(130, 150);
  cell.Bind(FIELD(_itemContainer), "p_item_container");
}

void RewardsCell::OnFeedData(const DataObject& data) {
  // The parameter is shared and kept. A feed without one leaves the former in place, and the cell
  // is drawn from it again.
  if (const auto parameter = data.Shared<Parameter>()) {
    _para = parameter;
  }
  BaseIcon* icon = IconIn(_baseIcon, _itemContainer->Place());
  // Before the first parameter there is nothing to draw, and a parameter may hold no data.
  if (icon && _para && _para->data) {
    _para->data->SetIcon(*icon, _para->data->OnClick, _para->data->TipsFilter);
  }
}

void LootItemCell::Describe(WindowDescription<Self>& cell) {
  cell.Horizontal();
  cell.Bind(FIELD(_icon), "p_icon_item");
  cell.Bind(FIELD(_itemName), "p_text_item_name");
  cell.Bind(FIELD(_itemValue), "p_text_item_value");
}

void LootItemCell::OnFeedData(const DataObject& data) {
  // Other data is passed over, and the cell keeps its former contents.
  if (const auto* loot = data.As<LootItemData>()) {
    ShowSprite(_icon, loot->iconPath);
    _itemName->SetText(loot->itemName);
    _itemValue->SetText(
        NumUtils::Format(loot->itemCount, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::TRUNC_MANTISSA));
  }
}

void LootItemCell::Release() {
  TableViewCellBase::Release();
  // Gives up the sprite that OnFeedData showed, after the base has released its part.
  ReleaseSprite(_icon);
}
