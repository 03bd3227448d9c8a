// The file comes from outside the game: it may be anything.
#include "game/features/player/profile/upload_custom_icon_helper.h"

#include <filesystem>

#include "engine/log.h"
#include "engine/system/files.h"

namespace UploadCustomIconHelper {
namespace {

// Turns the bytes of a picture into a portrait of IconSize by IconSize. ReadIcon checks the file's
// size and reads it, then EnsureTextureSize decodes it and either keeps the bytes or has
// ScaleTexture stretch the pixels before encoding them as JPEG. Each failure on the way ends in an
// empty optional. No state is shared between calls.
constexpr int JpegQuality = 90;

/// The two pixels of a picture's side that a scaled one is blended from.
struct Blend {
  int first;
  int second;
  float share;  // of the second
};

float Mix(float first, float second, float share) {
  return first + (second - first) * share;
}

// The pitch turns pixel numbers into byte offsets: 4 for columns, 4 times the width for rows. A
// row's offset plus a column's then addresses a pixel directly.
std::vector<Blend> BlendsAlong(int given, int wanted, int pitch) {
  std::vector<Blend> blends;
  for (int i = 0; i < wanted; ++i) {
    const float at = static_cast<float>(i) / static_cast<float>(wanted) * static_cast<float>(given) - 0.5f;
    // Floor, not a plain cast: -0.5 must become -1, as a cast would give 0 and a negative share.
    const int low = static_cast<int>(std::floor(at));
    // Both ends are clamped to the picture. From 4 pixels to 8, the last position is 3.0, whose
    // neighbour 4 becomes 3.
    blends.push_back(
        {std::max(low, 0) * pitch, std::min(low + 1, given - 1) * pitch, at - static_cast<float>(low)});
  }
  return blends;
}

/// The formats that every device shows.
bool IsPngOrJpeg(const std::string& bytes) {
  return bytes.starts_with("\x89PNG") || bytes.starts_with("\xff\xd8\xff");
}

}  // namespace

engine::Picture ScaleTexture(const engine::Picture& source, int width, int height) {
  constexpr int Channels = 4;
  engine::Picture scaled{width, height, {}, {}};
  scaled.pixels.reserve(static_cast<size_t>(width) * static_cast<size_t>(height) * Channels);
  const std::vector<Blend> columns = BlendsAlong(source.width, width, Channels);
  const std::vector<Blend> rows = BlendsAlong(source.height, height, Channels * source.width);
  for (const Blend& row : rows) {
    for (const Blend& column : columns) {
      for (int channel = 0; channel < Channels; ++channel) {
        const uint8_t* const pixel = source.pixels.data() + channel;
        const float low =
            Mix(pixel[row.first + column.first], pixel[row.first + column.second], column.share);
        const float high =
            Mix(pixel[row.second + column.first], pixel[row.second + column.second], column.share);
        // Adding 0.5 rounds where the cast would cut off: 127.6 becomes 128.
        scaled.pixels.push_back(static_cast<uint8_t>(Mix(low, high, row.share) + 0.5f));
      }
    }
  }
  return scaled;
}

std::optional<std::string> EnsureTextureSize(const std::string& bytes) {
  const engine::Picture picture =
      engine::ReadPicture({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
  if (picture.pixels.empty()) {
    engine::Log(engine::LogKind::Error, "the portrait cannot be read: " + picture.problem);
    return std::nullopt;
  }
  // Bytes that already fit are returned untouched, which spares a JPEG the loss of a second
  // compression.
  if (picture.width == IconSize && picture.height == IconSize && IsPngOrJpeg(bytes)) {
    return bytes;
  }
  const std::vector<uint8_t> jpeg =
      engine::EncodeJpeg(ScaleTexture(picture, IconSize, IconSize), JpegQuality);
  return std::string(jpeg.begin(), jpeg.end());
}

std::optional<std::string> ReadIcon(const std::string& path) {
  std::error_code error;
  // The size is asked before reading, so a huge file never gets into memory. With an error code
  // the call reports failure without throwing.
  const uintmax_t size = std::filesystem::file_size(path, error);
  const auto bytes = !error && size <= LargestFile ? engine::ReadWholeFile(path) : std::nullopt;
  return bytes ? EnsureTextureSize(*bytes) : std::nullopt;
}

}  // namespace UploadCustomIconHelper
