/*
 * Draws one row of a garrison list and switches its parts on and off by option bits. A subclass
 * calls SetShowOptions first, which also folds the row and forgets its march, and then ShowMarch
 * if there is a march to show. A click on the header unfolds the row, and only then are the troops
 * asked for through TroopsOfMarch. Refill rebuilds a whole list around the caller's fill and finds
 * the rows to unfold again by their march numbers.
 */
#include "game/features/map_actions/garrison/troop_row.h"

#include <set>

#include "data/config/beast.h"
#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/features/march/details/troop_parts.h"

void TroopRow::Refill(PartList& rows, const Delegate<void()>& fill) {
  // March numbers are kept rather than positions, because fill may change the order. If the rows
  // were 7 and 9 with 9 unfolded, and come back as 9 and 7, the first one is unfolded.
  std::set<int64_t> unfolded;
  for (size_t i = 0; i < rows.Count(); ++i) {
    if (const auto& row = rows.At<TroopRow>(i); row._isExpanded) unfolded.insert(row._marchId);
  }
  fill();
  for (size_t i = 0; i < rows.Count(); ++i) {
    // SetShowOptions has left the new rows folded, so one click on the header unfolds them and
    // loads their troops. On a row that is already unfolded the same call would fold it.
    if (auto& row = rows.At<TroopRow>(i); unfolded.contains(row._marchId)) row.OnClick_slot_header();
  }
}

void TroopRow::DescribeWith(Pane part) {
  Pane card = part.Card();
  DescribeMarch(card.Row(BIND(_slotJoinedGO, "p_slot_joined"))
                    .Name("p_slot_header")
                    .OnClick(&Self::OnClick_slot_header));
  card.Column(BIND(_slotEmptyGO, "p_slot_empty"))
      .Centered()
      .Button("id_uppercase_send_troops", &Self::OnClick_btn_tap_to_join)
      .Name("p_btn_tap_to_join")
      .Green();
  card.Column(BIND(_slotLockGO, "p_slot_lock")).Hidden().Text("id_locked").Centered();
  card.Column(BIND(_slotUniqueGO, "p_slot_unique"))
      .Hidden()
      .Paragraph("alliance_vault_send_defense_tip")
      .Centered();
  card.Column(BIND(_slotExpandGO, "p_slot_expand")).Hidden().Part(BIND(_troopLayout));
}

void TroopRow::DescribeMarch(Pane joined) {
  joined.Text(BIND(_valueIndex, "p_value_index")).Fit();
  joined.Image(BIND(_iconAvater, "p_icon_avater")).Size(72, 72);
  Pane texts = joined.Column().Grow();
  texts.Text(BIND(_valuePlayerName, "p_text_player_name")).Bold();
  Pane state = texts.Row();
  state.Amount("sp_icon_troops", BIND(_valueTroops, "p_text_troops")).Size(112, 0);
  state.Text(BIND(_textStatus, "p_text_player_status")).Small();
  Pane beast = joined.Stack().Size(72, 44);
  beast.Image(BIND(_iconBeast, "p_icon_beast")).Size(44, 44);
  beast.Text(BIND(_noBeastGO, "p_text_no_beast"), "guard_no_beast").Small().Centered();
  const auto button = [&joined](Binding binding, const char* caption, void (Self::*onClick)()) {
    return joined.Button(std::move(binding), caption, onClick).Size(150, 0);
  };
  button(BIND(_btnReinforceGO, "p_btn_reinforce"), "id_uppercase_reinforce", &Self::OnClick_btn_reinforce);
  button(BIND(_btnCallBackGO, "p_btn_call_back"), "id_uppercase_recall", &Self::OnClick_btn_call_back);
  button(BIND(_btnRepatriateGO, "p_btn_repatriate"), "id_uppercase_send_back", &Self::OnClick_btn_repatriate)
      .Red();
  Pane arrow = joined.Stack().Size(32, 32);
  arrow.Image(BIND(_iconChevronCollapsedGO, "p_icon_chevron_collapsed"), "sp_sign_right").Size(32, 32);
  arrow.Image(BIND(_iconChevronExpandedGO, "p_icon_chevron_expanded"), "sp_sign_down").Size(32, 32).Hidden();
}

void TroopRow::SetShowOptions(int option) {
  _option = option;
  // Keeps a row that is fed a free place from holding on to the number of an earlier march, which
  // Refill would take for its own.
  _marchId = 0;
  Object().SetActive(option != None);
  SetVisible(_slotJoinedGO, CheckOption(Joined));
  SetVisible(_slotEmptyGO, CheckOption(Empty));
  SetVisible(_slotLockGO, CheckOption(Lock));
  SetVisible(_slotUniqueGO, CheckOption(Unique));
  SetVisible(_btnCallBackGO, CheckOption(Recall));
  SetVisible(_btnReinforceGO, CheckOption(Reinforce));
  SetVisible(_btnRepatriateGO, CheckOption(Repatriate));
  // Comes after _option is set, because the collapsed arrow depends on canExpand.
  ShowExpanded(false);
}

void TroopRow::ShowMarch(const std::string& index, const MarchDatabaseCell& march,
                         const std::string& status) {
  // May be null when the owner's row isn't in the database. The name is then blank and the picture
  // is released, so that no earlier player's face stays beside this march.
  const auto owner = DBRefer::UserInfoDatabase().FindCell(march.uid);
  _marchId = march.march_id;
  _valueIndex->SetText(index);
  _textStatus->SetText(status);
  _valueTroops->SetText(AmountFormat::Whole(march.GetTroopCount()));
  _valuePlayerName->SetText(owner ? owner->name : "");
  if (owner) {
    CustomIconLoader::Instance().RequestCustomIcon(_iconAvater.Get(), owner->ImagePath(), owner->icon);
  } else {
    ReleaseSprite(_iconAvater);
  }
  const auto* beast = ConfigRefer::BeastConfig().Find(march.GetBeastToShow());
  // Either the beast's picture or the text that there is none is shown, never both.
  SetVisible(_iconBeast, beast != nullptr);
  SetVisible(_noBeastGO, beast == nullptr);
  if (beast) ShowSprite(_iconBeast, beast->ImageChip);
}

void TroopRow::ShowExpanded(bool isExpanded) {
  _isExpanded = isExpanded;
  // A row that can't unfold shows no arrow at all while it is folded.
  SetVisible(_iconChevronCollapsedGO, CheckOption(canExpand) && !isExpanded);
  SetVisible(_iconChevronExpandedGO, isExpanded);
  SetVisible(_slotExpandGO, isExpanded);
}

void TroopRow::OnClick_slot_header() {
  if (!CheckOption(canExpand)) return;
  ShowExpanded(!_isExpanded);
  // Read anew at each unfolding, so the troops are those of that moment.
  if (_isExpanded) _troopLayout->SetData(TroopsOfMarch());
}
