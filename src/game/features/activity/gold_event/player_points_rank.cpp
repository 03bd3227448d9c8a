// The rows of a ranking by points.
#include "game/features/activity/gold_event/player_points_rank.h"

#include "data/config/lord.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/ui/widgets/ranking_component.h"

// Draws a ranking as a row of column titles above a table. The component hands its whole list to
// the table view, and each entry is drawn by one cell with medal, portrait, name and points. Name
// and score come as finished text, so the cell formats nothing; the portrait's image is the one
// thing it looks up itself.
class PlayerPointsRankCell : public ListCell<PlayerPointsRankCellData> {
 public:
  using Self = PlayerPointsRankCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const PlayerPointsRankCellData& row) override;

  Ref<RankingComponent> _rankingComponent;
  Ref<engine::Image> _iconAvater;
  Ref<engine::Text> _textPlayerName;
  Ref<engine::Text> _textPlayerPoints;
};

REGISTER_PART(PlayerPointsRankCell);
REGISTER_PART(PlayerPointsRankComponent);

namespace {

// Shared by the titles and the cells, so that both keep the same columns.
constexpr float RankWidth = 90;
constexpr float PointsWidth = 140;

}  // namespace

void PlayerPointsRankCell::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Size(0, 84).CardRow();
  row.Part(BIND(_rankingComponent)).Size(RankWidth, 60);
  row.Image(BIND(_iconAvater, "p_icon_avater")).Size(60, 60);
  row.Text(BIND(_textPlayerName, "p_text_player_name")).Bold();
  row.Text(BIND(_textPlayerPoints, "p_text_player_points")).Size(PointsWidth, 0).AlignRight();
}

void PlayerPointsRankCell::OnFeed(const PlayerPointsRankCellData& row) {
  _rankingComponent->SetRank(row.rank);
  _textPlayerName->SetText(row.name);
  _textPlayerPoints->SetText(row.score);
  // A portrait that the table doesn't know gives null. The image name is then empty, and the
  // player's own picture is still passed on.
  const auto* profile = ConfigRefer::LordProfileConfig().Find(row.portrait);
  CustomIconLoader::Instance().RequestCustomIcon(_iconAvater.Get(), profile ? profile->Image : "", row.icon);
}

void PlayerPointsRankComponent::Describe(WindowDescription<Self>& part) {
  Pane titles = part.Row();
  titles.Text("id_rank").Name("p_text_rank").Size(RankWidth, 0).Centered();
  titles.Text("id_commander").Name("p_text_rank_name");
  titles.Text("id_score").Name("p_text_rank_points").Size(PointsWidth, 0).AlignRight();
  part.List<PlayerPointsRankCell>(BIND(_tableView, "p_rewards_rank"))
      .Empty("id_no_rankings_yet_tip")
      .Awaited();
}

void PlayerPointsRankComponent::OnFeed(const PlayerPointsRankData& data) {
  _tableView->SetItems(data.rankdData);
  // New data starts at its first place, even if the reader had scrolled down in the old list.
  _tableView->MoveToTop();
}
