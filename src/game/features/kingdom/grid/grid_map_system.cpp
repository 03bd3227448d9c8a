// Streams kingdoms and blocks around the camera, and keeps the server informed.
#include "game/features/kingdom/grid/grid_map_system.h"

#include "engine/camera/camera.h"
#include "engine/time.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/event_manager.h"
#include "framework/service/quiet_request.h"
#include "framework/service/service_manager.h"
#include "game/base/common_constant.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/camera_utils.h"
#include "game/features/kingdom/grid/block_data.h"
#include "game/features/kingdom/tiles/map_tile_view.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "net/requests/map.h"

using engine::Vector3;

namespace {

// Keeps the blocks around the camera filled and tells the server which of them came and went. Each
// UpdateCamera picks the kingdoms, culls the blocks, swaps those that entered or left, processes
// tiles, sends a question and drops unseen objects, in that order. Blocks move between
// _visibleBlocks and _blockPool, while _blockOrder lists the visible places in culling order.
// Block names wait in _enter and _leave, move to the _askedTo lists with a question, and return
// from there if it fails. Initialize comes before the first step and Release after the last.
constexpr size_t BottomPlane = 2;
constexpr int32_t MarginTiles = 4;  // seen beyond the edges of the screen, both sides together

/// Lives as long as its question is under way, however that ends.
struct BlockQuestion {};

/// Who asked; the answer carries the request itself.
struct MapEnterKingdomBlockUserData {
  // Compared with the receiver and not followed, since that map may be gone when the answer
  // arrives.
  const GridMapSystem* sender;
  // Once Ask has returned, this copy is what keeps the question alive; the list below holds weak
  // references.
  std::shared_ptr<BlockQuestion> question;
};

/// Also those of a map that the player has left.
std::vector<std::weak_ptr<BlockQuestion>> questions;

// The list is shared by all grid maps, so a new map waits until the last question of the previous
// one has ended.
bool IsAnyQuestionUnderWay() {
  std::erase_if(questions, [](const auto& question) { return question.expired(); });
  return !questions.empty();
}

// Gives pairs of numbers, such as [[1, 5], [1, 6]] for blocks 5 and 6 of kingdom 1.
Json AsJson(const auto& blocks) {
  Json list = Json::Array();
  for (const auto& [kingdom, block] : blocks) list.Add(Json::Array({kingdom, block}));
  return list;
}

void AddOnce(auto& blocks, const auto& block) {
  if (std::ranges::find(blocks, block) == blocks.end()) blocks.push_back(block);
}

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
  // CullBlocks clamps to this size, so it has to be known before the first camera update.
  _worldDimension = MapUtils::CalculateWorldSize(static_cast<int32_t>(ModuleRefer::WorldModule().MaxKid));
  ServiceManager::Instance().AddResponseCallback(MapEnterKingdomBlockParameter::SERVICE_EVENT_NAME,
                                                 To<&GridMapSystem::OnMapEnterKingdomBlockCallback>(this));
}

void GridMapSystem::UpdateCamera(const engine::Camera& camera) {
  // The new number marks what is seen in this step; UpdateKingdoms drops kingdoms that still carry
  // an older one.
  ++_step;
  engine::Frustum planes = CameraUtils::CalculateFrustumWorldPlanes(camera);
  // Trees and towers rise into the picture from tiles just below it.
  planes[BottomPlane].distance += static_cast<float>(_staticTerrains.UnitsPerTileY);
  const AABB sight = CameraUtils::CalculateFrustomWorldAABB(camera, camera.nearDistance, camera.farDistance);
  UpdateKingdoms(sight);
  const StaticTerrainCollection& map = _staticTerrains;
  // Blocks and tiles are judged by this wider box, kingdoms by the narrower one.
  const AABB wider =
      sight.Expand(Vector3(MarginTiles * map.UnitsPerTileX, 0, MarginTiles * map.UnitsPerTileY));
  ProcessBlockVisibility(CullBlocks(wider, planes));
  const engine::Matrix view = camera.ProjectionMatrix() * camera.ViewMatrix();
  // Stores the new view and compares the old one with it in one go.
  const bool isOtherView = std::exchange(_lastView, view) != view;
  // The flag is exchanged first so that it is cleared even when the view has changed too; behind
  // the || it could be skipped and cause another pass in the next step. With the same view and
  // unchanged tiles the whole pass is saved.
  if (std::exchange(_haveTilesChanged, false) || isOtherView) {
    for (const WorldCoordinate& place : _blockOrder) _visibleBlocks.at(place)->Process(wider, planes, _step);
  }
  // Follows the block changes, so what entered and left in this step can share one question.
  SendRequests();
  UpdateBlockTiles();
}

