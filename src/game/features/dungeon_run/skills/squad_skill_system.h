// SquadSkillSystem: the skills of one fighter, the one that it uses now, and those that buffs have called
// for.
#pragma once

#include <deque>

#include "framework/core/listeners.h"
#include "game/features/dungeon_run/skills/squad_skill.h"

class GameCustomEvent;

class SquadSkillSystem : public BrimObject {
 public:
  using Skill = std::shared_ptr<BaseSquadSkill>;

  explicit SquadSkillSystem(BaseDungeonActor& owner) : _owner(owner) {}

  void Initialize(const std::vector<int32_t>& skills);
  void Release() override;
  /// Only the current skill's.
  void OnTick(float delta);

  BaseDungeonActor& Owner() const { return _owner; }
  void SetCurrentSkill(Skill skill) { _currentSkill = std::move(skill); }
  const Skill& GetCurrentSkill() const { return _currentSkill; }
  bool IsSkillFiring() const { return _currentSkill && _currentSkill->IsFiring(); }
  bool IsSkillFinished() const { return _currentSkill && _currentSkill->IsFinished(); }

  /// Null for a fighter without one.
  const Skill& GetNormalAttack() const { return _normalAttack; }
  const std::vector<Skill>& GetActiveSkills() const { return _activeSkills; }
  /// The list itself: the fighter empties it when it has used them.
  std::vector<Skill>& GetPassiveSkils() { return _passiveSkills; }
  bool HasPassiveSkill() const { return !_passiveSkills.empty(); }

  void EnqueueBuffSkill(Skill skill) { _waitingSkills.push_back(std::move(skill)); }
  /// The oldest, or null.
  Skill DequeueBuffSkill();

 private:
  void OnGameEvent(const GameCustomEvent& event);

  BaseDungeonActor& _owner;
  Skill _normalAttack;
  std::vector<Skill> _activeSkills;
  std::vector<Skill> _passiveSkills;
  Skill _currentSkill;
  std::deque<Skill> _waitingSkills;
  Listeners _listeners{this};
};
