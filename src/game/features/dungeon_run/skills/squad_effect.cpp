// What effects do, and how they look.
#include "game/features/dungeon_run/skills/squad_effect.h"

#include <cmath>

#include "data/config/dungeon_monster.h"
#include "engine/animation/tween.h"
#include "engine/math/random.h"
#include "framework/core/sound_manager.h"
#include "game/features/dungeon_run/actions/game_vfx_helper.h"
#include "game/features/dungeon_run/buffs/dungeon_buff_system.h"
#include "game/features/dungeon_run/skills/validation_utils.h"
#include "game/features/dungeon_run/squad/dungeon_actor_ai.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"
#include "util/skeleton/share_skeleton.h"

namespace {

// Any fraction counts as a whole point: 10.1 becomes 11. Damage and healing both round this way,
// so a small positive amount never turns into 0.
int64_t Ceiling(double value) {
  return static_cast<int64_t>(std::ceil(value));
}

/// Somewhere beside the place, but not on it.
float SummonOffset() {
  // The step is pushed away from zero: 3 becomes 8, 0 becomes -5 and -2 becomes -7. No result lies
  // between -5 and 6, which keeps the summoned monster off the spot itself.
  const int32_t step = engine::SharedRandom().Range(-5, 5);
  return static_cast<float>(step >= 1 ? step + 5 : step - 5);
}

// The kind of buff is the template argument, so Apply can use this once for the source's triggers
// and once for the target's responses. Each buff's own row decides whether this effect counts for
// it. A carrier that is no longer available counts nothing.
template <class Buff>
void CountEffect(const DungeonActorPtr& carrier, const BeastSquadEffectConfigCell& effect,
                 const DungeonActorPtr& source, const DungeonActorPtr& target) {
  if (!DungeonBattleUtils::ActorAvaliable(carrier)) {
    return;
  }
  for (const auto& buff : DungeonBuffUtils::FindBuffs<Buff>(*carrier)) {
    if (ValidationUtils::ValidateEffectBuff(effect, buff->GetBuffConfig())) {
      buff->TriggerOnce(source, target);
    }
  }
}

// Runs once the visual effect exists. If the avatar or the named point is missing by then, the
// visual effect is destroyed, since it would have no place to stand.
void PlaceEffect(const LocalDungeonEffectData& look, const BaseDungeonActor& target,
                 SimpleVisualEffect& effect) {
  engine::Transform* point = target.Avatar() ? target.Avatar()->GetChildByName(look.point) : nullptr;
  if (point == nullptr) {
    VisualEffectManager::Instance().Destroy(&effect);
    return;
  }
  engine::Transform& place = effect.Place();
  // Below 1, the effect hangs on the point and moves with it; otherwise it has no parent. The
  // parent is set before position and rotation because the local values below are relative to it.
  place.SetParent(look.root < 1 ? point : nullptr);
  if (look.attach_position < 1) {
    place.SetLocalPosition(engine::Vector3(0));
  } else {
    place.SetPosition(point->Position());
  }
  if (look.attch_rotation < 1) {
    place.SetLocalRotation(engine::noRotation);
  } else {
    place.SetRotation(point->Rotation());
  }
  place.SetLocalScale(engine::Vector3(1));
}

}  // namespace

// Both fighters must be non-null, as their stats are read here. The initializers read the members
// rather than the moved-from parameters, which relies on _source and _target being declared first.
// Attack and defense are fixed at this moment, while Damage asks for the buffs' shares when it
// runs. The row is held by reference and must outlive the effect.
BaseSquadEffect::BaseSquadEffect(DungeonActorPtr source, DungeonActorPtr target,
                                 const BeastSquadEffectConfigCell& effectCell)
    : _source(std::move(source)),
      _target(std::move(target)),
      _effectCell(effectCell),
      _effectData(_source->DataSystem().GetEffectData(effectCell.Id)),
      _sourceAttack(_source->GetBaseAttack()),
      _sourceAttackPercent(_source->GetEquipmentAttackPercent()),
      _targetDefensePercent(_target->GetEquipmentDefensePercent()) {}

bool BaseSquadEffect::IsNormal() const {
  return std::ranges::find(_effectCell.Tag, "normal") != _effectCell.Tag.end();
}

// The effect acts before the buffs count it, so they see the fighters as it left them; a target
// that it made unavailable no longer responds. Counting and showing happen even if OnApply found
// nothing to do.
void BaseSquadEffect::Apply() {
  OnApply();
  DungeonBattleUtils::Log("{0} apply effect {1}", TargetName(), _effectCell.Id);
  CountEffect<EffectTriggerSquadBuff>(_source, _effectCell, _source, _target);
  CountEffect<EffectResponseSquadBuff>(_target, _effectCell, _source, _target);
  if (_effectData != nullptr) {
    Present();
  }
}

