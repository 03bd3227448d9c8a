// AllianceTradeItemSendUIMediator: gives an ally a part of what he asks for.
#include "data/config/trading.h"
#include "data/db/city_ext.h"
#include "data/db/package.h"
#include "data/db/user_info.h"
#include "game/base/economy_events.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/trade/wish_place.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/recent_change.h"

/// The chosen request, and how much of it the player can send.
class AllianceTradeItemSelectedItem : public Part<AllianceTradeDatabaseCell> {
 public:
  using Self = AllianceTradeItemSelectedItem;
  static void Describe(WindowDescription<Self>& part);

  int64_t Count() const { return item_slider->CurCount(); }
  // Carries no values. The window that listens knows the chosen item and reads Count() itself.
  Signal<> onSend;

 private:
  void OnBound() override;
  void OnFeed(const AllianceTradeDatabaseCell& wish) override;
  void UpdateUI();
  void UpdateSliderValue();
  // What today's limit still allows, in pieces of the given weight. With _weight it counts items,
  // with 1 it is the weight itself, and it may be negative.
  int64_t TodayLeft(int64_t unit) const;
  void OnButtonCallBack() {
    // The button is disabled at 0 as well; this test also stops a press that arrives before the
    // button has been updated.
    if (Count() > 0) {
      onSend();
    }
  }

  Ref<BaseIcon> base_icon;
  Ref<engine::Text> item_name;
  Ref<engine::Text> item_requirement;
  Ref<BaseSliderComponent> item_slider;
  Ref<engine::Text> remaining;
  Ref<engine::Text> remaining_value;
  Ref<engine::Button> operation_button;
  // The weight of one piece of the chosen item, at least 1. OnFeed sets it before UpdateUI, which
  // computes the limit with it.
  int32_t _weight = 1;
};

REGISTER_PART(AllianceTradeItemSelectedItem);

void AllianceTradeItemSelectedItem::Describe(WindowDescription<Self>& part) {
  Pane item = part.CardRow();
  item.Part(BIND(base_icon, "p_avatar_item")).Size(96, 96);
  Pane about = item.Column();
  about.Heading(BIND(item_name, "p_text_item_name"));
  about.Text(BIND(item_requirement, "p_text_requirement"));
  part.Text("assistance_send_amount").Name("p_text_amount").Centered();
  part.Part(BIND(item_slider, "p_slider_widget"));
  part.Text(BIND(remaining, "p_text_remaining"), "assistance_sent_today_description").Small().Centered();
  part.Text(BIND(remaining_value, "p_value_remaining")).Bold().Centered();
  part.Space();
  part.Foot().Button(BIND(operation_button, "p_btn_send"), "id_uppercase_send", &Self::OnButtonCallBack);
}

void AllianceTradeItemSelectedItem::OnBound() {
  Listen().On(item_slider->valueChanged, &Self::UpdateSliderValue);
  Listen().Event(EventConstant::ALLIANCE_TRADE_SEND_UPDATE_ITEM, &Self::UpdateUI);
  Listen().Event<GoodsChangedEvent>(&Self::UpdateUI);
  Listen().On(DBRefer::CityExtDatabase().OnBatchChanged, &Self::UpdateUI);  // the limits of the day
}

void AllianceTradeItemSelectedItem::OnFeed(const AllianceTradeDatabaseCell& wish) {
  const auto item = static_cast<int32_t>(wish.i_config);
  const auto wares = ConfigRefer::TradingMainConfig().All(
      [item](const TradingMainConfigCell& ware) { return ware.TradeId() == item; });
  // An item that isn't in the trading config weighs 1, and a configured weight of 0 or less is
  // raised to 1, so that the limit is always divided by a positive weight.
  _weight = wares.empty() ? 1 : std::max(1, static_cast<int32_t>(wares.front()->TradeWeight()));
  IconOf::Goods(item)->SetIcon(*base_icon);
  item_name->SetText(GoodsName::ColoredOf(item));
  UpdateUI();
}

int64_t AllianceTradeItemSelectedItem::TodayLeft(int64_t unit) const {
  return ModuleRefer::AllianceTradeModule().GetUserTodayLeftReponseValue(Item().trade_type, unit);
}

