// Effects that are played over a widget of a window.
#pragma once

#include <string>

#include "framework/assets/visual_effect.h"

/// Plays an effect once, and tells when it is over; at once if it can't be had. `effect` is a member of the
/// part that owns `place`.
void PlayWindowEffect(EffectCreater& effect, const std::string& name, engine::Transform& place,
                      Delegate<void()> onEnd = {});
