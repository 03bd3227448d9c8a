// UnitController: walks one figure from its place in the rows to its place beside the target, and lets it
// strike there until its formation is released.
#pragma once

#include "engine/animation/animator.h"
#include "framework/core/animation/sprite_actor.h"
#include "framework/core/brim_behaviour.h"
#include "game/features/march/units/formation_layout.h"
#include "game/features/march/units/march_unit_state_machine.h"

class MarchBattleActor;

/// A figure's place in its formation. The generator sets it after adding the component, so nothing reads it
/// before OnBegin.
class MarchUnitExtension : public BrimBehaviour {
 public:
  void SetUnitInfo(FigurePlace place, engine::Vector3 targetPos, engine::Vector3 direction);
  void SetFormationInfo(const FormationBands& info);
  /// For developers: outlines the square round the target.
  virtual void OnDrawGizmos() const;

 protected:
  FigurePlace _place;
  engine::Vector3 _targetPos{0};
  engine::Vector3 _direction{0};
  float _beginRadius = 0;  // of its class's band
};

class UnitController : public MarchUnitExtension {
 public:
  /// Neighbours in a wing stand no farther apart.
  static constexpr float SoldierMaxDelta = 2;

  void Release() override;
  virtual void SetForward(engine::Vector3 forward);
  void PlayAnimation(std::string_view name);
  bool IsAnimationPlaying() const;
  /// Soldiers form two wings along the sides that face the march; the beast stands off their corner.
  engine::Vector3 PlaceAtTarget() const;

  void OnBegin() override;
  void OnFrame() override;

 protected:
  class UnitStateMove;
  class UnitStateAttack;

  virtual float MoveSpeed() const { return 5; }
  /// Whether the figure turns round the y axis; otherwise round z.
  virtual bool RotationY() const { return true; }
  virtual float UnitDistanceScale() const { return 1; }
  virtual bool OpositeIndex() const { return true; }
  virtual bool Is2DMode() const { return false; }

  /// Finds what the figure is shown with, and makes its states without entering one.
  void Prepare();
  void BeginMove();

  Ref<SpriteActor> _spriteActor;
  Ref<engine::Animator> _animator;

 private:
  /// One frame's step; true once it is there.
  bool MovePos(engine::Vector3 pos, float delta);

  std::shared_ptr<MarchUnitStateMachine> _machine = std::make_shared<MarchUnitStateMachine>(*this);
  Ref<MarchBattleActor> _battleActor;
};
