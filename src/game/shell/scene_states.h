// The game states that show a scene: each enters its scene with the windows and the music that belong to it,
// and leaves it again. What a scene keeps in memory when it is left is decided here.
#pragma once

#include <set>

#include "framework/core/state_machine.h"

/// For the next entry into the kingdom, or the next exit from it; stored among the state machine's
/// parameters.
struct KingdomParam {
  bool isSoft = true;  // keep the scene in memory when it is left
  bool gotoMyCity = false;
};

class CityState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  void Exit() override;
};

class KingdomState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  void Exit() override;
};

class MiniMapState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  void Exit() override;

 private:
  int _hudRuntimeID = 0;
};

class WorldMapState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  void Exit() override;
};

/// The replay of a battle. It may be asked for again while it runs, once somebody has allowed that.
class BattleState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  void Exit() override;
  void ReEnter() override;

 private:
  void EnterBattle();

  int _hudRuntimeID = 0;
};

class BeastDungeonState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  void Exit() override;
};

class CityPVEState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  void Exit() override;

 private:
  std::set<int> _allHudRuntimeIDs;
};
