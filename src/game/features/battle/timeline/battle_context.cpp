// The arithmetic of figures and morale. Single precision is part of the rules.
#include "game/features/battle/timeline/battle_context.h"

#include <algorithm>
#include <cmath>

#include "game/features/battle/timeline/battle_timeline.h"

namespace {

// Turns real losses into the deaths of figures on the scene, and the share of losses into morale.
// Each unit learns its final kills from the last frame of the timeline and plans from them how
// many figures fall to soldiers and how many to beasts. ShareOut spreads the kills over those
// figures, and GetKillPoint gives the share for the next one. ShouldDead removes figures as the
// real count sinks, and the totals over both sides tell whether the battle is over.
int64_t FiguresFor(int64_t kills, float ratio) {
  constexpr float Most = 1e15f;  // a log may claim more kills than there were soldiers
  return static_cast<int64_t>(std::min(std::ceil(static_cast<float>(kills) * ratio), Most));
}

/// The kill point and its threshold.
std::pair<int64_t, int64_t> ShareOut(int64_t kills, int64_t figures) {
  // 130 kills over 7 figures give 18 each with 4 left over. The first 4 figures therefore stand
  // for 19, up to a threshold of 4 * 19 = 76, and the other 3 for 18, which makes 130 again.
  // figures must not be 0.
  const int64_t point = kills / figures;
  return {point, kills % figures * (point + 1)};
}

}  // namespace

BattleContext::SoldierCountInfo::SoldierCountInfo(int64_t real, int64_t scene, bool attacker,
                                                  int32_t soldierID, const BattleTimeline& timeline)
    : realCount(real), sceneCount(scene) {
  if (const BattleFrame* last = timeline.GetLastFrame()) {
    std::tie(_soldierTotalKill, _beastTotalKill) = last->GetSoldierCount(soldierID, attacker);
  }
  InitCalculate();
}

void BattleContext::SoldierCountInfo::InitCalculate() {
  // Whole division, held to at least 1 because ShouldDead divides by it. 1000 soldiers shown by 50
  // figures give 20 for each figure.
  realCountPerSceneCount = std::max<int64_t>(1, realCount / std::max<int64_t>(1, sceneCount));
  _curSceneCount = sceneCount;
  curRealCount = realCount;
  ratio = realCount > 0 ? static_cast<float>(sceneCount) / static_cast<float>(realCount) : 0;
  if (sceneCount > 0) {
    PlanDeaths();
  }
}

// Rounds the total up first and gives the beasts what the soldiers leave. At a ratio of 0.05, 100
// soldier kills and 30 beast kills make 7 figures, 5 and 2.
void BattleContext::SoldierCountInfo::PlanDeaths() {
  const int64_t total = FiguresFor(_soldierTotalKill + _beastTotalKill, ratio);
  soldierSceneCount = std::min(FiguresFor(_soldierTotalKill, ratio), total);
  if (_beastTotalKill > 0) {
    beastSceneCount = total - soldierSceneCount;
    if (beastSceneCount <= 0) {
      // Rounding can leave the beasts nothing: 101 and 5 kills at 0.05 make 6 figures, all of them
      // the soldiers'. One is then moved over, giving 5 and 1, so that a beast's kills are seen.
      beastSceneCount = 1;
      soldierSceneCount = std::max<int64_t>(1, total - 1);
    }
  }
  if (soldierSceneCount > 0) {
    std::tie(soldierKillPoint, soldierkillPointThresh) = ShareOut(_soldierTotalKill, soldierSceneCount);
  }
  if (beastSceneCount > 0) {
    std::tie(beastKillPoint, beastKillPointThresh) = ShareOut(_beastTotalKill, beastSceneCount);
  }
}

// A unit ends as a whole: once either count is 0 the other follows, and GetTotalDead then counts
// all its soldiers as dead.
void BattleContext::SoldierCountInfo::CorrectEndValue() {
  if (curRealCount == 0 || _curSceneCount == 0) {
    curRealCount = _curSceneCount = 0;
  }
}

