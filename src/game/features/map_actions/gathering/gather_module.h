// GatherModule: what lies on a resource tile, and what a gathering march has taken of it.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/module_manager.h"

class KingdomMapDatabaseCell;
class MarchDatabaseCell;

class GatherModule : public BaseModule {
 public:
  std::string GetResourceName(const KingdomMapDatabaseCell& tile) const;
  // Sprites.
  std::string GetResourceIcon(const KingdomMapDatabaseCell& tile) const;
  std::string GetSuperMineResourceIcon(const KingdomMapDatabaseCell& tile) const;
  // Per second: what the tile gives, and what the march really takes.
  double GetBaseGatherSpeed(const KingdomMapDatabaseCell& tile) const;
  double GetGatherSpeed(const KingdomMapDatabaseCell& tile) const;
  /// What the march has taken; without one all that lies there.
  double GetGatherResource(const KingdomMapDatabaseCell& tile) const;
  /// Seconds; below 0 once the time is over.
  int64_t GetRemainTime(const KingdomMapDatabaseCell& tile) const;
  double GetRemainResource(const KingdomMapDatabaseCell& tile) const;
};
