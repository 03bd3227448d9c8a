// BeastDungeonLeaderboardItemRenderer: a player of a ranking on a stripe in the colour of the medal.
#pragma once

#include "game/ui/kit.h"

class BeastDungeonLeaderboardItemRenderer : public BaseComponent {
 public:
  using Self = BeastDungeonLeaderboardItemRenderer;

  void SetData(const std::string& userName, const std::string& portrait, const std::string& customPortrait,
               int32_t rank, int64_t points);
  /// Clear beyond the third rank.
  static engine::Color GetRankColor(int32_t rank);
  static std::string GetRankSprite(int32_t rank);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _zebraStripe;
  Ref<engine::Image> _valuePlayerRank;
  Ref<engine::Image> _iconPlayerAvater;
  Ref<engine::Text> _textPlayerName;
  Ref<engine::Text> _textPlayerPoints;
};
