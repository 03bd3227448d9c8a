// GoldEventRewardsUIMediator: what the ranks of a stage, or of the whole event, win.
#include "data/config/scored_event.h"
#include "game/features/activity/gold_event/parameters.h"
#include "game/features/activity/gold_event/reward_items.h"

// Lists the rewards of a ranking, one panel for each range of ranks. The opening parameter decides
// whether the rows of a stage or those of a whole event are read. Everything is built once in
// OnOpen from the configuration, without a request or a listener.
class GoldEventRewardsUIMediator : public Window<GoldEventRewardsParameter> {
 public:
  using Self = GoldEventRewardsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const GoldEventRewardsParameter& given) override;

  Ref<engine::Text> _rewardTitle;
  Ref<PartList> _panels;
};

REGISTER_WINDOW(GoldEventRewardsUIMediator);

void GoldEventRewardsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_all_rewards").Size(860, 640).Sample([] {
    return GoldEventRewardsParameter{.i_activity_group =
                                         ConfigRefer::ActivityScoreGroupConfig().Rows()[0]->InternalId};
  });
  window.Heading(BIND(_rewardTitle, "p_text_reward_title")).Centered();
  window.Scroll().Repeat<GoldEventRewardsPanel>(BIND(_panels, "p_reward_layout")).Empty("id_no_rewards");
}

/// A row names the last rank that it is for; the first one is that after the row before.
void GoldEventRewardsUIMediator::OnOpen(const GoldEventRewardsParameter& given) {
  // A stage wins over the group when both are given; the title and the rows follow the same
  // choice.
  const bool isStage = given.i_activity > 0;
  _rewardTitle->SetText(Utils::I18N(isStage ? "id_stage_ranking_rewards" : "id_uppercase_overall_rewards"));
  const auto& table = ConfigRefer::ActivityScoreRankRewardConfig();
  std::vector<GoldEventRewardsPanelData> panels;
  // Rows with RankMin 1, 3 and 10 become the ranges 1 to 1, 2 to 3 and 4 to 10. This works only
  // while the rows come in rising order, since each start is taken from the row before.
  int32_t next = 1;
  for (const auto* row : isStage ? table.GetStageRankRewardConfigs(given.i_activity)
                                 : table.GetOverallRankRewardConfigs(given.i_activity_group)) {
    panels.push_back({.minRank = next, .maxRank = row->RankMin, .rewards = ListRewards(row->RankReward)});
    next = row->RankMin + 1;
  }
  _panels->SetItems(panels);
}
