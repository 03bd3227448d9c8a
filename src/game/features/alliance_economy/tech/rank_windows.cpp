// AllianceDonationRankUIMediator: the most generous members. AllianceDonationRankRewardsUIMediator: what the
// last week's ranking has earned them.
#include "data/config/alliance_level.h"
#include "data/config/items.h"
#include "data/config/lord.h"
#include "data/config/resources.h"
#include "data/db/row_time.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/data_utils.h"
#include "framework/service/successor_request.h"
#include "game/base/economy_events.h"
#include "game/base/red_point_events.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/shop/fly_in.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/widgets/ranking_component.h"
#include "net/requests/alliance_rank.h"

namespace {

// UpdateBottom feeds the badges under these names and OnCliamRewardCallback clears them by the
// same ones, so both have to use the constants.
constexpr const char* RewardsButtonBadge = "AllianceDonationRankUIMediator_0";
constexpr const char* WeekBadge = "AllianceDonationRankUIMediator_1";

}  // namespace

/// A member with his rank.
class RankedDonor : public Part<AllianceDonationRankData> {
 public:
  using Self = RankedDonor;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row();
    row.Part(BIND(_rank));
    row.Image(BIND(_playerIcon, "p_icon_avater")).Size(56, 56);
    row.Text(BIND(_playerName, "p_text_player_name")).Bold();
  }

 private:
  void OnFeed(const AllianceDonationRankData& donor) override {
    // The rank is taken as it comes. The ranking window numbers its rows beforehand, while the
    // rewards window passes on the rank from the answer.
    _rank->SetRank(donor.rank);
    _playerName->SetText(donor.name);
    const auto* profile = ConfigRefer::LordProfileConfig().Find(donor.portrait);
    // A portrait without a config row gives an empty path; the player's own icon is requested all
    // the same.
    CustomIconLoader::Instance().RequestCustomIcon(_playerIcon.Get(), profile ? profile->Image : "",
                                                   donor.icon);
  }

  Ref<RankingComponent> _rank;
  Ref<engine::Image> _playerIcon;
  Ref<engine::Text> _playerName;
};

REGISTER_PART(RankedDonor);

/// The titles above lists of them; `margin` is the room between the edge of the titles and that of a row's
/// content.
void DescribeDonorTitles(Pane titles, float margin) {
  titles.Space().Size(margin, 0);
  // The share of 2 matches that of the donor in both kinds of rows, which keeps the titles above
  // their columns.
  Pane donor = titles.Row().Share(2);
  donor.Text("id_rank").Name("p_text_rank").Size(80, 0).Centered();
  // As wide as the portrait in RankedDonor; change both together.
  donor.Space().Size(56, 0);  // the portrait
  donor.Text("id_name").Name("p_text_name");
}

// One number serves as the tab's place, the tag of the request and the page of a row. The values
// must therefore follow the order of the tabs in Describe.
enum class DonationPage { Today = 0, Week = 1, History = 2 };

class AllianceDonationRankItem : public ListCell<AllianceDonationRankData> {
 public:
  using Self = AllianceDonationRankItem;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 76).CardRow();
    card.Part(BIND(_donor)).Share(2);
    card.Text(BIND(_donation, "p_value_donation")).Centered();
    card.Text(BIND(_allianceExp, "p_value_alliance_exp")).Centered();
    card.Text(BIND(_honor, "p_value_honor")).Centered();
  }

 private:
  void OnFeed(const AllianceDonationRankData& donor) override {
    const auto show = [this](int64_t donation, int64_t experience, int64_t honor) {
      _donation->SetText(AmountFormat::Short(donation));
      _allianceExp->SetText(AmountFormat::Short(experience));
      _honor->SetText(AmountFormat::Short(honor));
    };
    _donor->Feed(donor);
    // The page isn't a property of the member: UpdatePage writes the current tab into each row,
    // and it selects three of the nine figures here.
    switch (static_cast<DonationPage>(donor.page)) {
      case DonationPage::Today:
        return show(donor.day_donation, donor.day_alliance_exp, donor.day_honor);
      case DonationPage::Week:
        return show(donor.week_donation, donor.week_alliance_exp, donor.week_honor);
      case DonationPage::History:
        return show(donor.history_donation, donor.history_alliance_exp, donor.history_honor);
    }
  }

  Ref<RankedDonor> _donor;
  Ref<engine::Text> _donation;
  Ref<engine::Text> _allianceExp;
  Ref<engine::Text> _honor;
};

REGISTER_PART(AllianceDonationRankItem);

