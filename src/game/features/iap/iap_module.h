// IAPModule: what the game offers for real money.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"

/// The time in which the custom lottery runs, in server seconds.
struct IAPDiyLottery {
  int32_t i_group = 0;
  int64_t start_time = 0;
  int64_t end_time = 0;

  bool IsInDiyLotteryEvt() const;
};

class IAPModule : public BaseModule {
 public:
  /// The custom lottery of the last answer, or null.
  std::shared_ptr<IAPDiyLottery> DiyLotteryInfo;
};
