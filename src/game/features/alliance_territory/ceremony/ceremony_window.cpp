// AllianceCeremonyUIMediator: the ranking of the ceremony on the left; on the right its points, time, chests,
// and what earns points.
#include "data/config/alliance_building.h"
#include "data/config/game_configs.h"
#include "data/db/alliance.h"
#include "data/db/user_info.h"
#include "game/base/common_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/compensation/parameters.h"
#include "game/features/activity/gold_event/player_points_rank.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/ceremony/alliance_ceremony_module.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/daily/tasks/chest_slot.h"
#include "game/features/player/player_module.h"
#include "game/ui/widget_state.h"
#include "game/ui/widgets/pulse.h"
#include "game/ui/windows/common_rewards_window.h"
#include "net/requests/alliance_ceremony.h"
#include "util/ui/ui_utils.h"

namespace {

AllianceCeremonyModule& Ceremony() {
  return ModuleRefer::AllianceCeremonyModule();
}

}  // namespace

/// A chest that also tells how many points the player himself needs.
class AllianceCeremonyChestSlot : public DailyActivityChestSlot {
 public:
  using Self = AllianceCeremonyChestSlot;
  static void Describe(WindowDescription<Self>& part);

  // Gets the points that the bar has reached; the slot's own additions ask the module for both
  // scores instead.
  void UpdateChest(int32_t point) override;

 private:
  using Chest = AllianceCeremonyRewardConfigCell;

  void OnFeed(const IActivityProgressItem& step) override;

  Ref<engine::Text> _perPoints;
  // Grey until the player's or the alliance's points suffice.
  Ref<engine::Image> _closedChest;
  Ref<engine::SceneObject> _glow;
  // Runs on the closed chest while it can be claimed.
  Pulse _readyAnimaton;
};

class AllianceCeremonyProgressBar : public ActivityProgressBar {
 public:
  using Self = AllianceCeremonyProgressBar;
  // Used both to describe the bar and as the width in the data that ShowChests feeds, so that the
  // two agree.
  static constexpr int32_t Width = 600;
  static void Describe(WindowDescription<Self>& part) {
    DescribeWith<AllianceCeremonyChestSlot>(part, Width);
  }
};

/// A way to earn points.
class AllianceCeremonyItemCell : public ListCell<std::string> {
 public:
  using Self = AllianceCeremonyItemCell;
  static void Describe(WindowDescription<Self>& cell) {
    cell.Size(0, 56).CardRow().Text(BIND(_title, "p_text_title"));
  }

 private:
  void OnFeed(const std::string& way) override { _title->SetText(way); }

  Ref<engine::Text> _title;
};

// Shows the ranking that the window hands over after the server's answer; it asks for nothing
// itself.
class AllianceCeremonyLeftComponent : public BaseComponent {
 public:
  using Self = AllianceCeremonyLeftComponent;
  static void Describe(WindowDescription<Self>& part);
  void Show(PlayerPointsRankData ranks);

 private:
  void OnRankingRewards();

  Ref<PlayerPointsRankComponent> _tableView;
  Ref<engine::Button> _Btn;
};

// Reads everything from the ceremony module and the config, so Show can be called at any time to
// draw the present state. Tick is the cheap path for each frame: it redraws only the time, except
// at the moment when the cool-down runs out.
class AllianceCeremonyRightComponent : public BaseComponent {
 public:
  using Self = AllianceCeremonyRightComponent;
  static void Describe(WindowDescription<Self>& part);
  void Show();
  void Tick();

 private:
  void ShowTime();
  void ShowPoints();
  void ShowChests();
  void ShowWays();
  void OnStartClick();

  Ref<engine::Text> _allianceValue;
  Ref<engine::Text> _personalValue;
  // Visible while time is left. Tick also reads its visibility to notice that the time has just
  // run out.
  Ref<engine::SceneObject> _cd;
  Ref<engine::Text> _cdTitle;
  Ref<engine::Text> _cdValue;
  // Takes the place of _cd once no time is left, and is grey for members below R4.
  Ref<engine::Button> _btn;
  Ref<AllianceCeremonyProgressBar> _progressBar;
  Ref<TableView> _tableView;
};

// Ties the two halves together: changes in the database and answers to requests lead to Refresh,
// which updates the module's copy, redraws the right half and asks for a new ranking if needed.
// The left half is filled only when that ranking arrives.
class AllianceCeremonyUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceCeremonyUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnShow() override { _rightComp->Show(); }
  void Refresh();
  void AskForRanking();
  void OnRanking(const BaseServiceResponse& response);

  Ref<AllianceCeremonyLeftComponent> _leftComp;
  Ref<AllianceCeremonyRightComponent> _rightComp;
  /// The ceremony and the alliance's points when the ranking was asked for.
  std::optional<std::pair<int64_t, int64_t>> _ranked;
};

