// KingdomWarPVEUIMediator: the fights against the monsters of the throne: at first those that hold it, later
// the one that comes every day while it is at peace.
#include "data/config/activity.h"
#include "data/config/kingdom_war_score.h"
#include "data/config/npc.h"
#include "data/db/row_time.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "data/db/wonder.h"
#include "framework/core/n_logger.h"
#include "framework/service/successor_request.h"
#include "game/base/activity_constant.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/activity/gold_event/player_points_rank.h"
#include "game/features/activity/gold_event/reward_items.h"
#include "game/features/activity/kingdom_war/parameters.h"
#include "game/features/activity/kingdom_war/score_track.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/windows/common_lock_window.h"
#include "game/ui/windows/common_rewards_info_window.h"
#include "game/ui/windows/common_rewards_window.h"
#include "game/ui/windows/help_box.h"
#include "net/requests/kingdom_war.h"
#include "util/ui/ui_utils.h"

namespace {

// Shows the fights against the throne's monsters and keeps them up to date while the window is
// open. Show chooses between the hidden and the open state, paints what is already held and asks
// for a ranking if need be. The answer arrives as an event in OnPveRankCallBack, which fills both
// pages. A change of the throne runs Show again, and Tick moves the countdowns every second and
// asks for the next ranking. The throne module holds the shared state; the pages read it through
// CurrentRanks, so that a ranking of the other event doesn't reach them.
WonderModule& OwnThrone() {
  return ModuleRefer::WonderModule();
}

// Follows the same switch as CurrentRanks, so texts and ranking belong to the same event. Find may
// give null, so callers check the row before they read its columns.
const ActivityCenterConfigCell* EventRow() {
  return ConfigRefer::ActivityCenterConfig().Find(OwnThrone().IsKingdomEvent()
                                                      ? ActivityConstant::ACTIVITY_WONDER_MONSTER
                                                      : ActivityConstant::ACTIVITY_WONDER_PVE);
}

/// The last ranking, if it is that of the present event.
std::shared_ptr<PveRankData> CurrentRanks() {
  const auto& ranks = OwnThrone().RankDataPve();
  // When the first occupation ends, the module may still hold its ranking. The flag then no longer
  // matches, and callers get null until one of the daily event arrives.
  return ranks && ranks->is_boss_rank == OwnThrone().IsKingdomEvent() ? ranks : nullptr;
}

std::string InGreen(const std::string& text) {
  return UIUtils::Colorful(text, "#1F7A1FFF");
}

std::string TimeUntil(int64_t moment) {
  return Utils::FormatSimpleTime(RowTime::Until(moment));
}

}  // namespace

/// The player's points and what they bring, and his attacks.
class KingdomWarPveOpenLeftPage : public BaseComponent {
 public:
  using Self = KingdomWarPveOpenLeftPage;
  static void Describe(WindowDescription<Self>& part);
  void Show();
  void UpdateTimes();

 private:
  void OnBound() override {
    // Bound here and not in Show, which runs again with each ranking and would add a listener
    // every time.
    Listen().Event<GenericEvent>(KingdomWarSliderComponent::ViewRewards, &Self::OnKingdomRewardCallBack);
  }
  void OnKingdomRewardCallBack(const GenericEvent& event);
  void OnHelpButtonCallBack();

  Ref<KingdomWarSliderComponent> slider_component;
  Ref<engine::Text> discription_text;
  Ref<engine::Text> refresh_time;
  Ref<engine::Text> remaining_times;
  Ref<engine::Text> recovery_time;
};

/// The player's rank and what it wins, above the ranking.
class KingdomWarSelfRankPage : public BaseComponent {
 public:
  using Self = KingdomWarSelfRankPage;
  static void Describe(WindowDescription<Self>& part);
  void Show(const PveRankData& ranks);
  void Tick();

 private:
  void OnMiddleButtonCallBack();

  Ref<engine::Text> title_text;
  Ref<engine::SceneObject> _refresh;
  Ref<engine::Text> _valueTime;
  Ref<PartList> _rewards;
  Ref<PlayerPointsRankComponent> _rank;
  // A copy of the ranking's end, so that Tick can count down without the ranking. While it is 0,
  // the countdown stays hidden.
  int64_t _refreshTime = 0;
};

