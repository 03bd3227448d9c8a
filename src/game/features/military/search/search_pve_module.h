// SearchPVEModule: asks for the monsters and camps near the player's city.
#pragma once

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class SearchPVEModule : public BaseModule {
 public:
  SentRequest FindNearbyMonster() const;
};
