// The size from a file's head, the pixels from SDL's reader.
#include "engine/render/picture_file.h"

#include <SDL_image.h>

#include <bit>
#include <cstring>
#include <optional>
#include <string_view>

#include "engine/assets/background_work.h"
#include "engine/log.h"
#include "engine/render/renderer.h"

namespace engine {

namespace {

// Reads PNG and JPEG files into pixels, writes such files, and makes textures whose pixels another
// thread prepares. PictureFile::Open takes the size from a PNG's head; a file whose size it can't
// use from there is read whole and decoded at once. BeginToRead starts the background work, which
// decodes, premultiplies and adds small copies, and TakeDevicePixels hands over that result once.
// Plain pixels come from Complete, which reads the file again on the calling thread. An empty
// Pixels() is the sign that this has not happened yet.
constexpr uint32_t LargestPictureSide = 8192;

/// Of a PNG file: up to its width and height.
constexpr size_t LengthOfHead = 24;

/// The number in so many bytes of a file, the highest one first; 0 beyond its end.
uint32_t NumberAt(std::string_view file, size_t at, size_t length) {
  uint32_t number = 0;
  for (size_t i = at; i < at + length; ++i) {
    // The bytes 0x02 0x80 give 2 * 256 + 128 = 640. More than four bytes would push the highest
    // ones out of the number.
    number = number << 8 | (i < file.size() ? static_cast<uint8_t>(file[i]) : 0);
  }
  return number;
}

/// What the head of a PNG file says; none for other files.
std::optional<PictureSize> SizeOfPng(std::string_view head) {
  constexpr std::string_view Signature = "\x89PNG\r\n\x1A\n";
  // Behind the 8 bytes of the signature and the first section's length and name, 4 bytes each.
  constexpr size_t WidthAt = 16;
  if (!head.starts_with(Signature) || head.size() < LengthOfHead) {
    return std::nullopt;
  }
  return PictureSize{NumberAt(head, WidthAt, 4), NumberAt(head, WidthAt + 4, 4)};
}

/// A JPEG file is a list of sections, each with its kind and length. The one that begins the picture has its
/// size.
std::optional<PictureSize> SizeOfJpeg(std::string_view file) {
  size_t at = 2;
  // The 9 bytes reach to the end of the width at `at` + 7, so a size is only read when all of it
  // is there.
  while (at + 9 <= file.size() && file.starts_with("\xFF\xD8") && file[at] == '\xFF') {
    const uint32_t kind = NumberAt(file, at + 1, 1);
    const bool isFiller = kind == 0xFF;
    // These three lie among the kinds that begin a picture, but have no size in them.
    const bool isTable = kind == 0xC4 || kind == 0xC8 || kind == 0xCC;
    if (kind >= 0xC0 && kind <= 0xCF && !isTable) {
      // The height comes before the width in the file.
      return PictureSize{NumberAt(file, at + 7, 2), NumberAt(file, at + 5, 2)};
    }
    // A section's length counts its own two bytes but not the two of its mark: one at 2 with
    // length 16 leads to 20. `at` grows in either case, so the loop ends.
    at += isFiller ? 1 : 2 + NumberAt(file, at + 2, 2);
  }
  return std::nullopt;
}

/// Enough for a square with that many bytes; long ones need a little more.
size_t SizeWithSmallCopies(size_t size) {
  // The copies add a quarter, a sixteenth and so on, together under a third. A 4 by 4 picture has
  // 64 bytes and its copies 16 and 4, so 84, and this gives 89. It is only used to reserve, so too
  // little costs a move and no pixels.
  return size * 4 / 3 + 4;
}

/// Writes a picture with one of SDL_image's writers, which need a place of fixed size.
template <class Write>
std::vector<uint8_t> Encode(const Picture& picture, Write write) {
  const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(
      SDL_CreateRGBSurfaceWithFormat(0, picture.width, picture.height, 32, SDL_PIXELFORMAT_RGBA32),
      &SDL_FreeSurface);
  if (!surface) {
    return {};
  }
  const size_t rowSize = static_cast<size_t>(picture.width) * 4;
  for (int y = 0; y < picture.height; ++y) {
    // Turns the rows around, since textures begin with the lowest one. Each row is copied by
    // itself because the surface's rows may be longer than the picture's.
    std::memcpy(static_cast<uint8_t*>(surface->pixels) + surface->pitch * (picture.height - 1 - y),
                picture.pixels.data() + static_cast<size_t>(y) * rowSize, rowSize);
  }
  // The stream can't make its memory grow, so the room is taken beforehand: 5 bytes a pixel and 64
  // KiB, which is 115536 for 100 by 100.
  std::vector<uint8_t> file(rowSize / 4 * static_cast<size_t>(picture.height) * 5 + 65536);
  SDL_RWops* stream = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
  const bool isWritten = write(surface.get(), stream) == 0;
  // The stream's position after writing is the file's length, so it has to be asked for before the
  // stream is closed.
  file.resize(isWritten ? static_cast<size_t>(SDL_RWtell(stream)) : 0);
  SDL_RWclose(stream);
  if (!isWritten) {
    Log(LogKind::Error, std::string("a picture could not be written: ") + IMG_GetError());
  }
  return file;
}

std::span<const uint8_t> BytesIn(const std::string& file) {
  return {reinterpret_cast<const uint8_t*>(file.data()), file.size()};
}

}  // namespace

std::optional<PictureSize> MeasurePicture(std::string_view file) {
  const std::optional<PictureSize> size = SizeOfPng(file);
  return size ? size : SizeOfJpeg(file);
}

Picture ReadPicture(const FileReader& read, bool hasRoomForSmallCopies) {
  const std::optional<std::string> file = read(WholeFile);
  return file ? ReadPicture(BytesIn(*file), hasRoomForSmallCopies) : Picture{.problem = "no such file"};
}

Picture ReadPicture(std::span<const uint8_t> file, bool hasRoomForSmallCopies) {
  const auto measured = MeasurePicture({reinterpret_cast<const char*>(file.data()), file.size()});
  // Looked at before decoding, which would take memory for whatever size the file claims.
  if (measured && !measured->IsWithin(LargestPictureSide)) {
    return {.problem = "too large"};
  }
  SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  // The 1 makes IMG_Load_RW close the stream, also when it fails. The stream only borrows the
  // bytes, which is enough as decoding ends here.
  std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(stream ? IMG_Load_RW(stream, 1) : nullptr,
                                                               &SDL_FreeSurface);
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32) {
    // The old surface is freed only after the new one is made from it. A failed conversion leaves
    // null, which the next check catches.
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  }
  constexpr int Most = LargestPictureSide;
  // Checked again on the decoded picture, for files that MeasurePicture could not measure.
  if (!surface || surface->w > Most || surface->h > Most) {
    return {.problem = surface ? "too large" : IMG_GetError()};
  }
  Picture picture{surface->w, surface->h, {}, {}};
  const size_t size = static_cast<size_t>(surface->w) * 4 * static_cast<size_t>(surface->h);
  picture.pixels.reserve(hasRoomForSmallCopies ? SizeWithSmallCopies(size) : size);
  // Files begin with the highest row, textures with the lowest one.
  for (int y = surface->h - 1; y >= 0; --y) {
    const auto* row = static_cast<const uint8_t*>(surface->pixels) + surface->pitch * y;
    picture.pixels.insert(picture.pixels.end(), row, row + surface->w * 4);
  }
  return picture;
}

