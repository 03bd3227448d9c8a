// What windows of mails are opened with.
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "framework/ui/ui_mediator.h"

/// MailComposeUIMediator.
class MailComposeParameter : public Brimwork::UIMediator::UIParameter {
 public:
  std::map<int64_t, std::string>
      defaultContactDict;  // names of the first recipients; -1 is the whole alliance
  bool isAllianceAllMail = false;
};
