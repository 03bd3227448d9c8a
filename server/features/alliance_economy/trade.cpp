// Aid: a member asks for one resource and one item of each kind at a time, and the others send it in parts.
#include "server/db/alliance_trade.h"
#include "server/db/alliance_trade_log.h"
#include "server/db/city_ext.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/neighbourly.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/hud/jobs.h"
#include "server/features/march/marches.h"
#include "server/features/march/reports.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_trade.h"
#include "server/table/resource_main.h"
#include "server/table/trading_group.h"
#include "server/table/trading_main.h"

namespace server {
namespace {

using Wish = db::AllianceTrade;

// Ties each wish, a row for an alliance, a player and a trade_type, to a job of the asker;
// ForgetWish removes the wish when that job goes. Resources travel with a march and reach Deliver
// through UnloadAid, while OfferItem delivers items at once. Deliver hands over the goods, logs
// them for both sides and cancels the job when nothing is outstanding. Amounts are cut to what the
// ally still needs on sending, and for a march once more on arrival. Weights asked for and sent
// are summed per kind in CityExt until the day changes.
constexpr const char* ResourceWish = "resource";  // the trade_type; those of items are of trading_group
constexpr int64_t LinesPerLogPage = 10;

/// What counts against a player's limits of the day, by the client's keys.
int64_t& AskedToday(Call& call, const std::string& kind) {
  // Asking and sending have keys of their own, so neither uses up the limit of the other. The
  // reference leads into the player's own row, and callers add to it directly.
  return call.Own<db::CityExt>().alliance_trade.list["item_request_weight_" + kind];
}
int64_t& SentToday(Call& call, const std::string& kind) {
  return call.Own<db::CityExt>().alliance_trade.list["item_reponse_weight_" + kind];
}

/// What one unit counts, and the limit that it counts against.
struct Measure {
  // Ten units of weight 3 take 30 from the limit. AskRss also divides by it, so a resource without
  // a kind needs a weight other than 0.
  int64_t weight = 1;
  std::string kind;         // empty: only the amount is limited
  std::string calculation;  // of the limit for asking
};

// Gold counts against a limit of the day. A basic resource has no kind, and AskRss limits the
// single wish instead. Other types are refused.
Measure MeasureOfResource(int64_t id) {
  const auto& resource = Row<table::ResourceMain>(id);
  if (resource.Type == "gold") {
    return {resource.Weight, "gold", "calu_trading_gold_request_weight"};
  }
  Require(resource.Type == "basic_resource", refusal::BadArgument);
  return {.weight = resource.Weight, .kind = "", .calculation = ""};
}

// A row stands for its Item if it has one and for its Resource otherwise, so the id of a resource
// can be found here too.
const table::TradingMain& TradedItem(int64_t id) {
  const auto* ware = FindRow<table::TradingMain>(
      [id](const table::TradingMain& row) { return (row.Item >= 1 ? row.Item : row.Resource) == id; });
  Require(ware != nullptr, refusal::BadArgument);
  return *ware;
}

std::string KindOfItem(const table::TradingMain& ware) {
  return Row<table::TradingGroup>(ware.Group).TradingItemType;
}

Measure MeasureOfItem(int64_t id) {
  const table::TradingMain& ware = TradedItem(id);
  const double weight = ware.Item >= 1 ? ware.TradingItemWeight : ware.TradingResourceWeight;
  return {static_cast<int64_t>(weight), KindOfItem(ware), "calc_trading_item_request_weight"};
}

// A wish stores only its type and id, so the weight is worked out again wherever it is sent or
// given back.
Measure MeasureOf(const Wish& wish) {
  return wish.trade_type == ResourceWish ? MeasureOfResource(wish.i_config) : MeasureOfItem(wish.i_config);
}

/// The alliance in which the player asks for aid and sends it. That takes a marketplace.
int64_t AllianceForAid(Call& call) {
  const int64_t allianceId = RequireTitle(call, title::Vassal).alliance_id;
  const db::CityTile* marketplace = BestBuilding(call, "marketplace");
  // Neighbours trade without a marketplace; anybody else needs one that isn't locked.
  Require(IsNeighbour(call, call.uid) || (marketplace && marketplace->status != LockedBuilding),
          refusal::Locked);
  return allianceId;
}

/// The windows of all members fill themselves again.
void TellOfWishes(Call& call, int64_t allianceId) {
  call.Push(Audience::Alliance(allianceId), "alliance_trade", Json::Object());
}

void AskFor(Call& call, const std::string& type, int64_t id, int64_t amount, const Measure& measure) {
  const int64_t allianceId = AllianceForAid(call);
  // trade_type is part of the key, so a resource and items of different kinds can be asked for
  // side by side, but not two items of one kind.
  Require(call.Find<Wish>(allianceId, call.uid, type) == nullptr, "You are asking for something already.");
  if (!measure.kind.empty()) {
    int64_t& asked = AskedToday(call, measure.kind);
    // The sum is raised first and checked afterwards, which relies on a refusal dropping what the
    // call has changed. With a limit of 100 and 80 used, 10 units of weight 3 make 110 and are
    // refused.
    asked += Times(measure.weight, amount);
    Require(asked <= BoostedDown(call, measure.calculation), "You can't ask for so much today.");
  }
  // The job must exist before the wish, which keeps its id: ForgetWish finds the wish by it.
  const int64_t job = StartJob(call, JobKind::AllianceAid, WholeConstant("alliance_trade_request_time"));
  const Wish& wish = call.Add(Wish{.alliance_id = allianceId,
                                   .uid = call.uid,
                                   .trade_type = type,
                                   .i_config = id,
                                   .ask_amount = amount,
                                   .job_id = job});
  // A neighbour's own wish doesn't set the other neighbours to work.
  if (!IsNeighbour(call, call.uid)) {
    LetNeighboursHelp(call, wish);
  }
  TellOfWishes(call, allianceId);
}

/// With the job goes what it was for. What has not come doesn't count for the day.
void ForgetWish(Call& call, const db::UserJob& job) {
  if (KindOf(job) != JobKind::AllianceAid) {
    return;
  }
  // The search goes by player and job over all alliances, so it doesn't depend on where the player
  // is a member now.
  for (const Wish* wish : call.All<Wish>()) {
    if (wish->uid == call.uid && wish->job_id == job.job_id) {
      if (const Measure measure = MeasureOf(*wish); !measure.kind.empty()) {
        int64_t& asked = AskedToday(call, measure.kind);
        // Of 500 units with weight 2, 200 have come: 300 * 2 = 600 are given back. The sum stops
        // at 0, because a wish from the day before is no longer part of it.
        asked = std::max<int64_t>(0, asked - (wish->ask_amount - wish->receive_amount) * measure.weight);
      }
      call.Remove(*wish);
      TellOfWishes(call, wish->alliance_id);
    }
  }
}

void ForgetWishesOfLeaver(Call& call, const Deed& left) {
  for (const Wish* wish : call.All<Wish>(left.subject, call.uid)) {
    // The wish isn't removed here but by ForgetWish, which also gives back what hasn't come.
    CancelJob(call, JobOf(call, wish->job_id));
  }
}

// ---- Sending ----

void LogTrade(Call& call, const Wish& wish, int64_t otherUid, int64_t amount) {
  // A wish for an item can name a resource, as TradedItem allows, so the table decides which id
  // field is filled, and not trade_type.
  const bool isResource = FindRow<table::ResourceMain>(wish.i_config) != nullptr;
  const std::string type = wish.trade_type == ResourceWish ? ResourceWish : "item";
  const auto lines = call.All<db::AllianceTradeLog>(call.uid, type);
  if (std::ssize(lines) >= WholeConstant("alliance_trading_log_limit")) {
    // Lines are kept in the order in which they came, so the first is the oldest and makes room
    // for the new one.
    call.Remove(*lines.front());
  }
  call.Add(db::AllianceTradeLog{.uid = call.uid,
                                .type = type,
                                .line_id = call.NextId("alliance_trade_log"),
                                .name = call.Get<db::UserInfo>(otherUid).name,
                                .i_resource = isResource ? wish.i_config : 0,
                                .i_item = isResource ? 0 : wish.i_config,
                                .amount = amount,
                                .time = call.Now()});
}

int64_t Outstanding(const Wish& wish) {
  return wish.ask_amount - wish.receive_amount;
}

/// The call's player has sent it. A wish that is fulfilled ends.
void Deliver(Call& call, const Wish& row, int64_t amount) {
  Wish& wish = call.Edit(row);
  // Goods, log and job belong to the asker, so they need a call in his name.
  Call asker = call.As(wish.uid);
  // The sender has paid before: in OfferItem just now, in OfferRss when the march set out.
  Grant(asker, wish.i_config, amount);
  // This must come before the job is cancelled, since ForgetWish gives back what is still
  // outstanding.
  wish.receive_amount += amount;
  LogTrade(asker, wish, call.uid, amount);
  LogTrade(call, wish, asker.uid, amount);
  TellOfWishes(call, wish.alliance_id);
  if (Outstanding(wish) == 0) {
    // Cancelling comes last because the wish goes with its job and can't be read afterwards.
    CancelJob(asker, JobOf(asker, wish.job_id));
  }
}

/// Refuses unless this ally asks for it.
const Wish& WishOf(Call& call, int64_t uid, const std::string& type, int64_t id) {
  Require(uid != call.uid, refusal::BadArgument);
  const auto* wish = call.Find<Wish>(AllianceForAid(call), uid, type);
  // The type alone isn't enough: the ally may meanwhile ask for something else of the same type.
  Require(wish && wish->i_config == id, "Your ally needs no more of this.");
  return *wish;
}

/// The client doesn't take off what the ally has received already.
int64_t NeededOf(const Wish& wish, int64_t offered) {
  RequireCount(offered);
  // With 1000 asked for and 700 received, an offer of 500 becomes 300.
  return std::min(offered, Outstanding(wish));
}

/// Others may have been there first: what is no longer needed comes home.
void UnloadAid(Call& call, db::March& march) {
  const auto* wish = call.Find<Wish>(AllianceOf(call), march.opp_uid, ResourceWish);
  // A new wish for another resource also counts as too late, as the march carries none of it.
  const int64_t load = wish ? march.resources.Get(wish->i_config) : 0;
  if (load == 0) {
    return ReportVain(call, "came_too_late", EndOf(march));
  }
  const int64_t given = std::min(load, Outstanding(*wish));
  // With 500 on board and 300 outstanding, 200 stay on the march. The load is reduced before
  // Deliver, which may end the wish that i_config is read from.
  march.resources -= Amounts{{wish->i_config, given}};
  Deliver(call, *wish, given);
}

void BeginTradingDay(Call& call) {
  // Clears the sums for asking and for sending together. Open wishes go on.
  call.Own<db::CityExt>().alliance_trade = {};
}

const MarchKind carryingAid({.type = MarchType::alliance_trade,
                             .subType = MarchSubType::alliance_trade_offer,
                             .suits = &IsCityOfAlly,
                             .arrive = &UnloadAid,
                             .hasTroops = false});
const OnJobGone forgetWish(&ForgetWish);
const OnDeed forgetWishesOfLeaver(deed::LeftAlliance, &ForgetWishesOfLeaver);
const OnDayChange beginTradingDay(&BeginTradingDay);

}  // namespace

// Members see all of their alliance's wishes anyway.
OPERATION(AllianceTrade, GetAllianceList) {
  RequireTitle(call, title::Vassal);
}

OPERATION(AllianceTrade, GetPlayerList) {
  RequireTitle(call, title::Vassal);
}

OPERATION(AllianceTrade, AskRss) {
  const Measure measure = MeasureOfResource(in.i_resource);
  // Without a kind, the constant limits the weight of one wish: 10000 at a weight of 4 allows 2500
  // units. Gold is left to its limit of the day in AskFor.
  RequireCount(in.amount, measure.kind.empty()
                              ? WholeConstant("trading_request_resource_max") / measure.weight
                              : MaxCount);
  AskFor(call, ResourceWish, in.i_resource, in.amount, measure);
}

OPERATION(AllianceTrade, AskItem) {
  RequireCount(in.amount);
  const Measure measure = MeasureOfItem(in.i_item);
  // The kind of the item becomes the trade_type, and OfferItem finds the wish by the same kind.
  AskFor(call, measure.kind, in.i_item, in.amount, measure);
}

OPERATION(AllianceTrade, CancelAsk) {
  const db::UserJob& job = JobOf(call, in.job_id);
  // Without this, other jobs of the player could be cancelled here too.
  Require(KindOf(job) == JobKind::AllianceAid, refusal::BadArgument);
  CancelJob(call, job);
}

OPERATION(AllianceTrade, OfferRss) {
  const Wish& wish = WishOf(call, in.opp_uid, ResourceWish, in.i_resource);
  // Nothing is reserved for a march on its way. Several can set out for the same need, and
  // UnloadAid settles it.
  const int64_t amount = NeededOf(wish, in.amount);
  Require(amount * MeasureOf(wish).weight <= BoostedDown(call, "calc_trading_capacity"),
          "The caravan can't carry that much.");
  Pay(call, {{in.i_resource, amount}});
  Call asker = call.As(in.opp_uid);
  db::March& march = Dispatch(call, {.type = MarchType::alliance_trade,
                                     .subType = MarchSubType::alliance_trade_offer,
                                     .goal = HomeOf(asker),
                                     .speed = Constant("trading_post_transport_speed")});
  march.resources[in.i_resource] = amount;
}

OPERATION(AllianceTrade, OfferItem) {
  const std::string kind = KindOfItem(TradedItem(in.i_item));
  const Wish& wish = WishOf(call, in.opp_uid, kind, in.i_item);
  const int64_t amount = NeededOf(wish, in.amount);
  int64_t& sent = SentToday(call, kind);
  // What is needed counts, not what was offered. As in AskFor, the check follows the change.
  sent += amount * MeasureOf(wish).weight;
  Require(sent <= BoostedDown(call, "calc_trading_item_response_weight"),
          "You can't send more of this today.");
  Pay(call, {{in.i_item, amount}});
  Deliver(call, wish, amount);
}

// The newest line comes first. A page without lines has no list at all.
OPERATION(AllianceTrade, GetLog) {
  // Pages begin at 0, so the first one is checked as a count of 1.
  RequireCount(in.page + 1);
  const auto lines = call.All<db::AllianceTradeLog>(call.uid, in.type);
  Json page = Json::Array();
  for (int64_t place = in.page * LinesPerLogPage;
       place < std::min((in.page + 1) * LinesPerLogPage, std::ssize(lines)); ++place) {
    page.Add(ToJson(*lines[lines.size() - 1 - static_cast<size_t>(place)]));
  }
  call.payload = Json::Object(
      {{"type", in.type}, {"maxpage", (std::ssize(lines) + LinesPerLogPage - 1) / LinesPerLogPage}});
  if (page.Size() > 0) {
    call.payload.Set("list", std::move(page));
  }
}

}  // namespace server
