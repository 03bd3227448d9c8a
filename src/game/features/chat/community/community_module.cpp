// The tables say which pages a channel has; no address is built into the client.
#include "game/features/chat/community/community_module.h"

#include <algorithm>

#include "data/config/platform.h"
#include "data/config/records.h"
#include "framework/core/app_info_manager.h"
#include "framework/service/quiet_request.h"
#include "framework/service/send_request.h"
#include "game/base/module_catalogue.h"
#include "game/features/shop/fly_in.h"
#include "net/requests/player.h"
#include "util/localization/localization.h"

// Works out which social pages to offer from the config tables, and handles the reward for
// following one. The page list is built anew at each call from the app's channel and the current
// language. A claim goes out with the item's id, and the success callback reads that id back from
// the response to show the item.
REGISTER_MODULE(CommunityModule);

namespace {

const SocialPlatformConfigCell* PageInOwnLanguage(const ApplicationEnvironmentIdConfigCell& channel) {
  const auto* language = ConfigRefer::LanguageConfig().Find(Localization::Instance().CurrentLanguage());
  // A page id of 0 stands for "no page of its own", both for an unknown language and for one
  // without an entry.
  const int32_t page = language ? channel.SocialSpecial.Get(language->InternalId, 0) : 0;
  return page != 0 ? ConfigRefer::SocialPlatformConfig().Find(page) : nullptr;
}

}  // namespace

void CommunityModule::OnRegister() {
  Listen().Success<PlayerGainLikeRewardParameter>(&CommunityModule::OnGetRewardCallBack);
}

std::vector<const SocialPlatformConfigCell*> CommunityModule::GetPlatformCellList() const {
  const auto* channel =
      ConfigRefer::ApplicationEnvironmentIdConfig().Find(AppInfoManager::Instance().Channel());
  if (channel == nullptr) {
    return {};
  }
  const auto* special = PageInOwnLanguage(*channel);
  std::vector<const SocialPlatformConfigCell*> pages;
  for (const int32_t id : channel->Social) {
    if (const auto* page = ConfigRefer::SocialPlatformConfig().Find(id)) {
      // If the channel lists pages 1 and 2, and special page 9 shares the group of 1, the result
      // is 9, 2. If 9 shares neither group, it is added at the end: 1, 2, 9. Ids without a record
      // are left out, so callers get no null pointers.
      pages.push_back(special && special->Group == page->Group ? special : page);
    }
  }
  if (special && std::ranges::find(pages, special) == pages.end()) {
    pages.push_back(special);
  }
  return pages;
}

void CommunityModule::SendGetReward(int32_t InternalId) {
  SendRequest(PlayerGainLikeRewardParameter(), {}, InternalId);
}

void CommunityModule::OnGetRewardCallBack(const BaseServiceResponse& response) {
  // Set even when the response carries no item, since the claim has succeeded either way.
  IsGotReward = true;
  if (const auto* item = response.UserDataAs<int32_t>()) {
    FlyIn({Reward{*item, 1}});
  }
}
