// CityMarchFormation: an army that walks through the city to an area held by monsters, and fights there for a
// while.
#pragma once

#include "engine/animation/tween.h"
#include "game/features/city/city_senders.h"
#include "game/features/city/residents/city_formation.h"
#include "game/features/march/units/formation_generator.h"

class WayPointGraph;

class CityMarchFormation : public CityFormation {
 public:
  /// The one below an area's object; null without one.
  static CityMarchFormation* OfSlotGroup(int32_t i_slot_group);

  /// Seconds of the walk and of the fight.
  float Duration() const;
  /// Plays the whole scene, towards the area that the formation belongs to.
  void MarchOut(const CityMarchParameter& march);

  bool IsMarching() const { return _cityMarchMediatorRuntimeID != 0; }
  /// Takes the army away and gives the camera back.
  void EndScene();
  /// Runs when the fight is over, unless the player leaves the city before.
  void WhenOver(Delegate<void()> action) { _whenOver = std::move(action); }

  // Its steps.
  void SetParam(CityMarchParameter param) { _param = std::move(param); }
  void SetTargetPosition(engine::Vector3 position) { _targetPosition = position; }
  void GenerateFormation(const Troops& troops, int32_t beastID, float scale);
  /// Takes the camera to the target, until the fight is over.
  void StartMove();

  void OnDisable() override;
  static void Describe(engine::ComponentDescription<CityMarchFormation>& type);

 private:
  void UpdateTroopDirection() override;
  void OnMoveEnd();
  void OnBattleEnd();
  engine::Vector3 AreaPosition() const { return Place().Parent()->Position(); }

  Ref<WayPointGraph> _useGraph;
  CityMarchParameter _param;
  FormationGenerator _generator;
  std::vector<engine::Vector3> _movePoints;
  engine::Vector3 _targetPosition{0};
  engine::Vector3 _forward = engine::forward;
  engine::Vector3 _lastCameraPosition{0};
  float _lastCameraZoom = 0;
  int _cityMarchMediatorRuntimeID = 0;  // 0 while no scene runs
  engine::Tween _battle;
  Delegate<void()> _whenOver;
};
