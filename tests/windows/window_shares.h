// The registered windows, dealt to tests that run side by side.
#pragma once

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "base/split.h"
#include "game/driver/window_tour.h"

namespace WindowShares {

/// Those that WINDOWS in the environment names, or all. Few come in one share: others aren't worth another
/// start of the game.
inline std::vector<const Brimwork::ClassDescription*> Get(size_t share, size_t shares) {
  constexpr size_t Least = 20;
  const char* names = std::getenv("WINDOWS");
  const auto chosen = WindowTour::Choose(names ? Split(names, ',') : std::vector<std::string>());
  const size_t size = std::max(Least, chosen.size() / shares + 1);
  const size_t begin = std::min(chosen.size(), share * size);
  const size_t end = std::min(chosen.size(), begin + size);
  return {chosen.begin() + static_cast<std::ptrdiff_t>(begin),
          chosen.begin() + static_cast<std::ptrdiff_t>(end)};
}

}  // namespace WindowShares