class KingdomWarPVEUIMediator : public Window<> {
 public:
  using Self = KingdomWarPVEUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void Show();
  void ShowMonster();
  void UpdatePveInfo();
  void OnPveRankCallBack();
  void OnThroneChanged(const std::shared_ptr<WonderDatabaseCell>& throne);
  void OnOperationCallBack();
  void Tick();

  Ref<engine::Text> ui_title;
  Ref<HelpButton> help_button;
  Ref<engine::Text> activty_state_text;
  Ref<StateSwitch> _pages;
  Ref<engine::Image> _hiddenMonster;
  Ref<engine::Image> monster_image;
  Ref<engine::Text> monster_name;
  Ref<engine::Text> kill_integral;
  Ref<engine::SceneObject> kill_title;
  Ref<PartList> rewards_mount;
  Ref<engine::Text> _textMaxScore;
  Ref<KingdomWarPveOpenLeftPage> left_page;
  Ref<KingdomWarSelfRankPage> right_page;
  // Set in Show alone. It keeps the last state, from which Show sees that the monster has just
  // come, and tells Tick whether the pages need their countdowns.
  bool _isOpen = false;
  SuccessorRequest _successor;
};

REGISTER_PART(KingdomWarPveOpenLeftPage);
REGISTER_PART(KingdomWarSelfRankPage);
REGISTER_WINDOW(KingdomWarPVEUIMediator);

void KingdomWarPveOpenLeftPage::Describe(WindowDescription<Self>& part) {
  part.Paragraph(BIND(discription_text, "p_text_event_discription_1")).Small();
  part.Part(BIND(slider_component, "p_scroll_view"));
  Pane facts = part.Card();
  facts.Figure("event_throne_first_points_refresh", BIND(refresh_time, "p_text_refresh_time"));
  Pane attacks = facts.Row();
  attacks.Text("id_attacks_remaining").Name("p_text_remaining_times_group");
  attacks.Text(BIND(remaining_times, "p_text_remaining_times")).Bold().AlignRight();
  attacks.IconButton({}, "sp_icon_help", &Self::OnHelpButtonCallBack)
      .Name("p_btn_help_remaining_times")
      .Size(40, 40);
  facts.Text(BIND(recovery_time, "p_text_recovery_time")).Small().AlignRight();
  part.Text("event_throne_first_rewards_tip").Name("p_text_send_discription").Small();
}

void KingdomWarPveOpenLeftPage::Show() {
  const auto* row = EventRow();
  discription_text->SetText(row ? row->LocDescription() : "");
  // Without a ranking of the present event the slider isn't fed and keeps what it had.
  if (const auto ranks = CurrentRanks()) {
    KingdomWarSliderData data{.current = ranks->self_score};
    // Each configured step becomes a slot, in the order of the table; the player's own score is
    // the value measured against them.
    for (const auto* step : ConfigRefer::KingdomWarPveScoreRewardConfig().Rows()) {
      data.slots.push_back({.value = step->ReqScore,
                            .icon = step->RewardDisplay,
                            .rewards = step->Reward,
                            .randomReward = step->RewardCollect});
    }
    slider_component->Feed(std::move(data));
  }
  UpdateTimes();
}

/// A full count is red, since no more attacks come back.
void KingdomWarPveOpenLeftPage::UpdateTimes() {
  const auto ranks = CurrentRanks();
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // The end of the ranking and the recovery time come from different sources, and both must be
  // there before any of the labels is written.
  if (!ranks || !user) {
    return;
  }
  refresh_time->SetText(InGreen(TimeUntil(ranks->end_time)));
  const auto [available, total] = OwnThrone().GetAttackTimesInfo();
  const std::string count = std::to_string(available);
  // With 3 of 5 left the 3 is green, with 5 of 5 the 5 is red. The slash and the total stay
  // outside the colour.
  remaining_times->SetText((available < total ? InGreen(count) : UIUtils::Colorful(count, "#C02020FF")) +
                           "/" + std::to_string(total));
  recovery_time->SetText("(" + Utils::I18N("event_throne_attack_replenish") + " " +
                         TimeUntil(user->wonder_monster_recover_time) + ")");
}

void KingdomWarPveOpenLeftPage::OnKingdomRewardCallBack(const GenericEvent& event) {
  // The pointer form of any_cast gives null for a payload of another type, so such an event is
  // passed over instead of throwing.
  if (const auto* slot = std::any_cast<KingdomWarSlotData>(&event.userData)) {
    CommonRewardsInfoParameter rewards;
    rewards.title = Utils::I18N("id_uppercase_view_rewards");
    rewards.SetReward(slot->rewards, false);
    rewards.SetReward(slot->randomReward);
    Open<CommonRewardsInfoUIMediator>(std::move(rewards));
  }
}

