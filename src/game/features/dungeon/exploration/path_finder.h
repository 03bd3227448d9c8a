// Path finding in a maze: first over rooms, then over the cells of two rooms at a time.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "base/delegate.h"
#include "engine/math/vector.h"
#include "framework/core/singleton.h"
#include "util/coordinate.h"

class DungeonCell;
class DungeonGrid;
class DungeonRoom;

/// The open list of a search. Which of several elements with one priority comes first decides how paths look,
/// so every step here is part of that; the way-points of marches have a queue of their own, with other ties.
template <class T>
class DungeonPriorityQueue {
 public:
  struct Node {
    int64_t priority = 0;
    T element{};
  };

  DungeonPriorityQueue() { _elementArray.reserve(100); }

  void Put(T element, int64_t priority) {
    _elementArray.push_back({priority, element});
    // The rest is a heap already, so only the way up from the new node can change.
    for (size_t i = _elementArray.size() - 1; i > 0;) {
      i = (i - 1) / 2;
      AdjustMinHeap(i, _elementArray.size() - 1);
    }
  }
  /// An element of the lowest priority; the default value when there is none.
  T Get() {
    if (_elementArray.empty()) {
      return T{};
    }
    const T element = _elementArray.front().element;
    _elementArray.erase(_elementArray.begin());
    MakeHeap();
    return element;
  }
  bool Empty() const { return _elementArray.empty(); }
  void Clear() { _elementArray.clear(); }

  void MakeHeap() {
    const size_t length = _elementArray.size();
    for (size_t i = length / 2; length > 1 && i-- > 0;) AdjustMinHeap(i, length - 1);
  }
  void AdjustMinHeap(size_t start, size_t end) {
    SiftDown(start, end, [](int64_t a, int64_t b) { return a < b; });
  }
  void AdjustMaxHeap(size_t start, size_t end) {
    SiftDown(start, end, [](int64_t a, int64_t b) { return a > b; });
  }

 private:
  template <class ComesFirst>
  void SiftDown(size_t start, size_t end, ComesFirst comesFirst) {
    const Node item = _elementArray[start];
    for (size_t child = 2 * start + 1; child <= end; child = 2 * start + 1) {
      if (child + 1 <= end && comesFirst(_elementArray[child + 1].priority, _elementArray[child].priority))
        ++child;
      if (!comesFirst(_elementArray[child].priority, item.priority)) break;
      _elementArray[start] = _elementArray[child];
      start = child;
    }
    _elementArray[start] = item;
  }

  std::vector<Node> _elementArray;
};

/// The cells that a search has looked at, for debug views.
using DungeonCellSet = std::unordered_set<const DungeonCell*>;

/// Its containers serve all searches, so one must end before the next begins.
class PathFinder : public Singleton<PathFinder> {
 public:
  /// From the first room to the last; empty when there is no way.
  std::vector<DungeonRoom*> GetWaypointRooms(DungeonGrid& grid, DungeonRoom* start, DungeonRoom* end);
  /// Within the two rooms of these cells; it ends before the first cell that can't be walked on.
  std::vector<const DungeonCell*> GetWaypointCells(DungeonGrid& grid, const DungeonCell& start,
                                                   const DungeonCell& end,
                                                   DungeonCellSet* debugInfo = nullptr);
  /// The same for the middles of two rooms. All of a squad go that way, and again and again.
  const std::vector<const DungeonCell*>& GetWaypointsBetweenRooms(DungeonGrid& grid, const DungeonCell& start,
                                                                  const DungeonCell& end,
                                                                  DungeonCellSet* debugInfo = nullptr);
  void ResetWaypointRooms();
  void ResetWaypointCells();
  static int64_t HeuristicRoom(const DungeonRoom& goal, const DungeonRoom& next);
  static int64_t Heuristic(const DungeonCell& goal, const DungeonCell& next);

 private:
  DungeonPriorityQueue<DungeonRoom*> _frontierRoom;
  std::unordered_map<DungeonRoom*, DungeonRoom*> _cameFromRoom;
  std::unordered_map<DungeonRoom*, int64_t> _costSoFarRoom;
  /// What a search knows of a cell.
  struct Visit {
    uint32_t search = 0;  // the one that it was last reached in
    const DungeonCell* cameFrom = nullptr;
    int64_t costSoFar = 0;
  };

  DungeonPriorityQueue<const DungeonCell*> _frontier;
  std::vector<Visit> _visits;  // by cell
  uint32_t _search = 0;        // counts the searches
  std::vector<WorldCoordinate> _validRoomCoords;
  std::map<std::pair<const DungeonCell*, const DungeonCell*>, std::vector<const DungeonCell*>> _betweenRooms;
  uint32_t _revision = 0;  // of the grid that they are of
};

using HasBarrierBetweenDelegate = Delegate<bool(WorldCoordinate)>;

namespace PathFinderUtils {

/// Whether a cell on the straight line between two cells, ends included, is a barrier.
template <class Predict>
bool HasBarrierBetween(WorldCoordinate start, WorldCoordinate end, const Predict& predict) {
  if (predict(start) || predict(end)) {
    return true;
  }
  const float dx = static_cast<float>(end.X - start.X);
  const float dy = static_cast<float>(end.Y - start.Y);
  const float steps = std::max(std::abs(dx), std::abs(dy));
  if (steps == 0) {
    return false;
  }
  const float share = 1 / steps;
  for (int32_t i = 0; i < static_cast<int32_t>(steps); ++i) {
    const float x = static_cast<float>(start.X) + dx * share * static_cast<float>(i);
    const float y = static_cast<float>(start.Y) + dy * share * static_cast<float>(i);
    if (predict(WorldCoordinate(static_cast<int32_t>(std::floor(x + 0.5f)),
                                static_cast<int32_t>(std::floor(y + 0.5f))))) {
      return true;
    }
  }
  return false;
}

}  // namespace PathFinderUtils

namespace BeastDungeonPathUtils {

/// Where a walk to a place ends: a closed room's place is replaced by the middle of the nearest open one.
/// Nothing when there is no such room.
std::optional<engine::Vector3> GetReachablePlace(const DungeonGrid& grid, engine::Vector3 place);
/// The way from one place in the scene to another that can be reached, both included. Nothing when there is
/// none.
std::optional<std::vector<engine::Vector3>> GetWaypoints(DungeonGrid& grid, engine::Vector3 start,
                                                         engine::Vector3 end,
                                                         DungeonCellSet* debugInfo = nullptr);
/// True for cells that can't be walked on.
HasBarrierBetweenDelegate GetPredictBarrier(const DungeonGrid& grid);

}  // namespace BeastDungeonPathUtils
