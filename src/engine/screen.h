// The screen's size in pixels. The window tells it; tests and the headless program choose it.
#pragma once

namespace engine {

struct Screen {
  static int Width();
  static int Height();
  static void SetSize(int width, int height);
  /// Pixels for one inch. Desktops have fewer than phones, but are looked at from afar, and some monitors tell
  /// nonsense: both count as 160.
  static float Dpi();
  static void SetDpi(float dpi);
};

}  // namespace engine
