// Mouse, fingers and keyboard.
#include "engine/platform/window_events.h"

#include <SDL.h>

#include "engine/input/input.h"
#include "engine/screen.h"

namespace engine {

namespace {

// Turns what SDL tells of mouse, fingers and keys into calls of InputQueue. HandOverInput takes
// one event at a time and keeps in statics what must outlast it: the fingers that are down, the
// modifiers of the last key event and whether a word is being composed. Places pass through
// ToScreen and keys through ToKey, which gives nothing for keys without a meaning here. Events
// must come in the order they happened, since clicks and typed text are judged by the key event
// before them.
constexpr int MouseFinger = 0;  // fingers count from 1

/// From the window's points, downwards, to pixels upwards.
Vector2 ToScreen(SDL_Window* window, float x, float y) {
  int width = 1;
  int height = 1;
  SDL_GetWindowSize(window, &width, &height);
  // With a window of 1280 x 720 points and a screen of 2560 x 1440 pixels, the point (320, 180)
  // becomes (640, 1080).
  return {x * static_cast<float>(Screen::Width()) / static_cast<float>(std::max(width, 1)),
          static_cast<float>(Screen::Height()) * (1 - y / static_cast<float>(std::max(height, 1)))};
}

// SDL gives a finger's place as shares of the window from 0 to 1, so its size in points isn't
// needed.
Vector2 ToScreen(const SDL_TouchFingerEvent& finger) {
  return {finger.x * static_cast<float>(Screen::Width()),
          (1 - finger.y) * static_cast<float>(Screen::Height())};
}

/// Small numbers for the system's finger ids, the lowest free one first.
class Fingers {
 public:
  // If fingers 1 and 2 are down and 1 is lifted, the next gets 1 again, while the other keeps 2.
  int Down(SDL_FingerID finger) {
    const size_t place = PlaceOf(std::nullopt);
    if (place == _fingers.size()) {
      _fingers.emplace_back();
    }
    _fingers[place] = finger;
    return static_cast<int>(place) + 1;
  }
  // A finger that isn't down gets a number past all places: 3 where there are two.
  int Find(SDL_FingerID finger) const { return static_cast<int>(PlaceOf(finger)) + 1; }
  void Up(SDL_FingerID finger) {
    if (const size_t place = PlaceOf(finger); place < _fingers.size()) {
      // The place is emptied, not erased: otherwise the fingers behind it would change their
      // numbers in mid-touch.
      _fingers[place].reset();
    }
  }

 private:
  // Searching for nullopt finds the first free place. Where nothing matches, the result is the
  // size of the list, which callers must check before they use it as an index.
  size_t PlaceOf(std::optional<SDL_FingerID> finger) const {
    return static_cast<size_t>(std::find(_fingers.begin(), _fingers.end(), finger) - _fingers.begin());
  }

