/*
 * Walks a figure to its place beside a target and has it strike there again and again. OnBegin
 * finds the components, registers the two states and enters the move state. OnFrame then ticks the
 * state machine, in which the move state gives way to the attack state once MovePos reports
 * arrival. Both states work on the controller's own members, so place, target and direction have
 * to be set before OnBegin, and the band's radius after the place, by whose id it is looked up.
 */
#include "game/features/march/units/unit_controller.h"

#include "engine/camera/camera.h"
#include "engine/time.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/march/units/formation_config.h"
#include "game/features/march/units/march_battle_scene.h"
#include "game/features/march/units/march_target_data.h"

REGISTER_COMPONENT(UnitController);

using engine::Vector3;

void MarchUnitExtension::SetUnitInfo(FigurePlace place, Vector3 targetPos, Vector3 direction) {
  _place = std::move(place);
  _targetPos = targetPos;
  _direction = direction;
}

void MarchUnitExtension::SetFormationInfo(const FormationBands& info) {
  const auto band = info.find(_place.id);
  _beginRadius = band == info.end() ? 0 : band->second.beginRadius;
}

void MarchUnitExtension::OnDrawGizmos() const {
  MarchTargetData::Instance().OnDebugDraw(_targetPos);
}

class UnitController::UnitStateAttack : public UnitState {
 public:
  void Enter() override {
    UnitController& unit = Controller();
    // Drops the part along the turning axis, so that the figure doesn't tilt when it and the
    // target are at different heights.
    Vector3 way = unit._targetPos - unit.Place().Position();
    (unit.RotationY() ? way.y : way.z) = 0;
    unit.SetForward(engine::Normalized(way));
    Strike();
  }

  void Tick(float) override {
    const UnitController& unit = Controller();
    if (unit._battleActor ? unit._battleActor->IsSkillEnd() : !unit.IsAnimationPlaying()) {
      Strike();
    }
  }

 private:
  void Strike() const {
    UnitController& unit = Controller();
    unit._battleActor ? unit._battleActor->Strike(unit._targetPos) : unit.PlayAnimation("action_attack");
  }
};

class UnitController::UnitStateMove : public UnitState {
 public:
  void Enter() override {
    // Worked out once on entering, so a target set later has no effect on a walk already begun.
    _targetPos = Controller().PlaceAtTarget();
    Controller().PlayAnimation("action_run");
  }

  void Tick(float delta) override {
    if (Controller().MovePos(_targetPos, delta)) {
      _stateMachine->ChangeState<UnitStateAttack>();
    }
  }

 private:
  Vector3 _targetPos{0};
};

void UnitController::OnBegin() {
  Prepare();
  BeginMove();
  // Without a battle scene above it a beast gets no actor, and strikes with the plain animation as
  // soldiers do.
  if (auto* scene = _place.isBeast ? Object().GetInParents<MarchBattleScene>() : nullptr) {
    _battleActor = scene->CreateActor(_place.id, &Object());
  }
}

void UnitController::Prepare() {
  _spriteActor = Get<SpriteActor>();
  _animator = Object().GetInChildren<engine::Animator>();
  _machine->AddState(std::make_shared<UnitStateMove>());
  _machine->AddState(std::make_shared<UnitStateAttack>());
}

void UnitController::BeginMove() {
  _machine->ChangeState<UnitStateMove>();
}

void UnitController::OnFrame() {
  _machine->Tick(engine::Time::Delta());
}

void UnitController::Release() {
  // The member is emptied first, so a second Release finds nothing to do.
  if (const auto actor = std::exchange(_battleActor, {})) {
    actor->Release();
    engine::DestroyNow(Ref<engine::Component>(actor.Get()));
  }
}

Vector3 UnitController::PlaceAtTarget() const {
  const auto [first, second] = MarchTargetData::Instance().GetTwoLine(-_direction, Is2DMode());
  const Vector3 corner = first.right;
  if (_place.isBeast) {
    const FormationData* band = BattleFormationData::Instance().GetData(_place.id);
    return _targetPos + corner * ((band ? band->distance : 0) + MarchTargetData::Side) * UnitDistanceScale();
  }
  // With column 5, half is 2: indexes 0 and 1 get ranks 2 and 1 in the first wing, indexes 2 to 4
  // get ranks 1 to 3 in the second. Ranks thus grow away from the corner on both sides.
  const int half = _place.column / 2;
  const bool isFirstWing = _place.columnIndex < half;
  const Vector3 outwards = (isFirstWing ? first : second).Normal();
  const Vector3 along = isFirstWing ? -first.Dir() : second.Dir();  // away from the corner
  const auto rank =
      static_cast<float>(isFirstWing ? half - _place.columnIndex : _place.columnIndex - half + 1);
  // A row of one would divide by zero, so it gets no spacing.
  const float spacing =
      _place.column > 1
          ? std::min(MarchTargetData::Side / static_cast<float>(_place.column - 1), SoldierMaxDelta)
          : 0;
  return _targetPos +
         (corner * MarchTargetData::Side + (outwards - along) * _beginRadius + along * spacing * rank) *
             UnitDistanceScale();
}

bool UnitController::MovePos(Vector3 pos, float delta) {
  // The tolerance shrinks with small figures but doesn't grow with large ones: 0.05 at scale 0.5,
  // 0.1 at scale 3.
  const float nearEnough = 0.1F * std::min(UnitDistanceScale(), 1.0F);
  const Vector3 way = pos - Place().Position();
  const float distance = glm::length(way);
  const float step = MoveSpeed() * delta;
  if (distance < nearEnough) {
    return true;
  }
  // Landing exactly on the goal keeps a long frame from overshooting it. Past this check the
  // distance is greater than the step, so dividing by it below is defined.
  if (distance <= step) {
    Place().SetPosition(pos);
    return true;
  }
  SetForward(way / distance);
  Place().SetPosition(Place().Position() + way / distance * step);
  return false;
}

void UnitController::SetForward(Vector3 forward) {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  if (const engine::Camera* camera = _spriteActor && scene ? scene->EngineCamera() : nullptr) {
    // A sprite needs its direction as the camera sees it, so the camera's rotation is undone
    // first. Without a camera it keeps the direction it had.
    _spriteActor->SetDirection(glm::inverse(camera->Place().Rotation()) * forward);
  }
  if (_animator) {
    Place().SetRotation(engine::LookRotation(forward));
  }
}

void UnitController::PlayAnimation(std::string_view name) {
  if (_animator) {
    _animator->Play(name, 0, 0);
  }
  if (_spriteActor) {
    _spriteActor->SetAction(name);
    _spriteActor->Play();
  }
}

bool UnitController::IsAnimationPlaying() const {
  // The animator decides if there is one. A figure with neither counts as not playing.
  return _animator ? _animator->NormalizedTime() < 1 : _spriteActor && _spriteActor->NormalizedTime() < 1;
}
