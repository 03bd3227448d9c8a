// BattleTimeline: a log's rounds as frames, whose kills the replay spends one after the other.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "base/ordered_map.h"
#include "game/features/battle/timeline/battle_data.h"

/// The deaths of one round, by side and by the internal id of the dead soldiers' class.
class BattleFrame {
 public:
  struct SoldierCount {
    // Up to and including this round.
    int64_t soldierKill = 0;
    int64_t beastKill = 0;
    // In this round alone.
    int64_t frameSoldierKill = 0;
    int64_t frameBeastKill = 0;
    // Of those, what has not been shown yet.
    int64_t curFrameSoldierLeft = 0;
    int64_t curFrameBeastLeft = 0;

    int64_t& Left(bool isSoldierKill) { return isSoldierKill ? curFrameSoldierLeft : curFrameBeastLeft; }
  };
  using Deaths = OrderedMap<int32_t, SoldierCount>;

  int32_t FrameIndex = -1;

  void AddAttackerData(int32_t unit, int64_t soldierKill, int64_t beastKill) {
    AddData(unit, true, soldierKill, beastKill);
  }
  void AddDefenderData(int32_t unit, int64_t soldierKill, int64_t beastKill) {
    AddData(unit, false, soldierKill, beastKill);
  }
  void AddData(int32_t unit, bool attacker, int64_t soldierKill, int64_t beastKill);
  /// Makes what has been added so far the round's own kills, all still to be shown.
  void SyncData();

  const Deaths& GetAllAttacker() const { return _attackers; }
  const Deaths& GetAllDefender() const { return _defenders; }
  /// Null when the frame doesn't know the unit.
  SoldierCount* GetFrameSoldierData(int32_t unit, bool attacker) { return Side(attacker).Find(unit); }
  /// Killed by soldiers and by beasts, up to this round.
  std::pair<int64_t, int64_t> GetSoldierCount(int32_t unit, bool attacker) const;
  int64_t GetSoldierKillLeftCount(int32_t unit, bool attacker) const {
    return GetSoldierCount(unit, attacker).first;
  }
  int64_t GetBeastKillLeftCount(int32_t unit, bool attacker) const {
    return GetSoldierCount(unit, attacker).second;
  }
  /// The attacker's dead and the defender's, up to this round.
  std::pair<int64_t, int64_t> GetTotalKill() const;
  /// Whether all of the round's kills have been shown.
  bool IsFrameEnd() const;

 private:
  Deaths& Side(bool attacker) { return attacker ? _attackers : _defenders; }

  Deaths _attackers;
  Deaths _defenders;
};

class BattleTimeline {
 public:
  void Init(const BattleLog& battleLog);
  /// Starts the clock that GetCurrentFrameIndex reads.
  void Start();

  BattleFrame& GetFrame(int32_t index) { return allBattleFrame.at(static_cast<size_t>(index)); }
  /// -1 without frames.
  int32_t GetMaxFrameIndex() const { return static_cast<int32_t>(allBattleFrame.size()) - 1; }
  /// It holds the whole battle's totals. Null with fewer than two frames.
  const BattleFrame* GetLastFrame() const {
    return allBattleFrame.size() < 2 ? nullptr : &allBattleFrame.back();
  }
  /// Where the battle would be if every frame took frameDelta.
  int32_t GetCurrentFrameIndex() const;
  BattleFrame* GetCurrentFrame() {
    return allBattleFrame.empty() ? nullptr : &GetFrame(GetCurrentFrameIndex());
  }

  /// The internal ids of one side's units.
  static std::vector<int32_t> GetAllSoldier(const BattleTroopInfo& troopInfo, bool attacker);

 private:
  void Accumulate(const std::vector<int32_t>& units, bool attacker);

  std::vector<BattleFrame> allBattleFrame;
  float _startTime = 0;
  float frameDelta = 10;
};
