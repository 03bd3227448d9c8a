// GoBack: what the close button of a window does to which others lead: the player returns to where he came
// from.
#pragma once

#include "framework/ui/ui_manager.h"

inline void GoBack(UIMediator& window) {
  if (UIManager::Instance().CanBackToPrevious()) {
    UIManager::Instance().BackToPrevious();
  } else {
    window.CloseSelf();
  }
}
