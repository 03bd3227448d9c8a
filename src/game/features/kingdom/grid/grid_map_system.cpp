#include "game/features/kingdom/grid/grid_map_system.h"

#include <limits>

#include "engine/camera/camera.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/event_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/common_constant.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/camera_utils.h"
#include "game/features/kingdom/grid/block_data.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"
#include "game/features/kingdom/tiles/map_tile_view.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "net/requests/map.h"

using engine::Vector3;

namespace {

constexpr size_t kBottomPlane = 2;
constexpr int32_t kMarginTiles = 4;  // seen beyond the edges of the screen, both sides together

/// Who asked; the answer carries the request itself.
struct MapEnterKingdomBlockUserData {
  const GridMapSystem* sender;
};

CellRange Cells(const AABB& sight, int32_t sizeX, int32_t sizeY) {
  return MapUtils::CalculateRangeFromAABB(sight, sizeX, sizeY);
}

}  // namespace

GridMapSystem::GridMapSystem(const StaticTerrainCollection& terrains,
                             std::unique_ptr<IMapTileViewFactory> factory, std::string terrainPath,
                             engine::Transform& parent)
    : _staticTerrains(terrains),
      _factory(std::move(factory)),
      _terrainPath(std::move(terrainPath)),
      _parent(&parent) {}

GridMapSystem::~GridMapSystem() = default;

GameObjectPool& GridMapSystem::Pool() {
  return GameObjectPoolManager::Instance().GetPool(PoolUsage::MAP);
}

void GridMapSystem::Initialize() {
  _worldDimension = MapUtils::CalculateWorldSize(static_cast<int32_t>(ModuleRefer::WorldModule().MaxKid));
  ServiceManager::Instance().AddResponseCallback(MapEnterKingdomBlockParameter::SERVICE_EVENT_NAME,
                                                 To<&GridMapSystem::OnMapEnterKingdomBlockCallback>(this));
}

void GridMapSystem::UpdateCamera(const engine::Camera& camera) {
  ++_step;
  engine::Frustum planes = CameraUtils::CalculateFrustumWorldPlanes(camera);
  // Trees and towers rise into the picture from tiles just below it.
  planes[kBottomPlane].distance += static_cast<float>(_staticTerrains.UnitsPerTileY);
  const AABB sight = CameraUtils::CalculateFrustomWorldAABB(camera, camera.nearDistance, camera.farDistance);
  UpdateKingdoms(sight);
  const StaticTerrainCollection& map = _staticTerrains;
  const AABB wider =
      sight.Expand(Vector3(kMarginTiles * map.UnitsPerTileX, 0, kMarginTiles * map.UnitsPerTileY));
  UpdateBlocks(wider, planes);
  for (const WorldCoordinate& place : _blockOrder) _visibleBlocks.at(place)->Process(wider, planes, _step);
  SendRequests();
  UpdateBlockTiles();
}

void GridMapSystem::UpdateKingdoms(const AABB& sight) {
  const CellRange range = Cells(sight, _staticTerrains.UnitsPerMapX, _staticTerrains.UnitsPerMapY);
  for (int32_t x = range.xMin; x <= range.xMax; ++x)
    for (int32_t y = range.yMin; y <= range.yMax; ++y) {
      const auto [place, isNew] = _visibleKingdoms.try_emplace({x, y});
      place->second.seenInStep = _step;
      if (!isNew) continue;
      if (engine::SceneObject* ground = Pool().Create(_staticTerrains.GroundPrefab, Parent())) {
        ground->Place().SetLocalPosition(KingdomBounds({x, y}).min);
        place->second.ground = ground;
      }
    }
  std::erase_if(_visibleKingdoms, [this](const auto& entry) {
    if (entry.second.seenInStep == _step) return false;
    HideKingdom(entry.second);
    return true;
  });
}

void GridMapSystem::HideKingdom(const Kingdom& kingdom) const {
  Pool().Destroy(kingdom.ground.Get());
}

AABB GridMapSystem::KingdomBounds(const WorldCoordinate& zone) const {
  return MapUtils::CalculateAABB(zone, _staticTerrains.UnitsPerMapX, _staticTerrains.UnitsPerMapY);
}