void AllianceTradeItemSelectedItem::UpdateUI() {
  // The listeners of OnBound can call this before the window has fed a request, and all that
  // follows needs one.
  if (!HasItem()) {
    return;
  }
  const auto item = static_cast<int32_t>(Item().i_config);
  // What the ally still lacks: of 10 asked for and 4 received, 6 remain.
  const int64_t needed = Item().ask_amount - Item().receive_amount;
  // Resources and items are counted in different places, and a request here can name either.
  const int64_t owned = ConfigRefer::IsResource(item) ? ModuleRefer::ResourceModule().GetResourceAmount(item)
                                                      : DBRefer::PackageDatabase().GetUserItemCount(item);
  // The smallest of three bounds. With a weight of 100 left, pieces of 30, 5 owned and 6 needed,
  // the bounds are 3, 5 and 6, so 3 can be sent. A limit that is already exceeded would give a
  // negative number, which becomes 0.
  const int64_t most = std::max<int64_t>(0, std::min({TodayLeft(_weight), owned, needed}));
  item_requirement->SetText(Utils::I18N("assistance_requesting_status") + " " + AmountFormat::Whole(needed));
  item_slider->SetupFor(item, most, 0, most);
  UpdateSliderValue();
}

void AllianceTradeItemSelectedItem::UpdateSliderValue() {
  const int64_t left = TodayLeft(_weight);
  // Asks for the range of the slider and not for its position. A slider pulled down to 0 still
  // shows the weights and only disables the button.
  const bool canSend = item_slider->MaxCount() > 0;
  SetVisible(remaining, canSend);
  BrimGUIUtils::ButtonEnable(*operation_button, Count() > 0);
  if (!canSend) {
    remaining_value->SetText(BrimGUIUtils::GetColoredText(
        BadColor, Utils::I18N(left <= 0 ? "assistance_limit_reached_sent_tip" : "id_no_items_tip")));
    return;
  }
  remaining_value->SetText(BrimGUIUtils::GetColoredText(
      Count() == left ? BadColor : GoodColor,
      AmountFormat::Short(Count() * _weight) + "/" + AmountFormat::Short(TodayLeft(1))));
}

// The choice is kept as an item number and not as a row, because _wishes is replaced at every
// change of the database. ShowWishes finds the item again in the new list, and Choose shows it on
// both sides.
class AllianceTradeItemSendUIMediator : public Window<AllianceTradeItemSendParameter, MembersOnly> {
 public:
  using Self = AllianceTradeItemSendUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceTradeItemSendParameter& given) override;
  void ShowWishes();
  void Choose(const AllianceTradeDatabaseCell& wish);
  /// By the player, who knows what he gives next.
  void OnSelectCallBack(const AllianceTradeDatabaseCell& wish);
  void SetPlayerInfo(const std::shared_ptr<UserInfoDatabaseCell>& user);
  void OnSend();
  void Send(int64_t item, int64_t count);

  Ref<engine::Image> palyer_portrait;
  Ref<engine::Text> player_name;
  Ref<PartList> view_root;
  Ref<AllianceTradeItemSelectedItem> right_page;
  // Shared pointers, so the rows shown stay alive until ShowWishes fetches the list again.
  AllianceTradeModule::Wishes _wishes;
  // 0 while none is chosen; then ShowWishes takes the first request. It keeps its value when the
  // list becomes empty.
  int64_t _item = 0;  // the chosen one
  // Marks that the request on show was swapped without the player's doing. OnSend asks it before
  // it sends.
  RecentChange _replacement;
};

REGISTER_WINDOW(AllianceTradeItemSendUIMediator);

void AllianceTradeItemSendUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_item_assistance").Size(1000, 560).Sample([] {
    // The list can be empty, and front() needs an entry; 0 then stands for no member.
    const auto groups = ModuleRefer::AllianceTradeModule().GetTradeGroupByUID();
    return AllianceTradeItemSendParameter{.uid = groups.empty() ? 0 : groups.front().first};
  });
  auto [left, right] = window.Columns(1, 1);
  left.Heading("id_uppercase_ally_requests").Name("p_panel_title_text");
  Pane player = left.CardRow();
  player.Image(BIND(palyer_portrait, "p_member_portrait")).Size(104, 104);
  Pane words = player.Column();
  words.Heading(BIND(player_name, "p_text_member_name"));
  words.Paragraph("assistance_request_npc_dialog").Name("p_text_chat");
  left.Repeat<AllianceWishPlace>(BIND(view_root, "p_item_table"), 3);
  left.Space();
  right.Part(BIND(right_page, "content_right")).Grow();
}