std::vector<uint8_t> EncodePng(const Picture& picture) {
  // The 0 leaves the stream open, because Encode still asks it for its position.
  return Encode(picture, [](SDL_Surface* from, SDL_RWops* to) { return IMG_SavePNG_RW(from, to, 0); });
}

std::vector<uint8_t> EncodeJpeg(const Picture& picture, int quality) {
  return Encode(picture,
                [quality](SDL_Surface* from, SDL_RWops* to) { return IMG_SaveJPG_RW(from, to, 0, quality); });
}

void Premultiply(std::span<uint8_t> pixels) {
  // A rest of fewer than four bytes is left alone.
  for (size_t i = 0; i + 3 < pixels.size(); i += 4) {
    const uint32_t alpha = pixels[i + 3];
    if (alpha != 255) {
      for (size_t channel = 0; channel < 3; ++channel) {
        // Rounded by the 127: 200 at alpha 128 is 25727 / 255 = 100. With alpha 0 the colour
        // becomes 0.
        pixels[i + channel] = static_cast<uint8_t>((pixels[i + channel] * alpha + 127) / 255);
      }
    }
  }
}

bool HasSmallCopies(int width, int height) {
  // 0 is no power of two, so the empty picture of a failed read gets no copies.
  return std::has_single_bit(static_cast<unsigned>(width)) &&
         std::has_single_bit(static_cast<unsigned>(height));
}

// Expects the bytes of one picture whose sides HasSmallCopies accepts. A 4 by 2 picture has 32
// bytes; 2 by 1 follows at byte 32 and 1 by 1 at byte 40, which makes 44.
void AppendSmallCopies(std::vector<uint8_t>& pixels, int width, int height) {
  pixels.reserve(SizeWithSmallCopies(pixels.size()));
  size_t first = 0;  // byte of the copy before
  while (width > 1 || height > 1) {
    // A side of 1 has no neighbour, so the step is 0 and the same pixel counts twice.
    const size_t right = width > 1 ? 4 : 0;
    const size_t above = height > 1 ? static_cast<size_t>(width) * 4 : 0;
    const size_t rowSize = static_cast<size_t>(width) * 4 + above;
    width = std::max(width / 2, 1);
    height = std::max(height / 2, 1);
    const size_t end = pixels.size();
    pixels.resize(end + static_cast<size_t>(width) * static_cast<size_t>(height) * 4);
    // Taken after the resize, which may have moved the pixels.
    uint8_t* to = pixels.data() + end;
    for (int y = 0; y < height; ++y) {
      const uint8_t* from = pixels.data() + first + static_cast<size_t>(y) * rowSize;
      for (int x = 0; x < width; ++x, from += right) {
        // `from` passes over two pixels for each new one, four bytes here and `right` in the outer
        // loop. The 2 rounds the mean: 10, 10, 11, 11 give 44 / 4 = 11.
        for (int channel = 0; channel < 4; ++channel, ++from) {
          *to++ = static_cast<uint8_t>((from[0] + from[right] + from[above] + from[right + above] + 2) / 4);
        }
      }
    }
    first = end;
  }
}