void GridMapSystem::UpdateBlocks(const AABB& sight, const engine::Frustum& planes) {
  const StaticTerrainCollection& map = _staticTerrains;
  const auto isSeen = [&](const AABB& box) { return CameraUtils::IntersectFrustum(box, sight, planes); };
  std::vector<WorldCoordinate> seen;
  const auto visitChunk = [&](const WorldCoordinate& chunk) {
    if (!isSeen(MapUtils::CalculateAABB(chunk, map.UnitsPerChunkX, map.UnitsPerChunkY))) return;
    const int32_t firstX = chunk.X * map.BlocksPerChunkX, firstY = chunk.Y * map.BlocksPerChunkY;
    const CellRange blocks =
        Cells(sight, map.UnitsPerBlockX, map.UnitsPerBlockY)
            .ClampedTo({firstX, firstY, firstX + map.BlocksPerChunkX - 1, firstY + map.BlocksPerChunkY - 1});
    for (int32_t x = blocks.xMin; x <= blocks.xMax; ++x)
      for (int32_t y = blocks.yMin; y <= blocks.yMax; ++y)
        if (isSeen(MapUtils::CalculateAABB({x, y}, map.UnitsPerBlockX, map.UnitsPerBlockY)))
          seen.emplace_back(x, y);
  };
  // The world's last chunks bound the view.
  const CellRange& world = _worldDimension;
  const CellRange chunks =
      Cells(sight, map.UnitsPerChunkX, map.UnitsPerChunkY)
          .ClampedTo({map.ChunksPerMapX * world.xMin, map.ChunksPerMapY * world.yMin,
                      std::max(map.ChunksPerMapX * world.xMax - 1, map.ChunksPerMapX * world.xMin),
                      std::max(map.ChunksPerMapY * world.yMax - 1, map.ChunksPerMapY * world.yMin)});
  for (int32_t x = chunks.xMin; x <= chunks.xMax; ++x)
    for (int32_t y = chunks.yMin; y <= chunks.yMax; ++y) visitChunk({x, y});

  const auto kingdomOf = [&map](const WorldCoordinate& block) {
    return HelixArrayCalaculater::GetIndex(MapUtils::CalculateZoneCoordinate(block.X, map.BlocksPerMapX),
                                           MapUtils::CalculateZoneCoordinate(block.Y, map.BlocksPerMapY));
  };
  std::erase_if(seen, [&](const WorldCoordinate& block) { return !IsKingdomActive(kingdomOf(block)); });

  for (const WorldCoordinate& place : seen)
    if (const auto known = _visibleBlocks.find(place); known != _visibleBlocks.end())
      known->second->seenInStep = _step;
  for (const WorldCoordinate& place : _blockOrder)
    if (_visibleBlocks.at(place)->seenInStep != _step) LeaveBlock(place);
  for (const WorldCoordinate& place : seen) {
    if (_visibleBlocks.contains(place)) continue;
    std::shared_ptr<BlockData> block;
    if (_blockPool.empty()) {
      block = std::make_shared<BlockData>(*this);
    } else {
      block = std::move(_blockPool.back());
      _blockPool.pop_back();
    }
    block->Reset(kingdomOf(place), place,
                 MapUtils::CalculateAABB(place, map.UnitsPerBlockX, map.UnitsPerBlockY));
    block->seenInStep = _step;
    _enter.Add(Json::Array({block->WorldID(), block->BlockID()}));
    _visibleBlocks.emplace(place, block);
    block->LoadTerrain();
  }
  _blockOrder = std::move(seen);
}

void GridMapSystem::LeaveBlock(const WorldCoordinate& place) {
  const auto found = _visibleBlocks.find(place);
  const std::shared_ptr<BlockData> block = std::move(found->second);
  _visibleBlocks.erase(found);
  _leave.Add(Json::Array({block->WorldID(), block->BlockID()}));
  block->Release();
  _blockPool.push_back(block);
}

void GridMapSystem::SendRequests() {
  if (_enter.Size() == 0 && _leave.Size() == 0) return;
  ServiceManager::Instance().Send(
      std::make_shared<MapEnterKingdomBlockParameter>(std::exchange(_enter, Json::Array()),
                                                      std::exchange(_leave, Json::Array())),
      {}, MapEnterKingdomBlockUserData{this});
  EventManager::Instance().TriggerEvent(KingdomEnterBlockBeginEvent());
}

void GridMapSystem::OnMapEnterKingdomBlockCallback(bool ok, const BaseServiceResponse& response) {
  const auto* asked = response.UserDataAs<MapEnterKingdomBlockUserData>();
  const auto request = response.ParamAs<MapEnterKingdomBlockParameter>();
  if (!ok || !asked || asked->sender != this || !request) return;
  for (const Json& entry : request->enter.Items())
    for (const auto& [place, block] : _visibleBlocks)
      if (block->WorldID() == entry[0].AsInt() && block->BlockID() == entry[1].AsInt())
        block->MarkDynamicLoaded();
  EventManager::Instance().TriggerEvent(KingdomEnterBlockEndEvent());
}

void GridMapSystem::ClearAllBlocks() {
  for (const WorldCoordinate& place : _blockOrder) {
    const std::shared_ptr<BlockData>& block = _visibleBlocks.at(place);
    block->Release();
    _blockPool.push_back(block);
  }
  _visibleBlocks.clear();
  _blockOrder.clear();
}

void GridMapSystem::Release() {
  for (auto& [zone, kingdom] : _visibleKingdoms) HideKingdom(kingdom);
  _visibleKingdoms.clear();
  _enter = Json::Array();
  _leave = Json::Array();
  for (const WorldCoordinate& place : _blockOrder) LeaveBlock(place);
  _blockOrder.clear();
  for (auto& [data, tile] : _blockTiles) tile->Hide();
  _blockTiles.clear();
  SendRequests();
  ServiceManager::Instance().RemoveResponseCallback(MapEnterKingdomBlockParameter::SERVICE_EVENT_NAME,
                                                    To<&GridMapSystem::OnMapEnterKingdomBlockCallback>(this));
  _blockPool.clear();
}

