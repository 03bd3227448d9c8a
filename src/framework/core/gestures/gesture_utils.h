// Distances on the screen: pixels, inches and centimetres.
#pragma once

namespace Brimwork {

enum class DistanceUnit : int { Pixels = 0, Inches = 1, Centimeters = 2 };

class GestureUtils {
 public:
  static constexpr float DESKTOP_SCREEN_STANDARD_DPI = 96;
  static constexpr float INCHES_TO_CENTIMETERS = 2.54f;
  static constexpr float CENTIMETERS_TO_INCHES = 0.39370078f;

  static float ScreenDPI();
  /// In pixels. A movement that is longer counts as a drag.
  static float MoveTolerance() {
    return Convert(_moveTolerance, DistanceUnit::Centimeters, DistanceUnit::Pixels);
  }
  static float PinchTolerance() {
    return Convert(_pinchTolerance, DistanceUnit::Centimeters, DistanceUnit::Pixels);
  }
  static float Convert(float distance, DistanceUnit fromUnit, DistanceUnit toUnit);

 private:
  static constexpr float _moveTolerance = 0.04f;  // centimetres
  static constexpr float _pinchTolerance = 0.04f;
  static inline float _screenDpi = 0;
};

}  // namespace Brimwork
