// Speeds, ways and troops; march_timer.cpp has what the timers of marches show.
#include "game/features/march/march_utils.h"

#include <cmath>

#include "data/config/game_configs.h"
#include "data/config/troops.h"
#include "data/db/wonder.h"
#include "framework/core/server_time.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"
#include "game/features/kingdom/map_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"

using engine::Vector2;
using engine::Vector3;
using MarchState = MarchDatabaseCell::EnumState;
using MarchType = MarchDatabaseCell::EnumType;

namespace {

// Benefits are applied to each kind before comparing, so the slowest is found among the final
// speeds. Without benefits, speeds 5 and 3 give 3. Unknown ids are skipped, and if none is known
// the untouched maximum turns into 1.
float SlowestOf(const std::vector<int32_t>& unitStatsIds, const char* calculation, int64_t beastId) {
  float slowest = std::numeric_limits<float>::max();
  for (const int32_t id : unitStatsIds)
    if (const auto* unit = ConfigRefer::UnitStatsConfig().Find(id))
      slowest =
          std::min(slowest, static_cast<float>(MarchUtils::WithBenefits(calculation, unit->Speed, beastId)));
  return slowest < std::numeric_limits<float>::max() ? slowest : 1;
}

Vector3 CenterOf(const Coordinate& location, TileType type, const MarchDatabaseCell& march) {
  return MarchUtils::CenterOfThing(location, type, march.opp_id);
}

TileType TargetOf(const MarchDatabaseCell& march) {
  return static_cast<TileType>(march.opp_resource_type);
}

// The object is created as Param, so a SuperMineGatherParam stays one behind the MapMarchParam
// pointer that its generator returns.
template <class Param>
std::shared_ptr<Param> MakeMarchParameter(const Coordinate& location, MarchType marchType,
                                          MarchDatabaseCell::EnumSubType subType, TileType type, int64_t id) {
  auto march = std::make_shared<Param>();
  march->SetLocation(location);
  march->opType = marchType;
  march->subType = subType;
  march->tile_type = static_cast<int32_t>(type);
  march->oppId = id;
  return march;
}

}  // namespace

std::shared_ptr<MapMarchParam> MarchUtils::GenerateStartMarchParameter(const Coordinate& location,
                                                                       MarchType marchType, TileType type,
                                                                       int64_t id) {
  // The empty braces give the sub type its zero value.
  return GenerateStartMarchParameter(location, marchType, {}, type, id);
}

std::shared_ptr<MapMarchParam> MarchUtils::GenerateStartMarchParameter(
    const Coordinate& location, MarchType marchType, MarchDatabaseCell::EnumSubType marchSubType,
    TileType type, int64_t id) {
  return MakeMarchParameter<MapMarchParam>(location, marchType, marchSubType, type, id);
}

std::shared_ptr<MapMarchParam> MarchUtils::GenerateSuperMineMarchParameter(
    const Coordinate& location, MarchType marchType, MarchDatabaseCell::EnumSubType marchSubType,
    TileType type, int64_t id) {
  return MakeMarchParameter<SuperMineGatherParam>(location, marchType, marchSubType, type, id);
}

// Only attack and rally can be PvP, whatever stands at the target: a reinforce march to a city is
// not, and IsPvE() is false for it as well. Do not take one as the opposite of the other.
bool MarchUtils::IsPvP(MarchType type, TileType target) {
  if (type != MarchType::attack && type != MarchType::rally) return false;
  switch (target) {
    case TileType::City:
    case TileType::Camp:
    case TileType::MiniWonder:
    case TileType::AllianceFortress:
    case TileType::AllianceTower:
    case TileType::SuperMine:
      return true;
    default:
      return false;
  }
}

// The type alone decides for dig and wonder_monster_attack, the target alone for GveCamp and
// TradeHub; only a Monster also needs the type attack.
bool MarchUtils::IsPvE(MarchType type, TileType target) {
  return type == MarchType::dig || type == MarchType::wonder_monster_attack ||
         (type == MarchType::attack && target == TileType::Monster) || target == TileType::GveCamp ||
         target == TileType::TradeHub;
}

// A tower is found by its coordinates, a wonder by its kingdom alone, so x and y do not matter for
// the latter. A missing row gives false, as does any other target.
bool MarchUtils::IsWonderPvE(TileType target, int64_t kid, int32_t x, int32_t y) {
  if (target == TileType::WonderTower) {
    const auto tower = DBRefer::WonderTowerDatabase().GetWonderTower(kid, x, y);
    return tower && tower->state != WonderTowerDatabaseCell::EnumState::fighting;
  }
  const auto wonder = target == TileType::Wonder ? DBRefer::WonderDatabase().FindCell(kid) : nullptr;
  return wonder && wonder->state != WonderDatabaseCell::EnumState::fighting;
}

