// CommunityModule: the game's pages on social networks, and the reward for following one.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class SocialPlatformConfigCell;

class CommunityModule : public BaseModule {
 public:
  /// The player has opened one of the pages since the game started.
  bool IsOpenUrl = false;
  /// The player has claimed the reward.
  bool IsGotReward = false;

  /// The pages of this channel. One for the player's language replaces those of its network.
  std::vector<const SocialPlatformConfigCell*> GetPlatformCellList() const;
  /// With the item that flies in when the server agrees.
  void SendGetReward(int32_t InternalId);

  void OnRegister() override;

 private:
  void OnGetRewardCallBack(const BaseServiceResponse& response);
};
