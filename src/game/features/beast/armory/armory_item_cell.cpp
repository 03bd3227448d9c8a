// Shows an item of the armory; one that the player lacks has an empty frame.
#include "game/features/beast/armory/armory_item_cell.h"

#include "data/config/items.h"
#include "game/features/beast/beast_lookups.h"
#include "game/ui/icons/icon_of.h"

REGISTER_PART(BeastArmoryItemCell);

void BeastArmoryItemCell::Describe(WindowDescription<Self>& cell) {
  Pane face = cell.Size(0, 104).Stack().Grow();
  face.Image(BIND(_selected, "p_slot_selected"), "sp_frame_chosen").Size(96, 96).At(Edge::Middle, {0, 0});
  face.Part(BIND(_baseIcon, "p_item_avatar")).Size(82, 82).At(Edge::Middle, {0, 0});
}

void BeastArmoryItemCell::OnFeed(const BeastArmoryItemData& item) {
  const auto* row = ConfigRefer::ItemlistConfig().FindLinked(item.itemId);
  SetVisible(_baseIcon, row != nullptr);
  SetVisible(_selected, row && item.selected);
  if (!row) {
    return;
  }
  const IconOf::Data icon = IconOf::Item(item.itemId, Beasts::OwnedCount(item.itemId));
  icon->UseHave = true;
  icon->IsHave = icon->ItemCount > 0;
  icon->SetIcon(*_baseIcon, Weakly(this, &Self::OnClicked));
  _baseIcon->Object().SetName(row->Id);
}

void BeastArmoryItemCell::OnClicked() {
  const BeastArmoryItemData item = Item();  // the list is filled anew by the callback
  item.callback(item.itemId);
}
