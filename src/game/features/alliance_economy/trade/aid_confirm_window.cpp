// AllianceAidConfirmUIMediator: how much of a resource to ask for, or to send to an ally.
#include "data/config/resources.h"
#include "game/base/economy_events.h"
#include "game/base/resource_constant.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/trade/aid_pages.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/icon_of.h"
#include "net/requests/alliance_trade.h"

// One window for two errands, told apart by isRequest: asking allies for a resource, or sending it
// to one of them. ShowAmounts works out how much is possible and sets up the slider, and
// SetLimitText follows the slider. An order doesn't close the window when it's sent but when its
// answer arrives, through Leave.
class AllianceAidConfirmUIMediator : public Window<AllianceAidConfirmParameter, MembersOnly> {
 public:
  using Self = AllianceAidConfirmUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceAidConfirmParameter& given) override;
  void ShowAmounts();
  void SetLimitText();
  void OnSendButtonCallBack();
  void Send(int64_t count);
  void OnRequestButtonCallBack();
  void CloseAfterOrder();
  void Leave(bool isDone);

  Ref<engine::Text> ui_title;
  Ref<BaseIcon> base_icon;
  Ref<engine::Text> name_text;
  Ref<engine::SceneObject> own_text;
  Ref<engine::Text> own_value_text;
  Ref<BaseSliderComponent> slider;
  Ref<engine::SceneObject> _limit;
  Ref<engine::Text> limit_title;
  Ref<engine::Text> limit_value;
  Ref<engine::Button> button_send;
  Ref<engine::Text> button_send_timer;
  Ref<engine::Button> button_request;

  // Stays at 1 until OnOpen has found the resource. SetLimitText multiplies by it when sending.
  int64_t _weight = 1;  // of one unit
};

REGISTER_WINDOW(AllianceAidConfirmUIMediator);

void AllianceAidConfirmUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(ui_title)).Sample([] {
    return AllianceAidConfirmParameter{
        .title = "id_uppercase_ally_requests",
        .limit_title = "assistance_resources_load",
        .id_use_item = ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::ENERGY),
        .today_limit = 800,
        .timer = 95};
  });
  Pane thing = window.CardRow();
  thing.Part(BIND(base_icon)).Size(104, 104);
  Pane about = thing.Column();
  about.Heading(BIND(name_text));
  about.Column(BIND(own_text)).Figure("id_owned", BIND(own_value_text));
  window.Part(BIND(slider, "p_slider_widget"));
  Pane limit = window.Row(BIND(_limit));
  limit.Text(BIND(limit_title));
  limit.Text(BIND(limit_value)).AlignRight().Bold();
  Pane foot = window.Foot();
  foot.Button(BIND(button_request, "p_btn_request"), "id_uppercase_request", &Self::OnRequestButtonCallBack)
      .Green();
  foot.Button(BIND(button_send, "p_btn_send"), "id_uppercase_send", &Self::OnSendButtonCallBack)
      .Detail("sp_icon_time", BIND(button_send_timer));
}

void AllianceAidConfirmUIMediator::OnOpen(const AllianceAidConfirmParameter& given) {
  Listen().On(DBRefer::AllianceTradeDatabase().OnDelete, [this](const auto& wish) {
    // Wishes of other allies, and this ally's wishes for other resources, go as well and must not
    // close the window.
    const bool isMine = wish->uid == Given().uid && wish->i_config == Given().id_use_item;
    if (isMine && !Given().isRequest) CloseSelf();  // the ally has enough, or waits no longer
  });
  CloseAfterOrder();
  SetVisible(own_text, !given.isRequest);
  SetVisible(button_send, !given.isRequest);
  SetVisible(button_request, given.isRequest);
  ui_title->SetText(Utils::I18N(given.title));
  limit_title->SetText(Utils::I18N(given.limit_title));
  button_send_timer->SetText(Utils::FormatSimpleTime(given.timer));
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(given.id_use_item)) {
    // Must be set before ShowAmounts, which ends in SetLimitText and would otherwise work out the
    // load with the default weight.
    _weight = resource->Weight;
    base_icon->FeedData(IconOf::Resource(resource->InternalId));
    name_text->SetText(resource->LocName());
    // When sending, the load always matters. When asking, the row is shown for gold only.
    SetVisible(_limit, !given.isRequest || resource->Id == ResourceConstant::GOLD);
    ShowAmounts();
    Listen().On(slider->valueChanged, &Self::SetLimitText);
    Listen().Event<GoodsChangedEvent>(&Self::ShowAmounts);
    Listen().Event<DayChangedEvent>([this] {
      // The given parameter is changed in place, because what was asked for yesterday no longer
      // counts against the daily limit. ShowAmounts then offers the whole of it again.
      if (Given().isRequest) Given().today_allready = 0;
      ShowAmounts();
    });
  }
}

