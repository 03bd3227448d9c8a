// What the windows of city buffs are opened with.
#pragma once

#include <cstdint>
#include <memory>

#include "base/delegate.h"
#include "framework/ui/kit/window_parameter.h"

class CityBuffGroupConfigCell;

DECLARE_WINDOW(CityBuffUIMediator, void);

/// The items that start buffs of one group.
struct CityBuffDetailsParameter {
  const CityBuffGroupConfigCell* groupConfigCell = nullptr;
};
DECLARE_WINDOW(CityBuffDetailsUIMediator, CityBuffDetailsParameter);

/// The choice for one group in the editor of the preset.
struct CityBuffConfigureSlotData {
  const CityBuffGroupConfigCell* buffGroupCell = nullptr;
  int32_t selectItemId = 0;  // 0 for none
};
DECLARE_WINDOW(CityBuffConfigureUIMediator, void);

/// The chooser writes into the editor's own data.
struct CityBuffConfigureSelectParameter {
  std::shared_ptr<CityBuffConfigureSlotData> configureData;
};
DECLARE_WINDOW(CityBuffConfigureSelectUIMediator, CityBuffConfigureSelectParameter);

struct CityBuffConfigureConfirmParameter {
  Delegate<void()> OnConfirm;
  bool isWithoutShield = false;  // the preset has a shield that can't be raised now
};
DECLARE_WINDOW(CityBuffConfigureConfirmUIMediator, CityBuffConfigureConfirmParameter);
