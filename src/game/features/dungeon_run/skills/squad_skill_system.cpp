// Sorts a fighter's skills and tells the current one when its blow lands.
#include "game/features/dungeon_run/skills/squad_skill_system.h"

#include "game/features/dungeon_run/actions/game_skill.h"

// Builds a fighter's skills from config ids, sorts them by their row's type and then listens for
// game events, so that the current skill learns when its blow lands. Ids without a row, or for
// which the factory gives null, are skipped; of several normal attacks the last one stays. Ticks
// and hits go to the current skill, which is set from outside, while skills called for by buffs
// wait in a queue of their own.
void SquadSkillSystem::Initialize(const std::vector<int32_t>& skills) {
  for (const int32_t id : skills) {
    const auto* row = ConfigRefer::BeastSquadSkillConfig().Find(id);
    const Skill skill = row ? SquadSkillFactory::CreateSkill(_owner, *row, nullptr) : nullptr;
    if (!skill) {
      continue;
    }
    if (row->Type == SquadSkillType::PASSIVE_SKILL) {
      _passiveSkills.push_back(skill);
    } else if (row->Type == SquadSkillType::ACTIVE_SKILL) {
      _activeSkills.push_back(skill);
    } else if (row->Type == SquadSkillType::NORMAL_ATTACK) {
      _normalAttack = skill;
    }
  }
  _listeners.Event<GameCustomEvent>(&SquadSkillSystem::OnGameEvent);
}

void SquadSkillSystem::Release() {
  _listeners.End();
  _normalAttack = nullptr;
  _activeSkills.clear();
  _passiveSkills.clear();
  _waitingSkills.clear();
}

void SquadSkillSystem::OnTick(float delta) {
  // The copy keeps the skill alive through its tick, even if the tick leads to another current
  // skill.
  if (const Skill skill = _currentSkill) {
    skill->OnTick(delta);
  }
}

SquadSkillSystem::Skill SquadSkillSystem::DequeueBuffSkill() {
  if (_waitingSkills.empty()) {
    return nullptr;
  }
  const Skill oldest = _waitingSkills.front();
  _waitingSkills.pop_front();
  return oldest;
}

void SquadSkillSystem::OnGameEvent(const GameCustomEvent& event) {
  const Skill skill = _currentSkill;
  // The event carries the skill's address, so hits by other skills are ignored.
  if (skill && event.userData == skill.get() && event.eventType == GameActionEvent::ATTACK_HIT) {
    skill->OnSkillHit();
  }
}
