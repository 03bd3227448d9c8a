// BuildingBadgeModule: badges that are set into buildings.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class BuildingBadgeMainConfigCell;

class BuildingBadgeModule : public BaseModule {
 public:
  int64_t GetBadgeExpAmount() const;
  /// Whether the player has activated the badge's drawing.
  bool IsBadgeDrawingUnlock(const BuildingBadgeMainConfigCell& badge) const;
  /// Whether the bag holds a badge that is worth more than what one of the buildings wears.
  bool IsHasBadgeCanInsert() const;

  /// The drawing comes back as the user data.
  void SendBadgeActivate(int32_t drawingInternalId, int64_t diamond, Lockable lockable);
};
