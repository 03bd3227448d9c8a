// Chooses and starts skills.
#include "game/features/battle/ai/skill_system.h"

#include "engine/math/random.h"
#include "game/features/battle/actors/actor_animation.h"
#include "game/features/battle/scene/battle_scene_camera.h"

// Picks an actor's next skill and plays it. The ChooseSkill variants only return an id, or NoSkill
// when there is no common skill to fall back on. StartSkill turns an id into a table row, plays
// its animation and may move the camera. IsSkillEnd then asks the animation state that StartSkill
// has kept.
void BaseSkillSystem::StartSkill(int32_t skillId) {
  _currentSkill = ActorSkillData::Instance().GetData(skillId);
  if (_currentSkill == nullptr) {
    return;
  }
  _curSkillAnimationState = &_ownerActor.Get<ActorAnimation>()->PlayAnimation(_currentSkill->animation);
  if (_currentSkill->CameraFocus != 0) {
    FocusCamera();
  }
}

void BaseSkillSystem::FocusCamera() const {
  const CameraData* view = ActorCameraData::Instance().GetData(_currentSkill->CameraFocus);
  // A focus id without a row leaves view null, and then the main camera isn't asked for.
  if (BattleSceneCamera* camera = view ? BattleSceneCamera::Main() : nullptr) {
    camera->FocusMove(_ownerActor.Position() + view->Offset, view->Angle,
                      BattleSceneCamera::UsualFocusSeconds, _ownerActor.FocusPriority());
  }
}

bool BaseSkillSystem::IsSkillEnd() const {
  return _curSkillAnimationState == nullptr || !_curSkillAnimationState->IsPlaying();
}

bool BaseSkillSystem::HasSkill(int32_t skillId) const {
  return ActorSkillData::Instance().GetData(skillId) != nullptr;
}

int32_t HeroSkillSystem::ChooseSkill() {
  const ActorData& hero = *_ownerActor.Data;
  NLogger::Assert(!hero.skills.empty(), "skill count can not be zero");
  const auto special = ActorSkillData::Instance().SkillsOf(hero, SkillType::special);
  // With one common skill the count goes 0, 1, 2: two calls return that skill, and the third
  // returns the first special one and starts again from zero.
  if (_commonSkillUseCount >= 2 && !special.empty()) {
    _commonSkillUseCount = 0;
    return special.front()->dataId;
  }
  const auto common = ActorSkillData::Instance().SkillsOf(hero, SkillType::common);
  _commonSkillUseCount += std::ssize(common);
  return common.empty() ? NoSkill : common.back()->dataId;
}

int32_t SoldierSkillSystem::ChooseSkill() {
  for (const SkillData* skill : ActorSkillData::Instance().SkillsOf(*_ownerActor.Data, SkillType::special)) {
    // Each special skill has a roll of its own and the first success ends the loop, so a later one
    // gets its turn only when those before it fail.
    if (engine::SharedRandom().Range(0, 100) < skill->useChance) {
      return skill->dataId;
    }
  }
  const auto common = ActorSkillData::Instance().SkillsOf(*_ownerActor.Data, SkillType::common);
  return common.empty() ? NoSkill : common.back()->dataId;
}
