// A row with its medal.
#include "game/features/dungeon_run/ranks/leaderboard_row.h"

#include "framework/assets/custom_icon_loader.h"

// Shows one ranked player from plain values. Describe lays out the parts and ties them to the
// fields, and SetData then writes the player's values into them. The rank passes through two
// static functions, one for the stripe's tint and one for the medal's sprite.
REGISTER_PART(BeastDungeonLeaderboardItemRenderer);

void BeastDungeonLeaderboardItemRenderer::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow();
  row.Cover(BIND(_zebraStripe, "p_zebra_stripe"), "sp_rounded");
  row.Image(BIND(_valuePlayerRank, "p_value_player_rank")).Size(56, 56);
  row.Image(BIND(_iconPlayerAvater, "p_icon_player_avater")).Size(72, 72);
  row.Heading(BIND(_textPlayerName, "p_text_player_name"));
  row.Text(BIND(_textPlayerPoints, "p_text_player_points")).AlignRight();
}

void BeastDungeonLeaderboardItemRenderer::SetData(const std::string& userName, const std::string& portrait,
                                                  const std::string& customPortrait, int32_t rank,
                                                  int64_t points) {
  // Stands first because the lines below use the bound fields.
  Bind();
  CustomIconLoader::Instance().RequestCustomIcon(_iconPlayerAvater.Get(), portrait, customPortrait);
  _textPlayerName->SetText(userName);
  _textPlayerPoints->SetText(AmountFormat::Whole(points));
  _zebraStripe->SetColor(GetRankColor(rank));
  ShowSprite(_valuePlayerRank, GetRankSprite(rank));
}

engine::Color BeastDungeonLeaderboardItemRenderer::GetRankColor(int32_t rank) {
  constexpr float strength = 0.31f;
  // The last number is the opacity, so each medal tint is faint. Another rank, 0 included, gives a
  // fully clear stripe, which also wipes an earlier tint.
  return rank == 1   ? engine::Color(0.8f, 0.61f, 0.22f, strength)
         : rank == 2 ? engine::Color(1, 1, 1, strength)
         : rank == 3 ? engine::Color(0.71f, 0.37f, 0.29f, strength)
                     : engine::Color(0, 0, 0, 0);
}

std::string BeastDungeonLeaderboardItemRenderer::GetRankSprite(int32_t rank) {
  // Rank 2 gives "sp_icon_no2"; 0 and 4 give no sprite name.
  return rank >= 1 && rank <= 3 ? "sp_icon_no" + std::to_string(rank) : "";
}
