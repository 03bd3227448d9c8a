// CommunityModule: the reward for following the game's community.
#pragma once

#include "framework/core/module_manager.h"

class CommunityModule : public BaseModule {
 public:
  /// The player has claimed it; from the login answer.
  bool IsGotReward = false;
};
