// AllianceTradeUIMediator: how allies help each other, with items on one page and resources on the other.
// AllianceTradeItemUIMediator: the page of items in a window of its own.
#include "data/db/user_info.h"
#include "game/features/alliance/members/member_groups.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/trade/aid_pages.h"
#include "game/features/alliance_economy/trade/wish_place.h"
#include "game/ui/windows/help_box.h"

/// A member with what he asks for.
class AllianceTradeItemMemeberSlot : public BaseComponent, public IAllianceMemberItem {
 public:
  using Self = AllianceTradeItemMemeberSlot;
  static void Describe(WindowDescription<Self>& part);

  void SetData(int64_t userId, int64_t allianceId, int32_t title) override;
  // The interface demands this method, but the slot has nothing that shows whether a member is
  // online.
  void UpdateOnlineStatus() override {}

 private:
  void SetPlayerInfo(const std::shared_ptr<UserInfoDatabaseCell>& user);
  /// To the player's own requests, or to where one of the member's is fulfilled.
  void Answer(int64_t item);
  void OnButtonCallBack() { Answer(0); }

  Ref<engine::Image> player_icon;
  Ref<engine::Text> plyaer_name;
  Ref<PartList> plyaer_items_tableview;
  // The member on show now. Late answers are compared with it, and Answer uses it to tell the
  // player from the others.
  int64_t _uid = 0;
};

REGISTER_PART(AllianceTradeItemMemeberSlot);

void AllianceTradeItemMemeberSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.Size(0, 112).CardRow().Name("p_base_slot").OnClick(&Self::OnButtonCallBack);
  card.Image(BIND(player_icon, "p_member_portrait")).Size(84, 84);
  card.Heading(BIND(plyaer_name, "p_text_member_name"));
  card.Repeat<AllianceWishPlace>(BIND(plyaer_items_tableview, "p_item_table")).Sideways().Size(560, 88);
}

void AllianceTradeItemMemeberSlot::SetData(int64_t userId, int64_t /*allianceId*/, int32_t /*title*/) {
  // Set before the player's data are asked for, since SetPlayerInfo compares against it and would
  // reject the answer.
  _uid = userId;
  // The 0 means that no place is highlighted. A tap on a place answers that request, while a tap
  // on the rest of the card answers none in particular.
  plyaer_items_tableview->SetItems(AllianceWishPlaceData::Of(
      ModuleRefer::AllianceTradeModule().FindAllItemTradeByUID(userId), 0,
      Weakly<const AllianceTradeDatabaseCell&>(
          this, [this](const AllianceTradeDatabaseCell& wish) { Answer(wish.i_config); })));
  ModuleRefer::PlayerModule().GetPlayerInfo(
      userId, Weakly<const std::shared_ptr<UserInfoDatabaseCell>&>(this, &Self::SetPlayerInfo));
}

void AllianceTradeItemMemeberSlot::SetPlayerInfo(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  if (user && user->uid == _uid) {  // by now the row may be another member's
    ShowSprite(player_icon, user->PortraitPath());
    plyaer_name->SetText(user->name);
  }
}

void AllianceTradeItemMemeberSlot::Answer(int64_t item) {
  // Nobody sends to himself, so the own row leads to the window for asking, whichever item was
  // tapped.
  if (_uid == ModuleRefer::PlayerModule().Uid()) {
    ModuleRefer::AllianceTradeModule().OpenRequestWindow();
  } else {
    // An item of 0, from a tap on the card, lets the window begin with the member's first request.
    Open<AllianceTradeItemSendUIMediator>({.uid = _uid, .i_item_selected = item});
  }
}

/// The members of one title who ask for something.
class AllianceTradeTitleMemeberContainer : public AllianceSameTitleMemberContainer {
 public:
  using Self = AllianceTradeTitleMemeberContainer;
  static void Describe(WindowDescription<Self>& part) { DescribeWith<AllianceTradeItemMemeberSlot>(part, 1); }

 private:
  std::vector<int64_t> MembersOf(int64_t /*allianceId*/, int32_t title) const override {
    const AllianceTradeModule& trade = ModuleRefer::AllianceTradeModule();
    std::vector<int64_t> uids;
    // Both calls return their maps by value, so the loop doesn't depend on the temporary one that
    // is passed in. The members keep the order in which their requests first appear.
    for (const auto& [uid, wishes] : trade.GetTradeGroupByAllianceTitle(title, trade.GetTradeGroupByUID())) {
      uids.push_back(uid);
    }
    return uids;
  }
};

REGISTER_PART(AllianceTradeTitleMemeberContainer);

class AllianceTradeItemComponent : public BaseComponent {
 public:
  using Self = AllianceTradeItemComponent;
  static void Describe(WindowDescription<Self>& part);

  void UpdateUI();

 private:
  enum class Case { Empty, List };

  // The listener only follows changes. The first filling comes from the window that holds the
  // part, through UpdateUI.
  void OnBound() override { Listen().Event(EventConstant::ALLIANCE_TRADE_UPDATE_ITEM, &Self::UpdateUI); }
  void OnRequestButtonCallBack() { ModuleRefer::AllianceTradeModule().OpenRequestWindow(); }

  Ref<StateSwitch> _cases;
  Ref<PartList> _titles;
  bool _isFilled = false;  // from then on the player's folding stays
};

REGISTER_PART(AllianceTradeItemComponent);

