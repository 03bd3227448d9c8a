// Colours: four floats for settings and arithmetic, four bytes for vertices and pixels.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

struct Color32 {
  uint8_t r = 255;
  uint8_t g = 255;
  uint8_t b = 255;
  uint8_t a = 255;

  bool operator==(const Color32&) const = default;
};

struct Color {
  float r = 1;
  float g = 1;
  float b = 1;
  float a = 1;

  constexpr Color() = default;
  constexpr Color(float red, float green, float blue, float alpha = 1)
      : r(red), g(green), b(blue), a(alpha) {}
  constexpr Color(Color32 c) : r(c.r / 255.f), g(c.g / 255.f), b(c.b / 255.f), a(c.a / 255.f) {}

  /// Channels outside 0..1 are cut, others rounded to the nearest byte.
  operator Color32() const { return {Byte(r), Byte(g), Byte(b), Byte(a)}; }

  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  /// How light the colour looks, 0..1.
  constexpr float Grayscale() const { return 0.299f * r + 0.587f * g + 0.114f * b; }

  friend constexpr Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
  friend constexpr Color operator*(Color a, float f) { return {a.r * f, a.g * f, a.b * f, a.a * f}; }
  friend constexpr Color operator+(Color a, Color b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
  friend constexpr Color operator-(Color a, Color b) { return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a}; }

  /// Equal but for rounding noise: the squared distance is below 1e-10.
  friend constexpr bool operator==(Color a, Color b) {
    const Color d = a - b;
    return d.r * d.r + d.g * d.g + d.b * d.b + d.a * d.a < 1e-10f;
  }

  static constexpr Color White() { return {1, 1, 1, 1}; }
  static constexpr Color Black() { return {0, 0, 0, 1}; }
  static constexpr Color Clear() { return {0, 0, 0, 0}; }

 private:
  static uint8_t Byte(float channel) {
    return static_cast<uint8_t>(std::clamp(channel, 0.f, 1.f) * 255.f + 0.5f);
  }
};

inline Color Lerp(Color from, Color to, float t) {
  return from + (to - from) * std::clamp(t, 0.f, 1.f);
}

}  // namespace engine
