// Who owns a tile of the kingdom map.
#include "data/db/kingdom_map.h"

#include "data/db/alliance.h"
#include "data/db/city.h"
#include "data/db/user_info.h"
#include "data/tile_type.h"

std::shared_ptr<UserInfoDatabaseCell> KingdomMapDatabaseCell::userInfo() const {
  return _owner.Get([this] { return DBRefer::UserInfoDatabase().FindCell(owner_id); });
}

int64_t KingdomMapDatabaseCell::AllianceID() const {
  // Tiles of players follow their owner from alliance to alliance at once.
  const auto type = static_cast<TileType>(resource_type);
  const bool isOfPlayer = type == TileType::City || type == TileType::Camp || type == TileType::Mine;
  const auto owner = isOfPlayer ? userInfo() : nullptr;
  return owner ? owner->alliance_id : alliance_id;
}

std::shared_ptr<AllianceDatabaseCell> KingdomMapDatabaseCell::Alliance() const {
  return AllianceID() > 0 ? DBRefer::AllianceDatabase().FindCell(AllianceID()) : nullptr;
}

int32_t KingdomMapDatabaseCell::CityLevel() const {
  const auto city = DBRefer::CityDatabase().FindCell(owner_id);
  return city ? city->level : 0;
}
