// What a desktop does to the window, by the events that tell of it, and what its driver does to the colours.
#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/platform/app_events.h"
#include "engine/platform/window.h"

namespace {

using namespace engine;

// Pushes SDL events at an offscreen window and checks what the engine makes of them: focus,
// pauses, touches, keys and the full screen. The helpers push first and then run a frame of no
// length, in which the engine takes the events up. Static listeners write what they are told into
// one shared string, and Tell() empties it as it returns it, so that the next answer starts
// afresh.
class DesktopWindow : public testing::Test {
 protected:
  void SetUp() override {
    if (!window) GTEST_SKIP() << "no offscreen device";
    AppEvents::Focus().Add(&OnFocus);
    AppEvents::Pause().Add(&OnPause);
    Step(0);
  }
  void TearDown() override {
    AppEvents::Focus().Remove(&OnFocus);
    AppEvents::Pause().Remove(&OnPause);
    InputQueue::Clear();
  }

  /// What the game hears of it.
  static std::string Tell(SDL_WindowEventID kind) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = static_cast<uint8_t>(kind);
    SDL_PushEvent(&event);
    Step(0);
    return std::exchange(heard, {});
  }

  static void Press(SDL_Keycode key, int modifiers = KMOD_NONE) {
    SDL_Event event{};
    event.key.keysym.sym = key;
    event.key.keysym.mod = static_cast<uint16_t>(modifiers);
    // The modifiers go with the first of the two downs alone. If the second one counted as a press
    // too, it would switch the screen straight back. SDL copies what is pushed, so the same event
    // can be changed and used again.
    for (const auto kind : {SDL_KEYDOWN, SDL_KEYDOWN, SDL_KEYUP}) {  // held for a while, longer than Alt
      event.type = kind;
      SDL_PushEvent(&event);
      event.key.keysym.mod = KMOD_NONE;
    }
    Step(0);
  }
  static bool FillsScreen() {
    // The bit is also a part of SDL_WINDOW_FULLSCREEN_DESKTOP, so both kinds of full screen count.
    return (SDL_GetWindowFlags(SDL_GL_GetCurrentWindow()) & SDL_WINDOW_FULLSCREEN) != 0;
  }

  static void OnFocus(bool has) { heard += has ? "focus " : "no focus "; }
  static void OnPause(bool is) { heard += is ? "pause " : "no pause "; }

  std::unique_ptr<engine::Window> window = engine::Window::Open({.title = "", .isOffscreen = true});
  static inline std::string heard;
};

TEST_F(DesktopWindow, GoesOnWhileThePlayerTypesElsewhereAndPausesWhenItIsMinimised) {
  EXPECT_EQ(Tell(SDL_WINDOWEVENT_FOCUS_LOST), "");
  EXPECT_EQ(Tell(SDL_WINDOWEVENT_FOCUS_GAINED), "");
  EXPECT_TRUE(window->IsSeen());
  EXPECT_EQ(Tell(SDL_WINDOWEVENT_MINIMIZED), "no focus pause ");
  // Minimising has told the game already, so hiding the window must not pause it a second time.
  EXPECT_EQ(Tell(SDL_WINDOWEVENT_HIDDEN), "");
  EXPECT_FALSE(window->IsSeen());
  EXPECT_EQ(Tell(SDL_WINDOWEVENT_RESTORED), "no pause focus ");
  EXPECT_TRUE(window->IsSeen());
}

TEST_F(DesktopWindow, LetsGoOfTheMapWithTheFocus) {
  InputQueue::TouchDown(0, {50, 50});
  Step(0);
  InputQueue::TouchMove(0, {90, 50});
  InputQueue::TouchDown(1, {10, 10});
  // This frame also brings the queued move and the second finger, which must not outlive the loss
  // of focus.
  Tell(SDL_WINDOWEVENT_FOCUS_LOST);
  for (int i = 0; i < 3; ++i) Step(0);
  InputQueue::TouchMove(0, {200, 50});  // the free mouse
  Step(0);
  EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(DesktopWindow, FillsTheScreenOnceForEachPress) {
  Press(SDLK_F11);
  EXPECT_TRUE(FillsScreen());
  Press(SDLK_KP_ENTER, KMOD_LALT | KMOD_NUM);
  EXPECT_FALSE(FillsScreen());
  Press(SDLK_RETURN, KMOD_LALT);
  EXPECT_TRUE(FillsScreen());
  // One frame more, in case the key reaches the game late.
  Step(0);
  EXPECT_TRUE(Input::PressedKeys().empty()) << "it would send what is being typed";
  Press(SDLK_RETURN);
  Press(SDLK_UNKNOWN);
  EXPECT_TRUE(FillsScreen());
  EXPECT_TRUE(Input::IsPressed(Key::Enter));
  Press(SDLK_RETURN, KMOD_RALT);
  EXPECT_TRUE(FillsScreen());
  Step(0);
  EXPECT_EQ(Input::PressedKeys().size(), 2u) << "AltGr may still be down from a letter";
}

TEST_F(DesktopWindow, ShowsColoursAsTheyAreDrawn) {
  // Such a conversion takes the drawn values for linear light: a gray of 128 would be shown as
  // about 188.
  EXPECT_FALSE(glIsEnabled(GL_FRAMEBUFFER_SRGB_EXT)) << "a window that converts to sRGB would be pale";
}

}  // namespace
