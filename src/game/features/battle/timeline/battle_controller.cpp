// Spends the frames' kills, paces the frames, and tells morale and the end.
#include "game/features/battle/timeline/battle_controller.h"

#include <algorithm>

#include "base/format.h"
#include "engine/time.h"
#include "framework/core/event_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "game/base/battle_events.h"
#include "game/base/module_refer.h"
#include "game/features/battle/battle_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"

namespace {

// Plays the log's deaths out against the blows the figures land. AttackSoldier spends the playing
// frame's remaining kills and tells whether the struck figure falls, while DecreaseSoldierCount
// counts the real dead by a second tally. Tick acts only after a new blow or an inconclusive
// CheckEnd; it forces overdue deaths or, once stalled, leaves finished frames by itself. Init must
// run first, as the rest reads its frames, winner and morale totals.
float SecondsSince(float time) {
  return engine::Time::Now() - time;
}

int64_t SumOf(const UnitCounts& counts) {
  int64_t sum = 0;
  for (const auto& [unit, count] : counts) {
    sum += count;
  }
  return sum;
}

// An army that started empty has nothing to divide by, so it counts as all alive for the winner
// and all dead for the loser.
float DeathRatio(int64_t dead, int64_t total, bool isWinner) {
  return total != 0 ? static_cast<float>(dead) / static_cast<float>(total) : isWinner ? 0 : 1;
}

void RaiseMorale(float attackMorale) {
  RaiseEvent(MoraleEvent(attackMorale, 1 - attackMorale));
}

}  // namespace

void BattleController::Init(const BattleData& battleData) {
  _timeLine.Init(battleData.battleLog);
  // InitMorale below reads this flag and the frames' totals, so both must be set before it. A
  // winner text other than the attacker's role counts as the defender's win.
  _isAttackerWin = battleData.battleLog.winner == BattleModule::roleAttacker;
  _lastStrike = engine::Time::Now();
  InitMorale(battleData);
  GameFacade::Instance().AddTicker(this);
}

void BattleController::Release() {
  GameFacade::Instance().RemoveTicker(this);
  NLogger::Assert(SoldierDieEvent.IsEmpty(),
                  "battle controller soldier die event invoke not empty when release");
  NLogger::Assert(OnBattleEnd.IsEmpty(), "battle controller battle end event invoke not empty when release");
}

bool BattleController::MeIsAttacker() const {
  return ModuleRefer::BattleModule().MeIsAttacker();
}

// The scale must not be 0. Some waits multiply the elapsed time by it, others the limit by its
// inverse: at scale 2, MinFrameDelta passes in 0.1 s.
void BattleController::SetTimeScale(float scale) {
  _timeScale = scale;
  _timeScaleInv = 1 / scale;
}

// The clamp matters for logs with fewer than two frames: a single one gives min(1, 0) = 0, and
// none gives -1, which callers must check before GetFrame.
int32_t BattleController::PlayingIndex() const {
  return std::min(_completeIndex + 1, _timeLine.GetMaxFrameIndex());
}

bool BattleController::AttackSoldier(int32_t soldierID, bool attacker, bool isSoldierAttack) {
  _hasAttackEvent = true;
  _lastStrike = engine::Time::Now();
  StartClock();
  const int32_t index = PlayingIndex();
  if (index < 0) {
    return false;
  }
  BattleFrame& frame = _timeLine.GetFrame(index);
  // LeaveFrame may move on, but `frame` stays bound to the finished one, so this blow finds
  // nothing to spend and the next one reads the new frame.
  if (frame.IsFrameEnd() && !LeaveFrame(index)) {
    return false;
  }
  BattleContext::SoldierCountInfo* info = _battleContext.GetSoldierInfo(soldierID, attacker);
  BattleFrame::SoldierCount* deaths = frame.GetFrameSoldierData(soldierID, attacker);
  if (info == nullptr || deaths == nullptr) {
    return false;
  }

  // A blow spends at most what one figure stands for. With 250 left and 100 per figure, three
  // blows take 100, 100 and 50.
  int64_t& left = deaths->Left(isSoldierAttack);
  const int64_t spent = std::min(left, info->realCountPerSceneCount);
  left -= spent;
  info->curRealCount = std::max<int64_t>(0, info->curRealCount - spent);
  if (!info->ShouldDead()) {
    return false;
  }
  UpdateMorale();
  if (const BattleFrame* last = _timeLine.GetLastFrame(); last && last->IsFrameEnd()) {
    OnEnd();
  }
  return true;
}

// Both clocks start with the first blow, so time before the fight isn't counted as waiting.
void BattleController::StartClock() {
  if (!std::exchange(_started, true)) {
    _timeLine.Start();
    _lastCompleteTime = engine::Time::Now();
  }
}

