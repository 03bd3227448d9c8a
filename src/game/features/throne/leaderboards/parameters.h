// What the windows of the leaderboards are opened with.
#pragma once

#include <string>

#include "framework/ui/kit/window_parameter.h"
#include "game/features/throne/leaderboards/leader_board_module.h"

DECLARE_WINDOW(LeaderBoardKindomUIMediator, void);
DECLARE_WINDOW(LeaderBoardWorldUIMediator, void);

struct LeaderBoardPlayerDetailsParameter {
  UserBoardData userData;
  std::string category;  // the key of a LeaderBoardCategory; empty for none
};
DECLARE_WINDOW(LeaderBoardPlayerDetailsUIMediator, LeaderBoardPlayerDetailsParameter);

struct RankDetailParameter {
  std::string title;
  std::string category;  // the key of a LeaderBoardCategory
  LeaderBoardType type = LeaderBoardType::Kingdom;
};
DECLARE_WINDOW(RankDetailUIMediator, RankDetailParameter);
