// BattleScene: the field of one replay. It deploys the log's armies on its template's spawners, opens the
// fight, and carries out the deaths that its controller forces.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/listeners.h"
#include "game/features/battle/effects/scene_sound_player.h"
#include "game/features/battle/scene/base_scene.h"
#include "game/features/battle/scene/grid_system.h"
#include "game/features/battle/timeline/battle_controller.h"

class BattleSpeedEvent;
class HeroSpawner;
class TroopSpawner;

class BattleScene : public BaseScene, public ITicker {
 public:
  /// Takes the battle module's log. To be called before the scene's first frame.
  void InitBattle();
  void Release() override;
  void SetTimeScale(float scale);

  BaseActor* CreateActor(const std::string& configID, engine::SceneObject* inst) override;
  GameObjectCreateHelper& GetCreateHelper() override { return _helper; }
  GridSystem* GetGrid() override { return &grid; }
  BattleController* GetController() override { return _battleController.get(); }
  std::span<const Ref<Troop>> GetAllTroops() const override { return allTroops; }
  engine::Transform* GetTagPoint(const std::string& tag, int32_t camp) const override;
  void PlaySound(int32_t soundId) override { _player.PlaySound(soundId); }
  bool IsReady() const override { return ready; }
  bool IsEnd() const override { return _isEnd; }
  bool Released() const override { return _released; }
  float TimeScale() const override { return _timeScale; }

  void OnBegin() override;
  void Tick(float delta) override;
  void OnDestroy() override { Release(); }

 protected:
  /// Starts the controller, and gives the spawners their classes and beasts.
  void Deploy(const BattleData& battleData);

 private:
  void ProcessSpawner(const BattleData& battleData);
  void AssignTroops(const UnitCounts& army, bool isAttacker);
  void ProcessTagPoint();
  void InitPool() const;
  void SpawnTroop(const TroopSpawner& spawner);
  void SpawnHero(const HeroSpawner& spawner);
  engine::SceneObject& CreateChild(std::string name) const;
  engine::Routine BattleStartCounter();
  /// True when some beast has one.
  bool PlayOpeningSkills();

  void OnEnd() { _isEnd = true; }
  void OnSoldierNeedKill(int32_t soldierId, bool isAttacker, bool isSoldierKill);
  void HandleBattleSpeed(const BattleSpeedEvent& evt);
  void OnSoldierCreateFail();

  std::shared_ptr<BattleController> _battleController = std::make_shared<BattleController>();
  GridSystem grid;
  GameObjectCreateHelper _helper;
  SceneSoundPlayer _player;
  Listeners _listeners{this};
  std::vector<Ref<Troop>> allTroops;
  std::vector<Ref<BaseActor>> allBeast;
  std::map<std::pair<int32_t, std::string>, Ref<engine::Transform>> _allTagPoint;  // by camp and tag
  int64_t IdStart = 0;
  float _timeScale = 1;
  bool ready = false;
  bool _isEnd = false;
  bool _released = false;
};

/// For a development scene: plays the log of the text asset "testbattle".
class BattleSceneTest : public BattleScene {
 public:
  void OnBegin() override;
};
