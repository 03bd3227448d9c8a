/*
 * Lays out and fills a row with an icon, a name, a level requirement and an amount, for an item or
 * a resource. Both parts share DescribeIn, so they bind the same fields and one OnFeed serves
 * them; they differ in their plate, spacing and icon size.
 */
#include "game/features/equipment/equipment_icon_item.h"

#include "data/config/equipment.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

REGISTER_PART(EquipmentIconItem);
REGISTER_PART(EquipmentMainIconItem);

void EquipmentIconItem::DescribeIn(Pane row, float iconSize) {
  row.Part(BIND(baseIcon, "p_item_avatar")).Size(iconSize, iconSize);
  Pane texts = row.Column().Spacing(2);
  texts.Text(BIND(itemName, "p_text_name")).Bold();
  texts.Text(BIND(requirement, "p_text_requirement")).Small();
  row.Text(BIND(count, "p_text_count")).Bold().AlignRight().Fit();
}

void EquipmentIconItem::Describe(WindowDescription<Self>& part) {
  DescribeIn(part.CardRow(), 54);
}

void EquipmentMainIconItem::Describe(WindowDescription<EquipmentMainIconItem>& part) {
  DescribeIn(part.Row().On("sp_panel_dark").Light().Spacing(18), 108);
}

void EquipmentIconItem::OnFeed(const Data& data) {
  const bool isItem = data.ShowIconType == Data::IconType::Item;
  baseIcon->FeedData(isItem ? IconOf::Item(data.ItemID) : IconOf::Resource(data.ItemID));
  const std::string name = isItem ? GoodsName::OfItem(data.ItemID) : GoodsName::OfResource(data.ItemID);
  itemName->SetText(data.ShowName ? name : "");
  count->SetText(data.ShowCount ? "x" + AmountFormat::Whole(data.ItemCount) : "");
  // The number of an item is also the text id of its piece, so it can be looked up directly. A
  // resource is left out first, because its number could match a piece by chance. An item that is
  // no piece finds no row, and the requirement is hidden.
  const auto* piece = isItem && data.ShowRequ
                          ? ConfigRefer::EquipmentMainConfig().Find(std::to_string(data.ItemID))
                          : nullptr;
  SetVisible(requirement, piece != nullptr);
  requirement->SetText(piece ? Utils::I18N("id_requires_lord_level_num", "0", piece->EquipLevelReq) : "");
}
