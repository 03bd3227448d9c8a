// Names of fortresses and towers, and the zones that they control.
#include "data/db/alliance_fortress.h"

#include "data/config/alliance_building.h"
#include "data/db/alliance.h"
#include "data/db/json_columns.h"
#include "util/localization/i18n.h"

// Turns the zone stored in a fortress row into row masks that tell which tiles belong to it, and
// into a list of the tiles on its rim; it also composes display names and finds rows. A property
// change runs UpdateZone, which stores the origin, side length and masks and then asks
// UpdateBorder about each tile. UpdateBorder reads those same masks back through ContainsTile, so
// they have to be complete before the first tile is examined. The default name depends on this
// pass too, since the zone's side length decides between fortress and tower.
bool ZoneBorderTileData::UpdateBorder(const AllianceFortressDatabaseCell& fortress) {
  const auto isInside = [&](int32_t dx, int32_t dy) {
    return fortress.ContainsTile(Coordinate(location.K, location.X + dx, location.Y + dy));
  };
  up = !isInside(0, 1);
  down = !isInside(0, -1);
  left = !isInside(-1, 0);
  right = !isInside(1, 0);
  // A corner counts only where both adjoining neighbours are inside and the diagonal one isn't,
  // which is the inner bend of the zone; at an outer bend the side flags already mark the edge.
  upperLeft = !up && !left && !isInside(-1, 1);
  upperRight = !up && !right && !isInside(1, 1);
  lowerLeft = !down && !left && !isInside(-1, -1);
  lowerRight = !down && !right && !isInside(1, -1);
  const bool isAtEdge = up || down || left || right || upperLeft || upperRight || lowerLeft || lowerRight;
  // The flags are also computed for tiles outside the zone, so the tile itself must be inside to
  // count as border.
  return isAtEdge && isInside(0, 0);
}

std::string AllianceFortressDatabaseCell::Name() const {
  return Utils::I18N(!name.empty() ? name : _isFortress ? "id_alliance_fortress" : "id_alliance_tower");
}

std::shared_ptr<AllianceDatabaseCell> AllianceFortressDatabaseCell::Alliance() const {
  return DBRefer::AllianceDatabase().FindCell(alliance_id);
}

std::string AllianceFortressDatabaseCell::NameWithAcronym() const {
  const auto owner = Alliance();
  return owner ? Format("[{0}]{1}", owner->acronym, Name()) : "";
}

std::string AllianceFortressDatabaseCell::FullName() const {
  const auto owner = Alliance();
  return owner ? Format("[{0}]{1}({2})", owner->acronym, Name(), State()) : "";
}

bool AllianceFortressDatabaseCell::ContainsTile(const Coordinate& location) const {
  const int32_t row = location.Y - _origin.Y;
  const int32_t column = location.X - _origin.X;
  if (location.K != _origin.K || row < 0 || column < 0 || column >= _length) return false;
  // Each element of _area is the mask of one row, with the lowest bit for column 0: a mask of 5
  // covers columns 0 and 2.
  return row < static_cast<int32_t>(_area.size()) &&
         (_area[static_cast<size_t>(row)] >> (column % 32) & 1u) != 0;
}

void AllianceFortressDatabaseCell::Clear() {
  _borders.clear();
  _area.clear();
}

void AllianceFortressDatabaseCell::OnPropertyChanged() {
  UpdateZone();
  _garrison = JsonColumn::FromObject<MarchesByUid>(troops);
}

void AllianceFortressDatabaseCell::UpdateZone() {
  Clear();
  const auto zone = JsonColumn::FromObject<ZoneBorderData>(zone_border);
  const AllianceBuildingsConfigCell* building = zone.area.empty() ? nullptr : AllianceBuilding();
  if (!building) return;

  const Coordinate center = Location();
  // With the center at X 100 and an EffectiveArea of 3 the origin is X 97, and seven masks then
  // span 97 to 103.
  _origin = Coordinate(center.K, center.X - building->EffectiveArea, center.Y - building->EffectiveArea);
  _length = static_cast<int32_t>(zone.area.size());
  _isFortress = _length % 2 == 0;  // a tower's zone has an odd side
  _area.assign(zone.area.begin(), zone.area.end());
  for (int32_t row = 0; row < _length; ++row) {
    for (int32_t column = 0; column < _length; ++column) {
      ZoneBorderTileData tile;
      tile.location = Coordinate(_origin.K, _origin.X + column, _origin.Y + row);
      if (tile.UpdateBorder(*this)) _borders.push_back(tile);
    }
  }
}

std::vector<std::shared_ptr<AllianceFortressDatabaseCell>>
AllianceFortressDatabase::GetAllianceFortressByAllianceId(int64_t allianceId) const {
  return All([allianceId](const AllianceFortressDatabaseCell& row) { return row.alliance_id == allianceId; });
}

std::shared_ptr<AllianceFortressDatabaseCell> AllianceFortressDatabase::GetFortressDatabaseCell(
    int64_t kid, int64_t x, int64_t y) const {
  return First([=](const AllianceFortressDatabaseCell& row) {
    return row.kid == kid && row.map_x == x && row.map_y == y;
  });
}
