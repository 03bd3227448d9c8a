// The skills of the squad's fight. A skill picks its targets when it is fired, splits them by the rules of
// its row, and applies its effects when the blow lands: the animation's event says when, or the projectile,
// or the rush.
#pragma once

#include "data/config/squad.h"
#include "game/features/dungeon_run/squad/base_dungeon_actor.h"

namespace SquadSkillType {
inline constexpr int32_t PASSIVE_SKILL = 0;
inline constexpr int32_t ACTIVE_SKILL = 1;
inline constexpr int32_t NORMAL_ATTACK = 2;
inline constexpr int32_t DUNGEON_SKILL = 3;
}  // namespace SquadSkillType

namespace SquadTargetType {
inline constexpr int32_t FRIEND = 0;
inline constexpr int32_t ENEMY = 1;
inline constexpr int32_t SKILL_SOURCE = 2;
}  // namespace SquadTargetType

class BaseSquadSkill : public std::enable_shared_from_this<BaseSquadSkill> {
 public:
  bool PrepareFire = false;       // the player has chosen it, and it waits for its turn
  bool IsTriggeredSkill = false;  // made by a buff, for one use

  BaseSquadSkill(BaseDungeonActor& actor, const BeastSquadSkillConfigCell& skillCell);
  virtual ~BaseSquadSkill() = default;

  const std::string& GetSkillId() const { return _skillCell.Id; }
  const std::string& GetSkillIcon() const { return _skillCell.Icon; }
  const BeastSquadSkillConfigCell& SkillConfigCell() const { return _skillCell; }
  const BeastSquadTargetConfigCell& GetSkillTargetConfig() const { return _skillTargetCell; }
  /// Null once the owner is gone.
  DungeonActorPtr Owner() const { return _owner.lock(); }
  void SetTriggerSource(DungeonActorPtr actor) { _triggerSource = std::move(actor); }

  bool IsCDReady() const;
  struct CDInfo {
    float left = 0;  // seconds; below 0 once the skill is ready
    float leftPercet = 0;
  };
  CDInfo GetCDInfo() const;
  bool IsFinished() const { return _isFinished; }
  bool IsFiring() const { return _isFiring; }
  void Reset();
  /// Whom the owner has to approach; null for none.
  DungeonActorPtr GetNearestTarget() const;

  /// Whether the owner's model plays an attack.
  virtual bool NeedAction() const { return true; }
  virtual void Fire();
  virtual void OnSkillHit() = 0;
  virtual void OnSkillEnd();
  virtual void OnProjectileHit(const DungeonActorPtr& /*target*/) {}
  virtual void OnTick(float delta);

  void ApplyEffects(const DungeonActorPtr& effectTarget, const std::vector<int32_t>& effects) const;

 protected:
  /// Starts a use and finds its targets.
  void Begin(float fireTime);
  /// `EffectPass` to the targets that passed the row's rules, `EffectNotPass` to the others.
  void ApplyToTargets() const;
  /// The same for one target, which a projectile has reached.
  void ApplyToTarget(const DungeonActorPtr& target) const;
  /// One for each target. False when the owner's attack has no projectile.
  bool ShootProjectiles() const;
  /// How the owner's attack looks; null when nothing says so.
  const LocalDungeonTargetData* TargetData() const;
  void LogHit() const;

  bool _isFinished = false;
  bool _isFiring = false;
  DungeonActorList _passTargets;
  DungeonActorList _notPassTargets;

 private:
  void OnSkillBegin();
  void HandleSkillTarget();
  DungeonActorList FindSkillTargets() const;

  BeastSquadSkillConfigCell _skillCell;
  BeastSquadTargetConfigCell _skillTargetCell;
  std::weak_ptr<BaseDungeonActor> _owner;
  DungeonActorPtr _triggerSource;
  float _lastFireTime = 0;  // 0: never
  float _fireBegin = 0;     // seconds since it was fired
};

/// Its effects come with the blow.
class MeleeSquadSkill : public BaseSquadSkill {
 public:
  using BaseSquadSkill::BaseSquadSkill;
  void OnSkillHit() override;
};

/// Its effects come with the projectiles.
class RangeSquadSkill : public BaseSquadSkill {
 public:
  using BaseSquadSkill::BaseSquadSkill;
  void OnSkillHit() override;
  void OnProjectileHit(const DungeonActorPtr& target) override { ApplyToTarget(target); }
};

/// The owner runs into its target. A rush goes on when the use is over.
class RushSquadSkill : public BaseSquadSkill {
 public:
  using BaseSquadSkill::BaseSquadSkill;
  void OnSkillHit() override;
  void OnSkillEnd() override;
  void OnTick(float delta) override;

 private:
  DungeonActorPtr GetRushTarget() const;
  void OnRushHit();

  bool _isRushing = false;
  float v = 0;  // units a second
  float a = 0;
};

/// With projectiles when there are any, otherwise at once.
class AoeSquadSkill : public BaseSquadSkill {
 public:
  using BaseSquadSkill::BaseSquadSkill;
  void OnSkillHit() override;
  void OnProjectileHit(const DungeonActorPtr& target) override { ApplyToTarget(target); }
};

/// Strikes in the moment in which it is fired; the owner's model does nothing.
class AoeNoActionSquadSkill : public AoeSquadSkill {
 public:
  using AoeSquadSkill::AoeSquadSkill;
  bool NeedAction() const override { return false; }
  void Fire() override;
};

namespace SquadSkillFactory {

/// Null when the row leads to no target row that says how the skill strikes.
std::shared_ptr<BaseSquadSkill> CreateSkill(BaseDungeonActor& actor,
                                            const BeastSquadSkillConfigCell& skillConfig,
                                            DungeonActorPtr triggerSource);
/// A skill for one use, which a buff has called for.
std::shared_ptr<BaseSquadSkill> CreateTriggeredSkill(BaseDungeonActor& actor, DungeonActorPtr triggerSource,
                                                     int32_t i_target);

}  // namespace SquadSkillFactory
