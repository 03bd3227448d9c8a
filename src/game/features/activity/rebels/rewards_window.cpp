// RebelRewardsUIMediator: the player's and the alliance's points against the rebels, and what they bring.
#include "data/config/fallen_knight.h"
#include "game/base/module_refer.h"
#include "game/features/activity/gold_event/reward_items.h"
#include "game/features/activity/rebels/parameters.h"
#include "game/features/activity/rebels/rebel_module.h"

// Carries the scores along with the row, because an item sees nothing but what it is fed. The row
// belongs to the config and must not be null, since OnFeed dereferences it unchecked.
struct AllianceRewardSlotItemData {
  int64_t self = 0;
  int64_t alliance = 0;
  const EventFallenKnightScoreReqConfigCell* scoreConfigCell = nullptr;
};

/// A level of rewards and what the player and the alliance need for it.
class AllianceRewardSlotItem : public Part<AllianceRewardSlotItemData> {
 public:
  using Self = AllianceRewardSlotItem;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const AllianceRewardSlotItemData& data) override;
  static void ShowNeed(const Ref<engine::Text>& text, const char* key, int64_t score, int64_t need);

  Ref<engine::Text> title_text;
  Ref<engine::Text> result_text;
  Ref<engine::Text> score_individual_text;
  Ref<engine::Text> score_alliance_text;
  Ref<PartList> _rewards;
};

/// A score, a rank, and what the first place wins: of the alliance or of the player.
class RebelRankPage : public Part<RebelRewardsParameter> {
 public:
  using Self = RebelRankPage;

 protected:
  // A template because the description belongs to the derived page, while the bound fields lie in
  // this base. The two pages thus share one layout and pass in their own captions.
  template <class Page>
  static void DescribeWith(WindowDescription<Page>& part, const char* points, const char* ranking,
                           const char* rewards);
  void Show(int64_t score, int32_t rank, const EventFallenKnightRankRewardConfigCell* first);

 private:
  // The derived pages decide whose ranking is asked for and whose table of rewards is opened; the
  // buttons themselves are laid out once, in DescribeWith.
  virtual void OnViewRankCallBack() = 0;
  virtual void OnViewAllRewardCallBack() = 0;

  Ref<engine::Text> _score;
  Ref<engine::Text> _rank;
  Ref<engine::Text> rank_title_text;
  Ref<PartList> _rewards;
};

class RebelAllianceRank : public RebelRankPage {
 public:
  using Self = RebelAllianceRank;
  static void Describe(WindowDescription<Self>& part) {
    DescribeWith(part, "id_alliance_points", "id_my_alliance_ranking", "id_alliance_ranking_rewards");
  }

 private:
  // Both rank pages are fed the whole parameter, and each takes its own half: here the alliance's
  // score and rank, in the other the player's.
  void OnFeed(const RebelRewardsParameter& data) override {
    Show(data.alliance_score, data.alliance_rank,
         ConfigRefer::EventFallenKnightRankRewardConfig().GetAllianceRankFirst());
  }
  void OnViewRankCallBack() override { ModuleRefer::RebelModule().LoadAllRank(true); }
  // Opens its window directly, since the list of rewards is in the config. The ranking above has
  // to be fetched through the module first.
  void OnViewAllRewardCallBack() override {
    Open<RebelRankRewardUIMediator>({ConfigRefer::EventFallenKnightRankRewardConfig().GetAllianceList()});
  }
};

class RebelIndividualRank : public RebelRankPage {
 public:
  using Self = RebelIndividualRank;
  static void Describe(WindowDescription<Self>& part) {
    DescribeWith(part, "id_my_points", "id_my_ranking", "id_solo_ranking_rewards");
  }

 private:
  void OnFeed(const RebelRewardsParameter& data) override {
    Show(data.user_score, data.user_rank,
         ConfigRefer::EventFallenKnightRankRewardConfig().GetPresonRankFirst());
  }
  void OnViewRankCallBack() override { ModuleRefer::RebelModule().LoadAllRank(false); }
  void OnViewAllRewardCallBack() override {
    Open<RebelRankRewardUIMediator>({ConfigRefer::EventFallenKnightRankRewardConfig().GetPersonList()});
  }
};

