// CityDinoWalk: one of the player's beasts walks the city's streets or flies over it, and then another one.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component_type.h"
#include "framework/assets/game_object_create_helper.h"
#include "game/features/city/city_resident.h"

namespace engine {
class Animator;
}
class AnimationEndEventHandler;
class WayPointGraph;

class CityDinoWalk : public engine::Component, public ICityResident {
 public:
  /// Starts anew, with a newly drawn beast.
  void Show() override;
  void Hide() override;

  /// The index that a `draw` of 0 to 1 picks, each with the chance of its power; -1 for none.
  static int RandomBeast(const std::vector<int64_t>& powers, float draw);

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<CityDinoWalk>& type);

 private:
  static constexpr float EQUAL_THRESHOLD = 0.01f;

  void CreateDinoModel(const std::string& id);
  void OnModelLoaded(engine::SceneObject& model, float scale, bool flies);
  void DeleteDinoModel();
  void Play(const char* state) const;

  void RandomWalk();
  void StartMoving(std::vector<engine::Vector3> wayPoints);
  /// False at the end of the way.
  bool TakeNextLeg();
  void Walk(float seconds);
  void OnWayEnded();
  void Attack();

  Ref<WayPointGraph> _graph;
  Ref<engine::Animator> _pterosaurAnimator;  // carries a flying beast
  Ref<AnimationEndEventHandler> _pterosaurEventHandler;
  Ref<engine::Transform> _startPoint;
  Ref<engine::Transform> _attackPoint1;
  Ref<engine::Transform> _attackPoint2;
  float _moveSpeed = 35;
  float _rotateSpeed = 4;
  float _scale = 6.67f;

  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _dinosaur;
  Ref<engine::Animator> _cheering;          // the beast's, while it cheers
  std::vector<engine::Vector3> _wayPoints;  // none unless it walks
  size_t _currentTargetIndex = 0;
  engine::Vector3 _position{0};  // on the ground; the model's own has its depth
  engine::Vector3 _targetDirection{0};
  engine::Vector3 _currentDirection{0};
};
