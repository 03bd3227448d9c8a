// Applies an actor's current skill.
#include "game/features/battle/ai/base_ai.h"

#include "game/features/battle/actors/actor_renderer.h"
#include "game/features/battle/effects/actor_projectile.h"
#include "game/features/battle/scene/troop.h"

// Turns an actor's current skill into effects, sound, damage and buffs. The Process methods look
// the skill up at each call and do nothing before the first one has started. Strike() shows both
// effects and then deals the damage, which goes by projectile, over an area or to a single target.
// Direct blows end in the victim's OnAttack(), where the victim settles what they do to him.
engine::Vector3 BaseAI::GetPositionByCoord(AICoordinate coord) const {
  return Scene().GetGrid()->CenterAtHeight(coord, actor().Position().y);
}

void BaseAI::ProcessLineEffect(engine::Vector3 targetPos) const {
  if (const SkillData* skill = actor().CurrentSkill(); skill && skill->lineEffect != 0) {
    Get<ActorRenderer>()->EffectManager().HandleEffect(skill->lineEffect, targetPos);
  }
}

void BaseAI::ProcessTargetEffect(engine::SceneObject& target) const {
  if (const SkillData* skill = actor().CurrentSkill(); skill && skill->targetEffect != 0) {
    Get<ActorRenderer>()->EffectManager().HandleEffect(skill->targetEffect, target);
  }
}

void BaseAI::ProcessSound() const {
  if (const SkillData* skill = actor().CurrentSkill(); skill && skill->sound > 0) {
    Scene().PlaySound(skill->sound);
  }
}

void BaseAI::ProcessDamage(engine::Vector3 targetPos, BaseAI* target) const {
  const SkillData* skill = actor().CurrentSkill();
  if (skill == nullptr) {
    return;
  }
  const bool canHit = target != nullptr && target->IsValid();
  // A projectile comes before the other two ways and needs only a place, so it is shot even
  // without a valid target.
  if (skill->projectileId != 0) {
    ShootAt(targetPos);
  } else if (canHit && skill->attackRange != 0) {
    // The area lies around the target's cell, not the attacker's, and spares the attacker's own
    // camp.
    StrikeArea(*Scene().GetGrid(), target->GetCurrentCoord(), &GridSystem::GridInfo::allActor, Camp(), *skill,
               *actor().Data);
  } else if (canHit) {
    target->actor().OnAttack(actor().Position(), *skill, *actor().Data);
  }
  // Does not depend on a hit. A buffTarget of 0 means the troops of the own camp and 1 those of
  // the other; with another value nobody gets the buff.
  if (skill->buffID != 0 && (skill->buffTarget == 0 || skill->buffTarget == 1)) {
    BuffTroops(skill->buffID, skill->buffTarget == 0);
  }
}

void BaseAI::StrikeArea(const GridSystem& grid, AICoordinate center,
                        GridSystem::Entries GridSystem::GridInfo::*entries, int32_t camp,
                        const SkillData& skill, const ActorData& attacker) {
  for (const GridSystem::GridInfo* cell : grid.GetGridRange(center, skill.attackRange)) {
    for (const GridSystem::LockInfo& entry : cell->*entries) {
      if (BaseAI* victim = entry.ValidActor(); victim && victim->Camp() != camp) {
        // The blow is said to come from the middle of the area, at the victim's own height, so
        // that a soldier who dies is thrown outwards and not away from the attacker.
        victim->actor().OnAttack(victim->GetPositionByCoord(center), skill, attacker);
      }
    }
  }
}

void BaseAI::Strike(BaseAI& target) const {
  const engine::Vector3 position = target.actor().Position();
  ProcessLineEffect(position);
  ProcessTargetEffect(target.Object());
  ProcessDamage(position, &target);
}

void BaseAI::ShootAt(engine::Vector3 targetPos) const {
  ActorRenderer& renderer = *Get<ActorRenderer>();
  const engine::Transform* weapon = renderer.GetAttachPoint(AttachPointType::weapon);
  // Without a weapon point on the model, the renderer supplies a position instead.
  ActorProjectile::Launch(
      actor(), weapon ? weapon->Position() : renderer.GetAttachPosition(AttachPointType::weapon), targetPos);
}

void BaseAI::BuffTroops(int32_t buffId, bool ofOwnCamp) const {
  for (const Ref<Troop>& troop : Scene().GetAllTroops()) {
    // Both sides are truth values: for an enemy troop the camps differ, and false == false lets it
    // through when ofOwnCamp is false.
    if ((troop->Camp() == Camp()) == ofOwnCamp) {
      troop->AddBuff(buffId, actor().Position());
    }
  }
}