int64_t BattleContext::SoldierCountInfo::CurrentSceneCount() {
  CorrectEndValue();
  return _curSceneCount;
}

// Each true takes at most one figure off, so a caller may have to ask again. At 20 soldiers a
// figure, 970 left fill 48 figures; with 50 standing it answers true twice and then false. Once no
// soldiers are left it is true every time and leaves the figure count to CorrectEndValue.
bool BattleContext::SoldierCountInfo::ShouldDead() {
  if (curRealCount == 0) {
    return true;
  }
  const double filled =
      std::floor(static_cast<double>(curRealCount) / static_cast<double>(realCountPerSceneCount));
  if (static_cast<double>(_curSceneCount) <= filled) {
    return false;
  }
  _curSceneCount = std::max<int64_t>(0, _curSceneCount - 1);
  return true;
}

int64_t BattleContext::SoldierCountInfo::GetKillPoint(bool isSoldier) const {
  // The comparison adds 1 while the kills so far are below the threshold, which hands out the
  // remainder from ShareOut.
  return isSoldier ? soldierKillPoint + (curSoldierKill < soldierkillPointThresh)
                   : beastKillPoint + (curBeastKill < beastKillPointThresh);
}

void BattleContext::AddSoldierCount(int32_t soldierID, bool attacker, int64_t realCount, int64_t sceneCount) {
  if (realCount == 0 && sceneCount == 0) {
    return;
  }
  if (SoldierCountInfo* info = GetSoldierInfo(soldierID, attacker)) {
    // Figures add up over several calls, while the real count is replaced. InitCalculate also sets
    // the current counts back to full, so this belongs before the first losses.
    info->sceneCount += sceneCount;
    info->realCount = realCount;
    info->InitCalculate();
  } else {
    Side(attacker)[soldierID] = {realCount, sceneCount, attacker, soldierID, _timeLine};
  }
}

std::pair<int64_t, int64_t> BattleContext::GetTotalSceneCount() {
  const auto standing = [](Counts& side) {
    int64_t total = 0;
    for (auto& [unit, info] : side) {
      total += info.CurrentSceneCount();
    }
    return total;
  };
  return {standing(allAttackers), standing(allDefenders)};
}

int64_t BattleContext::GetTotalDead(bool attacker) const {
  int64_t dead = 0;
  for (const auto& [unit, info] : attacker ? allAttackers : allDefenders) {
    dead += info.realCount - info.curRealCount;
  }
  return dead;
}

bool BattleContext::IsEnd() {
  const BattleFrame* last = _timeLine.GetLastFrame();
  if (last == nullptr || last->IsFrameEnd()) {
    return true;
  }
  const auto [attackers, defenders] = GetTotalSceneCount();
  return attackers <= 0 || defenders <= 0;
}

// Measures how far the difference in losses has come towards its final value. With final ratios of
// 0.2 and 0.6 and losses so far of 0.1 and 0.3, it is 0.2 / 0.4 * 0.5 + 0.5 = 0.75 for the winner.
// At the final ratios the winner has 1, even if he lost the greater share.
float MoraleContext::AttackMorale(int64_t attackerDead, int64_t defenderDead, bool isAttackerWin) const {
  if (attackerTotal == 0 || defendTotal == 0) {
    return attackerTotal == 0 ? 0 : 1;
  }
  // Equal ratios would make the divisor below 0.
  if (attackDeathRatio == defendDeathRatio) {
    return 0.5f;
  }
  const float lead = static_cast<float>(defenderDead) / static_cast<float>(defendTotal) -
                     static_cast<float>(attackerDead) / static_cast<float>(attackerTotal);
  const float winners = lead / (defendDeathRatio - attackDeathRatio) * 0.5f + 0.5f;
  return isAttackerWin ? winners : 1 - winners;
}
