// ScoutModule: what the player's scouts have found out.
#pragma once

#include "framework/core/module_manager.h"

class KingdomMapDatabaseCell;

class ScoutModule : public BaseModule {
 public:
  static constexpr int64_t VISIBLE_DURATION = 600;  // seconds

  /// Whether the player has scouted this tile a short while ago.
  static bool ShowLastScoutTag(const KingdomMapDatabaseCell& tile);
};
