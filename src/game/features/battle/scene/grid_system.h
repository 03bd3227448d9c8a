// GridSystem: the battlefield's cells, with the actors who have reserved each and those who stand on it.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/ref.h"
#include "engine/math/vector.h"
#include "game/base/battle_constant.h"
#include "game/features/battle/scene/ai_coordinate.h"

class BaseAI;

class GridSystem {
 public:
  static constexpr float CellSize = BattleSceneConstant::GridCellSize;
  static constexpr int32_t LockLevel_Move = 0;
  static constexpr int32_t LockLevel_Combat = 1;
  static constexpr int32_t LockLevel_TroopFollw = 10;
  static constexpr int32_t LockLevel_Beast = 100;

  /// An entry outlives its actor. A released one has no actor and the level -1, until the next cleanup.
  struct LockInfo {
    Ref<BaseAI> actorAI;
    int32_t lockLevel = -1;

    /// Null for an actor who is released, dead or gone.
    BaseAI* ValidActor() const;
  };
  using Entries = std::vector<LockInfo>;

  struct GridInfo {
    Entries allActor;         // who has reserved it
    Entries allCurrentActor;  // who stands on it

    bool IsEmpty() const;
  };

  // The corner of cell (0, 0), in the scene's x and z.
  float gridX = -50;
  float gridY = -50;
  float GroundHeight = 0;

  void Init();
  /// Lays the grid evenly around a point of the ground.
  void CenterOn(engine::Vector3 center);

  /// Held to 0..150, which is one beyond the last cell.
  AICoordinate GetCoordinate(engine::Vector3 pos) const;
  engine::Vector2 GetGridCenterPos(AICoordinate coord) const;
  static engine::Vector3 Composize3DPosition(float y, engine::Vector2 gridPos) {
    return {gridPos.x, y, gridPos.y};
  }
  engine::Vector3 CenterAtHeight(AICoordinate coord, float y) const {
    return Composize3DPosition(y, GetGridCenterPos(coord));
  }
  /// The middle of the cell that a point lies in, at the point's height.
  engine::Vector3 Snap(engine::Vector3 pos) const { return CenterAtHeight(GetCoordinate(pos), pos.y); }

  /// Null outside the grid, and for a cell that nobody has used yet.
  const GridInfo* GetGridInfo(AICoordinate coord) const { return CellAt(coord); }
  /// The cells within so many steps, and at least one. From two steps on, those on the axes come twice.
  std::vector<const GridInfo*> GetGridRange(AICoordinate coord, int32_t range) const;
  /// Adds those who stand on these cells at that level and are not in `actors` yet. Gives the list's length.
  size_t GetActors(AICoordinate coord1, AICoordinate coord2, AICoordinate coord3,
                   std::vector<BaseAI*>& actors, int32_t locklevel) const;

  /// Refused outside the grid, and where an enemy or a walking beast stands.
  bool LockGrid(AICoordinate coord, BaseAI& actor, int32_t lockLevel);
  void UnLockGrid(AICoordinate coord, const BaseAI& actor);
  bool SetCurrentCoord(AICoordinate coord, BaseAI& actor, int32_t locklevel);
  void ResetCurrentCoord(AICoordinate coord, const BaseAI& actor);
  /// Once a frame: drops the stale entries of the cells in which some were released.
  void ClearDirtyLock();

 private:
  static bool IsInside(AICoordinate coord);
  static size_t IndexOf(AICoordinate coord);
  GridInfo* CellAt(AICoordinate coord) const;
  GridInfo* MakeCell(AICoordinate coord);
  void ReleaseEntry(AICoordinate coord, Entries GridInfo::*entries, const BaseAI& actor, const char* warning);

  std::vector<std::unique_ptr<GridInfo>> allGrid;
  std::vector<GridInfo*> needClear;
};
