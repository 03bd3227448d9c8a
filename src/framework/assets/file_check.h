// What a file has to hold before it counts, whether it has just been fetched or was kept on the device: the
// digest that a list gives for it, or else what every file of its kind holds. An error page and an empty
// object are valid files, too.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Brimwork {

/// Whether a content is that of the wanted file.
using FileCheck = std::function<bool(std::string_view content)>;

/// An empty digest fits no file.
FileCheck HasMd5(std::string md5);
/// The names of files with their MD5s.
bool IsDigestList(std::string_view content);
/// Texts by their keys, this one among them.
FileCheck HasText(std::string key);

/// A file of the writable folder. One that fails the check counts as missing and is deleted: the package's
/// own or a new download takes its place.
std::optional<std::string> ReadKept(const std::string& relativePath, const FileCheck& check);

}  // namespace Brimwork
