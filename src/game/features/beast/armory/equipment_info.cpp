// Fills the panel of a piece.
#include "game/features/beast/armory/equipment_info.h"

#include "data/config/items.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/ui/icons/icon_of.h"

// Shows what a piece of beast equipment is and gives: icon, coloured name, kind, description and a
// list of benefits. Describe lays out the parts and binds them to the fields; OnFeed later looks
// the item up in the tables and fills those fields.
REGISTER_PART(BeastEquipmentInfoComponent);

void BeastEquipmentInfoComponent::Describe(WindowDescription<Self>& part) {
  Pane card = BeastLooks::DarkCard(part).Grow().Spacing(12);
  Pane top = card.Row();
  top.Part(BIND(_baseIcon)).Size(110, 110);
  Pane names = top.Column();
  names.Heading(BIND(_itemName, "p_text_item_name"));
  names.Text(BIND(_itemType));
  card.Paragraph(BIND(_description)).Small();
  card.Repeat<BeastBenefitValueComponent>(BIND(_benefitRoot));
}

std::string BeastEquipmentInfoComponent::GetEquipmentTypeDescription(BeastEquipmentType type) {
  switch (type) {
    case BeastEquipmentType::Equipment1:
      return Utils::I18N("beast_equip_type_weapon");
    case BeastEquipmentType::Equipment2:
      return Utils::I18N("beast_equip_type_defense");
    case BeastEquipmentType::Equipment3:
      return Utils::I18N("beast_equip_type_smart");
    default:
      return "";
  }
}

// The item needs a row in both the item table and the equipment table. If either is missing, the
// panel keeps what it last showed.
void BeastEquipmentInfoComponent::OnFeed(const int32_t& itemId) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemId);
  const auto* piece = ConfigRefer::BeastEquipmentConfig().FindByItemInternalId(itemId);
  if (!item || !piece) {
    return;
  }
  const IconOf::Data icon = IconOf::Item(itemId);
  icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
  _baseIcon->FeedData(icon);
  _itemName->SetText(item->LocColorName());
  // The kind comes from the rank table, by the piece's own id; a number other than 1 to 3 leaves
  // this line empty.
  _itemType->SetText(GetEquipmentTypeDescription(
      static_cast<BeastEquipmentType>(ConfigRefer::BeastRankConfig().GetEquipmentType(piece->InternalId))));
  _description->SetText(item->LocDescription());
  BeastBenefitValueComponent::ListAll(*_benefitRoot, piece->Benefits);
}
