// The perks of two VIP levels, side by side.
#pragma once

#include <cstdint>
#include <vector>

#include "game/features/player/vip/vip_benefit_item_data.h"

struct VipBenefitPair {
  VipBenefitItemData leftData;  // at the lower level
  VipBenefitItemData rightData;
};

/// New features first, then new benefits, then those that grow, then what stays as it is.
std::vector<VipBenefitPair> GetBenefitPairs(int32_t lvLeft, int32_t lvRight);
