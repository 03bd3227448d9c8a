// The clipboard through SDL. Without a window the text stays inside the program.
#include "engine/system/clipboard.h"

#include <SDL_clipboard.h>
#include <SDL_video.h>

namespace engine::Clipboard {

namespace {

std::string ownText;

}  // namespace

std::string GetText() {
  if (SDL_GetCurrentVideoDriver() == nullptr || SDL_HasClipboardText() == SDL_FALSE) {
    return ownText;
  }
  char* text = SDL_GetClipboardText();
  const std::string copied = text;
  SDL_free(text);
  return copied;
}

void SetText(const std::string& text) {
  ownText = text;
  if (SDL_GetCurrentVideoDriver() != nullptr) {
    SDL_SetClipboardText(text.c_str());
  }
}

}  // namespace engine::Clipboard
