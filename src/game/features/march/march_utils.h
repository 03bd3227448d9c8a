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
#include "util/coordinate.h"

struct MapDimensions;
struct MapMarchParam;

namespace MarchUtils {

/// A march to a place of the kingdom map. `marchType` is one of MarchDatabaseCell::EnumType.
std::shared_ptr<MapMarchParam> GenerateStartMarchParameter(const Coordinate& location, int32_t marchType,
                                                           int32_t resourceType, int64_t resourceId);

bool IsPvP(MarchDatabaseCell::EnumType type, TileType target);
bool IsPvE(MarchDatabaseCell::EnumType type, TileType target);
/// A wonder is defended by monsters except while players fight for it.
bool IsWonderPvE(TileType target, int64_t kid, int32_t x, int32_t y);

/// The slowest kind of troops counts; 1 without troops.
float CalculateArmyPvPSpeed(const std::vector<int32_t>& unitStatsIds);
float CalculateArmyPvESpeed(const std::vector<int32_t>& unitStatsIds);
float GetTradeSpeed();
/// Seconds between two places of the scene; black earth slows the troops down.
float CalculateMarchTime(int32_t kid, engine::Vector3 start, engine::Vector3 end, const MapDimensions& map,
                         float speed);

// Of a march that is under way.
/// Where its present way begins and ends in the scene.
engine::Vector3 CalculateStartPosition(const MarchDatabaseCell& march);
engine::Vector3 CalculateEndPosition(const MarchDatabaseCell& march);
/// 0 to 1; 0 for troops that stay where they are.
float GetTimerProgress(const std::shared_ptr<MarchDatabaseCell>& cell);
/// The time that is left, or where the troops stay.
std::string GetTimerClock(const std::shared_ptr<MarchDatabaseCell>& cell);
/// Green for friends, red for who attacks them, white for all others.
engine::Color GetMarchPathColor(const MarchDatabaseCell& march);

/// Whether two segments meet, also when they only touch.
bool CheckCross(engine::Vector2 a1, engine::Vector2 a2, engine::Vector2 b1, engine::Vector2 b2);
/// What troops can carry, with all benefits.
double GetTroopsTotalLoad(const std::vector<MarchUnitInfo>& troops);

}  // namespace MarchUtils
