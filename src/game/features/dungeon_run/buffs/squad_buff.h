// Buffs: timed states of one fighter. Those that only change the damage that is dealt or taken are read by
// their class (DungeonBuffUtils); the others act when they begin and end, or when something has happened
// often enough.
#pragma once

#include "data/config/squad.h"
#include "game/features/dungeon_run/squad/base_dungeon_actor.h"

namespace Brimwork {
class SimpleVisualEffect;
}

/// Values of the buff rows' column Type.
namespace SquadBuffType {
inline constexpr std::string_view STUN = "stun";
inline constexpr std::string_view CONFUSE = "confuse";
inline constexpr std::string_view SHEILD = "sheild";
inline constexpr std::string_view DAMAGE_UP = "damage_up";
inline constexpr std::string_view DAMAGE_DOWN = "damage_down";
inline constexpr std::string_view WOUNDED_UP = "wounded_up";
inline constexpr std::string_view WOUNDED_DOWN = "wounded_down";
inline constexpr std::string_view EFFECT_TRIGGER = "effect_trigger";
inline constexpr std::string_view PERIOD = "period";
inline constexpr std::string_view EFFECT_RESPONSE = "effect_response";
inline constexpr std::string_view DEAD_RESPONSE = "dead_response";
}  // namespace SquadBuffType

enum class OverlayType : int32_t {
  Replace = 0,  // a new one takes the place of those with the same row
  Add = 1
};

class BaseSquadBuff : public Managed {
 public:
  bool Alive = true;  // what is not is ended by the next sweep

  /// `duration` in seconds; below 0 it never runs out.
  void Initialize(DungeonActorPtr source, BaseDungeonActor& owner, const BeastSquadBuffConfigCell& buffCell,
                  float duration);
  void Release() { OnBuffRemove(); }
  virtual OverlayType GetOverlayType() const = 0;
  void OnTick(float delta);

  int32_t GetBuffId() const { return _buffConfig.InternalId; }
  const BeastSquadBuffConfigCell& GetBuffConfig() const { return _buffConfig; }
  int32_t GetValue() const { return _buffConfig.Value; }
  double GetFactor() const { return _buffConfig.Factor; }

  /// The owner has begun an action.
  void IncreaseCounter() {
    ++_actionCounter;
    OnActionIncrease();
  }
  int32_t GetCounter() const { return _actionCounter; }
  void ResetCounter() { _actionCounter = 0; }

 protected:
  virtual void OnActionIncrease() {}
  virtual void OnBuffAdd();
  virtual void OnBuffRemove();

  /// The owner uses the buff's skills, from the next frame on.
  void HandleTargetAction(DungeonActorPtr triggerSource) const;
  /// The buff's effects come upon a fighter in the next frame.
  void HandleEffectAction(DungeonActorPtr target) const;
  /// Null once the owner has left the fight.
  DungeonActorPtr Owner() const { return _owner.lock(); }

 private:
  void OnBuffLoad(SimpleVisualEffect& effect);
  void Shine(bool isOn) const;
  void ScaleOwner(float scale) const;

  std::weak_ptr<BaseDungeonActor> _owner;
  DungeonActorPtr _source;
  BeastSquadBuffConfigCell _buffConfig;
  float _buffLife = 0;
  std::optional<LocalDungeonBuffData> _buffVfxConfig;
  Ref<SimpleVisualEffect> _buffVfx;
  int32_t _actionCounter = 0;
};

template <OverlayType Overlay>
class SquadBuffWith : public BaseSquadBuff {
 public:
  OverlayType GetOverlayType() const override { return Overlay; }
};

class StunSquadBuff : public SquadBuffWith<OverlayType::Add> {
  void OnBuffAdd() override;
  void OnBuffRemove() override;
};

/// The owner attacks its friends.
class ConfuseSquadBuff : public SquadBuffWith<OverlayType::Replace> {
  void OnBuffAdd() override;
  void OnBuffRemove() override;
  void SetChaos(bool isOn) const;
};

class SheildSquadBuff : public SquadBuffWith<OverlayType::Replace> {
 public:
  /// Takes what it can, and returns the rest.
  int64_t OnDamage(int64_t damage);

 private:
  void OnBuffAdd() override;

  int64_t _hp = 0;
};

class DamageUpSquadBuff : public SquadBuffWith<OverlayType::Replace> {};
class DamageDownSquadBuff : public SquadBuffWith<OverlayType::Replace> {};
class WoundedUpSquadBuff : public SquadBuffWith<OverlayType::Replace> {};
class WoundedDownSquadBuff : public SquadBuffWith<OverlayType::Replace> {};

/// Acts at every so many actions of its owner.
class PeriodSquadBuff : public SquadBuffWith<OverlayType::Add> {
  void OnActionIncrease() override;
};

/// Acts at every so many effects of the kinds that its row accepts.
class EffectSquadBuff : public SquadBuffWith<OverlayType::Add> {
 public:
  void TriggerOnce(const DungeonActorPtr& effectSource, const DungeonActorPtr& target);
  int32_t TriggerThreshold() const { return GetValue(); }

 private:
  int32_t triggerCounter = 0;
};

/// Counts the effects that its owner causes.
class EffectTriggerSquadBuff : public EffectSquadBuff {};
/// Counts those that come upon its owner.
class EffectResponseSquadBuff : public EffectSquadBuff {};

/// The last skills of a fighter that dies.
class DeadResponseSquadBuff : public SquadBuffWith<OverlayType::Add> {
 public:
  void Trigger() const { HandleTargetAction(nullptr); }
};

namespace SquadBuffFactory {

/// Null for a row of another type. The buff has begun when this returns.
std::shared_ptr<BaseSquadBuff> CreateSquadBuff(DungeonActorPtr source, BaseDungeonActor& owner,
                                               const BeastSquadBuffConfigCell& buffCell, float duration);

}  // namespace SquadBuffFactory
