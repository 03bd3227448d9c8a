// Troops, wounded, buffs and trade of a city, decoded from its row's JSON columns.
#include "data/db/city_ext.h"

#include "base/parse_number.h"
#include "data/config/troops.h"
#include "data/db/json_columns.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "framework/core/n_logger.h"

namespace {

/// Stores `value` under what is left of `key` without `head`; false when the key doesn't hold the head.
bool AddToUserMap(std::string_view head, OrderedMap<std::string, int64_t>& map, std::string key,
                  int64_t value) {
  size_t place = key.find(head);
  // The head may stand anywhere in the key, not only at its start.
  if (place == std::string::npos) return false;
  // Removes each occurrence and searches on from where the last one was cut out:
  // "item_request_weight_12" becomes "12".
  for (; place != std::string::npos; place = key.find(head, place)) key.erase(place, head.size());
  map[key] = value;
  return true;
}

}  // namespace

void AllianceUserTrade::Prase() {
  // Each entry is tried as a response first and as a request only if that fails; keys with neither
  // head go into no map.
  for (const auto& [key, amount] : list)
    if (!AddToUserMap("item_reponse_weight_", userReponseMap, key, amount))
      AddToUserMap("item_request_weight_", userRequestMap, key, amount);
}

void CityExtDatabaseCell::ReadRecycleResources() {
  // The counts below are added up, so without clearing, a second reading would double them.
  _recycleResourceDict.clear();
  for (const Json::Member& member : recycle_resource.Members()) {
    const auto resource = ToInt(member.Key());
    if (!resource) {
      NLogger::Warn("[CityExtDatabaseCellEx] recycle_resource format error");
      // One malformed key costs only its own entry; the remaining resources are still read.
      continue;
    }
    if (const auto counts = JsonColumn::Decode<OrderedMap<std::string, int64_t>>(member.value)) {
      HealUnits& units = _recycleResourceDict[*resource];
      units.total += counts->Get("total");
      units.healing += counts->Get("repairing");
    }
  }
}

void CityExtDatabaseCell::ParseUserTrade() {
  // Decoding builds a new object each time, and Prase then sorts its list into the two maps. If
  // decoding fails the pointer is null and there is nothing to sort.
  _allianceUserTrade = JsonColumn::Decode<::AllianceUserTrade>(alliance_trade);
  if (_allianceUserTrade) _allianceUserTrade->Prase();
}

int64_t CityExtDatabaseCell::Sum(const TroopCounts& troops) {
  return JsonColumn::SumOfCounts(troops);
}

int64_t CityExtDatabaseCell::SumOfType(const TroopCounts& troops, const std::string& troopType) {
  int64_t sum = 0;
  for (const auto& [unit, count] : troops) {
    // The type is two steps away, from the unit to its class and on to the parent type. A unit for
    // which one of these rows is missing adds nothing to the sum.
    const UnitStatsConfigCell* stats = ConfigRefer::UnitStatsConfig().Find(unit);
    const UnitTypeClassConfigCell* troopClass = stats ? stats->TroopClass2Cell() : nullptr;
    const UnitTypeConfigCell* type = troopClass ? troopClass->ParentType2Cell() : nullptr;
    if (type && type->Id == troopType) sum += count;
  }
  return sum;
}

int64_t CityExtDatabaseCell::GetTroopCountInHospital() const {
  int64_t sum = 0;
  for (const auto& [unit, troops] : _hospitalTroopDict) sum += troops.total;
  return sum;
}

OrderedMap<int64_t, int64_t> CityExtDatabase::GetReinforceList(int64_t uid) const {
  const auto city = FindCell(uid);
  // An unknown city gives an empty list, so callers can't tell it from a city without
  // reinforcements.
  return city ? JsonColumn::FromObject<OrderedMap<int64_t, int64_t>>(city->embassy_troop)
              : OrderedMap<int64_t, int64_t>();
}

std::vector<int32_t> CityExtDatabase::GetLevelGiftRecord(int64_t uid) const {
  const auto city = FindCell(uid);
  auto levels = city ? JsonColumn::OrEmpty<std::vector<int32_t>>(city->level_gift) : std::vector<int32_t>();
  // Sorted upwards, so the result doesn't depend on the order in the column.
  std::ranges::sort(levels);
  return levels;
}

std::shared_ptr<WonderDatabaseCell> CityExtDatabase::WonderOf(int64_t uid) const {
  // Setting _ignorLostPower switches off both lost-power queries below, since each of them starts
  // here and treats null as nothing lost. Otherwise the way leads from the player's row to its kid
  // and from there to the wonder.
  const auto user = _ignorLostPower ? nullptr : DBRefer::UserInfoDatabase().FindCell(uid);
  return user ? DBRefer::WonderDatabase().FindCell(user->kid) : nullptr;
}

int64_t CityExtDatabase::GetLostPower(int64_t uid) const {
  const auto wonder = WonderOf(uid);
  return wonder ? wonder->GetKingdomWarLostPower(uid) : 0;
}

Number2L CityExtDatabase::GetLostPowerInfo(int64_t uid) const {
  const auto wonder = WonderOf(uid);
  // Without a wonder both numbers come from a value-initialized Number2L.
  return wonder ? wonder->GetKingdomWarLostPowerInfo(uid) : Number2L{};
}
