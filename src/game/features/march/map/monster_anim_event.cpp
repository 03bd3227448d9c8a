// The three states of a monster on the map.
#include "game/features/march/map/monster_anim_event.h"

#include "engine/math/random.h"
#include "engine/scene/transform.h"
#include "engine/time.h"

REGISTER_COMPONENT(MonsterAnimEvent);

/// Fires its trigger when it is entered.
class MonsterState : public State {
 public:
  MonsterState(MonsterAnimEvent& controller, const char* trigger)
      : _controller(controller), _trigger(trigger) {}
  void Enter() override {
    // A model without an animator still changes its state; it just shows nothing of it.
    if (engine::Animator* animator = _controller.Animator()) animator->SetTrigger(_trigger);
  }
  void Tick(float) override {}
  void Exit() override {}

 protected:
  MonsterAnimEvent& _controller;

 private:
  // The text isn't copied, so it must outlive the state; the literals below do.
  const char* _trigger;
};

class MonsterStateAttack : public MonsterState {
 public:
  explicit MonsterStateAttack(MonsterAnimEvent& controller) : MonsterState(controller, "Attack") {}
  // Defined after MonsterStateIdle, since the two states name each other.
  void Tick(float) override;
};

class MonsterStateIdle : public MonsterState {
 public:
  explicit MonsterStateIdle(MonsterAnimEvent& controller) : MonsterState(controller, "Idle") {}
  void Enter() override {
    MonsterState::Enter();
    // Turns the monster back to its rest after any LookAt.
    _controller.RestoreRotation();
  }
  void Tick(float) override {
    if (_controller.HasAttacker()) _stateMachine->ChangeState<MonsterStateAttack>();
  }
};

// The inherited Tick does nothing, so new attackers can't bring the monster out of this state.
class MonsterStateDeath : public MonsterState {
 public:
  explicit MonsterStateDeath(MonsterAnimEvent& controller) : MonsterState(controller, "Death") {}
};

void MonsterStateAttack::Tick(float) {
  if (!_controller.HasAttacker()) _stateMachine->ChangeState<MonsterStateIdle>();
}

/// An idle monster stretches now and then.
class MonsterIdleOrRelaxStateAction : public engine::AnimationStateBehaviour {
 public:
  void OnStateEntered(engine::Animator& animator) override {
    // The draw falls below 10 about once in ten times.
    animator.SetTrigger(engine::SharedRandom().Range(0.f, 100.f) < 10 ? "Relax" : "Idle");
  }
};
REGISTER_STATE_BEHAVIOUR(MonsterIdleOrRelaxStateAction);

MonsterAnimEvent::MonsterAnimEvent() {
  _stateMachine->AddState(std::make_shared<MonsterStateAttack>(*this));
  _stateMachine->AddState(std::make_shared<MonsterStateDeath>(*this));
  _stateMachine->AddState(std::make_shared<MonsterStateIdle>(*this));
}

/// A march may have found the monster between its tile's Reset and its first frame.
void MonsterAnimEvent::OnBegin() {
  // Reset empties the attackers, so a second one here would lose marches that joined before the
  // first frame.
  if (!_wasReset) Reset();
  // A model's controller has no behaviours: the choice is made whenever the idle clip has run through.
  if (engine::Animator* animator = Animator()) {
    animator->onStateEnded.Add(Delegate<void(const std::string&)>::While(this, [this](const std::string&) {
      // Other clips end too, and without this check a monster that is dead or attacking would be
      // sent back to its idle clip.
      if (_stateMachine->IsIn<MonsterStateIdle>()) MonsterIdleOrRelaxStateAction().OnStateEntered(*_animator);
    }));
  }
}

void MonsterAnimEvent::OnFrame() {
  _stateMachine->Tick(engine::Time::Delta());
}

void MonsterAnimEvent::Reset() {
  _wasReset = true;
  _stateMachine->ChangeState<MonsterStateIdle>();
  _attackers.clear();
}

void MonsterAnimEvent::Kill() {
  _stateMachine->ChangeState<MonsterStateDeath>();
}

void MonsterAnimEvent::RotationOnce() {
  if (std::exchange(_rotated, true)) return;
  // Half the draws give -90 degrees, half -180. The choice is kept in _rotation, which LookAt
  // leaves alone, so RestoreRotation can return to it.
  _rotation = engine::SharedRandom().Range(0.f, 1.f) < 0.5f ? -90 : -180;
  RestoreRotation();
}

void MonsterAnimEvent::RestoreRotation() {
  Place().SetLocalEulerAngles({0, _rotation, 0});
}

void MonsterAnimEvent::LookAt(engine::Vector3 dir) {
  Place().SetLocalRotation(engine::LookRotation(dir));
}

engine::Animator* MonsterAnimEvent::Animator() {
  // A found animator is remembered; a miss is not, so the search runs again on the next call.
  if (!_animator) _animator = Object().GetInChildren<engine::Animator>(true);
  return _animator.Get();
}
