// WindowTour: opens windows one by one in the running game, with their samples, and looks at each. The test
// of all windows and `game --gallery` both take it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/driver/inspection.h"

namespace Brimwork {
struct ClassDescription;
}
class Driver;

namespace WindowTour {

/// The registered windows that any of the names fits, all for no names; * stands for anything. Those of one
/// scene follow each other. Throws a DriverFailure for a name that fits none.
std::vector<const Brimwork::ClassDescription*> Choose(const std::vector<std::string>& names);

/// Gives the player so many of each item in his bag that each count has to show its separators.
void MakeRich(Driver& player);

/// The faults of an open window that are the same a moment later: a text that runs through a ticker, or grows
/// in an animation, has none.
std::vector<WindowFault> LastingFaults(Driver& player, Brimwork::UIMediator& window);

/// Goes to the window's scene, opens, inspects and closes it, and leaves the game fit for the next one.
/// Writes a picture if a path is given.
std::vector<WindowFault> Visit(Driver& player, const Brimwork::ClassDescription& window,
                               const std::string& picturePath = {});

/// Opens the window and carries out one change of the world after another under it. Each time it has to show
/// what the same window shows when it is opened anew. One that has closed by itself is "closed".
std::vector<WindowFault> FindOutdated(Driver& player, const Brimwork::ClassDescription& window,
                                      const std::vector<std::function<void()>>& changes);

}  // namespace WindowTour
