// What the pages list, and the donations that they ask for.
#include "game/features/inventory/collections/collecting_pages.h"

#include <algorithm>

#include "data/config/collection.h"
#include "data/db/package.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/collections/collecting_icons.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "game/ui/kit.h"
#include "net/requests/collect.h"

// Fills the pages of a piece for its three stages: what a locked piece still needs, what
// collecting it costs and brings, and the combinations that a collected one belongs to. On the
// locked page, the answer to a donation updates its row, which raises
// COLLECTING_UPDATE_ITEM_UI_INFO, and the page then decides again whether the unlock button works.
// Donating and collecting first open a confirmation window, whose callback checks the state once
// more before it sends a request. Buttons are passed along with the requests as their Lockable.
struct CollectingDetailLockedData {
  // Marks a row that only asks for a collected piece. OnFeed offers a donation for counts above 0
  // only.
  static constexpr int32_t NoDonation = -1;

  std::string s_collecting;                       // the piece to be unlocked
  // Not null once it reaches a row, since the page removes the needs without a piece.
  const CollectMainConfigCell* needed = nullptr;  // the piece that this row is about
  int32_t need_count = NoDonation;
};

/// A piece that must be collected first, and perhaps donated.
class CollectingDetailLockedItem : public ListCell<CollectingDetailLockedData> {
 public:
  using Self = CollectingDetailLockedItem;
  using Data = CollectingDetailLockedData;
  static void Describe(WindowDescription<Self>& row);

 private:
  void OnFeed(const Data& need) override;
  int64_t Owned() const { return DBRefer::PackageDatabase().GetUserItemCount(Item().needed->ItemID()); }
  // Static and given its data, so the callback of the confirmation window can ask with its own
  // copy, whatever the row shows by then.
  static bool IsGiven(const Data& need) {
    // Donations count for the piece to be unlocked, so the same item given for another piece
    // doesn't help here.
    return ModuleRefer::CollectingModule().GetCollectDonateCount(need.s_collecting, need.needed->ItemID()) >=
           need.need_count;
  }
  void UpdateInfo();
  void buttonViewCallBack();
  void buttonDonateCallBack();

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _status;
  Ref<engine::Button> _view;
  Ref<engine::Button> _donate;
};

REGISTER_PART(CollectingDetailLockedItem);
REGISTER_PART(CollectingDetailLockedPage);
REGISTER_PART(CollectingDetailUncollectedPage);
REGISTER_PART(CollectingDetailCollectedPage);

using CollectState = CollectingModule::CollectState;

void CollectingDetailLockedItem::Describe(WindowDescription<Self>& row) {
  Pane card = row.CardRow();
  card.Part(BIND(_icon)).Size(80, 80);
  Pane texts = card.Column().Spacing(0).Bold();
  texts.Text(BIND(_name));
  texts.Text(BIND(_status, "p_value_status"));
  card.Button(BIND(_view, "p_btn_view"), "id_uppercase_view", &Self::buttonViewCallBack);
  card.Button(BIND(_donate, "p_btn_donate"), "treasure_egg_donate_button", &Self::buttonDonateCallBack)
      .Yellow();
}

void CollectingDetailLockedItem::OnFeed(const Data& need) {
  const auto icon = CollectingIcons::Piece(IconOf::Item(need.needed->ItemID()));
  _icon->FeedData(icon);
  _name->SetText(icon->GetName());
  const CollectState state = ModuleRefer::CollectingModule().GetStateByID(need.needed);
  _status->SetText(CollectingModule::GetStateString(state));
  // Leads to the needed piece while that one still has to be collected.
  SetVisible(_view, state != CollectState::Collect);
  // Hidden first, as the row may have shown a donation before; UpdateInfo brings the button back
  // where it belongs.
  SetVisible(_donate, false);
  // A piece can be donated only after it is collected. Until then the row shows its state and
  // waits for no answers.
  if (state == CollectState::Collect && need.need_count > 0) {
    Listen().Answer<CollectDonateParameter>(&Self::UpdateInfo);
    UpdateInfo();
  }
}

