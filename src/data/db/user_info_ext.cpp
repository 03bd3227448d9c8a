// The records in a player's extension row, and military orders as they come back.
#include "data/db/user_info_ext.h"

#include "data/config/game_configs.h"
#include "data/db/json_columns.h"
#include "data/db/row_time.h"

int64_t DigMonster::digTime() const {
  return std::chrono::floor<std::chrono::seconds>(date).time_since_epoch().count();
}

bool DigMonster::IsYesterday() const {
  return digTime() < RowTime::StartOfToday();
}

void UserInfoExtDatabaseCell::OnPropertyChanged() {
  // A column that isn't an object leaves its view as it was.
  if (dig_monster.IsObject()) digMonster = JsonColumn::OrEmpty<DigMonster>(dig_monster);
  if (daily_point.IsObject()) _dailyPoint = JsonColumn::Decode<DailyPoint>(daily_point);
  if (!feature_tutorial.IsNull())
    _completeTutorial = JsonColumn::Decode<OrderedMap<std::string, int32_t>>(feature_tutorial);
  if (alliance_speedup.IsObject()) _allianceSpeed = JsonColumn::Decode<::AllianceSpeedUP>(alliance_speedup);
  if (saving_pot.IsObject()) _savingPot = JsonColumn::Decode<::SavingPot>(saving_pot);
  // Has no check like the columns above, so this list is replaced on every change, even when the
  // column holds nothing.
  ActivatedGemBookList = JsonColumn::OrEmpty<std::vector<int32_t>>(activated_chip_items);
}

bool UserInfoExtDatabaseCell::IsDailyRewardClaimed(int32_t i_daily_reward) const {
  // Without a decoded record no reward counts as claimed.
  return _dailyPoint && std::ranges::find(_dailyPoint->chest, i_daily_reward) != _dailyPoint->chest.end();
}

int64_t UserInfoExtDatabaseCell::MillitaryOrderFullInSeconds() const {
  return RowTime::Until(military_orders_recover_time);
}

double UserInfoExtDatabaseCell::MillitaryOrderRecoverSpeed() const {
  // Seconds for one order, as MilitaryOrders divides by it; 432 applies when the setting is
  // absent.
  return ConfigRefer::GameConfigsConfig().GetDoubleValue("resource_military_orders_recover_speed", 432);
}

int64_t UserInfoExtDatabaseCell::MilitaryOrders() const {
  const int64_t limit = MaxMilitaryOrders();
  const double speed = MillitaryOrderRecoverSpeed();
  // Works back from the time at which the orders are full. With a limit of 100, a speed of 432 and
  // 4320 seconds to go, 10 are missing and 90 are there. A speed of 0 or less counts as nothing
  // missing.
  const double missing = speed > 0 ? static_cast<double>(MillitaryOrderFullInSeconds()) / speed : 0;
  // The cast drops an order that is only partly recovered: 89.5 gives 89.
  const auto recovered = static_cast<int64_t>(static_cast<double>(limit) - missing);
  // The stored count is the least that is returned, so 120 stored orders stay 120 under a limit of
  // 100.
  return std::max<int64_t>(military_orders, std::min(limit, recovered));
}