REGISTER_PART(AllianceCeremonyChestSlot);
REGISTER_PART(AllianceCeremonyProgressBar);
REGISTER_PART(AllianceCeremonyItemCell);
REGISTER_PART(AllianceCeremonyLeftComponent);
REGISTER_PART(AllianceCeremonyRightComponent);
REGISTER_WINDOW(AllianceCeremonyUIMediator);

void AllianceCeremonyChestSlot::Describe(WindowDescription<Self>& part) {
  // The pieces reached through In are not declared here but come with the base description, so
  // that has to be in place first.
  part.Base<DailyActivityChestSlot>();
  part.In("p_vfx_ui_daily_activity_slot").Also(BIND(_glow));
  part.In("p_daily_activity_chest_closed").Also(BIND(_closedChest));
  part.In("p_btn_slot")
      .Text(BIND(_perPoints, "p_text_per_points"))
      .Light()
      .Bold()
      .Centered()
      .Size(ActivitySlotSize.x, 26)
      .At(Edge::Top, {0, 48});
}

// The personal target turns green once it is met: with 500 needed, 499 points leave it plain and
// 500 colour it. The colour is settled here and not in UpdateChest, so new points show only after
// the bar is fed again, as ShowChests does.
void AllianceCeremonyChestSlot::OnFeed(const IActivityProgressItem& step) {
  DailyActivityChestSlot::OnFeed(step);
  // Holds because ShowChests feeds this bar with nothing but ceremony reward cells; another kind
  // of step would make the cast invalid.
  const int32_t needed = static_cast<const Chest&>(step).ScorePerson;
  const std::string text = AmountFormat::Whole(needed);
  _perPoints->SetText(
      Ceremony().GetPersonalPoint() >= needed ? UIUtils::Colorful(text, ColorConstant::TEXT_GREEN) : text);
}

void AllianceCeremonyChestSlot::UpdateChest(int32_t point) {
  DailyActivityChestSlot::UpdateChest(point);
  const auto& chest = static_cast<const Chest&>(Item());
  // One of the two targets is enough here. For a chest that needs 500 own and 10000 alliance
  // points, a player with 500 while the alliance has 3000 sees it lit and in colour, though
  // whether it can be claimed is a separate question to the chest.
  const bool isHalfway = Ceremony().GetPersonalPoint() >= chest.ScorePerson ||
                         Ceremony().GetAlliancePoint() >= chest.ScoreAlliance;
  // The glow is only switched on here, on top of what the base has just set; when the condition
  // fails, the base's choice stands. The base call must therefore come first.
  if (!chest.IsActivityClaimed() && isHalfway) {
    SetVisible(_glow, true);
  }
  SetGray(_closedChest, !isHalfway);
  _readyAnimaton.Run(*engine::RectOf(_closedChest->Object()), chest.IsActivityCanClaim());
}

void AllianceCeremonyLeftComponent::Describe(WindowDescription<Self>& part) {
  part.Heading("alliance_ceremony_ranking");
  part.Part(BIND(_tableView, "p_ranking")).Grow();
  part.Foot()
      .Button(BIND(_Btn, "p_btn_ranking_rewards"), "id_uppercase_ranking_rewards", &Self::OnRankingRewards)
      .Hidden();
}

void AllianceCeremonyLeftComponent::Show(PlayerPointsRankData ranks) {
  // Has to be read before the move below, which gives the rows away.
  SetVisible(_Btn, !ranks.rankdData.empty());
  _tableView->Feed(std::move(ranks));
}

// Built from the config at each click, with one entry for each row in the config's order; the
// ranking on screen plays no part in it.
void AllianceCeremonyLeftComponent::OnRankingRewards() {
  CommonRewardsParameter rewards{.uiTitle = Utils::I18N("id_uppercase_rewards"),
                                 .panelTitle = Utils::I18N("id_uppercase_ranking_rewards")};
  for (const auto* row : ConfigRefer::AllianceCeremonyRankRewardConfig().Rows()) {
    rewards.RewardItemDatas.push_back(
        {.Min = row->RankMax, .Max = row->RankMin, .Rewards = row->RewardResource});
  }
  Open<CommonRewardsUIMediator>(rewards);
}