void CollectingDetailLockedItem::UpdateInfo() {
  const Data& need = Item();
  const bool isGiven = IsGiven(need);
  // With 3 needed and 1 owned, the text is "1/3" with a red 1. Once enough is given, it says so
  // whatever is left in the bag.
  _status->SetText(
      isGiven
          ? BrimGUIUtils::GetColoredText(ColorConstant::TEXT_GREEN, Utils::I18N("treasure_egg_full_status"))
          : CollectingModule::GetNumberString(Owned(), need.need_count, CollectState::Collect, false));
  SetVisible(_donate, !isGiven);
  // Grey but still there to tap: buttonDonateCallBack then explains with a toast that items are
  // lacking.
  SetGray(_donate, Owned() < need.need_count);
  // The page listens for this, because a finished donation may have been the last thing that
  // unlocking needed.
  RaiseEvent(EventConstant::COLLECTING_UPDATE_ITEM_UI_INFO);
}

void CollectingDetailLockedItem::buttonViewCallBack() {
  // Read before the event, which closes the window that this row belongs to.
  const int32_t i_collecting = Item().needed->InternalId;
  RaiseEvent(EventConstant::COLLECTING_CLOSE_ITEM_UI);
  Open<CollectingDetailsUIMediator>({.i_collecting = i_collecting});
}

void CollectingDetailLockedItem::buttonDonateCallBack() {
  const Data& need = Item();
  // The count is given in one go, so a part of it isn't accepted.
  if (Owned() < need.need_count) {
    return Toast("id_not_enough_items_tip");
  }
  // The callback runs later, from another window, so it holds copies of the need and of the
  // button's reference instead of reading Item().
  const auto donate = [need, button = _donate] {
    if (!IsGiven(need)) {  // an earlier tap may have been answered while the question was open
      ModuleRefer::CollectingModule().SendDonate(need.s_collecting, need.needed->ItemID(), need.need_count,
                                                 button);
    }
  };
  Open<CollectingDonateUIMediator>({.i_item = need.needed->ItemID(),
                                    .need_count = need.need_count,
                                    .ui_title = Utils::I18N("treasure_egg_donate_title"),
                                    .confirmText = Utils::I18N("treasure_egg_donate_button"),
                                    .contentText = Utils::I18N("treasure_egg_submit_requirements"),
                                    .confirmCallBack = donate});
}

// ---- Locked ----

void CollectingDetailLockedPage::Describe(WindowDescription<Self>& page) {
  page.Heading("treasure_egg_unlock_tip");
  page.List<CollectingDetailLockedItem>(BIND(_needs));
  page.Foot().Button(BIND(_unlock, "p_btn_unlock"), "treasure_egg_unlock_button",
                     &Self::buttonUnlockCallBack);
}

// A piece can have two rows: with 5012 both as a precondition and as a donation of 3, one row asks
// for it to be collected and the other for the donation.
void CollectingDetailLockedPage::OnFeed(const CollectMainConfigCell& piece) {
  std::vector<CollectingDetailLockedData> needs;
  for (const int32_t item : piece.Precondition) {
    needs.push_back({piece.Id, CollectingModule::PieceOfItem(item), CollectingDetailLockedData::NoDonation});
  }
  for (const auto& [item, count] : piece.NeedDonate) {
    needs.push_back({piece.Id, CollectingModule::PieceOfItem(item), count});
  }
  // IsEnoughUnLock passes over items that are no pieces, so leaving them out hides nothing that
  // blocks the button. The rows also use the pointer without a test.
  std::erase_if(needs, [](const auto& need) { return need.needed == nullptr; });
  _needs->SetItems(needs);
  Listen().Event(EventConstant::COLLECTING_UPDATE_ITEM_UI_INFO, &Self::SetButtonState);
  // Needed besides the listener, since rows without a donation never raise the event.
  SetButtonState();
}

