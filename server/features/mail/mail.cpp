// Mails: how they are delivered, and what their owner does with them.
#include "server/features/mail/mail.h"

#include "server/db/neighbour.h"
#include "server/db/user_info.h"
#include "server/features/economy/goods.h"
#include "server/features/login/players.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/mail.h"
#include "server/table/mail.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

// The values of mail.attachment_status.
constexpr int64_t GiftWaits = 1;
constexpr int64_t GiftTaken = 2;

constexpr int64_t SecondsToAnswer = 2;

bool HasGift(Call& call, const db::Mail& mail) {
  return mail.attachment_status == GiftWaits && call.Now() < mail.attachment_expiration_time;
}

void TakeGift(Call& call, db::Mail& mail) {
  mail.attachment_status = GiftTaken;
  Grant(call, FromJson<Amounts>(mail.attachment));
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

const OnLogin countUnreadMails(&CountUnreadMails);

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

void AttachGift(Call& call, db::Mail& mail, const Amounts& gift, int64_t lifetime) {
  mail.attachment = ToJson(gift);
  mail.attachment_status = GiftWaits;
  mail.attachment_expiration_time = call.Now() + lifetime;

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

OPERATION(Mail, BatchTagRead) {
  for (const int64_t id : in.mails) {
    call.Edit<db::Mail>(call.uid, id).status = 1;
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
    db::Mail& mail = call.Edit<db::Mail>(call.uid, id);
    mail.status = 1;
    if (HasGift(call, mail)) {
      TakeGift(call, mail);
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
    call.Edit<db::Mail>(call.uid, id).favorite = 0;
  }
}

/// Favourites and mails whose gift waits stay.
OPERATION(Mail, BatchDeleteMail) {
  for (const int64_t id : in.mails) {
    if (const auto& mail = call.Get<db::Mail>(call.uid, id); mail.favorite == 0 && !HasGift(call, mail)) {
      call.Remove(mail);
    }
  }
}

/// There is no further page: a player has all his mails from the login on.
OPERATION(Mail, GetList) {}

OPERATION(Mail, ValidateRecipient) {
  for (const std::string& name : in.user_names) {
    call.payload.Set(name, PlayerNamed(call, name));
  }
}

OPERATION(Mail, SendUserMail) {
  const auto& sender = call.Get<db::UserInfo>(call.uid);
  const Json face = Json::Object({{"portrait", sender.portrait}, {"icon", sender.icon}, {"text", in.text}});
  for (const int64_t uid : in.to_uids) {
    Call recipient = call.As(call.Get<db::UserInfo>(uid).uid);
    DeliverMail(recipient, "player_message", {MailComponent("chat", "", face)}).from_info = Json::Object(
        {{"uid", sender.uid}, {"uname", sender.name}, {"portrait", sender.portrait}, {"icon", sender.icon}});
    if (const auto* neighbour = call.Find<db::Neighbour>(uid); neighbour && !IsNeighbour(call, call.uid)) {
      Intend(call, uid, SecondsToAnswer,
             op::MailSendUserMail{.to_uids = {call.uid}, .text = neighbour->answer});
    }
  }
}

}  // namespace server
