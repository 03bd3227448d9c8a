#include "game/features/march/march_confirmation.h"

#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/ui/messages.h"

void WarnBeforeMarch(std::string_view content, Delegate<void()> goOn) {
  Ask("id_uppercase_warning", content)
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .Risky()
      .OnYes(std::move(goOn));
}

void RaiseMarchStartResult() {
  RaiseEvent(EventConstant::MARCH_START_RESULT);
}
