// How actors walk: in steps that bend around walking beasts, keeping the grid told where they stand.
#pragma once

#include "game/features/battle/actors/actor_states.h"
#include "game/features/battle/scene/ai_coordinate.h"

/// The capsule that a model may bring along. Nothing collides with it.
class CharacterController : public engine::Component {
 public:
  struct Capsule {
    engine::Vector3 center{0};
    float radius = 0.5f;
    float height = 2;
    float skinWidth = 0.08f;
    float slopeLimit = 45;
    float stepOffset = 0.3f;

    static constexpr auto Fields() {
      using engine::RecordField;
      return std::tuple(
          RecordField("center", &Capsule::center), RecordField("radius", &Capsule::radius),
          RecordField("height", &Capsule::height), RecordField("skinWidth", &Capsule::skinWidth),
          RecordField("slopeLimit", &Capsule::slopeLimit), RecordField("stepOffset", &Capsule::stepOffset));
    }
  };

  Capsule capsule;

  static void Describe(engine::ComponentDescription<CharacterController>& type);
};

class ActorLocomotion : public ActorComponent {
 public:
  bool CircleCheck = true;    // whether walking beasts deflect it
  bool MultipleGrid = false;  // whether it covers more than one cell

  /// One step along the ground. True when a beast has deflected it.
  bool MoveDelta(engine::Vector3 delta);
  // What the last step has found.
  bool NeedUpdateForward() const { return _needUpdateForward; }
  bool NeedAvoid() const { return _needAvoid; }
  engine::Vector3 AvoidPosition() const { return _avoidPosition; }
  int32_t GetLockLevel() const;

  void OnInit() override;
  void OnUpdate() override {}
  void Release() override { _actor = nullptr; }
  static void Describe(engine::ComponentDescription<ActorLocomotion>& type);

 private:
  void RendererComplete();
  bool GoRoundBeasts(AICoordinate cell, engine::Vector3 delta);
  bool GoRound(const BaseActor& beast, engine::Vector3 delta);
  template <class Visit>
  void ForFootprint(Visit visit) const;
  void StandOn(AICoordinate cell);

  bool _needUpdateForward = false;
  bool _needAvoid = false;
  engine::Vector3 _avoidPosition{1};
  AICoordinate _currentCoord;
};

/// Walks to the parameter "tarPos". It is finished on arrival, or when it has tried for too long.
class ActorMoveTargetPos : public ActorState {
 public:
  static constexpr float MoveToThreshHold = 0.1f;
  static constexpr float MoveToThreshHoldSqr = 0.01f;
  static constexpr float LongestWalk = 8;  // seconds

  void InitState() override { locomotion = baseActor().Get<ActorLocomotion>(); }
  void Enter() override;
  void ReEnter() override;
  void Tick(float delta) override;
  void Exit() override { baseActor().AnimSpeed = 1; }

  /// One step. True on arrival.
  bool MovePos(engine::Vector3 pos);

 private:
  Ref<ActorLocomotion> locomotion;
  engine::Vector3 targetPos{0};
  float speed = 5;
  float _passTime = 0;
  bool _isAvoiding = false;
  engine::Vector3 _avoidPosition{1};
};
