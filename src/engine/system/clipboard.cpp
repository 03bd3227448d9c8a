// Without a window the program keeps a clipboard of its own.
#include "engine/system/clipboard.h"

#include <SDL.h>

namespace engine {
namespace {

std::string ownText;

bool HasWindowSystem() {
  return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

}  // namespace

std::string Clipboard::GetText() {
  if (!HasWindowSystem()) {
    return ownText;
  }
  char* text = SDL_GetClipboardText();
  std::string result = text ? text : "";
  SDL_free(text);
  return result;
}

void Clipboard::SetText(std::string_view text) {
  ownText = text;
  if (HasWindowSystem()) {
    SDL_SetClipboardText(ownText.c_str());
  }
}

}  // namespace engine
