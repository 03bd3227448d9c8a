// What a skill or a buff of the squad's fight does to a fighter: each effect is made, applied once, and
// dropped.
#pragma once

#include "data/config/squad.h"
#include "game/features/dungeon_run/squad/base_dungeon_actor.h"

namespace Brimwork {
class SimpleVisualEffect;
}

/// Values of the effect rows' column Type.
namespace SquadEffectType {
inline constexpr std::string_view DAMAGE = "damage";
inline constexpr std::string_view DRAIN = "drain";
inline constexpr std::string_view BUFF = "buff";
inline constexpr std::string_view BUFF_UNIQUE = "buff_unique";
inline constexpr std::string_view SUMMON = "summon";
inline constexpr std::string_view BUFF_SACRIFICE = "buff_sacrifice";
inline constexpr std::string_view CURE = "cure";
}  // namespace SquadEffectType

class BaseSquadEffect {
 public:
  BaseSquadEffect(DungeonActorPtr source, DungeonActorPtr target,
                  const BeastSquadEffectConfigCell& effectCell);
  virtual ~BaseSquadEffect() = default;

  /// Acts, lets the buffs of both fighters count it, and shows it.
  void Apply();
  bool IsNormal() const;

 protected:
  virtual void OnApply() = 0;
  /// What the source's attack does to the target; in this order of operations, which decides the last digit.
  double Damage(bool isLogged) const;
  void GiveBuff() const;
  const std::string& TargetName() const { return _target->Name(); }

  DungeonActorPtr _source;
  DungeonActorPtr _target;
  const BeastSquadEffectConfigCell& _effectCell;
  /// How the source's effect looks; null when it shows nothing.
  const LocalDungeonEffectData* _effectData;

 private:
  void Present() const;

  double _sourceAttack;
  double _sourceAttackPercent;
  double _targetDefensePercent;
};

class DamageSquadEffect : public BaseSquadEffect {
 public:
  using BaseSquadEffect::BaseSquadEffect;

 private:
  void OnApply() override;
};

/// Damage, of which a part heals the source.
class DrainSquadEffect : public BaseSquadEffect {
 public:
  using BaseSquadEffect::BaseSquadEffect;

 private:
  void OnApply() override;
};

class CureSquadEffect : public BaseSquadEffect {
 public:
  using BaseSquadEffect::BaseSquadEffect;

 private:
  void OnApply() override;
};

/// A monster joins the fight as soon as its model has come.
class SummonSquadEffect : public BaseSquadEffect {
 public:
  using BaseSquadEffect::BaseSquadEffect;

 private:
  void OnApply() override;
  std::optional<engine::Vector3> BirthPlace() const;
};

class BuffSquadEffect : public BaseSquadEffect {
 public:
  using BaseSquadEffect::BaseSquadEffect;

 private:
  void OnApply() override;
};

/// Takes the buff from the target's whole side first.
class BuffUniqueSquadEffect : public BaseSquadEffect {
 public:
  using BaseSquadEffect::BaseSquadEffect;

 private:
  void OnApply() override;
};

/// The source dies for it.
class BuffSacrificeSquadEffect : public BaseSquadEffect {
 public:
  using BaseSquadEffect::BaseSquadEffect;

 private:
  void OnApply() override;
};

namespace SquadEffectFactory {

/// Null for a row of another type.
std::unique_ptr<BaseSquadEffect> CreateEffect(DungeonActorPtr source, DungeonActorPtr target,
                                              const BeastSquadEffectConfigCell& effectCell);
inline void Apply(DungeonActorPtr source, DungeonActorPtr target,
                  const BeastSquadEffectConfigCell& effectCell) {
  if (const auto effect = CreateEffect(std::move(source), std::move(target), effectCell)) {
    effect->Apply();
  }
}

}  // namespace SquadEffectFactory
