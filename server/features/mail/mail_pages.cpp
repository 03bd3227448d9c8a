// The client has the latest mails of each category from the login on, and asks for older ones page by page.
#include "server/db/mail.h"
#include "server/op/mail.h"
#include "server/rules/operation.h"
#include "server/rules/world_hooks.h"

namespace server {
namespace {

constexpr size_t MailsAPage = 10;
constexpr int64_t Favourites = 5;  // of all categories

std::vector<const db::Mail*> NewestFirst(Call& call) {
  auto mails = call.All<db::Mail>(call.uid);
  std::ranges::reverse(mails);
  return mails;
}

void KeepFirstPages(Call& call) {
  std::map<int64_t, size_t> mailsOf;  // by category
  for (const db::Mail* mail : NewestFirst(call)) {
    const int64_t isOld = ++mailsOf[mail->category] > MailsAPage ? 1 : 0;
    if (mail->is_old != isOld) {
      call.Edit(*mail).is_old = isOld;
    }
  }
}

void CountUnreadMails(Call& call) {
  Json counts = Json::Object({{"total", 0}});
  for (const db::Mail* mail : call.All<db::Mail>(call.uid)) {
    if (mail->status == 0) {
      for (const std::string& key : {std::to_string(mail->category), std::string("total")}) {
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
  size_t shown = 0;
  for (const db::Mail* mail : NewestFirst(call)) {
    const bool isListed = in.category == Favourites ? mail->favorite == 1 : mail->category == in.category;
    if (isListed && (in.last_mail_id == 0 || mail->mail_id < in.last_mail_id) && ++shown <= MailsAPage) {
      call.Show(*mail);
    }
  }
}

}  // namespace server
