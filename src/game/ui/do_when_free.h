// DoWhenFree: for the few orders that would mean something else after the one before them, such as buying
// what stands on the third shelf. All others wait by themselves: SendRequest.
#pragma once

#include "base/delegate.h"
#include "framework/service/send_request.h"
#include "framework/ui/ui_mediator.h"

/// Calls the deed at once, or when all orders that were tapped before it have been answered. It sends only if
/// what the player has seen still holds. Until then the button is locked, and whoever closes the window has
/// changed his mind: he is told that nothing was done.
void DoWhenFree(const UIMediator& window, const Lockable& button, Delegate<void()> deed);

/// For a tap whose window the player leaves right after it: the deed holds all that it needs, and is also done
/// when the window has closed.
void DoWhenFree(const Lockable& button, Delegate<void()> deed);
