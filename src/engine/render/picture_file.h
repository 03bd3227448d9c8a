// What is in a picture's file, and textures whose pixels are read from theirs beside the main thread.
#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/render/texture.h"

namespace engine {

/// Without pixels, and with the reason, for a file that can't be read.
struct Picture {
  int width = 0;
  int height = 0;
  std::vector<uint8_t> pixels;  // as textures have them
  std::string problem;
};

/// Any thread may call it.
Picture ReadPicture(std::span<const uint8_t> file);

/// Multiplies colours by their alpha, as the graphics device takes them, so that smoothing has no dark edges.
void Premultiply(std::span<uint8_t> pixels);

/// The graphics device draws what is smaller than its picture from copies of half its size, a quarter and so
/// on: its edges would be jagged otherwise, and glitter in motion. OpenGL ES 2 has them only for sides that
/// are powers of two.
bool HasSmallCopies(int width, int height);
/// Puts the copies behind the picture, down to a single pixel.
void AppendSmallCopies(std::vector<uint8_t>& pixels, int width, int height);

/// For the game's own files. The size is known at once; the pixels come from another thread or, while nothing
/// is drawn, only when somebody asks for them. Until they have come, the renderer draws nothing in their
/// place.
class PictureFile : public Texture {
 public:
  /// A file that turns out broken when its pixels come looks like Missing(). One that is no picture at all
  /// gives none. Either way there is one log line.
  static std::shared_ptr<Texture> Open(std::string file, const std::string& name);

  /// False while the texture's pixels are being read; Pixels() is empty until then.
  static bool IsThere(const Texture& texture);
  /// Waits for the texture's pixels.
  static void Complete(const Texture& texture);
  /// The texture's pixels for the graphics device, once, if another thread has prepared them.
  static std::vector<uint8_t> TakeDevicePixels(const Texture& texture);

  struct Content {
    Picture picture;
    std::vector<uint8_t> devicePixels;
  };
  PictureFile(int width, int height, std::future<Content> content);

 private:
  /// None for other textures.
  static PictureFile* Of(const Texture& texture);
  void TakeContent();

  std::future<Content> _toCome;
  std::vector<uint8_t> _devicePixels;
};

}  // namespace engine
