/*
 * Owns one march object per march_id, and a second index that leads from a rally to its attacking
 * march. UpdateMarch makes marches from rows, Tick moves them on, and MarkDelete only queues a
 * row, which the end of a Tick then hands to DeleteMarchAtOnce. The rally index holds ids, not
 * pointers, so a lookup goes on through the main map. Code that walks that map must not remove
 * from it, which is what the queue is for.
 */
#include "game/features/march/map/march_system.h"

#include "game/base/event_constant.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_refer.h"
#include "game/base/push_constant.h"
#include "game/features/kingdom/grid/block_data.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/march/map/march.h"
#include "game/features/player/player_module.h"

MarchSystem::MarchSystem(engine::Camera* camera, GridMapSystem& gridMap, engine::Transform& parent)
    : _camera(camera), _gridMap(gridMap), _parent(&parent) {}

// Defined here because the header only declares March, and destroying the map of unique pointers
// needs the whole type.
MarchSystem::~MarchSystem() = default;

void MarchSystem::Initialize() {
  _listeners.Event<KingdomEnterBlockBeginEvent>(&MarchSystem::ClearThirdPartyMarches);
  _listeners.Event(EventConstant::JOIN_ALLIANCE, &MarchSystem::RenewPaths);
  _listeners.Event(EventConstant::LEAVE_ALLIANCE, &MarchSystem::RenewPaths);
  const std::pair<const char*, MarchResult> results[] = {{PushConstant::MARCH_WIN, MarchResult::Win},
                                                         {PushConstant::MARCH_DEFEAT, MarchResult::Defeat},
                                                         {PushConstant::MARCH_RETURN, MarchResult::Return}};
  for (const auto& entry : results) {
    // The result is copied into the handler, since the array is gone once Initialize returns.
    _listeners.Push(entry.first, [this, result = entry.second](const Json& payload) {
      if (March* march = GetMarch(payload["march_id"].AsLong())) {
        march->SetResult(result);
      }
    });
  }
}

void MarchSystem::Release() {
  _listeners.End();
  ClearAllMarches();
}

void MarchSystem::Tick(float delta) {
  for (const auto& [id, march] : _marches) {
    march->Tick(delta);
  }
  // The queue is swapped for an empty one first, so a row marked during these deletions waits for
  // the next tick. The second deletion of a row marked twice finds no march and does nothing.
  for (const MarchRow& row : std::exchange(_toRemove, {})) {
    DeleteMarchAtOnce(row);
  }
}

void MarchSystem::UpdateMarch(const MarchRow& row) {
  if (const March* known = GetMarch(row->march_id);
      known && known->MarchCell() == row && !known->HasNewHome()) {
    return;
  }
  DeleteMarchAtOnce(row);  // or one that the client has lost from sight since, and sees again
  // Assigning over an old march would destroy it without calling its Release, hence the deletion
  // above.
  _marches[row->march_id] = std::make_unique<March>(row, *this);
  if (IsRallyAttack(*row)) {
    _rallyAttacks[row->rally_id] = row->march_id;
  }
}

void MarchSystem::DeleteMarch(const MarchRow& row) {
  // Only the state of the shared row changes; the march stays in the map until it is marked or
  // deleted at once.
  row->state = MarchDatabaseCell::EnumState::done;
}

void MarchSystem::DeleteMarchAtOnce(const MarchRow& row) {
  // Extracting takes the march out of the map before its Release runs, so lookups no longer find
  // it, yet the node keeps it alive until the block ends. An unknown id gives an empty node.
  if (const auto removed = _marches.extract(row->march_id)) {
    removed.mapped()->Release();
    _rallyAttacks.erase(row->rally_id);
  }
}

void MarchSystem::MarkDelete(const March& march) {
  _toRemove.push_back(march.MarchCell());
}

void MarchSystem::RenewPaths() {
  for (const auto& [id, march] : _marches) {
    march->View().RenewMarchPath();
  }
}

void MarchSystem::ClearThirdPartyMarches() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  for (const auto& [id, march] : _marches) {
    if (!march->MarchCell()->IsOurRelatedMarch(player.Uid(), player.AllianceID()) && !IsInView(*march)) {
      MarkDelete(*march);
    }
  }
}

bool MarchSystem::IsInView(const March& march) const {
  const auto way = MarchLocalCache::Calculate(*march.MarchCell());
  // With no visible blocks nothing counts as in view, and then all marches of strangers are
  // marked.
  return std::ranges::any_of(_gridMap.VisibleBlocks(), [&](const BlockData* block) {
    return MarchUtils::CheckMarchAgainstBlock(way, block->StartX(), block->StartY(),
                                              _gridMap.StaticTerrains());
  });
}

void MarchSystem::ClearAllMarches() {
  for (const auto& [id, march] : std::exchange(_marches, {})) {
    march->Release();
  }
  _rallyAttacks.clear();
  _toRemove.clear();
}

March* MarchSystem::GetMarch(int64_t marchId) const {
  const auto found = _marches.find(marchId);
  return found == _marches.end() ? nullptr : found->second.get();
}

March* MarchSystem::GetRallyAttackMarch(int64_t rallyId) const {
  const auto found = _rallyAttacks.find(rallyId);
  return found == _rallyAttacks.end() ? nullptr : GetMarch(found->second);
}

bool MarchSystem::IsRallyAttack(const MarchDatabaseCell& row) {
  return row.type == MarchDatabaseCell::EnumType::rally_attack && row.rally_id > 0;
}

bool MarchSystem::HasMarchRelatedToLocation(const Coordinate& location) const {
  return std::ranges::any_of(_marches, [&](const auto& entry) {
    const MarchRow& row = entry.second->MarchCell();
    return row->startLocation == location || row->endLocation == location;
  });
}