double MarchUtils::WithBenefits(const char* calculation, double value, int64_t beastId) {
  BenefitModule& benefits = ModuleRefer::BenefitModule();
  return beastId != 0 ? benefits.GetValueWithBeasts(calculation, {beastId}, value)
                      : benefits.GetValue(calculation, value);
}

float MarchUtils::CalculateArmyPvPSpeed(const std::vector<int32_t>& ids, int64_t beastId) {
  return SlowestOf(ids, "calc_army_speed", beastId);
}

float MarchUtils::CalculateArmyPvESpeed(const std::vector<int32_t>& ids, int64_t beastId) {
  return SlowestOf(ids, "calc_army_pve_speed", beastId);
}

float MarchUtils::GetTradeSpeed() {
  return ConfigRefer::GameConfigsConfig().GetFloatValue(GameConfigNameConstant::TRADING_POST_TRANSPORT_SPEED,
                                                        0.5f);
}

// The result is in the time that GetTimeOfWay() yields for distances in tiles, so both ends are
// first turned from scene units into tiles of this kingdom.
float MarchUtils::CalculateMarchTime(int32_t kid, Vector3 start, Vector3 end, const MapDimensions& map,
                                     float speed) {
  // Dimensions that are not set would mean a division by zero below; they give a time of 0
  // instead.
  if (map.UnitsPerTileX <= 0 || map.UnitsPerTileY <= 0) return 0;
  const WorldCoordinate zone = HelixArrayCalaculater::GetCoordinate(kid);
  // The kingdom's cell on the spiral, times the size of a map, is its corner in the scene. With
  // maps 1000 units wide, zone.X 2 and tiles of 10, a place at x 2050 is (2050 - 2000) / 10 = tile
  // 5. The map's Y runs along the scene's z.
  const Vector3 origin(map.UnitsPerMapX * zone.X, 0, map.UnitsPerMapY * zone.Y);
  const auto tilesOf = [&](Vector3 place) {
    return Vector2(place.x - origin.x, place.z - origin.z) / Vector2(map.UnitsPerTileX, map.UnitsPerTileY);
  };
  return MapUtils::GetTimeOfWay(
      tilesOf(start), tilesOf(end), speed,
      ConfigRefer::GameConfigsConfig().GetFloatValue(GameConfigNameConstant::BLACK_LAND_MARCH_SPEEDDOWN, 1));
}

Vector3 MarchUtils::CenterOfThing(const Coordinate& location, TileType type, int64_t id) {
  StaticMapDataModule& data = ModuleRefer::StaticMapDataModule();
  return MapUtils::CalculateCenterPosition(data.PvPTerrains(), data.Buildings(), data.Configs(), location,
                                           type, static_cast<int32_t>(id));
}

// The type must fit what stands at that end: the city on the way out, the target on the way home.
// Both locations are taken as the row has them, so a returning row is expected to start at the
// target and end at the city.
Vector3 MarchUtils::CalculateStartPosition(const MarchDatabaseCell& march) {
  const TileType type = march.state == MarchState::marching ? TileType::City
                        : march.state == MarchState::goHome ? TargetOf(march)
                                                            : TileType::None;
  return CenterOf(march.startLocation, type, march);
}

// Mirrors CalculateStartPosition(); a change to the states in one has to be made in the other, or
// the ends of a way no longer match.
Vector3 MarchUtils::CalculateEndPosition(const MarchDatabaseCell& march) {
  const TileType type = march.state == MarchState::goHome     ? TileType::City
                        : march.state == MarchState::marching ? TargetOf(march)
                                                              : TileType::None;
  return CenterOf(march.endLocation, type, march);
}

engine::Color MarchUtils::GetMarchPathColor(const MarchDatabaseCell& march) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto isOurs = [&player](int64_t alliance) {
    // Without the test for 0, a player without an alliance would take all others without one for
    // friends.
    return alliance != 0 && alliance == player.AllianceID();
  };
  // Friends are tested before foes, so a march of the player's own alliance is green even if its
  // target belongs to that alliance too.
  if (march.uid == player.Uid() || isOurs(march.OwnerAllianceID())) return {0, 1, 0};
  if (march.opp_id == player.Uid() || isOurs(march.opp_alliance_id)) return {1, 0, 0};
  return {1, 1, 1};
}

// The segments cross if neither has both its ends strictly on one side of the other. For
// (0,0)-(2,2) and (0,2)-(2,0) the ends lie on opposite sides both times, so the products are
// negative. An end lying on the other segment gives 0, which is not above 0 and so counts as
// meeting.
bool MarchUtils::CheckCross(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2) {
  const auto areSidesEqual = [](Vector2 p, Vector2 q, Vector2 from, Vector2 to) {
    return MapUtils::Product(from - p, to - p) * MapUtils::Product(from - q, to - q) > 0;
  };
  return !areSidesEqual(a1, a2, b1, b2) && !areSidesEqual(b1, b2, a1, a2);
}