void AllianceAidConfirmUIMediator::ShowAmounts() {
  const AllianceAidConfirmParameter& given = Given();
  const int64_t own = ModuleRefer::ResourceModule().GetResourceAmount(given.id_use_item);
  // Asking is bounded by the rest of the day: a limit of 800 with 300 already asked for leaves
  // 500. Sending is bounded by the stock and the limit: 500 owned against 800 gives 500. The outer
  // max turns an overdrawn limit into 0 instead of a negative count.
  const int64_t most = std::max<int64_t>(
      0, given.isRequest ? given.today_limit - given.today_allready : std::min(own, given.today_limit));
  own_value_text->SetText(AmountFormat::Whole(own));
  // The lower end is 1 so that an order isn't empty, but it has to drop to 0 when nothing is
  // possible, or it would lie above the upper end.
  slider->SetupFor(given.id_use_item, most, most > 0 ? 1 : 0, most);
  BrimGUIUtils::ButtonEnable(*button_send, most > 0);
  BrimGUIUtils::ButtonEnable(*button_request, most > 0);
  // Called last because it reads the count from the slider that has just been set up.
  SetLimitText();
}

void AllianceAidConfirmUIMediator::SetLimitText() {
  const int64_t count = slider->CurCount();
  // For a request the line counts the whole day: 200 on the slider and 300 asked for before show
  // "500/800", and the colour changes at exactly 800.
  const int64_t asked = count + Given().today_allready;
  bool isReached = asked == Given().today_limit;
  std::string share = AmountFormat::Whole(asked) + "/" + AmountFormat::Whole(Given().today_limit);
  // Sending replaces both values with the load against the trading capacity. 200 units with a
  // weight of 5 make a load of 1000, which counts as reached from a capacity of 1000 downwards.
  if (!Given().isRequest) {
    const double capacity = ModuleRefer::BenefitModule().GetValue("calc_trading_capacity", 0);
    const int64_t load = count * _weight;
    isReached = static_cast<double>(load) >= capacity;
    share = AmountFormat::Whole(load) + "/" +
            NumUtils::Format(capacity, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA);
  }
  limit_value->SetText(BrimGUIUtils::GetColoredText(isReached ? BadColor : GoodColor, share));
}

void AllianceAidConfirmUIMediator::OnSendButtonCallBack() {
  if (const int64_t count = slider->CurCount(); count > 0) {
    // The count is taken at the click and captured by value, so moving the slider before Send runs
    // doesn't change the order.
    DoWhenFree(*this, button_send, Weakly(this, [this, count] { Send(count); }));
  }
}

void AllianceAidConfirmUIMediator::Send(int64_t count) {
  // There may be no request to wait for, and then the window simply stays open. Only failure is
  // handled here; success arrives through the listener in CloseAfterOrder.
  if (const auto request = ModuleRefer::AllianceTradeModule().SendOfferRss(button_send, Given().uid,
                                                                           Given().id_use_item, count)) {
    request->Else(this, [this] { Leave(false); });
  }
}

void AllianceAidConfirmUIMediator::OnRequestButtonCallBack() {
  if (slider->CurCount() > 0) {
    ModuleRefer::AllianceTradeModule()
        .SendAskRss(button_request, Given().id_use_item, slider->CurCount())
        .Else(this, [this] { Leave(false); });
  }
}

/// Whoever closes the window right after his order and opens it again looks at what is done already.
void AllianceAidConfirmUIMediator::CloseAfterOrder() {
  Listen().Success<AllianceTradeAskRssParameter>([this] {
    if (Given().isRequest) Leave(true);
  });
  Listen().Success<AllianceTradeOfferRssParameter>([this](const BaseServiceResponse& response) {
    const auto sent = response.ParamAs<AllianceTradeOfferRssParameter>();
    // Another offer may be answered while this window is open, so the ally and the resource must
    // both match before it closes.
    const bool isThis = sent && sent->opp_uid == Given().uid && sent->i_resource == Given().id_use_item;
    if (isThis && !Given().isRequest) Leave(true);
  });
}

// Tells the opener how it went, if it wants to know, and closes afterwards. The callback comes
// first because it belongs to the window's own parameter.
void AllianceAidConfirmUIMediator::Leave(bool isDone) {
  if (Given().callBack) {
    Given().callBack(isDone);
  }
  CloseSelf();
}
