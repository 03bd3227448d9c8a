// Choosing a beast: its entry in a list, and the prompt for one that must be healed first.
#pragma once

#include <cstdint>
#include <memory>

#include "base/delegate.h"
#include "data/db/beast.h"
#include "framework/ui/kit/window_parameter.h"

struct DinosaurInfo {
  std::shared_ptr<BeastDatabaseCell> dinoCell;
  bool selected = false;
  bool showStatus = true;  // false: any beast can be chosen, whatever its state
  Delegate<void(DinosaurInfo& chosen)> clickHandler;
  int64_t battlePowner = 0;

  bool CanJoinMarch() const {
    return dinoCell->GetAllStateRet() == static_cast<int32_t>(BeastStateEnum::Beast_In_Ready);
  }
};

struct BeastSelectConfirmParameter {
  using Callback = Delegate<void(const std::shared_ptr<BeastDatabaseCell>& beast)>;

  std::shared_ptr<BeastDatabaseCell> beastCell;
  Callback buttonACallback;  // to the hospital
  Callback buttonBCallback;  // heal at once
};
DECLARE_WINDOW(BeastSelectConfirmMediator, BeastSelectConfirmParameter);
