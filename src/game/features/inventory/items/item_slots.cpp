// The texts of item and resource slots.
#include "game/features/inventory/items/item_slots.h"

#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

REGISTER_PART(ItemSlotComponent);
REGISTER_PART(ResourceSlotComponent);

void GoodsSlot::Describe(WindowDescription<Self>& slot) {
  // Both kinds of slot take this layout through Base and fill the same three members, so a change
  // here shows in both.
  Pane line = slot.Row().Name("line");
  line.Part(BIND(_icon)).Size(64, 64);
  line.Text(BIND(_name));
  line.Text(BIND(_quantity)).Bold().AlignRight().Fit();
}

void ItemSlotComponent::Describe(WindowDescription<Self>& slot) {
  slot.Base<GoodsSlot>().In("_name").Bold();
}

void ItemSlotComponent::OnFeedData(const DataObject& data) {
  const auto* item = data.As<BaseIcon::ItemIconData>();
  // Data of another type leaves the slot with what it showed before.
  if (item == nullptr) {
    return;
  }
  _icon->FeedData(data);
  const std::string name = GoodsName::Colored(item->ItemId);
  _name->SetText(name);
  // An item without a name gets no amount either, so that no lone "x 5" stands beside the icon.
  _quantity->SetText(name.empty() ? "" : "x " + AmountFormat::Whole(item->ItemCount));
}

void ResourceSlotComponent::Describe(WindowDescription<Self>& slot) {
  slot.Base<GoodsSlot>();
}

void ResourceSlotComponent::SetData(int32_t id, int64_t count) {
  // Comes first, because the three members used below have to be bound by then.
  Bind();
  _icon->FeedData(IconOf::Resource(id));
  _name->SetText(GoodsName::OfResource(id));
  // Resources are shown with the short form of the amount, items above with the whole number.
  _quantity->SetText("×" + AmountFormat::Short(count));
}
