/*
 * Shows the buffs that the player has put together as a list and starts them with one button,
 * buying what the bag lacks. Refresh reads the state and lets Plan sort the items into those in
 * the bag, those to buy and those to skip; the list and the buttons are then drawn from the
 * result. Changes of the card, the jobs and the bag lead back to Refresh while the panel is
 * active. A click asks for confirmation with a copy of the plan, and UseBuffs plans once more
 * before it sends, because the world may have moved on meanwhile.
 */
#include "game/features/buildings/buffs/custom_buff_panel.h"

#include "data/city_constant.h"
#include "data/config/city_buff.h"
#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "data/db/rewards.h"
#include "framework/ui/ui_manager.h"
#include "game/base/economy_events.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buffs/buff_status.h"
#include "game/features/buildings/buffs/parameters.h"
#include "game/features/daily/month_card/parameters.h"
#include "game/features/player/vip/parameters.h"
#include "game/ui/icons/icon_of.h"
#include "net/requests/city_buff.h"

REGISTER_PART(CityBuffCustomPanel);

struct CityBuffCustomCellData {
  int32_t i_item = 0;
};

class CityBuffCustomCell : public ListCell<CityBuffCustomCellData> {
 public:
  using Self = CityBuffCustomCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  // The values stand in the order in which Describe adds the three columns to the switch; nothing
  // else here ties a value to its column.
  enum class Way { Use, Buy, VipLocked };

  void OnFeed(const CityBuffCustomCellData& data) override;
  void OnActivateVipClick() { Open<VipUIMediator>(); }

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemDesc;
  Ref<CityBuffStatus> _status;
  Ref<StateSwitch> _way;
  Ref<engine::Text> _diamondValue;
  Ref<engine::Text> _unactivatedLabel;
};
REGISTER_PART(CityBuffCustomCell);

void CityBuffCustomCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 146).CardRow();
  card.Part(BIND(_baseIcon, "p_item_avatar")).Size(84, 84);
  Pane texts = card.Column().Spacing(2);
  texts.Text(BIND(_itemName, "p_text_item")).Bold();
  texts.Text(BIND(_itemDesc, "p_text_buff_type_discription")).Small();
  texts.Part(BIND(_status));
  Pane ways = card.States(BIND(_way)).Size(136, 0);
  ways.Column().Centered().Text("id_uppercase_use_item").Name("p_text_use_item").Small();
  ways.Column().Centered().Amount("sp_icon_diamond", BIND(_diamondValue, "p_value_diamond"));
  Pane locked = ways.Column().Centered().Small();
  locked.Paragraph(BIND(_unactivatedLabel, "p_text_unactivated"));
  locked.Button("base_buffs_custom_access_button", &Self::OnActivateVipClick)
      .Name("p_btn_activate_vip")
      .Size(130, 44);
}

void CityBuffCustomCell::OnFeed(const CityBuffCustomCellData& data) {
  const auto* buff = ModuleRefer::CityBuffModule().GetBuffMainConfig(data.i_item);
  const auto* item = ConfigRefer::ItemlistConfig().Find(data.i_item);
  const auto* group = buff ? buff->Group2Cell() : nullptr;
  // An item without a buff or a group leaves the widgets as they were; the lines below read
  // through both pointers.
  if (group == nullptr) {
    return;
  }
  const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(data.i_item);
  _baseIcon->FeedData(owned > 0 ? IconOf::Item(data.i_item, owned) : IconOf::Item(data.i_item));
  _itemName->SetText(item->LocColorName());
  _itemDesc->SetText(item->LocDescription());
  _unactivatedLabel->SetText(Utils::I18N("base_buffs_custom_vip_tip", "0", buff->VipLevel));
  _diamondValue->SetText(AmountFormat::Whole(ConfigRefer::ShopLinkConfig().GetNormalItemPrice(data.i_item)));
  // The lock comes before the bag: an owned item whose buff is still locked shows the way to VIP,
  // not "use". Plan skips locked items by the same test, so the cell and the total price agree.
  _way->Show(ModuleRefer::CityBuffModule().IsVipLocked(*buff) ? Way::VipLocked
             : owned > 0                                      ? Way::Use
                                                              : Way::Buy);
  _status->ShowGroup(*group);
}

