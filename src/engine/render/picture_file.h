// What is in a picture's file, and textures whose pixels are read from theirs beside the main thread.
#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset_kind.h"
#include "engine/render/texture.h"

namespace engine {

/// Without pixels, and with the reason, for a file that can't be read.
struct Picture {
  int width = 0;
  int height = 0;
  std::vector<uint8_t> pixels;  // as textures have them
  std::string problem;
};

struct PictureSize {
  uint32_t width;
  uint32_t height;
  bool IsWithin(uint32_t side) const { return width > 0 && width <= side && height > 0 && height <= side; }
};
/// What a PNG or JPEG file says before its pixels; none for others. A few bytes may stand for a picture that
/// fills all memory.
std::optional<PictureSize> MeasurePicture(std::string_view file);

/// Any thread may call it. There may be room behind the pixels for their small copies: moving a large sheet
/// to get it takes longer than making them.
Picture ReadPicture(std::span<const uint8_t> file, bool hasRoomForSmallCopies = false);
Picture ReadPicture(const FileReader& read, bool hasRoomForSmallCopies = false);

/// The picture as a file; nothing, with one log line, if it can't be written. Any thread may call them.
std::vector<uint8_t> EncodePng(const Picture& picture);
std::vector<uint8_t> EncodeJpeg(const Picture& picture, int quality);

/// Multiplies colours by their alpha, as the graphics device takes them, so that smoothing has no dark edges.
void Premultiply(std::span<uint8_t> pixels);

/// The graphics device draws what is smaller than its picture from copies of half its size, a quarter and so
/// on: its edges would be jagged otherwise, and glitter in motion. OpenGL ES 2 has them only for sides that
/// are powers of two.
bool HasSmallCopies(int width, int height);
/// Puts the copies behind the picture, down to a single pixel.
void AppendSmallCopies(std::vector<uint8_t>& pixels, int width, int height);

/// For the game's own files. The size is known at once; another thread reads the pixels for the graphics
/// device, and until then the renderer draws nothing in their place. Hardly anybody else asks for them, so
/// the file is read again then.
class PictureFile : public Texture {
 public:
  /// A file that turns out broken when its pixels come looks like Missing(). One that is no picture at all
  /// gives none. Either way there is one log line.
  static std::shared_ptr<Texture> Open(const FileReader& read, const std::string& name);
  /// The same for a file that lies in memory.
  static std::shared_ptr<Texture> Open(std::string file, const std::string& name);

  /// While one exists, the pixels of pictures that are opened wait until the renderer asks for them.
  struct Patience {
    Patience() { ++count; }
    ~Patience() { --count; }
    static inline int count = 0;
  };

  /// False until the texture's pixels are read for the graphics device, which begins now if it hasn't yet.
  static bool IsThere(const Texture& texture);
  /// Brings the texture's pixels into Pixels(), which is empty until then.
  static void Complete(const Texture& texture);
  /// The texture's pixels for the graphics device, once, if another thread has prepared them.
  static std::vector<uint8_t> TakeDevicePixels(const Texture& texture);

  PictureFile(int width, int height, FileReader read, std::future<Picture> forDevice);

 private:
  /// None for other textures.
  static PictureFile* Of(const Texture& texture);
  bool Fits(const Picture& picture) const;
  void BeginToRead();
  void ReadPixels();

  FileReader _read;
  bool _isWaiting = false;
  std::future<Picture> _forDevice;  // none when nothing is drawn, or once it was taken
};

}  // namespace engine
