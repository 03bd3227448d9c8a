// The buildings of a player's city, and the tasks that run in them.
#pragma once

#include <string_view>
#include <vector>

#include "server/db/city_tile.h"
#include "server/features/hud/jobs.h"
#include "server/rules/deeds.h"
#include "server/table/buildings.h"

namespace server {

constexpr int64_t LockedBuilding = 1;  // a status of city_tile

namespace deed {
inline constexpr DeedKind Rebuilds{"rebuilds"};  // the slot of a building that is about to change; 1
}

/// Null when the type has no such level.
const table::Buildings* BuildingLevel(int64_t typeId, int64_t level);

/// Refuses an empty slot.
const db::CityTile& BuildingIn(Call& call, int64_t slot);
/// Refuses unless a building of this type stands there that is ready and has no task.
const db::CityTile& IdleBuildingIn(Call& call, int64_t slot, int64_t typeId);
/// The highest building of a type, such as "university"; null without one.
const db::CityTile* BestBuilding(Call& call, std::string_view type);
int64_t StrongholdLevel(Call& call);
/// Refuses while a row of function_open waits for a higher stronghold or a deeper dungeon.
void RequireFeature(Call& call, std::string_view feature);
/// Whether for each of these rows of the table buildings one as high stands in the city.
bool HasBuildings(Call& call, const std::vector<int64_t>& levels);
/// Neither locked nor in the hands of a builder.
bool IsReady(const db::CityTile& building);

/// Puts a finished building into a slot, in place of what was there, with its benefits and power.
void SetBuilding(Call& call, int64_t slot, const table::Buildings& level);

/// Starts a job that occupies a building until it is finished or cancelled, and gives its id.
int64_t StartTask(Call& call, const db::CityTile& building, JobKind kind, int64_t seconds, Json trace);
/// Refuses unless a task of this kind runs in the slot.
const db::UserJob& TaskIn(Call& call, int64_t slot, JobKind kind);

/// What a task has brought waits in its building until the player collects it.
void LeaveInBuilding(Call& call, int64_t slot, const Amounts& goods);
/// Takes out what waits there and is of the wanted sort. Refuses when there is nothing.
Amounts TakeFromBuilding(Call& call, int64_t slot, bool (*isWanted)(int64_t id));

}  // namespace server
