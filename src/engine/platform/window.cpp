// The window through SDL.
#include "engine/platform/window.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <fstream>
#include <string_view>

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/platform/app_events.h"
#include "engine/platform/window_events.h"
#include "engine/screen.h"

namespace engine {

namespace {

Window* current = nullptr;

/// Each pixel's colour is the mean of so many places in it, which smooths the edges of models. Phones work
/// that out in the fast memory of their tiles.
constexpr int SmoothSamples = 4;

SDL_Window* CreateWindow(const Window::Settings& settings, int samples) {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0 ? 1 : 0);
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
  return SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                          settings.width, settings.height,
                          SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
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

std::unique_ptr<Window> Window::Open(const Settings& settings) {
  if (settings.isOffscreen) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  }
  // A mouse is one touch; a finger must not be reported a second time as a mouse.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // an input method may compose whole sentences
  const bool isStarted = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  // Where no display is, SDL draws into memory, also for those who haven't chosen that.
  if (isStarted && SDL_GetHint(SDL_HINT_VIDEODRIVER) == nullptr &&
      SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
    Log(LogKind::Error, "no window can be opened: there is no display");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return nullptr;
  }
  SDL_Window* window = nullptr;
  auto context = std::make_unique<Context>();
  for (const int samples : {SmoothSamples, 0}) {  // not every device offers them
    if (isStarted && context->handle == nullptr) {
      SDL_DestroyWindow(window);
      window = CreateWindow(settings, samples);
      context->handle = window ? SDL_GL_CreateContext(window) : nullptr;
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
  SDL_GL_SetSwapInterval(settings.isOffscreen ? 0 : 1);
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
  if (SDL_GL_GetSwapInterval() == 0) {
    glFinish();  // no display sets the pace, and the driver would take frames in without end
  }
  SDL_GL_SwapWindow(_window);
}

void Window::SetAway(bool isAway) {
  if (std::exchange(_isAway, isAway) != isAway) {
    AppEvents::Pause()(isAway);
  }
}

void Window::ReadEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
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
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
          ReadSize();
        } else if (event.window.event == SDL_WINDOWEVENT_HIDDEN ||
                   event.window.event == SDL_WINDOWEVENT_MINIMIZED) {
          SetAway(true);  // a computer's form of the background
        } else if (event.window.event == SDL_WINDOWEVENT_SHOWN ||
                   event.window.event == SDL_WINDOWEVENT_RESTORED) {
          SetAway(false);
        } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
          AppEvents::Focus()(true);
        } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
          AppEvents::Focus()(false);
        }
        break;
      default:
        HandOverInput(event, _window);
    }
  }
}

struct WindowFrames {
  inline static const FrameTask showing{Phase::Present, [] {
                                          if (current != nullptr) current->Present();
                                        }};
  inline static const FrameTask listening{Phase::FrameEnd, [] {
                                            if (current != nullptr) current->ReadEvents();
                                          }};
};

}  // namespace engine