bool BattleController::LeaveFrame(int32_t index) {
  // The last frame has no successor, so _completeIndex stays as it is, and the caller may go on
  // whether or not the final wait is over.
  if (index == _timeLine.GetMaxFrameIndex()) {
    if (SecondsSince(_lastCompleteTime) > _timeScaleInv * EndTimeLastFrameCompleteWait) {
      OnEnd();
    }
    return true;
  }
  if (SecondsSince(_lastCompleteTime) < _timeScaleInv * MinFrameDelta) {
    return false;
  }
  _completeIndex = index;
  _lastCompleteTime = engine::Time::Now();
  if (index % 10 == 0) {
    NewbieModule::TraceExLog(Format("battle frame changed {0}", index));
  }
  return true;
}

void BattleController::DecreaseSoldierCount(int32_t soldierID, bool attacker, bool isSoldier) {
  BattleContext::SoldierCountInfo* info = _battleContext.GetSoldierInfo(soldierID, attacker);
  if (info == nullptr) {
    return;
  }
  (isSoldier ? info->curSoldierKill : info->curBeastKill) += info->GetKillPoint(isSoldier);
  UpdateMorale();
  if (_battleContext.IsEnd()) {
    OnEnd();
  }
}

void BattleController::Tick(float) {
  const int32_t index = PlayingIndex();
  if (!std::exchange(_hasAttackEvent, false) || index < 0) {
    return;
  }
  // The stall is kept once found: forced deaths come back through AttackSoldier and renew
  // _lastStrike, which would otherwise end it. At scale 2 it takes 12.5 s to set in.
  _isStalled = _isStalled || SecondsSince(_lastStrike) * _timeScale > StallWait;
  if (_isStalled && _timeLine.GetFrame(index).IsFrameEnd()) {
    LeaveFrame(index);
  } else {
    CheckUseGodKill(index);
  }
}

// Both waits must be over. One death is forced per call, and a defender's only when no attacker's
// is left in the frame.
void BattleController::CheckUseGodKill(int32_t frameIdx) {
  if (SecondsSince(_lastKill) * _timeScale > GodKillDelta &&
      SecondsSince(_lastCompleteTime) * _timeScale > GetFrameCompleteDelta(frameIdx)) {
    BattleFrame& frame = _timeLine.GetFrame(frameIdx);
    if (!ForceDeath(frame, true)) {
      ForceDeath(frame, false);
    }
  }
}

bool BattleController::ForceDeath(BattleFrame& frame, bool attacker) {
  for (const auto& [unit, deaths] : attacker ? frame.GetAllAttacker() : frame.GetAllDefender()) {
    if (deaths.curFrameSoldierLeft <= 0 && deaths.curFrameBeastLeft <= 0) {
      continue;
    }
    const bool isSoldierKill = deaths.curFrameSoldierLeft > 0;
    _lastKill = engine::Time::Now();
    if (_battleContext.GetSoldierInfo(unit, attacker) != nullptr) {
      SoldierDieEvent(unit, attacker, isSoldierKill);
    } else {
      frame.GetFrameSoldierData(unit, attacker)->Left(isSoldierKill) = 0;  // no figure could ever spend them
    }
    return true;
  }
  return false;
}

// Frames in the first 30% are hurried: with a last index of 10, frame 2 waits 0.1 s and frame 4
// waits 1 s. The divisor is kept at 1 or more for a single frame.
float BattleController::GetFrameCompleteDelta(int32_t frameIdx) const {
  constexpr float EarlyShare = 0.3f;
  const float share =
      static_cast<float>(frameIdx) / static_cast<float>(std::max(1, _timeLine.GetMaxFrameIndex()));
  return share < EarlyShare ? GodKillDelta : FrameDelayGodSoldierKill;
}

bool BattleController::CheckEnd() {
  if (_battleContext.IsEnd()) {
    OnEnd();
    return true;
  }
  // Keeps the next Tick at work though no blow has landed.
  _hasAttackEvent = true;
  return false;
}

void BattleController::OnEnd() {
  NLogger::Log("mission complete");
  SetEndMorale();
  BattleEndEvent event;
  event.isAttackerWin = _isAttackerWin;
  std::tie(event.attackerKilled, event.defenderKilled) = TotalKills();
  RaiseEvent(event);
  OnBattleEnd();
}

std::pair<int64_t, int64_t> BattleController::TotalKills() const {
  const BattleFrame* last = _timeLine.GetLastFrame();
  return last ? last->GetTotalKill() : std::pair<int64_t, int64_t>();
}

void BattleController::InitMorale(const BattleData& battleData) {
  const auto [attackerKilled, defenderKilled] = TotalKills();
  MoraleContext& morale = _moraleContext;
  morale.attackerTotal = SumOf(battleData.battleLog.start.attacker);
  morale.defendTotal = SumOf(battleData.battleLog.start.defender);
  morale.attackDeathRatio = DeathRatio(attackerKilled, morale.attackerTotal, _isAttackerWin);
  morale.defendDeathRatio = DeathRatio(defenderKilled, morale.defendTotal, !_isAttackerWin);
}

void BattleController::UpdateMorale() {
  RaiseMorale(_moraleContext.AttackMorale(_battleContext.GetTotalDead(true),
                                          _battleContext.GetTotalDead(false), _isAttackerWin));
}

void BattleController::SetEndMorale() {
  RaiseMorale(_isAttackerWin ? 1 : 0);
}
