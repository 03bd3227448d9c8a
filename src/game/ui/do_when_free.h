// DoWhenFree: for what the player has agreed to. A command is ignored while another one is under way, and
// with its question closed nobody would notice.
#pragma once

#include "base/delegate.h"
#include "framework/service/send_request.h"
#include "framework/ui/ui_mediator.h"

/// Calls the deed at once, or as soon as no command is under way. Until then the button is locked, and
/// whoever closes the window has changed his mind. For questions that lead to the server; others must work
/// without it.
void DoWhenFree(const UIMediator& window, const Lockable& button, Delegate<void()> deed);