void BaseSquadEffect::Present() const {
  if (_effectData->is_shock > 0) {
    DungeonBattleUtils::ShakeCamera();
  }
  if (!_effectData->prefab.empty()) {
    DungeonBattleUtils::Log("{0} play effect vfx {1}", TargetName(), _effectData->prefab);
    // The look and the target are captured by value, so the callback doesn't depend on this
    // object, which SquadEffectFactory::Apply drops right after use.
    GameVFXHelper::PlayVisualEffect(_effectData->prefab,
                                    [look = *_effectData, target = _target](SimpleVisualEffect& effect) {
                                      PlaceEffect(look, *target, effect);
                                    });
  }
  if (!_effectData->sfx.empty()) {
    SoundManager::Instance().Create(_effectData->sfx, nullptr);
  }
}

// Attack 100 with 0.5 from equipment against a defense of 0.2 gives a base of 130. A SkillRate_1
// of 2 makes it 260, and a damageUp of 0.1 with no other buffs makes it 286. The buffs' shares are
// added to each other, not multiplied. The result is unrounded; callers round it.
double BaseSquadEffect::Damage(bool isLogged) const {
  const double base = _sourceAttack * ((_sourceAttackPercent + 1) - _targetDefensePercent);
  const double damageUp = DungeonBuffUtils::GetDamageUp(*_source);
  const double damageDown = DungeonBuffUtils::GetDamageDown(*_source);
  const double woundedUp = DungeonBuffUtils::GetWoundedUp(*_target);
  const double woundedDown = DungeonBuffUtils::GetWoundedDown(*_target);
  const double modifier = (((damageUp + 1) + woundedUp) - damageDown) - woundedDown;
  const double rated = base * _effectCell.SkillRate_1;
  const double damage = rated * modifier;
  if (isLogged) {
    DungeonBattleUtils::Log("ba{0} sr{1} sdu{2} twu{3} sdd{4} twd{5} d{6}", base, _effectCell.SkillRate_1,
                            damageUp, woundedUp, damageDown, woundedDown, damage);
  }
  return damage;
}

// Does nothing when the row names no known buff or the target is no longer available, so the
// effects that call it need no check of their own for this.
void BaseSquadEffect::GiveBuff() const {
  const auto* buff = _effectCell.BuffId2Cell();
  if (buff != nullptr && DungeonBattleUtils::ActorAvaliable(_target)) {
    _target->BuffSystem()->AddBuff(_source, *buff, _effectCell.BuffDuration());
  }
}

void DamageSquadEffect::OnApply() {
  if (DungeonBattleUtils::ActorAvaliable(_target)) {
    _target->DataSystem().DecreaseHp(Ceiling(Damage(true)), IsNormal());
  }
}

void DrainSquadEffect::OnApply() {
  if (!DungeonBattleUtils::ActorAvaliable(_target)) {
    return;
  }
  // Computed once, so that the blow and the healing rest on the same number even if the blow
  // changes a buff. The healing takes the unrounded damage: 10.2 with a SkillRate_2 of 0.5 costs
  // the target 11 and gives the source 6.
  const double damage = Damage(false);
  _target->DataSystem().DecreaseHp(Ceiling(damage), IsNormal());
  if (DungeonBattleUtils::ActorAvaliable(_source)) {
    _source->DataSystem().AddHp(Ceiling(damage * _effectCell.SkillRate_2));
  }
}

void CureSquadEffect::OnApply() {
  if (!DungeonBattleUtils::ActorAvaliable(_target)) {
    return;
  }
  // The healing is a share of the target's own maximum, whatever the source's attack: 950 with a
  // SkillRate_1 of 0.25 gives 238.
  const int64_t heal = Ceiling(static_cast<double>(_target->GetSelfMaxHp()) * _effectCell.SkillRate_1);
  DungeonBattleUtils::Log("{0} add hp {1}", TargetName(), heal);
  _target->DataSystem().AddHp(heal);
}

void BuffSquadEffect::OnApply() {
  GiveBuff();
}

