// IntelligenceModule: the intelligence station and its treasure maps.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/module_manager.h"
#include "util/coordinate.h"

class IntelligenceModule : public BaseModule {
 public:
  static constexpr int32_t TIMES_FOR_ONE_DAY = 10;  // treasure-map digs

  /// Marks where a treasure map says to dig, if that tile is free. Only this client sees the mark.
  void CreateBunkerAim(const Coordinate& location, int64_t mapId);
  /// Takes those marks off the map again.
  void ClearBunkers();

 private:
  std::vector<Coordinate> _bunkers;
};
