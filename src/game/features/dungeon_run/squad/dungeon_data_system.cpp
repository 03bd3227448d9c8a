// Names a fighter, and changes its hit points.
#include "game/features/dungeon_run/squad/dungeon_data_system.h"

#include "data/config/beast.h"
#include "data/config/dungeon_monster.h"
#include "game/features/dungeon_run/buffs/dungeon_buff_system.h"
#include "game/features/dungeon_run/hud/round_player_hud.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"

namespace {

// Finds a fighter's name and looks, then applies damage and healing to it. The name is settled in
// the constructor and is the key under which Initialize fetches the looks. Hit points are read and
// written through the owner's GetHp and SetHp, and the outcome goes to the owner's hud, if it has
// one.
constexpr engine::Color Red{1, 0, 0, 1};
constexpr engine::Color White{1, 1, 1, 1};
constexpr engine::Color Yellow{1, 0.9215686f, 0.01568628f, 1};
constexpr engine::Color Blue{0, 0, 1, 1};
constexpr engine::Color Green{0, 1, 0, 1};

std::string NameOfActor(const DungeonActorData& data) {
  if (const auto* monster = ConfigRefer::DungeonMonsterConfig().Find(data.i_monster)) {
    return monster->Id;
  }
  const auto* beast = ConfigRefer::BeastConfig().Find(data.i_beast);
  return beast ? beast->Id : std::string();
}

}  // namespace

// Members are set in the order of their declaration: HP is read before data is moved away, and the
// name is looked up in _data once that is filled.
DungeonDataSystem::DungeonDataSystem(BaseDungeonActor& owner, DungeonActorData data)
    : HP(data.hp), _owner(owner), _data(std::move(data)), _actorName(NameOfActor(_data)) {}

void DungeonDataSystem::Initialize() {
  if (const auto* look = LocalDungeonBeastDataManager::Instance().GetData(_actorName)) {
    _localBeast = *look;
  }
  _localTargetCache = LocalDungeonTargetDataManager::Instance().GetData(_actorName);
  _localEffectCache = LocalDungeonEffectDataManager::Instance().GetData(_actorName);
}

void DungeonDataSystem::DecreaseHp(int64_t damage, bool isNormal) {
  // Negative damage becomes 0, so a hit can't heal.
  damage = std::max<int64_t>(0, DungeonBattleUtils::DamageOne ? 1 : damage);
  if (const auto shield = DungeonBuffUtils::GetSheild(_owner)) {
    // OnDamage returns what the shield didn't take. Of 100 damage with a rest of 40, 60 is shown
    // in blue and 40 goes on to the hit points.
    const int64_t rest = shield->OnDamage(damage);
    ShowLoss(damage - rest, Blue, isNormal);
    if (rest <= 0) {
      return;
    }
    damage = rest;
  }
  const bool isOfSquad = _owner.GetCamp() == DungeonBattleConstant::CAMP_ATTACKER;
  ShowLoss(damage, isOfSquad ? Red : isNormal ? White : Yellow, isNormal);
  const int64_t left = _owner.GetHp() - damage;
  DungeonBattleUtils::Log("{0} Decrease hp {1}, left {2}", _actorName, damage, left);
  if (left <= 0) {
    _owner.OnDie(false);
  }
  _owner.SetHp(std::max<int64_t>(0, left));
  ShowHp();
}

void DungeonDataSystem::AddHp(int64_t drain) {
  const int64_t amount = std::max<int64_t>(0, drain);
  // Healing stops at the maximum, but the hud gets the whole amount: 30 healed at 90 of 100 shows
  // 30 and leaves 100.
  _owner.SetHp(std::min(_owner.GetMaxHp(), _owner.GetHp() + amount));
  if (_owner.PlayerHud()) {
    _owner.PlayerHud()->SetIncreaseHealth(amount, Green);
  }
  ShowHp();
}

void DungeonDataSystem::ShowLoss(int64_t number, engine::Color color, bool isNormal) const {
  if (_owner.PlayerHud()) {
    _owner.PlayerHud()->SetDecreaseHealth(number, color, isNormal ? NumberStyle::Normal : NumberStyle::Skill);
  }
}

void DungeonDataSystem::ShowHp() const {
  if (_owner.PlayerHud()) {
    _owner.PlayerHud()->SetHealthNumber(_owner.GetHp(), _owner.GetMaxHp());
  }
}
