// The cache of log records.
#include "framework/service/logging/log_utils.h"

#include <sys/stat.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <mutex>
#include <random>
#include <system_error>

#include "engine/system/application.h"
#include "engine/system/files.h"
#include "framework/core/n_logger.h"
#include "util/format/md5_utils.h"

namespace Brimwork::LogUtils {
namespace {

namespace fs = std::filesystem;

constexpr const char* LOG_CACHE_FOLDER = "LogCache";

std::mutex filesLock;  // of those that come and go; nothing is logged under it, as the log waits for it, too

std::string NewGuid() {
  static std::random_device random;
  char text[37];
  std::snprintf(text, sizeof(text), "%08x-%04x-4%03x-%04x-%08x%04x", random(), random() & 0xffff,
                random() & 0xfff, (random() & 0x3fff) | 0x8000, random(), random() & 0xffff);
  return text;
}

/// What has gone wrong, or null.
const char* WriteFile(const std::string& folder, const std::string& message) {
  std::lock_guard guard(filesLock);
  std::error_code error;
  fs::create_directories(folder, error);
  if (error) {
    return "Create Log Directory Error";
  }
  std::ofstream file(fs::path(folder) / (NewGuid() + ".log"), std::ios::binary);
  file.write(message.data(), static_cast<std::streamsize>(message.size())).flush();
  return file ? nullptr : "Write File Error";
}

}  // namespace

std::string LogCacheRootPath() {
  const std::string& data = engine::Application::PersistentDataPath();
  const std::string root = data + "/" + LOG_CACHE_FOLDER;
  if (!engine::MakePrivateFolder(root)) {
    NLogger::Error("[Logger] Create log folder error.");
    return data;
  }
  return root;
}

void WriteLog(const std::string& folder, const std::string& message) {
  if (const char* problem = WriteFile(folder, message)) {
    NLogger::Log(problem);
  }
}

std::string ReadLog(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

void FileDelete(const std::string& path) {
  std::lock_guard guard(filesLock);
  std::error_code error;
  fs::remove(path, error);
}

bool DirectoryExists(const std::string& path) {
  std::lock_guard guard(filesLock);
  std::error_code error;
  return fs::is_directory(path, error);
}

void DirectoryDelete(const std::string& path) {
  std::lock_guard guard(filesLock);
  std::error_code error;
  fs::remove_all(path, error);
}

std::vector<LogFile> DirectoryGetFiles(const std::string& path) {
  std::lock_guard guard(filesLock);
  std::vector<std::pair<timespec, std::string>> found;
  std::error_code error;
  for (const auto& entry : fs::directory_iterator(path, error)) {
    struct stat status {};
    if (stat(entry.path().c_str(), &status) != 0 || !S_ISREG(status.st_mode)) {
      continue;
    }
    if (status.st_size == 0) {
      std::error_code problem;
      fs::remove(entry.path(), problem);
    } else {
      found.emplace_back(status.st_mtim, entry.path().string());
    }
  }
  std::sort(found.begin(), found.end(), [](const auto& a, const auto& b) {
    return std::pair(a.first.tv_sec, a.first.tv_nsec) > std::pair(b.first.tv_sec, b.first.tv_nsec);
  });
  std::vector<LogFile> files;
  for (auto& [time, name] : found) {
    files.push_back({std::move(name), time.tv_sec});
  }
  return files;
}

std::string Signature(const std::string& tag, const std::string& timestamp, const std::string& key) {
  std::string digest = Md5Utils::GetMd5(tag + ":" + timestamp + ":" + key);
  std::transform(digest.begin(), digest.end(), digest.begin(),
                 [](unsigned char c) { return std::toupper(c); });
  return digest;
}

}  // namespace Brimwork::LogUtils
