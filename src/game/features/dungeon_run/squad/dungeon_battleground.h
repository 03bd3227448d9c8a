// DungeonBattleground: what the squad's fight needs of the place where it is fought. The dungeon's scene
// provides it.
#pragma once

#include "game/features/dungeon_run/squad/base_dungeon_actor.h"

class DungeonBattleground {
 public:
  virtual ~DungeonBattleground() = default;

  /// The model of a beast of the squad; null when there is none.
  virtual DungeonAvatar* FindAvatar(int32_t i_beast) const = 0;
  /// The room's own list, which the fight takes over; null while the room isn't shown.
  virtual std::shared_ptr<DungeonActorList> GetMonstersByRoom(int32_t roomIndex) const = 0;
  /// What the models of summoned units hang below.
  virtual engine::Transform* GetRoot() const = 0;

  /// Lifts the fog from the room and keeps the view on it.
  virtual void ShowFight(int32_t roomIndex) = 0;
  /// Lets the view go.
  virtual void LeaveFight() = 0;
  virtual void ShakeCamera() = 0;
  /// Sends the result to the server, whose answer ends the fight.
  virtual void ReportEnd(int32_t roomIndex, const Json& result) = 0;
};
