// UIRegister: makes the game's windows known to the UI manager, by name.
#pragma once

namespace UIRegister {

/// Those that are needed before any content is downloaded.
void RegisterPrerequestUI();
/// Those that describe themselves, which needs no downloaded content either.
void RegisterDescribedUI();
/// All of them, once the content is up to date, with the window processors.
void RegisterAllUI();

}  // namespace UIRegister
