// Searches rooms and cells, and joins what they find into way-points.
#include "game/features/dungeon/exploration/path_finder.h"

#include <algorithm>

#include "game/features/dungeon/maze/dungeon_grid.h"

using engine::Vector3;

namespace {

/// Joins straight lines and searched paths to one way.
class WayPlanner {
 public:
  // Legs must be added in the order of travel, as each appends to the same list. The debug set may
  // be null.
  WayPlanner(DungeonGrid& grid, DungeonCellSet* debugInfo) : _grid(grid), _debugInfo(debugInfo) {}

  /// `from` and `to` are the places that stand for the two cells.
  void Add(const DungeonCell& fromCell, Vector3 from, const DungeonCell& toCell, Vector3 to) {
    const auto isBarrier = [this](WorldCoordinate cell) { return !_grid.GetCell(cell).CanWalk(); };
    // A free straight line needs just its two ends. Where two such legs meet, their common place
    // is in the list twice.
    if (!PathFinderUtils::HasBarrierBetween(fromCell.WorldCoordinate(), toCell.WorldCoordinate(),
                                            isBarrier)) {
      _points.push_back(from);
      _points.push_back(to);
      return;
    }
    AddCells(PathFinder::Instance().GetWaypointCells(_grid, fromCell, toCell, _debugInfo), toCell, to);
  }
  /// From the middle of a room to that of the next.
  void AddBetweenRooms(const DungeonCell& from, const DungeonCell& to) {
    const auto isBarrier = [this](WorldCoordinate cell) { return !_grid.GetCell(cell).CanWalk(); };
    // Both ends are middles of rooms here, which is why the stored paths of
    // GetWaypointsBetweenRooms can serve.
    if (PathFinderUtils::HasBarrierBetween(from.WorldCoordinate(), to.WorldCoordinate(), isBarrier)) {
      AddCells(PathFinder::Instance().GetWaypointsBetweenRooms(_grid, from, to, _debugInfo), to, PlaceOf(to));
    } else {
      _points.push_back(PlaceOf(from));
      _points.push_back(PlaceOf(to));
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
    // A searched path begins at the middle of the start cell, so the exact place is put in its
    // stead.
    _points.front() = start;
    // This empties the planner, so it is the last call on it.
    return std::move(_points);
  }

 private:
  void AddCells(const std::vector<const DungeonCell*>& cells, const DungeonCell& toCell, Vector3 to) {
    for (const DungeonCell* cell : cells) _points.push_back(PlaceOf(*cell));
    // Only a path that arrives at the goal cell gets the exact place at its end. One that was cut
    // short keeps the middle of its last cell.
    if (!cells.empty() && cells.back() == &toCell) {
      _points.back() = to;
    }
  }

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
  // A new number makes all visits of earlier searches out of date at once, without clearing the
  // array.
  ++_search;
  _validRoomCoords.clear();
}

// Both heuristics only shape the priority in the queue; the stored costs never include them.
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
  // The start has no predecessor, and this null ends the walk back below.
  _cameFromRoom[start] = nullptr;
  _costSoFarRoom[start] = 0;
  while (!_frontierRoom.Empty()) {
    DungeonRoom* current = _frontierRoom.Get();
    // The search stops when the goal is taken out, not when it is first seen, as a cheaper way to
    // it may turn up in between.
    if (current == end) {
      break;
    }
    for (DungeonRoom* next : grid.NeighbourRooms(current)) {
      const int64_t cost = _costSoFarRoom[current] + grid.Cost(*current, *next);
      const auto known = _costSoFarRoom.find(next);
      // A room known at cost 5 and reached again at 4 is queued a second time. Its older entry
      // stays in the queue, which does no harm, because costs are read from the map and not from
      // the entry.
      if (known == _costSoFarRoom.end() || cost < known->second) {
        _costSoFarRoom[next] = cost;
        _frontierRoom.Put(next, cost + HeuristicRoom(*end, *next));
        _cameFromRoom[next] = current;
      }
    }
  }
  std::vector<DungeonRoom*> path;
  // A goal that was never reached has no entry, and the path stays empty. If start and end are the
  // same, it holds that one room.
  if (_cameFromRoom.contains(end)) {
    for (DungeonRoom* room = end; room; room = _cameFromRoom.at(room)) path.push_back(room);
    std::ranges::reverse(path);
  }
  return path;
}

std::vector<const DungeonCell*> PathFinder::GetWaypointCells(DungeonGrid& grid, const DungeonCell& start,
                                                             const DungeonCell& end,
                                                             DungeonCellSet* debugInfo) {
  ResetWaypointCells();
  // The array only grows, so a smaller grid reuses it. It must have its size before the search,
  // since visitOf hands out references into it.
  _visits.resize(std::max(_visits.size(), static_cast<size_t>(grid.CellWidth() * grid.CellHeight())));
  const auto visitOf = [&](const DungeonCell& cell) -> Visit& {
    return _visits[static_cast<size_t>(grid.CellCoord2Index(cell.WorldCoordinate()))];
  };
  _frontier.Put(&start, 0);
  visitOf(start) = {_search, nullptr, 0};
  // The search is given only the rooms of the two ends to move in. If both cells are in one room,
  // its coordinate is simply listed twice.
  _validRoomCoords = {grid.GetRoomCoordByCellCoord(start.WorldCoordinate()),
                      grid.GetRoomCoordByCellCoord(end.WorldCoordinate())};
  while (!_frontier.Empty()) {
    const DungeonCell* current = _frontier.Get();
    if (current == &end) {
      break;
    }
    if (debugInfo) {
      debugInfo->insert(current);
    }
    const int64_t costSoFar = visitOf(*current).costSoFar;
    for (const DungeonCell* next : grid.Neighbours(current, _validRoomCoords)) {
      const int64_t cost = costSoFar + grid.Cost(*next);
      Visit& visit = visitOf(*next);
      // An entry with another number is left from an earlier search, so its cost means nothing and
      // the cell counts as new.
      if (visit.search != _search || cost < visit.costSoFar) {
        visit = {_search, current, cost};
        _frontier.Put(next, cost + Heuristic(end, *next));
      }
    }
  }
  std::vector<const DungeonCell*> path;
  if (visitOf(end).search == _search) {
    for (const DungeonCell* cell = &end; cell; cell = visitOf(*cell).cameFrom) path.push_back(cell);
    std::ranges::reverse(path);
    // The start cell is exempt, so a walker on a blocked cell still gets a path. If the third of
    // four cells can't be walked on, the first two remain.
    const auto blocked =
        std::find_if(path.begin() + 1, path.end(), [](const auto* cell) { return !cell->CanWalk(); });
    path.erase(blocked, path.end());
  }
  return path;
}

const std::vector<const DungeonCell*>& PathFinder::GetWaypointsBetweenRooms(DungeonGrid& grid,
                                                                            const DungeonCell& start,
                                                                            const DungeonCell& end,
                                                                            DungeonCellSet* debugInfo) {
  // The exchange stores the new revision and returns the old one. After any change of revision,
  // all stored paths are dropped.
  if (std::exchange(_revision, grid.Revision()) != grid.Revision()) {
    _betweenRooms.clear();
  }
  // The key has a direction: the way back is searched and stored on its own. Empty results are
  // kept as well.
  const auto [known, isNew] = _betweenRooms.try_emplace({&start, &end});
  if (isNew) {
    // Cells for the debug view are collected only when a search really runs, not when the path was
    // stored before.
    known->second = GetWaypointCells(grid, start, end, debugInfo);
  }
  return known->second;
}

HasBarrierBetweenDelegate BeastDungeonPathUtils::GetPredictBarrier(const DungeonGrid& grid) {
  // The grid is read anew at each call, so the answers follow later changes of its cells.
  return HasBarrierBetweenDelegate::While(
      &grid, [&grid](WorldCoordinate cell) { return !grid.GetCell(cell).CanWalk(); });
}

std::optional<Vector3> BeastDungeonPathUtils::GetReachablePlace(const DungeonGrid& grid, Vector3 place) {
  const DungeonCell& cell = grid.GetCell(place);
  const DungeonRoom* room = grid.GetDungeonRoom(cell.WorldCoordinate());
  // A place outside any room is treated like one in an isolated room, and falls through to the
  // nearest room.
  if (room && !grid.IsRoomIsolate(room->index)) {
    return place;
  }
  const DungeonRoom* nearest = grid.GetNearbyRoom(cell.RoomIndex());
  return nearest ? std::optional(grid.GetRoomPosition(nearest->index)) : std::nullopt;
}

std::optional<std::vector<Vector3>> BeastDungeonPathUtils::GetWaypoints(DungeonGrid& grid, Vector3 start,
                                                                        Vector3 end,
                                                                        DungeonCellSet* debugInfo) {
  if (debugInfo) {
    debugInfo->clear();
  }
  WayPlanner way(grid, debugInfo);
  const DungeonCell& startCell = grid.GetCell(start);
  DungeonRoom* startRoom = grid.GetDungeonRoom(startCell.WorldCoordinate());
  const auto reachable = GetReachablePlace(grid, end);
  if (!startRoom || !reachable) {
    return std::nullopt;
  }
  // The end must be replaced before its cell and room are looked up, so that all three belong
  // together.
  end = *reachable;
  const DungeonCell& endCell = grid.GetCell(end);
  DungeonRoom* endRoom = grid.GetDungeonRoom(endCell.WorldCoordinate());
  std::vector<DungeonRoom*> rooms;
  if (startRoom != endRoom) {
    rooms = PathFinder::Instance().GetWaypointRooms(grid, startRoom, endRoom);
  }
  // Holds for the same room, for two adjoining rooms, and when no way over rooms was found. One
  // leg is then tried directly.
  if (rooms.size() < 3) {
    way.Add(startCell, start, endCell, end);
    return way.Finish(start);
  }
  // The way passes the middles of the rooms between.
  const DungeonCell* middle = &way.CenterOf(*rooms[1]);
  way.Add(startCell, start, *middle, way.PlaceOf(*middle));
  // Stops before the last room, whose middle is not visited. With five rooms, the legs go from the
  // start to the middle of room 1, then to 2 and 3, and from there to the end.
  for (size_t i = 2; i + 1 < rooms.size(); ++i) {
    way.AddBetweenRooms(*middle, way.CenterOf(*rooms[i]));
    middle = &way.CenterOf(*rooms[i]);
  }
  way.Add(*middle, way.PlaceOf(*middle), endCell, end);
  return way.Finish(start);
}
