// Why a city left the map.
#include "data/db/city.h"

#include "data/city_constant.h"

bool CityDatabaseCell::IsCompensateClearAway() const {
  return clear_away == ClearAwayConstant::FIRE || clear_away == ClearAwayConstant::INACTIVE;
}
