// The courier of the intelligence station: what he brings, and when he comes again.
#include <string>

#include "server/call.h"
#include "server/estate.h"

namespace server {
namespace {

// Shows and hands out a fixed parcel of two speed-up items. Gaining one stores the time of the
// next visit, which the following call is checked against.
constexpr int64_t SecondsBetweenCouriers = 4 * 3600;
constexpr int64_t ItemsInParcel = 2;

int64_t ParcelItem(Call& call) {
  return call.kingdom.Row("itemlist", "item_building_speedup_5m")["InternalId"].AsLong();
}

void GetParcel(Call& call) {
  call.payload.Set(std::to_string(ParcelItem(call)), ItemsInParcel);
}

void GainParcel(Call& call) {
  const int64_t now = Now() / 1000;
  // A time equal to now is already enough.
  if (call.player->records.Find("intelligence")["active_time"].AsLong() > now) {
    call.Fail(5, "The courier isn't here yet.");
    return;
  }
  EstateOf(call).AddItem(ParcelItem(call), ItemsInParcel);
  // Times are in seconds: a parcel taken at 1000000 allows the next at 1014400.
  call.player->records.Set(
      "intelligence", Json::Object({{"uid", call.player->uid}}),
      Json::Object({{"timer_start", now}, {"active_time", now + SecondsBetweenCouriers}}));
}

const Operations kIntelligence({{"Intelligence:GetInfo", &GetParcel}, {"Intelligence:Gain", &GainParcel}});

}  // namespace
}  // namespace server