bool GridMapSystem::IsVisibleBlocksLoaded() const {
  return !_visibleBlocks.empty() && std::ranges::all_of(_visibleBlocks, [](const auto& entry) {
    return entry.second->State() == BlockData::Loaded;
  });
}

bool GridMapSystem::IsKingdomActive(int32_t kingdomID) const {
  return ModuleRefer::WorldModule().IsKingdomActive(kingdomID);
}

std::vector<BlockData*> GridMapSystem::VisibleBlocks() const {
  std::vector<BlockData*> blocks;
  for (const WorldCoordinate& place : _blockOrder) blocks.push_back(_visibleBlocks.at(place).get());
  return blocks;
}

int32_t GridMapSystem::BlockIDOf(const WorldCoordinate& blockCoords) const {
  const StaticTerrainCollection& map = _staticTerrains;
  const WorldCoordinate place =
      MapUtils::CalculateRelativeCoordinate(blockCoords, map.BlocksPerMapX, map.BlocksPerMapY);
  return MapUtils::CalculateBlockID(place.X, place.Y, map.BlocksPerMapX);
}

WorldCoordinate GridMapSystem::GetWorldCoordinateAt(const Coordinate& location) const {
  return MapUtils::ConvertTileCoordinateToWorldCoordinate(location, _staticTerrains);
}

MapTile* GridMapSystem::GetTileAt(const WorldCoordinate& tile) const {
  const auto found =
      _visibleBlocks.find({MapUtils::CalculateZoneCoordinate(tile.X, _staticTerrains.TilesPerBlockX),
                           MapUtils::CalculateZoneCoordinate(tile.Y, _staticTerrains.TilesPerBlockY)});
  if (found == _visibleBlocks.end()) return nullptr;
  BlockData& block = *found->second;
  return &block.GetTileAt(tile.X - block.StartX(), tile.Y - block.StartY());
}

MapTile* GridMapSystem::GetReferenceAt(const WorldCoordinate& tileCoords) const {
  MapTile* tile = GetTileAt(tileCoords);
  if (!tile || !tile->UseReference()) return tile;
  return GetTileAt(Coordinate(tile->Location().K, tile->ReferenceX, tile->ReferenceY));
}

namespace {

/// The nearest of what the blocks of one kingdom offer.
template <class Search>
MapTile* NearestIn(const std::vector<BlockData*>& blocks, const Coordinate& location,
                   const WorldCoordinate& place, Search search) {
  MapTile* nearest = nullptr;
  for (BlockData* block : blocks) {
    if (block->WorldID() != location.K) continue;
    MapTile* tile = search(*block);
    if (tile && (!nearest || WorldCoordinate::DistanceSquared(place, tile->TileCoords()) <
                                 WorldCoordinate::DistanceSquared(place, nearest->TileCoords())))
      nearest = tile;
  }
  return nearest;
}

}  // namespace

MapTile* GridMapSystem::GetSingleNearMonster(const Coordinate& location) const {
  return NearestIn(VisibleBlocks(), location, GetWorldCoordinateAt(location),
                   [&](BlockData& block) { return block.GetSingleNearMonster(location); });
}

MapTile* GridMapSystem::GetSingleNearBlank(const Coordinate& location, float minDistanceSquare) const {
  return NearestIn(VisibleBlocks(), location, GetWorldCoordinateAt(location),
                   [&](BlockData& block) { return block.GetSingleNearBlank(location, minDistanceSquare); });
}

Vector3 GridMapSystem::GetClosestPoint(Vector3 position) const {
  Vector3 closest(0);
  float best = std::numeric_limits<float>::max();
  for (const auto& [zone, kingdom] : _visibleKingdoms) {
    if (!IsKingdomActive(HelixArrayCalaculater::GetIndex(zone.X, zone.Y))) continue;
    const AABB bounds = KingdomBounds(zone);
    const Vector3 point = glm::clamp(position, bounds.min, bounds.max);
    const float distance = glm::distance(point, position);
    if (distance < best) {
      best = distance;
      closest = point;
    }
  }
  return closest;
}

void GridMapSystem::RemoveBlockTile(const DataObject& data) {
  const auto found = _blockTiles.find(data.Identity());
  if (found == _blockTiles.end()) return;
  found->second->Hide();
  _blockTiles.erase(found);
}

bool GridMapSystem::IntersectsBlocks(const AABB& box) const {
  return std::ranges::any_of(
      _visibleBlocks, [&box](const auto& block) { return block.second->BoundingBox().Intersects(box); });
}

void GridMapSystem::UpdateBlockTiles() {
  std::erase_if(_blockTiles, [this](const auto& entry) {
    const bool isSeen = IntersectsBlocks(entry.second->BoundingBox());
    if (!isSeen) entry.second->Hide();
    return !isSeen;
  });
}
