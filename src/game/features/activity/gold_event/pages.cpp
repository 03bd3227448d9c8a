// What the gold event's window shows behind its tabs.
#include "game/features/activity/gold_event/pages.h"

#include "data/config/scored_event.h"
#include "game/features/activity/gold_event/parameters.h"
#include "game/ui/icons/icon_of.h"

// Turns one GoldEventData into three tab pages: the point targets with the ways to earn, the first
// prize of the stage and the first prize overall. The window feeds a page, which finds the running
// stage or the group in the data, looks up the config rows and passes the results on to its parts.
// Where a row or a stage is missing, the parts that depend on it keep what they showed before.
// Between feeds the window calls UpdateStageTime each second. The buttons open further windows
// with ids taken from the last feed.
struct GoldEventReqDescComponentData {
  int32_t index = 0;
  std::string desc;
};

/// A way to earn points.
class GoldEventReqDescComponent : public Part<GoldEventReqDescComponentData> {
 public:
  using Self = GoldEventReqDescComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Size(0, 46).Row();
    row.Cover(BIND(_zebraBg, "p_zebra_stripe_1"), "sp_rounded").Tinted({0.45f, 0.3f, 0.1f, 0.12f});
    row.Stack().Size(2, 0);  // keeps the text off the stripe's end
    row.Text(BIND(_desc, "p_text_get_points_discription"));
  }

 private:
  void OnFeed(const GoldEventReqDescComponentData& data) override {
    // Counting from 0, the second, fourth and sixth rows get the stripe.
    SetVisible(_zebraBg, data.index % 2 == 1);
    _desc->SetText(data.desc);
  }

  Ref<engine::Image> _zebraBg;
  Ref<engine::Text> _desc;
};

REGISTER_PART(GoldEventReqDescComponent);
REGISTER_PART(GoldEventStepRewardComponent);
REGISTER_PART(GoldEventMyPointsPage);
REGISTER_PART(GoldEventStageRankPage);
REGISTER_PART(GoldEventOverallRankPage);

void GoldEventStepRewardComponent::Describe(WindowDescription<Self>& part) {
  Pane column = part.Column().AlignRight();
  Pane prize = column.Stack().Size(128, 140);  // a name may take two lines
  prize.Part(BIND(_baseIcon, "p_item_avatar")).Size(96, 96).At(Edge::Top, {0, 0});
  prize.Image(BIND(_tick, "p_icon_tick"), "sp_sign_check").Size(40, 40).At(Edge::TopRight, {4, 0}).Hidden();
  column.Text(BIND(_stepPoints, "p_value_taget_points")).Bold().Centered().Size(128, 0);
}

void GoldEventStepRewardComponent::OnFeed(const GoldEventStepRewardComponentData& step) {
  SetVisible(_tick, step.isReached);
  // A step shows the first entry of its rewards and no others. The test guards begin(), which must
  // not be dereferenced on an empty map; the icon and the points then stay as they were.
  if (!step.rewards.empty()) {
    const auto& [item, count] = *step.rewards.begin();
    _baseIcon->FeedData(IconOf::Named(IconOf::Item(item, count)));
    _stepPoints->SetText(AmountFormat::Whole(step.score));
  }
}

void GoldEventMyPointsPage::Describe(WindowDescription<Self>& part) {
  Pane targets = part.Card();
  Pane head = targets.Row();
  head.Heading("id_uppercase_point_targets").Name("p_text_target_points_reward");
  head.Amount("sp_icon_time", BIND(_stageTime, "p_text_time"));
  auto [step1, step2, step3] = targets.Columns(1, 1, 1);
  step1.Part(BIND(_step1, "p_reward_1"));
  step2.Part(BIND(_step2, "p_reward_2"));
  step3.Part(BIND(_step3, "p_reward_3"));
  targets.Bar(BIND(_progress, "p_progress_bar_points_fill")).Size(0, 28);
  targets.Paragraph(BIND(_prizeTip, "p_text_prize_tip"), "event_gold_prize_tip").Small().Hidden();
  part.Heading("id_earn_points").Name("p_text_get_points");
  part.Card().Repeat<GoldEventReqDescComponent>(BIND(_requirements, "p_requirements"));
}

// Gives each of the three steps a third of the bar, however far apart the targets lie. With
// targets 100, 300 and 1000, a score of 200 makes 1 + 0.5 + 0, so the bar stands at 0.5.
float GoldEventMyPointsPage::GetProgress(int64_t score, int64_t step1, int64_t step2, int64_t step3) {
  const auto share = [score](int64_t from, int64_t to) {
    // The order of the tests prevents a division by zero: the last branch is reached when from <
    // score < to, so the two can't be equal.
    return score >= to     ? 1
           : score <= from ? 0
                           : static_cast<float>(score - from) / static_cast<float>(to - from);
  };
  // A score at the third target fills the bar without looking at the first two.
  return score >= step3 ? 1 : (share(0, step1) + share(step1, step2) + share(step2, step3)) / 3;
}