void CityBuffCustomPanel::Describe(WindowDescription<Self>& panel) {
  panel.List<CityBuffCustomCell>(BIND(_tableView, "p_item_table"), 2);
  panel.Column(BIND(_empty, "p_empty_hint")).Centered().Grow().Paragraph(BIND(_hintText, "p_text_hint"));
  panel.Paragraph(BIND(_noShieldHint), "base_buffs_custom_no_shield_hint").Centered().Small();
  Pane foot = panel.Foot();
  foot.Button(BIND(_customBtn, "p_btn_custom"), "base_buffs_custom_edit_button", &Self::OnConfigureClick)
      .Blue();
  foot.Button(BIND(_useBtn, "p_btn_use"), "base_buffs_custom_open_button", &Self::OnUseBuffClick).Green();
  foot.Button(BIND(_buyAndUseBtn, "p_btn_buy_and_use"), "base_buffs_custom_open_button",
              &Self::OnUseBuffClick)
      .Green()
      .Price(BIND(_price, "p_value_buy_and_use"));
  foot.Button(BIND(_activeBtn, "p_btn_activate"), "id_uppercase_go_to", &Self::OnActiveClick).Green();
}

void CityBuffCustomPanel::OnBound() {
  Listen().On(DBRefer::UserMonthCardDatabase().OnChanged, &Self::OnChanged);
  Listen().Event<JobChangedEvent>(&Self::OnChanged);
  Listen().Event<GoodsChangedEvent>(&Self::OnChanged);  // what is in the bag needn't be bought
  Listen().Success<CityBuffSetBuffParameter>(&Self::OnChanged);
  Listen().EverySecond(&Self::FollowShield);
}

/// The card is bought in a window over this one.
void CityBuffCustomPanel::OnChanged() {
  // A change that comes while the panel is inactive is dropped, not kept for later, so whoever
  // shows the panel again has to call Refresh.
  if (Object().ActiveSelf()) {
    Refresh();
  }
}

/// Troops set out and arrive, and the cool-down of a shield ends.
void CityBuffCustomPanel::FollowShield() {
  // Compares with the value of the last Refresh, so the panel is redrawn when the answer flips and
  // not every second.
  if (ModuleRefer::CityBuffModule().CanRaiseShield() != _canRaiseShield) {
    OnChanged();
  }
}

void CityBuffCustomPanel::Refresh() {
  _state = ModuleRefer::CityBuffModule().GetCustomBuffState();
  _canRaiseShield = ModuleRefer::CityBuffModule().CanRaiseShield();
  // Needs the shield's state from the line above; ShowButtons in turn reads the finished plan.
  _purchase = Plan(_canRaiseShield);
  ShowList();
  ShowButtons();
}

// Adds up one use of each item. With A in the bag, B on offer for 50 and C neither owned nor on
// offer, the plan is items {A}, shops {offer of B} and cost 50; C is left out.
CityBuffCustomPanel::Purchase CityBuffCustomPanel::Plan(bool mayRaiseShield) {
  const CityBuffModule& buffs = ModuleRefer::CityBuffModule();
  Purchase plan;
  for (const int32_t item : buffs.CustomBuffItems()) {
    const auto* buff = buffs.GetBuffMainConfig(item);
    // Tested before the shield, so a shield that is VIP-locked is skipped without setting
    // isWithoutShield.
    if (buff == nullptr || buffs.IsVipLocked(*buff)) {
      continue;
    }
    // Even an owned shield is left out here, and the flag passes this on to the hint, the
    // confirmation and UseBuffs.
    if (buffs.IsPeaceShield(item) && !mayRaiseShield) {
      plan.isWithoutShield = true;
      continue;
    }
    if (DBRefer::PackageDatabase().GetUserItemCount(item) > 0) {
      plan.items.push_back(item);
      continue;
    }
    if (const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(item)) {
      plan.shops.push_back(offer->InternalId);
      plan.cost += offer->Price;
    }
  }
  return plan;
}

