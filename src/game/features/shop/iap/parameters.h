// What the windows that sell for real money are opened with.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "data/config/records.h"
#include "framework/ui/kit/window_parameter.h"
#include "game/features/shop/iap/iap_package_data.h"

enum class IAPPage { Package = 0, Diamond = 1 };

struct IAPStoreParameter {
  IAPPage page = IAPPage::Package;
  const IapPackageGroupConfigCell* focusePackageGroup = nullptr;  // is scrolled into view once
};
DECLARE_WINDOW(IAPStoreUIMediator, IAPStoreParameter);

struct IAPPackageParameter {
  IAPPackageData iapPackageData;
  std::vector<Reward> contents = {};  // of a package that was bought; else they are as the catalogue has them
};
DECLARE_WINDOW(IAPStoreInfoUIMediator, IAPPackageParameter);
DECLARE_WINDOW(IAPPackageBuySuccessUIMediator, IAPPackageParameter);

struct IAPDiamondParameter {
  IAPDiamondData diamondData;
};
DECLARE_WINDOW(IAPDiamondBuySuccessUIMediator, IAPDiamondParameter);

/// Without it the window shows what the catalogue recommends.
struct IAPRecommendParameter {
  int32_t packageGroupInternalId = 0;  // from 1 on: that group's package instead of the one below
  std::shared_ptr<IAPPackageData> activePackageData;
  bool backToPrevious = true;  // when the package is gone: back by one window instead of closing
};
DECLARE_WINDOW(IAPRecommendUIMediator, std::optional<IAPRecommendParameter>);

struct IAPRelevantPackageParameter {
  IAPPackageData::List iapPackags;
};
DECLARE_WINDOW(IAPRelevantPackageUIMediator, IAPRelevantPackageParameter);
