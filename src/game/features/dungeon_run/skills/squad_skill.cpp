// How skills are fired and strike.
#include "game/features/dungeon_run/skills/squad_skill.h"

#include <algorithm>
#include <limits>

#include "game/features/dungeon_run/buffs/dungeon_buff_system.h"
#include "game/features/dungeon_run/skills/dungeon_projectile.h"
#include "game/features/dungeon_run/skills/squad_effect.h"
#include "game/features/dungeon_run/skills/validation_utils.h"
#include "game/features/dungeon_run/squad/dungeon_actor_ai.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"
#include "game/features/dungeon_run/squad/dungeon_locomotion_system.h"
#include "game/features/dungeon_run/squad/sequence_validator.h"

namespace {

// Only the first target id counts; further ones in the row are ignored. An empty list or an
// unknown id gives null.
const BeastSquadTargetConfigCell* TargetRowOf(const BeastSquadSkillConfigCell& skill) {
  return skill.TargetId.empty() ? nullptr
                                : ConfigRefer::BeastSquadTargetConfig().Find(skill.TargetId.front());
}

}  // namespace

// Both rows are copied, so the skill doesn't depend on the caller's row living on. The actor must
// already be held by a shared_ptr, or weak_from_this gives an empty owner and the skill can't
// fire. The weak pointer keeps no fighter alive.
BaseSquadSkill::BaseSquadSkill(BaseDungeonActor& actor, const BeastSquadSkillConfigCell& skillCell)
    : _skillCell(skillCell), _owner(actor.weak_from_this()) {
  if (const auto* target = TargetRowOf(skillCell)) {
    _skillTargetCell = *target;
  }
}

bool BaseSquadSkill::IsCDReady() const {
  const DungeonActorPtr owner = Owner();
  // For a float, min() is the smallest positive normal number, not the lowest one, so this holds
  // for the initial 0. Until the first use PreCDTime applies, counted from 0 on the owner's
  // LifeTimer; afterwards CDTime applies, counted from the last use.
  const bool isFirst = _lastFireTime < std::numeric_limits<float>::min();
  return owner && (isFirst ? owner->LifeTimer > _skillCell.PreCDTime()
                           : owner->LifeTimer - _lastFireTime > _skillCell.CDTime());
}

BaseSquadSkill::CDInfo BaseSquadSkill::GetCDInfo() const {
  const DungeonActorPtr owner = Owner();
  if (!owner) {
    return {};
  }
  const bool isFirst = _lastFireTime < std::numeric_limits<float>::min();
  const float whole = isFirst ? _skillCell.PreCDTime() : _skillCell.CDTime();
  // With a whole of 10, a last use at 20 and a LifeTimer of 26, 4 seconds are left and the share
  // is 0.4. Before the first use the last time is 0, so the same formula fits. A whole of 0 gives
  // a share of 0 and avoids the division.
  const float left = whole - (owner->LifeTimer - _lastFireTime);
  return {left, whole > 0 ? std::clamp(left / whole, 0.0f, 1.0f) : 0};
}

// Leaves _lastFireTime alone, so the cooldown runs on through a reset.
void BaseSquadSkill::Reset() {
  _isFinished = false;
  _isFiring = false;
  _passTargets.clear();
  _notPassTargets.clear();
}

// A skill for friends answers with the owner itself, so there is nobody to walk to. One aimed at
// its trigger source gets null, as does one for enemies when the owner has no AI.
DungeonActorPtr BaseSquadSkill::GetNearestTarget() const {
  const DungeonActorPtr owner = Owner();
  if (!owner || _skillTargetCell.Type == SquadTargetType::FRIEND) {
    return owner;
  }
  return _skillTargetCell.Type == SquadTargetType::ENEMY && owner->AI() ? owner->AI()->FindNeareastEnemy()
                                                                        : nullptr;
}

