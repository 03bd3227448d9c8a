/*
 * Turns the status of a place into the buttons of its row and passes the clicks on to
 * SuperMineModule. Each click hands over the owner's mine together with a callback, which then
 * closes the owner's window or refreshes its list. The owner must therefore be set before a click
 * can arrive.
 */
#include "game/features/alliance_territory/super_mine/super_mine_troop_row.h"

#include "game/base/module_refer.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/player/player_module.h"

REGISTER_PART(SuperMineTroopListItem);

int SuperMineTroopListItem::OptionsFor(const SuperMineSlotData& slot) {
  switch (slot.status) {
    case SuperMineTroopSlotStatus::UniqueGather:
    case SuperMineTroopSlotStatus::UniqueGuard:
      return Unique;
    case SuperMineTroopSlotStatus::EmptyGather:
    case SuperMineTroopSlotStatus::EmptyGuard:
      return Empty;
    // The player's own gatherers can be recalled but not reinforced; only his guards get both.
    case SuperMineTroopSlotStatus::MineGather:
      return canExpand | Joined | Recall;
    case SuperMineTroopSlotStatus::MineGuard:
      return canExpand | Joined | Recall | Reinforce;
    case SuperMineTroopSlotStatus::AllianceGuard:
      return canExpand | Joined |
             (ModuleRefer::PlayerModule().CanRepatriateOther(slot.uid()) ? Repatriate : None);
    // No button here acts on the troops of another member who gathers; sending home is offered for
    // guards alone.
    case SuperMineTroopSlotStatus::AllianceGather:
      return canExpand | Joined;
    default:
      return None;
  }
}

void SuperMineTroopListItem::OnFeed(const SuperMineSlotData& slot) {
  SetShowOptions(OptionsFor(slot));
  // A free place has no march, so only its options are set. Guards show their index, gatherers an
  // empty one.
  if (slot.march()) {
    ShowMarch(slot.isGuard ? slot.displayIndex : "", *slot.march(),
              Utils::I18N(slot.isGuard ? "id_uppercase_garrisoned" : "id_uppercase_gathering"));
  }
}

Delegate<void()> SuperMineTroopListItem::OnDataChadnged(bool close) {
  // Recall and repatriate pass true and close the window; join and reinforce pass false and keep
  // it open with a fresh list.
  return Weakly(this, [this, close] { close ? _owner->Close() : _owner->RefreshList(); });
}

void SuperMineTroopListItem::OnClick_btn_call_back() {
  ModuleRefer::SuperMineModule().TryRecall(*_owner->GetListParam(), OnDataChadnged(true));
}

void SuperMineTroopListItem::OnClick_btn_repatriate() {
  // Below R4 the click has no effect, whatever options the row shows.
  if (ModuleRefer::PlayerModule().IsR4orAbove()) {
    ModuleRefer::SuperMineModule().TryRepatriate(*_owner->GetListParam(), Item(), OnDataChadnged(true));
  }
}

void SuperMineTroopListItem::OnClick_btn_tap_to_join() {
  ModuleRefer::SuperMineModule().TryJoin(*_owner->GetListParam(), Item().status, OnDataChadnged(false));
}

void SuperMineTroopListItem::OnClick_btn_reinforce() {
  ModuleRefer::SuperMineModule().TryReinforce(*_owner->GetListParam(), OnDataChadnged(false));
}
