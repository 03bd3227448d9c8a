/*
 * Gives the rows of three mail databases the answers that take more than reading a column. Title,
 * body and sender come from the mail module, which receives the row's i_mail and param, or its
 * from_info. Expiry goes through one shared helper that sets the attachment time against the
 * server's clock, so the three kinds of mail can't disagree about it. Kingdom and alliance rows
 * also share the lookup of the local player's uid.
 */
#include "data/db/mail.h"

#include "data/db/user_info.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"

namespace {

/// Attachments with this time never expire.
constexpr int64_t kNever = 1414368000;

// The end itself already counts as expired: a time of 1000 is valid at second 999 and expired at
// 1000. kNever needs its exemption because it is an ordinary number that the clock would otherwise
// reach.
bool HasExpired(int64_t time) {
  return time != kNever && ServerTime::Instance().ServerTimestampInSeconds() >= time;
}

// Falls back to the module's own uid as long as there is no user row.
int64_t PlayerUid() {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  return player ? player->uid : ModuleRefer::PlayerModule().Uid();
}

}  // namespace

std::string MailDatabaseCell::GetLocTitle() const { return MailModule::GetLocTitle(i_mail, param); }
std::string MailDatabaseCell::GetLocBody() const { return MailModule::GetLocBody(i_mail, param); }
std::string MailDatabaseCell::GetFromName() const { return MailModule::GetFromName(from_info); }
int64_t MailDatabaseCell::GetFromUid() const { return MailModule::GetFromUid(from_info); }
bool MailDatabaseCell::IsExpiration() const { return HasExpired(attachment_expiration_time); }

std::string KingdomMailDatabaseCell::GetLocTitle() const { return MailModule::GetLocTitle(i_mail, param); }
std::string KingdomMailDatabaseCell::GetLocBody() const { return MailModule::GetLocBody(i_mail, param); }
std::string KingdomMailDatabaseCell::GetFromName() const { return MailModule::GetFromName(from_info); }
int64_t KingdomMailDatabaseCell::GetFromUid() const { return MailModule::GetFromUid(from_info); }
int64_t KingdomMailDatabaseCell::GetUserId() const { return PlayerUid(); }
bool KingdomMailDatabaseCell::IsExpiration() const { return HasExpired(attachment_expiration_time); }

std::string AllianceMailDatabaseCell::GetLocTitle() const { return MailModule::GetLocTitle(i_mail, param); }
std::string AllianceMailDatabaseCell::GetLocBody() const { return MailModule::GetLocBody(i_mail, param); }
std::string AllianceMailDatabaseCell::GetFromName() const { return MailModule::GetFromName(from_info); }
int64_t AllianceMailDatabaseCell::GetFromUid() const { return MailModule::GetFromUid(from_info); }
int64_t AllianceMailDatabaseCell::GetUserId() const { return PlayerUid(); }
bool AllianceMailDatabaseCell::IsExpiration() const { return HasExpired(attachment_expiration_time); }
