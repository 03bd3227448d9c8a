// RankDetailItemComponent: an alliance or a player in a ranking.
#pragma once

#include "game/features/throne/leaderboards/leader_board_module.h"
#include "game/ui/kit.h"

class AllianceSymbol;
class RankingComponent;

struct RankComponentData {
  // One of these two.
  std::shared_ptr<AllianceBoardData> alliancData;
  std::shared_ptr<UserBoardData> userData;
  LeaderBoardType type = LeaderBoardType::Kingdom;
  std::string category;
  int32_t order = 0;  // its place in the list, from 0
  Delegate<void(const RankComponentData&)> OnItemClickedHandler;
};

class RankDetailItemComponent : public ListCell<RankComponentData> {
 public:
  using Self = RankDetailItemComponent;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const RankComponentData& row) override;
  void OnClicked();

  Ref<RankingComponent> _rank;
  Ref<engine::Text> kingdom;
  Ref<AllianceSymbol> allianceBanner;
  Ref<engine::Image> playerAvatar;
  Ref<engine::Text> _name;
  Ref<engine::Text> value1;
};
