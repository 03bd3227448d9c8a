// Events between the windows of mails.
#pragma once

#include <cstdint>
#include <memory>
#include <utility>

#include "game/base/generic_event.h"

// Passes mail and contact choices around as small objects, each with a NAME of its own and its
// payload set in full by the constructor. The selection event shares ownership of its mail, so the
// mail lives at least as long as the event does. IMailData is only declared here, so a listener
// that calls into the mail must include its full definition.
class IMailData;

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

/// A player who can be chosen as a recipient.
struct MailComposeContactData {
  bool IsAllianceMember = false;
  bool IsSelected = false;
  int64_t Uid = 0;
};

// Takes a whole contact but keeps only Uid and Selected. IsAllianceMember is dropped, so a
// listener that needs it has to find the contact again by Uid.
class MailComposeContactSelectedEvent : public NamedEvent<MailComposeContactSelectedEvent> {
 public:
  static constexpr const char* NAME = "mailComposeContactSelectedEvent";
  explicit MailComposeContactSelectedEvent(const MailComposeContactData& contact)
      : Uid(contact.Uid), Selected(contact.IsSelected) {}

  int64_t Uid;
  bool Selected;
};
