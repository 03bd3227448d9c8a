// IOUtils: the game's files by relative paths below "GameAssets/". Reads look into the writable folder first
// and then into the application package; writes and deletions touch the writable folder only.
//
// Parts of such paths come from servers: a path that leads out of its folder names no file.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Brimwork {

class IOUtils {
 public:
  static constexpr std::string_view LOG_CHANEL = "IOUtils";

  static const std::string& PersistentDataPath();
  static std::string StreamingAssetsPath();

  static bool HaveGameAssetInPackage(const std::string& relativePath) {
    return AndroidHaveAssets(relativePath);
  }
  static bool HaveGameAssetInDocument(const std::string& relativePath);
  static bool HaveGameAsset(const std::string& relativePath, bool externalStorageOnly);

  /// The bytes of a file; nothing when it is in neither place. A file of the package leaves a copy of itself
  /// in the writable folder, which later reads find.
  static std::optional<std::string> ReadGameAsset(const std::string& relativePath);
  static std::string ReadGameAssetAsText(const std::string& relativePath);

  /// Replaces the whole file. On failure the event that tells the player about full storage is raised.
  static bool WriteGameAsset(const std::string& relativePath, std::string_view content);
  static bool DeleteGameAsset(const std::string& relativePath);
  static bool DeleteGameAssetDir(const std::string& relativePath);

  /// Where the file can be opened, taken out of the package if need be; empty when it is nowhere.
  static std::string GetFullGameAssetPath(const std::string& relativePath, bool externalStorageOnly);
  /// Where the file lies, or would lie, in the writable folder; empty for a path that leads out of it.
  static std::string GetExternalFullGameAssetPath(const std::string& relativePath);
  static std::string GetInternalFullGameAssetPath(const std::string& relativePath);

  // The application package.
  static bool AndroidHaveAssets(const std::string& relativePath);
  static bool UnzipAsset(const std::string& fromRelativePath, const std::string& toRelativePath);
  static bool CopyStreamingAssetToExternal(const std::string& fromRelativePath,
                                           const std::string& toRelativePath) {
    return UnzipAsset(fromRelativePath, toRelativePath);
  }
  static std::optional<std::string> ReadStreamingAsset(const std::string& relativePath);
  static std::string ReadStreamingAssetAsText(const std::string& relativePath);
  static std::vector<std::string> ListStreamingAssets(const std::string& relativePath);

  /// Fills the storage with so many megabytes, to try out what happens when it is full.
  static bool TestWrite1GBAsset(int size);
};

}  // namespace Brimwork
