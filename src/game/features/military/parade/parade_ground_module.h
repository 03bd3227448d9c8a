// ParadeGroundModule: which of the city's troops stand on the parade ground, and which are still on their way
// there.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"

class CityExtDatabaseCell;

class ParadeGroundModule : public BaseModule {
 public:
  using Troops = OrderedMap<int32_t, int64_t>;  // number by unit

  /// The troops leave the building in a slot.
  void PlayGotoParadeGroudAnimation(int32_t slotId, const Troops& troops);
  void OnArrivedParadeGround(const Troops& troops);
  /// Of "infantry", "cavalry" or "ranged".
  int64_t GetTroopsInParadeGround(const std::string& troopType) const;

  void OnRegister() override;
  void OnRemove() override;

 private:
  void OnCityExtDatabaseChanged(const std::shared_ptr<CityExtDatabaseCell>& row);

  Troops _allOnTheWayToParadeGround;
};
