// Reads the rows of actors, skills, camera moves and buffs.
#include "game/features/battle/actor_type_data.h"

#include <algorithm>
#include <cmath>

#include "data/config/troops.h"
#include "game/base/battle_constant.h"

namespace {

// Keeps the order of the names. It looks them up in the config, so it must not run before that is
// loaded.
std::vector<int32_t> UnitClassIds(std::initializer_list<const char*> names) {
  std::vector<int32_t> ids;
  for (const char* name : names) {
    ids.push_back(ConfigRefer::UnitTypeClassConfig().s2i(name));
  }
  return ids;
}

}  // namespace

void ActorData::ReadJson(const Json& token) {
  READ_MEMBER(dataId);
  READ_MEMBER(actorType);
  READ_MEMBER(name);
  READ_MEMBER(prefab);
  READ_MEMBER(radius);
  READ_MEMBER(attackPriority);
  READ_MEMBER(moveSpeed);
  READ_MEMBER(baseSpeed);
  READ_MEMBER(positionIndex);
  READ_MEMBER(attackDelta);
  READ_MEMBER(attackDelta2);
  READ_MEMBER(attackRangef);
  READ_MEMBER(scale);
  READ_MEMBER(collide);
  READ_MEMBER(display);
  READ_MEMBER(skills);
  // Has to come last, because it derives attackRange from the attackRangef read above.
  CalculateRange();
}

void ActorData::CalculateRange() {
  // Rounds up to whole cells, so a range that reaches partly into a cell counts it: if a cell
  // measured 2, a range of 5 would give 3.
  attackRange = static_cast<int32_t>(std::ceil(attackRangef / BattleSceneConstant::GridCellSize));
}

bool ActorData::IsMelee() const {
  // Compares cells, not attackRangef, so CalculateRange must have run. A range equal to the
  // standard already counts as ranged.
  return attackRange < BattleSceneConstant::RangedAttackStandard;
}

void SkillData::ReadJson(const Json& token) {
  READ_MEMBER(dataId);
  READ_MEMBER(animation);
  READ_MEMBER(projectileId);
  READ_MEMBER(attackRange);
  READ_MEMBER(buffID);
  READ_MEMBER(buffTarget);
  READ_MEMBER(useChance);
  READ_MEMBER(attackPriorityConfigIndex);
  READ_MEMBER(TagPoint);
  READ_MEMBER(hitFly);
  READ_MEMBER(skillType);
  READ_MEMBER(lineEffect);
  READ_MEMBER(targetEffect);
  READ_MEMBER(sound);
  READ_MEMBER(CameraFocus);
  READ_MEMBER(CameraPriority);
}

void CameraData::ReadJson(const Json& token) {
  READ_MEMBER(id);
  READ_MEMBER(Offset);
  READ_MEMBER(Angle);
}

void BattleBuffData::ReadJson(const Json& token) {
  READ_MEMBER(id);
  READ_MEMBER(prefab);
  READ_MEMBER(material);
  READ_MEMBER(speed);
  READ_MEMBER(delta);
}

const std::vector<int32_t>& ActorTypeData::GetAttackPriority(int32_t configIndex) {
  // Filled on the first call and not at start-up, since the class ids come from the config. Later
  // calls find the lists there and skip the lookup.
  if (_attackPriorities.empty()) {
    _attackPriorities = {
        UnitClassIds({"infantry_riot_squad", "infantry_commando", "cavalry_velociraptor_rider",
                      "cavalry_triceratops_rider", "ranged_sniper", "ranged_artilleryman"}),
        UnitClassIds({"ranged_sniper", "ranged_artilleryman"}),
        UnitClassIds({"cavalry_velociraptor_rider", "cavalry_triceratops_rider"})};
  }
  // An index outside the lists is moved to the nearest one: -1 gives the first, 7 the third. The
  // negative case is caught before the cast, which would turn -1 into a huge number and so pick
  // the last list.
  return _attackPriorities[std::min(static_cast<size_t>(std::max(0, configIndex)),
                                    _attackPriorities.size() - 1)];
}

// Follows the order of the actor's own list. An id without data is skipped, and the result is
// empty when no skill is of this type. The pointers are those GetData gave; no skill is copied.
std::vector<const SkillData*> ActorSkillData::SkillsOf(const ActorData& actor, SkillType type) {
  std::vector<const SkillData*> skills;
  for (const int32_t id : actor.skills) {
    if (const SkillData* skill = GetData(id); skill && skill->skillType == type) {
      skills.push_back(skill);
    }
  }
  return skills;
}
