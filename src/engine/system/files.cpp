// Reading and writing whole files.
#include "engine/system/files.h"

#include <filesystem>
#include <fstream>

namespace engine {

std::optional<std::string> ReadWholeFile(const std::string& path) {
  std::error_code problem;
  if (!std::filesystem::is_regular_file(path, problem)) {
    return std::nullopt;
  }
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) {
    return std::nullopt;
  }
  std::string content(static_cast<size_t>(file.tellg()), '\0');
  file.seekg(0).read(content.data(), static_cast<std::streamsize>(content.size()));
  return file ? std::optional(std::move(content)) : std::nullopt;
}

bool ReplaceFile(const std::string& path, std::string_view content, bool isPrivate) {
  std::error_code problem;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), problem);
  const std::string temporary = path + ".part";
  {
    std::ofstream file(temporary, std::ios::binary | std::ios::trunc);
    if (isPrivate) {
      using std::filesystem::perms;
      std::filesystem::permissions(temporary, perms::owner_read | perms::owner_write, problem);
    }
    file.write(content.data(), static_cast<std::streamsize>(content.size())).flush();
    if (!file) {
      file.close();
      std::filesystem::remove(temporary, problem);
      return false;
    }
  }
  std::filesystem::rename(temporary, path, problem);
  return !problem;
}

}  // namespace engine
