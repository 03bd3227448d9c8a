// A fighter's life, from its parts to its end.
#include "game/features/dungeon_run/squad/base_dungeon_actor.h"

#include "framework/core/sound_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon_run/buffs/dungeon_buff_system.h"
#include "game/features/dungeon_run/hud/round_player_hud.h"
#include "game/features/dungeon_run/skills/squad_skill_system.h"
#include "game/features/dungeon_run/squad/dungeon_actor_ai.h"
#include "game/features/dungeon_run/squad/dungeon_actor_states.h"
#include "game/features/dungeon_run/squad/dungeon_ai_states.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"
#include "game/features/dungeon_run/squad/dungeon_locomotion_system.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/player/player_module.h"

namespace {

// A dead fighter stays in the fight for this long before OnTick marks it for removal.
constexpr float MostSecondsDead = 3;

// May be null; the equipment getters below then count as 0.
std::shared_ptr<BeastDungeonDatabaseCell> CurrentRun() {
  return DungeonBattleController::Instance().CurrentRun();
}

// Works on its own copy, so that the id is in place before the data system is built from it.
DungeonActorData WithNewId(DungeonActorData data) {
  data.actorId = DungeonBattleUtils::GenerateID();
  return data;
}

}  // namespace

BaseDungeonActor::BaseDungeonActor(DungeonAvatar& avatar, DungeonActorData data)
    : _dataSystem(*this, WithNewId(std::move(data))), _avatar(&avatar) {
  // Gives the figure the same id as its actor, so that the two can be matched.
  avatar.LocalId = _dataSystem.GetActorID();
}

// Defined here because the unique_ptr members need the complete types of the parts, which the
// header just declares.
BaseDungeonActor::~BaseDungeonActor() = default;

// Builds the parts in the order in which they lean on each other: the skills read the actor's
// data, and the AI comes last, when the model's states exist. This can't move into the
// constructor, since CreateAI is virtual and pure there.
void BaseDungeonActor::Initialize() {
  _skillSystem = std::make_shared<SquadSkillSystem>(*this);
  _skillSystem->Initialize(_dataSystem.GetActorData().skill);
  _buffSystem = std::make_unique<DungeonBuffSystem>(*this);
  _locomotionSystem = std::make_unique<DungeonLocomotionSystem>(*this);
  _dataSystem.Initialize();

  _actorFsm = std::make_unique<DungeonAIStateMachine>(*this);
  _actorFsm->AllowReEnter(false);
  _actorFsm->AddStates<DungeonActorIdle, DungeonActorAttack, DungeonActorRun, DungeonActorDeath,
                       DungeonActorDizzy, DungeonActorVictory>();
  _actorFsm->ChangeState<DungeonActorIdle>();
  _ai = CreateAI();
  _ai->Initialize();
  // The bar arrives through a callback, so the fight has to do without it until then.
  _helper.CreateGameObject("dungeon_player_hud", [this](engine::SceneObject* go) { OnHudLoad(go); });
  Inited = true;
}

// Leaves _playerHud empty when loading failed or the model is gone, which is why the overrides
// check it after calling this.
void BaseDungeonActor::OnHudLoad(engine::SceneObject* go) {
  if (go == nullptr || !_avatar) {
    return;
  }
  // The bar becomes a sibling of the model, not its child, so it doesn't turn with it; the attach
  // point tells it where to be.
  go->Place().SetParent(_avatar->Place().Parent());
  go->Place().SetRotation(engine::noRotation);
  _playerHud = &go->GetOrAdd<RoundPlayerHud>();
  _playerHud->SetAttachPoint(&_avatar->Place());
  _playerHud->SetHealthNumber(GetHp(), GetMaxHp());
}

void BaseDungeonActor::OnBattleStart(engine::Vector3 initPos) {
  // The position has to be stored before the state changes, because the new state may read it as
  // it is entered.
  _ai->AIFSM()->StateParams().SetVector3(DungeonBattleConstant::AIEnterPosition, initPos);
  _ai->AIFSM()->ChangeState<DungeonActorAIEnter>();
}

void BaseDungeonActor::OnDie(bool deathImmediately) {
  // Makes death happen once: a second call, or one before Initialize or after Release, does
  // nothing.
  if (!_isAlive || !_ai) {
    return;
  }
  // Triggered while the fighter still counts as alive, before SetIsAlive below.
  if (const auto response = DungeonBuffUtils::GetDeadResponse(*this)) {
    response->Trigger();
  }
  if (!_dataSystem.DeathSfx().empty()) {
    SoundManager::Instance().Create(_dataSystem.DeathSfx(), nullptr);
  }
  SetIsAlive(false);
  _ai->AIFSM()->StateParams().SetBool(DungeonBattleConstant::AIDeathImmediately, deathImmediately);
  _ai->AIFSM()->ChangeState<DungeonActorAIDeath>();
}

