// Searches rooms and cells, and joins what they find into way-points.
#include "game/features/dungeon/exploration/path_finder.h"

#include <algorithm>

#include "game/features/dungeon/maze/dungeon_grid.h"

using engine::Vector3;

namespace {

/// From the start to the end; empty when the end was not reached.
template <class Node>
std::vector<Node*> WalkBack(const std::unordered_map<Node*, Node*>& cameFrom, Node* end) {
  std::vector<Node*> path;
  if (cameFrom.contains(end)) {
    for (Node* node = end; node; node = cameFrom.at(node)) path.push_back(node);
    std::ranges::reverse(path);
  }
  return path;
}

/// Joins straight lines and searched paths to one way.
class WayPlanner {
 public:
  WayPlanner(DungeonGrid& grid, DungeonCellSet* debugInfo) : _grid(grid), _debugInfo(debugInfo) {}

  /// `from` and `to` are the places that stand for the two cells.
  void Add(const DungeonCell& fromCell, Vector3 from, const DungeonCell& toCell, Vector3 to) {
    const auto isBarrier = [this](WorldCoordinate cell) { return !_grid.GetCell(cell).CanWalk(); };
    if (!PathFinderUtils::HasBarrierBetween(fromCell.WorldCoordinate(), toCell.WorldCoordinate(),
                                            isBarrier)) {
      _points.push_back(from);
      _points.push_back(to);
      return;
    }
    const auto cells = PathFinder::Instance().GetWaypointCells(_grid, fromCell, toCell, _debugInfo);
    for (const DungeonCell* cell : cells) _points.push_back(_grid.GetCellCenter(cell->WorldCoordinate()));
    if (!cells.empty() && cells.back() == &toCell) {
      _points.back() = to;
    }
  }

  const DungeonCell& CenterOf(const DungeonRoom& room) const {
    return _grid.GetCell(_grid.GetRoomCenter(room.location));
  }
  Vector3 PlaceOf(const DungeonCell& cell) const { return _grid.GetCellCenter(cell.WorldCoordinate()); }

  std::optional<std::vector<Vector3>> Finish(Vector3 start) {
    if (_points.empty()) {
      return std::nullopt;
    }
    _points.front() = start;
    return std::move(_points);
  }

 private:
  DungeonGrid& _grid;
  DungeonCellSet* _debugInfo;
  std::vector<Vector3> _points;
};

}  // namespace

void PathFinder::ResetWaypointRooms() {
  _frontierRoom.Clear();
  _cameFromRoom.clear();
  _costSoFarRoom.clear();
}

void PathFinder::ResetWaypointCells() {
  _frontier.Clear();
  _cameFrom.clear();
  _costSoFar.clear();
  _validRoomCoords.clear();
}

int64_t PathFinder::HeuristicRoom(const DungeonRoom& goal, const DungeonRoom& next) {
  return goal.location.AbsDistance(next.location);
}

int64_t PathFinder::Heuristic(const DungeonCell& goal, const DungeonCell& next) {
  return goal.WorldCoordinate().AbsDistance(next.WorldCoordinate());
}

std::vector<DungeonRoom*> PathFinder::GetWaypointRooms(DungeonGrid& grid, DungeonRoom* start,
                                                       DungeonRoom* end) {
  ResetWaypointRooms();
  _frontierRoom.Put(start, 0);
  _cameFromRoom[start] = nullptr;
  _costSoFarRoom[start] = 0;
  while (!_frontierRoom.Empty()) {
    DungeonRoom* current = _frontierRoom.Get();
    if (current == end) {
      break;
    }
    for (DungeonRoom* next : grid.NeighbourRooms(current)) {
      const int64_t cost = _costSoFarRoom[current] + grid.Cost(*current, *next);
      const auto known = _costSoFarRoom.find(next);
      if (known == _costSoFarRoom.end() || cost < known->second) {
        _costSoFarRoom[next] = cost;
        _frontierRoom.Put(next, cost + HeuristicRoom(*end, *next));
        _cameFromRoom[next] = current;
      }
    }
  }
  return WalkBack(_cameFromRoom, end);
}

