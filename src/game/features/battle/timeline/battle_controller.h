// BattleController: keeps the scene in step with the log. The figures fight as they like; whenever a blow
// lands, the controller says whether it kills, and it forces the deaths that no blow brings in time.
#pragma once

#include <cstdint>

#include "base/delegate.h"
#include "base/ref.h"
#include "framework/core/brim_object.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/ticker.h"
#include "game/features/battle/timeline/battle_context.h"
#include "game/features/battle/timeline/battle_timeline.h"

class BattleController : public BrimObject, public ITicker {
 public:
  // Seconds of battle time.
  static constexpr float GodKillDelta = 0.1f;
  static constexpr float MinFrameDelta = 0.2f;
  static constexpr float EndTimeLastFrameCompleteWait = 3;
  static constexpr float FrameDelayGodSoldierKill = 1;
  static constexpr float FrameDelayGodBeastKill = 1;
  /// After so long without a blow the figures are taken to be stuck, and the log plays on without them.
  static constexpr float StallWait = 25;

  /// (class, is the attacker's, killed by soldiers). The handler lets one such figure call AttackSoldier.
  Signal<int32_t, bool, bool> SoldierDieEvent;
  /// Raised again by every check that finds the battle over.
  Signal<> OnBattleEnd;

  void Init(const BattleData& battleData);
  void Release() override;
  void AddSoldierCount(int32_t soldierID, bool attacker, int64_t realCount, int64_t sceneCount) {
    _battleContext.AddSoldierCount(soldierID, attacker, realCount, sceneCount);
  }

  /// A figure of that class and side was struck. True when it dies.
  bool AttackSoldier(int32_t soldierID, bool attacker, bool isSoldierAttack);
  /// Counts the real kills of one figure's death by the plan of kill points.
  void DecreaseSoldierCount(int32_t soldierID, bool attacker, bool isSoldier);
  /// Ends the battle if it is over.
  bool CheckEnd();
  void OnEnd();

  void Tick(float delta) override;
  void CheckUseGodKill(int32_t frameIdx);
  /// How long a frame waits for the figures before deaths are forced.
  float GetFrameCompleteDelta(int32_t frameIdx) const;

  void SetTimeScale(float scale);
  void SetCamera(ICamera* camera) { _battleCamera = camera; }
  bool IsAttackerWin() const { return _isAttackerWin; }
  bool MeIsAttacker() const;
  /// Camp 0 is the viewing player's.
  bool IsAttackerCamp(int32_t camp) const { return MeIsAttacker() == (camp == 0); }

 private:
  int32_t PlayingIndex() const;
  void StartClock();
  /// For a frame whose kills are all shown. False while it is too early to leave it.
  bool LeaveFrame(int32_t index);
  bool ForceDeath(BattleFrame& frame, bool attacker);

  void InitMorale(const BattleData& battleData);
  void UpdateMorale();
  void SetEndMorale();
  std::pair<int64_t, int64_t> TotalKills() const;

  BattleTimeline _timeLine;
  BattleContext _battleContext{_timeLine};
  MoraleContext _moraleContext;
  Ref<ICamera> _battleCamera;
  int32_t _completeIndex = 0;  // the last frame whose kills have all been shown
  bool _started = false;
  bool _isAttackerWin = false;
  bool _hasAttackEvent = false;
  bool _isStalled = false;
  // The engine's time.
  float _lastCompleteTime = 0;
  float _lastKill = 0;
  float _lastStrike = 0;
  float _timeScale = 1;
  float _timeScaleInv = 1;
};