void AllianceTradeItemComponent::Describe(WindowDescription<Self>& part) {
  Pane cases = part.States(BIND(_cases)).Grow();
  Pane empty = cases.Column().Centered();
  empty.Space();
  empty.Paragraph("toast_assistance_no_requests").Name("p_text_no_content_hint");
  empty.Space();
  cases.Column().Scroll().Repeat<AllianceTradeTitleMemeberContainer>(BIND(_titles, "p_viewport_root"));
  part.Foot().Button("assistance_request_button", &Self::OnRequestButtonCallBack).Name("p_btn_request");
}

void AllianceTradeItemComponent::UpdateUI() {
  using Title = AllianceModule::AllianceTitle;
  const AllianceTradeModule& trade = ModuleRefer::AllianceTradeModule();
  const auto groups = trade.GetTradeGroupByUID();
  // Chosen on every update, so the page changes over when the first request appears or the last
  // one goes.
  _cases->Show(groups.empty() ? Case::Empty : Case::List);
  // Returns before _isFilled is set: as long as there was nothing to show, the next filling still
  // decides which title stands open.
  if (groups.empty()) {
    return;
  }
  // True until a title with members has been met; only that title is opened at the first filling.
  bool isFirst = true;
  size_t place = 0;
  // Every title gets its container, even one without members, so that a place always belongs to
  // the same title. That is what lets a later update reuse the container and its folding.
  for (const int32_t title : {Title::LORD, Title::DUKE, Title::BARON, Title::KNIGHT, Title::VASSAL}) {
    // Containers are added in the first pass and reused afterwards, for a new one would lose what
    // the player has folded.
    auto& group = place < _titles->Count() ? _titles->At<AllianceTradeTitleMemeberContainer>(place)
                                           : _titles->Add<AllianceTradeTitleMemeberContainer>();
    const bool hasMembers = !trade.GetTradeGroupByAllianceTitle(title, groups).empty();
    group.SetData(ModuleRefer::PlayerModule().AllianceID(), title,
                  _isFilled ? group.IsExpand() : hasMembers && isFirst);
    isFirst = isFirst && !hasMembers;
    ++place;
  }
  _isFilled = true;
}

class AllianceTradeUIMediator : public Window<std::optional<AllianceTradeParameter>, MembersOnly> {
 public:
  using Self = AllianceTradeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceTradeParameter& given) override;
  /// Also after a window above it has closed.
  void OnUnCover() override;
  void OnPageToggled(int page);
  void OnLogButtonCallBack() { Open<AllianceTradeLogUIMediator>(); }

  Ref<HelpButton> _help;
  Ref<TabPages> _toggleList;
  Ref<AllianceTradeItemComponent> _tradePage;
  Ref<AllianceAidComponent> _resPage;
};

REGISTER_WINDOW(AllianceTradeUIMediator);

void AllianceTradeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_assistance");
  Pane header = window.Header();
  header.Button("id_uppercase_log", &Self::OnLogButtonCallBack).Name("p_btn_log");
  header.IconButton({}, "sp_icon_help").Name("p_btn_help").Also(BIND(_help));
  Pane pages = window.Tabs(BIND(_toggleList, "p_page_toggle_group"), &Self::OnPageToggled);
  pages.Page("id_item_assistance", "p_tab_items").Part(BIND(_tradePage, "p_trade_item")).Grow();
  pages.Page("id_resource_assistance", "p_tab_resources").Part(BIND(_resPage, "p_trade_res")).Grow();
}

void AllianceTradeUIMediator::OnOpen(const AllianceTradeParameter& given) {
  ModuleRefer::AllianceTradeModule().SetDailyReminded();
  // The kind of resource page is set before the tab is selected, so that a Refill through
  // OnPageToggled finds it in place.
  _resPage->Show(given.resPageToggle);
  _toggleList->Select(given.tradePage);
}

void AllianceTradeUIMediator::OnUnCover() {
  Window::OnUnCover();
  // What the player did in the window above, such as asking or sending, may have changed the
  // requests, so the selected page is filled again.
  OnPageToggled(_toggleList->Selected());
}

// Runs when a tab is chosen and when the window is uncovered. Only the page in view is filled, and
// the help button follows it.
void AllianceTradeUIMediator::OnPageToggled(int page) {
  const bool isForItems = static_cast<AllianceTradePage>(page) == AllianceTradePage::Trade_Item;
  _help->SetHelpId(isForItems ? "help_item_aid" : "help_resource_aid");
  isForItems ? _tradePage->UpdateUI() : _resPage->Refill();
}

class AllianceTradeItemUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceTradeItemUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Screen("id_uppercase_item_assistance");
    window.Header().Button("id_uppercase_log", &Self::OnLogButtonCallBack).Name("p_btn_log");
    window.Part(BIND(_page)).Grow();
  }

 private:
  void OnOpen() override {
    // This window counts as opening the trade too, so the day's reminder ends here as it does in
    // the window with both pages.
    ModuleRefer::AllianceTradeModule().SetDailyReminded();
    // Needed for the first filling, since the component by itself only reacts to changes of the
    // requests.
    _page->UpdateUI();
  }
  void OnLogButtonCallBack() { Open<AllianceTradeLogUIMediator>(); }

  Ref<AllianceTradeItemComponent> _page;
};

REGISTER_WINDOW(AllianceTradeItemUIMediator);
