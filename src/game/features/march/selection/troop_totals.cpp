/*
 * Shows the number, power and load of the chosen troops on a card; it keeps no numbers itself, so
 * its owner calls Show after a change.
 */
#include "game/features/march/selection/troop_totals.h"

#include "game/features/march/selection/troop_selection.h"
#include "game/ui/kit.h"

REGISTER_PART(TroopTotals);

void TroopTotals::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Figure("id_troops", BIND(_count, "p_value_troop_amount"), "sp_icon_troop_infantry");
  card.Figure("id_troop_power", BIND(_power, "p_value_troop_power"), "sp_icon_power");
  Pane load = card.Row();
  load.Image(BIND(_loadIcon, "p_icon_troop_load"), "sp_icon_troop_load").Size(32, 32);
  load.Text("id_troop_load");
  load.Text(BIND(_load, "p_value_troop_load")).AlignRight().Bold();
}

void TroopTotals::SetLoadIcon(const std::string& sprite) {
  ShowSprite(_loadIcon, sprite);
}

// The load is handed in because the beast and the march change it, while the selection knows only
// the bare one. With 120 chosen of at most 500 the first figure reads 120/500.
void TroopTotals::Show(const TroopSelection& selection, int64_t load) {
  _count->SetText(AmountFormat::Whole(selection.Count()) + "/" + AmountFormat::Whole(selection.Maximum()));
  _power->SetText(AmountFormat::Whole(selection.Power()));
  _load->SetText(AmountFormat::Whole(load));
}
