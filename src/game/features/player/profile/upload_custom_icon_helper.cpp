// The file comes from outside the game: it may be anything.
#include "game/features/player/profile/upload_custom_icon_helper.h"

#include <filesystem>

#include "engine/render/texture.h"
#include "engine/system/files.h"

namespace UploadCustomIconHelper {
namespace {

/// The two pixels of a picture's side that a scaled one is blended from.
struct Blend {
  int first;
  int second;
  float share;  // of the second
};

float Mix(float first, float second, float share) {
  return first + (second - first) * share;
}

std::vector<Blend> BlendsAlong(int given, int wanted, int pitch) {
  std::vector<Blend> blends;
  for (int i = 0; i < wanted; ++i) {
    const float at = static_cast<float>(i) / static_cast<float>(wanted) * static_cast<float>(given) - 0.5f;
    const int low = static_cast<int>(std::floor(at));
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

std::shared_ptr<engine::Texture> Decode(const std::string& bytes) {
  return engine::Texture::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, "portrait");
}

std::shared_ptr<engine::Texture> ScaleTexture(const engine::Texture& source, int width, int height) {
  const auto scaled = std::make_shared<engine::Texture>(width, height, source.Format());
  const int channels = source.Format() == engine::TextureFormat::Alpha8 ? 1 : 4;
  const std::vector<Blend> columns = BlendsAlong(source.Width(), width, channels);
  const std::vector<Blend> rows = BlendsAlong(source.Height(), height, channels * source.Width());
  const uint8_t* const from = source.Pixels().data();
  uint8_t* to = scaled->Pixels().data();
  for (const Blend& row : rows) {
    for (const Blend& column : columns) {
      for (int channel = 0; channel < channels; ++channel) {
        const uint8_t* const pixel = from + channel;
        const float low =
            Mix(pixel[row.first + column.first], pixel[row.first + column.second], column.share);
        const float high =
            Mix(pixel[row.second + column.first], pixel[row.second + column.second], column.share);
        *to++ = static_cast<uint8_t>(Mix(low, high, row.share) + 0.5f);
      }
    }
  }
  scaled->Apply();
  return scaled;
}

std::optional<std::string> EnsureTextureSize(const std::string& bytes) {
  const auto picture = Decode(bytes);
  if (!picture) {
    return std::nullopt;
  }
  if (picture->Width() == IconSize && picture->Height() == IconSize && IsPngOrJpeg(bytes)) {
    return bytes;
  }
  const std::vector<uint8_t> jpeg = ScaleTexture(*picture, IconSize, IconSize)->EncodeJpeg();
  return std::string(jpeg.begin(), jpeg.end());
}

std::optional<std::string> ReadIcon(const std::string& path) {
  std::error_code error;
  const uintmax_t size = std::filesystem::file_size(path, error);
  const auto bytes = !error && size <= LargestFile ? engine::ReadWholeFile(path) : std::nullopt;
  return bytes ? EnsureTextureSize(*bytes) : std::nullopt;
}

}  // namespace UploadCustomIconHelper
