// How buffs begin, act and end.
#include "game/features/dungeon_run/buffs/squad_buff.h"

#include "engine/animation/tween.h"
#include "game/features/dungeon_run/actions/game_vfx_helper.h"
#include "game/features/dungeon_run/buffs/dungeon_buff_system.h"
#include "game/features/dungeon_run/hud/dungeon_skin_shader_control.h"
#include "game/features/dungeon_run/skills/squad_effect.h"
#include "game/features/dungeon_run/skills/squad_skill.h"
#include "game/features/dungeon_run/skills/squad_skill_system.h"
#include "game/features/dungeon_run/squad/dungeon_actor_ai.h"
#include "game/features/dungeon_run/squad/dungeon_ai_states.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"
#include "util/scene/delayed_actions.h"
#include "util/skeleton/share_skeleton.h"

namespace {

// Creates buffs from their config rows and carries them from begin to end. The factory picks the
// class by the row's type and calls Initialize, which stores the data and runs OnBuffAdd; OnTick
// and used-up shields only clear Alive, and Release later runs OnBuffRemove. The base class
// handles the visual effect, the shine and the scale, and the subclasses add AI states, a shield
// or counters. Skills and effects that a buff sets off are put off to the next frame, and check
// there whether the fighters are still present.
constexpr float Grace = 0.1f;  // seconds that a buff lasts beyond its time

/// The dead stay dead, whatever ends on them.
template <class AIState>
void TurnTo(const DungeonActorPtr& actor) {
  if (actor && actor->IsAlive() && actor->AI()) {
    actor->AI()->AIFSM()->ChangeState<AIState>();
  }
}

/// Whether such a buff still holds the fighter: one of several that ends doesn't free him.
template <class Buff>
bool IsUnderAny(const DungeonActorPtr& owner) {
  return owner && !DungeonBuffUtils::FindBuffs<Buff>(*owner).empty();
}

}  // namespace

void BaseSquadBuff::Initialize(DungeonActorPtr source, BaseDungeonActor& owner,
                               const BeastSquadBuffConfigCell& buffCell, float duration) {
  _source = std::move(source);
  _owner = owner.weak_from_this();
  _buffConfig = buffCell;
  // A duration of 5 gives 5.1 seconds. A duration of -1 gives -0.9, which OnTick never counts
  // down, so such a buff stays until something else ends it.
  _buffLife = duration + Grace;
  if (const auto* look = LocalDungeonBuffDataManager::Instance().GetData(buffCell.Id)) {
    _buffVfxConfig = *look;
  }
  // This has to come last, since OnBuffAdd and its overrides read the owner, the row and the look
  // that are set above.
  OnBuffAdd();
}

void BaseSquadBuff::OnTick(float delta) {
  // Zero or less means either endless or already run out; there is nothing to count in both cases.
  if (_buffLife <= 0) {
    return;
  }
  _buffLife -= delta;
  if (_buffLife <= 0) {
    _buffLife = 0;
    Alive = false;
  }
}

void BaseSquadBuff::OnBuffAdd() {
  const DungeonActorPtr owner = Owner();
  DungeonBattleUtils::Log("{0} add buff {1}", owner->Name(), _buffConfig.Id);
  // Without a look for this row the buff works all the same, but shows no effect, shine or scale.
  if (!_buffVfxConfig) {
    return;
  }
  if (!_buffVfxConfig->prefab.empty()) {
    DungeonBattleUtils::Log("{0} play buff vfx {1}", owner->Name(), _buffVfxConfig->prefab);
    // Kept until then: somebody has to clear the effect of a buff that is over by the time it comes.
    GameVFXHelper::PlayVisualEffect(_buffVfxConfig->prefab, Keep<&BaseSquadBuff::OnBuffLoad>(Shared(this)));
  }
  Shine(true);
  ScaleOwner(_buffVfxConfig->scale);
}

// Runs when the effect has been loaded, which may be after the buff has ended or the avatar has
// gone. In that case, or if the avatar has no such point, the effect is destroyed here, since
// _buffVfx does not hold it yet.
void BaseSquadBuff::OnBuffLoad(SimpleVisualEffect& effect) {
  const DungeonActorPtr owner = Owner();
  engine::Transform* point =
      owner && owner->Avatar() ? owner->Avatar()->GetChildByName(_buffVfxConfig->point) : nullptr;
  if (!Alive || point == nullptr) {
    VisualEffectManager::Instance().Destroy(&effect);
    return;
  }
  _buffVfx = &effect;
  engine::Transform& place = effect.Place();
  place.SetParent(point);
  place.SetLocalPosition(engine::Vector3(0));
  place.SetLocalRotation(engine::noRotation);
  place.SetLocalScale(engine::Vector3(_buffVfxConfig->scale));
}

