// Knows the column of every resource, and keeps the bag.
#include "server/features/economy/goods.h"

#include "server/db/beast_altar.h"
#include "server/db/city_ext.h"
#include "server/db/hero_parliament.h"
#include "server/db/package.h"
#include "server/db/user_profile.h"
#include "server/features/economy/prices.h"
#include "server/features/economy/reservists.h"
#include "server/features/hero/mine.h"
#include "server/features/player/lord.h"
#include "server/rules/operation.h"
#include "server/table/first_goods.h"
#include "server/table/itemlist.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

// Whoever accepts an id in `isMeant` handles the whole grant in place of ChangeGoods.
struct Granter {
  bool (*isMeant)(int64_t id);
  void (*grant)(Call&, int64_t id, int64_t amount);
};
using Granters = Registry<OnGrant, Granter>;

/// A resource with a column of its own.
struct Purse {
  // `read` is for looking and `edit` for changing: the reference from `edit` leads straight into
  // the row, so whatever is added there is stored.
  std::string_view resource;
  int64_t (*read)(Call&);
  int64_t& (*edit)(Call&);
};

// Row type and column are template parameters, so the lambdas capture nothing and fit into plain
// function pointers. That lets the table below be constexpr.
template <class T, int64_t T::*Column>
constexpr Purse PurseIn(std::string_view resource) {
  return {resource,
          [](Call& call) -> int64_t {
            // Looks with Find, so a player without this row simply owns 0.
            const T* row = call.Find<T>(call.uid);
            return row ? row->*Column : 0;
          },
          [](Call& call) -> int64_t& { return call.Own<T>().*Column; }};
}

constexpr Purse Purses[] = {
    PurseIn<db::UserInfoExt, &db::UserInfoExt::diamond>("resource_diamond"),
    PurseIn<db::UserInfoExt, &db::UserInfoExt::honor>("resource_alliance_honor"),
    PurseIn<db::UserInfoExt, &db::UserInfoExt::lord_gem_exp>("resource_lord_gem_exp"),
    PurseIn<db::UserInfoExt, &db::UserInfoExt::building_badge_exp>("resource_building_badge_exp"),
    PurseIn<db::CityExt, &db::CityExt::gold>("resource_gold"),
    PurseIn<db::CityExt, &db::CityExt::dungeon_coin>("resource_dungeon_coin"),
    PurseIn<db::HeroParliament, &db::HeroParliament::hero_xp>("resource_hero_exp"),
    PurseIn<db::BeastAltar, &db::BeastAltar::xp>("resource_beast_exp"),
    PurseIn<db::BeastAltar, &db::BeastAltar::gene_fragment>("resource_beast_star_exp"),
    PurseIn<db::BeastAltar, &db::BeastAltar::skill_point>("resource_beast_skill_exp"),
    PurseIn<db::BeastAltar, &db::BeastAltar::study_exp>("resource_beast_study_exp"),
    PurseIn<db::BeastAltar, &db::BeastAltar::military_exp>("resource_beast_military_exp"),
    {"resource_beast_mine", &Crystals,
     [](Call& call) -> int64_t& {
       // Runs before the reference is handed out, so the change applies to the column as
       // CollectCrystals leaves it.
       CollectCrystals(call);
       return call.Own<db::CityExt>().beast_mine_resource;
     }},
    {"resource_reservist", &Reservists,
     [](Call& call) -> int64_t& { return call.Own<db::CityExt>().reservist; }},
};

// Null sends the resource to one of the columns that StockOf picks.
const Purse* PurseOf(const table::ResourceMain& resource) {
  const auto purse = std::ranges::find(Purses, resource.Id, &Purse::resource);
  return purse == std::end(Purses) ? nullptr : purse;
}

/// The column that holds a resource without a purse.
Amounts db::CityExt::*StockOf(const table::ResourceMain& resource) {
  // The type decides first, then the prefix of the Id; whatever is left lands in
  // `special_resource`.
  if (resource.Type == "basic_resource") return &db::CityExt::basic_resource;
  if (resource.Type == "composite_resource") return &db::CityExt::composite_resource;
  return resource.Id.starts_with("resource_lord_equipment") ? &db::CityExt::lord_equipment
                                                            : &db::CityExt::special_resource;
}

void ChangeResource(Call& call, const table::ResourceMain& resource, int64_t change) {
  CountReservists(call);  // the client counts on from whatever it was sent last
  if (const Purse* purse = PurseOf(resource)) {
    purse->edit(call) += change;
    CountReservists(call);  // whoever has come or gone changes when the city is full
  } else {
    // At 0 too: the client keeps what is left out.
    (call.Own<db::CityExt>().*StockOf(resource))[resource.InternalId] += change;
  }
}

// Adds `change`, which is negative for a payment, and doesn't check the balance: Pay has to do
// that first. An id that is no resource must be an item.
void ChangeGoods(Call& call, int64_t id, int64_t change) {
  if (const auto* resource = FindRow<table::ResourceMain>(id)) {
    ChangeResource(call, *resource, change);
    return;
  }
  auto& stack = call.Own<db::Package>(Row<table::Itemlist>(id).InternalId);
  // A used-up stack is removed rather than kept at 0; Owned reads a missing stack as 0.
  if ((stack.quantity += change) == 0) {
    call.Remove(stack);
  }
}

