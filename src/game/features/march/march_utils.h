// MarchUtils: how fast troops march, how long a way takes, and what marches are made of.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/db/march.h"
#include "data/tile_type.h"
#include "engine/math.h"
#include "engine/render/color.h"
#include "game/features/march/parameters.h"
#include "util/coordinate.h"

struct MapDimensions;
struct MapMarchParam;

/// One way of a march as it was at some moment, whatever its row does later.
struct MarchLocalCache {
  engine::Vector3 startPosition{0};
  engine::Vector3 endPosition{0};
  Coordinate startLocation;
  Coordinate endLocation;

  static MarchLocalCache Calculate(const MarchDatabaseCell& march);
  engine::Vector3 Direction() const { return endPosition - startPosition; }
};

namespace MarchUtils {

// What the troop selection is opened with for a march to a place of the kingdom map.
std::shared_ptr<MapMarchParam> GenerateStartMarchParameter(const Coordinate& location,
                                                           MarchDatabaseCell::EnumType marchType,
                                                           TileType type, int64_t id);
std::shared_ptr<MapMarchParam> GenerateStartMarchParameter(const Coordinate& location,
                                                           MarchDatabaseCell::EnumType marchType,
                                                           MarchDatabaseCell::EnumSubType marchSubType,
                                                           TileType type, int64_t id);
std::shared_ptr<MapMarchParam> GenerateSuperMineMarchParameter(const Coordinate& location,
                                                               MarchDatabaseCell::EnumType marchType,
                                                               MarchDatabaseCell::EnumSubType marchSubType,
                                                               TileType type, int64_t id);

bool IsPvP(MarchDatabaseCell::EnumType type, TileType target);
bool IsPvE(MarchDatabaseCell::EnumType type, TileType target);
/// A wonder is defended by monsters except while players fight for it.
bool IsWonderPvE(TileType target, int64_t kid, int32_t x, int32_t y);

/// A value of a march with the player's benefits, and those of the beast that leads it unless that is 0.
double WithBenefits(const char* calculation, double value, int64_t beastId);
/// The slowest kind of troops counts; 1 without troops.
float CalculateArmyPvPSpeed(const std::vector<int32_t>& unitStatsIds, int64_t beastId = 0);
float CalculateArmyPvESpeed(const std::vector<int32_t>& unitStatsIds, int64_t beastId = 0);
float GetTradeSpeed();
/// Seconds between two places of the scene; black earth slows the troops down.
float CalculateMarchTime(int32_t kid, engine::Vector3 start, engine::Vector3 end, const MapDimensions& map,
                         float speed);

/// The middle of what stands at a place; `id` tells the size of a monster.
engine::Vector3 CenterOfThing(const Coordinate& location, TileType type, int64_t id);

// Of a march that is under way.
/// Where its present way begins and ends in the scene.
engine::Vector3 CalculateStartPosition(const MarchDatabaseCell& march);
engine::Vector3 CalculateEndPosition(const MarchDatabaseCell& march);
/// 0 to 1; 0 for troops that stay where they are.
float GetTimerProgress(const MarchRow& cell);
/// The time that is left, or where the troops stay.
std::string GetTimerClock(const MarchRow& cell);
/// Turns the view to the march, or to the place where it stays, and opens its menu.
void MarchGoto(const MarchRow& cell);
/// Green for friends, red for who attacks them, white for all others.
engine::Color GetMarchPathColor(const MarchDatabaseCell& march);

/// Whether two segments meet, also when they only touch.
bool CheckCross(engine::Vector2 a1, engine::Vector2 a2, engine::Vector2 b1, engine::Vector2 b2);
/// Whether a way touches the block whose first tile is (startX, startY), counted over all kingdoms.
bool CheckMarchAgainstBlock(const MarchLocalCache& way, int32_t startX, int32_t startY,
                            const MapDimensions& map);

/// Rows that are missing count as 0.
int64_t GetTroopsTotal(const std::vector<MarchRow>& rows);
/// The values are ids of marches.
int64_t GetTroopsTotal(const OrderedMap<int64_t, int64_t>& troops);
/// Of the members of a war, each of which has a MarchCell().
template <class Member>
int64_t GetTroopsTotal(const std::vector<std::shared_ptr<Member>>& members) {
  int64_t total = 0;
  for (const auto& member : members) {
    total += member->MarchCell() ? member->MarchCell()->GetTroopCount() : 0;
  }
  return total;
}
/// Of the player's alliance, on their way to a place that it holds: room is kept for them there.
int64_t GetTroopsUnderWay(const Coordinate& place);
/// With those that are there already.
int64_t GetTroopsAt(const Coordinate& place);
/// What troops can carry, with all benefits.
double GetTroopsTotalLoad(const std::vector<MarchUnitInfo>& troops, int64_t beastId = 0);

/// Puts a row into the table of marches as if the server had sent it.
void SetMarchCell(const MarchDatabaseCell& marchCell);

}  // namespace MarchUtils
