// Pixels in memory, and the files that they come from and go to.
#pragma once

#include <algorithm>
#include <filesystem>
#include <vector>

#include "engine/render/color.h"

/// Row 0 is the lowest one, as in the engine's textures. Colours are not multiplied by their alpha.
class Picture {
 public:
  /// Fully transparent at first.
  Picture(int width, int height)
      : _width(width), _height(height), _pixels(static_cast<size_t>(width) * height, {0, 0, 0, 0}) {}

  /// Both throw std::runtime_error.
  static Picture Read(const std::filesystem::path& path);
  void WritePng(const std::filesystem::path& path) const;

  int Width() const { return _width; }
  int Height() const { return _height; }

  /// Pixels outside read as the nearest one inside.
  engine::Color32 Pixel(int x, int y) const {
    return _pixels[std::clamp(y, 0, _height - 1) * _width + std::clamp(x, 0, _width - 1)];
  }
  void SetPixel(int x, int y, engine::Color32 color) { _pixels[y * _width + x] = color; }

 private:
  int _width;
  int _height;
  std::vector<engine::Color32> _pixels;
};