void CityBuffCustomPanel::ShowList() {
  const bool isReady = _state == CustomBuffState::HaveOverride || _state == CustomBuffState::NoOverride;
  std::vector<CityBuffCustomCellData> items;
  for (const int32_t item :
       isReady ? ModuleRefer::CityBuffModule().CustomBuffItems() : std::vector<int32_t>()) {
    items.push_back({item});
  }
  SetVisible(_tableView, isReady);
  // When the preset isn't ready this is an empty list, so no rows of an earlier state stay in the
  // hidden table.
  _tableView->SetItems(items);
  SetVisible(_empty, !isReady);
  _hintText->SetText(Utils::I18N(_state == CustomBuffState::NeedMonthCard
                                     ? "base_buffs_custom_activate_tip"
                                     : "base_buffs_custom_not_set_description"));
}

void CityBuffCustomPanel::ShowButtons() {
  const bool hasCard = _state != CustomBuffState::NeedMonthCard;
  const bool isReady = hasCard && _state != CustomBuffState::NeedConfigure;
  SetVisible(_activeBtn, !hasCard);
  SetVisible(_customBtn, hasCard);
  // A cost of 0 shows the plain button and a higher one the button with the price, so the two are
  // never seen together.
  SetVisible(_useBtn, isReady && _purchase.cost == 0);
  SetVisible(_buyAndUseBtn, isReady && _purchase.cost > 0);
  SetVisible(_noShieldHint, isReady && _purchase.isWithoutShield);
  _price->ShowDiamonds(_purchase.cost);
  // Happens, for example, when every item is VIP-locked: the cost is 0, so the plain button shows,
  // but disabled.
  const bool isNothingToUse = _purchase.items.empty() && _purchase.shops.empty();
  BrimGUIUtils::ButtonEnable(*_useBtn, !isNothingToUse);
  BrimGUIUtils::ButtonEnable(*_buyAndUseBtn, !isNothingToUse);
}

void CityBuffCustomPanel::OnConfigureClick() {
  Open<CityBuffConfigureUIMediator>();
}

void CityBuffCustomPanel::OnActiveClick() {
  Open<DailyMonthUIMediator>();
}

void CityBuffCustomPanel::OnUseBuffClick() {
  if (AffordDiamonds(_purchase.cost)) {
    // The callback holds copies of the plan and of the job ids as they are at the click, since a
    // Refresh may replace _purchase while the question is open.
    Open<CityBuffConfigureConfirmUIMediator>(
        {.OnConfirm = Weakly(this, [this, plan = _purchase, jobs = Jobs()] { UseBuffs(plan, jobs); }),
         .isWithoutShield = _purchase.isWithoutShield});
  }
}

/// Starting one of the set changes them.
std::vector<int64_t> CityBuffCustomPanel::Jobs() const {
  const CityBuffModule& buffs = ModuleRefer::CityBuffModule();
  std::vector<int64_t> jobs;
  for (const int32_t item : buffs.CustomBuffItems()) {
    const auto* buff = buffs.GetBuffMainConfig(item);
    // An item without a buff still gets a 0, so each item keeps its place and two results can be
    // compared as a whole.
    jobs.push_back(buff ? buffs.GetJobId(buff->Group) : 0);
  }
  return jobs;
}

/// An order before this one may have started them already, or used up what the player had. A shield that was
/// left out stays out, also if it could be raised by now.
void CityBuffCustomPanel::UseBuffs(const Purchase& confirmed, const std::vector<int64_t>& confirmedJobs) {
  // If the shield was part of what was confirmed but can't be raised any more, the new plan has
  // isWithoutShield set and fails the comparison below.
  const Purchase now = Plan(!confirmed.isWithoutShield && ModuleRefer::CityBuffModule().CanRaiseShield());
  // A lower cost passes: confirmed at 100 and now 60, because an item has come into the bag, goes
  // ahead, while 120 doesn't.
  if (now.cost > confirmed.cost || now.isWithoutShield != confirmed.isWithoutShield ||
      Jobs() != confirmedJobs) {
    return Toast("toast_offer_changed");
  }
  // Sends the new plan, not the confirmed one, with the button that fits the new cost.
  ModuleRefer::CityBuffModule().UseCustomBuffs(now.items, now.shops, now.cost > 0 ? _buyAndUseBtn : _useBtn);
}
