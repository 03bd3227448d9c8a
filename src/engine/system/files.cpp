// A file is written under a name of its own first, so that the old one stays whole until then.
#include "engine/system/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace engine {

namespace {

bool Read(const std::string& path, std::string& content, size_t most) {
  std::error_code problem;
  if (!std::filesystem::is_regular_file(path, problem)) {
    return false;
  }
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) {
    return false;
  }
  content.resize(std::min(static_cast<size_t>(file.tellg()), most));
  file.seekg(0).read(content.data(), static_cast<std::streamsize>(content.size()));
  return file.good();
}

/// The disk has all of the file when this returns.
bool Sync(const std::string& path) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  const bool isDone = file >= 0 && fsync(file) == 0;
  if (file >= 0) {
    close(file);
  }
  return isDone;
}

/// `write` makes the new file under a name of its own, so that the old one stays whole until then.
template <class Write>
bool Replace(const std::string& path, Write write) {
  std::error_code problem;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), problem);
  const std::string temporary = path + ".part";
  if (!write(temporary)) {
    std::filesystem::remove(temporary, problem);
    return false;
  }
  std::filesystem::rename(temporary, path, problem);
  return !problem;
}

}  // namespace

std::optional<std::string> ReadWholeFile(const std::string& path) {
  return ReadStartOfFile(path, std::string::npos);
}

bool ReadWholeFile(const std::string& path, std::string& content) {
  return Read(path, content, std::string::npos);
}

std::optional<std::string> ReadStartOfFile(const std::string& path, size_t most) {
  std::string content;
  return Read(path, content, most) ? std::optional(std::move(content)) : std::nullopt;
}

bool ReplaceFile(const std::string& path, std::string_view content, bool isPrivate) {
  return Replace(path, [&](const std::string& temporary) {
    std::ofstream file(temporary, std::ios::binary | std::ios::trunc);
    if (isPrivate) {
      using std::filesystem::perms;
      std::error_code problem;
      std::filesystem::permissions(temporary, perms::owner_read | perms::owner_write, problem);
    }
    file.write(content.data(), static_cast<std::streamsize>(content.size())).flush();
    return file.good() && (!isPrivate || Sync(temporary));
  });
}

bool CopyFile(const std::string& from, const std::string& to) {
  return Replace(to, [&](const std::string& temporary) {
    std::error_code problem;
    std::filesystem::remove(temporary, problem);  // what an earlier run has left may not be writable
    return std::filesystem::copy_file(from, temporary, problem);
  });
}

bool MakePrivateFolder(const std::string& path) {
  std::error_code problem;
  std::filesystem::create_directories(path, problem);
  if (problem) {
    return false;
  }
  std::filesystem::permissions(path, std::filesystem::perms::owner_all, problem);
  return true;
}

}  // namespace engine
