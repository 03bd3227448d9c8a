// The dark plate lets names of every quality be read.
#include "game/features/inventory/items/item_header.h"

#include "data/config/items.h"
#include "game/ui/kit.h"

REGISTER_PART(ItemHeader);

void ItemHeader::Describe(WindowDescription<Self>& part) {
  Pane plate = part.Row().On("sp_panel_dark").Light().Spacing(18);
  plate.Part(BIND(_icon, "p_item_avatar")).Size(108, 108);
  Pane texts = plate.Column().Spacing(2);
  texts.Heading(BIND(_itemName, "p_text_name"));
  texts.Paragraph(BIND(_itemDesc, "p_text_description")).Small();
}

void ItemHeader::Show(const IconOf::Data& icon) {
  // An item that the config does not know gets empty texts, so that those of the item shown before
  // do not remain, while its icon is fed all the same. The icon data itself must not be null.
  const auto* item = ConfigRefer::ItemlistConfig().Find(icon->ItemId);
  Show(icon, item ? item->LocColorName() : "", item ? item->LocDescription() : "");
}

void ItemHeader::Show(const IconOf::Data& icon, const std::string& name, const std::string& description) {
  // Looks nothing up, so a caller can pair an icon with texts of its own.
  _icon->FeedData(icon);
  _itemName->SetText(name);
  _itemDesc->SetText(description);
}
