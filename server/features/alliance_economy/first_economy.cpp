// What the first alliances have achieved, and what awaits the player who leads one of them.
#include "server/db/alliance_iap_gift_can_send.h"
#include "server/db/alliance_store.h"
#include "server/db/alliance_trade.h"
#include "server/db/alliance_trade_log.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/donations.h"
#include "server/features/alliance_economy/gifts.h"
#include "server/features/alliance_economy/technology.h"
#include "server/features/alliance_economy/treasury.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_iap_gift.h"
#include "server/op/alliance_trade.h"
#include "server/table/alliance_research_group.h"
#include "server/table/alliance_shop.h"
#include "server/table/itemlist.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

// Gives new alliances a past: funds, half-filled technologies, a stocked store, donations of this
// week and the last, and open wishes. A leader also finds a marked technology, a log of trades,
// and gifts both received and ready to send. Wishes and gifts go through the ordinary operations,
// run as the members concerned, while funds, stock, technologies and the log are written straight
// into the records. The names in the tables must be ids of table rows, as they are looked up when
// the data is made.
struct FirstTechnology {
  const char* group;
  int64_t level;  // that the alliance works on
  int64_t filledPercent;
};
// The percentages show different states: one technology is already full at 100, one is nearly so,
// and one has received nothing.
constexpr FirstTechnology FirstTechnologies[] = {{"builders", 2, 40}, {"scholars", 1, 100},
                                                 {"helpers", 3, 15},  {"caravans", 1, 95},
                                                 {"drill", 1, 30},    {"roads", 1, 0}};

struct FirstStock {
  const char* goods;
  int64_t quantity;
};
// Goods above the alliance's level are passed over later, so a low alliance starts with fewer
// kinds.
constexpr FirstStock FirstStocks[] = {{"goods_building_speedup_1h", 12}, {"goods_research_speedup_1h", 8},
                                      {"goods_healing_speedup_1h", 5},   {"goods_stamina", 3},
                                      {"goods_peace_shield", 1},         {"goods_building_speedup_8h", 2},
                                      {"goods_training_speedup_8h", 2},  {"goods_alliance_teleport", 1}};

// Tries the resources first and takes any other name for an item, so that the lists below can mix
// both kinds.
int64_t GoodsNamed(const char* id) {
  const auto* resource = FindRow<table::ResourceMain>(std::string_view(id));
  return resource ? resource->InternalId : IdOf<table::Itemlist>(id);
}

void StudyTechnologies(Call& call, int64_t allianceId) {
  for (const FirstTechnology& first : FirstTechnologies) {
    db::AllianceTech& technology =
        TechnologyOf(call, allianceId, IdOf<table::AllianceResearchGroup>(first.group));
    // Dereferenced unchecked: each level in FirstTechnologies must exist for its group.
    const auto& level = *ResearchLevel(technology.i_research_group, first.level);
    technology.i_research = level.InternalId;
    // Multiplies before it divides, as 15 / 100 alone would be 0: a need of 250 at 15 percent
    // gives 37.
    technology.donation = ExperienceFor(level) * first.filledPercent / 100;
  }
  CountTechnologies(call, allianceId);
}

/// Allies have sent a part of some wishes already.
void AskForFirstGoods(Call& call, const std::vector<int64_t>& members) {
  // Members are named by their place in the list: 0, 1, 3 and 4 ask for something, and so does 2,
  // who also sends all the goods. That takes five members, which GiveFirstEconomy makes sure of;
  // with fewer, at() would throw.
  struct FirstWish {
    size_t member;
    const char* goods;
    int64_t asked, received;
  };
  static constexpr FirstWish wishes[] = {{0, "item_research_speedup_1h", 8, 3},
                                         {1, "item_building_speedup_5m", 60, 20},
                                         {1, "resource_aluminum", 100, 0},
                                         {3, "item_lord_stamina_10", 6, 1}};
  for (const FirstWish& wish : wishes) {
    const int64_t item = GoodsNamed(wish.goods);
    Call asker = call.As(members.at(wish.member));
    // The wish must exist before somebody can answer it. Of the first one, 8 are asked for and 3
    // sent, so 5 stay open.
    asker.Run(op::AllianceTradeAskItem{.i_item = item, .amount = wish.asked});
    if (wish.received > 0) {
      Call giver = call.As(members.at(2));
      // The giver gets the goods first, so that he has something to send.
      Grant(giver, item, wish.received);
      giver.Run(op::AllianceTradeOfferItem{.opp_uid = asker.uid, .i_item = item, .amount = wish.received});
    }
  }
  call.As(members.at(1)).Run(op::AllianceTradeAskRss{GoodsNamed("resource_energy"), 12000});
  call.As(members.at(2)).Run(op::AllianceTradeAskRss{GoodsNamed("resource_gold"), 2000});
  call.As(members.at(4)).Run(op::AllianceTradeAskRss{GoodsNamed("resource_material"), 800});
}

