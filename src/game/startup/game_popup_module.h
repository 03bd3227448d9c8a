// GamePopupModule: windows that should appear as soon as the player is free, one after another.
#pragma once

#include <deque>
#include <memory>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/ui/ui_mediator.h"

class GamePopupModule : public BaseModule {
 public:
  void OnRegister() override;

  /// Queues a window; it opens when no dialog or popup is open.
  void ShowGamePopup(const std::string& uiName, std::shared_ptr<UIMediator::UIParameter> param = {});
  void ShowNextPopup();
  bool IsWaiting() const { return !_uiQueue.empty(); }

 private:
  struct Workload {
    std::string uiName;
    std::shared_ptr<UIMediator::UIParameter> uiParam;
  };

  std::deque<Workload> _uiQueue;
};
