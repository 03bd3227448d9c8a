// Reservists: a resource that comes by itself until the city is full.
#pragma once

#include "server/rules/call.h"

namespace server {

/// With those who have come since they were last counted.
int64_t Reservists(Call& call);
double ReservistsPerHour(Call& call);
/// How many more the city takes in.
int64_t RoomLeftForReservists(Call& call);
/// Writes the present number into city_ext.
void CountReservists(Call& call);

}  // namespace server
