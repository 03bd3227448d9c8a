// The mails that a new player finds.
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
  if (account == Account::New) {
    return;
  }
  call.As(Neighbours(call).front())
      .Run(op::MailSendUserMail{.to_uids = {call.uid},
                                .text = "Welcome, neighbour. My tower stands open to you."});
  const Amounts gold{{IdOf<table::ResourceMain>("resource_gold"), 5000}};
  DeliverMail(call, "monster_report",
              {MailComponent("banner"),
               MailComponent("battle_loot", "", Json::Object({{"resources", ToJson(gold)}}))});
  AttachGift(call, DeliverMail(call, "system_gift"),
             gold + Amounts{{IdOf<table::Itemlist>("item_building_speedup_5m"), 2}});
}

const OnNewPlayer firstMails(&GiveFirstMails);

}  // namespace
}  // namespace server