void GoldEventMyPointsPage::OnFeed(const GoldEventData& state) {
  const auto* stage = state.GetStageData(state.CurStageIndex());
  // Between stages the whole page stays as it was.
  if (stage == nullptr) {
    return;
  }
  // The targets depend on the stronghold level sent with the run, not on one asked from the
  // player's module.
  if (const auto* row = ConfigRefer::ActivityScoreStepConfig().GetBySrongholdLevel(stage->i_activity,
                                                                                   state.stronghold_level)) {
    _progress->SetValue(
        GetProgress(state.score, row->StepReqValue_1, row->StepReqValue_2, row->StepReqValue_3));
    const auto step = [&state](int64_t score, const OrderedMap<int32_t, int32_t>& rewards) {
      // A score equal to the target counts as reached.
      return GoldEventStepRewardComponentData{score, rewards, state.score >= score};
    };
    _step1->Feed(step(row->StepReqValue_1, row->StepReward_1));
    _step2->Feed(step(row->StepReqValue_2, row->StepReward_2));
    _step3->Feed(step(row->StepReqValue_3, row->StepReward_3));
    // Appears with the first target reached, and goes again when a new stage starts the score from
    // below it.
    SetVisible(_prizeTip, state.score >= row->StepReqValue_1);
  }
  std::vector<GoldEventReqDescComponentData> ways;
  for (const auto* row : ConfigRefer::ActivityScoreReqConfig().GetSortedReqConfigs(stage->i_activity)) {
    // The size is read before the row is added, so the indexes run 0, 1, 2 and drive the stripes.
    ways.push_back({static_cast<int32_t>(ways.size()), row->LocDescription()});
  }
  _requirements->SetItems(ways);
  // Sets the time at once, without waiting for the window's next tick.
  UpdateStageTime();
}

void GoldEventMyPointsPage::UpdateStageTime() {
  // The window's Tick may call this before the first feed, when there is no item to read.
  const auto* stage = HasItem() ? Item().GetStageData(Item().CurStageIndex()) : nullptr;
  if (stage) {
    _stageTime->SetText(Utils::FormatSimpleTime(stage->LeftTime()));
  }
}

void GoldEventStageRankPage::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card().Grow();
  card.Heading("id_stage_ranking").Name("p_text_stage_rank_rewards");
  card.Text(BIND(_rank1Text, "p_text_stage_rank_1")).Bold();
  card.Repeat<GoldEventRankRewardItem>(BIND(_rewards, "p_item"), 2);
  part.Foot()
      .Button("id_uppercase_view_rewards", &Self::OnViewRewardsClick)
      .Name("p_btn_stage_rank_view_rewards");
}

void GoldEventStageRankPage::OnFeed(const GoldEventData& state) {
  const auto* stage = state.GetStageData(state.CurStageIndex());
  // Keeps the last stage's id between stages, so the rewards button still has one to pass on.
  i_activity = stage ? stage->i_activity : i_activity;
  const auto* row = ConfigRefer::ActivityScoreRankRewardConfig().GetStageRankNo1RewardConfig(i_activity);
  if (stage && row) {
    _rank1Text->SetText(Utils::I18N("id_rank_num", "0", 1));
    _rewards->SetItems(ListRewards(row->RankReward));
  }
}

void GoldEventStageRankPage::OnViewRewardsClick() {
  // Passes the stage's activity, while the overall page opens the same window with the group
  // instead.
  Open<GoldEventRewardsUIMediator>({.i_activity = i_activity});
}

void GoldEventOverallRankPage::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card().Grow();
  card.Heading("id_uppercase_overall_rewards").Name("p_text_overall_rank_rewards");
  card.Text(BIND(_rank1Text, "p_text_overall_rank_1")).Bold();
  card.Repeat<GoldEventRankRewardItem>(BIND(_rewards, "p_item"), 2);
  Pane foot = part.Foot();
  foot.Button("id_uppercase_ranking_history", &Self::OnRankingsClick)
      .Name("p_btn_overall_rank_rankings_history");
  foot.Button("id_uppercase_champion_history", &Self::OnChampionsClick)
      .Name("p_btn_overall_rank_champion_history");
  foot.Button("id_uppercase_view_rewards", &Self::OnViewRewardsClick).Name("p_btn_overall_rank_view_rewards");
}

void GoldEventOverallRankPage::OnFeed(const GoldEventData& state) {
  // Looked up by the group, so this prize shows between stages as well.
  if (const auto* row = ConfigRefer::ActivityScoreRankRewardConfig().GetOverallRankNo1RewardConfig(
          state.i_activity_group)) {
    _rank1Text->SetText(Utils::I18N("id_rank_num", "0", 1));
    _rewards->SetItems(ListRewards(row->RankReward));
  }
}

void GoldEventOverallRankPage::OnRankingsClick() {
  // The history needs the number of stages, which comes from the run; before the first feed the
  // button does nothing.
  if (HasItem()) {
    Open<GoldEventRankingsUIMediator>(
        {.rankType = GoldEventRankType::History, .totalStage = Item().TotalStage()});
  }
}

void GoldEventOverallRankPage::OnChampionsClick() {
  // Needs nothing from the run and so works before a feed too.
  Open<GoldEventRankingsUIMediator>({.rankType = GoldEventRankType::Champion});
}

void GoldEventOverallRankPage::OnViewRewardsClick() {
  if (HasItem()) {
    Open<GoldEventRewardsUIMediator>({.i_activity_group = Item().i_activity_group});
  }
}
