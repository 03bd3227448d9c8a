#include "game/features/map_actions/garrison/guard_troop_list_item.h"

#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/features/march/details/troop_parts.h"

REGISTER_PART(GuardTroopListItem);

void GuardTroopListItem::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane joined = card.Row(BIND(_slotJoinedGO, "p_slot_joined"))
                    .Name("p_slot_header")
                    .OnClick(&Self::OnClick_slot_header);
  joined.Text(BIND(_valueIndex, "p_value_index")).Fit();
  joined.Image(BIND(_iconAvater, "p_icon_avater")).Size(72, 72);
  Pane texts = joined.Column().Grow();
  texts.Text(BIND(_valuePlayerName, "p_text_player_name")).Bold();
  texts.Amount("sp_icon_troops", BIND(_valueTroops, "p_text_troops"));
  joined.Text("id_uppercase_garrisoned").Name("p_text_player_status").Small();
  Pane beast = joined.Stack().Size(110, 44);
  beast.Image(BIND(_iconBeastGO, "p_icon_beast"), "sp_icon_beasts").Size(44, 44);
  beast.Text(BIND(_noBeastGO, "p_text_no_beast"), "guard_no_beast").Small().Centered();
  joined.Button(BIND(_btnCallBackGO, "p_btn_call_back"), "id_uppercase_recall", &Self::OnClick_btn_call_back)
      .Size(150, 0);
  joined
      .Button(BIND(_btnRepatriateGO, "p_btn_repatriate"), "id_uppercase_send_back",
              &Self::OnClick_btn_repatriate)
      .Red()
      .Size(150, 0);
  Pane arrow = joined.Stack().Size(32, 32);
  arrow.Image(BIND(_iconChevronCollapsedGO, "p_icon_chevron_collapsed"), "sp_icon_arrow_right").Size(32, 32);
  arrow.Image(BIND(_iconChevronExpandedGO, "p_icon_chevron_expanded"), "sp_icon_arrow_down")
      .Size(32, 32)
      .Hidden();

  card.Column(BIND(_slotEmptyGO, "p_slot_empty"))
      .Centered()
      .Button("id_uppercase_send_troops", &Self::OnClick_btn_tap_to_join)
      .Name("p_btn_tap_to_join")
      .Green();
  card.Column(BIND(_slotExpandGO, "p_slot_expand")).Hidden().Part(BIND(_troopLayout));
}

int GuardTroopListItem::OptionsFor(TroopSlotStatus status) {
  switch (status) {
    case TroopSlotStatus::Self:
      return canExpand | Joined | Recall;
    case TroopSlotStatus::Other:
      return canExpand | Joined;
    case TroopSlotStatus::Repatriate:
      return canExpand | Joined | Repatriate;
    case TroopSlotStatus::Empty:
      return Empty;
    default:
      return None;
  }
}

void GuardTroopListItem::OnFeed(const TroopSlotData& slot) {
  SetShowOptions(OptionsFor(slot.status()));
  ShowExpanded(false);
  if (_option & Joined) UpdateInfo(slot);
}

void GuardTroopListItem::SetShowOptions(int option) {
  _option = option;
  Object().SetActive(option != None);
  SetVisible(_slotJoinedGO, option & Joined);
  SetVisible(_slotEmptyGO, option & Empty);
  SetVisible(_btnCallBackGO, option & Recall);
  SetVisible(_btnRepatriateGO, option & Repatriate);
}

void GuardTroopListItem::UpdateInfo(const TroopSlotData& slot) {
  const auto owner = slot.userInfo();
  _valueIndex->SetText(slot.displayIndex);
  _valueTroops->SetText(slot.displayTroopCount());
  _valuePlayerName->SetText(owner ? owner->name : "");
  if (owner) {
    CustomIconLoader::Instance().RequestCustomIcon(_iconAvater.Get(), owner->ImagePath(), owner->icon);
  } else {
    ReleaseSprite(_iconAvater);
  }
  SetVisible(_iconBeastGO, slot.HasBeast());
  SetVisible(_noBeastGO, !slot.HasBeast());
}

void GuardTroopListItem::ShowExpanded(bool isExpanded) {
  _isExpanded = isExpanded;
  SetVisible(_iconChevronCollapsedGO, !isExpanded);
  SetVisible(_iconChevronExpandedGO, isExpanded);
  SetVisible(_slotExpandGO, isExpanded);
}

void GuardTroopListItem::OnClick_slot_header() {
  if (!(_option & canExpand)) return;
  ShowExpanded(!_isExpanded);
  if (_isExpanded) _troopLayout->SetData(Item().GetMarchDetail());
}

void GuardTroopListItem::OnClick_btn_call_back() {
  if (_delegate) _delegate->OnRecall(Item());
}

void GuardTroopListItem::OnClick_btn_repatriate() {
  if (_delegate) _delegate->OnRepatriate(Item());
}

void GuardTroopListItem::OnClick_btn_tap_to_join() {
  if (_delegate) _delegate->OnJoin(Item());
}
