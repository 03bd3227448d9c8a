// Members show their reports to their alliance, by a line in its chat.
#include "server/db/mail.h"
#include "server/db/mail_sharer.h"
#include "server/db/shared_mail.h"
#include "server/features/alliance/alliances.h"
#include "server/features/chat/chat.h"
#include "server/op/mail.h"
#include "server/rules/operation.h"
#include "server/table/mail.h"

namespace server {
namespace {

// Lets a member show a report to his alliance and lets the others open it. ShareMail leaves a
// SharedMail row under the alliance, the owner and the mail, and posts a chat line with the same
// two numbers; GetSharedMail shows the mail only if such a row exists for the asker's own
// alliance. Rows whose mail is gone are swept out at the next share, and the rest go when the
// alliance is disbanded.
constexpr int64_t PauseBetweenShares = 5 * Minute;

void ForgetDeletedMails(Call& call, int64_t alliance) {
  for (const db::SharedMail* shared : call.All<db::SharedMail>(alliance)) {
    if (!call.Find<db::Mail>(shared->uid, shared->mail_id)) {
      call.Remove(*shared);
    }
  }
}

const OnDeed forgetSharedMails(deed::Disbanded, [](Call& call, const Deed& disbanded) {
  for (const db::SharedMail* shared : call.All<db::SharedMail>(disbanded.subject)) {
    call.Remove(*shared);
  }
});

}  // namespace

/// Too early isn't refused: the client tells how long to wait.
OPERATION(Mail, ShareMail) {
  const db::Alliance& alliance = RequireTitle(call, title::Vassal);
  const db::Mail& mail = call.Get<db::Mail>(call.uid, in.mail_id);
  const auto& kind = Row<table::Mail>(mail.i_mail);
  Require(kind.Share, refusal::NotAllowed);
  // A reference into the player's row: assigning to it starts the pause, and the answer below
  // reads the new time after a share, the old one otherwise.
  int64_t& nextTime = call.Own<db::MailSharer>().next_time;
  const bool isAllowed = call.Now() >= nextTime;
  if (isAllowed) {
    nextTime = call.Now() + PauseBetweenShares;
    ForgetDeletedMails(call, alliance.alliance_id);
    call.Make<db::SharedMail>(alliance.alliance_id, call.uid, mail.mail_id);
    PostNotice(call, alliance.chat_channel, "share_mail",
               Json::Object({{"key", kind.Title}, {"mail_uid", call.uid}, {"mail_id", mail.mail_id}}));
  }
  call.payload = Json::Object({{"succ", isAllowed}, {"cd", nextTime}});
}

OPERATION(Mail, GetSharedMail) {
  // The mail comes first, because its row may outlive it until the next share.
  if (const auto* mail = call.Find<db::Mail>(in.mail_uid, in.mail_id)) {
    Require(call.Find<db::SharedMail>(AllianceOf(call), in.mail_uid, in.mail_id), refusal::NotFound);
    call.Show(*mail);
  } else {
    call.payload.Set("deleted", 1);
  }
}

}  // namespace server