void SendOneGift(Call call, const char* gift, bool isAnonymous) {
  GiveForAlliance(call, {{GoodsNamed(gift), 1}});
  // Relies on the gift just added being the last in the list. The operation wants its id, which
  // GiveForAlliance doesn't return.
  const auto gifts = call.All<db::AllianceIapGiftCanSend>(call.uid);
  call.Run(
      op::AllianceIapGiftSendGifts{.ids = {gifts.back()->alliance_iap_gift_id}, .is_anonymous = isAnonymous});
}

/// More than one page.
void RememberTrades(Call& call, int64_t ally) {
  static constexpr const char* goods[] = {"item_building_speedup_5m", "item_lord_stamina_10",
                                          "item_research_speedup_1h"};
  // Runs from the oldest to the newest, so the line ids rise with the time. The lines lie 5 hours
  // apart, from 125 hours ago to 5. The first, of age 25, has the second of the goods and an
  // amount of 2; amounts range from 1 to 4.
  for (int64_t age = 25; age > 0; --age) {
    call.Add(db::AllianceTradeLog{.uid = call.uid,
                                  .type = "item",
                                  .line_id = call.NextId("alliance_trade_log"),
                                  .name = call.Get<db::UserInfo>(ally).name,
                                  .i_item = GoodsNamed(goods[age % 3]),
                                  .amount = 1 + age % 4,
                                  .time = call.Now() - age * 5 * Hour});
  }
}

}  // namespace

void GiveFirstEconomy(Call& call, int64_t allianceId) {
  // Sets the fund instead of adding to it: an alliance of level 3 starts with 12000.
  call.Make<db::AllianceExt>(allianceId).fund = 4000 * call.Get<db::Alliance>(allianceId).level;
  StudyTechnologies(call, allianceId);
  for (const FirstStock& stock : FirstStocks) {
    const auto& goods = Row<table::AllianceShop>(stock.goods);
    if (goods.AllianceLv <= call.Get<db::Alliance>(allianceId).level) {
      call.Make<db::AllianceStore>(allianceId, goods.InternalId).quantity = stock.quantity;
    }
  }
  const std::vector<int64_t> members = MembersOf(call, allianceId);
  // Each member gave three quarters of what the one before him gave: 3000, 2250, 1687 and so on,
  // so last week's ranking follows the order of the list. A sixth of it counts for this week, 500
  // for the first.
  for (int64_t points = 3000; const int64_t uid : members) {
    // Donations are booked to the call's own player, so each member needs a call of his own.
    Call member = call.As(uid);
    CountLastWeek(member, allianceId, {points, points / 2, points / 2});
    CountContribution(member, allianceId, {points / 6, points / 12, points / 12});
    points = points * 3 / 4;
  }
  if (members.size() >= 5) {
    AskForFirstGoods(call, members);
  }
}

void GreetFirstLeader(Call& call) {
  const int64_t allianceId = AllianceOf(call);
  // At least two neighbours are needed, since the first two are addressed below.
  const std::vector<int64_t> neighbours = Neighbours(call);
  // Puts the player into last week's ranking, so that he has a reward to claim if the points reach
  // his alliance level's minimum.
  CountLastWeek(call, allianceId, {1500, 750, 750});
  // The mark holds the id of the level being worked on, not that of the group, as the boost for
  // donations compares it with that.
  call.Make<db::AllianceExt>(allianceId).tech_mark =
      TechnologyOf(call, allianceId, IdOf<table::AllianceResearchGroup>("builders")).i_research;
  RememberTrades(call, neighbours.at(0));
  SendOneGift(call.As(neighbours.at(0)), "item_gift_noble", false);
  // Sent without a name, unlike the one before, so that the player meets both kinds.
  SendOneGift(call.As(neighbours.at(1)), "item_gift_wayfarer", true);
  // These stay with the player, unsent, for him to hand out.
  GiveForAlliance(call, {{GoodsNamed("item_gift_wayfarer"), 2}, {GoodsNamed("item_gift_noble"), 1}});
}

}  // namespace server