void GridMapSystem::UpdateKingdoms(const AABB& sight) {
  const CellRange range = Cells(sight, _staticTerrains.UnitsPerMapX, _staticTerrains.UnitsPerMapY);
  range.ForEach([this](const WorldCoordinate& zone) {
    const auto [entry, isNew] = _visibleKingdoms.try_emplace(zone, zone, *this);
    entry->second.seenInStep = _step;
    if (isNew) entry->second.Show();
  });
  // Kingdoms are hidden in a pass of their own, before erase_if destroys their entries.
  for (auto& [zone, kingdom] : _visibleKingdoms) {
    if (kingdom.seenInStep != _step) kingdom.Hide();
  }
  std::erase_if(_visibleKingdoms, [this](const auto& entry) { return entry.second.seenInStep != _step; });
}

std::vector<WorldCoordinate> GridMapSystem::CullBlocks(const AABB& sight,
                                                       const engine::Frustum& planes) const {
  const MapDimensions& map = _staticTerrains;
  // Used for chunks first and then for their blocks, so a chunk out of sight spares the tests of
  // all its blocks.
  const auto isSeen = [&](const WorldCoordinate& cell, int32_t sizeX, int32_t sizeY) {
    return CameraUtils::IntersectFrustum(MapUtils::CalculateAABB(cell, sizeX, sizeY), sight, planes);
  };
  const CellRange& world = _worldDimension;
  // The world's upper bounds are exclusive and the chunk range is inclusive, hence the - 1: with 4
  // chunks per map and kingdoms from 0 to 3, the chunks run from 0 to 11. The max keeps an empty
  // world from giving an end before its start.
  const CellRange chunksOfWorld{map.ChunksPerMapX * world.xMin, map.ChunksPerMapY * world.yMin,
                                std::max(map.ChunksPerMapX * world.xMax - 1, map.ChunksPerMapX * world.xMin),
                                std::max(map.ChunksPerMapY * world.yMax - 1, map.ChunksPerMapY * world.yMin)};
  const CellRange chunks =
      MapUtils::ClampRange(Cells(sight, map.UnitsPerChunkX, map.UnitsPerChunkY), chunksOfWorld);
  const CellRange blocks = Cells(sight, map.UnitsPerBlockX, map.UnitsPerBlockY);

  std::vector<WorldCoordinate> seen;
  chunks.ForEach([&](const WorldCoordinate& chunk) {
    if (!isSeen(chunk, map.UnitsPerChunkX, map.UnitsPerChunkY)) return;
    const CellRange blocksOfChunk = MapUtils::CalculateRange(chunk, map.BlocksPerChunkX, map.BlocksPerChunkY);
    MapUtils::ClampRange(blocks, blocksOfChunk).ForEach([&](const WorldCoordinate& block) {
      // Blocks of a kingdom that isn't active are never entered, even in plain sight.
      if (isSeen(block, map.UnitsPerBlockX, map.UnitsPerBlockY) && IsKingdomActive(KingdomOf(block))) {
        seen.push_back(block);
      }
    });
  });
  return seen;
}

