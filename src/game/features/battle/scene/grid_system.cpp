// Keeps the cells' entries.
#include "game/features/battle/scene/grid_system.h"

#include <algorithm>
#include <cmath>

#include "framework/core/n_logger.h"
#include "game/features/battle/ai/base_ai.h"

using BattleSceneConstant::GridSizeX, BattleSceneConstant::GridSizeY;

// Keeps two entry lists for each cell of the battlefield: reservations, and the actors now
// standing there. Points become cell coordinates, coordinates become an index into allGrid, and a
// cell is made when an actor first enters it. Locking looks at who stands on a cell before adding
// a reservation. Releasing blanks an entry and notes its cell in needClear, and ClearDirtyLock
// removes such entries later. Init must run before any cell is looked up.
BaseAI* GridSystem::LockInfo::ValidActor() const {
  BaseAI* actor = actorAI.Get();
  return actor != nullptr && actor->IsValid() ? actor : nullptr;
}

// Asks about reservations alone, so an actor who merely stands here does not count. Blank entries
// and those of dead actors are passed over, so the answer is right even before the next cleanup.
bool GridSystem::GridInfo::IsEmpty() const {
  return std::ranges::none_of(allActor, &LockInfo::ValidActor);
}

void GridSystem::Init() {
  // needClear holds bare pointers into allGrid, so both must be emptied together. Clearing allGrid
  // before the resize drops the old cells, which a resize to the same size would keep.
  needClear.clear();
  allGrid.clear();
  allGrid.resize(GridSizeX * GridSizeY);
}

// Moves only the corner and the height. Entries stay at their indices, so the grid has to be
// placed before actors take cells.
void GridSystem::CenterOn(engine::Vector3 center) {
  gridX = center.x - GridSizeX * CellSize / 2;
  gridY = center.z - GridSizeY * CellSize / 2;
  GroundHeight = center.y;
}

AICoordinate GridSystem::GetCoordinate(engine::Vector3 pos) const {
  const auto cell = [](float offset, float cells) {
    // The limit is applied while the value is still a float, because converting one too large for
    // an int32_t is undefined. A point before the corner lands in cell 0, which is usable, but one
    // past the far edge gets a coordinate that IsInside refuses.
    return offset > 0 ? static_cast<int32_t>(std::min(std::floor(offset / CellSize), cells)) : 0;
  };
  return {cell(pos.x - gridX, GridSizeX), cell(pos.z - gridY, GridSizeY)};
}

engine::Vector2 GridSystem::GetGridCenterPos(AICoordinate coord) const {
  return (engine::Vector2(coord.coordX, coord.coordY) + 0.5f) * CellSize + engine::Vector2(gridX, gridY);
}

bool GridSystem::IsInside(AICoordinate coord) {
  return coord.coordX >= 0 && coord.coordX < GridSizeX && coord.coordY >= 0 && coord.coordY < GridSizeY;
}

size_t GridSystem::IndexOf(AICoordinate coord) {
  // Cells lie row by row: with 150 to a row, (3, 2) is at 2 * 150 + 3 = 303. The coordinate must
  // have passed IsInside.
  return static_cast<size_t>(coord.coordY * GridSizeX + coord.coordX);
}

GridSystem::GridInfo* GridSystem::CellAt(AICoordinate coord) const {
  return IsInside(coord) ? allGrid[IndexOf(coord)].get() : nullptr;
}

GridSystem::GridInfo* GridSystem::MakeCell(AICoordinate coord) {
  if (IsInside(coord) && !allGrid[IndexOf(coord)]) {
    // Each cell has its own allocation, so pointers to it hold until the next Init.
    allGrid[IndexOf(coord)] = std::make_unique<GridInfo>();
  }
  return CellAt(coord);
}

