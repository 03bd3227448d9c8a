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

Amounts Parcel() {
  return {{IdOf<table::Itemlist>("item_building_speedup_5m"), 2}};
}

void SendCourier(Call& call, int64_t seconds) {
  auto& courier = call.Own<db::Intelligence>();
  courier.timer_start = call.Now();
  courier.active_time = call.Now() + seconds;
}

const OnNewPlayer sendFirstCourier([](Call& call, Account) { SendCourier(call, SecondsToFirstCourier); });

}  // namespace

OPERATION(Intelligence, GetInfo) {
  call.payload = ToJson(Parcel());
}

OPERATION(Intelligence, Gain) {
  Require(call.Get<db::Intelligence>(call.uid).active_time <= call.Now(), "The courier isn't here yet.");
  Grant(call, Parcel());
  SendCourier(call, SecondsBetweenCouriers);
}

}  // namespace server
