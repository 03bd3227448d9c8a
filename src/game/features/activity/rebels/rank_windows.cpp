// The rewards of all ranks against the rebels, and the rankings of past invasions.
#include "data/config/fallen_knight.h"
#include "game/features/activity/gold_event/rankings.h"
#include "game/features/activity/gold_event/reward_items.h"
#include "game/features/activity/rebels/parameters.h"

// Fills two popups, one with the rewards for each rank and one with the rankings of past
// invasions. In both, Describe lays out the window, binds its list and supplies sample data, while
// OnOpen turns the given parameter into items and hands them over in one go. Both borrow their
// list parts from the gold event.
class RebelRankRewardUIMediator : public Window<RebelRankRewardParameter> {
 public:
  using Self = RebelRankRewardUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const RebelRankRewardParameter& given) override;

  Ref<PartList> slot_root;
};

class RebelRankUIMediator : public Window<RebelRankParameter> {
 public:
  using Self = RebelRankUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const RebelRankParameter& given) override;

  Ref<engine::Text> ui_title;
  Ref<PartList> slot_root;
};

REGISTER_WINDOW(RebelRankRewardUIMediator);
REGISTER_WINDOW(RebelRankUIMediator);

void RebelRankRewardUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("event_fallen_knight_title").Size(860, 640).Sample([] {
    return RebelRankRewardParameter{ConfigRefer::EventFallenKnightRankRewardConfig().GetAllianceList()};
  });
  window.Heading("event_fallen_knight_rewards_help_title").Name("p_text_reward_title").Centered();
  window.Scroll().Repeat<GoldEventRewardsPanel>(BIND(slot_root, "p_reward_layout")).Empty("id_no_rewards");
}

void RebelRankRewardUIMediator::OnOpen(const RebelRankRewardParameter& given) {
  std::vector<GoldEventRewardsPanelData> panels;
  for (const auto* row : given.dataList) {
    panels.push_back({row->RankMax, row->RankMax, ListPossibleRewards(row->RewardItem, row->RewardResource)});
  }
  // An empty dataList is passed on as an empty list, for which Describe has named the text to
  // show.
  slot_root->SetItems(panels);
}

void RebelRankUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(ui_title, "p_dlg_title_text")).Size(720, 640).Sample([] {
    return RebelRankParameter{
        true, {{.time = 1700000000, .rank = {"Round Table", "Thornwood", "Open Road", "Iron Crown"}}}};
  });
  window.Scroll().Repeat<GoldEventRankingLayout>(BIND(slot_root, "p_content_root")).Empty("id_not_ranked");
}

void RebelRankUIMediator::OnOpen(const RebelRankParameter& given) {
  // One window serves both rankings, so the title is set on opening and not fixed in Describe.
  ui_title->SetText(
      Utils::I18N(given.isAlliance ? "id_uppercase_alliance_ranking" : "id_uppercase_solo_ranking"));
  std::vector<GoldEventRankingLayoutData> layouts;
  for (const RebelHistoryRankSlot& slot : given.history) {
    // The reference stays valid for this round, because nothing more is added to layouts until the
    // next one.
    auto& layout = layouts.emplace_back();
    layout.rankType = given.isAlliance ? GoldEventRankType::RebelAlliance : GoldEventRankType::RebelPlayer;
    layout.timestamp = slot.time;
    for (const std::string& name : slot.rank) {
      // The place is the size before the push plus one: the first name meets an empty list and
      // gets 1, the fourth meets three entries and gets 4. The names must therefore arrive in
      // ranking order.
      layout.rankings.push_back({static_cast<int32_t>(layout.rankings.size()) + 1, name, ""});
    }
  }
  slot_root->SetItems(layouts);
}