void BaseSquadBuff::OnBuffRemove() {
  // Needed for buffs that are released while still alive: an effect that arrives later sees the
  // flag in OnBuffLoad and is destroyed.
  Alive = false;
  const DungeonActorPtr owner = Owner();
  if (owner) {
    DungeonBattleUtils::Log("{0} remove buff {1}", owner->Name(), _buffConfig.Id);
  }
  if (_buffVfx) {
    VisualEffectManager::Instance().Destroy(std::exchange(_buffVfx, nullptr).Get());
  }
  // Buffs of the same row share one look, so only the last of them undoes it. This relies on the
  // buff having left the owner's list before Release is called.
  if (_buffVfxConfig && !(owner && DungeonBuffUtils::ContainsBuff(*owner, GetBuffId()))) {
    Shine(false);
    // A row with scale 1.5 brings the owner back to 1. A row without a positive scale changed
    // nothing at the start, and the 0 makes ScaleOwner do nothing again.
    ScaleOwner(_buffVfxConfig->scale > 0 ? 1 : 0);
  }
}

// Callers must have checked that _buffVfxConfig is set, as it is read here without a test.
void BaseSquadBuff::Shine(bool isOn) const {
  const DungeonActorPtr owner = Owner();
  if (_buffVfxConfig->material <= 0 || !owner || !owner->Avatar()) {
    return;
  }
  for (auto* skin : owner->Avatar()->Object().GetAllInChildren<DungeonSkinShaderControl>()) {
    isOn ? skin->ChangeProperty() : skin->ResetProperty();
  }
}

void BaseSquadBuff::ScaleOwner(float scale) const {
  const DungeonActorPtr owner = Owner();
  if (scale > 0 && owner && owner->Avatar()) {
    engine::TweenScale(owner->Avatar()->Place(), engine::Vector3(scale),
                       DungeonBattleConstant::ScaleAnimateDuration);
  }
}

void BaseSquadBuff::HandleTargetAction(DungeonActorPtr triggerSource) const {
  // The lambda takes copies of all it needs and not the buff itself, so the skills still come if
  // the buff is released before the next frame. The owner is held weakly, so the wait does not
  // keep it in existence.
  Utils::ExecuteNextFrame([weak = _owner, triggerSource, targets = _buffConfig.TargetId] {
    const DungeonActorPtr owner = weak.lock();
    if (!owner || !owner->Inited) {
      return;  // it has left the fight meanwhile
    }
    for (const int32_t target : targets) {
      const auto skill = SquadSkillFactory::CreateTriggeredSkill(*owner, triggerSource, target);
      // A skill that needs an action waits in the owner's queue; any other fires at once.
      if (skill && skill->NeedAction()) {
        owner->SkillSystem()->EnqueueBuffSkill(skill);
      } else if (skill) {
        skill->Fire();
      }
    }
  });
}

void BaseSquadBuff::HandleEffectAction(DungeonActorPtr target) const {
  Utils::ExecuteNextFrame([weak = _owner, source = _source, target, effects = _buffConfig.EffectId] {
    const DungeonActorPtr owner = weak.lock();
    if (!owner || !owner->Inited || !source) {
      return;
    }
    for (const int32_t id : effects) {
      const auto* effect = ConfigRefer::BeastSquadEffectConfig().Find(id);
      // Asked again for each effect, because an earlier one in the same loop may have put the
      // target out of the fight.
      if (effect != nullptr && DungeonBattleUtils::ActorAvaliable(target)) {
        SquadEffectFactory::Apply(source, target, *effect);
      }
    }
  });
}

void StunSquadBuff::OnBuffAdd() {
  BaseSquadBuff::OnBuffAdd();
  TurnTo<DungeonActorAIStun>(Owner());
}

void StunSquadBuff::OnBuffRemove() {
  BaseSquadBuff::OnBuffRemove();
  // Stuns add up instead of replacing each other. With one of 2 and one of 5 seconds, the end of
  // the first finds the second still alive and changes nothing; only the end of the second turns
  // the fighter to idle.
  if (!IsUnderAny<StunSquadBuff>(Owner())) {
    TurnTo<DungeonActorAIIdle>(Owner());
  }
}

void ConfuseSquadBuff::OnBuffAdd() {
  BaseSquadBuff::OnBuffAdd();
  SetChaos(true);
}

void ConfuseSquadBuff::OnBuffRemove() {
  BaseSquadBuff::OnBuffRemove();
  // A renewed confusion begins before the old one is swept out, so the old one finds it here and
  // must not switch the chaos off.
  if (!IsUnderAny<ConfuseSquadBuff>(Owner())) {
    SetChaos(false);
  }
}

