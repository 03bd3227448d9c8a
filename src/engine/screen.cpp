// Holds the screen's size.
#include "engine/screen.h"

#include <algorithm>

namespace engine {
namespace {

// Keeps size and density in variables that have usable values before anyone sets them.
int screenWidth = 1280;
int screenHeight = 720;
constexpr float LeastDpi = 160;
constexpr float MostDpi = 600;

float screenDpi = LeastDpi;

}  // namespace

int Screen::Width() {
  return screenWidth;
}
int Screen::Height() {
  return screenHeight;
}

void Screen::SetSize(int width, int height) {
  screenWidth = std::max(width, 0);
  screenHeight = std::max(height, 0);
}

float Screen::Dpi() {
  return screenDpi;
}
void Screen::SetDpi(float dpi) {
  // Values outside the range aren't clamped to the nearer end: 96 and 700 both give 160, and so
  // does NaN, which fails both comparisons.
  screenDpi = dpi >= LeastDpi && dpi <= MostDpi ? dpi : LeastDpi;
}

}  // namespace engine
