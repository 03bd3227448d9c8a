/*
 * Puts an actor of the battle on a march's beast and lets it strike for show. CreateActor adds the
 * actor to an object and hands it its data, OnAwake builds its parts, and OnBegin makes it ready.
 * Strike then stores the target in the AI and starts a skill; the blow comes back to the AI as a
 * message or an animation event, and both ways end in AttackTarget.
 */
#include "game/features/march/units/march_battle_scene.h"

#include "engine/scene/component_type.h"
#include "game/features/battle/actor_type_data.h"

/// It decides nothing, and only lets a skill's blow land at the target.
class MarchAcotrAI : public BaseAI {
 public:
  void Release() override {}
  void OnInit() override {}
  void OnUpdate() override {}
  bool IsValid() const override { return true; }
  int32_t Camp() const override { return 1; }
  bool IsAttacker() const override { return false; }
  AICoordinate GetCurrentCoord() const override { return {}; }

  static void Describe(engine::ComponentDescription<MarchAcotrAI>& type) {
    type.Message(ActorEvent::AnimationEvent, &MarchAcotrAI::OnAnimatonEvent);
    type.Message("AttackTarget", &MarchAcotrAI::AttackTarget);
  }

 private:
  void AttackTarget() { ProcessDamage(TargetPosition, nullptr); }
  void OnAnimatonEvent(const AnimationTrigger& trigger) {
    // Other events of the animation pass through here too, and are ignored.
    if (trigger.functionName == ActorEvent::animationName_Attack) {
      AttackTarget();
    }
  }
};

void MarchBattleActor::OnAwake() {
  _animation = CreateComponent<Actor3DAnimation>();
  _renderer = CreateComponent<Actor3DRenderer>();
  _baseAI = CreateComponent<MarchAcotrAI>();
  _skillSystem = std::make_unique<SoldierSkillSystem>(*this);
}

void MarchBattleActor::OnBegin() {
  _animation->OnInit();
  _renderer->SetModel(&Object());
  SetForward(Rotation() * engine::forward);
  _isReady = true;
}

void MarchBattleActor::OnFrame() {
  _animation->OnUpdate();
  _renderer->OnUpdate();
}

void MarchBattleActor::Strike(engine::Vector3 target) {
  const auto skills = ActorSkillData::Instance().SkillsOf(*Data, SkillType::common);
  if (_isReady && !skills.empty()) {
    // The target must be set before the skill starts, since AttackTarget reads it whenever the
    // blow lands.
    _baseAI->TargetPosition = target;
    SkillSystem().StartSkill(skills.back()->dataId);
  }
}

void MarchBattleActor::Release() {
  for (const Ref<ActorComponent>& part :
       {Ref<ActorComponent>(_renderer.Get()), {_animation.Get()}, {_baseAI.Get()}}) {
    // Each part first lets go of what it holds, and is then destroyed at once, so that a model
    // taken from the pool again doesn't carry old parts.
    part->Release();
    engine::DestroyNow(Ref<engine::Component>(part.Get()));
  }
}

MarchBattleActor* MarchBattleScene::CreateActor(const std::string& configID, engine::SceneObject* inst) {
  const ActorData* data = ActorTypeData::Instance().GetActorData(configID);
  if (data == nullptr) {
    return nullptr;
  }
  // The number also moves on for a pooled object, which doesn't use the name.
  const std::string name = data->name + std::to_string(IdStart++);
  // A pooled one keeps its name.
  engine::SceneObject& object = inst ? *inst : engine::SceneObject::Create(name);
  object.Place().SetParent(&Place());
  auto& actor = object.Add<MarchBattleActor>();
  actor.Data = data;
  actor.InScene = this;
  return &actor;
}