// Shows the scores and ranks as they were when the window was opened: OnOpen spreads its parameter
// over the three tabs, and nothing renews them afterwards. The time line alone is kept current,
// from the module.
class RebelRewardsUIMediator : public Window<RebelRewardsParameter> {
 public:
  using Self = RebelRewardsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // In the order in which Describe adds the tabs. Keep the two in step, because OnOpen selects a
  // tab by these values.
  enum class Page { AllianceScore, AllianceRank, IndividualRan };

  void OnOpen(const RebelRewardsParameter& given) override;
  void ShowTime();

  Ref<engine::Text> time_tiext;
  Ref<TabPages> _buttonList;
  Ref<engine::Text> score_person_value;
  Ref<engine::Text> score_alliance_value;
  Ref<PartList> table_root;
  Ref<RebelAllianceRank> _allianceRank;
  Ref<RebelIndividualRank> _individualRank;
};

REGISTER_PART(AllianceRewardSlotItem);
REGISTER_PART(RebelAllianceRank);
REGISTER_PART(RebelIndividualRank);
REGISTER_WINDOW(RebelRewardsUIMediator);

void AllianceRewardSlotItem::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane head = card.Row();
  head.Heading(BIND(title_text, "p_text_points_rewards"));
  head.Text(BIND(result_text, "p_text_total_result")).Bold().AlignRight();
  Pane needs = card.Row();
  needs.Text(BIND(score_individual_text, "p_text_required_individual_points"));
  needs.Text(BIND(score_alliance_text, "p_text_required_alliance_points"));
  card.Repeat<GoldEventRankRewardItem>(BIND(_rewards, "p_reward_item_grid"), 2);
}

// A score equal to the need is enough. With a need of 500, a score of 500 gives the bare caption
// in green, while 499 gives the caption in red with the needed amount behind it. The amount shown
// is the whole need, not what is still lacking.
void AllianceRewardSlotItem::ShowNeed(const Ref<engine::Text>& text, const char* key, int64_t score,
                                      int64_t need) {
  const bool isReached = score >= need;
  const std::string line = isReached ? Utils::I18N(key) : Utils::I18N(key) + ": " + AmountFormat::Whole(need);
  text->SetText(BrimGUIUtils::GetColoredText(isReached ? "#1F7A1FFF" : "#C02020FF", line));
}

void AllianceRewardSlotItem::OnFeed(const AllianceRewardSlotItemData& data) {
  const EventFallenKnightScoreReqConfigCell& row = *data.scoreConfigCell;
  title_text->SetText(Utils::I18N("id_reward_level_num", "0", row.RewardLevel));
  ShowNeed(score_individual_text, "id_solo_points_required", data.self, row.NeedSelfScore);
  ShowNeed(score_alliance_text, "id_alliance_points_required", data.alliance, row.NeedAllianceScore);
  // A level takes both scores. With needs of 200 and 1000, a player with 300 in an alliance with
  // 900 sees his own line green, the alliance's red, and the level as not yet achieved.
  const bool isReached = data.self >= row.NeedSelfScore && data.alliance >= row.NeedAllianceScore;
  result_text->SetText(BrimGUIUtils::GetColoredText(
      isReached ? "#1F7A1FFF" : "#C02020FF", Utils::I18N(isReached ? "id_achieved" : "id_not_yet_achieved")));
  _rewards->SetItems(ListPossibleRewards(row.RewardItem, row.RewardResource, row.RewardCollect));
}

template <class Page>
void RebelRankPage::DescribeWith(WindowDescription<Page>& part, const char* points, const char* ranking,
                                 const char* rewards) {
  Pane own = part.Card();
  own.Figure(points, BIND(_score, "p_value_points"));
  own.Figure(ranking, BIND(_rank, "p_value_points_ranking"));
  Pane card = part.Card().Grow();
  Pane head = card.Row();
  head.Heading(rewards);
  head.Text(BIND(rank_title_text, "p_text_rank_1")).Bold().AlignRight();
  card.Repeat<GoldEventRankRewardItem>(BIND(_rewards, "layout_group"), 2);
  Pane foot = part.Foot();
  // Self is the base here, whichever page is being described. The callbacks are virtual, so a
  // click still reaches the derived page's own version.
  foot.Button("id_uppercase_ranking_history", &Self::OnViewRankCallBack).Name("p_btn_ranking");
  foot.Button("id_uppercase_view_rewards", &Self::OnViewAllRewardCallBack).Name("p_btn_view_all_rewards");
}

