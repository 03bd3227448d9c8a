/*
 * Turns the power of troops killed and lost in a fight into gold that waits until the player
 * collects it. EarnPension adds to two running totals in the player's CityExt and writes one log
 * row with the same amounts. Claim pays out both totals and deletes the rows, so the log covers
 * just what is still to be collected.
 */
#include "server/features/military/pension.h"

#include "server/db/city_ext.h"
#include "server/db/pension_entry.h"
#include "server/features/battle/battle_sections.h"
#include "server/features/economy/goods.h"
#include "server/op/blood_money.h"
#include "server/rules/operation.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

constexpr int64_t PowerPerGoldForKills = 2;
constexpr int64_t PowerPerGoldForLosses = 4;

}  // namespace

PensionShare EarnPension(Call& call, const Amounts& killed, const Amounts& lost) {
  // Each division drops its remainder: 7 power killed and 7 lost give 3 and 1 gold. If both come
  // to 0, neither totals nor log change.
  const int64_t forKills = PowerOf(killed) / PowerPerGoldForKills;
  const int64_t forLosses = PowerOf(lost) / PowerPerGoldForLosses;
  if (forKills + forLosses == 0) {
    return {};
  }
  db::CityExt& city = call.Own<db::CityExt>();
  city.killing_reward += forKills;
  city.lose_reward += forLosses;
  db::PensionEntry& entry = call.Own<db::PensionEntry>(call.NextId("pension_entry"));
  entry.time = call.Now();
  entry.killing_reward = forKills;
  entry.lose_reward = forLosses;
  return {.killing_reward = forKills, .lose_reward = forLosses};
}

/// The latest comes first.
OPERATION(BloodMoney, GetLogs) {
  Json logs = Json::Array();
  auto entries = call.All<db::PensionEntry>(call.uid);
  std::reverse(entries.begin(), entries.end());
  for (const db::PensionEntry* entry : entries) {
    logs.Add(Json::Object({{"timestamp", entry->time},
                           {"killing_reward", entry->killing_reward},
                           {"lose_reward", entry->lose_reward}}));
  }
  call.payload.Set("logs", std::move(logs));
}

OPERATION(BloodMoney, Claim) {
  db::CityExt& city = call.Own<db::CityExt>();
  // The exchange empties both totals as it reads them, so the same gold can't be collected twice.
  const int64_t gold = std::exchange(city.killing_reward, 0) + std::exchange(city.lose_reward, 0);
  Require(gold > 0, "There is nothing to collect.");
  Grant(call, IdOf<table::ResourceMain>("resource_gold"), gold);
  for (const db::PensionEntry* entry : call.All<db::PensionEntry>(call.uid)) {
    call.Remove(*entry);
  }
}

}  // namespace server
