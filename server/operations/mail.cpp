// Mails: those that a new player finds, and what is done with them.
#include "server/operations/mail.h"

#include <algorithm>

#include "server/call.h"
#include "server/people.h"

namespace server {
namespace {

// Keeps each player's mails as rows keyed by player and mail id. Deliver builds every new mail
// from its kind's configuration plus the fields that the sender gives, and the operations then
// change its status, favorite and attachment_status columns. A waiting gift moves from 1 to 2 when
// taken, and until then it protects its mail from deletion. Mail to a neighbour isn't stored for
// him; his prepared answer goes to the sender instead. GiveFirstMails fills an empty mailbox, and
// UnreadMails counts by category what is still at status 0.
constexpr int GiftWaits = 1;
constexpr int GiftTaken = 2;

// Uses the highest id and not the number of mails, because Delete leaves gaps: with mails 1 and 5
// left the next is 6, while counting would give 3. An empty mailbox starts at 1.
int64_t NextId(const Player& player) {
  int64_t last = 0;
  for (const Json* mail : player.records.All("mail")) {
    last = std::max(last, (*mail)["mail_id"].AsLong());
  }
  return last + 1;
}

void Deliver(Kingdom& kingdom, Player& player, const char* kind, Json more) {
  const Json& config = kingdom.Row("mail", kind);
  Json mail = Json::Object({{"category", config["Category"].AsInt()},
                            {"i_mail", config["InternalId"].AsLong()},
                            {"from_info", Json::Object()},
                            {"param", Json::Object()},
                            {"data", Json::Array()},
                            {"favorite", 0},
                            {"status", 0},
                            {"attachment_status", 0},
                            {"ctime", Now() / 1000},
                            {"mtime", Now() / 1000}});
  // The given fields come last so that they replace the defaults above, as the gift mail does with
  // attachment_status.
  for (const Json::Member& member : more.Members()) {
    mail.Set(member.Key(), member.value);
  }
  player.records.Set("mail", Json::Object({{"uid", player.uid}, {"mail_id", NextId(player)}}), mail);
}

Json Component(const char* kind, const char* type, Json data) {
  return Json::Object({{"template", kind}, {"type", type}, {"data", std::move(data)}});
}

Json Key(const Call& call, int64_t mail) {
  return Json::Object({{"uid", call.player->uid}, {"mail_id", mail}});
}

/// Changes those of the given mails that there are.
template <class Change>
void ForEach(Call& call, Change change) {
  for (const Json& id : call.arguments["mails"].Items()) {
    // Setting a row is also how Deliver creates one, so ids without a mail are skipped before any
    // change.
    if (!call.player->records.Find("mail", Key(call, id.AsLong())).IsNull()) {
      change(id.AsLong());
    }
  }
}

void Mark(Call& call, int64_t mail, const char* column, int value) {
  call.player->records.Set("mail", Key(call, mail), Json::Object({{column, value}}));
}

void TagRead(Call& call) {
  ForEach(call, [&](int64_t mail) { Mark(call, mail, "status", 1); });
}

/// True when the mail had a gift.
bool TakeGift(Call& call, int64_t mail) {
  // The mail counts as read even when it has no gift to take.
  Mark(call, mail, "status", 1);
  // Only a waiting gift passes. After the step to GiftTaken a second call returns false, so
  // BatchGainAttachment lists a mail once even if its id is sent twice.
  if (call.player->records.Find("mail", Key(call, mail))["attachment_status"].AsInt() != GiftWaits) {
    return false;
  }
  Mark(call, mail, "attachment_status", GiftTaken);
  return true;
}

void BatchGainAttachment(Call& call) {
  // The answer is a plain list of the mails whose gifts were taken, so the payload is made an
  // array before anything is added.
  call.payload = Json::Array();
  ForEach(call, [&](int64_t mail) {
    if (TakeGift(call, mail)) {
      call.payload.Add(mail);
    }
  });
}

void GainAttachment(Call& call) {
  TakeGift(call, call.Long("mail_id"));
}

// Works as a switch: a favorite mail loses the mark and any other gets it.
void TagFavorite(Call& call) {
  const int64_t mail = call.Long("mail_id");
  const bool isFavorite = call.player->records.Find("mail", Key(call, mail))["favorite"].AsInt() == 1;
  Mark(call, mail, "favorite", isFavorite ? 0 : 1);
}

void UnTagFavorite(Call& call) {
  // Here the mail ids are the keys of an object, unlike the array that ForEach walks.
  for (const Json::Member& entry : call.arguments["mails"].Members()) {
    Mark(call, entry.name.AsLong(), "favorite", 0);
  }
}

void Delete(Call& call) {
  ForEach(call, [&](int64_t mail) {
    const Json& row = call.player->records.Find("mail", Key(call, mail));
    // Favorites and mails with a waiting gift are passed over silently, and the rest of the batch
    // is still deleted.
    if (row["favorite"].AsInt() == 0 && row["attachment_status"].AsInt() != GiftWaits) {
      call.player->records.Remove("mail", Key(call, mail));
    }
  });
}

void ValidateRecipient(Call& call) {
  for (const Json& name : call.arguments["user_names"].Items()) {
    // A uid of 0 in the answer means that nobody has this name.
    int64_t uid = 0;
    for (const Neighbour& neighbour : Neighbours()) {
      uid = name.Text() == neighbour.name ? neighbour.uid : uid;
    }
    for (const Player* player : call.kingdom.Players()) {
      const Json& row = player->records.Find("user_info", Json::Object({{"uid", player->uid}}));
      // Players are compared after the neighbours and a later match replaces an earlier one, so a
      // player wins over a neighbour of the same name.
      uid = name.Text() == row["name"].Text() ? player->uid : uid;
    }
    call.payload.Set(name.Text(), uid);
  }
}

Json Message(const std::string& portrait, const std::string& text) {
  return Json::Array(
      {Component("chat", "", Json::Object({{"portrait", portrait}, {"icon", ""}, {"text", text}}))});
}

// Each uid is looked up among the players and then among the neighbours, and one that matches
// neither is skipped. The sender's name and portrait are copied into the mail, so it keeps them as
// they were when it was sent.
void SendUserMail(Call& call) {
  const Json& self = call.player->records.Find("user_info", Json::Object({{"uid", call.player->uid}}));
  for (const Json& uid : call.arguments["to_uids"].Items()) {
    for (Player* player : call.kingdom.Players()) {
      if (player->uid == uid.AsLong()) {
        const Json from = Json::Object({{"uid", call.player->uid},
                                        {"uname", self["name"]},
                                        {"portrait", self["portrait"]},
                                        {"icon", ""}});
        Deliver(call.kingdom, *player, "player_message",
                Json::Object(
                    {{"from_info", from}, {"data", Message(self["portrait"].AsText(), call.Text("text"))}}));
      }
    }
    for (const Neighbour& neighbour : Neighbours()) {
      if (neighbour.uid == uid.AsLong()) {
        const Json from = Json::Object({{"uid", neighbour.uid},
                                        {"uname", neighbour.name},
                                        {"portrait", neighbour.portrait},
                                        {"icon", ""}});
        // The neighbour's answer is delivered to the caller, with the neighbour as its sender.
        Deliver(call.kingdom, *call.player, "player_message",
                Json::Object({{"from_info", from}, {"data", Message(neighbour.portrait, neighbour.answer)}}));
      }
    }
  }
}

const Operations kMail({
    {"Mail:BatchTagRead", &TagRead},
    {"Mail:BatchGainAttachment", &BatchGainAttachment},
    {"Mail:GainAttachment", &GainAttachment},
    {"Mail:TagFavorite", &TagFavorite},
    {"Mail:BatchUnTagFavorite", &UnTagFavorite},
    {"Mail:BatchDeleteMail", &Delete},
    {"Mail:ValidateRecipient", &ValidateRecipient},
    {"Mail:SendUserMail", &SendUserMail},
});

}  // namespace

void GiveFirstMails(Kingdom& kingdom, Player& player) {
  // Runs only for a player without any mail, and only if the tables know the welcome mail. The
  // four mails below thus get the ids 1 to 4 in the order of their delivery.
  if (!player.records.All("mail").empty() || kingdom.Row("mail", "system_welcome").IsNull()) {
    return;
  }
  const Neighbour& merlin = Neighbours().front();
  Deliver(
      kingdom, player, "player_message",
      Json::Object(
          {{"from_info",
            Json::Object(
                {{"uid", merlin.uid}, {"uname", merlin.name}, {"portrait", merlin.portrait}, {"icon", ""}})},
           {"data", Message(merlin.portrait, "Welcome, neighbour. My tower stands open to you.")}}));
  Deliver(kingdom, player, "system_welcome",
          Json::Object({{"data", Json::Array({Component("banner", "", Json())})}}));
  const int64_t gold = kingdom.Row("resource_main", "resource_gold")["InternalId"].AsLong();
  // The first row of the item table is given, whichever item that is; an empty table yields the id
  // 0.
  const int64_t hammer =
      kingdom.Table("itemlist").empty() ? 0 : kingdom.Table("itemlist").front()["InternalId"].AsLong();
  const Json gift = Json::Object({{std::to_string(gold), 5000}, {std::to_string(hammer), 2}});
  // The same goods as in the gift, but grouped by the table that they come from, which is the form
  // that the rewards component is given. Amounts have to be changed in both.
  const Json shown = Json::Object({{"resource_main", Json::Object({{std::to_string(gold), 5000}})},
                                   {"itemlist", Json::Object({{std::to_string(hammer), 2}})}});
  Deliver(kingdom, player, "monster_report",
          Json::Object(
              {{"data", Json::Array({Component("banner", "", Json()),
                                     Component("battle_loot", "",
                                               Json::Object({{"resources", shown["resource_main"]}}))})}}));
  // Seven days from now in seconds, 604800. The attachment, the countdown and the button all carry
  // this one value so that they agree.
  const int64_t end = Now() / 1000 + 7 * 86400;
  Deliver(kingdom, player, "system_gift",
          Json::Object(
              {{"attachment", gift},
               {"attachment_status", GiftWaits},
               {"attachment_expiration_time", end},
               {"data",
                Json::Array({Component("rewards", "", shown),
                             Component("mail_countdown", "", Json::Object({{"end_time", end}})),
                             Component("button", "gain_attachment", Json::Object({{"end_time", end}}))})}}));
}

// Two unread mails of category 1 and one of category 3 give total 3, "1": 2 and "3": 1. Categories
// without unread mail are left out, while the total is there even at 0.
Json UnreadMails(const Player& player) {
  Json counts = Json::Object({{"total", 0}});
  for (const Json* mail : player.records.All("mail", Json::Object({{"status", 0}}))) {
    const std::string category = std::to_string((*mail)["category"].AsLong());
    counts.Set(category, counts[category].AsInt() + 1);
    counts.Set("total", counts["total"].AsInt() + 1);
  }
  return counts;
}

}  // namespace server