// Opens the rewards window and then serves as its state, as OnRanking replaces it with what the
// week's answer says.
struct AllianceDonationRankRewardsParameter {
  AllianceDonationReward claimStatus = AllianceDonationReward::None;
  int32_t refreshTime = 0;  // the end of the week, in server seconds; 0 until it is known
};
DECLARE_WINDOW(AllianceDonationRankRewardsUIMediator, AllianceDonationRankRewardsParameter);

// Shows one tab at a time. SelectTag sends the request, the answer is announced by an event that
// carries only the tag, and the window then fetches the ranking from the module. A tick each
// second keeps the time and the badges current and asks again when the period ends.
class AllianceDonationRankUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceDonationRankUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  void SelectTag(int tag);
  void OnAllianceDonationRankUpdate(const AllianceDonationRankUpdateEvent& event);
  void UpdatePage();
  void Tick();
  void UpdateBottom();
  void OnRewardClick();
  void OnCliamRewardCallback();

  Ref<TabPages> _tabs;
  Ref<TableView> _container;
  Ref<engine::SceneObject> _refreshBar;
  Ref<engine::Text> _refreshValue;
  Ref<HudPriorityPoint> _rewardHint1;
  Ref<HudPriorityPoint> _rewardHint2;

  // Changes with the tap, before the answer is there, so for a while it can be ahead of
  // _cachedResponse.
  int32_t _curTag = 0;
  SuccessorRequest _nextPeriod;
  // Shares ownership, so the answer stays alive here even after the module has moved on to another
  // one.
  std::shared_ptr<AllianceDonationRankResponse> _cachedResponse;  // of the last tab that was answered
};

REGISTER_WINDOW(AllianceDonationRankUIMediator);

void AllianceDonationRankUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_donation_rankings").Size(980, 640);
  window.Tabs(BIND(_tabs, "p_toggle_group"), &Self::SelectTag)
      .Tab("id_today", "p_tab_1_nml")
      .Tab("id_this_week", "p_tab_2_nml")
      .Tab("id_history", "p_tab_3_nml");
  Pane titles = window.Row().Small();
  DescribeDonorTitles(titles, 10);
  titles.Text("id_donation").Name("p_text_donation").Centered();
  titles.Text("id_alliance_exp").Name("p_text_alliance_exp").Centered();
  titles.Text("id_honor").Name("p_text_honor").Centered();
  titles.Space().Size(16, 0);  // the scrollbar
  window.List<AllianceDonationRankItem>(BIND(_container, "p_info")).Empty("alliance_donation_rank_empty");
  Pane foot = window.Row();
  Pane refresh = foot.CardRow(BIND(_refreshBar, "p_content_bottom"));
  refresh.Figure("id_refreshes_in", BIND(_refreshValue, "p_value_refreshes"), "sp_icon_time");
  refresh.Part(BIND(_rewardHint2, "p_rewards_notification_2")).At(Edge::TopRight, {-4, -4});
  foot.Button("id_uppercase_ranking_rewards", &Self::OnRewardClick)
      .Name("p_btn_rewards")
      .Green()
      .Part(BIND(_rewardHint1, "p_rewards_notification_1"))
      .At(Edge::TopRight, {-4, -4});
}

void AllianceDonationRankUIMediator::OnOpen() {
  Listen().EverySecond(&Self::Tick);
  Listen().Success<AllianceRankClaimRewardParameter>(&Self::OnCliamRewardCallback);
  Listen().Event<AllianceDonationRankUpdateEvent>(&Self::OnAllianceDonationRankUpdate);
  // Comes after the listeners, since its answer reaches the window through one of them. 0 is
  // Today.
  SelectTag(0);
}

void AllianceDonationRankUIMediator::OnClose() {
  _rewardHint1->Release();
  _rewardHint2->Release();
}

void AllianceDonationRankUIMediator::SelectTag(int tag) {
  // Set before the request goes out, because the answer is accepted only if its tag equals this
  // one.
  _curTag = tag;
  // Hides the former tab's rows until the new ones arrive; UpdatePage shows the list again.
  SetVisible(_container, false);
  // The history covers all time, so it has no end to count down to.
  SetVisible(_refreshBar, tag != static_cast<int>(DonationPage::History));
  ModuleRefer::AllianceTechModule().LoadAllianceRankGetRank(tag, AllianceDonationRankSender{tag});
}

/// An answer may come late, for a tab that is no longer shown.
void AllianceDonationRankUIMediator::OnAllianceDonationRankUpdate(
    const AllianceDonationRankUpdateEvent& event) {
  // If the player taps Today and then Week, the answer with tag 0 arrives while _curTag is 1 and
  // is dropped.
  if (event.tag == _curTag) {
    _cachedResponse = ModuleRefer::AllianceTechModule().DonationRanks();
    UpdatePage();
  }
}

