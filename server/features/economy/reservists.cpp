// Counts the reservists who have come, and fills the city up for diamonds.
#include "server/features/economy/reservists.h"

#include <cmath>

#include "server/db/city_ext.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/op/city.h"
#include "server/rules/operation.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

int64_t RoomForReservists(Call& call) {
  return std::max<int64_t>(1, BoostedDown(call, "calc_reservist_capacity"));
}

/// Since they were last counted. The last one may still be under way.
double NewReservists(Call& call) {
  const auto& city = call.Get<db::CityExt>(call.uid);
  const auto seconds = static_cast<double>(call.Now() - city.reservists_counted);
  return city.reservist_under_way + seconds * ReservistsPerHour(call) / Hour;
}

const OnNewPlayer beginCounting([](Call& call,
                                   Account) { call.Own<db::CityExt>().reservists_counted = call.Now(); },
                                OnNewPlayer::Stage::Lord);
const OnLogin countAtLogin(&CountReservists);
// Those who have come did so at the old pace. When the city is full follows from the new one.
const OnBenefitChange countBeforeChange([](Call& call, int64_t) { CountReservists(call); });
const OnBenefitsChanged countAfterChange(&CountReservists);

}  // namespace

double ReservistsPerHour(Call& call) {
  const auto troops =
      static_cast<double>(std::max<int64_t>(1, Sum(call.Get<db::CityExt>(call.uid).total_troop)));
  // Fewer troops draw reservists faster, between the plain pace and a highest multiple. A capacity
  // of 1,000 with a density of 2 and 500 troops gives 4, which a highest multiple of 3 cuts to 3.
  // Troops count as at least 1, so that an empty city doesn't divide by 0.
  const double crowding =
      Boosted(call, "calc_reservist_capacity") * Boosted(call, "calc_reservist_density") / troops;
  const double influx =
      std::max(1.0, std::min(Boosted(call, "calc_reservist_production_max_multiple"), crowding));
  return influx * Boosted(call, "calc_reservist_production");
}

int64_t Reservists(Call& call) {
  const auto& city = call.Get<db::CityExt>(call.uid);
  if (city.reservists_counted == call.Now()) {
    return city.reservist;
  }
  const auto come = static_cast<int64_t>(NewReservists(call));
  // Nobody comes beyond the room, but nobody is sent away either. With room for 500, 490 and 30
  // newcomers make 500, while a stored 600 stays 600.
  return std::max(city.reservist, std::min(RoomForReservists(call), city.reservist + come));
}

int64_t RoomLeftForReservists(Call& call) {
  return std::max<int64_t>(0, RoomForReservists(call) - Reservists(call));
}

void CountReservists(Call& call) {
  // These three come before the row is written: once reservists_counted is now, the time that has
  // passed reads as 0.
  const int64_t reservists = Reservists(call);
  const int64_t missing = RoomLeftForReservists(call);
  const double come = NewReservists(call);
  auto& city = call.Own<db::CityExt>();
  city.reservist = reservists;
  // Keeps the part of a person, so that frequent counting loses nobody: of 2.9, 2 are counted and
  // 0.9 goes on. A full city starts again from 0.
  city.reservist_under_way = missing > 0 ? come - std::floor(come) : 0;
  city.reservists_counted = call.Now();
  // With 10 missing, 0.5 under way and 95 an hour, the city is full in 9.5 * 3,600 / 95 = 360
  // seconds. The pace counts as at least 1, which bounds the division.
  city.reservist_recover_time =
      call.Now() + std::llround((static_cast<double>(missing) - city.reservist_under_way) * Hour /
                                std::max(1.0, ReservistsPerHour(call)));
}

OPERATION(City, FullReservist) {
  // Can be negative when the city holds more than its room, which the check below refuses as well.
  const int64_t missing = RoomForReservists(call) - Reservists(call);
  Require(missing > 0, refusal::AlreadyDone);
  // The client counts the price from this, too.
  const int64_t left = call.Get<db::CityExt>(call.uid).reservist_recover_time - call.Now();
  Pay(call, {}, {.diamonds = in.diamond, .fee = PriceOfTime(Wait::Reservist, static_cast<double>(left))});
  Grant(call, IdOf<table::ResourceMain>("resource_reservist"), missing);
}

}  // namespace server
