// The courier of the intelligence station: what he brings, and when he comes again.
#include "server/db/intelligence.h"

#include "server/features/economy/goods.h"
#include "server/op/intelligence.h"
#include "server/rules/operation.h"
#include "server/table/itemlist.h"

namespace server {
namespace {

constexpr int64_t SecondsToFirstCourier = 45;
constexpr int64_t SecondsBetweenCouriers = 4 * Hour;

/// What he brings, one after the other.
constexpr std::pair<const char*, int64_t> Parcels[] = {{"item_building_speedup_5m", 2},
                                                       {"item_map_grove", 1},
                                                       {"item_training_speedup_15m", 2},
                                                       {"item_map_ruins", 1}};

Amounts Parcel(Call& call) {
  const auto& [item, count] = Parcels[call.Get<db::Intelligence>(call.uid).i_intelligence];
  return {{IdOf<table::Itemlist>(item), count}};
}

void SendCourier(Call& call, int64_t seconds) {
  auto& courier = call.Own<db::Intelligence>();
  courier.timer_start = call.Now();
  courier.active_time = call.Now() + seconds;
}

const OnNewPlayer sendFirstCourier([](Call& call, Account) { SendCourier(call, SecondsToFirstCourier); });

}  // namespace

OPERATION(Intelligence, GetInfo) {
  call.payload = ToJson(Parcel(call));
}

OPERATION(Intelligence, Gain) {
  Require(call.Get<db::Intelligence>(call.uid).active_time <= call.Now(), "The courier isn't here yet.");
  Grant(call, Parcel(call));
  auto& courier = call.Own<db::Intelligence>();
  courier.i_intelligence = (courier.i_intelligence + 1) % std::ssize(Parcels);
  SendCourier(call, SecondsBetweenCouriers);
}

}  // namespace server