// The owner must exist, since the steps that follow use it unchecked; both versions of Fire test
// that first. The state is set before OnSkillBegin, which picks the targets for this use.
void BaseSquadSkill::Begin(float fireTime) {
  _lastFireTime = fireTime;
  _isFiring = true;
  PrepareFire = false;
  _fireBegin = 0;
  OnSkillBegin();
}

void BaseSquadSkill::Fire() {
  const DungeonActorPtr owner = Owner();
  if (!owner) {
    return;
  }
  const float now = owner->LifeTimer;
  NLogger::Log(LogColor{0, 0, 0}, "[Skill] {0} fire skill {1} at {2}", owner->Name(), GetSkillId(), now);
  Begin(now);
  const DungeonActorData& data = owner->DataSystem().GetActorData();
  SequenceValidator::Instance().AddSequence(data.actorId, data.i_beast, data.i_monster, _skillCell.InternalId,
                                            now);
}

void BaseSquadSkill::OnSkillBegin() {
  const DungeonActorPtr owner = Owner();
  // Skills made by a buff and skills without an attack by the model don't raise the counter.
  if (NeedAction() && !IsTriggeredSkill && owner->BuffSystem()) {
    owner->BuffSystem()->IncreaseCounter();
  }
  HandleSkillTarget();
}

void BaseSquadSkill::HandleSkillTarget() {
  _passTargets.clear();
  _notPassTargets.clear();
  // The owner's own rule is checked once and holds for the whole list: if the owner fails it,
  // every target lands among those that didn't pass, however well it fits. Each target found goes
  // into exactly one list.
  const bool isOwnerFit = ValidationUtils::ValidateTarget(*Owner(), _skillTargetCell.ValidateSelf);
  for (const DungeonActorPtr& target : FindSkillTargets()) {
    const bool isFit = ValidationUtils::ValidateTarget(*target, _skillTargetCell.ValidateTarget);
    (isFit && isOwnerFit ? _passTargets : _notPassTargets).push_back(target);
  }
}

// The trigger source wins whenever the row asks for it and there is one, even if the owner has no
// AI.
DungeonActorList BaseSquadSkill::FindSkillTargets() const {
  if (_skillTargetCell.Type == SquadTargetType::SKILL_SOURCE && _triggerSource) {
    return {_triggerSource};
  }
  const DungeonActorPtr owner = Owner();
  const BaseDungeonActorAI* ai = owner->AI();
  const bool isForFriends = _skillTargetCell.Type == SquadTargetType::FRIEND;
  if (ai == nullptr) {
    return {};
  }
  // 0 means everyone on the chosen side. Any other number gives at most one fighter: the owner for
  // friends, otherwise the AI's present target or, failing that, the nearest enemy.
  if (_skillTargetCell.Number == 0) {
    return isForFriends ? ai->FindAllFriends() : ai->FindAllEnemies();
  }
  const DungeonActorPtr target = isForFriends        ? owner
                                 : ai->TargetActor() ? ai->TargetActor()
                                                     : ai->FindNeareastEnemy();
  return target ? DungeonActorList{target} : DungeonActorList();
}

void BaseSquadSkill::OnSkillEnd() {
  _isFinished = true;
  _isFiring = false;
}

// Counts only while the skill is firing and ends the use once the time passes ActDuratoin. It
// strikes nobody: the effects come through OnSkillHit and what follows from it.
void BaseSquadSkill::OnTick(float delta) {
  if (_isFiring) {
    _fireBegin += delta;
    if (_fireBegin > DungeonBattleConstant::ActDuratoin) {
      OnSkillEnd();
    }
  }
}

void BaseSquadSkill::ApplyEffects(const DungeonActorPtr& effectTarget,
                                  const std::vector<int32_t>& effects) const {
  const DungeonActorPtr owner = Owner();
  for (const int32_t id : effects) {
    const auto* row = ConfigRefer::BeastSquadEffectConfig().Find(id);
    // Checked anew for each effect, because an earlier one in the same list may have finished the
    // target. Ids without a row are skipped.
    if (row != nullptr && owner && DungeonBattleUtils::ActorAvaliable(effectTarget)) {
      SquadEffectFactory::Apply(owner, effectTarget, *row);
    }
  }
}

