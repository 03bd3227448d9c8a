// CityFormation: a block of soldiers that walks through the city along way points.
#pragma once

#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/brim_behaviour.h"

namespace Brimwork {
class SpriteActor;
}

/// Soldiers in rank and file, around the middle of their block.
struct FormationGrid {
  int maxColumn = 1;
  int maxRow = 1;
  float formationWidth = 0;
  float formationHeight = 0;
  float columnPivot = 0;  // moves the whole block
  float rowPivot = 0;

  /// Column by column.
  std::vector<engine::Vector3> Places(engine::Vector3 columnDirection, engine::Vector3 rowDirection) const;
};

/// The direction along the ground from one marker to another.
engine::Vector3 GroundDirection(const engine::Transform& from, const engine::Transform& to);

class CityFormation : public BrimBehaviour {
 public:
  static constexpr const char* TEMPLATE = "template_city_formation";

  void Release() override { StopMoving(); }

  /// Adds a soldier at each place; they come as their template loads.
  void GenerateFormation(const std::string& soldier, float scale, const std::vector<engine::Vector3>& places,
                         int action);
  void DeleteFormation();
  // For every soldier.
  void SetAction(int action);
  void PlayMovie();
  void StopMovie();
  void SetSortingOrder(int order);

  /// `callback` runs once: at the last point, or when the formation is disabled before that.
  void StartMoving(std::vector<engine::Vector3> wayPoints, Delegate<void()> callback);
  void StopMoving() { _wayPoints.clear(); }
  void SetPosition(engine::Vector3 position);
  Delegate<void(engine::Vector3 position)> OnPositionChanged;
  float MoveSpeed() const { return _moveSpeed; }
  engine::Vector3 MoveDirection() const { return _moveDirection; }

  void OnFrame() override;
  void OnDisable() override { OnFireFinishEvent(); }
  static void Describe(engine::ComponentDescription<CityFormation>& type);

 protected:
  virtual void UpdateTroopDirection();

 private:
  void AddSoldier(engine::SceneObject& soldier, float scale, engine::Vector3 place, int action);
  /// Turns to the next point that lies elsewhere; false at the end of the way.
  bool TakeNextLeg();
  void OnFireFinishEvent();

  float _moveSpeed = 35;  // units of the scene per second
  int _sortingOrder = 0;
  std::vector<engine::Vector3> _wayPoints;  // empty while it stands
  size_t _currentTargetIndex = 0;
  engine::Vector3 _moveDirection{0};
  std::vector<Ref<SpriteActor>> _allActors;
  Delegate<void()> _callback;
  GameObjectCreateHelper _helper;
};
