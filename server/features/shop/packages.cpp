// The catalogue: groups of packages that come and go, and packs of diamonds.
#include "server/db/iap_purchase.h"
#include "server/db/level_package.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/gifts.h"
#include "server/features/buildings/buildings.h"
#include "server/features/daily/lottery.h"
#include "server/features/economy/goods.h"
#include "server/features/shop/orders.h"
#include "server/features/shop/purchases.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/rules/weeks.h"
#include "server/table/iap_gold_package.h"
#include "server/table/iap_package.h"
#include "server/table/iap_package_group.h"

namespace server {
namespace {

using PackageGroup = table::IapPackageGroup;

constexpr int64_t LevelGroup = 3;  // a Type: offered for LastTime from a level of the stronghold on
constexpr int64_t OneByOne = 1;    // a ChainType: each package follows the one before; else all come at once
constexpr int64_t OnceADay = 2;    // a Type of diamond packs: how often their extra is given; else once
constexpr Refusal NotOnOffer("This package is no longer on offer.");

/// Of the offer at that time; 0 for one without an end. Other groups begin anew whenever their LastTime is
/// over.
int64_t EndOfOffer(Call& call, const PackageGroup& group, int64_t time) {
  // A level group is timed by the player's own row. Without one, the end is the asked time itself,
  // which counts as over in OnOffer, so the group stays shut until OfferLevelPackage has added the
  // row.
  if (group.Type == LevelGroup) {
    const auto* offer = call.Find<db::LevelPackage>(call.uid, group.ValidateValue_0);
    return offer ? offer->end_time : time;
  }
  // The same end comes out for any time within one period. That lets it serve as the key under
  // which purchases are counted: with a period that began at 1000 and a LastTime of 500, orders at
  // 1010 and 1490 both belong to 1500.
  return group.LastTime > 0 ? StartOfPeriod(time, group.LastTime) + group.LastTime : 0;
}

/// What the player can buy of a group now.
std::vector<const table::IapPackage*> OnOffer(Call& call, const PackageGroup& group) {
  const int64_t end = EndOfOffer(call, group, call.Now());
  std::vector<const table::IapPackage*> packages;
  // An end of 0 has to be excluded first, or groups without an end would look as if they were
  // over.
  if ((end != 0 && end <= call.Now()) || StrongholdLevel(call) < group.DisplayMinLevel) {
    return packages;
  }
  for (const int64_t id : group.PackageId) {
    const auto& package = Row<table::IapPackage>(id);
    if (!package.AllianceRewardItem.empty() && AllianceOf(call) == 0) {
      continue;  // nobody would get its gifts
    }
    // A chain shows just the first package that can still be bought. With A, B and C, each with
    // Times 1, A is on offer first; once it is bought, it fails the count and B takes its place,
    // while C waits because the list is no longer empty. A package skipped above doesn't hold up
    // the chain.
    const bool isItsTurn = packages.empty() || group.ChainType != OneByOne;
    // Negative Times means no limit. The count is that of the offer ending at `end`, so a new
    // period starts from zero.
    if (isItsTurn && (package.Times < 0 || TimesBought(call, package.Id, end) < package.Times)) {
      packages.push_back(&package);
    }
  }
  return packages;
}

// Looks for the very row, by address, among what the group offers now. That refuses a package of
// another group as well as one that is over, sold out or not yet its turn.
const table::IapPackage& OfferedPackage(Call& call, const std::string& id, const std::string& group) {
  const auto& package = Row<table::IapPackage>(id);
  Require(std::ranges::count(OnOffer(call, Row<PackageGroup>(group)), &package) > 0, NotOnOffer);
  return package;
}

// Gives without checking the offer, since money may already have been taken; callers that can
// still refuse go through OfferedPackage first. The purchase counts for the offer that ran at
// `orderedAt`, not for the one running at delivery.
void GrantPackage(Call& call, const std::string& id, const std::string& group, int64_t orderedAt) {
  const auto& package = Row<table::IapPackage>(id);
  CountPurchase(call, id, EndOfOffer(call, Row<PackageGroup>(group), orderedAt));
  Grant(call, package.RewardItem);
  GiveForAlliance(call, package.AllianceRewardItem);
  if (package.RewardResource > 0) {
    Grant(call, DiamondId(), package.RewardResource);
  }
}

const OrderKind packageOrders(
    pay_type::Package,
    [](Call& call, const db::GameOrder& order) { return OfferedPackage(call, order.id, order.group).PayId; },
    [](Call& call, const db::GameOrder& order) {
      GrantPackage(call, order.id, order.group, order.ordered_at);
    });

Json EntryOf(Call& call, const PackageGroup& group, const table::IapPackage& package) {
  const int64_t end = EndOfOffer(call, group, call.Now());
  return Json::Object({{"s_iap_package", package.Id},
                       {"s_iap_package_group", group.Id},
                       {"end_time", end},
                       {"pay_times", TimesBought(call, package.Id, end)},
                       {"display_priority", group.DisplayPriority},
                       {"is_in_more", group.IndexPriority > 0 ? 1 : 0}});
}

/// The first package of each group, with the others as its "more_packages".
Json PackagesOnOffer(Call& call) {
  // Groups with nothing to buy are left out, so front() below has a package to return. For a chain
  // "more_packages" stays empty, as OnOffer gives one package at most.
  Json entries = Json::Array();
  for (const auto& group : Rows<PackageGroup>()) {
    const auto packages = OnOffer(call, group);
    if (packages.empty()) {
      continue;
    }
    Json entry = EntryOf(call, group, *packages.front());
    Json more = Json::Array();
    for (size_t index = 1; index < packages.size(); ++index) {
      more.Add(EntryOf(call, group, *packages[index]));
    }
    entry.Set("more_packages", std::move(more));
    entries.Add(std::move(entry));
  }
  return entries;
}

// The key under which the extra is counted: the end of the day for daily packs, so the count
// lapses overnight, and a constant 0 for the others, so one purchase uses the extra up for good.
int64_t EndOfExtra(const table::IapGoldPackage& pack, int64_t time) {
  return pack.Type == OnceADay ? StartOfPeriod(time, Day) + Day : 0;
}

int64_t ExtraDiamonds(Call& call, const table::IapGoldPackage& pack, int64_t time) {
  return TimesBought(call, pack.Id, EndOfExtra(pack, time)) == 0 ? pack.ExDiamond : 0;
}

void GrantDiamonds(Call& call, const db::GameOrder& order) {
  const auto& pack = Row<table::IapGoldPackage>(order.id);
  // The extra has to be worked out before the purchase is counted, or the count would no longer be
  // 0 and the extra would be lost. A pack of 500 with an extra of 100 brings 600 the first time
  // and 500 after that.
  Grant(call, DiamondId(), pack.Diamond + ExtraDiamonds(call, pack, order.ordered_at));
  CountPurchase(call, pack.Id, EndOfExtra(pack, order.ordered_at));
}

const OrderKind diamondOrders(
    pay_type::Diamonds,
    [](Call&, const db::GameOrder& order) { return Row<table::IapGoldPackage>(order.id).PayId; },
    &GrantDiamonds);

void OfferLevelPackage(Call& call) {
  const int64_t level = StrongholdLevel(call);
  const auto* group = FindRow<PackageGroup>(
      [level](const auto& one) { return one.Type == LevelGroup && one.ValidateValue_0 == level; });
  // The row stays after the offer has ended and so prevents a second one. This runs after every
  // finished building, and without the check each of them would start the offer afresh.
  if (group != nullptr && call.Find<db::LevelPackage>(call.uid, level) == nullptr) {
    call.Add(db::LevelPackage{call.uid, level, call.Now() + group->LastTime});
  }
}

const OnDeed offerOnUpgrade(deed::Built, [](Call& call, const Deed&) { OfferLevelPackage(call); });
const OnNewPlayer offerAtFirst([](Call& call, Account) { OfferLevelPackage(call); });
const OnLoader listPackages(Loader::Main, "Player:GetIapPackages");

}  // namespace

// There is one row per player and id, holding the count of a single offer. A row with another
// `until` counts as zero, so nothing has to be reset when an offer ends.
int64_t TimesBought(Call& call, const std::string& id, int64_t until) {
  const auto* purchase = call.Find<db::IapPurchase>(call.uid, id);
  return purchase && purchase->until == until ? purchase->pay_times : 0;
}

void CountPurchase(Call& call, const std::string& id, int64_t until) {
  const auto* purchase = call.Find<db::IapPurchase>(call.uid, id);
  // With a row at 2000, a late payment for the offer that ended at 1000 is not counted, because
  // writing it would wipe the newer count. The other way round, TimesBought gives 0 for the new
  // end and the count starts at 1.
  if (purchase != nullptr && purchase->until > until) {
    return;  // the payment was late, and the next offer counts already
  }
  call.Add(db::IapPurchase{call.uid, id, TimesBought(call, id, until) + 1, until});
}

OPERATION(Player, GetIapPackages) {
  Json packs = Json::Array();
  for (const auto& pack : Rows<table::IapGoldPackage>()) {
    packs.Add(Json::Object(
        {{"s_iap_gold_package", pack.Id}, {"ex_diamond", ExtraDiamonds(call, pack, call.Now())}}));
  }
  call.payload = Json::Object(
      {{"package", PackagesOnOffer(call)}, {"gold", packs}, {"diy_lottery", LotteryEventInfo(call)}});
}

OPERATION(Player, DiamondBuyIap) {
  const auto& package = OfferedPackage(call, in.id, in.s_iap_package_group);
  // A price of 0 means that the package is sold for money alone; without this check it would be
  // free.
  Require(package.DiamondPrice > 0, "Diamonds don't buy this package.");
  PayDiamonds(call, package.DiamondPrice);
  GrantPackage(call, in.id, in.s_iap_package_group, call.Now());
  if (package.PayId != 0) {  // the offer shows the same contents for either price
    GiveLotteryRebate(call, package.PayId, call.Now());
  }
}

}  // namespace server
