// FormulaHelper: what time, resources and items cost in diamonds, and how fast reservists grow.
#pragma once

#include <cstdint>
#include <string>
#include "base/ordered_map.h"

#include "game/base/amounts.h"
#include "game/base/job_constant.h"

namespace FormulaHelper {

inline constexpr const char* ICON_SPEED_1 = "sp_icon_reservist_recover_speed_1";
inline constexpr const char* ICON_SPEED_2 = "sp_icon_reservist_recover_speed_2";
inline constexpr const char* ICON_SPEED_3 = "sp_icon_reservist_recover_speed_3";

// Prices in diamonds. What a table lacks costs nothing, and is logged.
int64_t Time2Diamond(float timeSeconds, TimeCategory timeCategory);
int64_t Resources2Diamond(const Amounts& lackDict);
/// Units by the id of their shop offer.
int64_t ShopItems2Diamond(const Amounts& shopItems);
/// Items at their normal offers.
int64_t Items2Diamond(const Amounts& items);
int64_t Reservist2Diamond(int64_t amount);

/// How many times faster than the base rate reservists grow; at least 1.
double GetResevistProductionUnitRatio();
/// Reservists per hour.
double GetReservistProductionTotalRatio();
std::string GetReservistIcon();

}  // namespace FormulaHelper