std::vector<const GridSystem::GridInfo*> GridSystem::GetGridRange(AICoordinate coord, int32_t range) const {
  std::vector<const GridInfo*> cells;
  const auto add = [&](std::initializer_list<AICoordinate> steps) {
    for (const AICoordinate step : steps) {
      if (const GridInfo* cell = CellAt(coord + step)) {
        cells.push_back(cell);
      }
    }
  };
  add({{0, 0}, {-1, 0}, {1, 0}, {0, -1}, {0, 1}});
  for (int32_t ring = 2; ring <= range; ++ring) {
    for (int32_t x = 0; x <= ring; ++x) {
      // Each ring is a diamond of cells whose x and y steps add up to ring. For ring 2, x = 1
      // gives the four diagonal neighbours, while x = 0 and x = 2 give the tips.
      add({{x, ring - x}, {x, x - ring}, {-x, ring - x}, {-x, x - ring}});
    }
  }
  return cells;
}

size_t GridSystem::GetActors(AICoordinate coord1, AICoordinate coord2, AICoordinate coord3,
                             std::vector<BaseAI*>& actors, int32_t locklevel) const {
  for (const AICoordinate coord : {coord1, coord2, coord3}) {
    const GridInfo* cell = coord.coordX > 0 && coord.coordY > 0 ? CellAt(coord) : nullptr;
    if (cell == nullptr) {
      continue;
    }
    for (const LockInfo& entry : cell->allCurrentActor) {
      if (entry.lockLevel == locklevel && entry.actorAI &&
          std::ranges::count(actors, entry.actorAI.Get()) == 0) {
        actors.push_back(entry.actorAI.Get());
      }
    }
  }
  return actors.size();
}

// Only those who stand on the cell can refuse it. Reservations by others do not, so several actors
// may hold the same cell.
bool GridSystem::LockGrid(AICoordinate coord, BaseAI& actor, int32_t lockLevel) {
  const auto isInTheWay = [&actor](const LockInfo& entry) {
    const BaseAI* other = entry.ValidActor();
    return other != nullptr && (other->Camp() != actor.Camp() || entry.lockLevel == LockLevel_Beast);
  };
  GridInfo* cell = MakeCell(coord);
  if (cell == nullptr || std::ranges::any_of(cell->allCurrentActor, isInTheWay)) {
    return false;
  }
  cell->allActor.push_back({&actor, lockLevel});
  return true;
}

bool GridSystem::SetCurrentCoord(AICoordinate coord, BaseAI& actor, int32_t locklevel) {
  GridInfo* cell = MakeCell(coord);
  if (cell != nullptr) {
    cell->allCurrentActor.push_back({&actor, locklevel});
  }
  return cell != nullptr;
}

void GridSystem::UnLockGrid(AICoordinate coord, const BaseAI& actor) {
  ReleaseEntry(coord, &GridInfo::allActor, actor, "unlock actor can not be found");
}

void GridSystem::ResetCurrentCoord(AICoordinate coord, const BaseAI& actor) {
  ReleaseEntry(coord, &GridInfo::allCurrentActor, actor, "reset actor can not be found");
}

void GridSystem::ReleaseEntry(AICoordinate coord, Entries GridInfo::*entries, const BaseAI& actor,
                              const char* warning) {
  GridInfo* cell = CellAt(coord);
  if (cell == nullptr) {
    return;
  }
  for (LockInfo& entry : cell->*entries) {
    // Only the first matching entry is released, so an actor who locked a cell twice must unlock
    // it twice.
    if (entry.actorAI == &actor) {
      entry = {};  // somebody may be walking this list
      needClear.push_back(cell);
      return;
    }
  }
  NLogger::Warn(warning);
}

// Shortens the lists, so it must not run while one of them is being walked. A cell may be noted
// twice, which does no harm.
void GridSystem::ClearDirtyLock() {
  const auto isStale = [](const LockInfo& entry) { return entry.ValidActor() == nullptr; };
  for (GridInfo* cell : needClear) {
    std::erase_if(cell->allActor, isStale);
    std::erase_if(cell->allCurrentActor, isStale);
  }
  needClear.clear();
}
