// A perk that the level lacks is pale, and one that has grown has an arrow.
#include "game/features/player/vip/vip_benefit_item_cell.h"

#include "data/config/benefits.h"
#include "game/features/economy/benefits/benefit_text.h"

REGISTER_PART(VipBenefitItemCell);

void VipBenefitItemCell::Describe(WindowDescription<Self>& cell) {
  constexpr engine::Color Pale{0.48f, 0.42f, 0.35f};
  // The two rows are made in the order of the enum Case, from which Show picks.
  Pane cases = cell.Size(0, 64).States(BIND(_cases)).Small();
  Pane normal = cases.CardRow();
  normal.Text(BIND(_name));
  normal.Text(BIND(_value)).Fit().Bold();
  normal.Image(BIND(_arrow), "sp_icon_upgrade").Size(24, 24);
  Pane lacking = cases.CardRow();
  lacking.Text(BIND(_nullName)).Tinted(Pale);
  lacking.Text(BIND(_nullValue)).Fit().Tinted(Pale);
}

// Fills the cell again when it is enabled. HasItem guards the case in which no perk has been fed
// yet.
void VipBenefitItemCell::OnEnable() {
  ListCell::OnEnable();
  if (HasItem()) {
    OnFeed(Item());
  }
}

void VipBenefitItemCell::OnFeed(const VipBenefitItemData& perk) {
  _cases->Show(perk.isNull ? Case::Lacking : Case::Normal);
  // The top level's list has no other level beside it, so there is nothing that an arrow could
  // compare with.
  SetVisible(_arrow, perk.isBetter && !perk.isMaxOnly);
  engine::Text& name = perk.isNull ? *_nullName : *_name;
  engine::Text& value = perk.isNull ? *_nullValue : *_value;
  if (!perk.customDesc.empty()) {
    name.SetText(perk.customDesc);
    value.SetText(Utils::I18N(perk.isNull ? "id_locked" : "id_unlocked"));
  } else if (const auto* benefit = ConfigRefer::BenefitsConfig().Find(perk.benefit.benefit_id)) {
    name.SetText(benefit->LocName());
    // A lacking perk carries the higher level's benefit, so its value must not be shown: a perk
    // worth 500 there reads as 0 here.
    value.SetText(BenefitExtension::GetBenefitDescription(
        benefit->InternalId, perk.isNull ? 0 : perk.benefit.benefit_value, true, true));
  }
}