std::vector<const DungeonCell*> PathFinder::GetWaypointCells(DungeonGrid& grid, const DungeonCell& start,
                                                             const DungeonCell& end,
                                                             DungeonCellSet* debugInfo) {
  ResetWaypointCells();
  _frontier.Put(&start, 0);
  _cameFrom[&start] = nullptr;
  _costSoFar[&start] = 0;
  _validRoomCoords.insert(grid.GetRoomCoordByCellCoord(start.WorldCoordinate()));
  _validRoomCoords.insert(grid.GetRoomCoordByCellCoord(end.WorldCoordinate()));
  while (!_frontier.Empty()) {
    const DungeonCell* current = _frontier.Get();
    if (current == &end) {
      break;
    }
    if (debugInfo) {
      debugInfo->insert(current);
    }
    const int64_t costSoFar = _costSoFar[current];
    for (const DungeonCell* next : grid.Neighbours(current, _validRoomCoords)) {
      const int64_t cost = costSoFar + grid.Cost(*next);
      const auto known = _costSoFar.find(next);
      if (known == _costSoFar.end() || cost < known->second) {
        _costSoFar[next] = cost;
        _frontier.Put(next, cost + Heuristic(end, *next));
        _cameFrom[next] = current;
      }
    }
  }
  std::vector<const DungeonCell*> path = WalkBack(_cameFrom, &end);
  if (!path.empty()) {
    const auto blocked =
        std::find_if(path.begin() + 1, path.end(), [](const auto* cell) { return !cell->CanWalk(); });
    path.erase(blocked, path.end());
  }
  return path;
}

HasBarrierBetweenDelegate BeastDungeonPathUtils::GetPredictBarrier(const DungeonGrid& grid) {
  return HasBarrierBetweenDelegate::While(
      &grid, [&grid](WorldCoordinate cell) { return !grid.GetCell(cell).CanWalk(); });
}

std::optional<std::vector<Vector3>> BeastDungeonPathUtils::GetWaypoints(DungeonGrid& grid, Vector3 start,
                                                                        Vector3 end,
                                                                        DungeonCellSet* debugInfo) {
  if (debugInfo) {
    debugInfo->clear();
  }
  WayPlanner way(grid, debugInfo);
  const DungeonCell& startCell = grid.GetCell(start);
  const DungeonCell* endCell = &grid.GetCell(end);
  DungeonRoom* startRoom = grid.GetDungeonRoom(startCell.WorldCoordinate());
  if (!startRoom) {
    return std::nullopt;
  }
  DungeonRoom* endRoom = grid.GetDungeonRoom(endCell->WorldCoordinate());
  if (!endRoom || grid.IsRoomIsolate(endRoom->index)) {
    endRoom = grid.GetNearbyRoom(endCell->RoomIndex());
    if (!endRoom) {
      return std::nullopt;
    }
    endCell = &way.CenterOf(*endRoom);
    end = way.PlaceOf(*endCell);
  }
  std::vector<DungeonRoom*> rooms;
  if (startRoom != endRoom) {
    rooms = PathFinder::Instance().GetWaypointRooms(grid, startRoom, endRoom);
  }
  if (rooms.size() < 3) {
    way.Add(startCell, start, *endCell, end);
    return way.Finish(start);
  }
  // The way passes the middles of the rooms between.
  const DungeonCell* from = &startCell;
  Vector3 fromPlace = start;
  for (size_t i = 1; i + 1 < rooms.size(); ++i) {
    const DungeonCell& middle = way.CenterOf(*rooms[i]);
    way.Add(*from, fromPlace, middle, way.PlaceOf(middle));
    from = &middle;
    fromPlace = way.PlaceOf(middle);
  }
  way.Add(*from, fromPlace, *endCell, end);
  return way.Finish(start);
}
