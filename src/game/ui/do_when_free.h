// DoWhenFree: for buttons that send a command, such as a question's YES or a march's start. A command is
// ignored while another one is under way, and the player would see nothing happen.
#pragma once

#include "base/delegate.h"
#include "framework/service/send_request.h"
#include "framework/ui/ui_mediator.h"

/// Calls the deed at once, or as soon as no command is under way. Until then the button is locked, and
/// whoever closes the window has changed his mind. Not for buttons that work without the server: they needn't
/// wait.
void DoWhenFree(const UIMediator& window, const Lockable& button, Delegate<void()> deed);
