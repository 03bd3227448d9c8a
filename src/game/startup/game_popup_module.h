// GamePopupModule: windows that should appear as soon as the player is free, one after another.
#pragma once

#include <deque>
#include <memory>
#include <string>

#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"
#include "framework/ui/ui_mediator.h"

class GamePopupModule : public BaseModule, public IGapTicker {
 public:
  void OnRegister() override;
  void OnRemove() override;

  /// Queues a window; it opens when no dialog or popup is open.
  void ShowGamePopup(const std::string& uiName, std::shared_ptr<UIMediator::UIParameter> param = {});
  void ShowNextPopup();
  bool IsWaiting() const { return !_uiQueue.empty(); }
  void Tick(float delta) override;

 private:
  struct Workload {
    std::string uiName;
    std::shared_ptr<UIMediator::UIParameter> uiParam;
  };

  void OnShowNext(const IEvent&) { ShowNextPopup(); }

  std::deque<Workload> _uiQueue;
};
