// What is attacked, as members of a war: written once for rallies and single marches.
#pragma once

#include "game/features/military/wars/war_data.h"

class BlockTileConfigCell;
class KingdomMapDatabaseCell;
class MiniWonderConfigConfigCell;
class NpcMonsterConfigCell;

namespace WarTargets {

/// What the client knows of a place; null for nothing.
std::shared_ptr<KingdomMapDatabaseCell> TileAt(const Coordinate& location);
/// They stand at the same places in every kingdom; null for any other place.
const MiniWonderConfigConfigCell* MiniWonderAt(const Coordinate& location);
/// A player's name and pictures; without his row nothing changes.
void ShowPlayer(WarMember& member, int64_t uid);
void ShowNpc(WarMember& member, const NpcMonsterConfigCell* npc);
void ShowPlace(WarMember& member, const BlockTileConfigCell* place);
WarMember At(const Coordinate& location);

// The building, its name and its picture; then its owner, if the client knows one.
WarMember Fortress(const Coordinate& location, int64_t buildingId, int64_t owner);
WarMember MiniWonder(const Coordinate& location, int64_t owner);
WarMember SuperMine(const Coordinate& location, int64_t owner);
/// The monster that holds a throne or one of its towers.
WarMember KingdomWarMonster(const Coordinate& location, int32_t tileType, int64_t towerId);
WarMember RebelWave(int64_t uid, const Coordinate& location);

}  // namespace WarTargets

namespace RallyDataUtils {

WarMember CreateMember(const RallyDatabaseCell& rally, int64_t uid, int64_t marchId, bool isDefense);
WarMember CreateMember(const MarchDatabaseCell& march, int64_t uid, int64_t marchId, bool isDefense);
/// How many places the player's own rallies have.
int32_t GetPvpRallySlotMax();

}  // namespace RallyDataUtils
