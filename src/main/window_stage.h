// Shows one window by itself, for whoever works on it: no server, no start-up, no scene.
#pragma once

#include <string>

/// Throws std::runtime_error, with the names of all windows, when there is none of that name.
void ShowOnlyWindow(const std::string& name);
