// Fills the row of an item and its benefits.
#include "game/features/beast/potential/item_benefits_cell.h"

#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"

// Shows an item as a card with its icon, coloured name and up to four lines of benefits. Feeding a
// cell sets all of these and the check mark; the benefits are built from the fed item, so they can
// be written again in green without a new feed. A tap on the card reports the item's id to the
// callback that came with the data.
REGISTER_PART(SelectItemBenefitsInfoComponent);

void SelectItemBenefitsInfoComponent::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 152)
                  .Card(BIND(_button, "p_btn_potential_row"))
                  .On("sp_panel_dark")
                  .Light()
                  .Small()
                  .Spacing(0);
  card.OnClick(&Self::OnItemSelected)
      .Image(BIND(_selectObj), "sp_sign_check")
      .Size(48, 48)
      .At(Edge::Right, {16, 0})
      .Tinted({0.6f, 1, 0.35f, 1});
  card.Text(BIND(_itemName, "p_text_potential")).Bold().AlignLeft();
  Pane row = card.Row().Spacing(8).AlignLeft();
  row.Part(BIND(_icon, "p_btn_potential_icon")).Size(54, 54);
  row.Paragraph(BIND(_benefits)).Lines(4);
}

void SelectItemBenefitsInfoComponent::OnFeed(const Data& item) {
  IconOf::Item(item.itemInternalId)->SetIcon(*_icon, item.ItemClick);
  _itemName->SetText(GoodsName::Colored(item.itemInternalId));
  // A feed puts the values back to plain, so SetGreenBenefit has to be called after it, not
  // before.
  ShowBenefits(false);
  SetVisible(_selectObj, item.isSelected);
  _button->SetEnabled(static_cast<bool>(item.CallBack));  // other taps go to what it lies on
}

void SelectItemBenefitsInfoComponent::ShowBenefits(bool isGreen) {
  std::string lines;
  for (const Benefit& benefit : Item().benefits) {
    // The break goes in front of every line but the first, so the text neither starts nor ends
    // with an empty line.
    lines += (lines.empty() ? "" : "\n") + BenefitLine(benefit, isGreen);
  }
  _benefits->SetText(lines);
}

void SelectItemBenefitsInfoComponent::SetIconGray(bool isGray) {
  SetGray(_icon, isGray);
}

void SelectItemBenefitsInfoComponent::OnItemSelected() {
  const Data item = Item();  // the list is filled anew by the callback
  item.CallBack(item.itemInternalId);
}
