// How stories and developers steer the world from outside, if the server has the option --control. Each takes
// and gives JSON, by POST; the pushes that it causes are at the gate before its answer leaves. One that can't
// be done answers {"error": text}.
//
//   /control/clock       {"hold": true, "skip": 3600}, both optional; or {"sleep": 7200}, which goes as if the
//                        machine had slept for so long
//                        -> {"time": seconds}
//   /control/act         {"as": "Merlin" or uid, "op": "Mail:SendUserMail", "args": {...}}
//                        -> {"ok", "code", "msg", "payload"}
//   /control/neighbours  {"still": true}, optional
//                        -> {"neighbours": [{uid, name}]}
//   /control/rows        {"table": "city_tile", "key": [5001], "uid": 5001}: any prefix of a key; with a uid,
//                        as that player gets them
//                        -> {"rows": [...]}
//   /control/put         {"table": "city", "row": {"uid": 5001, "level": 3}}: the key, and columns to change
//   /control/goods       {"as": "Merlin" or uid, "goods": {"70001": 12}}: how much he has of resources, items
//                        and troops
//   /control/command     {"as": "Merlin" or uid, "command": "restart", "payload": {...}}: what operators send
//                        to a player, such as "announcement_gannet" with a text by language as its "content"
//   /control/problems    -> the server's own faults and the unknown operations since the last time, as texts
#include "server/db/city_ext.h"
#include "server/db/user_info.h"
#include "server/features/economy/goods.h"
#include "server/features/login/players.h"
#include "server/features/neighbours/neighbours.h"
#include "server/host/host.h"
#include "server/rules/world_setup.h"
#include "server/table/unit_stats.h"
#include "server/world/world.h"

namespace server {
namespace {

constexpr int64_t LongestSkip = 366 * Day;

Json MoveClock(World& world, const Json& order) {
  const int64_t seconds = std::max(order["skip"].AsLong(), order["sleep"].AsLong());
  if (seconds < 0 || seconds > LongestSkip) {
    throw std::invalid_argument("the clock skips forward, by a year at most");
  }
  if (order.Has("hold")) {
    world.HoldClock(order["hold"].AsBool());
  }
  if (order.Has("skip")) {
    world.Skip(seconds);
  }
  if (order.Has("sleep")) {
    world.Sleep(seconds);
  }
  return Json::Object({{"time", world.Now()}});
}

int64_t ActorOf(World& world, const Json& who) {
  int64_t uid = 0;
  Transaction transaction(world);
  WorkAs(transaction, 0, [&](Call& call) {
    uid = call.Find<db::UserInfo>(who.AsLong()) ? who.AsLong() : PlayerNamed(call, who.Text());
  });
  return uid != 0 ? uid : throw std::invalid_argument("there is no player " + who.Write());
}

Json Act(World& world, const Json& order) {
  Outcome outcome = Perform(world, ActorOf(world, order["as"]), order["op"].Text(), order["args"]);
  return Json::Object({{"ok", outcome.isRefused ? 0 : 1},
                       {"code", outcome.code},
                       {"msg", outcome.text},
                       {"payload", std::move(outcome.payload)}});
}

Json SteerNeighbours(World& world, const Json& order) {
  Json list = Json::Array();
  Transaction transaction(world);
  WorkAs(transaction, 0, [&](Call& call) {
    if (order.Has("still")) {
      KeepNeighboursStill(call, order["still"].AsBool());
    }
    for (const int64_t uid : Neighbours(call)) {
      list.Add(Json::Object({{"uid", uid}, {"name", call.Get<db::UserInfo>(uid).name}}));
    }
  });
  transaction.Commit();
  return Json::Object({{"neighbours", std::move(list)}});
}

Json ListRows(World& world, const Json& order) {
  const DataSet& dataSet = DataSet::Get(order["table"].Text());
  Key prefix;
  for (const Json& part : order["key"].Items()) {
    prefix.push_back(KeyPartOf(part));
  }
  Json rows = Json::Array();
  const Transaction transaction(world);
  for (const Json* row : transaction.All(order["table"].Text(), prefix)) {
    Json& shown = rows.Add(*row);
    if (order.Has("uid")) {
      std::ranges::for_each(dataSet.viewRules, [&](const auto& rule) { rule(shown, order["uid"].AsLong()); });
    }
  }
  return Json::Object({{"rows", std::move(rows)}});
}

Json PutRow(World& world, const Json& order) {
  const std::string_view table = order["table"].Text();
  const DataSet& dataSet = DataSet::Get(table);
  const Key key = dataSet.KeyOf(order["row"]);
  Transaction transaction(world);
  const Json* known = transaction.Find(table, key);
  Json row = known ? *known : dataSet.RowOf(key);
  for (const Json::Member& column : order["row"].Members()) {
    row.Set(column.Key(), column.value);
  }
  transaction.Set(table, std::move(row));
  transaction.Commit();
  return Json::Object();
}

Json SetGoods(World& world, const Json& order) {
  const int64_t uid = ActorOf(world, order["as"]);
  Transaction transaction(world);
  WorkAs(transaction, uid, [&](Call& call) {
    for (const Json::Member& goods : order["goods"].Members()) {
      const int64_t id = goods.name.AsLong();
      if (FindRow<table::UnitStats>(id) != nullptr) {
        call.Own<db::CityExt>().city_troop[static_cast<int32_t>(id)] = goods.value.AsLong();
        continue;
      }
      const int64_t change = goods.value.AsLong() - Owned(call, id);
      change > 0 ? Grant(call, id, change) : Pay(call, {{id, -change}});
    }
  });
  transaction.Commit();
  return Json::Object();
}

Json PushCommand(World& world, const Json& order) {
  const int64_t uid = ActorOf(world, order["as"]);
  Transaction transaction(world);
  WorkAs(transaction, uid, [&](Call& call) { call.Push(order["command"].Text(), order["payload"]); });
  transaction.Commit();
  return Json::Object();
}

Json ListProblems(World& world, const Json&) {
  return ToJson(world.TakeProblems());
}

void Offer(Host& host, const std::string& name, Json (*serve)(World&, const Json& order)) {
  host.Route("/control/" + name, [&world = host.world, serve](const HttpCall& call) {
    try {
      return HttpAnswer{.body = world.Work([&] { return serve(world, Json::Parse(call.body)); }).Write()};
    } catch (const std::exception& error) {
      return HttpAnswer{.body = Json::Object({{"error", error.what()}}).Write()};
    }
  });
}

const ServiceRegistration controlsService([](Host& host) -> std::unique_ptr<Service> {
  Offer(host, "clock", &MoveClock);
  Offer(host, "act", &Act);
  Offer(host, "neighbours", &SteerNeighbours);
  Offer(host, "rows", &ListRows);
  Offer(host, "put", &PutRow);
  Offer(host, "goods", &SetGoods);
  Offer(host, "command", &PushCommand);
  Offer(host, "problems", &ListProblems);
  return nullptr;
});

// Tests of the transport need a command and a query that succeed and change nothing.
const OperationEntry testCommand("Test:Set", [](Call&, const Json&) {});
const OperationEntry testQuery("Test:Get", [](Call&, const Json&) {});

}  // namespace
}  // namespace server