void KingdomWarPveOpenLeftPage::OnHelpButtonCallBack() {
  Open<CommonLockUIMediator>({.FunctionGroup = CommonLockConstant::KINGDOMWAR_PVE});
}

void KingdomWarSelfRankPage::Describe(WindowDescription<Self>& part) {
  Pane own = part.Card();
  Pane head = own.Row();
  head.Heading(BIND(title_text, "p_text_rank_title"));
  Pane refresh = head.Row(BIND(_refresh)).Fit();
  refresh.Text("event_throne_first_points_refresh").Name("p_text_refresh_time").Fit();
  refresh.Text(BIND(_valueTime, "p_value_time")).Bold().Fit();
  Pane prizes = own.Row();
  prizes.Repeat<BaseIcon>(BIND(_rewards, "p_rewards")).Sideways().Size(0, 90);
  prizes.Button("id_uppercase_view_rewards", &Self::OnMiddleButtonCallBack).Name("p_btn_middle").Fit();
  own.Text("event_throne_first_rewards_mail_tip").Name("p_text_self_rank_discription").Small();
  part.Part(BIND(_rank, "p_rank")).Grow();
}

/// A player without a rank sees what the first place wins.
void KingdomWarSelfRankPage::Show(const PveRankData& ranks) {
  // Null means that no bracket covers the player's rank; the title then says that he isn't ranked.
  const auto* own = OwnThrone().GetRankRewards(ranks.self_rank);
  title_text->SetText(own ? Utils::I18N("id_my_ranking") + " " + std::to_string(ranks.self_rank)
                          : Utils::I18N("id_not_ranked"));
  // If there is no bracket for the first place either, the icons stay as they were.
  if (const auto* bracket = own ? own : OwnThrone().GetRankRewards(1)) {
    std::vector<IconOf::Data> icons;
    for (const Reward& reward : bracket->Reward) {
      icons.push_back(IconOf::Item(reward.i_id, reward.num));
    }
    _rewards->SetItems(icons);
  }
  PlayerPointsRankData rows;
  // The ranking component takes finished texts, so the alliance's tag is joined to the name and
  // the score is formatted here.
  for (const KingdomWarRank& row : ranks.Ranklist) {
    rows.rankdData.push_back({.rank = row.rank,
                              .name = UIUtils::GetPlayerDisplayName(row.acronym, row.name),
                              .score = AmountFormat::Whole(row.score),
                              .portrait = row.portrait,
                              .icon = row.icon});
  }
  _rank->Feed(std::move(rows));
  // Must be set before Tick, which reads it to show the countdown at once and not a second later.
  _refreshTime = ranks.end_time;
  Tick();
}

void KingdomWarSelfRankPage::Tick() {
  // Once the end has passed, the whole line goes, label included, instead of standing at a
  // countdown that has run out.
  SetVisible(_refresh, ServerTime::Now() < _refreshTime);
  _valueTime->SetText(InGreen(TimeUntil(_refreshTime)));
}

void KingdomWarSelfRankPage::OnMiddleButtonCallBack() {
  CommonRewardsParameter rewards{.uiTitle = Utils::I18N("id_uppercase_all_rewards"),
                                 .panelTitle = Utils::I18N("id_ranking_rewards")};
  for (const auto* row : ConfigRefer::KingdomWarPveScoreRankConfig().Rows()) {
    // RankMin 3 with RankMax 10 becomes 4 to 10, while 1 with 1 stays 1 to 1. Without the
    // comparison a band of a single rank would begin behind its own end.
    const int32_t first =
        row->RankMin + (row->RankMin < row->RankMax ? 1 : 0);  // a band begins behind RankMin
    rewards.RewardItemDatas.push_back({.Min = first, .Max = row->RankMax, .Rewards = row->Reward});
  }
  Open<CommonRewardsUIMediator>(rewards);
}

void KingdomWarPVEUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(ui_title, "p_full_screen_title_text"));
  window.Header().IconButton(BIND(help_button, "p_comp_btn_help"), "sp_icon_help");
  window.Text(BIND(activty_state_text, "p_text_time")).Bold().Centered();
  // The order of the two columns matters: Show picks them by number, 0 for the hidden monster and
  // 1 for the open event.
  Pane pages = window.States(BIND(_pages)).Grow();

  Pane closed = pages.Column().Name("p_case_0");
  closed.Row().Centered().Stage().Size(560, 425).Image(BIND(_hiddenMonster, "p_banner_event")).Grow();
  closed.Paragraph("event_throne_monster_hidden_description").Name("p_text_event_discription_0").Centered();
  closed.Foot()
      .Button("id_uppercase_go_to_institute", &Self::OnOperationCallBack)
      .Name("p_btn_go_to_institute");

  auto [monster, facts] = pages.Column().Name("p_case_1").Columns(1, 2);
  monster.Stage().Image(BIND(monster_image, "p_image_monster")).Grow();
  monster.Heading(BIND(monster_name, "p_text_monster")).Centered();
  monster.Text(BIND(kill_integral, "p_text_kill_integral")).Centered().Small();
  monster.Text(BIND(_textMaxScore, "p_text_max_score")).Centered().Small();
  monster.Text(BIND(kill_title, "p_text_kill_rewards"), "event_throne_first_kill_rewards").Centered();
  monster.Repeat<BaseIcon>(BIND(rewards_mount, "p_item_table_kill_rewards")).Sideways().Size(0, 92);
  monster.Foot()
      .Button("id_uppercase_go_to_institute", &Self::OnOperationCallBack)
      .Name("p_btn_go_to_throne");
  Pane tabs = facts.Tabs();
  tabs.Page("event_throne_first_rewards_solo").Part(BIND(left_page, "p_page_1")).Grow();
  tabs.Page("event_throne_first_rewards_rank").Part(BIND(right_page, "p_page_2")).Grow();
}

void KingdomWarPVEUIMediator::OnOpen() {
  // All listeners are in place before Show, which may already send the request whose answer they
  // wait for.
  Listen().EverySecond(&Self::Tick);
  Listen().Event(EventConstant::ACTIVITY_WONDER_RANK_PVE_UPDATE, &Self::OnPveRankCallBack);
  Listen().On(DBRefer::WonderDatabase().OnChanged, &Self::OnThroneChanged);
  Show();
}

/// The monster comes and goes with the throne's peace, also while the window is open.
void KingdomWarPVEUIMediator::Show() {
  const bool isFirst = OwnThrone().IsKingdomEvent();
  // The first occupation counts as open in any phase of the throne; the daily monster needs the
  // peace.
  const bool isOpen = isFirst || OwnThrone().EventState() == WonderModule::EventStatus::Protect;
  // The exchange stores the new state and hands back the old one, so this is true only for the
  // step from closed to open. If the window was open and stays open, it is false.
  const bool hasOpened = !std::exchange(_isOpen, isOpen) && isOpen;
  const auto* row = EventRow();
  ui_title->SetText(row ? row->LocName() : "");
  help_button->SetHelpId(isFirst ? "help_event_throne_first_help" : "help_event_throne_monster");
  _pages->Show(_isOpen ? 1 : 0);
  ShowSprite(_hiddenMonster, ActivityLook::Of(row).image);
  if (_isOpen) {
    ShowMonster();
    // Paints the ranking that is already held, so the pages needn't wait for the answer to the
    // request below.
    OnPveRankCallBack();
    // Show runs on every change of the player's own throne. Without this test each change would
    // send a request, even with a fitting ranking at hand.
    if (hasOpened || !CurrentRanks()) {
      OwnThrone().SendPveRank(isFirst);
    }
  }
  Tick();
}