void AllianceTradeItemSendUIMediator::OnOpen(const AllianceTradeItemSendParameter& given) {
  Listen().On(right_page->onSend, &Self::OnSend);
  Listen().On(DBRefer::AllianceTradeDatabase().OnBatchChanged, &Self::ShowWishes);
  // The answer may come after the window has closed, so the callback holds the window only weakly.
  ModuleRefer::PlayerModule().GetPlayerInfo(
      given.uid, Weakly<const std::shared_ptr<UserInfoDatabaseCell>&>(this, &Self::SetPlayerInfo));
  // Must come before ShowWishes, which looks for this item and otherwise takes the first one.
  _item = given.i_item_selected;
  ShowWishes();
}

/// They end when their time is over, and when others have sent enough. Then the next one is shown.
void AllianceTradeItemSendUIMediator::ShowWishes() {
  _wishes = ModuleRefer::AllianceTradeModule().FindAllItemTradeByUID(Given().uid);
  SetVisible(right_page, !_wishes.empty());
  const auto chosen =
      std::ranges::find(_wishes, _item, [](const auto& wish) -> int64_t { return wish->i_config; });
  // The first pick in a window opened without an item isn't a replacement, hence the test for 0.
  // If item 7 was chosen and only 9 is left, 9 is shown and the change is marked.
  if (_item != 0 && chosen == _wishes.end()) {
    _replacement.Mark();
  }
  if (!_wishes.empty()) {
    Choose(chosen == _wishes.end() ? *_wishes.front() : **chosen);
  } else {
    // Without requests the places are emptied here, since Choose needs a request to show.
    view_root->SetItems(AllianceWishPlaceData::Of(_wishes, 0, {}));
  }
}

void AllianceTradeItemSendUIMediator::SetPlayerInfo(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  if (user) {
    ShowSprite(palyer_portrait, user->PortraitPath());
    player_name->SetText(user->name);
  }
}

void AllianceTradeItemSendUIMediator::Choose(const AllianceTradeDatabaseCell& wish) {
  _item = wish.i_config;
  view_root->SetItems(AllianceWishPlaceData::Of(
      _wishes, _item, Weakly<const AllianceTradeDatabaseCell&>(this, &Self::OnSelectCallBack)));
  // The part gets the shared pointer out of _wishes and not the bare reference. The search has a
  // hit because both callers pass a request from that list: ShowWishes directly, the player's tap
  // through the places built from it.
  right_page->Feed(
      *std::ranges::find(_wishes, _item, [](const auto& each) -> int64_t { return each->i_config; }));
}

void AllianceTradeItemSendUIMediator::OnSelectCallBack(const AllianceTradeDatabaseCell& wish) {
  // A choice of his own needs no warning, so an earlier replacement no longer holds up sending.
  _replacement.Forget();
  Choose(wish);
}

void AllianceTradeItemSendUIMediator::OnSend() {
  // The press may have been meant for the request that stood here a moment ago. While the
  // replacement doesn't count as seen, the press is dropped and nothing is given.
  if (!_replacement.IsSeen()) {
    return;
  }
  // The sending may have to wait. Item and count are copied at the press, so a slider or a choice
  // that moves in the meantime doesn't alter what the player agreed to.
  DoWhenFree(*this, right_page,
             Weakly(this, [this, item = _item, count = right_page->Count()] { Send(item, count); }));
}

/// A gift before this one may have been all that the ally needed. The trade module tells how it went.
void AllianceTradeItemSendUIMediator::Send(int64_t item, int64_t count) {
  // The list may have changed since the press, so the item is looked for once more. The count
  // isn't compared with the need again.
  if (std::ranges::count(_wishes, item, [](const auto& wish) -> int64_t { return wish->i_config; }) == 0) {
    return Toast("toast_offer_changed");
  }
  const SentRequest request = ModuleRefer::AllianceTradeModule().SendOfferItem({}, Given().uid, item, count);
  // The window closes only when the request has gone out. Otherwise it stays open with the choice
  // as it was, and the player can try again.
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
