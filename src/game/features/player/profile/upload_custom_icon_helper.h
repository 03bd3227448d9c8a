// UploadCustomIconHelper: makes a portrait of a picture from the device.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace engine {
class Texture;
}

namespace UploadCustomIconHelper {

inline constexpr int IconSize = 128;
inline constexpr uintmax_t LargestFile = 32 << 20;

/// Null for bytes that are no picture.
std::shared_ptr<engine::Texture> Decode(const std::string& bytes);
/// Stretches, whatever the proportions were.
std::shared_ptr<engine::Texture> ScaleTexture(const engine::Texture& source, int width, int height);
/// A picture of the right size as it is, any other as a JPEG of that size. None when it is no picture.
std::optional<std::string> EnsureTextureSize(const std::string& bytes);
/// The same for a file. None also when it can't be read, or is larger than any photo.
std::optional<std::string> ReadIcon(const std::string& path);

}  // namespace UploadCustomIconHelper
