/*
 * Turns a slot of the garrison into a row: its status picks the option bits for TroopRow, its
 * march fills the texts, and clicks on the buttons go to the delegate together with the slot.
 */
#include "game/features/map_actions/garrison/guard_troop_list_item.h"

REGISTER_PART(GuardTroopListItem);

int GuardTroopListItem::OptionsFor(TroopSlotStatus status) {
  switch (status) {
    case TroopSlotStatus::Self:
      // 1 + 2 + 32 = 35.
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
  // Has to come before ShowMarch, as it resets the march number that ShowMarch sets.
  SetShowOptions(OptionsFor(slot.status()));
  if (slot.marchInfo()) {
    ShowMarch(slot.displayIndex, *slot.marchInfo(), Utils::I18N("id_uppercase_garrisoned"));
  }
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