// Each call with false starts the time since death anew.
void BaseDungeonActor::SetIsAlive(bool isAlive) {
  _isAlive = isAlive;
  if (!isAlive) {
    deadTimer = 0;
  }
}

// Buffs go first, then skills, the model's states and the AI, so the AI decides on what the others
// have just changed. The timers below run even when the parts don't exist.
void BaseDungeonActor::OnTick(float delta) {
  if (Inited) {
    _buffSystem->OnTick(delta);
    _skillSystem->OnTick(delta);
    _actorFsm->Tick(delta);
    _ai->OnTick(delta);
  }
  if (!_isAlive) {
    deadTimer += delta;
    // Keeps a mark that was set elsewhere; otherwise it comes once more than 3 seconds have
    // passed.
    NeedRemove = NeedRemove || deadTimer > MostSecondsDead;
  }
  LifeTimer += delta;
  if (LeftTime > 0) {
    // Stops at exactly 0: with 0.02 left and a step of 0.05 it becomes 0 and the unit dies. The
    // next tick skips this block, so the end comes once.
    LeftTime = std::max(0.0f, LeftTime - delta);
    if (LeftTime <= 0) {
      OnDie(false);
    }
  }
  if (_playerHud) {
    _playerHud->SetLeftTime(LeftTime);
  }
}

void BaseDungeonActor::Release() {
  // Cleared first, so that a tick during or after the release leaves the parts alone.
  Inited = false;
  // The AI and the buffs still look at the other parts when they end.
  if (const auto ai = std::exchange(_ai, nullptr)) {
    ai->Release();
  }
  if (const auto buffs = std::move(_buffSystem)) {
    buffs->Release();
  }
  if (const auto machine = std::move(_actorFsm)) {
    machine->Release();
  }
  if (const auto skills = std::move(_skillSystem)) {
    skills->Release();
  }
  _locomotionSystem = nullptr;
  // A bar that is still loading would otherwise call back into this actor.
  _helper.CancelAllCreate();
  if (_playerHud) {
    GameObjectCreateHelper::DestoryGameObject(&_playerHud->Object());
  }
  SetIsAlive(false);
}

// Read from the controller, so a hit on one beast lowers what all of the squad see.
int64_t DragonActor::GetHp() const {
  return DungeonBattleController::Instance().Hp;
}

void DragonActor::SetHp(int64_t hp) {
  DungeonBattleController::Instance().Hp = hp;
  // Raised after the new value is stored, so listeners that read it at once get the right number.
  RaiseEvent(EventConstant::DUNGEON_PLAYER_HUD);
}

int64_t DragonActor::GetMaxHp() const {
  return DungeonBattleController::Instance().MaxHp;
}

int32_t DragonActor::GetCamp() const {
  return DungeonBattleConstant::CAMP_ATTACKER;
}

double DragonActor::GetBaseAttack() const {
  return ModuleRefer::BenefitModule().GetDungeonValue(
      "calc_dungeon_attack", ModuleRefer::PlayerModule().Uid(), DataSystem().GetActorData().i_beast, 0);
}

double DragonActor::GetEquipmentAttackPercent() const {
  const auto run = CurrentRun();
  return run ? run->GetEquipmentAttackPercet() : 0;
}

double DragonActor::GetEquipmentDefensePercent() const {
  const auto run = CurrentRun();
  return run ? run->GetEquipmentDefensePercent() : 0;
}

std::unique_ptr<BaseDungeonActorAI> DragonActor::CreateAI() {
  return std::make_unique<DragonAI>(*this);
}

void DragonActor::OnHudLoad(engine::SceneObject* go) {
  BaseDungeonActor::OnHudLoad(go);
  if (PlayerHud()) {
    // The squad's beasts share their hit points, so a bar over each would show the same value.
    PlayerHud()->ShowHealthBar(false);
    PlayerHud()->Initialize();
  }
}

int32_t MonsterActor::GetCamp() const {
  return DungeonBattleConstant::CAMP_DEFENDER;
}

std::unique_ptr<BaseDungeonActorAI> MonsterActor::CreateAI() {
  return std::make_unique<MonsterAI>(*this);
}

void MonsterActor::OnHudLoad(engine::SceneObject* go) {
  BaseDungeonActor::OnHudLoad(go);
  if (PlayerHud()) {
    // Unlike the squad's beasts, each monster has hit points of its own to show.
    PlayerHud()->ShowHealthBar(true);
    PlayerHud()->Initialize();
  }
}