void AllianceDonationRankUIMediator::UpdatePage() {
  SetVisible(_container, true);
  // A copy, because page and rank are written into the rows and the answer itself is shared with
  // the module.
  std::vector<AllianceDonationRankData> donors = _cachedResponse->rank;
  for (size_t i = 0; i < donors.size(); ++i) {
    donors[i].page = _curTag;
    // The rank comes from the place in the answer, so the first row gets 1. The list must not be
    // reordered before this.
    donors[i].rank = static_cast<int32_t>(i) + 1;
  }
  _container->SetItems(donors);
  _container->MoveToTop();
  UpdateBottom();
}

/// A new period begins where one ends, also while the window is open.
void AllianceDonationRankUIMediator::Tick() {
  UpdateBottom();
  if (_nextPeriod.IsDue(_cachedResponse ? _cachedResponse->countdown : 0)) {
    // Unlike SelectTag, this leaves the old rows visible until the answer replaces them.
    SendQuietly(AllianceRankGetRankParameter(_curTag), AllianceDonationRankSender{_curTag});
  }
}

void AllianceDonationRankUIMediator::UpdateBottom() {
  if (_cachedResponse) {
    const bool canClaim = _cachedResponse->RewardStatus() == AllianceDonationReward::CanClaim;
    _rewardHint1->FeedData(RewardsButtonBadge, 0, canClaim, true);
    // The badge on the time bar appears only on the week's tab, whereas the one on the button
    // appears on all three.
    _rewardHint2->FeedData(WeekBadge, 0, canClaim && _curTag == static_cast<int>(DonationPage::Week), true);
    // Despite its name, countdown is a moment in server time; Until turns it into the time that is
    // left.
    _refreshValue->SetText(Utils::FormatSimpleTime(RowTime::Until(_cachedResponse->countdown)));
  }
}

void AllianceDonationRankUIMediator::OnRewardClick() {
  if (_cachedResponse) {
    // Passes no end time: the cached countdown may belong to the day's tab, and the rewards window
    // needs the end of the week. It asks for that itself.
    Open<AllianceDonationRankRewardsUIMediator>({.claimStatus = _cachedResponse->RewardStatus()});
  }
}

void AllianceDonationRankUIMediator::OnCliamRewardCallback() {
  if (!_cachedResponse) {
    return;
  }
  // Written into the cached answer because Tick feeds the badges from it every second, and with
  // the old status they would come back.
  _cachedResponse->reward = "claimed";
  // Clears both badges at once instead of leaving them until the next tick.
  for (const char* badge : {RewardsButtonBadge, WeekBadge}) {
    PriorityPointEvent cleared(badge, 0, 0);
    cleared.HideView = true;
    RaiseEvent(cleared);
  }
}

class AllianceDonationRewardsRankItem : public Part<AllianceDonationRankData> {
 public:
  using Self = AllianceDonationRewardsRankItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Size(0, 78).CardRow();
    card.Part(BIND(_donor)).Share(2);
    card.Paragraph(BIND(_rewarsValue, "p_value_rewards")).Share(3).Small();
  }

 private:
  void OnFeed(const AllianceDonationRankData& donor) override {
    _donor->Feed(donor);
    if (const auto* reward = ConfigRefer::AllianceDonateRewardConfig().GetByRank(donor.rank)) {
      _rewarsValue->SetText(TextOf(*reward));
    }
  }

  static std::string TextOf(const AllianceDonateRewardConfigCell& reward);

  Ref<RankedDonor> _donor;
  Ref<engine::Text> _rewarsValue;
};

REGISTER_PART(AllianceDonationRewardsRankItem);

/// Resources first, then items, both by their priority.
std::string AllianceDonationRewardsRankItem::TextOf(const AllianceDonateRewardConfigCell& reward) {
  std::string text;
  // Each call sorts only its own entries, so priorities are not compared between the tables: an
  // item with priority 0 still stands behind a resource with priority 5.
  const auto add = [&text](const auto& table, const auto& amounts, auto nameOf) {
    std::vector<std::pair<int32_t, std::string>> entries;
    for (const auto& [id, amount] : amounts) {
      // An id without a config row has neither a name nor a priority and is left out.
      if (const auto* row = table.Find(id)) {
        entries.emplace_back(row->Priority, Format("{0}×{1}", nameOf(*row), AmountFormat::Whole(amount)));
      }
    }
    // Lower priorities come first, and equal ones keep the order of the config.
    std::ranges::stable_sort(entries, {}, &std::pair<int32_t, std::string>::first);
    for (const auto& [priority, entry] : entries) {
      // The text is shared by both calls, so the first item also gets a comma if resources stand
      // before it: A×500, B×200, C×3.
      text += (text.empty() ? "" : ", ") + entry;
    }
  };
  add(ConfigRefer::ResourceMainConfig(), reward.Resource, [](const auto& row) { return row.LocName(); });
  add(ConfigRefer::ItemlistConfig(), reward.RewardItem, [](const auto& row) { return row.LocColorName(); });
  return text;
}

