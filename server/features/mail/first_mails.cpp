// The mails that a new player finds, and what all find when their world comes back.
#include "server/db/user_info.h"
#include "server/db/world_options.h"
#include "server/features/mail/mail.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/mail.h"
#include "server/table/itemlist.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

void GiveFirstMails(Call& call, Account account) {
  if (IsNeighbour(call, call.uid)) {
    return;
  }
  DeliverMail(call, "system_welcome", {MailComponent("banner")});
  // A new account gets the welcome only. The letters, the report and the gift are for players who
  // don't start as beginners.
  if (account == Account::New) {
    return;
  }
  // From the first neighbours, and the friendliest last: the newest mail stands on top.
  constexpr const char* Letters[] = {
      "Welcome, neighbour. My tower stands open to you.",
      "My archers have counted three monsters near your walls. Hunt them while they are small!",
      "How high is your wall? Mine has grown again. Ask me if you need a hand with yours.",
      "So somebody lives there now. Keep out of my forest, and I shall keep out of your city."};
  const std::vector<int64_t> neighbours = Neighbours(call);
  // Counts down, so that the first letter is sent last. With two neighbours, i is 1 and then 0,
  // and the last two letters are left out; with none, nothing is sent. The test comes before the
  // decrement, so the unsigned i never wraps within the body.
  for (size_t i = std::min(std::size(Letters), neighbours.size()); i-- > 0;) {
    // Sent as the neighbour's own order, so it passes the same checks as a player's letter and
    // bears his name and face.
    call.As(neighbours[i]).Run(op::MailSendUserMail{.to_uids = {call.uid}, .text = Letters[i]});
  }
  const Amounts gold{{IdOf<table::ResourceMain>("resource_gold"), 5000}};
  // The report only shows the gold. It has no attachment; the same 5000 are paid once, when the
  // gift of the next mail is taken.
  DeliverMail(call, "monster_report",
              {MailComponent("banner"),
               MailComponent("battle_loot", "", Json::Object({{"resources", ToJson(gold)}}))});
  AttachGift(call, DeliverMail(call, "system_gift"),
             gold + Amounts{{IdOf<table::Itemlist>("item_building_speedup_5m"), 2}});
}

void TellOfNewWorld(Call& call, Account) {
  if (call.Get<db::WorldOptions>(0).has_replaced_another && !IsNeighbour(call, call.uid)) {
    DeliverMail(call, "system_new_world", {MailComponent("banner")});
  }
}

void TellOfReturn(Call& call, db::WorldOptions& world) {
  for (const db::UserInfo* player : call.All<db::UserInfo>()) {
    if (!IsNeighbour(call, player->uid)) {
      // DeliverMail fills the box of its call's player, so each reader needs a call of his own.
      Call reader = call.As(player->uid);
      DeliverMail(reader, "system_old_world", {MailComponent("banner")})
          .param.Set("subject", Json::Array({world.displaced_world}));
    }
  }
  // Cleared once all have their mail: a time left in the past would still be due.
  world.return_time = 0;
}

const OnNewPlayer firstMails(&GiveFirstMails);
const OnNewPlayer tellOfNewWorld(&TellOfNewWorld, OnNewPlayer::Stage::Last);  // above all others
const OnDue<db::WorldOptions> tellOfReturn(&db::WorldOptions::return_time, &TellOfReturn);

}  // namespace
}  // namespace server
