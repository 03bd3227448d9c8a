// Reading, writing and sampling pictures.
#include "engine/render/texture.h"

#include "engine/log.h"
#include "engine/render/device_textures.h"
#include "engine/render/picture_file.h"
#include "engine/render/renderer.h"

namespace engine {

namespace {

// Keeps a picture as one block of bytes, row by row, and converts it from and to picture files.
// Pixel, SetPixel and the encoders call PictureFile::Complete before they look at the block, and
// Sample does so through Pixel. A target has a size but an empty block until ReadBack makes room
// for it, so access to single pixels checks for that case. SetPixel doesn't raise the version;
// that is left to Apply.
constexpr int LargestSide = 8192;

Picture PictureOf(const Texture& texture) {
  PictureFile::Complete(texture);
  Picture picture{texture.Width(), texture.Height(), {}, {}};
  // Only a filled four-byte block can be taken as it is. Alpha textures become white with their
  // alpha, and targets that were not read back become transparent.
  if (texture.Format() == TextureFormat::Rgba32 && !texture.Pixels().empty()) {
    picture.pixels.assign(texture.Pixels().begin(), texture.Pixels().end());
    return picture;
  }
  for (int y = 0; y < texture.Height(); ++y) {
    for (int x = 0; x < texture.Width(); ++x) {
      const Color32 pixel = texture.Pixel(x, y);
      picture.pixels.insert(picture.pixels.end(), {pixel.r, pixel.g, pixel.b, pixel.a});
    }
  }
  return picture;
}

}  // namespace

// The block is measured with the clamped sides, not with the arguments, and starts as zeros. The
// largest one, 8192 by 8192 with four bytes each, takes 268,435,456 bytes.
Texture::Texture(int width, int height, TextureFormat format)
    : _width(std::clamp(width, 1, LargestSide)),
      _height(std::clamp(height, 1, LargestSide)),
      _format(format),
      _pixels(static_cast<size_t>(_width) * static_cast<size_t>(_height) *
              (format == TextureFormat::Rgba32 ? 4 : 1)) {}

// Defined here and not in the header, because `_copy` can only be destroyed where DeviceCopy is a
// complete type.
Texture::~Texture() {
  DeviceTextures::KeepTarget(*this);
}

std::shared_ptr<Texture> Texture::Decode(std::span<const uint8_t> file, const std::string& name) {
  Picture picture = ReadPicture(file);
  if (picture.pixels.empty()) {
    Log(LogKind::Error, "the picture \"" + name + "\" cannot be read: " + picture.problem);
    return nullptr;
  }
  // Starts with one pixel, so that no large block is made just to be replaced. The format stays
  // Rgba32, and the sides are those of the picture, without the constructor's limits.
  auto texture = std::make_shared<Texture>(1, 1);
  texture->SetName(name);
  texture->_width = picture.width;
  texture->_height = picture.height;
  texture->_pixels = std::move(picture.pixels);
  return texture;
}

const std::shared_ptr<Texture>& Texture::White() {
  static const auto white = [] {
    auto texture = std::make_shared<Texture>(1, 1);
    texture->SetName("white");
    texture->SetPixel(0, 0, {});
    return texture;
  }();
  return white;
}

const std::shared_ptr<Texture>& Texture::Missing() {
  static const auto missing = [] {
    constexpr int Side = 64;
    auto texture = std::make_shared<Texture>(Side, Side);
    texture->SetName("missing");
    for (int y = 0; y < Side; ++y) {
      for (int x = 0; x < Side; ++x) {
        // Squares of 16 pixels: (20, 5) gives 1 + 0, which is odd and takes the first colour.
        texture->SetPixel(x, y,
                          (x / 16 + y / 16) % 2 ? Color32{214, 92, 160, 255} : Color32{52, 44, 58, 255});
      }
    }
    return texture;
  }();
  return missing;
}

Color32 Texture::Pixel(int x, int y) const {
  x = std::clamp(x, 0, _width - 1);
  y = std::clamp(y, 0, _height - 1);
  PictureFile::Complete(*this);
  if (_pixels.empty()) {
    return {0, 0, 0, 0};  // a target that nobody has read back
  }
  // In a texture 4 wide, (1, 2) is pixel 9, which starts at byte 36 when each has four bytes.
  const size_t at = static_cast<size_t>(y) * static_cast<size_t>(_width) + static_cast<size_t>(x);
  if (_format == TextureFormat::Alpha8) {
    return {255, 255, 255, _pixels[at]};
  }
  const uint8_t* pixel = &_pixels[at * 4];
  return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

void Texture::SetPixel(int x, int y, Color32 color) {
  PictureFile::Complete(*this);
  // Unlike reading, writing outside the picture does nothing; clamping would paint over the edge.
  if (x < 0 || y < 0 || x >= _width || y >= _height || _pixels.empty()) {
    return;
  }
  const size_t at = static_cast<size_t>(y) * static_cast<size_t>(_width) + static_cast<size_t>(x);
  if (_format == TextureFormat::Alpha8) {
    _pixels[at] = color.a;
  } else {
    // Relies on Color32 being four bytes in the order r, g, b, a, as Pixel reads them.
    std::memcpy(&_pixels[at * 4], &color, 4);
  }
}

Color Texture::Sample(float u, float v) const {
  // Pixel centres lie at halves: with a width of 4, u = 0.5 gives 1.5, an even blend of pixels 1
  // and 2. At u = 0 the result is -0.5, which floor takes to -1, where a plain cast would give 0;
  // Pixel then clamps it to the edge. `wrap` plays no part here.
  const float x = u * static_cast<float>(_width) - 0.5f;
  const float y = v * static_cast<float>(_height) - 0.5f;
  const int left = static_cast<int>(std::floor(x));
  const int low = static_cast<int>(std::floor(y));
  const Color below = Lerp(Pixel(left, low), Pixel(left + 1, low), x - static_cast<float>(left));
  const Color above = Lerp(Pixel(left, low + 1), Pixel(left + 1, low + 1), x - static_cast<float>(left));
  return Lerp(below, above, y - static_cast<float>(low));
}

std::vector<uint8_t> Texture::EncodePng() const {
  // Without the namespace the name would find this method and not the free function.
  return engine::EncodePng(PictureOf(*this));
}

std::vector<uint8_t> Texture::EncodeJpeg(int quality) const {
  return engine::EncodeJpeg(PictureOf(*this), quality);
}

// The base is made with one pixel so that no full-size block is allocated; the real size is set
// afterwards.
TargetTexture::TargetTexture(int width, int height) : Texture(1, 1) {
  SetName("target");
  _width = std::clamp(width, 1, LargestSide);
  _height = std::clamp(height, 1, LargestSide);
  _pixels.clear();  // few are ever read back
}

void TargetTexture::ReadBack() {
  // Added bytes are zero, so a first call without a renderer leaves the picture transparent; a
  // later one keeps what is there.
  _pixels.resize(static_cast<size_t>(_width) * static_cast<size_t>(_height) * 4);
  if (Renderer* renderer = Renderer::Current()) {
    renderer->ReadBack(*this);
  }
}

}  // namespace engine
