// Skill systems choose an actor's next skill and play its animation. The AI applies it when the blow lands.
#pragma once

#include <cstdint>

class AnimState;
class BaseActor;
struct SkillData;

class BaseSkillSystem {
 public:
  static constexpr int32_t NoSkill = -1;

  explicit BaseSkillSystem(BaseActor& owner) : _ownerActor(owner) {}
  virtual ~BaseSkillSystem() = default;

  /// Never one of those that are played before the fight.
  virtual int32_t ChooseSkill() = 0;
  virtual void StartSkill(int32_t skillId);
  /// Also true before the first skill.
  virtual bool IsSkillEnd() const;
  /// Whether the table has it, be it the actor's or not.
  virtual bool HasSkill(int32_t skillId) const;

  const SkillData* CurrentSkill() const { return _currentSkill; }

 protected:
  BaseActor& _ownerActor;

 private:
  void FocusCamera() const;

  const SkillData* _currentSkill = nullptr;
  const AnimState* _curSkillAnimationState = nullptr;
};

/// Two common attacks, then a special one.
class HeroSkillSystem : public BaseSkillSystem {
 public:
  using BaseSkillSystem::BaseSkillSystem;
  int32_t ChooseSkill() override;

 private:
  int64_t _commonSkillUseCount = 0;
};

/// A special attack by its chance, otherwise the common one.
class SoldierSkillSystem : public BaseSkillSystem {
 public:
  using BaseSkillSystem::BaseSkillSystem;
  int32_t ChooseSkill() override;
};