void CollectingDetailLockedPage::SetButtonState() {
  // The module decides, not the rows, so the button follows the same rule as the red points.
  BrimGUIUtils::ButtonEnable(*_unlock, ModuleRefer::CollectingModule().IsEnoughUnLock(Item().InternalId));
}

void CollectingDetailLockedPage::buttonUnlockCallBack() {
  // The request names the piece by its Id, while the check above takes the InternalId.
  ModuleRefer::CollectingModule().SendUnLock(Item().Id, _unlock);
}

// ---- Not yet collected ----

void CollectingDetailUncollectedPage::Describe(WindowDescription<Self>& page) {
  Pane cost = page.Card().Centered();
  cost.Heading("treasure_egg_submit_complete_tip");
  cost.Part(BIND(_cost));
  Pane rewards = page.Card().Centered();
  rewards.Heading("treasure_egg_submit_tip");
  rewards.Repeat<CollectingNamedIconItem>(BIND(_rewards)).Sideways();
  page.Foot().Button(BIND(_submit, "p_btn_submit"), "treasure_egg_submit_button",
                     &Self::buttonSubmitCallBack);
}

void CollectingDetailUncollectedPage::OnFeed(const CollectMainConfigCell& piece) {
  _rewards->SetItems(CollectingIcons::Rewards(piece.CollectReward));
  SetVisible(_cost, !piece.CollectCost.empty());
  // Stays false for a piece without a cost, so its button is disabled and buttonSubmitCallBack can
  // rely on a first entry.
  bool isOwned = false;
  if (!piece.CollectCost.empty()) {
    // Only the first entry of the cost is shown and asked for.
    const auto [item, count] = *piece.CollectCost.begin();
    const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(item);
    // The state passed here doesn't matter: with false as the last argument the text is always the
    // numbers.
    const std::string counts = CollectingModule::GetNumberString(owned, count, CollectState::Collect, false);
    _cost->Feed(CollectingIcons::Piece(IconOf::Named(IconOf::Item(item, counts))));
    isOwned = owned >= count;
  }
  BrimGUIUtils::ButtonEnable(*_submit, isOwned);
}

void CollectingDetailUncollectedPage::buttonSubmitCallBack() {
  const CollectMainConfigCell& piece = Item();
  // Copies, as with a donation: the id, the rewards and the button have to last until the player
  // confirms.
  const auto collect = [id = piece.Id, rewards = piece.CollectReward, button = _submit] {
    if (CollectingModule& collecting = ModuleRefer::CollectingModule();
        collecting.GetStateByID(id) == CollectState::UnCollect) {  // an earlier tap may have been answered
      collecting.SendCollected(id, button, rewards);
    }
  };
  // Taking begin() needs a cost that isn't empty, which OnFeed ensures by disabling the button
  // otherwise.
  Open<CollectingDonateUIMediator>({.i_item = piece.CollectCost.begin()->first,
                                    .need_count = piece.CollectCost.begin()->second,
                                    .ui_title = Utils::I18N("treasure_egg_collect_title"),
                                    .confirmText = Utils::I18N("id_uppercase_confirm"),
                                    .contentText = Utils::I18N("treasure_egg_submit_requirements"),
                                    .confirmCallBack = collect});
}

// ---- Collected ----

void CollectingDetailCollectedPage::Describe(WindowDescription<Self>& page) {
  page.Heading("treasure_egg_exchange_tip");
  page.List<CollectingDetailCollectedItem>(BIND(_combinations)).Empty("treasure_egg_no_combination_tip");
}

void CollectingDetailCollectedPage::OnFeed(const CollectMainConfigCell& piece) {
  std::vector<CollectingExchangeParameter> rows;
  for (const int32_t i_combine : piece.BelongCollectCombine) {
    // The row carries the piece's group along with the combination, since both are handed on when
    // the exchange opens.
    rows.push_back({piece.CollectGroup2Cell(), i_combine});
  }
  // Ordered by the combination's id, unlike the rows below an unfolded group, which go by
  // Priority.
  std::ranges::sort(rows, {}, &CollectingExchangeParameter::i_combine);
  _combinations->SetItems(rows);
}