void AllianceCeremonyRightComponent::Describe(WindowDescription<Self>& part) {
  Pane top = part.CardRow();
  Pane points = top.Column();
  points.Figure("id_alliance_points", BIND(_allianceValue, "p_value_alliance"));
  points.Figure("alliance_ceremony_own_points", BIND(_personalValue, "p_value_personal"));
  // The countdown and the Start button share this row, and ShowTime makes just one of them
  // visible.
  Pane time = top.Column(BIND(_cd, "p_count_down")).Size(230, 0).Centered();
  time.Text(BIND(_cdTitle, "p_text_count_down"));
  time.Text(BIND(_cdValue, "p_value_count_down")).Bold();
  top.Button(BIND(_btn, "p_btn_start"), "id_uppercase_start", &Self::OnStartClick).Green();
  Pane chests = part.Card().Centered();
  chests.Part(BIND(_progressBar, "p_progress_bar"));
  chests.Text("alliance_ceremony_chests_legend").Small();
  part.Heading("alliance_ceremony_ways");
  part.List<AllianceCeremonyItemCell>(BIND(_tableView, "p_table_ways"));
}

// The time is drawn too, since ShowPoints ends with ShowTime. Tick relies on this: the call hides
// _cd when nothing is left.
void AllianceCeremonyRightComponent::Show() {
  ShowPoints();
  ShowChests();
  ShowWays();
}

// The player's own points appear against the limit from the config, such as 1200 out of 5000; the
// limit reads 0 if the setting is missing.
void AllianceCeremonyRightComponent::ShowPoints() {
  const int32_t most = ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::ALLIANCE_CEREMONY_PERSONAL_SCORE_LIMIT, 0);
  _allianceValue->SetText(AmountFormat::Whole(Ceremony().GetAlliancePoint()));
  _personalValue->SetText(AmountFormat::Whole(Ceremony().GetPersonalPoint()) + "/" +
                          AmountFormat::Whole(most));
  ShowTime();
}

void AllianceCeremonyRightComponent::ShowChests() {
  ActivityProgressBarData chests{.Width = AllianceCeremonyProgressBar::Width};
  const auto steps = ConfigRefer::AllianceCeremonyRewardConfig().GetAllianceReward();
  chests.ScoreStep.assign(steps.begin(), steps.end());
  chests.OnCellClick = [](const IActivityProgressItem& step) {
    // The reward window receives the address of the step and not a copy, so the step has to stay
    // valid for as long as the window uses it.
    WoundedCompensationRewardParameter rewards{.activityCell = &step,
                                               .title = "id_uppercase_celebration_rewards"};
    rewards.onCliamClick = [](const IActivityProgressItem& claimed) {
      // The reward window works with any kind of progress step, so the type is checked here; a
      // step that is not a ceremony chest sends nothing.
      if (const auto* chest = dynamic_cast<const AllianceCeremonyRewardConfigCell*>(&claimed)) {
        // The ID goes out twice: inside the request for the server, and as user data by which the
        // module's OnGainCeremonyReward finds the chest whose gains it shows.
        SendRequest(AllianceCeremonyGainRewardParameter(chest->InternalId), Lockable::Screen(),
                    chest->InternalId);
      }
    };
    Open<WoundedCompensationRewardUIMediator>(rewards);
  };
  _progressBar->Feed(std::move(chests));
  // The bar follows the alliance's points, not the player's, and takes 32 bits where the module
  // counts in 64.
  _progressBar->SetCurPoint(static_cast<int32_t>(Ceremony().GetAlliancePoint()));
}

void AllianceCeremonyRightComponent::ShowWays() {
  std::vector<std::string> ways;
  for (const auto* way : ConfigRefer::AllianceCeremonyScoreConfig().Rows()) {
    // Placeholder 0 is the amount to be done and 1 the points that it earns.
    ways.push_back(Utils::I18N(way->Description, "0", AmountFormat::Whole(way->Value), "1",
                               AmountFormat::Whole(way->Score)));
  }
  _tableView->SetItems(ways);
}

// Counts to the end of the ceremony first and to the end of the cool-down after it. With a
// cool-down of 7200 seconds the time runs down to 0, then starts again from 7200 under the other
// title; when that is used up the Start button appears.
void AllianceCeremonyRightComponent::ShowTime() {
  const bool isGoing = Ceremony().IsCeremonyGoing();
  const int64_t left = isGoing ? Ceremony().GetCeremonyLeftTime() : Ceremony().GetCoolDownLeftTime();
  SetVisible(_cd, left > 0);
  SetVisible(_btn, left <= 0);
  // Grey only marks the missing rank; OnStartClick still has an answer for such a player.
  SetGray(_btn, !ModuleRefer::PlayerModule().IsR4orAbove());
  _cdTitle->SetText(Utils::I18N(isGoing ? "alliance_ceremony_count_down" : "id_reset_time"));
  _cdValue->SetText(Utils::FormatSimpleTime(left));
}

