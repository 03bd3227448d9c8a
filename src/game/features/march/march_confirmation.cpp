/*
 * Builds a yes/no warning that hands the caller's delegate to the Yes button.
 */
#include "game/features/march/march_confirmation.h"

#include "game/ui/messages.h"

void WarnBeforeMarch(std::string_view content, Delegate<void()> goOn) {
  Ask("id_uppercase_warning", content)
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .Risky()
      .OnYes(std::move(goOn));
}
