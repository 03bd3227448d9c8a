// The window through SDL.
#include "engine/platform/window.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <SDL.h>
#include <SDL_image.h>
#include <SDL_syswm.h>
#include <X11/extensions/Xrandr.h>
#include <X11/extensions/scrnsaver.h>
#undef None  // a macro of X11

#include <fstream>
#include <string_view>

#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/platform/app_events.h"
#include "engine/platform/held_keys.h"
#include "engine/platform/window_events.h"
#include "engine/screen.h"
#include "engine/system/application.h"

namespace engine {

namespace {

Window* current = nullptr;

/// Each pixel's colour is the mean of so many places in it, which smooths the edges of models. Phones work
/// that out in the fast memory of their tiles.
constexpr int SmoothSamples = 4;

/// Below that nobody can read the letters.
constexpr int SmallestWidth = 854;
constexpr int SmallestHeight = 480;

/// For the desktop's lists of windows.
void SetIcon(SDL_Window* window, const std::string& path) {
  if (SDL_Surface* icon = path.empty() ? nullptr : IMG_Load(path.c_str())) {
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
  }
}

/// What the desktop's panels leave of the screen. Some desktops say that it is nothing, or a strip of it.
SDL_Rect RoomOnScreen() {
  SDL_Rect room{};
  if (SDL_GetDisplayUsableBounds(0, &room) != 0 || room.w < SmallestWidth || room.h < SmallestHeight) {
    SDL_GetDisplayBounds(0, &room);
  }
  return room;
}

/// On such a one nobody sees whether edges are smooth, and small processors would draw for longer than a picture
/// has.
bool HasFineDisplay() {
  constexpr int MostPixels = 1920 * 1200;
  // A monitor may accept more pixels than it is given. Wayland lists only what is in use, and scales the current.
  const bool isListed = SDL_GetCurrentVideoDriver() == std::string_view("wayland");
  for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i) {
    SDL_DisplayMode mode{};
    isListed ? SDL_GetDisplayMode(i, 0, &mode) : SDL_GetCurrentDisplayMode(i, &mode);
    if (mode.w * mode.h > MostPixels) {
      return true;
    }
  }
  return false;
}

SDL_Window* CreateWindow(const Window::Settings& settings, int samples) {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0 ? 1 : 0);
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
  const SDL_Rect room = RoomOnScreen();
  return SDL_CreateWindow(
      settings.title.c_str(), room.x + (room.w - settings.width) / 2, room.y + (room.h - settings.height) / 2,
      settings.width, settings.height,
      SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
}

/// Whether the processor draws, as on machines without a driver for their graphics device.
bool IsDrawnBySoftware() {
  const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  const std::string_view renderer = name ? name : "";
  return renderer.find("llvmpipe") != renderer.npos || renderer.find("softpipe") != renderer.npos ||
         renderer.find("Software") != renderer.npos;
}

/// Some drivers give windows that take all colours for linear ones and brighten them, also unasked.
void KeepColours() {
  if (SDL_GL_ExtensionSupported("GL_EXT_sRGB_write_control")) {
    glDisable(GL_FRAMEBUFFER_SRGB_EXT);
  }
}

/// Leaves room for the window's frame, and for the panels of desktops that don't tell of them.
void FitToScreen(Window::Settings& settings) {
  constexpr float Share = 0.9f;
  const SDL_Rect room = RoomOnScreen();
  const auto width = static_cast<float>(settings.width);
  const auto height = static_cast<float>(settings.height);
  const float scale =
      Share * std::min(static_cast<float>(room.w) / width, static_cast<float>(room.h) / height);
  settings.width = static_cast<int>(width * scale);
  settings.height = static_cast<int>(height * scale);
}

/// In the window. SDL's own place is that of the last touch if the mouse hasn't moved since it came back.
SDL_Point PlaceOfMouse(SDL_Window* window) {
  SDL_Point mouse{};
  SDL_Point corner{};
  SDL_GetGlobalMouseState(&mouse.x, &mouse.y);
  SDL_GetWindowPosition(window, &corner.x, &corner.y);
  return {mouse.x - corner.x, mouse.y - corner.y};
}

/// Null where the window isn't one of X11.
Display* ServerOf(SDL_Window* window) {
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  return SDL_GetWindowWMInfo(window, &info) && info.subsystem == SDL_SYSWM_X11 ? info.info.x11.display
                                                                               : nullptr;
}

/// Of monitors that come and go SDL isn't to hear: without the last one it crashes, and it asks for those that
/// have gone again.
void KeepDisplays(SDL_Window* window) {
  if (Display* server = ServerOf(window)) {
    XRRSelectInput(server, DefaultRootWindow(server), 0);
  }
}

/// SDL gives the screen saver back only to desktops that offer it on the session's bus. With all others it has
/// asked the X server to hold it up, and that waits for this.
void ResumeScreenSaver(SDL_Window* window) {
  SDL_EnableScreenSaver();
  if (Display* server = ServerOf(window)) {
    XScreenSaverSuspend(server, False);
  }
}

/// The right Alt key is AltGr on most keyboards: it may still be down from the last letter of a line.
bool IsForFullScreen(const SDL_Keysym& key) {
  const bool isEnter = key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER;
  return key.sym == SDLK_F11 || (isEnter && (key.mod & KMOD_LALT) != 0);
}

}  // namespace