int32_t GridMapSystem::KingdomOf(const WorldCoordinate& block) const {
  const MapDimensions& map = _staticTerrains;
  // The kingdom is found from the block's first tile: with 10 tiles to a block, block 3 starts at
  // tile 30.
  return MapUtils::CalculateKingdomID(
      MapUtils::ScaleCoordinates(block, map.TilesPerBlockX, map.TilesPerBlockY), map);
}

void GridMapSystem::ProcessBlockVisibility(std::vector<WorldCoordinate> seen) {
  // Leaving comes first, so that the blocks given up here can serve the places entered below.
  // LeaveBlock doesn't touch _blockOrder, which keeps this loop valid.
  for (const WorldCoordinate& place : _blockOrder) {
    if (std::ranges::find(seen, place) == seen.end()) LeaveBlock(place);
  }
  for (const WorldCoordinate& place : seen) {
    if (!_visibleBlocks.contains(place)) EnterBlock(place);
  }
  _blockOrder = std::move(seen);
}

void GridMapSystem::EnterBlock(const WorldCoordinate& place) {
  // The pool grows by one block when it has run out.
  if (_blockPool.empty()) _blockPool.push_back(std::make_shared<BlockData>(*this));
  BlockData& block = *(_visibleBlocks[place] = std::move(_blockPool.back()));
  _blockPool.pop_back();
  // Must precede the naming below, which reads the kingdom and the id from the block.
  block.Reset(KingdomOf(place), place,
              MapUtils::CalculateAABB(place, _staticTerrains.UnitsPerBlockX, _staticTerrains.UnitsPerBlockY));
  AddOnce(_enter, BlockName(block.WorldID(), block.BlockID()));
  block.LoadTerrain();
}

void GridMapSystem::LeaveBlock(const WorldCoordinate& place) {
  // The place must be visible; the result isn't checked.
  const auto found = _visibleBlocks.find(place);
  const std::shared_ptr<BlockData> block = std::move(found->second);
  _visibleBlocks.erase(found);
  const BlockName name(block->WorldID(), block->BlockID());
  // A name still in _enter was not sent, so both notices cancel out. If it has already moved to
  // _askedToEnter, nothing is erased and the leaving is reported.
  if (std::erase(_enter, name) == 0) AddOnce(_leave, name);  // or the server has never heard of it
  block->Release();
  _blockPool.push_back(block);
}

/// One question at a time: if the older of two answers came last, it would take away what the newer one has
/// brought.
void GridMapSystem::SendRequests() {
  if (IsAnyQuestionUnderWay()) return;
  // OnMapEnterKingdomBlockCallback empties both lists, so names left over here show that it didn't
  // run.
  if (!_askedToEnter.empty() || !_askedToLeave.empty()) {  // it has ended without an answer
    AskAgainLater();
    RaiseEvent(KingdomEnterBlockEndEvent());
  }
  // After a failure just above, the time lies ahead, so the names wait for a later step.
  if (engine::Time::RealSinceStartup() >= _nextQuestionTime) Ask();
}

// Checks neither the pause nor a question under way; that is up to SendRequests, and Release calls
// it directly.
void GridMapSystem::Ask() {
  if (_enter.empty() && _leave.empty()) return;
  _askedToEnter = std::exchange(_enter, {});
  _askedToLeave = std::exchange(_leave, {});
  const auto question = std::make_shared<BlockQuestion>();
  questions.push_back(question);
  SendQuietly(MapEnterKingdomBlockParameter(AsJson(_askedToEnter), AsJson(_askedToLeave)),
              MapEnterKingdomBlockUserData{this, question});
  RaiseEvent(KingdomEnterBlockBeginEvent());
}

