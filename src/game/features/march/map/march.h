// March: one march on the kingdom map. It follows its row through the states of march_phase.h, and shows
// those in which troops can be seen: the way out, the fight, and the way home.
#pragma once

#include "framework/core/sound_manager.h"
#include "game/features/march/map/march_fighting.h"
#include "game/features/march/map/march_phase.h"
#include "game/features/march/map/march_view.h"

class MarchSystem;

class March {
 public:
  static constexpr float FightSeconds = 10;

  March(MarchRow row, ::MarchSystem& system);
  March(const March&) = delete;

  /// Makes at most one change of state.
  void Tick(float delta);
  /// Takes all that it shows off the map.
  void Release();

  const MarchRow& MarchCell() const { return _row; }
  ::MarchSystem& MarchSystem() const { return _system; }
  MarchView& View() { return _view; }
  MarchPhase Phase() const { return _phase; }
  bool IsFighting() const { return _phase == MarchPhase::Fighting; }
  MarchResult Result() const { return _result; }
  void SetResult(MarchResult result) { _result = result; }
  /// Whether the city has moved to which it walks.
  bool HasNewHome() const;

  // What the march does to the monsters at its target.
  void AddAttacker();
  void RemoveAttacker();
  void Kill();
  /// Turns them to where the march has come from.
  void LookAt();

 private:
  void Enter();
  void Exit();
  void BeginFight();
  void EndFight();
  void Walk();
  bool IsOverdueStranger() const;

  MarchRow _row;
  ::MarchSystem& _system;
  MarchView _view{*this};
  std::unique_ptr<IMarchFighting> _fight;  // null where nothing fights back
  MarchPhase _phase = MarchPhase::Unknown;
  MarchResult _result = MarchResult::None;
  // As it set out: whoever wins a place and stays there is a reinforcement by then.
  MarchDatabaseCell::EnumType _type;
  float _timeFighting = 0;
  uint32_t _framesWalked = 0;
  Ref<ISoundEffect> _attackSound;
  int64_t _playerUid;
};
