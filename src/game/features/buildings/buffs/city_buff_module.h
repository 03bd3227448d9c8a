// CityBuffModule: the timed buffs of the player's city, among them the peace shield. It keeps nothing: every
// answer is read from the rows.
#pragma once

#include <cstdint>
#include <vector>

#include "base/delegate.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class CityBuffGroupConfigCell;
class CityBuffMainConfigCell;

/// What can be done with the buffs that the player has set up to start together.
enum class CustomBuffState {
  None = 0,
  NeedMonthCard = 1,
  NeedConfigure = 2,
  HaveOverride = 3,  // starting them replaces a running one
  NoOverride = 4
};

class CityBuffModule : public BaseModule {
 public:
  /// The buff that an item starts; null for any other item.
  const CityBuffMainConfigCell* GetBuffMainConfig(int32_t itemId) const;
  /// Whether the buff asks for more than the player's VIP level, or for VIP while it has run out.
  bool IsVipLocked(const CityBuffMainConfigCell& buff) const;

  // Of a group: the job that times its last buff, and that buff; 0 without one.
  int64_t GetJobId(int32_t groupId) const;
  int32_t GetActiveBuffMainId(int32_t groupId) const;
  bool IsBuffInProgress(int32_t groupId) const;
  /// Whether a buff of the item's group runs, which the item would replace.
  bool CheckBuffInProgressWithItemId(int32_t itemId) const;

  bool IsPeaceShield(int32_t itemId) const;
  bool IsPeaceShieldBuffInProgress() const;
  /// Seconds until another shield can be raised; 0 or less when nothing stands in its way.
  int64_t GetPeaceShiledCDLeftTime() const;
  /// Whether a march is on its way to attack or to scout; no shield can be raised meanwhile.
  bool HasAttackOrScoutMarch() const;
  bool CanRaiseShield() const;
  /// Asks before something breaks the shield, and agrees at once when there is none.
  void ShowPeaceShieldWarning(const Delegate<void()>& confirm, const Delegate<void()>& cancel) const;

  CustomBuffState GetCustomBuffState() const;
  std::vector<int32_t> CustomBuffItems() const;
  SentRequest SaveCustomBuffs(const std::vector<int32_t>& itemIds, Lockable lockable);
  /// `shopIds` are offers of the shop that are bought first.
  SentRequest UseCustomBuffs(const std::vector<int32_t>& itemIds, const std::vector<int32_t>& shopIds,
                             Lockable lockable);
};

/// Whether it is the group of the peace shield, which has a cool-down.
bool IsPeaceShieldGroup(const CityBuffGroupConfigCell* group);
