// Gifts: bought with packages, sent to all members, and opened by each. They also fill the chest of honour.
#include "server/features/alliance_economy/gifts.h"

#include "server/db/alliance_iap_gift_can_send.h"
#include "server/db/alliance_iap_gift_received.h"
#include "server/features/alliance/alliances.h"
#include "server/features/economy/goods.h"
#include "server/features/inventory/items.h"
#include "server/features/login/players.h"
#include "server/op/alliance_iap_gift.h"
#include "server/table/alliance_honor_package.h"
#include "server/table/alliance_levels.h"
#include "server/table/drop_group.h"

namespace server {
namespace {

using ReceivedGift = db::AllianceIapGiftReceived;
using HonorChest = table::AllianceHonorPackage;

// Takes a gift from a row that its giver holds, through a copy for each member once it is sent, to
// the drops found when a member opens his copy. Each gift sent also brings the alliance's chest of
// honour nearer. The chest is kept as the time at which it opens, not as points, so gifts and mere
// waiting work on the same figure. When that time comes, the chest goes to all members as another
// gift and the next one begins.
enum GiftType { FromMember = 1, OfGlory = 2 };
constexpr int64_t NewcomerWait = 3 * Day;  // before a member can open gifts

void HandOut(Call& call, int64_t allianceId, int64_t item, GiftType type, int64_t from) {
  const int64_t expiration = call.Now() + WholeConstant("alliance_gift_time");
  // Whoever is a member at this moment gets a copy, the sender included; who joins later doesn't.
  // Each copy has an id of its own, so opening one leaves the others alone. A sender of 0 stands
  // for nobody, as with anonymous gifts and the chest.
  for (const int64_t uid : MembersOf(call, allianceId)) {
    // The date is the number of whole days: an expiration 2.5 days after zero has the date 2.
    call.Add(ReceivedGift{.uid = uid,
                          .alliance_iap_gift_id = call.NextId("alliance_gift"),
                          .from_uid = from,
                          .gift_type = type,
                          .i_item = item,
                          .expiration_time = expiration,
                          .expiration_date = (expiration - expiration % Day) / Day});
  }
}

void BeginChest(Call& call, int64_t allianceId) {
  db::Alliance& alliance = call.Edit<db::Alliance>(allianceId);
  // The level is read anew for each chest, so an alliance that has risen gets its better one only
  // after the current one has opened.
  const auto* level = AllianceLevel(alliance.level);
  const auto* chest = level ? FindRow<HonorChest>(level->HonorPackageId) : nullptr;
  // Emptied first, so that a level without a chest leaves no old one behind to be opened again.
  alliance.glory_gift = {};
  if (chest != nullptr) {
    // Each point is worth a stretch of time: 100 points of 600 seconds open the chest after 60000
    // seconds even if nobody sends anything.
    alliance.glory_gift = {.job_id = call.NextId("alliance_job"),
                           .i_glory_gift = chest->InternalId,
                           .end_time = call.Now() + chest->OpenPoint * chest->OpenPointTime,
                           .start_time = call.Now()};
  }
}

void OpenChest(Call& call, db::Alliance& alliance) {
  // The contents must be read and handed out before BeginChest overwrites which chest it was.
  const auto& chest = Row<HonorChest>(alliance.glory_gift.i_glory_gift);
  HandOut(call, alliance.alliance_id, chest.RewardItem, OfGlory, 0);
  BeginChest(call, alliance.alliance_id);
}

/// What is more than the chest takes goes into the next one.
void FillChest(Call& call, int64_t allianceId, int64_t gifts) {
  db::Alliance& alliance = call.Edit<db::Alliance>(allianceId);
  for (; gifts > 0; --gifts) {
    // Looked up for each gift, as the one before may have opened the chest and begun a different
    // one.
    const auto* chest = FindRow<HonorChest>(alliance.glory_gift.i_glory_gift);
    if (chest == nullptr) {
      return;
    }
    alliance.glory_gift.end_time -= chest->OpenPointTime;
    // With 200 seconds left and 600 for a gift, the end lies 400 seconds in the past. The chest
    // opens, and the next one starts with its end 400 seconds earlier.
    if (const int64_t rest = call.Now() - alliance.glory_gift.end_time; rest >= 0) {
      OpenChest(call, alliance);
      // BeginChest has edited the same alliance meanwhile, so this is already the end of the new
      // chest.
      alliance.glory_gift.end_time -= rest;
    }
  }
}

/// The sender may have left the alliance.
const Shared<ReceivedGift> profileOfSender([](const ReceivedGift& gift, Sharing& sharing) {
  BringPlayer(sharing, gift.from_uid);
});
// Opens a chest whose time has simply run out. FillChest doesn't wait for this, because it has a
// rest to carry over.
const OnDue<db::Alliance> openChest([](const db::Alliance& alliance) { return alliance.glory_gift.end_time; },
                                    &OpenChest);
const OnDue<ReceivedGift> removeExpiredGift(&ReceivedGift::expiration_time,
                                            [](Call& call, ReceivedGift& gift) { call.Remove(gift); });
const OnDeed beginFirstChest(deed::JoinedAlliance, [](Call& call, const Deed& joined) {
  // Only where no chest is running; otherwise each newcomer would throw away what the members have
  // filled so far.
  if (call.Get<db::Alliance>(joined.subject).glory_gift.end_time == 0) {
    BeginChest(call, joined.subject);
  }
});

}  // namespace

void GiveForAlliance(Call& call, const std::vector<Reward>& gifts) {
  // Makes a row for each single piece, so that they can be sent one by one: two of one item and
  // one of another give three rows.
  for (const auto& [item, count] : AmountsOf(gifts)) {
    for (int64_t i = 0; i < count; ++i) {
      call.Own<db::AllianceIapGiftCanSend>(call.NextId("alliance_gift")).i_item = item;
    }
  }
}

// The player sees these rows anyway.
OPERATION(AllianceIapGift, GetList) {}

OPERATION(AllianceIapGift, SendGifts) {
  const int64_t allianceId = RequireTitle(call, title::Vassal).alliance_id;
  Require(!in.ids.empty(), "You have no gift to send.");
  for (const int64_t id : in.ids) {
    // Looked up under the player's own uid, so he can't send what belongs to another.
    const auto& gift = call.Get<db::AllianceIapGiftCanSend>(call.uid, id);
    HandOut(call, allianceId, gift.i_item, FromMember, in.is_anonymous ? 0 : call.uid);
    call.Remove(gift);
  }
  // Every gift counts the same for the chest, whatever is in it.
  FillChest(call, allianceId, std::ssize(in.ids));
}

// The client also names gifts that have expired meanwhile.
OPERATION(AllianceIapGift, ReceiveGifts) {
  const int64_t allianceId = RequireTitle(call, title::Vassal).alliance_id;
  Require(call.Now() - call.Get<db::AllianceRoster>(allianceId, call.uid).join_time >= NewcomerWait,
          refusal::NotReady);
  Amounts found;
  for (const int64_t id : in.ids) {
    // Gifts that are gone are passed over, and the call is refused only if nothing at all was
    // found.
    if (const auto* gift = call.Find<ReceivedGift>(call.uid, id)) {
      // Para1 of the gift's item names the group of drops. They are drawn before the row goes, as
      // the item is read from it.
      found += DrawDrops(call, IdOf<table::DropGroup>(Row<table::Itemlist>(gift->i_item).Para1));
      call.Remove(*gift);
    }
  }
  Require(!found.empty(), refusal::NotFound);
  Grant(call, found);
  call.payload.Set("rewards", ToJson(found));
}

}  // namespace server