bool MarchUtils::CheckMarchAgainstBlock(const MarchLocalCache& way, int32_t startX, int32_t startY,
                                        const MapDimensions& map) {
  // With 4 units per tile, tile 10 begins at 40; a block of 20 units then reaches from 40 to 60.
  const Vector2 low(startX * map.UnitsPerTileX, startY * map.UnitsPerTileY);
  const Vector2 high = low + Vector2(map.UnitsPerBlockX, map.UnitsPerBlockY);
  const Vector2 start(way.startPosition.x, way.startPosition.z);
  const Vector2 end(way.endPosition.x, way.endPosition.z);
  // A point that clamping leaves as it is lies within the block, its edges included.
  const auto isInside = [&](Vector2 point) { return glm::clamp(point, low, high) == point; };
  // A way with both ends outside can still pass through. It then separates at least one pair of
  // opposite corners and so crosses a diagonal, which makes two tests enough in place of four for
  // the edges.
  return isInside(start) || isInside(end) || CheckCross(start, end, {low.x, high.y}, {high.x, low.y}) ||
         CheckCross(start, end, low, high);
}

int64_t MarchUtils::GetTroopsTotal(const std::vector<MarchRow>& rows) {
  int64_t total = 0;
  for (const MarchRow& march : rows) {
    total += march ? march->GetTroopCount() : 0;
  }
  return total;
}

// Ids are turned into rows without a null test here, because the overload for rows makes it.
int64_t MarchUtils::GetTroopsTotal(const OrderedMap<int64_t, int64_t>& troops) {
  std::vector<MarchRow> rows;
  for (const auto& [key, marchId] : troops) {
    rows.push_back(DBRefer::MarchDatabase().GetMarch(marchId));
  }
  return GetTroopsTotal(rows);
}

template <class Test>
static int64_t CountTroopsOfAllies(const Coordinate& place, Test test) {
  const int64_t alliance = ModuleRefer::PlayerModule().AllianceID();
  return MarchUtils::GetTroopsTotal(DBRefer::MarchDatabase().All([&](const MarchDatabaseCell& march) {
    // The alliance must not be 0, or a player without one would be credited with the troops of
    // everybody who has none. The player's own marches count along with those of the allies.
    return test(march.state) && march.endLocation == place && alliance != 0 &&
           march.OwnerAllianceID() == alliance;
  }));
}

int64_t MarchUtils::GetTroopsUnderWay(const Coordinate& place) {
  return CountTroopsOfAllies(place, [](MarchState state) { return state == MarchState::marching; });
}

int64_t MarchUtils::GetTroopsAt(const Coordinate& place) {
  // Marching troops pass this test as well, so the result already contains GetTroopsUnderWay().
  // With 300 marching and 500 arrived, that gives 300 and this 800; adding the two would count the
  // 300 twice.
  return CountTroopsOfAllies(place, [](MarchState state) { return state != MarchState::goHome; });
}

// Benefits apply once to the sum and rounding comes last: 17 units of load 3 make 51, and a
// benefit of 10 percent gives 56.1, so 56. Units without a unitCell add nothing.
double MarchUtils::GetTroopsTotalLoad(const std::vector<MarchUnitInfo>& troops, int64_t beastId) {
  int64_t load = 0;
  for (const MarchUnitInfo& unit : troops)
    if (unit.unitCell) load += unit.unitCell->Load * unit.count;
  return std::floor(WithBenefits("calc_army_load", static_cast<double>(load), beastId));
}

// The row goes through JSON as an array of one, the form that ReceiveData() gets here, stamped
// with the present server time. HandleDataChanges() has to follow the receipt, since it works on
// what was received.
void MarchUtils::SetMarchCell(const MarchDatabaseCell& marchCell) {
  Json rows = Json::Array();
  rows.Add(marchCell.ToJson());
  DBRefer::MarchDatabase().ReceiveData(rows, ServerTime::Instance().ServerTimestampInMilliseconds());
  DBRefer::MarchDatabase().HandleDataChanges();
}

// Call this while the row is marching or goHome; in other states both ends are computed with
// TileType::None. The values are stored, so a later change of state does not move the way.
MarchLocalCache MarchLocalCache::Calculate(const MarchDatabaseCell& march) {
  return {MarchUtils::CalculateStartPosition(march), MarchUtils::CalculateEndPosition(march),
          march.startLocation, march.endLocation};
}
