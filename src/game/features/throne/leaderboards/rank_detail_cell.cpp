// Shows a row of a ranking.
#include "game/features/throne/leaderboards/rank_detail_cell.h"

#include "framework/assets/custom_icon_loader.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/ui/widgets/ranking_component.h"

// Fills one row of a ranking from a RankComponentData, which carries either an alliance or a
// player. Whichever pointer is set decides the picture, the name and where the score comes from. A
// click goes to the handler that came with the row, so the cell itself knows nothing of the
// windows behind it.
REGISTER_PART(RankDetailItemComponent);

void RankDetailItemComponent::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Size(0, 84).CardRow().OnClick(&Self::OnClicked);
  row.Part(BIND(_rank)).Size(90, 60);
  // As wide as the zone heading that the ranking's window puts above the list; change both
  // together. For a kingdom's ranking both are hidden.
  row.Text(BIND(kingdom, "p_text_kingdom")).Size(110, 0).Centered();
  Pane picture = row.Stack().Size(64, 68);
  picture.Part(BIND(allianceBanner, "p_alliance_banner")).Size(50, 66).At(Edge::Middle, {});
  picture.Image(BIND(playerAvatar, "p_player_avatar")).Size(64, 64).At(Edge::Middle, {});
  row.Text(BIND(_name, "p_text_name")).Bold();
  row.Text(BIND(value1, "p_value_1")).Fit();
}

void RankDetailItemComponent::OnFeed(const RankComponentData& row) {
  const AllianceBoardData* alliance = row.alliancData.get();
  // An alliance takes precedence, so at most one of the two pictures becomes visible.
  const UserBoardData* player = alliance ? nullptr : row.userData.get();
  SetVisible(allianceBanner, alliance != nullptr);
  SetVisible(playerAvatar, player != nullptr);
  SetVisible(kingdom, row.type == LeaderBoardType::World);
  if (alliance) {
    // The order counts from 0, so the first row passes 1. The rank in the data goes along
    // separately.
    _rank->SetRank(row.order + 1, alliance->rank);
    kingdom->SetText(std::to_string(alliance->kid));
    allianceBanner->SetSymbol(alliance->symbol_code);
    _name->SetText("[" + alliance->tag + "]" + alliance->name);
    value1->SetText(AmountFormat::Whole(alliance->score));
  } else if (player) {
    // Lord levels stand in lord_level, every other player category in score.
    const bool ranksLords = row.category == LeaderBoardModule::USER_LORD_LEVEL;
    _rank->SetRank(row.order + 1, player->rank);
    kingdom->SetText(std::to_string(player->kid));
    CustomIconLoader::Instance().RequestCustomIcon(playerAvatar.Get(), player->ImagePath(), player->icon);
    _name->SetText(player->DisplayName());
    value1->SetText(AmountFormat::Whole(ranksLords ? player->lord_level : player->score));
  }
}

void RankDetailItemComponent::OnClicked() {
  // The handler may be unset, in which case a click does nothing.
  if (HasItem() && Item().OnItemClickedHandler) {
    Item().OnItemClickedHandler(Item());
  }
}
