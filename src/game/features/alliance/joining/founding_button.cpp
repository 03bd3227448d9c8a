// The price of founding an alliance.
#include "game/features/alliance/joining/founding_button.h"

#include "data/db/city.h"
#include "game/features/alliance/alliance_kit.h"

// Two buttons share one caption and one click handler, and ShowPrice picks which of them shows by
// the level of the player's city. Cost and Button answer from the amount it stored, so they are as
// fresh as its last call.
REGISTER_PART(FoundingButton);

void FoundingButton::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Paragraph(BIND(_textPaidHint, "p_text_paid_hint")).Small().AlignRight();
  row.Button(BIND(_buttonFree, "p_btn_create_alliance_free"), "id_uppercase_create_alliance",
             &Self::OnClicked)
      .Green()
      .Size(260, 0);
  row.Button(BIND(_buttonPaid, "p_btn_create_alliance_paid"), "id_uppercase_create_alliance",
             &Self::OnClicked)
      .Green()
      .Size(260, 0)
      .Price(BIND(_price, "p_text_get_and_use_value"));
}

void FoundingButton::ShowPrice() {
  const auto& city = ModuleRefer::PlayerModule().City();
  const int32_t freeLevel = AllianceConstant(GameConfigNameConstant::ALLIANCE_CREATE_FREE_LEVEL);
  // The level itself is enough: with a free level of 5, a city at 5 founds for nothing and one at
  // 4 pays. Without a city the price applies.
  const bool isFree = city && city->level >= freeLevel;
  _textPaidHint->SetText(isFree ? "" : Utils::I18N("alliance_create_free_tip", "0", freeLevel));
  SetVisible(_buttonFree, isFree);
  SetVisible(_buttonPaid, !isFree);
  _cost = isFree ? 0 : AllianceConstant(GameConfigNameConstant::ALLIANCE_CREATE_DIAMOND_COST);
  _price->ShowDiamonds(_cost);
}
