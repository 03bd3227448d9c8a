// Events between the windows of mails.
#pragma once

#include <memory>
#include <utility>

#include "game/base/generic_event.h"

class IMailData;
class MailComposeContactData;

class MailSelectedEvent : public NamedEvent<MailSelectedEvent> {
 public:
  static constexpr const char* NAME = "mailSelectedEvent";
  MailSelectedEvent(std::shared_ptr<IMailData> mailData, bool selected, bool showOperationMenu)
      : MailData(std::move(mailData)), Selected(selected), ShowOperationMenu(showOperationMenu) {}

  std::shared_ptr<IMailData> MailData;
  bool Selected;
  bool ShowOperationMenu;
};

class MailSelectedAllEvent : public NamedEvent<MailSelectedAllEvent> {
 public:
  static constexpr const char* NAME = "mailSelectedAllEvent";
  explicit MailSelectedAllEvent(bool selected) : Selected(selected) {}

  bool Selected;
};

class MailOperationEvent : public NamedEvent<MailOperationEvent> {
 public:
  static constexpr const char* NAME = "mailOperationEvent";
  explicit MailOperationEvent(bool closed) : Closed(closed) {}

  bool Closed;
};

class MailComposeContactSelectedEvent : public NamedEvent<MailComposeContactSelectedEvent> {
 public:
  static constexpr const char* NAME = "mailComposeContactSelectedEvent";
  MailComposeContactSelectedEvent(std::shared_ptr<::MailComposeContactData> contactData, bool selected)
      : MailComposeContactData(std::move(contactData)), Selected(selected) {}

  std::shared_ptr<::MailComposeContactData> MailComposeContactData;
  bool Selected;
};
