// BaseActor: one figure in a fight. Its components lie on the same object, and talk through the messages of
// ActorEvent.
#pragma once

#include <memory>

#include "game/features/battle/actor_type_data.h"
#include "game/features/battle/ai/ai_state_machine.h"
#include "game/features/battle/ai/skill_system.h"
#include "game/features/battle/scene/base_scene.h"

class BaseAI;

namespace ActorEvent {
// Messages.
inline constexpr const char* ActorDead = "ActorDead";
inline constexpr const char* RendererComplete = "RendererComplete";
inline constexpr const char* AnimationEvent = "OnAnimatonEvent";  // with an AnimationTrigger
// The names of triggers.
inline constexpr const char* animationName_Attack = "attack";
inline constexpr const char* animationName_Stop = "stop";
inline constexpr const char* animationName_Effect = "effect";
inline constexpr const char* animationName_Effect_End = "effect_end";
}  // namespace ActorEvent

class BaseActor : public BrimBehaviour {
 public:
  // The scene sets these two before the actor's first frame.
  const ActorData* Data = nullptr;
  Ref<BaseScene> InScene;
  float AnimSpeed = 1;  // of a model's clips

  virtual BaseAI& baseAI() const = 0;
  /// An attack from `pos` has hit.
  virtual void OnAttack(engine::Vector3 pos, const SkillData& skillData, const ActorData& actorData) = 0;
  /// The log calls for a death that no attack has brought.
  virtual void OnGodKill(bool isSoldierKill) = 0;

  engine::Vector3 Position() const { return Place().Position(); }
  void SetPosition(engine::Vector3 position);
  engine::Quaternion Rotation() const { return Place().Rotation(); }
  void SetRotation(engine::Quaternion rotation);
  /// Where it faces. A flip-book's object doesn't turn with it.
  engine::Vector3 Forward() const { return _forward; }
  void SetForward(engine::Vector3 forward);

  AIStateMachine& ActorFSM() { return _FSM; }
  /// Enters an action that goes to a point or faces it.
  template <class Action>
  void Act(engine::Vector3 target) {
    _FSM.StateParams().SetVector3(AIParamName::TargetPosition, target);
    _FSM.ChangeState<Action>();
  }
  void GotoPosition(engine::Vector3 pos);
  void Idle();

  BaseSkillSystem& SkillSystem() const { return *_skillSystem; }
  /// The skill that was started last; null before the first.
  const SkillData* CurrentSkill() const { return _skillSystem->CurrentSkill(); }
  bool HasBeforehandSkill() const;
  /// The camera's priority for the current skill; the viewer's side goes first.
  int32_t FocusPriority() const;

  template <class T>
  T* CreateComponent() {
    T& component = Object().Add<T>();
    component.SetActor(*this);
    return &component;
  }

 protected:
  virtual void OnPositionChanged() {}
  virtual void OnRotationChanged() {}

  bool IsSceneRunning() const { return InScene && !InScene->Released(); }
  /// Starts the state machine with these actions, standing idle and facing as the object does.
  template <class... Actions>
  void StartActions() {
    (_FSM.Add<Actions>(), ...);
    _FSM.InitAllStates();
    Idle();
    SetForward(Rotation() * engine::forward);
  }

  AIStateMachine _FSM{*this};
  std::unique_ptr<BaseSkillSystem> _skillSystem;

 private:
  engine::Vector3 _forward{0};
};

/// A part of an actor. The actor starts and updates it; the engine doesn't.
class ActorComponent : public BrimBehaviour {
 public:
  virtual void OnInit() = 0;
  virtual void OnUpdate() = 0;
  virtual void OnRotationChanged() {}

  BaseActor& actor() const { return *_actor; }
  BaseScene& Scene() const { return *_actor->InScene; }
  /// False once it is released, or its actor or their scene is gone.
  bool IsBound() const { return _actor && _actor->InScene; }
  /// The first actor stays.
  void SetActor(BaseActor& actor) {
    if (!_actor) {
      _actor = &actor;
    }
  }

 protected:
  Ref<BaseActor> _actor;
};

/// Settings that a template may carry for its author.
class ActorConfig : public ActorComponent {
 public:
  std::string modelName;
  int32_t moveSpeed = 0;

  void OnInit() override {}
  void OnUpdate() override {}
  void Release() override {}
  static void Describe(engine::ComponentDescription<ActorConfig>& type);
};

/// Releases those of an actor's components that still exist, and forgets them.
template <class... T>
void ReleaseComponents(Ref<T>&... components) {
  const auto release = [](auto component) {
    if (component) {
      component->Release();
    }
  };
  (release(std::exchange(components, nullptr)), ...);
}