void BuffUniqueSquadEffect::OnApply() {
  if (!DungeonBattleUtils::ActorAvaliable(_target)) {
    return;
  }
  // The removal has to come before GiveBuff. In the reverse order, a list of friends that holds
  // the target would cost it the buff it has just received.
  for (const DungeonActorPtr& friendActor : _target->AI()->FindAllFriends()) {
    if (DungeonBattleUtils::ActorAvaliable(friendActor)) {
      friendActor->BuffSystem()->RemoveBuff(_effectCell.BuffId);
    }
  }
  GiveBuff();
}

void BuffSacrificeSquadEffect::OnApply() {
  // The source dies even if the target then can't take the buff. The effect still holds the
  // source's pointer, so GiveBuff can name it as the giver.
  _source->OnDie(true);
  GiveBuff();
}

// Needs _effectData, which OnApply checks before the call. Only a place at the target is shifted,
// with separate draws for x and z; one at the source stays on its point. The height is set to 0 in
// both cases.
std::optional<engine::Vector3> SummonSquadEffect::BirthPlace() const {
  const bool isAtTarget = _effectData->summon_position != 0;
  const Ref<DungeonAvatar>& avatar = (isAtTarget ? _target : _source)->Avatar();
  const engine::Transform* point = avatar ? avatar->GetChildByName(_effectData->point) : nullptr;
  if (point == nullptr) {
    return std::nullopt;
  }
  engine::Vector3 place = point->Position();
  if (isAtTarget) {
    place.x += SummonOffset();
    place.z += SummonOffset();
  }
  place.y = 0;
  return place;
}

void SummonSquadEffect::OnApply() {
  NLogger::Warn("开始召唤...");  // the summoning begins
  const int32_t summoned =
      DungeonBattleUtils::GetSummonUnitsAmount(_effectCell.MonsterId, _source->GetCamp());
  if (summoned > _effectCell.SummonLimit) {
    NLogger::Warn("召唤物已经打到最大数量...");  // there are as many as there may be
    return;
  }
  const DungeonMonsterConfigCell* monster = _effectCell.MonsterId2Cell();
  if (monster == nullptr) {
    NLogger::Error("DungeonMonsterConfigCell is null, internal_id: {0}", _effectCell.MonsterId);
    return;
  }
  // Without a look there is no named point to start from, so the summoning ends here with no
  // monster.
  const auto place = _effectData ? BirthPlace() : std::nullopt;
  if (!place) {
    return;
  }
  DungeonActorData data;
  data.i_monster = monster->InternalId;
  // The monster's strength comes from the source, not from its own row. The maximum is cut, not
  // rounded up: 1001 with a SkillRate_2 of 0.5 gives 500. The equipment's share is already
  // multiplied into the attack below.
  data.max_hp = static_cast<int64_t>(static_cast<double>(_source->GetSelfMaxHp()) * _effectCell.SkillRate_2);
  data.hp = data.max_hp;
  data.attack =
      _source->GetBaseAttack() * (_source->GetEquipmentAttackPercent() + 1) * _effectCell.SkillRate_1;
  data.skill = monster->Skill;
  const float lifetime = _effectCell.BuffDuration() > 0 ? _effectCell.BuffDuration() : -1;
  DungeonBattleController::Instance().Summon("Prefab/Dungeon/" + monster->Model, *place, std::move(data),
                                             lifetime);
}

std::unique_ptr<BaseSquadEffect> SquadEffectFactory::CreateEffect(
    DungeonActorPtr source, DungeonActorPtr target, const BeastSquadEffectConfigCell& effectCell) {
  // Moves both pointers into the effect, which is sound because at most one branch below calls it.
  // The type_identity argument carries nothing but the class to make.
  const auto make = [&]<class Effect>(std::type_identity<Effect>) -> std::unique_ptr<BaseSquadEffect> {
    return std::make_unique<Effect>(std::move(source), std::move(target), effectCell);
  };
  const std::string_view type = effectCell.Type;
  if (type == SquadEffectType::DAMAGE) return make(std::type_identity<DamageSquadEffect>());
  if (type == SquadEffectType::DRAIN) return make(std::type_identity<DrainSquadEffect>());
  if (type == SquadEffectType::BUFF) return make(std::type_identity<BuffSquadEffect>());
  if (type == SquadEffectType::BUFF_UNIQUE) return make(std::type_identity<BuffUniqueSquadEffect>());
  if (type == SquadEffectType::SUMMON) return make(std::type_identity<SummonSquadEffect>());
  if (type == SquadEffectType::BUFF_SACRIFICE) return make(std::type_identity<BuffSacrificeSquadEffect>());
  if (type == SquadEffectType::CURE) return make(std::type_identity<CureSquadEffect>());
  return nullptr;
}
