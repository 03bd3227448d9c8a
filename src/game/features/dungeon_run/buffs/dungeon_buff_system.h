// DungeonBuffSystem: the buffs of one fighter. DungeonBuffUtils answers what damage, shields and rules ask
// about them.
#pragma once

#include "game/features/dungeon_run/buffs/squad_buff.h"

class DungeonBuffSystem {
 public:
  explicit DungeonBuffSystem(BaseDungeonActor& owner) : _owner(owner) {}

  BaseDungeonActor& Owner() const { return _owner; }
  /// In the order of adding, together with those that the next sweep ends.
  const std::vector<std::shared_ptr<BaseSquadBuff>>& Buffs() const { return _buffs; }

  void AddBuff(DungeonActorPtr source, const BeastSquadBuffConfigCell& buffCell, float duration);
  void RemoveBuff(int32_t i_buff);
  /// The owner has begun an action.
  void IncreaseCounter();
  void OnTick(float delta);
  /// Ends all buffs that are no longer alive.
  void RemoveBuffs();
  void Release();

 private:
  void ShowIcons() const;

  BaseDungeonActor& _owner;
  std::vector<std::shared_ptr<BaseSquadBuff>> _buffs;
};

namespace DungeonBuffUtils {

/// The living buffs of a class.
template <class Buff>
std::vector<std::shared_ptr<Buff>> FindBuffs(const BaseDungeonActor& actor) {
  std::vector<std::shared_ptr<Buff>> found;
  if (const DungeonBuffSystem* system = actor.BuffSystem()) {
    for (const auto& buff : system->Buffs()) {
      if (auto typed = std::dynamic_pointer_cast<Buff>(buff); typed && buff->Alive) {
        found.push_back(std::move(typed));
      }
    }
  }
  return found;
}

// Sums of the factors, also of buffs that the next sweep ends; 0 for a fighter who can't act.
double GetDamageUp(const BaseDungeonActor& actor);
double GetDamageDown(const BaseDungeonActor& actor);
double GetWoundedUp(const BaseDungeonActor& actor);
double GetWoundedDown(const BaseDungeonActor& actor);
/// Whether it carries that buff, alive or not.
bool ContainsBuff(const BaseDungeonActor& actor, int32_t buffId);
// The first living one, or null.
std::shared_ptr<SheildSquadBuff> GetSheild(const BaseDungeonActor& actor);
std::shared_ptr<DeadResponseSquadBuff> GetDeadResponse(const BaseDungeonActor& actor);
std::vector<std::string> GetBuffIcons(const BaseDungeonActor& actor);

}  // namespace DungeonBuffUtils
