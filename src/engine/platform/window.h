// The program's window, or a picture in memory that stands in for it: what the renderer draws into and where
// touches, keys and typed text come from.
//
// While a window is open, every engine::Step ends by showing the frame and handing over what the user did
// since.
#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/platform/display_pace.h"
#include "engine/render/renderer.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

class Window {
 public:
  struct Settings {
    std::string title;
    std::string icon;  // a picture's file
    int width = 1280;
    int height = 720;
    bool isOffscreen = false;  // needs no display; everything is drawn all the same
    bool fitsScreen = false;   // as large as the screen has room for, in the shape of the given size
  };

  /// Gives none, and one log line, where nothing can be drawn: the program can go on without.
  static std::unique_ptr<Window> Open(Settings settings);
  static Window* Current();
  /// The screen stays on while nobody touches it, as long as the window is shown.
  static void KeepScreenAwake();
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  /// True once the user has closed it.
  bool IsClosed() const { return _isClosed; }
  /// False while it is minimised or covered: frames needn't be drawn.
  bool IsSeen() const { return !_isAway && Clock::now() >= _unseenUntil; }
  /// For whoever runs the frames.
  DisplayPace& Pace() { return _pace; }
  void Resize(int width, int height);
  /// Shows or hides the keyboard of devices that have none of their own.
  void ShowKeyboard(bool isShown);
  /// Where on the screen somebody types: an input method shows its list beside it.
  void PlaceTyping(const Rect& caret);
  /// Writes the next frame to a PNG file.
  void SaveScreenshot(std::string path) { _screenshotPath = std::move(path); }
  /// Frames are drawn as ever, but the user goes on seeing the last one: until this, which is asked after each
  /// of them, says no.
  void KeepPicture(std::function<bool()> isKept) { _isPictureKept = std::move(isKept); }

 private:
  using Clock = std::chrono::steady_clock;
  /// The left one, once the focus was lost while it was held.
  enum class LostButton { None, Held, Released, Pressed };
  struct Context;
  explicit Window(SDL_Window* window, std::unique_ptr<Context> context);

  void ShowFrame();
  void Present();
  /// Whether it has just been drawn again to see whether others still cover it.
  bool MayBeCovered() const { return Clock::now() - _unseenUntil < std::chrono::seconds(1); }
  void Swap();
  int AskForWholeFrames();
  void ReadEvents();
  void ReadWindowEvent(int kind);
  void SetAway(bool isAway);
  void SwitchFullScreen();
  void FollowLostButton();
  void PressButton(int x, int y);
  void ReadRelease(SDL_Event& event);
  void ReadSize();

  SDL_Window* _window;
  std::unique_ptr<Context> _context;
  std::unique_ptr<Renderer> _renderer;
  std::string _screenshotPath;
  std::function<bool()> _isPictureKept;
  bool _isClosed = false;
  bool _isAway = false;
  bool _isMaximised = false;          // before it filled the screen
  std::optional<int> _fullScreenKey;  // that is held
  LostButton _lostButton = LostButton::None;
  DisplayPace _pace;
  int _swapInterval = 1;
  Clock::time_point _unseenUntil;
  Clock::duration _rest{};

  friend struct WindowFrames;
};

}  // namespace engine