Signal<bool>& AppEvents::Pause() {
  static Signal<bool> signal;
  return signal;
}
Signal<bool>& AppEvents::Focus() {
  static Signal<bool> signal;
  return signal;
}
Signal<>& AppEvents::LowMemory() {
  static Signal<> signal;
  return signal;
}

void AppEvents::SetAway(bool isAway) {
  if (isAway) {
    Focus()(false);
  }
  Pause()(isAway);
  if (!isAway) {
    Focus()(true);
  }
}

struct Window::Context {
  SDL_GLContext handle = nullptr;
  ~Context() { SDL_GL_DeleteContext(handle); }
};

void Window::KeepScreenAwake() {
  SDL_DisableScreenSaver();
}

Window* Window::Current() {
  return current;
}

std::unique_ptr<Window> Window::Open(Settings settings) {
  if (settings.isOffscreen) {
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  }
  SDL_SetHint(SDL_HINT_APP_NAME, settings.title.c_str());  // for the desktop's lists of what plays sounds
  // A mouse is one touch; a finger must not be reported a second time as a mouse.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // an input method may compose whole sentences
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");   // who clicks into the window means what lies there
  // Some desktops would switch off the effects of all programs for as long as the game runs.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  bool isStarted = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  // Where no display is, SDL draws into memory, also for those who haven't chosen that.
  if (isStarted && SDL_GetHint(SDL_HINT_VIDEODRIVER) == nullptr &&
      SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
    Log(LogKind::Error, "no window can be opened: there is no display");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return nullptr;
  }
  if (isStarted && settings.fitsScreen && !settings.isOffscreen) {
    FitToScreen(settings);
  }
  SDL_Window* window = nullptr;
  auto context = std::make_unique<Context>();
  const bool isSmooth = isStarted && (settings.isOffscreen || !HasFineDisplay());
  for (const int samples : {SmoothSamples, 0}) {
    if (samples > 0 && !isSmooth) {
      continue;
    }
    // Not every device offers them, and the processor takes half as long again for them. What is drawn in
    // memory is to look as on a phone.
    if (isStarted && (context->handle == nullptr || (!settings.isOffscreen && IsDrawnBySoftware()))) {
      context = std::make_unique<Context>();
      SDL_DestroyWindow(window);
      window = CreateWindow(settings, samples);
      context->handle = window ? SDL_GL_CreateContext(window) : nullptr;
    }
    // SDL has looked for another way to draw then, which some drivers refuse, and would stay with it.
    if (isStarted && samples > 0 && context->handle == nullptr) {
      SDL_DestroyWindow(std::exchange(window, nullptr));
      SDL_QuitSubSystem(SDL_INIT_VIDEO);
      isStarted = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    }
  }
  if (context->handle == nullptr) {
    Log(LogKind::Error, std::string("no window can be opened: ") + SDL_GetError());
    SDL_DestroyWindow(window);
    if (isStarted) {
      SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    return nullptr;
  }
  KeepDisplays(window);
  WatchHeldKeys();
  SDL_SetWindowMinimumSize(window, std::min(settings.width, SmallestWidth),
                           std::min(settings.height, SmallestHeight));
  SetIcon(window, settings.icon);
  SDL_ShowWindow(window);
  SDL_GL_SetSwapInterval(settings.isOffscreen ? 0 : 1);
  KeepColours();
  return std::unique_ptr<Window>(new Window(window, std::move(context)));
}

Window::Window(SDL_Window* window, std::unique_ptr<Context> context)
    : _window(window), _context(std::move(context)), _renderer(std::make_unique<Renderer>()) {
  current = this;
  ReadSize();
}

Window::~Window() {
  current = nullptr;
  _renderer.reset();
  _context.reset();
  SDL_DestroyWindow(_window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Resize(int width, int height) {
  SDL_SetWindowSize(_window, width, height);
  ReadSize();
}

void Window::ShowKeyboard(bool isShown) {
  isShown ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Window::PlaceTyping(const Rect& caret) {
  int width = 0;
  int height = 0;
  SDL_GetWindowSize(_window, &width, &height);
  const float points = static_cast<float>(width) / static_cast<float>(std::max(Screen::Width(), 1));
  const SDL_Rect place{static_cast<int>(caret.XMin() * points),
                       height - static_cast<int>(caret.YMax() * points),
                       std::max(1, static_cast<int>(caret.width * points)),
                       std::max(1, static_cast<int>(caret.height * points))};
  SDL_SetTextInputRect(&place);
}

void Window::ReadSize() {
  int width = 0;
  int height = 0;
  SDL_GL_GetDrawableSize(_window, &width, &height);
  Screen::SetSize(width, height);
  _renderer->SetWindowSize(width, height);
  float dpi = 0;
  if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(_window), &dpi, nullptr, nullptr) == 0 && dpi > 0) {
    Screen::SetDpi(dpi);
  }
}

void Window::ShowFrame() {
  if (!_isPictureKept || !_isPictureKept()) {
    _isPictureKept = nullptr;
    Present();
  }
}

void Window::Present() {
  if (!_screenshotPath.empty()) {
    const std::vector<uint8_t> picture = _renderer->Screenshot()->EncodePng();
    std::ofstream file(_screenshotPath, std::ios::binary);
    file.write(reinterpret_cast<const char*>(picture.data()), static_cast<std::streamsize>(picture.size()));
    if (!file) {
      Log(LogKind::Error, "the screenshot \"" + _screenshotPath + "\" cannot be written");
    }
    _screenshotPath.clear();
  }
  Swap();
}

/// Where the display's rate allows it, each picture is to stand for a whole frame of the game. Returns for how
/// many refreshes, or 0.
int Window::AskForWholeFrames() {
  SDL_DisplayMode mode{};
  SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(_window), &mode);
  const int refreshes = _pace.Refreshes(mode.refresh_rate, Application::TargetFrameRate());
  // Below others each refresh may take a second.
  const int interval = MayBeCovered() ? 1 : std::max(refreshes, 1);
  if (std::exchange(_swapInterval, interval) != interval) {
    SDL_GL_SetSwapInterval(interval);
  }
  return refreshes;
}

/// Many desktops take one picture a second from a window that others cover, and all that goes on in the game
/// would wait for that.
void Window::Swap() {
  using namespace std::chrono_literals;
  constexpr Clock::duration Wait = 100ms;
  constexpr Clock::duration LongestRest = 4s;
  if (SDL_GetNumVideoDisplays() < 1) {
    return;  // Wayland's last monitor is off, and SDL would ask it for its rate
  }
  const bool mayBeCovered = MayBeCovered();
  const int interval = std::abs(SDL_GL_GetSwapInterval());  // some drivers change it, or its sign
  const bool hasWholeFrames = interval != 0 && interval == AskForWholeFrames();
  glFinish();  // what is waited for from here on isn't the drawing
  const Clock::time_point start = Clock::now();
  SDL_GL_SwapWindow(_window);
  if (interval == 0) {
    return;  // no display sets the pace
  }
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glClear(GL_COLOR_BUFFER_BIT);  // some drivers wait only when the next picture is begun
  if (const Clock::time_point end = Clock::now(); end - start >= Wait) {
    _rest = mayBeCovered ? std::min(2 * _rest, LongestRest) : 1s;
    _unseenUntil = end + _rest;
  } else if (hasWholeFrames) {
    _pace.Follow(std::chrono::duration_cast<DisplayPace::Time>(end - start));
  }
}

void Window::SetAway(bool isAway) {
  if (std::exchange(_isAway, isAway) != isAway) {
    isAway ? ResumeScreenSaver(_window) : SDL_DisableScreenSaver();
    AppEvents::SetAway(isAway);
  }
}

/// SDL lets go of the mouse with the focus. When the button is released over another window then, SDL takes it
/// for held until its next release, and swallows the press before that. That may also be meant for another
/// window, or for this one's frame.
void Window::FollowLostButton() {
  if (_lostButton != LostButton::Held && _lostButton != LostButton::Released) {
    return;
  }
  const bool isHeld = (SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK) != 0;
  if (!isHeld) {
    _lostButton = LostButton::Released;
  } else if (_lostButton == LostButton::Released && SDL_GetKeyboardFocus() == _window &&
             SDL_GetMouseFocus() == _window) {
    SDL_Rect inside{};
    SDL_GetWindowSize(_window, &inside.w, &inside.h);
    if (const SDL_Point mouse = PlaceOfMouse(_window); SDL_PointInRect(&mouse, &inside)) {
      PressButton(mouse.x, mouse.y);
    }
  }
}

void Window::PressButton(int x, int y) {
  _lostButton = LostButton::Pressed;
  SDL_Event press{};
  press.type = SDL_MOUSEBUTTONDOWN;
  press.button.button = SDL_BUTTON_LEFT;
  press.button.x = x;
  press.button.y = y;
  HandOverInput(press, _window);
}

void Window::ReadRelease(SDL_Event& event) {
  if (event.button.button != SDL_BUTTON_LEFT) {
    return;
  }
  if (_lostButton == LostButton::Released || _lostButton == LostButton::Pressed) {
    const SDL_Point mouse = PlaceOfMouse(_window);
    event.button.x = mouse.x;
    event.button.y = mouse.y;
  }
  if (_lostButton == LostButton::Released) {
    PressButton(event.button.x, event.button.y);
  }
  _lostButton = LostButton::None;
}

void Window::ReadWindowEvent(int kind) {
  switch (kind) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
    case SDL_WINDOWEVENT_DISPLAY_CHANGED:  // the next one may have larger pixels
      ReadSize();
      break;
    case SDL_WINDOWEVENT_HIDDEN:
    case SDL_WINDOWEVENT_MINIMIZED:
      SetAway(true);
      break;
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_RESTORED:
      SetAway(false);
      break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      InputQueue::ReleaseTouches();
      if ((SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK) != 0) {
        _lostButton = LostButton::Held;
      }
      break;
    default:
      break;
  }
}

