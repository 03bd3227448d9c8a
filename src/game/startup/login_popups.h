// Which windows greet the player after a login. LoginPopupModule shows them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/ui_mediator.h"

namespace LoginPopups {

struct Workload {
  std::string uiName;
  std::shared_ptr<UIMediator::UIParameter> uiParam;
};

/// The results that the player has missed through a restart.
std::vector<Workload> EvaluateMissedResults();
/// Those that are due now, in their order: one piece of news at most, then the reminders. A popup that is shown
/// only now and then counts as shown from here on.
std::vector<Workload> Evaluate();

}  // namespace LoginPopups