void BaseSquadSkill::ApplyToTargets() const {
  // A blow can end the fight, and with it these lists.
  const DungeonActorList pass = _passTargets;
  const DungeonActorList notPass = _notPassTargets;
  for (const DungeonActorPtr& target : pass) {
    ApplyEffects(target, _skillTargetCell.EffectPass);
  }
  for (const DungeonActorPtr& target : notPass) {
    ApplyEffects(target, _skillTargetCell.EffectNotPass);
  }
}

// Both lookups are made before any effect runs, as an effect can change the lists. A target in
// neither list, for instance after a Reset, gets nothing.
void BaseSquadSkill::ApplyToTarget(const DungeonActorPtr& target) const {
  const auto isIn = [&](const DungeonActorList& list) {
    return std::ranges::find(list, target) != list.end();
  };
  const bool hasPassed = isIn(_passTargets);
  const bool hasFailed = isIn(_notPassTargets);
  if (hasPassed) {
    ApplyEffects(target, _skillTargetCell.EffectPass);
  }
  if (hasFailed) {
    ApplyEffects(target, _skillTargetCell.EffectNotPass);
  }
}

const LocalDungeonTargetData* BaseSquadSkill::TargetData() const {
  const DungeonActorPtr owner = Owner();
  return owner ? owner->DataSystem().GetTargetData(_skillTargetCell.Id) : nullptr;
}

// The result tells the caller who strikes: after true the effects are left to OnProjectileHit,
// after false AoeSquadSkill applies them itself. True means that the look names a prefab, not that
// there were targets.
bool BaseSquadSkill::ShootProjectiles() const {
  const LocalDungeonTargetData* look = TargetData();
  if (look == nullptr || look->prefab.empty()) {
    return false;
  }
  // shared_from_this needs a skill held by a shared_ptr, as the factory makes it. The cast is
  // there because this method is const while the pointer handed on is not.
  const auto self = std::const_pointer_cast<BaseSquadSkill>(shared_from_this());
  DungeonProjectileSystem::Instance().CreateProjectiles(self, _passTargets, _notPassTargets, *look);
  return true;
}

void BaseSquadSkill::LogHit() const {
  if (const DungeonActorPtr owner = Owner()) {
    DungeonBattleUtils::Log("{0} OnHit, skill is {1}", owner->Name(), GetSkillId());
  }
}

void MeleeSquadSkill::OnSkillHit() {
  LogHit();
  ApplyToTargets();
}

void RangeSquadSkill::OnSkillHit() {
  LogHit();
  ShootProjectiles();
}

void AoeSquadSkill::OnSkillHit() {
  LogHit();
  if (!ShootProjectiles()) {
    ApplyToTargets();
  }
}

// The whole use runs within this call, so no event of the animation is needed. The targets must be
// found by Begin before OnSkillHit, and OnSkillEnd comes last to leave the skill finished.
void AoeNoActionSquadSkill::Fire() {
  if (Owner()) {
    Begin(DungeonBattleController::Instance().BattleTime);
    OnSkillHit();
    OnSkillEnd();
  }
}

// The blow's event only starts the run; the effects wait for OnRushHit. The speed starts anew from
// the look each time, and without a look both values are 0.
void RushSquadSkill::OnSkillHit() {
  LogHit();
  _isRushing = true;
  const LocalDungeonTargetData* look = TargetData();
  v = look ? look->velocity : 0;
  a = look ? look->acceleration : 0;
}

void RushSquadSkill::OnSkillEnd() {
  BaseSquadSkill::OnSkillEnd();
  DungeonBattleUtils::Log("Rush Skill End Frame");
}

// Only one fighter is run at, and one that failed the rules comes first. The others in the lists
// are still struck on arrival.
DungeonActorPtr RushSquadSkill::GetRushTarget() const {
  return !_notPassTargets.empty() ? _notPassTargets.front()
         : !_passTargets.empty()  ? _passTargets.front()
                                  : nullptr;
}

