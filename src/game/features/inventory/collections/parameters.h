// What the windows of collections are opened with.
#pragma once

#include <cstdint>
#include <string>

#include "framework/service/send_request.h"
#include "framework/ui/kit/window_parameter.h"

class CollectGroupConfigCell;

DECLARE_WINDOW(CollectingMainUIMediator, void);

struct CollectingItemParameter {
  int32_t i_type = 0;
};
DECLARE_WINDOW(CollectingItemUIMediator, CollectingItemParameter);

struct CollectingDetailsParameter {
  int32_t i_collecting = 0;  // the InternalId of the piece's row, not its item
};
DECLARE_WINDOW(CollectingDetailsUIMediator, CollectingDetailsParameter);

/// Asks before a number of one item is handed in.
struct CollectingDonateParameter {
  int32_t i_item = 0;
  int32_t need_count = 0;
  // Finished texts.
  std::string ui_title;
  std::string confirmText;
  std::string contentText;
  Delegate<void()> confirmCallBack;
  Delegate<void()> cancelCallBack;
};
DECLARE_WINDOW(CollectingDonateUIMediator, CollectingDonateParameter);

struct CollectingExchangeParameter {
  const CollectGroupConfigCell* i_group = nullptr;  // gives the title
  int32_t i_combine = 0;
};
DECLARE_WINDOW(CollectingExchangeUIMediator, CollectingExchangeParameter);
