// PlayerPointsRankComponent: a ranking of players by their points, with medal and portrait.
#pragma once

#include <string>
#include <vector>

#include "game/ui/kit.h"

struct PlayerPointsRankCellData {
  int32_t rank = 0;
  std::string name;      // with the alliance's tag
  std::string score;     // as it is shown
  std::string portrait;  // a row of LordProfileConfig
  std::string icon;      // the player's own picture, if he has one
};

struct PlayerPointsRankData {
  std::vector<PlayerPointsRankCellData> rankdData;
};

class PlayerPointsRankComponent : public Part<PlayerPointsRankData> {
 public:
  using Self = PlayerPointsRankComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const PlayerPointsRankData& data) override;

  Ref<TableView> _tableView;
};
