// CityUnitController: a figure of a march in the flat city. It keeps its place in the rows until it is told
// to attack.
#pragma once

#include "game/features/march/units/unit_controller.h"

class CityUnitController : public UnitController {
 public:
  /// Units of the city for one of the kingdom map.
  static float Scale();
  /// Turns a model along a direction of the city's plane, tilted as the city's pictures are drawn.
  static void Rotate3DGameObject(engine::Vector3 dir, engine::SceneObject* object);

  void BeginAttack() { BeginMove(); }
  void BeginAttackDirection(engine::Vector3 direction);
  void SetForward(engine::Vector3 forward) override;
  void OnDrawGizmos() const override;

  void Release() override;
  void OnBegin() override;
  static void Describe(engine::ComponentDescription<CityUnitController>& type);

 private:
  float MoveSpeed() const override { return UnitController::MoveSpeed() * CityKingdomScale; }
  bool RotationY() const override { return false; }
  float UnitDistanceScale() const override { return CityKingdomScale; }
  bool OpositeIndex() const override { return false; }
  bool Is2DMode() const override { return true; }

  /// Raises the sorting order of all that the figure shows.
  void Lift(int height);

  float CityKingdomScale = 10;
  int _lift = 0;
};
