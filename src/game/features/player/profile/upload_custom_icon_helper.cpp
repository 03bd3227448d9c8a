// The file comes from outside the game: it may be anything.
#include "game/features/player/profile/upload_custom_icon_helper.h"

#include <filesystem>

#include "engine/render/texture.h"
#include "engine/system/files.h"

namespace UploadCustomIconHelper {

std::shared_ptr<engine::Texture> Decode(const std::string& bytes) {
  return engine::Texture::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, "portrait");
}

std::shared_ptr<engine::Texture> ScaleTexture(const engine::Texture& source, int width, int height) {
  const auto scaled = std::make_shared<engine::Texture>(width, height, source.Format());
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      scaled->SetPixel(x, y,
                       source.Sample(static_cast<float>(x) / static_cast<float>(width),
                                     static_cast<float>(y) / static_cast<float>(height)));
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
  if (picture->Width() == IconSize && picture->Height() == IconSize) {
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