// Gets its content from two requests. The week's ranking brings the claim status and the end of
// the week, which OnRanking puts into Given(); the awards list brings the rows. ShowPeriod
// connects them, as it draws the status and asks for the list again whenever a ranking has come.
class AllianceDonationRankRewardsUIMediator
    : public Window<AllianceDonationRankRewardsParameter, MembersOnly> {
 public:
  using Self = AllianceDonationRankRewardsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void AskForWeek();
  void OnRanking(const AllianceDonationRankUpdateEvent& event);
  void ShowPeriod();
  void OnRewardsListCallback(const BaseServiceResponse& response);
  void UpdateUI();
  void UpdateRefreshTime();
  void OnClaimClick();
  void OnAllianceTechClick();
  void OnClaimRewardCallback(const BaseServiceResponse& response);

  Ref<PartList> _items;
  Ref<AllianceDonationRewardsRankItem> _playerItem;
  Ref<engine::Text> _insufficientHint;
  Ref<engine::Text> _refreshValue;
  Ref<engine::Button> _claimButton;
  Ref<engine::Button> _allianceTechButton;

  SuccessorRequest _nextPeriod;
  // The player's own row of the last list, empty if he isn't in it. It also goes along with the
  // claim.
  std::optional<AllianceDonationRankData> _myRankData;
  std::vector<AllianceDonationRankData> _rankList;
};

REGISTER_WINDOW(AllianceDonationRankRewardsUIMediator);

void AllianceDonationRankRewardsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_donation_rankings").Size(960, 0).Sample([] {
    // 90000 seconds are 25 hours, so the sample shows a remaining time of more than a day.
    const int64_t end = ServerTime::Now() + 90000;
    return AllianceDonationRankRewardsParameter{AllianceDonationReward::CanClaim, static_cast<int32_t>(end)};
  });
  window.Heading("alliance_donation_last_week").Centered();
  Pane titles = window.Row().Small();
  DescribeDonorTitles(titles, 2);
  titles.Text("id_rewards").Name("p_text_rewards").Share(3);
  titles.Space().Size(2, 0);
  window.Repeat<AllianceDonationRewardsRankItem>(BIND(_items, "p_item"));
  // This row and the hint below start hidden, because only the awards list tells which of them
  // applies.
  window.Part(BIND(_playerItem, "p_player_item")).Hidden();
  window.Paragraph(BIND(_insufficientHint, "p_text_insufficient_hint")).Centered().Hidden();
  window.Figure("id_refreshes_in", BIND(_refreshValue, "p_value_refreshes"), "sp_icon_time").Small();
  Pane foot = window.Foot();
  foot.Button(BIND(_allianceTechButton, "p_btn_alliacne_tech"), "id_donations", &Self::OnAllianceTechClick)
      .Green();
  foot.Button(BIND(_claimButton, "p_btn_claim"), "id_uppercase_collect", &Self::OnClaimClick);
}

void AllianceDonationRankRewardsUIMediator::OnOpen() {
  Listen().EverySecond(&Self::UpdateRefreshTime);
  Listen().Event<AllianceDonationRankUpdateEvent>(&Self::OnRanking);
  Listen().Success<AllianceRankGetAwardsListParameter>(&Self::OnRewardsListCallback);
  // Shows the status the window was opened with and asks for the rows. The end of the week may
  // still be 0 here; AskForWeek brings it.
  ShowPeriod();
  AskForWeek();
}

/// New rewards come with a new week, whichever ranking is shown below.
void AllianceDonationRankRewardsUIMediator::AskForWeek() {
  constexpr auto Tag = static_cast<int32_t>(DonationPage::Week);
  SendQuietly(AllianceRankGetRankParameter(Tag), AllianceDonationRankSender{Tag});
}

