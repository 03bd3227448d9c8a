// The X server tells with each key and click what is held.
#include "engine/platform/held_keys.h"

#include <SDL.h>
#include <SDL_syswm.h>
#undef None  // a macro of X11

namespace engine {

namespace {

/// Comes before SDL hands the key to the input method.
int LetGo(void*, SDL_Event* event) {
  if (event->type != SDL_SYSWMEVENT || event->syswm.msg->subsystem != SDL_SYSWM_X11) {
    return 0;
  }
  const XEvent& told = event->syswm.msg->msg.x11.event;
  if (told.type != KeyPress && told.type != ButtonPress) {
    return 0;
  }
  const unsigned held = told.type == KeyPress ? told.xkey.state : told.xbutton.state;
  const SDL_Keymod known = SDL_GetModState();
  if (((known & KMOD_CTRL) != 0 && (held & ControlMask) == 0) ||
      ((known & KMOD_SHIFT) != 0 && (held & ShiftMask) == 0)) {
    SDL_ResetKeyboard();
  }
  return 0;
}

}  // namespace

void WatchHeldKeys() {
  SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
  SDL_DelEventWatch(&LetGo, nullptr);
  SDL_AddEventWatch(&LetGo, nullptr);
}

}  // namespace engine
