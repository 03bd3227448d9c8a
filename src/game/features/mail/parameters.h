// What other features need in order to open the mail's windows.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "base/json.h"
#include "data/mail_data.h"
#include "framework/ui/kit/window_parameter.h"
#include "game/features/mail/mail_module.h"

struct MailMainParameter {
  MailModule::MailCatalogType _startType = MailModule::MESSAGE;
};
DECLARE_WINDOW(MailMainUIMediator, std::optional<MailMainParameter>);

struct MailDetailParameter {
  std::shared_ptr<IMailData> mailData;
  bool isOtherUser = false;  // another player has shared it
};
DECLARE_WINDOW(MailDetailUIMediator, MailDetailParameter);

struct MailComposeParameter {
  /// Names of the first recipients; -1 is the whole alliance.
  std::map<int64_t, std::string> defaultContactDict;
  bool isAllianceAllMail = false;
};
DECLARE_WINDOW(MailComposeUIMediator, std::optional<MailComposeParameter>);

struct MailComposeContactParameter {
  size_t most = 20;  // players that can be chosen
  Delegate<void(const std::vector<int64_t>& uids)> OnContactConfirm;
};
DECLARE_WINDOW(MailComposeContactUIMediator, MailComposeContactParameter);

struct MailBattleDetailParameter {
  Json rawData;  // of the report's button
};
DECLARE_WINDOW(MailBattleDetailUIMediator, MailBattleDetailParameter);