// Called by the derived pages from OnFeed with their own numbers. The rank is the player's or the
// alliance's, but the rewards are those of the first place, whatever that rank is.
void RebelRankPage::Show(int64_t score, int32_t rank, const EventFallenKnightRankRewardConfigCell* first) {
  _score->SetText(AmountFormat::Whole(score));
  // 0 means no rank, so it appears as a word and not as a place.
  _rank->SetText(rank == 0 ? Utils::I18N("id_none") : std::to_string(rank));
  // Fixed at 1 to match the rewards listed beneath it.
  rank_title_text->SetText(Utils::I18N("id_rank_num", "0", 1));
  // Without a row for the first place the list is left untouched.
  if (first) {
    _rewards->SetItems(ListPossibleRewards(first->RewardItem, first->RewardResource));
  }
}

void RebelRewardsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("event_fallen_knight_title").Sample([] {
    return RebelRewardsParameter{
        .user_score = 1200, .user_rank = 2, .alliance_score = 9000, .alliance_rank = 1};
  });
  window.Amount("sp_icon_time", BIND(time_tiext, "p_text_time")).Bold();
  Pane tabs = window.Tabs(BIND(_buttonList));
  // The first tab compares the scores with the levels of rewards. The other two are whole parts
  // that get their contents through Feed.
  Pane levels = tabs.Page("id_uppercase_alliance_rewards", "p_tab_1_nml");
  auto [own, alliance] = levels.Columns(1, 1);
  own.Card().Figure("id_my_points", BIND(score_person_value, "p_value_my_points"));
  alliance.Card().Figure("id_alliance_points", BIND(score_alliance_value, "p_value_alliance_points"));
  levels.Heading("id_alliance_rewards");
  levels.Scroll().Repeat<AllianceRewardSlotItem>(BIND(table_root, "p_table_root"));
  tabs.Page("id_uppercase_alliance_ranking", "p_tab_2_nml")
      .Part(BIND(_allianceRank, "p_content_alliance_ranking"))
      .Grow();
  tabs.Page("id_uppercase_solo_ranking", "p_tab_3_nml")
      .Part(BIND(_individualRank, "p_content_individual_ranking"))
      .Grow();
  window.Text("event_fallen_knight_rewards_tip").Name("p_text_rewards_hint").Centered().Small();
}

// Fills the three tabs before one is selected, so switching between them later needs no further
// loading.
void RebelRewardsUIMediator::OnOpen(const RebelRewardsParameter& given) {
  score_person_value->SetText(AmountFormat::Whole(given.user_score));
  score_alliance_value->SetText(AmountFormat::Whole(given.alliance_score));
  const auto& levels = ConfigRefer::EventFallenKnightScoreReqConfig();
  std::vector<AllianceRewardSlotItemData> slots;
  // GetCurrentScore takes both scores, since a level depends on both, and its result determines
  // which rows are listed. The slots point to the config's rows and copy only the scores.
  for (const auto* row :
       levels.GetNextScoreList(levels.GetCurrentScore(given.user_score, given.alliance_score), true)) {
    slots.push_back({given.user_score, given.alliance_score, row});
  }
  table_root->SetItems(slots);
  _allianceRank->Feed(given);
  _individualRank->Feed(given);
  // The window starts on the alliance's ranking, the second tab, not on the first.
  _buttonList->Select(Page::AllianceRank);
  Listen().EverySecond(&Self::ShowTime);
  // Writes the line at once; the listener alone would leave it blank for up to a second.
  ShowTime();
}

// Asks the module anew each time, so if the event passes into another state while the window is
// open, the line follows.
void RebelRewardsUIMediator::ShowTime() {
  time_tiext->SetText(ModuleRefer::RebelModule().GetActivityStateTimeString());
}
