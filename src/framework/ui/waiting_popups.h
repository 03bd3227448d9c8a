// Popups that wait, hidden, while the player looks at a dialog to which one of them has led. Without this, a
// dialog that opens closes all popups for good.
#pragma once

#include "base/delegate.h"

namespace Brimwork {

/// Runs `lead`, which opens a dialog such as the shop. The popups that are open now come back as they were
/// once the player comes back from there. They close if he goes on to somewhere else.
void ComeBackAfter(const Delegate<void()>& lead);

/// For the UI manager, whose table doesn't have them while they wait.
namespace WaitingPopups {

/// Puts a popup that waits back into the table, still hidden, so that it can be closed like any other.
void TakeBack(int runtimeId);
void TakeBackAll();
/// Shows those whose dialog the player has left, and closes those that have lost what lay below them.
void Update();

}  // namespace WaitingPopups

}  // namespace Brimwork
