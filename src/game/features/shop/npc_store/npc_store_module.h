// NpcStoreModule: the city's market stall, whose goods the server draws.
#pragma once

#include "base/delegate.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class NpcStoreModule : public BaseModule {
 public:
  using OnFetched = Delegate<void(bool isReady)>;

  /// Asks for the goods the first time; afterwards it answers at once.
  void FetchData(OnFetched callback);

  void OnRegister() override;
  void OnRemove() override;

 private:
  void OnGoodsList(bool success, const BaseServiceResponse& response);

  bool isReady = false;
};
