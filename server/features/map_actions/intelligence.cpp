// The courier of the intelligence station: what he brings, and when he comes again.
#include "server/db/intelligence.h"

#include "server/features/economy/goods.h"
#include "server/op/intelligence.h"
#include "server/rules/operation.h"
#include "server/table/intelligence_refresh.h"

namespace server {
namespace {

// Runs an endless-looking chain of parcels, where each table row holds a reward, a waiting time
// and the name of its successor. SendCourier notes the parcel under way and when it is due,
// GetInfo tells its reward, and Gain grants that once the time has come and sends the next.
const table::IntelligenceRefresh& Parcel(Call& call) {
  return Row<table::IntelligenceRefresh>(call.Get<db::Intelligence>(call.uid).i_intelligence);
}

void SendCourier(Call& call, const std::string& parcel) {
  const auto& row = Row<table::IntelligenceRefresh>(parcel);
  auto& courier = call.Own<db::Intelligence>();
  courier.i_intelligence = row.InternalId;
  courier.timer_start = call.Now();
  courier.active_time = call.Now() + row.Timer;
}

const OnNewPlayer sendFirstCourier([](Call& call, Account) { SendCourier(call, "parcel_first"); });

}  // namespace

OPERATION(Intelligence, GetInfo) {
  call.payload = ToJson(Parcel(call).RewardId);
}

OPERATION(Intelligence, Gain) {
  Require(call.Get<db::Intelligence>(call.uid).active_time <= call.Now(), "The courier isn't here yet.");
  // A row of the table, not of the player, so NextId still belongs to the parcel just granted
  // while SendCourier rewrites the courier.
  const auto& parcel = Parcel(call);
  Grant(call, parcel.RewardId);
  SendCourier(call, parcel.NextId);
}

}  // namespace server
