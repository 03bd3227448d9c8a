// Adds, ages and sweeps out buffs.
#include "game/features/dungeon_run/buffs/dungeon_buff_system.h"

#include "game/features/dungeon_run/hud/round_player_hud.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"

namespace {

// Keeps a fighter's buffs in a list and ends them in two steps: something clears Alive, and the
// sweep that opens each OnTick takes the buff out and then releases it. Replacing a buff therefore
// only marks the old one. The query functions read the same list: the sums of factors take in
// marked buffs, while searches through FindBuffs skip them. The icons go to the HUD again after an
// addition and after a sweep that ended something.
template <class Buff>
double SumOfFactors(const BaseDungeonActor& actor) {
  double sum = 0;
  if (DungeonBattleUtils::ActorAvaliable(&actor)) {
    for (const auto& buff : actor.BuffSystem()->Buffs()) {
      sum += dynamic_cast<const Buff*>(buff.get()) ? buff->GetFactor() : 0;
    }
  }
  return sum;
}

template <class T>
std::shared_ptr<T> FirstOf(const std::vector<std::shared_ptr<T>>& list) {
  return list.empty() ? nullptr : list.front();
}

}  // namespace

void DungeonBuffSystem::AddBuff(DungeonActorPtr source, const BeastSquadBuffConfigCell& buffCell,
                                float duration) {
  const auto buff = SquadBuffFactory::CreateSquadBuff(std::move(source), _owner, buffCell, duration);
  if (!buff) {
    return;
  }
  // The new buff has already begun but is not in the list yet, so RemoveBuff marks just the older
  // ones with its id. If it were added first, it would be marked too.
  if (buff->GetOverlayType() == OverlayType::Replace) {
    RemoveBuff(buff->GetBuffId());
  }
  _buffs.push_back(buff);
  ShowIcons();
}

void DungeonBuffSystem::RemoveBuff(int32_t i_buff) {
  for (const auto& buff : _buffs) {
    if (buff->GetBuffId() == i_buff) {
      buff->Alive = false;
    }
  }
}

void DungeonBuffSystem::IncreaseCounter() {
  // The index and the copied pointer stay valid even if the list grows during a buff's reaction;
  // iterators would not.
  for (size_t i = 0; i < _buffs.size(); ++i) {
    if (const auto buff = _buffs[i]; buff->Alive) {
      buff->IncreaseCounter();
    }
  }
}

void DungeonBuffSystem::OnTick(float delta) {
  // The sweep comes before the ageing, so a buff whose time runs out below stays in the list,
  // marked, until the next sweep.
  RemoveBuffs();
  for (size_t i = 0; i < _buffs.size(); ++i) {
    _buffs[i]->OnTick(delta);
  }
}

void DungeonBuffSystem::RemoveBuffs() {
  std::vector<std::shared_ptr<BaseSquadBuff>> ended;
  // Buffs leave the list first and are released afterwards: OnBuffRemove asks the list whether
  // another buff of the same row is left, and would otherwise find the ended one itself.
  std::erase_if(_buffs, [&](const auto& buff) {
    if (!buff->Alive) {
      ended.push_back(buff);
    }
    return !buff->Alive;
  });
  for (const auto& buff : ended) {
    buff->Release();
  }
  if (!ended.empty()) {
    ShowIcons();
  }
}

void DungeonBuffSystem::Release() {
  // The list is emptied before the first release, so no buff finds another of its row and each one
  // undoes its look.
  for (const auto& buff : std::exchange(_buffs, {})) {
    buff->Release();
  }
}

void DungeonBuffSystem::ShowIcons() const {
  if (_owner.PlayerHud()) {
    _owner.PlayerHud()->SetBuffs(DungeonBuffUtils::GetBuffIcons(_owner));
  }
}

double DungeonBuffUtils::GetDamageUp(const BaseDungeonActor& actor) {
  return SumOfFactors<DamageUpSquadBuff>(actor);
}
double DungeonBuffUtils::GetDamageDown(const BaseDungeonActor& actor) {
  return SumOfFactors<DamageDownSquadBuff>(actor);
}
double DungeonBuffUtils::GetWoundedUp(const BaseDungeonActor& actor) {
  return SumOfFactors<WoundedUpSquadBuff>(actor);
}
double DungeonBuffUtils::GetWoundedDown(const BaseDungeonActor& actor) {
  return SumOfFactors<WoundedDownSquadBuff>(actor);
}

bool DungeonBuffUtils::ContainsBuff(const BaseDungeonActor& actor, int32_t buffId) {
  const DungeonBuffSystem* system = actor.BuffSystem();
  return system != nullptr &&
         std::ranges::any_of(system->Buffs(), [=](const auto& buff) { return buff->GetBuffId() == buffId; });
}

// Shields of different rows can stand side by side; the oldest living one is returned, and the
// next one follows once that is marked as ended.
std::shared_ptr<SheildSquadBuff> DungeonBuffUtils::GetSheild(const BaseDungeonActor& actor) {
  return FirstOf(FindBuffs<SheildSquadBuff>(actor));
}

std::shared_ptr<DeadResponseSquadBuff> DungeonBuffUtils::GetDeadResponse(const BaseDungeonActor& actor) {
  return FirstOf(FindBuffs<DeadResponseSquadBuff>(actor));
}

std::vector<std::string> DungeonBuffUtils::GetBuffIcons(const BaseDungeonActor& actor) {
  std::vector<std::string> icons;
  // A replaced buff loses its icon at once, as FindBuffs skips it. Two living buffs with the same
  // icon list it twice.
  for (const auto& buff : FindBuffs<BaseSquadBuff>(actor)) {
    if (!buff->GetBuffConfig().Icon.empty()) {
      icons.push_back(buff->GetBuffConfig().Icon);
    }
  }
  return icons;
}
