// What the lottery's windows are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"
#include "game/features/daily/lottery/lottery_info.h"

// Holds the data each lottery window is opened with, bound to its window by DECLARE_WINDOW. The
// group id picks the event's row; the lists hold a pool's reward ids and its draws.
struct DiyLotteryCreateParameter {
  int32_t i_group = 0;
};
DECLARE_WINDOW(DiyLotteryCreateUIMediator, DiyLotteryCreateParameter);

struct RaffleParament {
  int32_t i_group = 0;
  std::vector<int32_t> main_list;
  // Replaced by the raffle window when newer draws arrive.
  std::vector<RaffleRecord> open_list;
};
DECLARE_WINDOW(DiyLotteryRaffleUIMediator, RaffleParament);

struct DiyLotteryRecordHistoryParameter {
  std::vector<int32_t> main_list;
  std::vector<RaffleRecord> open_list;
};
DECLARE_WINDOW(DiyLotteryRecordHistoryUIMediator, DiyLotteryRecordHistoryParameter);

struct DiyLotteryGetMoreParameter {
  int32_t i_group = 0;
  FreeReward free_reward;
};
DECLARE_WINDOW(DiyLotteryGetMoreUIMediator, DiyLotteryGetMoreParameter);
