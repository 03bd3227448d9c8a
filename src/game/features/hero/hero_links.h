// What several hero windows have in their title bars, and ways out of them.
#pragma once

#include "game/ui/kit.h"

namespace HeroLinks {

/// The player's hero experience, with a button for more unless `onMore` is empty.
void DescribeExperience(Pane header, Binding value, Pane::Handler onMore = {});
void OpenMoreExperience();

}  // namespace HeroLinks
