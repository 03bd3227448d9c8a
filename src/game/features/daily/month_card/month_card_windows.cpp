// DailyMonthUIMediator: the month card with its reward of the day; DailyMonthIAPUIMediator sells it.
#include "data/config/month_card.h"
#include "data/config/purchase.h"
#include "data/db/rewards.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/daily/go_back.h"
#include "game/features/daily/month_card/daily_month_module.h"
#include "game/features/daily/month_card/parameters.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/startup/settings/setting_module.h"
#include "game/ui/benefits/benefit_lists.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/icons/named_icon.h"
#include "game/ui/kit.h"
#include "net/requests/month_card.h"

// Shows the month card with its days left and reward of the day, and leads to a second window
// where a card is bought or renewed. Rewards and benefits are drawn once on opening; the rest is
// redrawn by SetState, which runs on an update event, on a change in the card's database and when
// the per-frame Tick sees a new day, validity or number of days. Claiming sends a request whose
// answer leads back to SetState and then to the opener's callback. The second window lists the
// purchase rows by priority and closes once an order has been sent.
class DailyMonthUIMediator : public Window<std::optional<DailyMonthParameter>> {
 public:
  using Self = DailyMonthUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The order is that of the panes Describe adds to _cases: p_case_0 offers activation, p_case_1
  // shows the days left and offers renewal. Keep the two in step.
  enum class Case { NoCard, Card };

  void OnOpen() override;
  void SetState();
  void SetRewards();
  void Tick();
  // Shared by the activate and the renew button, since both lead to the same choice of purchases.
  void OnCaseButtonCallBack() { Open<DailyMonthIAPUIMediator>(); }
  void OnRewardButtonPressed();
  void OnRewardGained();
  void OnGoBackCloseClick() { GoBack(*this); }

  Ref<engine::Button> _goBackCloseBtn;
  Ref<engine::Text> time_update;
  Ref<StateSwitch> _cases;
  Ref<engine::Text> case_1_value;
  Ref<PartList> rewards_root;
  Ref<engine::SceneObject> right_bottom_text;
  Ref<engine::Button> active_button;
  Ref<engine::Text> active_text;
  Ref<BenefitListComponent> _benefits;

  /// What the window depends on besides the card's row: the day, whether the card is valid, and its days
  /// left.
  using Moment = std::tuple<int64_t, bool, int32_t>;
  // Starts as (0, false, 0). The day number of a real server time is far above 0, so the first
  // Tick finds a difference and draws the state.
  Moment _shown;
};

/// One way to buy the card.
class DailyMonthIAPItem : public Part<IapMonthCardPurchaseConfigCell> {
 public:
  using Self = DailyMonthIAPItem;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const IapMonthCardPurchaseConfigCell& purchase) override;
  void OnButtonCallBack();

  Ref<engine::Text> value_text;
  Ref<engine::Image> item_icon;
  Ref<engine::Text> disc_text;
  Ref<engine::Text> cost_text;
};

class DailyMonthIAPUIMediator : public Window<> {
 public:
  using Self = DailyMonthIAPUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;

  Ref<PartList> item_root;
};

REGISTER_WINDOW(DailyMonthUIMediator);
REGISTER_WINDOW(DailyMonthIAPUIMediator);
REGISTER_PART(DailyMonthIAPItem);

namespace {

// The rewards and benefits come from this one config row. The result is a pointer that SetRewards
// tests, so a missing row leaves the rewards list empty and the benefits unfed.
const IapMonthCardMainConfigCell* MonthCard() {
  return ConfigRefer::IapMonthCardMainConfig().Find("month_card_1");
}

std::string DaysLeftText() {
  const int32_t days = DBRefer::UserMonthCardDatabase().GetLeftDay();
  // Green from 7 days up, yellow for 3 to 6, red for 2 or fewer. With 6 days left the first test
  // fails and the second holds, which gives yellow.
  const engine::Color color = days > 6   ? engine::Color(0, 1, 0, 1)
                              : days > 2 ? engine::Color(1, 0.922f, 0.016f, 1)
                                         : engine::Color(1, 0, 0, 1);
  return BrimGUIUtils::GetColoredText(color, std::to_string(days));
}

}  // namespace

void DailyMonthUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_daily_delivery");
  window.CloseButton(BIND(_goBackCloseBtn, "p_comp_btn_close_full_screen"), &Self::OnGoBackCloseClick);
  Pane time = window.Header().Row().Size(250, 40);
  time.Text("id_refreshes_in");
  time.Text(BIND(time_update, "p_value_refresh_time")).Bold();
  auto [left, right] = window.Columns(1, 1);
  left.Stage().Grow().Image("daily_art/sp_month_card");
  Pane cases = left.States(BIND(_cases, "p_cases"));
  Pane noCard = cases.Column().Name("p_case_0");
  noCard.Card().Paragraph("daily_delivery_activate_tip").Centered();
  noCard.Foot().Button("id_uppercase_activate", &Self::OnCaseButtonCallBack).Name("p_btn_activate");
  Pane card = cases.Column().Name("p_case_1");
  card.CardRow()
      .On("sp_panel_dark")
      .Light()
      .Bold()
      .Figure("id_days_remaining", BIND(case_1_value, "p_value_remaing_days"), "sp_icon_time");
  card.Foot().Button("id_uppercase_renew", &Self::OnCaseButtonCallBack).Name("p_btn_expand").Blue();

  Pane rewards = right.Card();
  rewards.Heading("daily_delivery_extra_rewards").Centered();
  rewards.Repeat<NamedIcon>(BIND(rewards_root, "p_grid_rewards"), 4);
  Pane benefits = right.Card().Grow();
  benefits.Heading("id_uppercase_benefits").Centered();
  benefits.Part(BIND(_benefits, "p_item_table"));
  right.Paragraph(BIND(right_bottom_text, "p_text_discription_unactivated"), "daily_delivery_sign_up_tip")
      .Centered();
  right.Foot()
      .Button(BIND(active_button, "p_btn_claim"), "", &Self::OnRewardButtonPressed)
      .Caption(BIND(active_text, "p_text_claim"));
}

void DailyMonthUIMediator::OnOpen() {
  Listen().EveryFrame(&Self::Tick);
  Listen().Event(EventConstant::DAILY_MONTH_CARD_UPDATE, &Self::SetState);
  // Both this and the event report a change of data. Midnight can pass without either, which is
  // why Tick also compares the day.
  Listen().On(DBRefer::UserMonthCardDatabase().OnChanged, &Self::SetState);
  SetRewards();
  // Draws the state as well as the countdown, because _shown still holds its starting value.
  // Without this call the window would keep the bare layout of Describe until the first frame's
  // tick.
  Tick();
  ModuleRefer::SettingModule().OpenMonthNotification = false;
}

// Derives every state-dependent part from the database anew and keeps nothing between calls, so it
// may run at any time and more than once. Without a valid card the claim button gives way to the
// sign-up tip; with one it stays visible, but is disabled and reads "collected" after today's
// reward is taken.
void DailyMonthUIMediator::SetState() {
  const UserMonthCardDatabase& cards = DBRefer::UserMonthCardDatabase();
  const bool isValid = cards.HaveValidMonthCard();
  const bool hasReward = cards.TodayHaveReward();
  _cases->Show(isValid ? Case::Card : Case::NoCard);
  case_1_value->SetText(DaysLeftText());
  SetVisible(right_bottom_text, !isValid);
  SetVisible(active_button, isValid);
  active_text->SetText(Utils::I18N(hasReward ? "id_uppercase_collect" : "id_uppercase_collected"));
  BrimGUIUtils::ButtonEnable(*active_button, hasReward);
}

