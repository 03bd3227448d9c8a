// Pictures in memory, which the renderer copies to the graphics device when they are first drawn.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/render/color.h"

namespace engine {

enum class TextureFormat { Rgba32, Alpha8 };
enum class TextureWrap { Clamp, Repeat };
enum class TextureFilter { Smooth, Sharp };

/// Row 0 is the lowest one, as texture coordinate (0, 0) is the lower left corner.
class Texture : public Asset {
 public:
  /// Fully transparent at first.
  Texture(int width, int height, TextureFormat format = TextureFormat::Rgba32);
  ~Texture() override;

  /// Reads a PNG or JPEG file's bytes. A broken picture gives none and one log line with the given name.
  static std::shared_ptr<Texture> Decode(std::span<const uint8_t> file, const std::string& name = "");
  /// One white pixel, for everything that is drawn in plain colour.
  static const std::shared_ptr<Texture>& White();
  /// A chequered picture that stands in for what could not be read.
  static const std::shared_ptr<Texture>& Missing();

  int Width() const { return _width; }
  int Height() const { return _height; }
  TextureFormat Format() const { return _format; }

  TextureWrap wrap = TextureWrap::Clamp;
  TextureFilter filter = TextureFilter::Smooth;

  /// Pixels outside read as the nearest one inside; an alpha texture's pixels are white with that alpha.
  Color32 Pixel(int x, int y) const;
  void SetPixel(int x, int y, Color32 color);
  /// The colour at a texture coordinate, blended from the four nearest pixels.
  Color Sample(float u, float v) const;
  /// All pixels, row by row: four bytes each (r, g, b, a), or one for alpha textures. Call Apply after
  /// writing.
  std::span<uint8_t> Pixels() { return _pixels; }
  std::span<const uint8_t> Pixels() const { return _pixels; }
  /// Makes changed pixels visible.
  void Apply() { ++_version; }

  std::vector<uint8_t> EncodePng() const;
  std::vector<uint8_t> EncodeJpeg(int quality = 90) const;

  /// True for textures that cameras draw into; their pixels stay on the graphics device.
  virtual bool IsTarget() const { return false; }

 protected:
  struct DeviceCopy;
  friend class DeviceTextures;

  int _width;
  int _height;
  TextureFormat _format;
  int _version = 1;
  std::vector<uint8_t> _pixels;
  mutable std::unique_ptr<DeviceCopy> _copy;
};

/// A texture that cameras and copies draw into.
class TargetTexture : public Texture {
 public:
  TargetTexture(int width, int height);
  bool IsTarget() const override { return true; }
  /// Brings the picture from the graphics device into Pixels(); without a renderer it stays transparent.
  void ReadBack();
};

}  // namespace engine
