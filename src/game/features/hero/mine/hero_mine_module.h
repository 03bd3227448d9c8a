// HeroMineModule: the mines in which heroes work.
//
// Mines and their floors are numbered from 1. A manager leads a mine, a supervisor each of its floors.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

struct HeroMineDBData;
struct HeroMineData;
struct HeroMineFloorData;

/// What a floor does in an hour, before anything adds to it.
struct MineFloorBaseSpeed {
  double digSpeed = 0;
  double transportSpeed = 0;
  double outputSpeed = 0;
};

/// Where a hero works in the mines.
struct HeroAssignInfo {
  bool isAdmin = false;  // he leads the mine
  int32_t mineIndex = 0;
  // Of a supervisor.
  int32_t floor = 0;
  std::shared_ptr<const HeroMineFloorData> floorData;
};

class HeroMineModule : public BaseModule {
 public:
  /// The mine that the windows show, from 0.
  int32_t GetCurrentMine() const { return _currentMine; }
  /// A mine that isn't there changes nothing.
  void SetCurrentMine(int32_t current);
  /// Also to the place where the next mine can be opened. False when there is nothing further.
  bool GotoNext();
  bool GotoLast();
  bool CanGoNext() const;

  int64_t GetCurrentMineCout() const;
  // Limits that benefits set.
  int64_t GetMineMaxCount() const;
  int64_t GetMaxFloorCout() const;
  int64_t GetMaxAdmin() const;
  int32_t GetMaxMineLevel();
  int32_t GetMaxMineFloor();

  int32_t GetUnlockNeedTime(int32_t floor) const;
  /// What a floor's level costs; the first one opens the floor.
  int32_t GetUnlockNeedCost(int32_t floor, int32_t level) const;
  MineFloorBaseSpeed GetMineFloorBaseDigSpeed(int32_t mineFloor, int32_t floorLevel) const;

  /// Null when there is no such mine, or no such floor.
  std::shared_ptr<const HeroMineData> GetMine(int32_t mineIndex) const;
  std::shared_ptr<const HeroMineFloorData> GetFloorData(int32_t mineIndex, int32_t floor) const;
  /// What the mines have brought so far, with what lies in them uncollected.
  int64_t GetCurrentBeastMineRes() const;

  /// Whether one more mine may have a manager. The list gets those heroes who are free to be one.
  bool HaveAdminCanUse(std::vector<int64_t>* canUseAdmin = nullptr) const;
  /// Whether a hero is free to be a supervisor.
  bool HaveSupervisorCanUse(std::vector<int64_t>* canUseSupervisor = nullptr) const;
  bool HeroIsAssigned(int64_t hero_id, HeroAssignInfo& floorData) const;
  bool HeroIsAssigned(int64_t hero_id) const;
  int32_t GetUnlockBeastMilitary(int32_t /*floor*/) const { return 0; }

  void UnlockMine(Lockable tm) const;
  /// Rebuilds the mine that the windows show.
  void ResetMine(Lockable tm) const;
  void UnlockFloor(int32_t mineIndex, int32_t floor, Lockable tm) const;
  void UpgradeFloor(int32_t mineIndex, int32_t floor, Lockable tm) const;

 private:
  void GetMaxLevelAndFloor();

  int32_t _currentMine = 0;
  int32_t _maxFloor = 0;
  int32_t _maxLevel = 0;
};
