// What the prize pool's windows are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"
#include "game/features/shop/prize_pool/prize_pool_data.h"

// Ties each of the three prize pool windows to the values it is opened with; the claim window also
// takes a callback, which it calls when it closes.
struct IapPrizePoolMainParameter {
  IapPrizePoolGetInfoData::Pointer data;
};
DECLARE_WINDOW(IapPrizePoolMainUIMediator, IapPrizePoolMainParameter);

struct IapPrizePoolClaimParameter {
  IapPrizePoolRewardData data;
  Delegate<void()> onClose;
};
DECLARE_WINDOW(IapPrizePoolClaimUIMediator, IapPrizePoolClaimParameter);

struct IapPrizePoolLogParameter {
  IapPrizePoolLogData data;
};
DECLARE_WINDOW(IapPrizePoolLogUIMediator, IapPrizePoolLogParameter);