void DailyMonthUIMediator::SetRewards() {
  // Cleared first because the icons are added one by one; a second call would otherwise append the
  // same rewards again.
  rewards_root->Clear();
  if (const auto* card = MonthCard()) {
    for (const Reward& reward : card->BaseRewardId) {
      rewards_root->Add<NamedIcon>().Feed(IconOf::Goods(reward.i_id, reward.num));
    }
    _benefits->FeedData(DataObject::Of(card->Benefit));
  }
}

void DailyMonthUIMediator::Tick() {
  constexpr int64_t Day = 86400;
  const int64_t now = ServerTime::Now();
  // Days are cut at multiples of 86400 server seconds. At 176400 the remainder is 3600, so 82800
  // seconds, or 23 hours, are left; exactly on the boundary a full day is shown.
  time_update->SetText(Utils::FormatSimpleTime(Day - now % Day));
  const UserMonthCardDatabase& cards = DBRefer::UserMonthCardDatabase();
  const Moment moment(now / Day, cards.HaveValidMonthCard(), cards.GetLeftDay());
  // The exchange stores the new moment and compares the old one with it in a single step, so a
  // change leads to one SetState and not to one in each following frame.
  if (std::exchange(_shown, moment) != moment) {
    SetState();
  }
}

void DailyMonthUIMediator::OnRewardButtonPressed() {
  // There may be no card to claim for, and then the press does nothing. The button goes along as
  // the request's Lockable.
  if (const auto card = DBRefer::UserMonthCardDatabase().GetDefaultCell()) {
    ModuleRefer::DailyMonthModule()
        .SendGainDailyReward(card->i_iap_month_card, active_button)
        .Then(this, &Self::OnRewardGained);
  }
}

void DailyMonthUIMediator::OnRewardGained() {
  SetState();
  Given().callBack();
}

void DailyMonthIAPItem::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card().Centered();
  card.Text(BIND(value_text, "p_value_month_card")).Large().Bold();
  card.Image(BIND(item_icon, "p_icon_month_card")).Size(0, 170);
  card.Paragraph(BIND(disc_text, "p_text_month_card")).Lines(2);
  card.Foot()
      .Button({}, "", &Self::OnButtonCallBack)
      .Name("p_btn_purchase")
      .Yellow()
      .Caption(BIND(cost_text, "p_value_purchase"));
}

void DailyMonthIAPItem::OnFeed(const IapMonthCardPurchaseConfigCell& purchase) {
  const IapPlatformConfigCell* payment = purchase.PayId2Cell();
  value_text->SetText(Utils::I18N("id_num_days", "0", purchase.Days));
  disc_text->SetText(Utils::I18N(purchase.Name));
  // A purchase row may have no matching payment row. It is still listed, with PRICE_NONE in place
  // of a price.
  cost_text->SetText(payment ? IAPHelper::GetFormattedPrice(payment->Id) : IAPHelper::PRICE_NONE);
  ShowSprite(item_icon, purchase.Icon);
}

void DailyMonthIAPItem::OnButtonCallBack() {
  // The window closes as soon as the order is sent, without waiting for the payment, whose outcome
  // is told later by an event. If the order was not sent, the window stays open for another try.
  if (ModuleRefer::DailyMonthModule().SendMonthCardSubmit(Item().Id).Result() == ServiceResult::Sent) {
    CloseWindow<DailyMonthIAPUIMediator>();
  }
}

void DailyMonthIAPUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_daily_delivery").Size(820, 0);
  window.Repeat<DailyMonthIAPItem>(BIND(item_root, "p_item_grid"), 2);
}

void DailyMonthIAPUIMediator::OnOpen() {
  auto purchases = ConfigRefer::IapMonthCardPurchaseConfig().All([](const auto&) { return true; });
  // Lowest DisplayPriority first. The stable sort keeps rows of equal priority in the order in
  // which the config gave them.
  std::ranges::stable_sort(purchases, {}, &IapMonthCardPurchaseConfigCell::DisplayPriority);
  item_root->SetItems(purchases);
}
