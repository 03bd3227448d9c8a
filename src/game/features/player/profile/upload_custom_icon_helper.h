// UploadCustomIconHelper: makes a portrait of a picture from the device. Any thread may do that: it works on
// plain pixels.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/render/picture_file.h"

namespace UploadCustomIconHelper {

inline constexpr int IconSize = 128;
inline constexpr uintmax_t LargestFile = 32 << 20;

/// Stretches, whatever the proportions were.
engine::Picture ScaleTexture(const engine::Picture& source, int width, int height);
/// A picture of the right size as it is, any other as a JPEG of that size. None when it is no picture.
std::optional<std::string> EnsureTextureSize(const std::string& bytes);
/// The same for a file. None also when it can't be read, or is larger than any photo.
std::optional<std::string> ReadIcon(const std::string& path);

}  // namespace UploadCustomIconHelper
