// Sends beasts to the wall and calls them back.
#include "game/features/beast/garrison/garrison_parts.h"

#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/hospital/heal_first.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/buildings/wall/parameters.h"

// Draws the wall's empty place, the beast standing there and the rows of the choice, and passes
// the player's taps on. The empty place and the icon of the standing beast both open the choice
// window. There each row offers to send its beast to the wall or to call it back, which the beast
// module carries out.
REGISTER_PART(BeastSelectIconComponent);
REGISTER_PART(BeastGarrisonIconComponent);
REGISTER_PART(BeastGarrisonSelectionComponent);

void BeastSelectIconComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow().Name("p_btn_select_beast").OnClick(&Self::OnSelect);
  Pane place = card.Image("sp_item_frame_0_empty").Size(100, 100);
  place.Image("sp_btn_plus").Size(52, 52).At(Edge::Middle, {0, 0});
  place.Badge(BIND(_redDot));
  card.Paragraph("beast_wall_empty_tip");
}

void BeastSelectIconComponent::UpdateUI() {
  SetVisible(_redDot, !DBRefer::BeastDatabase().GetAllBeastsByUid(Beasts::PlayerUid()).empty());
}

void BeastSelectIconComponent::OnSelect() {
  Open<WallSelectBeastUIMediator>();
}

Pane BeastGarrisonRow::DescribeCard(Pane part) {
  Pane card = part.CardRow();
  card.Part(BIND(_icon));
  Pane facts = card.Column();
  facts.Heading(BIND(_beastName, "p_text_beast_name"));
  facts.Amount("sp_icon_power", BIND(_combatPower));
  return card;
}

void BeastGarrisonRow::ShowBeast(const BeastDatabaseCell& beast) {
  _beastName->SetText(Beasts::NameOf(beast.i_beast));
  _combatPower->SetText(Beasts::PowerText(beast.i_beast));
}

void BeastGarrisonIconComponent::Describe(WindowDescription<Self>& part) {
  DescribeCard(part).IconButton({}, "sp_btn_minus", &Self::OnCancel).Name("p_slot_dot").Size(52, 52);
}

// The cell is dereferenced, so it must not be null. Only the beast's id is kept, which is all that
// OnCancel needs.
void BeastGarrisonIconComponent::SetData(const BeastPointer& cell) {
  _icon->SetData(cell, [](const BeastPointer&) { Open<WallSelectBeastUIMediator>(); });
  ShowBeast(*cell);
  _beast = cell->i_beast;
}

void BeastGarrisonIconComponent::OnCancel() {
  ModuleRefer::BeastModule().Retreat(_beast, {});
}

void BeastGarrisonSelectionComponent::Describe(WindowDescription<Self>& part) {
  Pane card = DescribeCard(part);
  card.Button(BIND(_remove, "p_btn_remove"), "id_uppercase_remove", &Self::OnRemove).Red();
  card.Button(BIND(_select, "p_btn_select"), "id_uppercase_select", &Self::OnSelect).Green();
}

// Keeps the cell itself, so that UpdateUI can be called again later without new data. It must be
// set before UpdateUI or a button handler runs, as they all dereference it.
void BeastGarrisonSelectionComponent::SetData(BeastPointer cell) {
  _cell = std::move(cell);
  UpdateUI();
}

void BeastGarrisonSelectionComponent::UpdateUI() {
  _icon->SetData(_cell);
  ShowBeast(*_cell);
  // At most one of the two buttons shows. A beast with is_defend 0 and march_id 7 gets neither, as
  // it is away on a march and cannot be chosen.
  SetVisible(_remove, _cell->is_defend == 1);
  SetVisible(_select, _cell->is_defend == 0 && _cell->march_id == 0);
}

void BeastGarrisonSelectionComponent::OnSelect() {
  // The id is copied at the tap, so a later SetData cannot change which beast is sent once the
  // healing question is settled. The button is read through the part when the callback runs, which
  // is why the callback is tied to the part.
  HealFirstIfNeeded(
      _cell, Weakly(this, [this, id = _cell->i_beast] { ModuleRefer::BeastModule().Defend(id, _select); }));
}

void BeastGarrisonSelectionComponent::OnRemove() {
  ModuleRefer::BeastModule().Retreat(_cell->i_beast, _remove);
}
