// Files of records that wait for their upload, and the signature of a request.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Brimwork::LogUtils {

/// The folder of all waiting records; the writable folder itself when it can't be made.
std::string LogCacheRootPath();

/// One record, one file.
void WriteLog(const std::string& folder, const std::string& message);
/// Empty when it can't be read. No file changes once it is written, so this makes nobody wait.
std::string ReadLog(const std::string& path);
void FileDelete(const std::string& path);
bool DirectoryExists(const std::string& path);
void DirectoryDelete(const std::string& path);

struct LogFile {
  std::string path;
  int64_t timestamp = 0;  // seconds
};
/// The files of a folder, oldest last. Empty ones are deleted: somebody was stopped before he had written
/// them.
std::vector<LogFile> DirectoryGetFiles(const std::string& path);

/// Proves to the log server that the sender knows the channel's key.
std::string Signature(const std::string& tag, const std::string& timestamp, const std::string& key);

}  // namespace Brimwork::LogUtils