// The base may end the use by time here, but the run depends on _isRushing alone and goes on.
// Target and direction are worked out anew on each tick, so the run follows a moving target.
void RushSquadSkill::OnTick(float delta) {
  BaseSquadSkill::OnTick(delta);
  const DungeonActorPtr owner = Owner();
  const DungeonActorPtr target = GetRushTarget();
  if (!_isRushing || !target || !owner || !owner->LocomotionSystem() || !target->Avatar()) {
    return;
  }
  DungeonLocomotionSystem& legs = *owner->LocomotionSystem();
  const engine::Vector3 way = target->Avatar()->Position() - legs.GetPosition();
  const engine::Vector3 direction = engine::Normalized(way);
  v += a * delta;
  // The distance between the bodies' edges: centres 5 apart with radii 1 and 0.5 leave 3.5.
  const float gap = glm::length(way) - owner->DataSystem().BodyRadius() - target->DataSystem().BodyRadius();
  // With a speed of 10, an acceleration of 20 and a tick of 0.1, the speed is now 12 and the step
  // 1.2. A gap of 1 is then reached, and the owner moves by 1 instead of 1.2, so it stops at the
  // target's edge.
  if (v * delta > gap) {
    OnRushHit();
    legs.SetPosition(legs.GetPosition() + direction * gap);
    _isRushing = false;
    return;
  }
  legs.SetPosition(legs.GetPosition() + direction * (v * delta));
  legs.LookForward(direction);
}

void RushSquadSkill::OnRushHit() {
  _isFinished = true;
  _isFiring = false;
  DungeonBattleUtils::Log("Rush Skill Actual End");
  ApplyToTargets();
}

// The target row's AtkType picks the class, so it is looked up here before the constructor copies
// the same row. An unlisted AtkType gives null without a log entry.
std::shared_ptr<BaseSquadSkill> SquadSkillFactory::CreateSkill(BaseDungeonActor& actor,
                                                               const BeastSquadSkillConfigCell& skillConfig,
                                                               DungeonActorPtr triggerSource) {
  const auto* target = TargetRowOf(skillConfig);
  if (target == nullptr) {
    NLogger::Error("the squad's skill {0} has no target row", skillConfig.Id);
    return nullptr;
  }
  std::shared_ptr<BaseSquadSkill> skill;
  switch (target->AtkType) {
    case 0:
      skill = std::make_shared<MeleeSquadSkill>(actor, skillConfig);
      break;
    case 1:
      skill = std::make_shared<RangeSquadSkill>(actor, skillConfig);
      break;
    case 2:
      skill = std::make_shared<RushSquadSkill>(actor, skillConfig);
      break;
    case 3:
      skill = std::make_shared<AoeNoActionSquadSkill>(actor, skillConfig);
      break;
    case 4:
      skill = std::make_shared<AoeSquadSkill>(actor, skillConfig);
      break;
    default:
      return nullptr;
  }
  // Has to be set before the skill is fired, since FindSkillTargets reads it then.
  skill->SetTriggerSource(std::move(triggerSource));
  return skill;
}

// Builds a row that holds little more than the target id and takes the usual way through
// CreateSkill. The row is local, which works because the skill keeps a copy. The flag is set
// before the caller gets the skill, so its use is never counted in OnSkillBegin.
std::shared_ptr<BaseSquadSkill> SquadSkillFactory::CreateTriggeredSkill(BaseDungeonActor& actor,
                                                                        DungeonActorPtr triggerSource,
                                                                        int32_t i_target) {
  BeastSquadSkillConfigCell row;
  row.Id = "triggered_skill";
  row.TargetId = {i_target};
  const auto skill = CreateSkill(actor, row, std::move(triggerSource));
  if (skill) {
    skill->IsTriggeredSkill = true;
  }
  return skill;
}
