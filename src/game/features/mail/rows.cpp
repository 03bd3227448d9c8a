// Members of this feature's table and database rows that need the game's modules.
#include "data/db/mail.h"
#include "data/db/row_time.h"
#include "game/base/mail_constant.h"
#include "game/base/module_refer.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"

// Ties the mail tables' rows to the modules that can interpret them. The text and sender getters
// hand the row's stored fields to MailModule's static functions, while the gift checks work on the
// row's own status and expiry time. The bodies are templates over the row type and reach the row's
// fields through Self().
template <class Row>
std::string MailRow<Row>::GetLocTitle() const {
  return MailModule::GetLocTitle(Self().i_mail, Self().param);
}

template <class Row>
std::string MailRow<Row>::GetLocBody() const {
  return MailModule::GetLocBody(Self().i_mail, Self().param);
}

template <class Row>
std::string MailRow<Row>::GetFromName() const {
  return MailModule::GetFromName(Self().from_info);
}

template <class Row>
int64_t MailRow<Row>::GetFromUid() const {
  return MailModule::GetFromUid(Self().from_info);
}

template <class Row>
int64_t MailRow<Row>::GetUserId() const {
  return ModuleRefer::PlayerModule().Uid();
}

template <class Row>
bool MailRow<Row>::IsGiftAvailable() const {
  // Both must hold: an attachment still marked Yes stops being available once its time is up.
  return Self().attachment_status == static_cast<int32_t>(AttachmentStatus::Yes) && !IsExpiration();
}

template <class Row>
bool MailRow<Row>::IsExpiration() const {
  constexpr int64_t Never = 1414368000;  // the server's mark for an attachment that doesn't expire
  const int64_t end = Self().attachment_expiration_time;
  // The end itself already counts as expired, and so does an end of 0; only the mark lifts the
  // limit.
  return end != Never && ServerTime::Now() >= end;
}

// The bodies above are visible in this source file alone, so a further row type needs its own line
// here to link.
template class MailRow<MailDatabaseCell>;
template class MailRow<KingdomMailDatabaseCell>;
template class MailRow<AllianceMailDatabaseCell>;

bool MailDatabaseCell::IsRead() const {
  return status == static_cast<int32_t>(MailStatus::Open);
}