void GridMapSystem::AskAgainLater() {
  constexpr double Pause = 3;
  for (const BlockName& name : std::exchange(_askedToLeave, {})) AddOnce(_leave, name);
  for (const BlockName& name : std::exchange(_askedToEnter, {})) {
    // A block that went out of view meanwhile isn't entered again. Leavings are always repeated,
    // since the block itself isn't needed for them.
    if (FindBlock(name)) AddOnce(_enter, name);
  }
  // After a failure at second 10, the next question goes out at 13 or later.
  _nextQuestionTime = engine::Time::RealSinceStartup() + Pause;
}

BlockData* GridMapSystem::FindBlock(const BlockName& name) const {
  for (const auto& [place, block] : _visibleBlocks) {
    if (BlockName(block->WorldID(), block->BlockID()) == name) return block.get();
  }
  return nullptr;
}

void GridMapSystem::OnMapEnterKingdomBlockCallback(bool ok, const BaseServiceResponse& response) {
  const auto* asked = response.UserDataAs<MapEnterKingdomBlockUserData>();
  // The callback is registered for the service as a whole, so answers to other maps or other
  // senders can arrive here.
  if (!asked || asked->sender != this) return;
  // This empties both lists, so after a refusal the loop below marks nothing as loaded.
  if (!ok) AskAgainLater();
  _askedToLeave.clear();
  for (const BlockName& name : std::exchange(_askedToEnter, {})) {
    // Blocks that left while the question was under way are skipped.
    if (BlockData* block = FindBlock(name)) block->MarkDynamicLoaded();
  }
  RaiseEvent(KingdomEnterBlockEndEvent());  // also after a refusal: nothing is loading any more
}

// Queues no leavings, unlike LeaveBlock. Places still in sight are entered afresh by the next
// UpdateCamera.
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
  for (auto& [zone, kingdom] : _visibleKingdoms) kingdom.Hide();
  _visibleKingdoms.clear();
  for (const WorldCoordinate& place : _blockOrder) LeaveBlock(place);
  _blockOrder.clear();
  for (auto& [data, tile] : _blockTiles) tile->Hide();
  _blockTiles.clear();
  // Sends the leavings gathered above at once, as no later step will do it. The lists are then
  // cleared because no answer is awaited.
  Ask();
  _askedToEnter.clear();
  _askedToLeave.clear();
  ServiceManager::Instance().RemoveResponseCallback(MapEnterKingdomBlockParameter::SERVICE_EVENT_NAME,
                                                    To<&GridMapSystem::OnMapEnterKingdomBlockCallback>(this));
  _blockPool.clear();
}

bool GridMapSystem::IsVisibleBlocksLoaded() const {
  // Without blocks all_of would be true, hence the first test. Loaded is 3, the terrain's bit 1
  // together with the server's bit 2, so both must have arrived.
  return !_visibleBlocks.empty() && std::ranges::all_of(_visibleBlocks, [](const auto& entry) {
    return entry.second->State() == BlockData::Loaded;
  });
}

bool GridMapSystem::IsKingdomActive(int32_t kingdomID) const {
  return ModuleRefer::WorldModule().IsKingdomActive(kingdomID);
}

std::vector<BlockData*> GridMapSystem::VisibleBlocks() const {
  std::vector<BlockData*> blocks;
  // Follows the culling order rather than that of the map. Each place listed must have its entry,
  // or at() throws.
  for (const WorldCoordinate& place : _blockOrder) blocks.push_back(_visibleBlocks.at(place).get());
  return blocks;
}

int32_t GridMapSystem::BlockIDOf(const WorldCoordinate& blockCoords) const {
  const StaticTerrainCollection& map = _staticTerrains;
  // Takes off whole kingdoms: with 4 blocks per map, block X 6 becomes 2. Ids therefore repeat
  // between kingdoms, and a BlockName pairs them with the kingdom.
  const WorldCoordinate place =
      MapUtils::CalculateRelativeCoordinate(blockCoords, map.BlocksPerMapX, map.BlocksPerMapY);
  return MapUtils::CalculateBlockID(place.X, place.Y, map.BlocksPerMapX);
}
