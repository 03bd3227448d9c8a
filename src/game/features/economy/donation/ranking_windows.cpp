// What the ranks of the donations win, and the alliances of the last round.
#include "data/config/alliance_level.h"
#include "framework/ui/kit/late_rows.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/gold_event/rankings.h"
#include "game/features/activity/gold_event/reward_items.h"
#include "game/features/economy/donation/parameters.h"
#include "game/features/economy/donation/resistance_donation_module.h"
#include "net/requests/resistance_donation.h"
#include "util/localization/text_helpers.h"

// Fills two popups: the rewards of every alliance rank, divided by the members' own ranks, and the
// alliances' ranking of the round before. The rewards come from the configuration alone and pass
// from window to group to cell, where each cell looks up the row for its pair of ranks. The
// ranking is drawn from the module's cache if it holds one, and again when the event tells that
// the answer has been stored there.
struct ResistanceDonationAllianceItemCellData {
  int32_t allianceRank = 0;
  int32_t rankInAlliance = 0;  // 4 stands for all from there on
};

class ResistanceDonationAllianceItemCell : public Part<ResistanceDonationAllianceItemCellData> {
 public:
  using Self = ResistanceDonationAllianceItemCell;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    Pane rank = card.Stack().Size(0, 52);
    rank.Image(BIND(_rankImage, "p_icon_rank")).Size(52, 52).At(Edge::Middle);
    rank.Text(BIND(_otherRanks, "p_text_other_ranks"), "event_donations_other_ranks").Centered();
    card.Repeat<GoldEventRankRewardItem>(BIND(_rewards, "p_table_rewards"));
  }

 private:
  void OnFeed(const ResistanceDonationAllianceItemCellData& data) override {
    // The medal's name decides between the two stacked elements: if it is empty, the text for the
    // other ranks is shown.
    const std::string medal = Utils::GetRankImage(data.rankInAlliance);
    ShowOrHideSprite(_rankImage, medal);
    SetVisible(_otherRanks, medal.empty());
    const auto* row =
        ConfigRefer::SubsidizeDefianceRankConfig().GetRankConfigCell(data.allianceRank, data.rankInAlliance);
    // Without a row an empty list is set, so that a cell which is fed again does not keep its
    // former rewards.
    _rewards->SetItems(row ? ListPossibleRewards({}, row->Reward, row->RewardCollect)
                           : std::vector<GoldEventRankRewardItemData>());
  }

  Ref<engine::Image> _rankImage;
  Ref<engine::Text> _otherRanks;
  Ref<PartList> _rewards;
};

/// The rewards of an alliance's rank, by its members' own ranks.
class ResistanceDonationAllianceRewardGroup : public Part<int32_t> {
 public:
  using Self = ResistanceDonationAllianceRewardGroup;
  static void Describe(WindowDescription<Self>& part) {
    part.Heading(BIND(_title, "p_text_title"));
    part.Repeat<ResistanceDonationAllianceItemCell>(BIND(_cells, "p_cells"), 2);
  }

 private:
  void OnFeed(const int32_t& allianceRank) override {
    _title->SetText(Utils::I18N("id_alliance_ranking_num", "0", allianceRank));
    std::vector<ResistanceDonationAllianceItemCellData> cells;
    // Ranks 1, 2 and 3 get a cell each, and the cell of 4 covers everyone below them.
    for (int32_t rank = 1; rank <= 4; ++rank) {
      cells.push_back({allianceRank, rank});
    }
    _cells->SetItems(cells);
  }

  Ref<engine::Text> _title;
  Ref<PartList> _cells;
};

class ResistanceDonationRewardsUIMediator : public Window<> {
 public:
  using Self = ResistanceDonationRewardsUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_all_rewards").Size(1180, 660);
    window.Scroll()
        .Repeat<ResistanceDonationAllianceRewardGroup>(BIND(_groups, "p_groups"))
        .Empty("id_no_rewards");
  }

 private:
  void OnOpen() override {
    std::vector<int32_t> ranks;
    // Ranks start at 1 and include the maximum: a maximum of 3 gives the groups 1, 2 and 3.
    for (int32_t rank = 1; rank <= ConfigRefer::SubsidizeDefianceRankConfig().GetMaxAllianceRankCount();
         ++rank) {
      ranks.push_back(rank);
    }
    // A group is built by the callback from its rank alone, so the list of ranks is all that must
    // be kept for groups still to be added.
    AddAsSeen(_groups, 1, std::move(ranks),
              [this](int32_t rank) { _groups->Add<ResistanceDonationAllianceRewardGroup>().FeedData(rank); });
  }

  Ref<PartList> _groups;
};

class ResistanceDonationAllianceRankUIMediator : public Window<> {
 public:
  using Self = ResistanceDonationAllianceRankUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_alliance_ranking").Size(720, 640);
    window.Scroll()
        .Repeat<GoldEventRankingLayout>(BIND(_ranking, "p_ranking"))
        .Empty("id_no_rankings_yet_tip")
        .Awaited();
  }

 private:
  void OnOpen() override {
    // Registered before the request is sent, so that the event raised by its answer finds the
    // listener.
    Listen().Event(EventConstant::RESISTANCE_DONATION_HISTORY_RANK_UPDATE, &Self::ShowRanking);
    // An empty cache is not drawn, since the window would then say that there are no rankings
    // before the server has answered.
    if (!ModuleRefer::ResistanceDonationModule().HistoryAllianceRanks().empty()) {
      ShowRanking();
    }
    // Also sent when a ranking is cached, because that one may belong to an earlier round.
    SendRequest(ResistanceDonationGetHistoryRankParameter());
  }

  void ShowRanking() {
    const ResistanceDonationModule& donations = ModuleRefer::ResistanceDonationModule();
    GoldEventRankingLayoutData layout{.rankType = GoldEventRankType::ResistanceDonation,
                                      .totalStage = 1,
                                      .timestamp = donations.GetPreRoundStartTime()};
    for (const AllianceBoardData& alliance : donations.HistoryAllianceRanks()) {
      // The rank is the size of the list before the entry is added, plus one: the first alliance
      // finds 0 entries and gets rank 1.
      layout.rankings.push_back(
          {static_cast<int32_t>(layout.rankings.size()) + 1, alliance.name, alliance.acronym});
    }
    // The whole ranking is a single item of the list. Without alliances the vector holds 0 copies
    // of the layout, which leaves the list empty and lets its own text for that case appear.
    _ranking->SetItems(std::vector(layout.rankings.empty() ? 0 : 1, layout));
  }

  Ref<PartList> _ranking;
};

REGISTER_PART(ResistanceDonationAllianceItemCell);
REGISTER_PART(ResistanceDonationAllianceRewardGroup);
REGISTER_WINDOW(ResistanceDonationRewardsUIMediator);
REGISTER_WINDOW(ResistanceDonationAllianceRankUIMediator);
