// MarchSystem: the marches that are drawn on the kingdom map, one for each row that the map has been told of.
#pragma once

#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/camera/camera.h"
#include "framework/core/brim_object.h"
#include "framework/core/listeners.h"
#include "game/features/march/parameters.h"
#include "util/coordinate.h"

class GridMapSystem;
class March;

class MarchSystem : public BrimObject {
 public:
  /// The grid map outlives the system. Paths and formations go below `parent`.
  MarchSystem(engine::Camera* camera, GridMapSystem& gridMap, engine::Transform& parent);
  ~MarchSystem() override;

  /// Begins to listen; Release ends that and drops all marches.
  void Initialize();
  void Release() override;
  void Tick(float delta);

  /// Makes the row's march unless it has one. A march shares its row, so it needn't hear of changes.
  void UpdateMarch(const MarchRow& row);
  /// The march first shows what it is showing to the end.
  void DeleteMarch(const MarchRow& row);
  void DeleteMarchAtOnce(const MarchRow& row);
  /// Removes a march at the end of the next tick.
  void MarkDelete(const March& march);
  /// The player has joined or left an alliance.
  void RenewPaths();
  /// Marks the marches of strangers whose ways touch no block in view.
  void ClearThirdPartyMarches();
  void ClearAllMarches();

  size_t GetMarchCount() const { return _marches.size(); }
  March* GetMarch(int64_t marchId) const;
  March* GetRallyAttackMarch(int64_t rallyId) const;
  static bool IsRallyAttack(const MarchDatabaseCell& row);
  /// Whether a march starts or ends there.
  bool HasMarchRelatedToLocation(const Coordinate& location) const;

  engine::Camera* Camera() const { return _camera.Get(); }
  GridMapSystem& GridMap() const { return _gridMap; }
  engine::Transform* Parent() const { return _parent.Get(); }

 private:
  bool IsInView(const March& march) const;

  Ref<engine::Camera> _camera;
  GridMapSystem& _gridMap;
  Ref<engine::Transform> _parent;
  std::map<int64_t, std::unique_ptr<March>> _marches;  // by march_id
  std::unordered_map<int64_t, int64_t> _rallyAttacks;  // march_id by rally_id
  std::vector<MarchRow> _toRemove;
  Listeners _listeners{this};
};
