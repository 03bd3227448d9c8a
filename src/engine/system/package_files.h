// The files that are delivered with the program. On a phone they lie inside an archive, so they can only be
// tested for, listed, read whole and taken out.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::PackageFiles {

bool Exists(std::string_view path);
/// Nothing when there is no such file.
std::optional<std::string> Read(std::string_view path);
/// Copies a file out of the package. False when there is none or it can't be written.
bool Extract(std::string_view path, const std::string& target);
/// The paths of all files below a folder, sorted.
std::vector<std::string> List(std::string_view folder);

}  // namespace engine::PackageFiles
