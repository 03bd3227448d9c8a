// What the windows about the account are opened with.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/kit/window_parameter.h"
#include "sdk/pl_user.h"

DECLARE_WINDOW(AccountMainPageUIMediator, void);
DECLARE_WINDOW(AccountManagementUIMediator, void);
DECLARE_WINDOW(AccountSwitchUIMediator, void);
DECLARE_WINDOW(AccountBindGuideUIMediator, void);
DECLARE_WINDOW(CustomerSupportUIMediator, void);

struct AccountSwitchConfirmParameter {
  PLAccountType accountType = PLAccountType::Facebook;
};
DECLARE_WINDOW(AccountSwitchConfirmUIMediator, AccountSwitchConfirmParameter);

/// Why there is no way into the player's account: a ban, as the server's error tells it, or another notice.
struct AbnormalLoginParameter {
  int reason = 0;        // 1 to 6
  int64_t end_time = 0;  // server seconds; below 0 the ban has no end
  std::string msg;
  std::string notice = {};

  /// Empty for an unknown reason.
  std::string NoticeText() const;
};
DECLARE_WINDOW(AbnormalLoginMediator, AbnormalLoginParameter);
