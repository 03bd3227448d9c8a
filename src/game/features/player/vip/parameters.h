// What the VIP windows are opened with.
#pragma once

#include <string>

#include "framework/ui/kit/window_parameter.h"

DECLARE_WINDOW(VipUIMediator, void);

struct VipShopParameter {
  static constexpr const char* Points = "quickvip";
  static constexpr const char* Time = "quickvipactive";

  std::string shopLocation;
};
DECLARE_WINDOW(VipShopUIMediator, std::optional<VipShopParameter>);
