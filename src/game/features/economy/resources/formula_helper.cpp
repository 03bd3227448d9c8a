// Exchange rates between diamonds and everything else.
#include "game/features/economy/resources/formula_helper.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include "data/db/city_ext.h"

#include "base/json.h"
#include "data/config/game_configs.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/db/city.h"
#include "framework/core/n_logger.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/player/player_module.h"

namespace FormulaHelper {

namespace {

// Ties a time category to the game config row that holds its rate. The position in Rates is the
// numeric value of TimeCategory, so a new category needs its row at the matching place. The
// category text serves the error message for a missing config row.
struct Rate {
  const char* category;
  const char* secondsPerDiamond;
};

// By the value of their category.
constexpr std::array<Rate, 11> Rates = {{
    {"Reservist", GameConfigNameConstant::RESERVIST_SECONDS_PER_DIAMOND},
    {"Construction", GameConfigNameConstant::CONSTRUCTION_SECONDS_PER_DIAMOND},
    {"Research", GameConfigNameConstant::RESEARCHING_SECONDS_PER_DIAMOND},
    {"Train", GameConfigNameConstant::TRAINING_SECONDS_PER_DIAMOND},
    {"Heal", GameConfigNameConstant::HEALING_SECONDS_PER_DIAMOND},
    {"Transform", GameConfigNameConstant::SWITCHING_SECONDS_PER_DIAMOND},
    {"Recycle", GameConfigNameConstant::RECYCLING_SECONDS_PER_DIAMOND},
    {"Forge", GameConfigNameConstant::FORGING_SECONDS_PER_DIAMOND},
    {"ResourceCombine", GameConfigNameConstant::RESOURCE_COMBINE_SECONDS_PER_DIAMOND},
    {"BeastHealing", GameConfigNameConstant::BEAST_HEALING_SECONDS_PER_DIAMOND},
    {"AllianceDonationClearCD", GameConfigNameConstant::ALLIANCE_DONATE_CD_SECOND_PER_DIAMOND},
}};

// The smallest positive float. Comparing with it tells positive rates from zero, and as a divisor
// it stands in for zero.
constexpr float Smallest = std::numeric_limits<float>::denorm_min();

double Benefit(const char* calculation) {
  return ModuleRefer::BenefitModule().GetValue(calculation, 0);
}

}  // namespace

// Started diamonds count in full: at 60 seconds per diamond, 61 seconds give 1.02 and cost 2,
// while 0 seconds cost 0. Negative times cost nothing.
int64_t Time2Diamond(float timeSeconds, TimeCategory timeCategory) {
  if (timeSeconds < 0) {
    return 0;
  }
  // A negative value turns into a huge size_t, so the one comparison below rejects values on both
  // sides of the table.
  const auto category = static_cast<size_t>(timeCategory);
  if (category >= Rates.size()) {
    NLogger::Error("[FormulaHelper] Time2Diamond unknown TimeCategory {0}", timeCategory);
    return 0;
  }
  const auto* row = ConfigRefer::GameConfigsConfig().Find(Rates[category].secondsPerDiamond);
  if (!row) {
    NLogger::Error("[FormulaHelper] Time2Diamond cannot find game config cell, {0}",
                   Rates[category].category);
    return 0;
  }
  const double secondsPerDiamond = Json(row->Value).AsDouble();
  // A rate of zero or less yields a price of 0 instead of a division by zero.
  return secondsPerDiamond > 0 ? static_cast<int64_t>(std::ceil(timeSeconds / secondsPerDiamond)) : 0;
}

// Rounds up per resource and not over the sum: at 100 units per diamond, lacking 150 of one and 50
// of another costs 2 + 1 = 3.
int64_t Resources2Diamond(const Amounts& lackDict) {
  int64_t price = 0;
  for (const auto& [id, amount] : lackDict) {
    const auto* row = ConfigRefer::ResourceMainConfig().Find(id);
    NLogger::Assert(row != nullptr, "ResourceMainConfigCell is null");
    // Tested again after the assertion, so that a missing row is skipped wherever Assert lets the
    // code go on.
    if (!row) {
      continue;
    }
    // Reservists are priced by the time they would take to grow, so they skip the check of
    // QuickBuyPerDiamond.
    if (row->Id == ResourceConstant::RESERVIST) {
      price += Reservist2Diamond(amount);
      continue;
    }
    const bool hasRate = row->QuickBuyPerDiamond >= Smallest;
    NLogger::Assert(hasRate, "{0} quick buy per diamond must be larger than 0", row->Id);
    if (hasRate) {
      price += static_cast<int64_t>(
          std::ceil(static_cast<float>(amount) / static_cast<float>(row->QuickBuyPerDiamond)));
    }
  }
  return price;
}

// The ids are those of offers, not of items. An unknown offer is logged and adds nothing to the
// price.
int64_t ShopItems2Diamond(const Amounts& shopItems) {
  int64_t price = 0;
  for (const auto& [id, count] : shopItems) {
    if (const auto* offer = ConfigRefer::ShopLinkConfig().Find(id)) {
      price += offer->Price * count;
    } else {
      NLogger::Error("[FormulaHelper] cannot find shop config {0}", id);
    }
  }
  return price;
}

int64_t Items2Diamond(const Amounts& items) {
  int64_t price = 0;
  for (const auto& [id, count] : items) {
    price += ConfigRefer::ShopLinkConfig().GetNormalItemPrice(id) * count;
  }
  return price;
}

// Turns the amount into hours of growth and prices these as time: 500 reservists at 1000 per hour
// take 0.5 hours, so 1800 seconds are priced. Should the hourly rate be 0, the division gives
// infinity or NaN, and isfinite turns that into a price of 0.
int64_t Reservist2Diamond(int64_t amount) {
  const float hours = static_cast<float>(static_cast<double>(amount) / GetReservistProductionTotalRatio());
  return std::isfinite(hours) ? Time2Diamond(hours * 3600, TimeCategory::Reservist) : 0;
}

// Capacity times density, shared among the troops: 1000 * 2 / 500 gives 4, which a maximum of 3
// cuts to 3. The lower bound of 1 is applied last, so it holds even if the maximum is below 1.
double GetResevistProductionUnitRatio() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  const int64_t troops = city ? city->GetTotalTroopCount() : 0;
  // Without a city or troops the tiny divisor makes a positive product enormous, so the maximum
  // multiple applies.
  const float divisor = troops > 0 ? static_cast<float>(troops) : Smallest;
  const double ratio = Benefit("calc_reservist_capacity") * Benefit("calc_reservist_density") / divisor;
  return std::max(1.0, std::min(Benefit("calc_reservist_production_max_multiple"), ratio));
}

double GetReservistProductionTotalRatio() {
  return GetResevistProductionUnitRatio() * Benefit("calc_reservist_production");
}

// Chooses by the share of the greatest multiple: above 0.6 the third icon, above 0.3 the second,
// else the first. A ratio of 2 with a maximum of 4 is 0.5 and gets the second.
std::string GetReservistIcon() {
  const double ratio = GetResevistProductionUnitRatio() / Benefit("calc_reservist_production_max_multiple");
  return ratio - 0.6f > Smallest ? ICON_SPEED_3 : ratio - 0.3f > Smallest ? ICON_SPEED_2 : ICON_SPEED_1;
}

}  // namespace FormulaHelper
