// Rankings of the gold event, and the window of its history.
#include "game/features/activity/gold_event/rankings.h"

#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/ui/widgets/ranking_component.h"

// Builds rankings in three layers: a row for one rank, a layout that puts rows under a title and a
// date, and a window that stacks layouts. The window asks the module for its data when it opens
// and fills itself once the module's update event arrives. Each handler then reads the module's
// stored rankings anew and turns them into layout data, one entry for a stage or a past event. The
// layout picks title and date by the rank type, so it needs to know nothing of the window.
class GoldEventRankingItem : public Part<GoldEventRankData> {
 public:
  using Self = GoldEventRankingItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Size(0, 56).Row();
    row.Cover(BIND(_zebarBg, "p_zebra_stripe_1"), "sp_rounded").Tinted({0.45f, 0.3f, 0.1f, 0.12f});
    row.Part(BIND(_rank)).Size(80, 52);
    row.Text(BIND(_rankName, "p_text_rank_name"));
  }

 private:
  void OnFeed(const GoldEventRankData& row) override {
    // Goes by the rank and not by the place in the list: 1, 3 and 5 are striped, and two rows that
    // share a rank look the same.
    SetVisible(_zebarBg, row.rank % 2 == 1);
    _rank->SetRank(row.rank);
    _rankName->SetText(row.Fullname());
  }

  Ref<engine::Image> _zebarBg;
  Ref<RankingComponent> _rank;
  Ref<engine::Text> _rankName;
};

REGISTER_PART(GoldEventRankingItem);
REGISTER_PART(GoldEventRankingLayout);

namespace {

// The stage numbers count for the history alone; the other titles are fixed texts. None falls
// through to an empty title.
std::string TitleOf(const GoldEventRankingLayoutData& data) {
  switch (data.rankType) {
    case GoldEventRankType::History:
      return Utils::I18N("id_stage_num_ranking", "0", data.stage, "1", data.totalStage);
    case GoldEventRankType::Champion:
      return Utils::I18N("id_strongest_commanders");
    case GoldEventRankType::ResistanceDonation:
      return Utils::I18N("event_donations_strongest_alliance");
    case GoldEventRankType::RebelAlliance:
      return Utils::I18N("id_alliance_points_ranking");
    case GoldEventRankType::RebelPlayer:
      return Utils::I18N("id_solo_points_ranking");
    case GoldEventRankType::None:
      break;
  }
  return "";
}

}  // namespace

void GoldEventRankingLayout::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane head = card.Row();
  head.Heading(BIND(_rankTitle, "p_text_rank_title"));
  head.Text(BIND(_rankTime, "p_value_rank_time")).Fit();
  card.Repeat<GoldEventRankingItem>(BIND(_ranks, "p_rank_item_grid"));
}

void GoldEventRankingLayout::OnFeed(const GoldEventRankingLayoutData& data) {
  _rankTitle->SetText(TitleOf(data));
  // A stage is told apart by the number in its title and carries no timestamp, so its date is left
  // blank.
  _rankTime->SetText(data.rankType == GoldEventRankType::History
                         ? ""
                         : Utils::UnixTimeStmapToFormattedTime(data.timestamp, Utils::FORMAT_YYYYMMDD));
  _ranks->SetItems(data.rankings);
}

/// The rankings of all stages so far, or the winners of past events.
class GoldEventRankingsUIMediator : public Window<GoldEventRankingsParameter> {
 public:
  using Self = GoldEventRankingsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const GoldEventRankingsParameter& given) override;
  void OnHistoryRankUpdate();
  void OnChampionRankUpdate();

  Ref<engine::Text> _title;
  Ref<PartList> _rankings;
};

REGISTER_WINDOW(GoldEventRankingsUIMediator);

void GoldEventRankingsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_dlg_title_text")).Size(720, 640).Sample([] {
    return GoldEventRankingsParameter{.rankType = GoldEventRankType::Champion};
  });
  window.Scroll()
      .Repeat<GoldEventRankingLayout>(BIND(_rankings, "p_rankings"))
      .Empty("id_no_history_yet")
      .Awaited();
}

void GoldEventRankingsUIMediator::OnOpen(const GoldEventRankingsParameter& given) {
  // Both listeners stand before the requests, so that no answer can come before someone hears it.
  Listen().Event(EventConstant::GOLD_EVENT_HISTORY_RANK_UPDATE, &Self::OnHistoryRankUpdate);
  Listen().Event(EventConstant::GOLD_EVENT_CHAMPION_RANK_UPDATE, &Self::OnChampionRankUpdate);
  if (given.rankType == GoldEventRankType::Champion) {
    _title->SetText(Utils::I18N("id_uppercase_champion_history"));
    ModuleRefer::GoldEventModule().RequestGoldEventChampionRank();
  } else if (given.rankType == GoldEventRankType::History) {
    _title->SetText(Utils::I18N("id_uppercase_ranking_history"));
    ModuleRefer::GoldEventModule().RequestGoldEventHistoryRank();
  }
}

/// The latest stage comes first.
void GoldEventRankingsUIMediator::OnHistoryRankUpdate() {
  const auto& rankings = ModuleRefer::GoldEventModule().HistoryRankings();
  std::vector<GoldEventRankingLayoutData> layouts;
  // Stages count from 1, so the size is the number of the latest one. With three rankings the loop
  // looks up 3, 2 and 1, and a stage without a ranking is left out.
  for (auto stage = static_cast<int32_t>(rankings.size()); stage > 0; --stage) {
    if (const auto* ranking = rankings.Find(stage)) {
      layouts.push_back({.rankType = GoldEventRankType::History,
                         .stage = stage,
                         .totalStage = Given().totalStage,
                         .rankings = *ranking});
    }
  }
  _rankings->SetItems(layouts);
}

void GoldEventRankingsUIMediator::OnChampionRankUpdate() {
  std::vector<GoldEventRankingLayoutData> layouts;
  for (const auto& [time, ranking] : ModuleRefer::GoldEventModule().ChampionRankings()) {
    layouts.push_back({.rankType = GoldEventRankType::Champion, .timestamp = time, .rankings = ranking});
  }
  // The newest event comes first, whatever order the module's container has. The key of each entry
  // serves as its timestamp, which the layout prints as the date.
  std::ranges::stable_sort(layouts, std::greater(), &GoldEventRankingLayoutData::timestamp);
  _rankings->SetItems(layouts);
}