  std::vector<std::optional<SDL_FingerID>> _fingers;
};

/// The letter of a shortcut. Where the keyboard has no Latin letters, as a Russian one, the key's place counts.
SDL_Keycode LetterOf(const SDL_Keysym& key) {
  for (const auto& [place, letter] : {std::pair(SDL_SCANCODE_A, SDLK_a), std::pair(SDL_SCANCODE_C, SDLK_c),
                                      std::pair(SDL_SCANCODE_V, SDLK_v), std::pair(SDL_SCANCODE_X, SDLK_x),
                                      std::pair(SDL_SCANCODE_Z, SDLK_z)}) {
    // A Russian layout has no key for SDLK_c, so the key in that place counts as one. A French one
    // has SDLK_a elsewhere, so its own letter stands.
    if (key.scancode == place && SDL_GetScancodeFromKey(letter) == SDL_SCANCODE_UNKNOWN) {
      return letter;
    }
  }
  return key.sym;
}

std::optional<Key> ToKey(const SDL_Keysym& key) {
  const bool isControl = (key.mod & (KMOD_CTRL | KMOD_GUI)) != 0;
  switch (LetterOf(key)) {
    case SDLK_AC_BACK:
    case SDLK_ESCAPE:
      return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:  // with the left Alt it is about the window
      return (key.mod & KMOD_LALT) == 0 ? std::optional(Key::Enter) : std::nullopt;
    case SDLK_BACKSPACE:
      return isControl ? Key::WordBackspace : Key::Backspace;
    case SDLK_DELETE:
      return isControl ? Key::WordDelete : Key::Delete;
    case SDLK_LEFT:
      return isControl ? Key::WordLeft : Key::Left;
    case SDLK_RIGHT:
      return isControl ? Key::WordRight : Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_HOME:
      return isControl ? Key::TextStart : Key::Home;
    case SDLK_END:
      return isControl ? Key::TextEnd : Key::End;
    case SDLK_TAB:
      return Key::Tab;
    case SDLK_a:
      return isControl ? std::optional(Key::SelectAll) : std::nullopt;
    case SDLK_c:
      return isControl ? std::optional(Key::Copy) : std::nullopt;
    case SDLK_v:
      return isControl ? std::optional(Key::Paste) : std::nullopt;
    case SDLK_x:
      return isControl ? std::optional(Key::Cut) : std::nullopt;
    case SDLK_z:  // with Shift it would bring back what was undone
      return isControl && (key.mod & KMOD_SHIFT) == 0 ? std::optional(Key::Undo) : std::nullopt;
    default:
      return std::nullopt;
  }
}

// Keys without a character carry SDLK_SCANCODE_MASK and so lie above the first range. Those of the
// number pad carry it too and need their own.
bool IsLetter(SDL_Keycode key) {
  return (key >= SDLK_SPACE && key < SDLK_SCANCODE_MASK) || (key >= SDLK_KP_DIVIDE && key <= SDLK_KP_PERIOD);
}

}  // namespace

void HandOverInput(const SDL_Event& event, SDL_Window* window) {
  static Fingers fingers;
  static Uint16 held = 0;  // Ctrl and the like since the last key; by now they may have changed
  static bool isComposing = false;
  switch (event.type) {
    case SDL_MOUSEMOTION: {
      const Vector2 place =
          ToScreen(window, static_cast<float>(event.motion.x), static_cast<float>(event.motion.y));
      InputQueue::MouseMove(place);
      // A mouse that moves with no left button held touches nothing.
      if (event.motion.state & SDL_BUTTON_LMASK) {
        InputQueue::TouchMove(MouseFinger, place);
      }
      break;
    }
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) {
        const Vector2 place =
            ToScreen(window, static_cast<float>(event.button.x), static_cast<float>(event.button.y));
        // SDL's button events carry no modifiers, so Shift comes from the last key event.
        event.type == SDL_MOUSEBUTTONDOWN
            ? InputQueue::TouchDown(MouseFinger, place, (held & KMOD_SHIFT) != 0)
            : InputQueue::TouchUp(MouseFinger, place);
      }
      break;
    case SDL_MOUSEWHEEL:
      InputQueue::Scroll(event.wheel.preciseY);
      break;
    case SDL_FINGERDOWN:
      InputQueue::TouchDown(fingers.Down(event.tfinger.fingerId), ToScreen(event.tfinger));
      break;
    case SDL_FINGERMOTION:
      InputQueue::TouchMove(fingers.Find(event.tfinger.fingerId), ToScreen(event.tfinger));
      break;
    case SDL_FINGERUP:
      // The number is looked up before Up frees it; afterwards Find would no longer know the
      // finger.
      InputQueue::TouchUp(fingers.Find(event.tfinger.fingerId), ToScreen(event.tfinger));
      fingers.Up(event.tfinger.fingerId);
      break;
    case SDL_KEYDOWN:
      held = event.key.keysym.mod;
      if (const std::optional<Key> key = ToKey(event.key.keysym)) {
        InputQueue::KeyDown(*key, (event.key.keysym.mod & KMOD_SHIFT) != 0);
      } else if (isComposing && IsLetter(event.key.keysym.sym)) {
        InputQueue::KeyDown(Key::Letter);
      }
      break;
    case SDL_KEYUP:
      held = event.key.keysym.mod;
      if (const std::optional<Key> key = ToKey(event.key.keysym)) {
        InputQueue::KeyUp(*key);
      }
      break;
    case SDL_TEXTINPUT:
      // A shortcut on a key with a letter that isn't Latin comes as that letter, too.
      if ((held & KMOD_CTRL) == 0 || (held & (KMOD_ALT | KMOD_MODE)) != 0) {
        // AltGr may be reported as Ctrl together with Alt, and the characters it types must still
        // arrive.
        InputQueue::Type(event.text.text);
      }
      break;
    case SDL_TEXTEDITING:
      // Empty text means that nothing is being composed any more.
      isComposing = event.edit.text[0] != '\0';
      InputQueue::Compose(event.edit.text);
      break;
    case SDL_TEXTEDITING_EXT:  // a longer one
      InputQueue::Compose(event.editExt.text ? event.editExt.text : "");
      // SDL leaves this text to the receiver to free, so such an event may be handed over only
      // once.
      SDL_free(event.editExt.text);
      break;
    default:
      break;
  }
}

}  // namespace engine
