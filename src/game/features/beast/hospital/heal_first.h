// What stands between a tired beast and the wall or a march.
#pragma once

#include "base/delegate.h"
#include "game/features/beast/beast_lookups.h"

/// Goes on at once with a beast that has stamina and isn't in the hospital. For another one it offers the
/// hospital, or healing by diamonds, after which it goes on.
void HealFirstIfNeeded(const BeastPointer& beast, Delegate<void()> goOn);