void AllianceDonationRankRewardsUIMediator::OnRanking(const AllianceDonationRankUpdateEvent& event) {
  // The ranking window below asks for other tabs and its answers raise the same event; their time
  // and status must not end up here.
  if (event.tag != static_cast<int32_t>(DonationPage::Week)) {
    return;
  }
  const auto& ranking = ModuleRefer::AllianceTechModule().DonationRanks();
  // Replaces the opening values, so from here on the time is shown and its end is watched.
  Given() = {.claimStatus = ranking->RewardStatus(), .refreshTime = ranking->countdown};
  ShowPeriod();
}

void AllianceDonationRankRewardsUIMediator::ShowPeriod() {
  const AllianceDonationReward status = Given().claimStatus;
  // Without a reward the player is led to the technologies. Otherwise he sees the claim button,
  // which can be pressed only while the reward is still to be collected.
  SetVisible(_allianceTechButton, status == AllianceDonationReward::None);
  SetVisible(_claimButton, status != AllianceDonationReward::None);
  BrimGUIUtils::ButtonEnable(*_claimButton, status == AllianceDonationReward::CanClaim);
  UpdateRefreshTime();
  ModuleRefer::AllianceTechModule().LoadAwardsList();
}

void AllianceDonationRankRewardsUIMediator::OnRewardsListCallback(const BaseServiceResponse& response) {
  _rankList = DataUtils::ToObject<std::vector<AllianceDonationRankData>>(response.payload);
  // UpdateUI adds the top rows in the order it meets them, so the list has to be sorted by rank
  // first.
  std::ranges::stable_sort(_rankList, {}, &AllianceDonationRankData::rank);
  UpdateUI();
}

void AllianceDonationRankRewardsUIMediator::UpdateUI() {
  // The list is loaded on opening and again after each ranking; without clearing, the top rows
  // would appear twice.
  _items->Clear();
  _myRankData.reset();
  for (const AllianceDonationRankData& donor : _rankList) {
    if (donor.rank <= 3) {
      _items->Add<AllianceDonationRewardsRankItem>().Feed(donor);
    }
    // Looks through the whole list, not just the top three, as the player's row decides what is
    // shown below.
    if (donor.uid == ModuleRefer::PlayerModule().Uid()) {
      _myRankData = donor;
    }
  }
  // At rank 5 the player gets his own row under the top three. At rank 2 he is already among them,
  // and the extra row stays hidden.
  const bool isBelowTop = _myRankData && _myRankData->rank > 3;
  SetVisible(_playerItem, isBelowTop);
  if (isBelowTop) {
    _playerItem->Feed(*_myRankData);
  }
  // A player missing from the list is told the least donation that would have earned a reward.
  SetVisible(_insufficientHint, !_myRankData);
  _insufficientHint->SetText(Utils::I18N("alliance_donation_insufficient", "0",
                                         ModuleRefer::AllianceTechModule().RewardMinDonation()));
}

void AllianceDonationRankRewardsUIMediator::UpdateRefreshTime() {
  const int32_t end = Given().refreshTime;
  // An end of 0 means that it isn't known yet, so the text stays empty rather than showing a time
  // that has run out.
  _refreshValue->SetText(end != 0 ? Utils::FormatSimpleTime(RowTime::Until(end)) : "");
  if (_nextPeriod.IsDue(end)) {
    AskForWeek();
  }
}

void AllianceDonationRankRewardsUIMediator::OnClaimClick() {
  // Sends the player's row along, because the list may be replaced before the answer comes and
  // _myRankData could then hold another week's rank.
  ModuleRefer::AllianceTechModule()
      .RequestAllianceRankClaimReward(_claimButton, _myRankData ? std::any(*_myRankData) : std::any())
      .Then(this, &Self::OnClaimRewardCallback);
}

void AllianceDonationRankRewardsUIMediator::OnAllianceTechClick() {
  // Closes the popups, this window included, before the next one opens, so that CloseAll can't
  // catch the new window.
  UIManager::Instance().CloseAll(UIMediatorType::Popup);
  Open<AllianceTechUIMediator>();
}

void AllianceDonationRankRewardsUIMediator::OnClaimRewardCallback(const BaseServiceResponse& response) {
  // Null if the claim was sent without a row. Then nothing flies in, but the window still closes.
  const auto* own = response.UserDataAs<AllianceDonationRankData>();
  if (const auto* reward = own ? ConfigRefer::AllianceDonateRewardConfig().GetByRank(own->rank) : nullptr) {
    std::vector<Reward> gains;
    // Both fields must have the same type for this loop over their addresses. Here the items come
    // before the resources, the other way round from TextOf.
    for (const auto* amounts : {&reward->RewardItem, &reward->Resource}) {
      for (const auto& [id, amount] : *amounts) {
        gains.push_back({id, amount});
      }
    }
    FlyIn(gains);
  }
  CloseSelf();
}
