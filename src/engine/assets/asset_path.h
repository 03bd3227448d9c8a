// Taking apart the paths of assets, which always use "/".
#pragma once

#include <string>
#include <string_view>

namespace engine {

std::string Lower(std::string_view text);                  // ASCII letters only: asset names hold no others
std::string_view FileNameOf(std::string_view path);        // "a/b.c.txt" -> "b.c.txt"
std::string_view ExtensionOf(std::string_view path);       // "a/b.c.txt" -> ".txt"
std::string_view WithoutExtension(std::string_view path);  // "a/b.c.txt" -> "a/b.c"

/// True for a single file name: not empty, no folders, no steps upwards. What servers name must pass this.
bool IsPlainFileName(std::string_view name);

}  // namespace engine
