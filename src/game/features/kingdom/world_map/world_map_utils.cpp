// The layout of the board.
#include "game/features/kingdom/world_map/world_map_utils.h"

#include "game/base/module_refer.h"
#include "game/features/kingdom/map_utils.h"
#include "game/shell/goto_utils.h"

namespace {

// content/features/kingdom/generate_world_map.py lays its roads between the same places.
constexpr engine::Vector2 posInGroup[] = {{0, 0},           {3.938f, -0.302f}, {7.246f, -0.908f},
                                          {0.883f, 3.089f}, {3.362f, 3.251f},  {5.66f, 3.095f},
                                          {0.514f, 6.248f}, {3.7f, 5.96f},     {6.41f, 6.72f}};

}  // namespace

// Splits the coordinate into a group and a place within it, and places count row by row. With
// three tiles across, column 1 of row 2 is place 7, which lies at (3.7, 5.96) from the group's
// origin. The table has nine entries, so a group can't hold more tiles than that.
engine::Vector3 WorldMapUtils::GetPosition(int32_t coordinateX, int32_t coordinateY) {
  const engine::Vector2 group(GetGroupIndexX(coordinateX), GetGroupIndexY(coordinateY));
  const int32_t place = GetTileYInGroup(coordinateY) * TilesInGroupX + GetTileXInGroup(coordinateX);
  return {group * engine::Vector2(GroupLengthX, GroupLengthY) + posInGroup[place], 0};
}

int32_t WorldMapUtils::GetGroupIndexX(int32_t coordinateX) {
  return MapUtils::CalculateZoneCoordinate(static_cast<float>(coordinateX), TilesInGroupX);
}

int32_t WorldMapUtils::GetGroupIndexY(int32_t coordinateY) {
  return MapUtils::CalculateZoneCoordinate(static_cast<float>(coordinateY), TilesInGroupY);
}

// Stays in the table's range only if the group index rounds down: with three tiles across,
// coordinate -1 belongs to group -1 and gives -1 + 3 = 2.
int32_t WorldMapUtils::GetTileXInGroup(int32_t coordinateX) {
  return coordinateX - TilesInGroupX * GetGroupIndexX(coordinateX);
}

int32_t WorldMapUtils::GetTileYInGroup(int32_t coordinateY) {
  return coordinateY - TilesInGroupY * GetGroupIndexY(coordinateY);
}

// Portraits count from 0 and pictures from 1, so 0 gives worldmap_stronghold_1.
std::string WorldMapUtils::GetCityImagePath(int32_t portraint) {
  return "worldmap_stronghold_" + std::to_string(portraint + 1);
}

void WorldMapUtils::GotoKingdom(int32_t kid) {
  const MapDimensions& map = ModuleRefer::StaticMapDataModule().Terrains();
  // Aims at the middle tile, using the same map dimensions for whichever kingdom is given.
  GotoUtils::GotoMapLocation({kid, map.TilesPerMapX / 2, map.TilesPerMapY / 2});
}