void ConfuseSquadBuff::SetChaos(bool isOn) const {
  const DungeonActorPtr owner = Owner();
  if (owner && owner->AI()) {
    owner->AI()->IsChaos = isOn;
    // The present target was chosen under the former setting, so it is dropped whenever the chaos
    // is switched on or off.
    owner->AI()->SetTarget(nullptr);
    // A stunned fighter is not pulled out of his stun. The flag is already set, and the end of the
    // stun turns him to idle later.
    if (!IsUnderAny<StunSquadBuff>(owner)) {
      TurnTo<DungeonActorAIIdle>(owner);
    }
  }
}

void SheildSquadBuff::OnBuffAdd() {
  BaseSquadBuff::OnBuffAdd();
  // With 2000 maximum health and a factor of 0.25 the shield holds 500; fractions are cut off. The
  // base call above does not touch _hp.
  _hp = static_cast<int64_t>(static_cast<double>(Owner()->GetSelfMaxHp()) * GetFactor());
}

// A shield of 500 takes a hit of 300 whole and keeps 200. A further hit of 350 breaks it and
// returns 150 for the fighter to bear. A hit that equals the rest returns 0 and leaves the shield
// alive with 0, so the next one ends it.
int64_t SheildSquadBuff::OnDamage(int64_t damage) {
  if (_hp >= damage) {
    _hp -= damage;
    return 0;
  }
  Alive = false;
  return damage - std::exchange(_hp, 0);
}

void PeriodSquadBuff::OnActionIncrease() {
  // The counter has been raised just before this call. With a value of 3 the buff acts at the
  // third action, then starts again from 0; with 1 or less it acts at every action.
  if (GetCounter() >= GetValue()) {
    ResetCounter();
    HandleTargetAction(nullptr);
    HandleEffectAction(Owner());
  }
}

// The two fighters serve different ends: effectSource is handed to the skills as their trigger,
// while target receives the buff's effects. With a threshold of 3, two calls only count and the
// third acts.
void EffectSquadBuff::TriggerOnce(const DungeonActorPtr& effectSource, const DungeonActorPtr& target) {
  if (++triggerCounter >= TriggerThreshold()) {
    triggerCounter = 0;
    HandleTargetAction(effectSource);
    HandleEffectAction(target);
  }
}

std::shared_ptr<BaseSquadBuff> SquadBuffFactory::CreateSquadBuff(DungeonActorPtr source,
                                                                 BaseDungeonActor& owner,
                                                                 const BeastSquadBuffConfigCell& buffCell,
                                                                 float duration) {
  using Maker = std::shared_ptr<BaseSquadBuff> (*)();
  // Turns a class into a plain function pointer that creates it. The type_identity argument is
  // there only so that the class can be deduced from the call.
  constexpr auto make = []<class Buff>(std::type_identity<Buff>) -> Maker {
    return []() -> std::shared_ptr<BaseSquadBuff> { return std::make_shared<Buff>(); };
  };
  // Built once, at the first call. A new buff class needs an entry here, or its rows create
  // nothing.
  static const std::map<std::string_view, Maker> Makers = {
      {SquadBuffType::STUN, make(std::type_identity<StunSquadBuff>())},
      {SquadBuffType::CONFUSE, make(std::type_identity<ConfuseSquadBuff>())},
      {SquadBuffType::SHEILD, make(std::type_identity<SheildSquadBuff>())},
      {SquadBuffType::DAMAGE_UP, make(std::type_identity<DamageUpSquadBuff>())},
      {SquadBuffType::DAMAGE_DOWN, make(std::type_identity<DamageDownSquadBuff>())},
      {SquadBuffType::WOUNDED_UP, make(std::type_identity<WoundedUpSquadBuff>())},
      {SquadBuffType::WOUNDED_DOWN, make(std::type_identity<WoundedDownSquadBuff>())},
      {SquadBuffType::EFFECT_TRIGGER, make(std::type_identity<EffectTriggerSquadBuff>())},
      {SquadBuffType::PERIOD, make(std::type_identity<PeriodSquadBuff>())},
      {SquadBuffType::EFFECT_RESPONSE, make(std::type_identity<EffectResponseSquadBuff>())},
      {SquadBuffType::DEAD_RESPONSE, make(std::type_identity<DeadResponseSquadBuff>())}};
  const auto maker = Makers.find(buffCell.Type);
  // AddBuff takes the null as a sign to leave the fighter's list unchanged.
  if (maker == Makers.end()) {
    return nullptr;
  }
  std::shared_ptr<BaseSquadBuff> buff = maker->second();
  // Kept apart from construction, because OnBuffAdd is virtual and would not reach the subclass
  // from the base constructor. The buff is not in the owner's list yet, so searches made while it
  // begins see only the others.
  buff->Initialize(std::move(source), owner, buffCell, duration);
  return buff;
}
