// Turns the window's input events into the engine's touches, keys and texts.
#pragma once

union SDL_Event;
struct SDL_Window;

namespace engine {

void HandOverInput(const SDL_Event& event, SDL_Window* window);

}  // namespace engine
