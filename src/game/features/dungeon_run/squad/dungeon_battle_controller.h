// DungeonBattleController: the squad's fight in one room of the dungeon, which the client computes. It
// gathers both sides, runs them frame by frame, and sends the result to the server.
#pragma once

#include "framework/core/listeners.h"
#include "framework/core/singleton.h"
#include "game/features/dungeon_run/squad/dungeon_battleground.h"
#include "util/coordinate.h"

class DungeonBattleActorChooseEvent;
class DungeonBattleSkillChooseEvent;
class DungeonGrid;

enum class BattleStatus : int32_t {
  Start = 0,
  Pause = 1,
  PreEnd = 2,  // the result is on its way to the server
  End = 3      // no fight
};

class DungeonBattleController : public Singleton<DungeonBattleController> {
 public:
  static constexpr float BattleRadius = 185;
  static constexpr float CruiseRaidus = 240;

  int64_t Hp = 0;  // of the whole squad
  int64_t MaxHp = 0;
  float BattleTime = 0;  // seconds, whatever the time scale
  bool BattleReady = false;

  DungeonBattleController();
  ~DungeonBattleController() override;

  /// Begins a fight as soon as the room's monsters are there. Ignored while there is one.
  void Initialize(std::shared_ptr<DungeonGrid> grid, int32_t roomFrom, int32_t roomTo);
  void OnTick(float delta);
  bool IsInBattle() const { return _battleStatus != BattleStatus::End; }
  /// The squad has met monsters, whose models may still be on their way.
  bool IsPreparing() const { return engine::IsRoutineRunning(_preparation); }
  void StartBattle();
  void EndBattle();
  /// The run is over, and its fight with it: nobody has won, and nothing is reported.
  void BreakOff();
  void PauseBattle();
  void ResumeBattle();
  void SetTimeScale(float scale) { _timeScale = scale; }
  void ResetTimeScale() { _timeScale = 1; }
  /// The server has taken the result.
  void OnBattleEndCallback();
  /// The server has refused the result, or it could not be sent.
  void OnBattleEndFailed();
  void Release() override;

  void AddSummonUnit(DungeonActorPtr actor);
  /// Has a monster join the fight when its model has come; below 0 `lifetime` is for ever.
  void Summon(const std::string& model, engine::Vector3 place, DungeonActorData data, float lifetime);
  /// The squad goes for this monster.
  void ForceSetTarget(const DungeonActorPtr& actor);
  void CmdKillAll();

  bool AutoFight() const;
  void SetAutoFight(bool isOn);
  const std::shared_ptr<DungeonGrid>& Grid() const { return _grid; }
  int32_t RoomFrom() const { return _roomFrom; }
  BattleStatus Status() const { return _battleStatus; }
  // Empty outside a fight.
  const DungeonActorList& Dragons() const { return *_dragons; }
  const DungeonActorList& Monsters() const { return *_monsters; }
  /// The player's row of the dungeon that is fought in; null without one.
  std::shared_ptr<BeastDungeonDatabaseCell> CurrentRun() const;
  /// Null without a scene.
  DungeonBattleground* Battleground() const { return _battleground.get(); }
  void SetBattleground(std::shared_ptr<DungeonBattleground> battleground) {
    _battleground = std::move(battleground);
  }

  /// The first cell on the way from `start` to `end` on which a fighter can stand.
  static engine::Vector3 GetMovableCoord(const DungeonGrid& grid, engine::Vector3 start, engine::Vector3 end);

 private:
  struct SpawnCoords {
    WorldCoordinate attackers, defenders;
  };

  engine::Routine DoInit();
  bool IsSquadHere() const;
  void GatherSquad();
  /// Takes the room's list as it is by now. True when all monsters are in it.
  bool TakeMonsters();
  void ProcessBattleBegin();
  SpawnCoords GetSpawnCoords() const;
  WorldCoordinate GetEnterCoordinate(WorldCoordinate centre) const;
  void Spawn(const DungeonActorList& side, WorldCoordinate place, float width) const;
  bool CheckActorsReady() const;
  bool CheckBattleEnd();
  bool IsAttackersWin() const;
  bool IsDefendersWin() const { return Hp <= 0; }
  void ProcessBattleEnd();
  void ClearActors();
  void RecallSquad() const;
  static void RemoveDead(DungeonActorList& side);
  static void Dismiss(BaseDungeonActor& actor);
  void OnActorClick(const DungeonBattleActorChooseEvent& event);
  void OnSkillChoose(const DungeonBattleSkillChooseEvent& event);

  std::shared_ptr<DungeonActorList> _dragons;
  std::shared_ptr<DungeonActorList> _monsters;  // the room's own list
  float _timeScale = 1;
  int32_t _battleResut = 0;  // 1: the squad has won
  BattleStatus _battleStatus = BattleStatus::End;
  engine::RoutineId _preparation = 0;
  std::shared_ptr<DungeonGrid> _grid;
  int32_t _roomFrom = 0;
  int32_t _roomTo = 0;
  std::shared_ptr<DungeonBattleground> _battleground;
  GameObjectCreateHelper _helper;  // of summoned models
  Listeners _choices{this};
};