Refusal LackOf(int64_t id) {
  // Asked first, because diamonds are a row of resource_main too and would otherwise be reported
  // as a lack of resources.
  if (id == DiamondId()) return refusal::LackOfDiamonds;
  return FindRow<table::ResourceMain>(id) ? refusal::LackOfResources : refusal::LackOfItems;
}

void GiveFirstGoods(Call& call, Account account) {
  for (const auto& goods : Rows<table::FirstGoods>()) {
    Grant(call, std::stoll(goods.Id), ByAccount(account, goods.New, goods.Young, goods.Seasoned));
  }
}

const OnNewPlayer giveFirstGoods(&GiveFirstGoods);
// Lord experience is a row of resource_main, but it has to go through GainExperience instead of
// being stored as a stock.
const OnGrant grantExperience([](int64_t id) { return id == IdOf<table::ResourceMain>("resource_lord_exp"); },
                              [](Call& call, int64_t, int64_t amount) { GainExperience(call, amount); });

}  // namespace

OnGrant::OnGrant(bool (*isMeant)(int64_t), void (*grant)(Call&, int64_t, int64_t)) {
  Granters::All().push_back({isMeant, grant});
}

int64_t DiamondId() {
  return IdOf<table::ResourceMain>("resource_diamond");
}

// Looks in the same places that ChangeGoods writes to: the purse, then the stock column, then the
// bag. Both must agree, or Pay would check one amount and take another.
int64_t Owned(Call& call, int64_t id) {
  if (const auto* resource = FindRow<table::ResourceMain>(id)) {
    const Purse* purse = PurseOf(*resource);
    return purse ? purse->read(call) : (call.Get<db::CityExt>(call.uid).*StockOf(*resource)).Get(id);
  }
  const auto* stack = call.Find<db::Package>(call.uid, id);
  return stack ? stack->quantity : 0;
}

Amounts Lacking(Call& call, const Amounts& cost) {
  Amounts lacking;
  for (const auto& [id, amount] : cost) {
    // Holds only what is short: 30 owned of 50 needed gives 20. An empty result means that the
    // player can pay it all himself.
    if (const int64_t owned = Owned(call, id); owned < amount) {
      lacking[id] = amount - owned;
    }
  }
  return lacking;
}

void Pay(Call& call, const Amounts& cost) {
  for (const auto& [id, amount] : cost) {
    // A negative amount would pass the check below and then add goods instead of taking them.
    Require(amount >= 0, refusal::BadArgument);
    Require(Owned(call, id) >= amount, LackOf(id));
    if (amount == 0) {
      continue;
    }
    ChangeGoods(call, id, -amount);
    // Counted here, so that the diamonds of an Offer, which come through PayDiamonds, are
    // included.
    if (id == DiamondId()) {
      call.Own<db::UserProfile>().diamond_spend += amount;
    }
    Report(call, deed::Spent, id, amount);
  }
}

void PayDiamonds(Call& call, int64_t diamonds) {
  Pay(call, {{DiamondId(), diamonds}});
}

void Pay(Call& call, const Amounts& cost, Offer offer) {
  // Say 50 are needed, 30 are owned, the missing 20 cost 4 diamonds and the fee is 6. The price is
  // 10: an offer of 9 is refused, and one of 15 takes the 30 goods and 10 diamonds.
  const Amounts lacking = Lacking(call, cost);
  int64_t price = offer.fee;
  for (const auto& [id, amount] : lacking) {
    const auto goodsPrice = PriceOfGoods(call, id, amount);
    // Goods without a price, or an offer of no diamonds, refuse as a lack of those goods. An offer
    // that is merely too small refuses below as OfferTooLow.
    Require(goodsPrice && offer.diamonds > 0, LackOf(id));
    price += *goodsPrice;
  }
  Require(offer.diamonds >= price, refusal::OfferTooLow);
  // Only the player's own part is taken. What he buys never enters his stock, so it isn't reported
  // as spent; the diamonds are.
  Pay(call, cost - lacking);
  // The offer is just what the client agreed to. Whether the player has that many diamonds is
  // checked in here, which also bounds AnyPrice.
  PayDiamonds(call, price);
}

void Grant(Call& call, int64_t id, int64_t amount) {
  Require(amount >= 0, refusal::BadArgument);
  if (amount == 0) {
    return;
  }
  // The first granter that accepts the id takes it; the rest aren't asked.
  const auto granter =
      std::ranges::find_if(Granters::All(), [=](const Granter& one) { return one.isMeant(id); });
  if (granter != Granters::All().end()) {
    granter->grant(call, id, amount);
  } else {
    ChangeGoods(call, id, amount);
  }
  // Reported on both paths, so a granter needn't report the gain itself.
  Report(call, deed::Gained, id, amount);
}

void Grant(Call& call, const Amounts& rewards) {
  for (const auto& [id, amount] : rewards) {
    Grant(call, id, amount);
  }
}

void Grant(Call& call, const std::vector<Reward>& rewards) {
  Grant(call, AmountsOf(rewards));
}

// Goes to ChangeGoods directly, past the granters and the report of a gain. It therefore suits
// goods that Pay has taken, which lie in the same places.
void RefundAll(Call& call, const Amounts& cost) {
  for (const auto& [id, amount] : cost) {
    ChangeGoods(call, id, amount);
  }
}

void RefundHalf(Call& call, const Amounts& cost) {
  RefundAll(call, cost / 2);
}

}  // namespace server
