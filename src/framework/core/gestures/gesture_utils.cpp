// Converts distances with the screen's density.
#include "framework/core/gestures/gesture_utils.h"

#include "engine/screen.h"

namespace Brimwork {

// Converts by way of pixels, using a density that is read once and then kept, or 96 where the
// screen reports none.
float GestureUtils::ScreenDPI() {
  if (_screenDpi <= 0) {
    _screenDpi = engine::Screen::Dpi() > 0 ? engine::Screen::Dpi() : DESKTOP_SCREEN_STANDARD_DPI;
  }
  return _screenDpi;
}

float GestureUtils::Convert(float distance, DistanceUnit fromUnit, DistanceUnit toUnit) {
  // At 96 DPI, 0.04 centimetres become 0.04 * 0.3937 * 96, about 1.5 pixels.
  float pixels = distance;
  if (fromUnit == DistanceUnit::Inches) {
    pixels = distance * ScreenDPI();
  } else if (fromUnit == DistanceUnit::Centimeters) {
    pixels = distance * CENTIMETERS_TO_INCHES * ScreenDPI();
  }
  if (toUnit == DistanceUnit::Pixels) {
    return pixels;
  }
  // At 96 DPI, 48 pixels are 0.5 inches or 1.27 centimetres.
  const float inches = pixels / ScreenDPI();
  return toUnit == DistanceUnit::Centimeters ? inches * INCHES_TO_CENTIMETERS : inches;
}

}  // namespace Brimwork
