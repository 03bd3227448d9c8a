// The client has the latest mails of each category from the login on, and asks for older ones page by page.
#include "server/db/mail.h"
#include "server/op/mail.h"
#include "server/rules/operation.h"
#include "server/rules/world_hooks.h"
#include "server/world/transaction.h"

namespace server {
namespace {

constexpr size_t MailsAtLogin = 10;  // of each category
constexpr size_t MailsAPage = 30;
constexpr int64_t Favourites = 5;  // of all categories

/// As they are stored: a player has thousands, and reports are long.
std::vector<const Json*> NewestFirst(Call& call) {
  auto mails = call.Store().All(db::Mail::Table, {call.uid});
  std::ranges::reverse(mails);
  return mails;
}

void KeepFirstPages(Call& call) {
  std::map<int64_t, size_t> mailsOf;  // by category
  for (const Json* mail : NewestFirst(call)) {
    const int64_t isOld = ++mailsOf[(*mail)["category"].AsLong()] > MailsAtLogin ? 1 : 0;
    if ((*mail)["is_old"].AsLong() != isOld) {
      call.Edit<db::Mail>(call.uid, (*mail)["mail_id"].AsLong()).is_old = isOld;
    }
  }
}

void CountUnreadMails(Call& call) {
  Json counts = Json::Object({{"total", 0}});
  for (const Json* mail : NewestFirst(call)) {
    if ((*mail)["status"].AsLong() == 0) {
      for (const std::string& key : {(*mail)["category"].AsText(), std::string("total")}) {
        counts.Set(key, counts[key].AsLong() + 1);
      }
    }
  }
  call.payload.Set("mail_unread", std::move(counts));
}

const OnLogin keepFirstPages(&KeepFirstPages);
const OnLogin countUnreadMails(&CountUnreadMails);

const Shared<db::Mail> firstPages([](const db::Mail& mail, Sharing& sharing) {
  if (mail.is_old == 1) {
    sharing.audiences.clear();
  }
});

}  // namespace

/// Without a last mail the first page.
OPERATION(Mail, GetList) {
  const size_t most = in.last_mail_id == 0 ? MailsAtLogin : MailsAPage;
  size_t shown = 0;
  for (const Json* mail : NewestFirst(call)) {
    const int64_t id = (*mail)["mail_id"].AsLong();
    const bool isListed = in.category == Favourites ? (*mail)["favorite"].AsLong() == 1
                                                    : (*mail)["category"].AsLong() == in.category;
    if (isListed && (in.last_mail_id == 0 || id < in.last_mail_id)) {
      call.Show(call.Get<db::Mail>(call.uid, id));
      if (++shown == most) {
        return;
      }
    }
  }
}

}  // namespace server
