// The screen's size in pixels. The window tells it; tests and the headless program choose it.
#pragma once

namespace engine {

struct Screen {
  static int Width();
  static int Height();
  static void SetSize(int width, int height);
  /// Pixels for one inch.
  static float Dpi();
  static void SetDpi(float dpi);
};

}  // namespace engine
