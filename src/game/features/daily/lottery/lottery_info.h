// What the server tells of the lottery.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/json.h"
#include "game/base/amounts.h"

enum class DiyLotteryActivityState { DIY_CLOSE = 0, DIY_GOING = 1, DIY_PAUSE = 2 };

/// One draw: the slot that was opened, from 1 on, and the row of DiyLotteryMainConfig that lay in it.
struct RaffleRecord {
  int32_t index = 0;
  int32_t i_main = 0;

  void ReadJson(const Json& token);
};

/// The two ways to more of the lottery's currency.
struct FreeReward {
  struct BuyDiamond {
    int32_t diamond = 0;  // bought so far
    int32_t amount = 0;   // the currency that they are worth
    int32_t num = 0;      // what of it was claimed
  };
  struct DailyReward {
    static constexpr int32_t Waiting = 0;
    static constexpr int32_t Claimed = 1;
    std::string data;
    int32_t state = 0;
  };

  BuyDiamond buy_diamond;
  std::shared_ptr<DailyReward> daily_reward;

  bool IsDailyRewardAvailable() const { return daily_reward && daily_reward->state == DailyReward::Waiting; }
  bool IsDailyRewardDone() const { return daily_reward && daily_reward->state == DailyReward::Claimed; }
  int32_t GetTotleDiamond() const { return buy_diamond.diamond; }
  int32_t GetReceiveDiamond() const { return buy_diamond.num; }
  int32_t GetRemainingDiamond() const { return buy_diamond.amount - buy_diamond.num; }
  bool HasRemainingDiamond() const { return GetRemainingDiamond() > 0; }

  void ReadJson(const Json& token);
};

struct DiyLotteryInfoPayload {
  static constexpr size_t PoolSize = 9;

  int32_t i_group = 0;
  int64_t start_time = 0;
  int64_t end_time = 0;
  std::vector<int32_t> main_list;       // the pool: rows of DiyLotteryMainConfig as they were chosen
  std::vector<RaffleRecord> open_list;  // the draws so far
  int32_t rolling_index = 0;            // draws since the last extra reward
  FreeReward free_reward;

  bool IsValidTime() const;
  int64_t GetLeftTime() const;

  void ReadJson(const Json& token);
};

/// What an operation has granted, and the state after it.
struct OpenPayload {
  Amounts reward;
  std::shared_ptr<DiyLotteryInfoPayload> info;

  void ReadJson(const Json& token);
};
