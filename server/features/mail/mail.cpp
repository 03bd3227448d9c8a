// Mails: how they are delivered, and what their owner does with them.
#include "server/features/mail/mail.h"

#include <set>

#include "server/db/alliance.h"
#include "server/db/awaited_gift.h"
#include "server/db/city.h"
#include "server/db/neighbour.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/chat/chat.h"
#include "server/features/economy/goods.h"
#include "server/features/login/players.h"
#include "server/features/login/results.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/mail.h"
#include "server/table/mail.h"
#include "server/table/resource_main.h"
#include "server/world/transaction.h"

namespace server {
namespace {

// The values of mail.attachment_status.
constexpr int64_t GiftWaits = 1;
constexpr int64_t GiftTaken = 2;

constexpr int64_t SecondsToAnswer = 2;
constexpr size_t MostRecipients = 20;  // of one letter, as clients have it

/// Each gets the letter once.
std::set<int64_t> RecipientsOf(const std::vector<int64_t>& uids) {
  std::set<int64_t> recipients(uids.begin(), uids.end());
  Require(recipients.size() <= MostRecipients, refusal::TooMany);
  return recipients;
}

bool HasGift(Call& call, const db::Mail& mail) {
  return mail.attachment_status == GiftWaits && call.Now() < mail.attachment_expiration_time;
}

/// Of the mails that the player has chosen; null for one that he has deleted right before.
db::Mail* ChosenMail(Call& call, int64_t id) {
  return call.Find<db::Mail>(call.uid, id) ? &call.Edit<db::Mail>(call.uid, id) : nullptr;
}

void TakeGift(Call& call, db::Mail& mail) {
  mail.attachment_status = GiftTaken;
  Grant(call, FromJson<Amounts>(mail.attachment));
}

/// The call's player, if he may send this.
const db::UserInfo& WriterOf(Call& call, const std::string& text) {
  const auto& writer = call.Get<db::UserInfo>(call.uid);
  Require(!text.empty(), refusal::BadArgument);
  Require(!IsSilenced(call), "A moderator has muted you: you can't write now.");
  return writer;
}

/// A writer who misses the answer, since his game starts again, would send his letter once more.
void NoteSent(Call& call, const std::string& text) {
  call.payload.Set("text", text);
  KeepResult(call, "letter");
}

void SetEndOfGift(db::Mail& mail, int64_t end) {
  for (Json& component : mail.data.Items()) {
    Json* data = component.Find("data");
    if (data != nullptr && (*data)["end_time"] == mail.attachment_expiration_time) {
      data->Set("end_time", end);
    }
  }
  mail.attachment_expiration_time = end;
}

void BeginAnew(Call& call, db::AwaitedGift& gift) {
  gift.end_time = call.Now() + gift.lifetime;
  const auto* mail = call.Find<db::Mail>(gift.uid, gift.mail_id);
  if (mail != nullptr && mail->attachment_status == GiftWaits) {
    SetEndOfGift(call.Edit(*mail), gift.end_time);
  }
}

/// What a player has written, with his face.
db::Mail& DeliverLetter(Call& recipient, const db::UserInfo& sender, std::string_view kind,
                        const std::string& text) {
  const Json letter = Json::Object({{"portrait", sender.portrait}, {"icon", sender.icon}, {"text", text}});
  db::Mail& mail = DeliverMail(recipient, kind, {MailComponent("chat", "", letter)});
  mail.param.Set("title", Json::Array({sender.name}));
  mail.from_info = Json::Object(
      {{"uid", sender.uid}, {"uname", sender.name}, {"portrait", sender.portrait}, {"icon", sender.icon}});
  return mail;
}

/// Nobody reads what neighbours get.
const OnDayChange clearMailsOfNeighbours([](Call& call) {
  if (IsNeighbour(call, call.uid)) {
    for (const db::Mail* mail : call.All<db::Mail>(call.uid)) {
      call.Remove(*mail);
    }
  }
});

const OnLogin beginGiftsAnew(&BeginGiftsAnew);
const OnDue<db::AwaitedGift> renewGift(&db::AwaitedGift::end_time, &BeginAnew);

/// Players have a month for what they don't mark, and another one from this login on for what they haven't
/// read yet: they may have been away. At midnight, somebody may be reading such a mail, and his client counts
/// the unread ones from the login on.
const OnLogin clearOldMails([](Call& call) {
  constexpr int64_t KeptFor = 30 * Day;
  for (const Json* row : call.Store().All(db::Mail::Table, {call.uid})) {  // thousands, and reports are long
    if (std::max((*row)["ctime"].AsLong(), (*row)["mtime"].AsLong()) <= call.Now() - KeptFor) {
      const auto& mail = call.Get<db::Mail>(call.uid, (*row)["mail_id"].AsLong());
      if (mail.status == 0 && mail.mtime == mail.ctime) {
        call.Edit(mail).mtime = call.Now();
      } else if (mail.favorite == 0 && !HasGift(call, mail)) {
        call.Remove(mail);
      }
    }
  }
});

}  // namespace

db::Mail& DeliverMail(Call& call, std::string_view kind, std::initializer_list<Json> components) {
  const auto& config = Row<table::Mail>(kind);
  db::Mail& mail = call.Own<db::Mail>(call.NextId("mail"));
  mail.category = Json(config.Category).AsLong();
  mail.i_mail = config.InternalId;
  mail.from_info = mail.param = Json::Object();
  mail.data = Json::Array(components);
  mail.mtime = call.Now();
  return mail;
}

Json MailComponent(std::string_view name, std::string_view type, Json data) {
  return Json::Object({{"template", name}, {"type", type}, {"data", std::move(data)}});
}

Json FaceOf(Call& call, int64_t uid) {
  const auto& user = call.Get<db::UserInfo>(uid);
  const auto* alliance = call.Find<db::Alliance>(user.alliance_id);
  const auto& city = call.Get<db::City>(uid);
  return Json::Object({{"uid", uid},
                       {"name", user.name},
                       {"portrait", user.portrait},
                       {"icon", user.icon},
                       {"acronym", alliance ? alliance->acronym : ""},
                       {"k", city.kid},
                       {"x", city.map_x},
                       {"y", city.map_y}});
}

void SetPlace(db::Mail& mail, int64_t kid, int64_t x, int64_t y) {
  mail.param.Set("data", Json::Object({{"kid", kid}, {"map_x", x}, {"map_y", y}}));
}

void AttachGift(Call& call, db::Mail& mail, const Amounts& gift, int64_t lifetime) {
  mail.attachment = ToJson(gift);
  mail.attachment_status = GiftWaits;
  mail.attachment_expiration_time = call.Now() + lifetime;
  if (!IsNeighbour(call, mail.uid) && !IsOnline(call, mail.uid)) {
    call.Add(db::AwaitedGift{.uid = mail.uid,
                             .mail_id = mail.mail_id,
                             .lifetime = lifetime,
                             .end_time = mail.attachment_expiration_time});
  }

  Amounts resources, items;
  for (const auto& [id, count] : gift) {
    (FindRow<table::ResourceMain>(id) ? resources : items)[id] = count;
  }
  const Json end = Json::Object({{"end_time", mail.attachment_expiration_time}});
  mail.data.Add(MailComponent(
      "rewards", "", Json::Object({{"resource_main", ToJson(resources)}, {"itemlist", ToJson(items)}})));
  mail.data.Add(MailComponent("mail_countdown", "", end));
  mail.data.Add(MailComponent("button", "gain_attachment", end));
}

void BeginGiftsAnew(Call& call) {
  for (const db::AwaitedGift* gift : call.All<db::AwaitedGift>(call.uid)) {
    BeginAnew(call, call.Edit(*gift));
    call.Remove(*gift);
  }
}

OPERATION(Mail, BatchTagRead) {
  for (const int64_t id : in.mails) {
    if (db::Mail* mail = ChosenMail(call, id)) {
      mail->status = 1;
    }
  }
}

OPERATION(Mail, GainAttachment) {
  db::Mail& mail = call.Edit<db::Mail>(call.uid, in.mail_id);
  Require(HasGift(call, mail), "This mail has no gift to take.");
  mail.status = 1;
  TakeGift(call, mail);
}

/// Answers the mails that had a gift.
OPERATION(Mail, BatchGainAttachment) {
  call.payload = Json::Array();
  for (const int64_t id : in.mails) {
    db::Mail* mail = ChosenMail(call, id);
    if (mail == nullptr) {
      continue;
    }
    mail->status = 1;
    if (HasGift(call, *mail)) {
      TakeGift(call, *mail);
      call.payload.Add(id);
    }
  }
}

OPERATION(Mail, TagFavorite) {
  db::Mail& mail = call.Edit<db::Mail>(call.uid, in.mail_id);
  mail.favorite = mail.favorite == 0 ? 1 : 0;
}

OPERATION(Mail, BatchUnTagFavorite) {
  for (const auto& [id, category] : in.mails) {
    if (db::Mail* mail = ChosenMail(call, id)) {
      mail->favorite = 0;
    }
  }
}

/// Favourites and mails whose gift waits stay.
OPERATION(Mail, BatchDeleteMail) {
  for (const int64_t id : in.mails) {
    const db::Mail* mail = call.Find<db::Mail>(call.uid, id);
    if (mail != nullptr && mail->favorite == 0 && !HasGift(call, *mail)) {
      call.Remove(*mail);
    }
  }
}

OPERATION(Mail, GetMail) {
  call.Show(call.Get<db::Mail>(call.uid, in.mail_id));
}

OPERATION(Mail, ValidateRecipient) {
  Require(in.user_names.size() <= MostRecipients, refusal::TooMany);
  for (const std::string& name : in.user_names) {
    call.payload.Set(name, PlayerMeant(call, name));
  }
}

OPERATION(Mail, SendUserMail) {
  const db::UserInfo& sender = WriterOf(call, in.text);
  for (const int64_t uid : RecipientsOf(in.to_uids)) {
    const auto& addressee = call.Get<db::UserInfo>(uid);
    if (IsBlockBetween(call, uid)) {
      Refuse("You can't write to players who have blocked you, or whom you have", addressee.name);
    }
    Call recipient = call.As(uid);
    DeliverLetter(recipient, sender, "player_message", in.text);
    if (const auto* neighbour = call.Find<db::Neighbour>(uid); neighbour && !IsNeighbour(call, call.uid)) {
      Intend(call, uid, SecondsToAnswer,
             op::MailSendUserMail{.to_uids = {call.uid}, .text = neighbour->answer});
    }
  }
  NoteSent(call, in.text);
}

/// Every member may write to all, and each gets a mail of his own, to read, keep or delete. Who has blocked
/// the writer gets none, as he sees none of his lines in the alliance's chat.
OPERATION(Mail, SendAllianceMail) {
  const db::Alliance& alliance = RequireTitle(call, title::Vassal);
  const db::UserInfo& sender = WriterOf(call, in.text);
  for (const int64_t member : MembersOf(call, alliance.alliance_id)) {
    if (Call recipient = call.As(member); !HasBlocked(recipient, call.uid)) {
      DeliverLetter(recipient, sender, "alliance_message", in.text)
          .data.Add(MailComponent("button", "reply_msg"));
    }
  }
  NoteSent(call, in.text);
}

}  // namespace server
