// What the windows of the rebels' event are opened with.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/ui/kit/window_parameter.h"

class EventFallenKnightRankRewardConfigCell;
class Json;
struct ActivityData;

struct RebelParameter {
  std::shared_ptr<ActivityData> activityData;
};
DECLARE_WINDOW(RebelUIMediator, RebelParameter);

/// How the player and the alliance have done; a rank of 0 is none.
struct RebelRewardsParameter {
  int32_t user_score = 0;
  int32_t user_rank = 0;
  int32_t alliance_score = 0;
  int32_t alliance_rank = 0;

  void ReadJson(const Json& token);
};
DECLARE_WINDOW(RebelRewardsUIMediator, RebelRewardsParameter);

/// One past event and who led its ranking, the first place first.
struct RebelHistoryRankSlot {
  int64_t time = 0;
  std::vector<std::string> rank;

  void ReadJson(const Json& token);
};

struct RebelRankParameter {
  bool isAlliance = false;
  std::vector<RebelHistoryRankSlot> history;
};
DECLARE_WINDOW(RebelRankUIMediator, RebelRankParameter);

struct RebelRankRewardParameter {
  std::vector<EventFallenKnightRankRewardConfigCell*> dataList;
};
DECLARE_WINDOW(RebelRankRewardUIMediator, RebelRankRewardParameter);
