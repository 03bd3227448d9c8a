// A stage for windows by themselves: texts, tables and the UI's layers, but no player, no scene and no
// server. `game --window NAME` shows one on it.
#pragma once

#include <string>

void SetUpWindowStage();
void TearDownWindowStage();

/// Sets the stage up and opens the window with its sample parameter. Throws when there is no such window.
void ShowOnlyWindow(const std::string& name);
