// SearchCoordinateModule: remembers the place that the player last searched for.
#pragma once

#include "framework/core/module_manager.h"
#include "util/coordinate.h"

class SearchCoordinateModule : public BaseModule {
 public:
  Coordinate Location;  // K is 0 while there is none

  void OnRegister() override { StartAtCity(); }
  /// Unless there is a place already.
  void StartAtCity();
};
