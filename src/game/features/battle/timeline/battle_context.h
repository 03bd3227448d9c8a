// BattleContext: how the log's thousands of soldiers map onto the few figures in the scene.
#pragma once

#include <cstdint>
#include <utility>

#include "base/ordered_map.h"

class BattleTimeline;

class BattleContext {
 public:
  /// One class of one side. "Real" counts are the log's, "scene" counts are figures.
  class SoldierCountInfo {
   public:
    int64_t realCount = 0;
    int64_t sceneCount = 0;
    int64_t curRealCount = 0;
    float ratio = 0;
    int64_t realCountPerSceneCount = 1;

    // The plan: how many figures fall to soldiers and to beasts, and how many real kills each stands for.
    // While fewer kills than the threshold are counted, a figure stands for one more.
    int64_t soldierSceneCount = 0;
    int64_t soldierKillPoint = 0;
    int64_t soldierkillPointThresh = 0;
    int64_t curSoldierKill = 0;
    int64_t beastSceneCount = 0;
    int64_t beastKillPoint = 0;
    int64_t beastKillPointThresh = 0;
    int64_t curBeastKill = 0;

    SoldierCountInfo() = default;
    SoldierCountInfo(int64_t real, int64_t scene, bool attacker, int32_t soldierID,
                     const BattleTimeline& timeline);

    void InitCalculate();
    /// Once either count has run out, both are 0.
    void CorrectEndValue();
    int64_t CurrentSceneCount();
    /// True, and counted, when more figures stand than the living soldiers can fill.
    bool ShouldDead();
    int64_t GetKillPoint(bool isSoldier) const;
    bool IsEnd() const { return curSoldierKill == _soldierTotalKill && curBeastKill == _beastTotalKill; }

   private:
    void PlanDeaths();

    int64_t _curSceneCount = 0;
    int64_t _soldierTotalKill = 0;
    int64_t _beastTotalKill = 0;
  };

  explicit BattleContext(const BattleTimeline& timeline) : _timeLine(timeline) {}

  /// A second call for a class adds its figures, and replaces the real count.
  void AddSoldierCount(int32_t soldierID, bool attacker, int64_t realCount, int64_t sceneCount);
  /// Null for a class that the scene doesn't show.
  SoldierCountInfo* GetSoldierInfo(int32_t soldierId, bool attacker) {
    return Side(attacker).Find(soldierId);
  }
  /// The attacker's standing figures and the defender's.
  std::pair<int64_t, int64_t> GetTotalSceneCount();
  int64_t GetTotalDead(bool attacker) const;
  bool IsEnd();

 private:
  using Counts = OrderedMap<int32_t, SoldierCountInfo>;

  Counts& Side(bool attacker) { return attacker ? allAttackers : allDefenders; }

  const BattleTimeline& _timeLine;
  Counts allAttackers;
  Counts allDefenders;
};

/// The two sides' shares of the bar that the winner holds alone at the end.
struct MoraleContext {
  int64_t attackerTotal = 0;
  int64_t defendTotal = 0;
  // The shares that have died at the battle's end.
  float attackDeathRatio = 0;
  float defendDeathRatio = 0;

  /// The defender has the rest. In mid-battle it may lie outside 0..1.
  float AttackMorale(int64_t attackerDead, int64_t defenderDead, bool isAttackerWin) const;
};
