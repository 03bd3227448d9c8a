// What the window MailDetailUIMediator is opened with.
#pragma once

#include <memory>

#include "data/mail_data.h"
#include "framework/ui/ui_mediator.h"

class MailDetailParameter : public Brimwork::UIMediator::UIParameter {
 public:
  std::shared_ptr<IMailData> mailData;
  bool isOtherUser = false;  // another player has shared it
};