void Window::SwitchFullScreen() {
  InputQueue::ReleaseTouches();  // something else comes to lie under them
  const Uint32 state = SDL_GetWindowFlags(_window);
  if ((state & SDL_WINDOW_FULLSCREEN) == 0) {
    _isMaximised = (state & SDL_WINDOW_MAXIMIZED) != 0;
    SDL_SetWindowFullscreen(_window, SDL_WINDOW_FULLSCREEN_DESKTOP);
    return;
  }
  SDL_SetWindowFullscreen(_window, 0);
  if (_isMaximised) {
    SDL_MaximizeWindow(_window);
  }
}

void Window::ReadEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (event.type != SDL_SYSWMEVENT) {  // these also tell of a mouse that moves over other windows
      _unseenUntil = std::min(_unseenUntil, Clock::now());  // whoever does something with it sees it
    }
    switch (event.type) {
      case SDL_QUIT:
        _isClosed = true;
        break;
      case SDL_APP_WILLENTERBACKGROUND:
        SetAway(true);
        break;
      case SDL_APP_DIDENTERFOREGROUND:
        SetAway(false);
        break;
      case SDL_APP_LOWMEMORY:
        AppEvents::LowMemory()();
        break;
      case SDL_WINDOWEVENT:
        ReadWindowEvent(event.window.event);
        break;
      case SDL_KEYDOWN:
        if (IsForFullScreen(event.key.keysym)) {
          _fullScreenKey = event.key.keysym.sym;
        } else if (event.key.keysym.sym != _fullScreenKey) {  // Alt may be let go before Enter
          HandOverInput(event, _window);
        }
        break;
      // Some desktops take the focus away for a moment while the window changes. A key that is held then would
      // count as pressed again and again.
      case SDL_KEYUP:
        if (event.key.keysym.sym == _fullScreenKey) {
          _fullScreenKey.reset();
          SwitchFullScreen();
        }
        HandOverInput(event, _window);
        break;
      case SDL_MOUSEBUTTONUP:
        ReadRelease(event);
        [[fallthrough]];
      default:
        HandOverInput(event, _window);
    }
  }
  FollowLostButton();
}

struct WindowFrames {
  inline static const FrameTask showing{Phase::Present, [] {
                                          if (current != nullptr) current->ShowFrame();
                                        }};
  inline static const FrameTask listening{Phase::FrameEnd, [] {
                                            if (current != nullptr) current->ReadEvents();
                                          }};
};

}  // namespace engine