/// The points go when the time in which chests can be opened is over, and an open chest closes.
void AllianceCeremonyRightComponent::Tick() {
  const bool isOver = Ceremony().GetCoolDownLeftTime() == 0;
  // A countdown that is still visible although no time is left means that this is the first frame
  // after the end. Show hides it, so the branch is not taken again in the next frame and the
  // chests are not rebuilt each time.
  if (isOver && _cd->ActiveSelf()) {
    CloseWindow<WoundedCompensationRewardUIMediator>();
    Show();
  } else {
    ShowTime();
  }
}

void AllianceCeremonyRightComponent::OnStartClick() {
  // The rank is asked again at the click, since it may have changed after the button was drawn.
  if (ModuleRefer::PlayerModule().IsR4orAbove()) {
    Ceremony().SendCeremonyStart();
  } else {
    Toast("toast_alliance_r4_limited");
  }
}

void AllianceCeremonyUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance_ceremony");
  auto [left, right] = window.Columns(1, 1.5f);
  left.Part(BIND(_leftComp, "p_left")).Grow();
  right.Part(BIND(_rightComp, "p_right")).Grow();
}

// The module's copy is brought up to date first because AskForRanking compares its start time. The
// listeners are set before the request goes out, so that its answer finds OnRanking.
void AllianceCeremonyUIMediator::OnOpen() {
  Ceremony().RefreshAllianceCeremonyData();
  Listen().Success<AllianceCeremonyGetRankParameter>(&Self::OnRanking);
  // Answer also reports failures, so the window returns to the true state after a refused start or
  // claim; the ranking needs Success because only then is there a list to read.
  Listen().Answer<AllianceCeremonyStartActivityParameter>(&Self::Refresh);
  Listen().Answer<AllianceCeremonyGainRewardParameter>(&Self::Refresh);
  // Members earn points, and any officer may start the ceremony.
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &Self::Refresh);
  // This table holds other players too, as OnRanking shows by looking members up in it, so changes
  // to their rows are passed over.
  Listen().On(DBRefer::UserInfoDatabase().OnModify, [this](const auto& user) {
    if (user->uid == ModuleRefer::PlayerModule().Uid()) Refresh();
  });
  Listen().EveryFrame([this] { _rightComp->Tick(); });
  AskForRanking();
}

// Updates the module itself instead of relying on the module's own listener having run before this
// one. The steps after it read that copy, so the order matters.
void AllianceCeremonyUIMediator::Refresh() {
  Ceremony().RefreshAllianceCeremonyData();
  _rightComp->Show();
  AskForRanking();
}

/// A new ceremony begins with an empty one.
void AllianceCeremonyUIMediator::AskForRanking() {
  const std::optional present(std::pair(Ceremony().StartOfCeremony(), Ceremony().GetAlliancePoint()));
  // Sends only when the start or the alliance's points differ from the last request. _ranked
  // begins empty, so the first call sends; a start of 1000 with 250 points sends once, stays quiet
  // when repeated, and sends again at 300. The pair is stored before the answer comes, so a failed
  // request is not repeated until one of the two changes.
  if (std::exchange(_ranked, present) != present) {
    SendRequest(AllianceCeremonyGetRankParameter());
  }
}

/// Members who have left since take no place.
void AllianceCeremonyUIMediator::OnRanking(const BaseServiceResponse& response) {
  // An answer without a list leaves the ranking on screen as it is, while an empty list clears it
  // and hides the rewards button.
  if (!response.payload.Has("list")) {
    return;
  }
  PlayerPointsRankData ranks;
  for (const Json& member : response.payload["list"].Items()) {
    // The place comes from the rows gathered so far, not from the position in the answer: if the
    // second of three members has no user row, the other two rank 1 and 2. The order of the answer
    // is kept, so it has to arrive sorted.
    if (const auto user = DBRefer::UserInfoDatabase().FindCell(member["uid"].AsLong())) {
      ranks.rankdData.push_back(
          {.rank = static_cast<int32_t>(ranks.rankdData.size()) + 1,
           .name = user->name,
           .score = Utils::I18N("alliance_ceremony_activity", "0", member["score"].AsLong()),
           .portrait = user->portrait,
           .icon = user->icon});
    }
  }
  _leftComp->Show(std::move(ranks));
}
