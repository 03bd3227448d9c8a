// MD5 digests as 32 lower-case hexadecimal characters.
#pragma once

#include <string>
#include <string_view>

namespace Md5Utils {

std::string GetMd5(std::string_view bytes);

/// The digest of a whole file; the empty text when it does not exist.
std::string GetFileMd5(const std::string& filePath);

}  // namespace Md5Utils