/// The first five monsters hold the locks, the sixth is the daily one.
void KingdomWarPVEUIMediator::ShowMonster() {
  constexpr int32_t DailyMonster = 6;
  const auto throne = OwnThrone().OwnnerDBConfig();
  const auto* row = EventRow();
  // Without the throne or the event's row the monster stays as it was drawn last.
  if (!throne || row == nullptr) {
    return;
  }
  const bool isDaily = OwnThrone().IsKingdomPVEEvent();
  // The level rises as the locks fall: 5 locks give monster 1, and 1 lock gives monster 5. The
  // daily one subtracts nothing and is 6.
  const int32_t level = DailyMonster - (isDaily ? 0 : throne->lock_num);
  // The table is keyed by text, hence the conversion. A level without a row leaves the name empty.
  const auto* kill = ConfigRefer::KingdomWarPveKillConfig().Find(std::to_string(level));
  const auto* boss = kill ? kill->BossId2Cell() : nullptr;
  monster_name->SetText(boss ? boss->LocalizedName() : "");
  ShowSprite(monster_image, row->BigIcon);
  // Points and rewards for the kill belong to the monsters of the locks, so the daily one hides
  // them together with their heading.
  SetVisible(kill_integral, !isDaily);
  SetVisible(kill_title, !isDaily);
  SetVisible(rewards_mount, !isDaily);
  if (!isDaily && kill) {
    kill_integral->SetText(Utils::I18N("event_throne_first_kill_points") + ": " +
                           AmountFormat::Whole(OwnThrone().GetKillPoints()));
    std::vector<IconOf::Data> icons;
    for (const Reward& reward : kill->KillReward) {
      icons.push_back(IconOf::Item(reward.i_id, reward.num));
    }
    rewards_mount->SetItems(icons);
  }
}

void KingdomWarPVEUIMediator::OnThroneChanged(const std::shared_ptr<WonderDatabaseCell>& throne) {
  // The table can report thrones of other kingdoms too; only that of the player's own concerns
  // this window.
  if (throne->kid == ModuleRefer::PlayerModule().Kid()) {
    Show();
  }
}

// Runs for the module's event and also straight from Show, so it must cope with a ranking that is
// missing or of the other event. The left page checks this itself; the right page is skipped and
// keeps its rows.
void KingdomWarPVEUIMediator::OnPveRankCallBack() {
  left_page->Show();
  if (const auto ranks = CurrentRanks()) {
    right_page->Show(*ranks);
  }
  UpdatePveInfo();
  Tick();
}

/// Who has done best so far.
void KingdomWarPVEUIMediator::UpdatePveInfo() {
  // Cleared first, since the name comes later through a callback. The old leader doesn't stay on
  // screen meanwhile, nor when there is no leader at all.
  _textMaxScore->SetText("");
  const auto& ranks = OwnThrone().RankDataPve();
  if (!ranks || ranks->max_score_leader_uid <= 0) {
    return;
  }
  ModuleRefer::PlayerModule().GetPlayerInfo(
      ranks->max_score_leader_uid,
      Weakly<const std::shared_ptr<UserInfoDatabaseCell>&>(this, [this, ranks](const auto& leader) {
        if (!leader) {
          NLogger::Error("GetPlayerInfo NULL : max_score_leader_uid = {0}", ranks->max_score_leader_uid);
          return;
        }
        _textMaxScore->SetText(Format("{0}: {1} {2}", Utils::I18N("event_throne_first_point_log"),
                                      AmountFormat::Whole(ranks->max_total_score),
                                      leader->FullNameWithAllianceAcronym()));
      }));
}

void KingdomWarPVEUIMediator::OnOperationCallBack() {
  // What follows uses no member of the window, so it doesn't matter when closing takes it away.
  CloseSelf();
  ModuleRefer::HeadquaterModule().GotoLocation(ModuleRefer::PlayerModule().Kid());
}

void KingdomWarPVEUIMediator::Tick() {
  const auto throne = OwnThrone().OwnnerDBConfig();
  const auto& ranks = OwnThrone().RankDataPve();
  // Tested before the peace, as in Show: the first occupation shows its locks whatever phase the
  // throne is in.
  if (OwnThrone().IsKingdomEvent()) {
    activty_state_text->SetText(Utils::I18N("event_throne_first_occupied_status", "0", throne->lock_num));
  } else if (OwnThrone().EventState() == WonderModule::EventStatus::Protect) {
    activty_state_text->SetText(
        ranks ? Utils::I18N("event_throne_first_points_refresh") + ": " + TimeUntil(ranks->end_time) : "");
  } else {
    activty_state_text->SetText(Utils::I18N("event_throne_monster_hidden_status"));
  }
  // The next ranking begins, also while the window is open.
  if (_isOpen && _successor.IsDue(ranks ? ranks->end_time : 0)) {
    SendQuietly(KingdomWarGetPveRankParameter(OwnThrone().IsKingdomEvent()));
  }
  // The hidden state shows neither page, so their countdowns rest until Show opens them again.
  if (_isOpen) {
    left_page->UpdateTimes();
    right_page->Tick();
  }
}
