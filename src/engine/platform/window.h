// The program's window, or a picture in memory that stands in for it: what the renderer draws into and where
// touches, keys and typed text come from.
//
// While a window is open, every engine::Step ends by showing the frame and handing over what the user did
// since.
#pragma once

#include <memory>
#include <string>

#include "engine/render/renderer.h"

struct SDL_Window;

namespace engine {

class Window {
 public:
  struct Settings {
    std::string title;
    int width = 1280;
    int height = 720;
    bool isOffscreen = false;  // needs no display; everything is drawn all the same
  };

  /// Gives none, and one log line, where nothing can be drawn: the program can go on without.
  static std::unique_ptr<Window> Open(const Settings& settings);
  static Window* Current();
  /// The screen stays on while nobody touches it.
  static void KeepScreenAwake();
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  /// True once the user has closed it.
  bool IsClosed() const { return _isClosed; }
  void Resize(int width, int height);
  /// Shows or hides the keyboard of devices that have none of their own.
  void ShowKeyboard(bool isShown);
  /// Where on the screen somebody types: an input method shows its list beside it.
  void PlaceTyping(const Rect& caret);
  /// Writes the next frame to a PNG file.
  void SaveScreenshot(std::string path) { _screenshotPath = std::move(path); }

 private:
  struct Context;
  explicit Window(SDL_Window* window, std::unique_ptr<Context> context);

  void Present();
  void ReadEvents();
  void SetAway(bool isAway);
  void ReadSize();

  SDL_Window* _window;
  std::unique_ptr<Context> _context;
  std::unique_ptr<Renderer> _renderer;
  std::string _screenshotPath;
  bool _isClosed = false;
  bool _isAway = false;

  friend struct WindowFrames;
};

}  // namespace engine
