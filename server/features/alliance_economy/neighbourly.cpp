// Neighbours donate, research, ask for goods and send them, stock their store, and give gifts.
#include "server/features/alliance_economy/neighbourly.h"

#include <cmath>

#include "server/db/alliance_iap_gift_can_send.h"
#include "server/db/alliance_store.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/donations.h"
#include "server/features/alliance_economy/gifts.h"
#include "server/features/alliance_economy/technology.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_iap_gift.h"
#include "server/op/alliance_store.h"
#include "server/op/alliance_tech.h"
#include "server/op/alliance_trade.h"
#include "server/table/alliance_research_group.h"
#include "server/table/alliance_shop.h"
#include "server/table/itemlist.h"
#include "server/table/resource_main.h"
#include "server/table/trading_main.h"

namespace server {
namespace {

// Lets neighbours behave like members of their alliances. Habits make them donate, lead, ask for
// goods and send gifts at their own intervals, and a member's wish can bring some of them to help.
// They use the same operations as players and are granted beforehand what they donate or send.
// Some steps run at once, while others are only intended and follow after a delay. Donating and
// marking choose the technology in the same way, so a mark steers the neighbours' gifts.
template <class List>
const auto& Pick(Call& call, const List& list) {
  return list[static_cast<size_t>(call.Random(std::ssize(list)))];
}

/// The marked technology, or the first one that still needs something; null for none.
const db::AllianceTech* NeedyTechnology(Call& call, int64_t allianceId) {
  // A neighbour without an alliance ends here, so callers needn't check for that.
  const auto* alliance = call.Find<db::Alliance>(allianceId);
  if (alliance == nullptr) {
    return nullptr;
  }
  const int64_t mark = call.Make<db::AllianceExt>(allianceId).tech_mark;
  const db::AllianceTech* chosen = nullptr;
  for (const auto& group : Rows<table::AllianceResearchGroup>()) {
    if (!IsOpenTo(*alliance, group.InternalId)) {
      continue;
    }
    const db::AllianceTech& technology = TechnologyOf(call, allianceId, group.InternalId);
    const bool isNeedy =
        technology.researched == 0 && !IsFilled(technology) && !IsBeingResearched(call, technology);
    // The first that needs something is taken, and after that only the marked one can replace it:
    // of A, B and C with the mark on B, the choice goes from A to B and stays. A marked technology
    // that needs nothing is passed over.
    if (isNeedy && (!chosen || technology.i_research == mark)) {
      chosen = &technology;
    }
  }
  return chosen;
}

bool IsEndless(const db::AllianceTech& technology) {
  // A negative need stands for a level that donations can't fill.
  return ExperienceFor(Row<table::AllianceResearchMain>(technology.i_research)) < 0;
}

/// Donations take a stronghold that a lord who has only just settled hasn't got.
void BuildUpForDonations(Call& lord) {
  const int64_t least = WholeConstant("alliance_donate_min_level");
  const db::CityTile* stronghold = BestBuilding(lord, "stronghold");
  // Raises a stronghold that is too low straight to the least level, without cost or building
  // time. The deed is reported as for an ordinary building, so that whatever follows such deeds
  // hears of it.
  if (stronghold != nullptr && stronghold->level < least) {
    const table::Buildings& level = *BuildingLevel(stronghold->i_building_type, least);
    SetBuilding(lord, stronghold->i_slot, level);
    Report(lord, deed::Built, level.InternalId);
  }
}

void DonateAsNeighbour(Call& neighbour) {
  const auto* technology = NeedyTechnology(neighbour, AllianceOf(neighbour));
  if (technology == nullptr) {
    return;
  }
  BuildUpForDonations(neighbour);
  const int64_t group = technology->i_research_group;
  // Asking for the offers also creates them for a neighbour who has none yet. The first place is
  // the one that is sure to be open.
  const Json offer =
      neighbour.Run(op::AllianceTechGetResearchGroup{.i_research_group = group})["donate"]["1"];
  // Grants exactly the price of the offer, so that the donation can be paid. Index 0 below is the
  // same first place.
  Grant(neighbour, offer["type"].AsLong(), offer["value"].AsLong());
  neighbour.Run(
      op::AllianceTechDonate{.i_research_group = group, .i_research = technology->i_research, .index = 0});
}

/// Of what the store has fewest of, as soon as it costs no more than a part of the funds.
void Restock(Call& neighbour, const db::Alliance& alliance) {
  constexpr int64_t PartOfFunds = 4;
  const auto inStore = [&](const table::AllianceShop& goods) {
    const auto* stock = neighbour.Find<db::AllianceStore>(alliance.alliance_id, goods.InternalId);
    // Goods that were never stocked have no row and count as 0, so they come first.
    return stock ? stock->quantity : 0;
  };
  const table::AllianceShop* scarcest = nullptr;
  for (const auto& goods : Rows<table::AllianceShop>()) {
    // Only fewer replaces the choice, so among equals the first in the table wins.
    if (goods.AllianceLv <= alliance.level && (!scarcest || inStore(goods) < inStore(*scarcest))) {
      scarcest = &goods;
    }
  }
  // The price may be a quarter of the fund at most: goods for 500 wait until it holds 2000.
  if (scarcest != nullptr &&
      PartOfFunds * scarcest->FundPrice <= neighbour.Make<db::AllianceExt>(alliance.alliance_id).fund) {
    Intend(neighbour, neighbour.uid, 1, op::AllianceStoreAdd{.i_goods = scarcest->InternalId, .quantity = 1});
  }
}

/// Only where a neighbour is an officer. What a player's alliance has saved is up to him.
void LeadAsNeighbour(Call& neighbour) {
  const int64_t allianceId = AllianceOf(neighbour);
  if (TitleOf(neighbour) < title::Duke) {
    return;
  }
  const auto& ext = neighbour.Make<db::AllianceExt>(allianceId);
  const auto technologies = neighbour.All<db::AllianceTech>(allianceId);
  const auto filled = std::ranges::find_if(technologies, [](const db::AllianceTech* technology) {
    return technology->researched == 0 && IsFilled(*technology);
  });
  // One research at a time: while a job is running, a filled technology has to wait for a later
  // round.
  if (ext.tech_job_id == 0 && filled != technologies.end()) {
    Intend(neighbour, neighbour.uid, 1,
           op::AllianceTechResearch{(*filled)->i_research_group, (*filled)->i_research});
  }
  // A mark on what never ends would never go, and from then on nobody gives to anything else.
  if (const auto* needy = NeedyTechnology(neighbour, allianceId);
      needy && ext.tech_mark == 0 && !IsEndless(*needy)) {
    Intend(neighbour, neighbour.uid, 1, op::AllianceTechMark{.i_research = needy->i_research, .wanted = 1});
  }
  const auto& alliance = neighbour.Get<db::Alliance>(allianceId);
  // Here the founder counts, not the officer: in an alliance that a player has founded, a
  // neighbour may research and mark but doesn't spend the fund on the store.
  if (IsNeighbour(neighbour, alliance.alliance_creator_id)) {
    Restock(neighbour, alliance);
  }
}

void AskAsNeighbour(Call& neighbour) {
  const int64_t allianceId = AllianceOf(neighbour);
  // Any wish of his that is still open, for resources or an item, keeps him from asking again, so
  // wishes don't pile up.
  if (allianceId == 0 || !neighbour.All<db::AllianceTrade>(allianceId, neighbour.uid).empty()) {
    return;
  }
  static constexpr const char* resources[] = {"resource_energy", "resource_material", "resource_ammo"};
  // Asks for 1000 to 8000, in steps of 1000.
  Intend(neighbour, neighbour.uid, 1,
         op::AllianceTradeAskRss{IdOf<table::ResourceMain>(Pick(neighbour, resources)),
                                 1000 * (1 + neighbour.Random(8))});
  // A row of this table is for an item or a resource; where Item is below 1, the resource is
  // meant.
  const auto& ware = Pick(neighbour, Rows<table::TradingMain>());
  Intend(neighbour, neighbour.uid, 1,
         op::AllianceTradeAskItem{ware.Item >= 1 ? ware.Item : ware.Resource, 1});
}

void GiveAsNeighbour(Call& neighbour) {
  if (AllianceOf(neighbour) == 0) {
    return;
  }
  GiveForAlliance(neighbour, {{IdOf<table::Itemlist>("item_gift_wayfarer"), 1}});
  std::vector<int64_t> ids;
  // Sends whatever he holds, including gifts left from before. The one just given makes sure that
  // the list isn't empty, which the operation would refuse.
  for (const auto* gift : neighbour.All<db::AllianceIapGiftCanSend>(neighbour.uid)) {
    ids.push_back(gift->alliance_iap_gift_id);
  }
  // One time in three the gift comes without a name.
  neighbour.Run(op::AllianceIapGiftSendGifts{.ids = ids, .is_anonymous = neighbour.Random(3) == 0});
}

const Habit donateAsNeighbour("donate_to_alliance", 2 * Minute, &DonateAsNeighbour);
const Habit leadAsNeighbour("lead_alliance_economy", 10 * Minute, &LeadAsNeighbour);
const Habit askAsNeighbour("ask_allies_for_goods", 5 * Minute, &AskAsNeighbour);
const Habit giveAsNeighbour("send_alliance_gift", 40 * Minute, &GiveAsNeighbour);

}  // namespace

// The call must be that of the player who made the wish, as the help is sent to its uid.
void LetNeighboursHelp(Call& call, const db::AllianceTrade& wish) {
  constexpr int64_t MostHelpers = 3, SecondsBetweenHelpers = 20;
  const std::vector<int64_t> members = MembersOf(call, wish.alliance_id);
  // Other members who are players and not absent come first: if there are any, the neighbours hold
  // back for two hours.
  const bool hasFriends = std::ranges::any_of(members, [&](int64_t uid) {
    return uid != call.uid && !IsNeighbour(call, uid) && !IsAbsent(call, uid);
  });
  const int64_t precedence = hasFriends ? 2 * Hour : 0;
  int64_t helpers = 0;
  for (const int64_t uid : members) {
    if (uid == call.uid || !IsNeighbour(call, uid) || !IsOnline(call, uid) || helpers == MostHelpers) {
      continue;
    }
    Call ally = call.As(uid);
    // A quarter of the wish for each of up to three helpers, so of 100 they send 75 and leave the
    // rest to others. Small wishes still get at least 1 from each.
    int64_t share = std::max<int64_t>(1, wish.ask_amount / (MostHelpers + 1));
    // The helpers follow each other after 20, 40 and 60 seconds, or two hours later than that if
    // friends have precedence.
    const int64_t delay = precedence + ++helpers * SecondsBetweenHelpers;
    if (wish.trade_type == "resource") {
      // Resources are limited by what the helper can carry: a capacity of 5000 at a weight of 10
      // allows 500. The 1 guards the division against a weight of 0.
      share = std::min(share, BoostedDown(ally, "calc_trading_capacity") /
                                  std::max<int64_t>(1, Row<table::ResourceMain>(wish.i_config).Weight));
      Intend(call, uid, delay, op::AllianceTradeOfferRss{call.uid, wish.i_config, share});
    } else {
      Intend(call, uid, delay, op::AllianceTradeOfferItem{call.uid, wish.i_config, share});
    }
    // Granted now although the offer goes out later, and only after the share has been cut to the
    // capacity, so he holds just what he is going to send.
    Grant(ally, wish.i_config, share);
  }
}

}  // namespace server
