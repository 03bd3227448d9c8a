// The game's files.
#include "framework/assets/io_utils.h"

#include <filesystem>

#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/package_files.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/io_exception_event.h"

namespace Brimwork {

namespace {

/// True for a path that stays below the folder that it is joined to.
bool StaysInside(const std::string& relativePath) {
  const std::filesystem::path path(relativePath);
  // Refuses an empty path, an absolute one, one with a NUL character and one with a ".." part.
  // "GameAssets/../a" is refused although it would end up inside, while "a..b" passes, since whole
  // parts are compared. The NUL matters because system calls end a name there and would open
  // another file than the one that was checked.
  return !relativePath.empty() && path.is_relative() && relativePath.find('\0') == std::string::npos &&
         std::find(path.begin(), path.end(), "..") == path.end();
}

bool IsFile(const std::string& path) {
  // With the error_code a failed query counts as "no file" instead of throwing. An empty path is
  // how the path getters below say that they refused one.
  std::error_code problem;
  return !path.empty() && std::filesystem::is_regular_file(path, problem);
}

void TellStorageIsFull() {
  RaiseEvent(IOExceptionEvent(IOExceptionEvent::Exception::Write));
}

}  // namespace

const std::string& IOUtils::PersistentDataPath() {
  return engine::Application::PersistentDataPath();
}

std::string IOUtils::StreamingAssetsPath() {
  return engine::Application::StreamingAssetsPath();
}

bool IOUtils::HaveGameAssetInDocument(const std::string& relativePath) {
  return IsFile(GetExternalFullGameAssetPath(relativePath));
}

bool IOUtils::HaveGameAsset(const std::string& relativePath, bool externalStorageOnly) {
  return HaveGameAssetInDocument(relativePath) ||
         (!externalStorageOnly && HaveGameAssetInPackage(relativePath));
}

std::optional<std::string> IOUtils::ReadGameAsset(const std::string& relativePath) {
  // A copy in the writable folder decides the matter: if reading it gives nothing, the package is
  // not asked.
  if (HaveGameAssetInDocument(relativePath)) {
    return engine::ReadWholeFile(GetExternalFullGameAssetPath(relativePath));
  }
  return ReadStreamingAsset(relativePath);
}

std::string IOUtils::ReadGameAssetAsText(const std::string& relativePath) {
  // A missing file and an empty one look the same to the caller. Use ReadGameAsset where the
  // difference matters.
  return ReadGameAsset(relativePath).value_or("");
}

bool IOUtils::WriteGameAsset(const std::string& relativePath, std::string_view content) {
  const std::string path = GetExternalFullGameAssetPath(relativePath);
  if (path.empty() || !engine::ReplaceFile(path, content)) {
    TellStorageIsFull();
    return false;
  }
  NLogger::LogChannel(LOG_CHANEL, "WriteGameAsset({0})", path);
  return true;
}

bool IOUtils::DeleteGameAsset(const std::string& relativePath) {
  std::error_code problem;
  // The check comes first, so a refused path, which would be joined to "", does not reach remove.
  // It also keeps this method from deleting folders, as it accepts regular files alone.
  return HaveGameAssetInDocument(relativePath) &&
         std::filesystem::remove(GetExternalFullGameAssetPath(relativePath), problem);
}

bool IOUtils::DeleteGameAssetDir(const std::string& relativePath) {
  const std::string path = GetExternalFullGameAssetPath(relativePath);
  std::error_code problem;
  if (path.empty() || !std::filesystem::is_directory(path, problem)) {
    return false;
  }
  std::filesystem::remove_all(path, problem);
  // Success is judged by the error, not by the number of entries that remove_all returns.
  return !problem;
}

std::string IOUtils::GetFullGameAssetPath(const std::string& relativePath, bool externalStorageOnly) {
  std::string path = GetExternalFullGameAssetPath(relativePath);
  // The package file is taken out under the same relative path, so `path` is right in both cases.
  // It happens only when the writable folder has no such file, so a newer copy there is not
  // overwritten.
  if (IsFile(path) || (!externalStorageOnly && UnzipAsset(relativePath, relativePath))) {
    return path;
  }
  return "";
}

std::string IOUtils::GetExternalFullGameAssetPath(const std::string& relativePath) {
  return StaysInside(relativePath) ? PersistentDataPath() + "/" + relativePath : "";
}

std::string IOUtils::GetInternalFullGameAssetPath(const std::string& relativePath) {
  return StaysInside(relativePath) ? StreamingAssetsPath() + "/" + relativePath : "";
}

bool IOUtils::AndroidHaveAssets(const std::string& relativePath) {
  return StaysInside(relativePath) && engine::PackageFiles::Exists(relativePath);
}

bool IOUtils::UnzipAsset(const std::string& fromRelativePath, const std::string& toRelativePath) {
  const std::string target = GetExternalFullGameAssetPath(toRelativePath);
  // A file that the package lacks is an ordinary "no" without an event. The event is for an
  // extraction that was begun and failed.
  if (target.empty() || !AndroidHaveAssets(fromRelativePath)) {
    return false;
  }
  if (!engine::PackageFiles::Extract(fromRelativePath, target)) {
    TellStorageIsFull();
    return false;
  }
  return true;
}

std::optional<std::string> IOUtils::ReadStreamingAsset(const std::string& relativePath) {
  auto content = StaysInside(relativePath) ? engine::PackageFiles::Read(relativePath) : std::nullopt;
  // Content exists only for a path that passed StaysInside, so the target of the copy is not empty
  // here.
  if (content) {
    // Without room for the copy the file is read all the same: it may hold the very words that say so.
    engine::ReplaceFile(GetExternalFullGameAssetPath(relativePath), *content);
  }
  return content;
}

std::string IOUtils::ReadStreamingAssetAsText(const std::string& relativePath) {
  return ReadStreamingAsset(relativePath).value_or("");
}

std::vector<std::string> IOUtils::ListStreamingAssets(const std::string& relativePath) {
  NLogger::LogChannel(LOG_CHANEL, "ListStreamingAssets");
  return StaysInside(relativePath) ? engine::PackageFiles::List(relativePath) : std::vector<std::string>();
}

bool IOUtils::TestWrite1GBAsset(int size) {
  const std::string name = "GameAssets/test_" + std::to_string(TimeUtils::LocalTimestamp()) + ".tst";
  // `size` counts megabytes. The cast comes before the multiplication because 2048 * 1048576 =
  // 2147483648 is already too large for a 32-bit int. The whole content is built in memory first.
  return WriteGameAsset(name, std::string(static_cast<size_t>(size) * 1048576, '\0'));
}

}  // namespace Brimwork
