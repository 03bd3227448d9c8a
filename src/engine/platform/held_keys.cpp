// The X server tells with each key and click what is held.
#include "engine/platform/held_keys.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/keysym.h>
#undef None  // a macro of X11

#include <algorithm>
#include <array>

namespace engine {

namespace {

/// What becomes next of a key, among the events that wait behind the one that is being read.
struct NextOfKey {
  KeyCode code = 0;
  int type = 0;  // KeyPress, KeyRelease or none
};

/// Xlib asks this about each event that waits.
Bool FindNextOfKey(Display*, XEvent* event, XPointer search) {
  auto& next = *reinterpret_cast<NextOfKey*>(search);
  if (next.type == 0 && (event->type == KeyPress || event->type == KeyRelease) &&
      event->xkey.keycode == next.code) {
    next.type = event->type;
  }
  return False;  // it goes on waiting
}

/// Where Ctrl and Shift together change the keyboard's language, the second one counts as neither, but is
/// held. By the time a slow frame reads the key that was hit with them, they may have been let go.
bool WasAnyHeld(Display* server, const std::array<KeySym, 2>& keys) {
  std::array<char, 32> down{};
  XQueryKeymap(server, down.data());
  return std::ranges::any_of(keys, [server, &down](KeySym key) {
    NextOfKey next{.code = XKeysymToKeycode(server, key)};
    XEvent none;
    XCheckIfEvent(server, &none, &FindNextOfKey, reinterpret_cast<XPointer>(&next));
    const bool isDown = (down[next.code / 8] >> (next.code % 8) & 1) != 0;
    return next.code != 0 && (next.type == 0 ? isDown : next.type == KeyRelease);
  });
}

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
  Display* server = told.xany.display;
  if (((known & KMOD_CTRL) != 0 && (held & ControlMask) == 0 &&
       !WasAnyHeld(server, {XK_Control_L, XK_Control_R})) ||
      ((known & KMOD_SHIFT) != 0 && (held & ShiftMask) == 0 &&
       !WasAnyHeld(server, {XK_Shift_L, XK_Shift_R}))) {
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
