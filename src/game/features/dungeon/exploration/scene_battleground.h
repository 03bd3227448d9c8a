// SceneBattleground: the dungeon's scene as the squad's fight sees it.
#pragma once

#include "game/features/dungeon_run/squad/dungeon_battleground.h"

class BeastDungeonScene;

class SceneBattleground final : public DungeonBattleground {
 public:
  /// The scene must outlive it.
  explicit SceneBattleground(BeastDungeonScene& scene) : _scene(scene) {}

  DungeonAvatar* FindAvatar(int32_t i_beast) const override;
  std::shared_ptr<DungeonActorList> GetMonstersByRoom(int32_t roomIndex) const override;
  engine::Transform* GetRoot() const override;
  void ShowFight(int32_t roomIndex) override;
  void LeaveFight() override;
  void ShakeCamera() override;
  void ReportEnd(int32_t roomIndex, const Json& result) override;

 private:
  BeastDungeonScene& _scene;
};
