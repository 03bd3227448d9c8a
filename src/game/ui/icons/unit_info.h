// Troops, and resources to be recycled, as lists and icons show them.
#pragma once

#include <cstdint>
#include <string>

#include "base/delegate.h"
#include "base/managed.h"

class SoldierIcon;

struct UnitInfo : Managed {
  /// Shows itself on an icon.
  virtual void SetIcon(SoldierIcon&) const {}
  /// In the player's language; empty when the tables don't know it.
  virtual std::string GetName() const;

  int32_t unitId = 0;  // a kind of troops, or a resource
  int64_t selectedCount = 0;
  int64_t totalCount = 0;
  bool showDismissButton = false;
  bool needDisplayCount = true;
  /// Told with the chosen count; without one the count can't be changed.
  Delegate<void(const UnitInfo& unit, int64_t count)> valueHandler;
  Delegate<void(int32_t unitId)> dismissHandler;
};

struct SoldierInfo : UnitInfo {
  void SetIcon(SoldierIcon& icon) const override;
  int32_t GetSoliderTier() const;
  int32_t GetSoliderPriority() const;
};

struct RecycleInfo : UnitInfo {
  void SetIcon(SoldierIcon& icon) const override;
  std::string GetName() const override;
};
