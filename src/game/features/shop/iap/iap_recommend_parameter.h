// What the window of a recommended package is opened with.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/ui/ui_mediator.h"
#include "game/features/shop/iap/iap_package_data.h"

class IAPRecommendParameter : public UIMediator::UIParameter {
 public:
  int32_t packageGroupInternalId = 0;  // from 1 on: that group's package instead of the one below
  std::shared_ptr<IAPPackageData> activePackageData;
  bool backToPrevious = true;  // when the package is gone: back by one window instead of closing
};
