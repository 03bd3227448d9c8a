#include "data/db/kingdom_map.h"

#include "data/db/alliance.h"
#include "data/db/city.h"
#include "data/db/user_info.h"

void ScoutInfo::ReadJson(const Json& token) {
  mail_id = token["mail_id"].AsLong();
  time = token["time"].AsLong();
}

void KingdomMapDatabaseCell::OnPropertyChanged() { userInfo = DBRefer::UserInfoDatabase().FindCell(owner_id); }

int64_t KingdomMapDatabaseCell::AllianceID() const {
  // Tiles of players follow their owner from alliance to alliance at once.
  constexpr int32_t kCity = 4;
  constexpr int32_t kCamp = 5;
  constexpr int32_t kMine = 7;
  const bool isOfPlayer = resource_type == kCity || resource_type == kCamp || resource_type == kMine;
  return isOfPlayer && userInfo ? userInfo->alliance_id : alliance_id;
}

std::shared_ptr<AllianceDatabaseCell> KingdomMapDatabaseCell::Alliance() const {
  return AllianceID() > 0 ? DBRefer::AllianceDatabase().FindCell(AllianceID()) : nullptr;
}

int32_t KingdomMapDatabaseCell::CityLevel() const {
  const auto city = DBRefer::CityDatabase().FindCell(owner_id);
  return city ? city->level : 0;
}