PictureFile::PictureFile(int width, int height, FileReader read, std::future<Picture> forDevice)
    : Texture(1, 1), _read(std::move(read)), _forDevice(std::move(forDevice)) {
  // The base was made 1 by 1 so that no full-size pixels are set up just to be dropped. The real
  // size is put in afterwards.
  _width = width;
  _height = height;
  _pixels = {};
}

std::shared_ptr<Texture> PictureFile::Open(const FileReader& read, const std::string& name) {
  static const int isReady = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);  // before another thread reads a picture
  (void)isReady;
  const std::optional<std::string> head = read(LengthOfHead);
  const std::optional<PictureSize> size = SizeOfPng(head.value_or(""));
  // JPEG files come this way too, since only the head of a PNG is understood here.
  if (!size || !size->IsWithin(LargestPictureSide)) {
    const std::optional<std::string> file = head ? read(WholeFile) : std::nullopt;
    return file ? Decode(BytesIn(*file), name) : nullptr;
  }
  auto texture = std::make_shared<PictureFile>(static_cast<int>(size->width), static_cast<int>(size->height),
                                               read, std::future<Picture>());
  texture->SetName(name);
  // Without a renderer nothing needs device pixels: BeginToRead then does nothing and IsThere is
  // true at once.
  texture->_isWaiting = Renderer::Current() != nullptr;
  if (Patience::count == 0) {
    texture->BeginToRead();
  }
  return texture;
}

std::shared_ptr<Texture> PictureFile::Open(std::string file, const std::string& name) {
  // The reader is copied into the texture and into the background work; the copies share this one
  // string.
  const auto shared = std::make_shared<const std::string>(std::move(file));
  return Open([shared](size_t most) { return std::optional(shared->substr(0, most)); }, name);
}

void PictureFile::BeginToRead() {
  // Starts at most once, though IsThere calls this each time it is asked.
  if (!std::exchange(_isWaiting, false)) {
    return;
  }
  // The work has its own copy of the reader and doesn't touch the texture.
  _forDevice = BackgroundWork::Start([read = _read] {
    Picture picture = ReadPicture(read, true);
    // Before the copies are made, so that clear pixels add no colour to their means.
    Premultiply(picture.pixels);
    if (HasSmallCopies(picture.width, picture.height)) {
      AppendSmallCopies(picture.pixels, picture.width, picture.height);
    }
    return picture;
  });
}

PictureFile* PictureFile::Of(const Texture& texture) {
  return dynamic_cast<PictureFile*>(const_cast<Texture*>(&texture));  // to the outside it stays the same
}

// Also false for a failed read, whose picture is 0 by 0, as Open makes no texture with a side of
// 0.
bool PictureFile::Fits(const Picture& picture) const {
  return picture.width == _width && picture.height == _height;
}

bool PictureFile::IsThere(const Texture& texture) {
  PictureFile* file = texture.Pixels().empty() ? Of(texture) : nullptr;
  if (file == nullptr) {
    return true;
  }
  file->BeginToRead();
  // No future means that none was started or that it was taken; waiting 0 seconds only asks.
  return !file->_forDevice.valid() ||
         file->_forDevice.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void PictureFile::Complete(const Texture& texture) {
  if (PictureFile* file = texture.Pixels().empty() ? Of(texture) : nullptr) {
    file->ReadPixels();
  }
}

std::vector<uint8_t> PictureFile::TakeDevicePixels(const Texture& texture) {
  PictureFile* file = Of(texture);
  const bool isPrepared = file != nullptr && file->_version == 1 && file->_forDevice.valid();
  if (isPrepared) {  // later versions have other pixels
    // get() waits if the work isn't done and can be called once, after which the future is no
    // longer valid.
    if (Picture picture = file->_forDevice.get(); file->Fits(picture)) {
      return std::move(picture.pixels);
    }
  }
  // An empty result means that the plain pixels are in Pixels(), neither premultiplied nor
  // followed by copies.
  Complete(texture);
  return {};
}

void PictureFile::ReadPixels() {
  Picture picture = ReadPicture(_read);
  if (Fits(picture)) {
    _pixels = std::move(picture.pixels);
    return;
  }
  Log(LogKind::Error, "the picture \"" + Name() + "\" cannot be read: " + picture.problem);
  // The size was already told to others, so it stays, and Missing() is repeated across it. As
  // Pixels() is filled now, Complete doesn't come back here and the error is logged once.
  _pixels.resize(static_cast<size_t>(_width) * 4 * static_cast<size_t>(_height));
  const Texture& missing = *Missing();
  for (int y = 0; y < _height; ++y) {
    for (int x = 0; x < _width; ++x) SetPixel(x, y, missing.Pixel(x % missing.Width(), y % missing.Height()));
  }
}

}  // namespace engine
