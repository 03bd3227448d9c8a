// The package on Linux: a folder beside the program.
#include "engine/system/package_files.h"

#include <filesystem>

#include "engine/system/application.h"
#include "engine/system/files.h"

namespace engine::PackageFiles {

namespace {

// Looks up, reads, copies out and lists files under the folder that
// Application::StreamingAssetsPath() names, each through Full.
std::filesystem::path Full(std::string_view path) {
  // Paths must be relative: an absolute one would replace the folder instead of being joined to
  // it.
  return std::filesystem::path(Application::StreamingAssetsPath()) / path;
}

}  // namespace

bool Exists(std::string_view path) {
  std::error_code problem;
  return std::filesystem::is_regular_file(Full(path), problem);
}

std::optional<std::string> Read(std::string_view path) {
  return ReadWholeFile(Full(path).string());
}

bool Extract(std::string_view path, const std::string& target) {
  return CopyFile(Full(path).string(), target);
}

std::vector<std::string> List(std::string_view folder) {
  std::vector<std::string> paths;
  std::error_code problem;
  // A missing folder sets problem, so the list stays empty.
  for (std::filesystem::recursive_directory_iterator entry(Full(folder), problem), end;
       !problem && entry != end; entry.increment(problem)) {
    if (entry->is_regular_file(problem)) {
      // Relative to the package, not to the folder, so Read and Extract take it as it is.
      paths.push_back(entry->path().lexically_relative(Application::StreamingAssetsPath()).generic_string());
    }
  }
  std::sort(paths.begin(), paths.end());
  return paths;
}

}  // namespace engine::PackageFiles
