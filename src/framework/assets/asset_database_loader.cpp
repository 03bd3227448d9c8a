// Listing and reading a project's folders.
#include "framework/assets/asset_database_loader.h"

#include <filesystem>

#include "engine/assets/asset_kind.h"
#include "engine/assets/asset_path.h"
#include "engine/system/files.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace {

namespace fs = std::filesystem;

// Serves assets from the loose files of a project. In the editor, Init walks four folders once and
// fills a table from lower-case file name, without folder or extension, to full path; files added
// later are not found. Both forms of LoadAsset look names up there and read the file at once, but
// the callback form queues its result until Tick. Outside the editor the table stays empty, so
// lookups fail and the caller turns to the resources.
constexpr std::string_view NotFound = "asset database mode can not find path {0},will try resources mode";

std::shared_ptr<engine::Asset> Read(const std::string& path) {
  std::error_code problem;
  if (!fs::is_regular_file(path, problem)) {
    return nullptr;
  }
  // The reader owns a copy of the path, so it can be called after this function has returned.
  return engine::OpenAsset({fs::path(path).stem().string(), path,
                            [path](size_t most) { return engine::ReadStartOfFile(path, most); }});
}

}  // namespace

std::string AssetDatabaseLoader::PathChecker::GetPath(const std::string& assetPath) const {
  // The order decides between files of one name: with both Main.json and Main.prefab in a folder,
  // the prefab is taken.
  for (const char* extension : {".prefab", ".json", ".mat", ".bytes", ".txt", ".controller"}) {
    if (CheckPath(assetPath, extension)) {
      return _prefix + assetPath + extension;
    }
  }
  return "";
}

bool AssetDatabaseLoader::PathChecker::CheckPath(const std::string& assetPath,
                                                 const std::string& extensionName) const {
  std::error_code problem;
  return fs::is_regular_file(_prefix + assetPath + extensionName, problem);
}

bool AssetDatabaseLoader::Init() {
  if (AssetManager::Instance().EnvironmentVariable().ENGINE_EDITOR()) {
    for (const PathChecker* checker : {&art3DChecker, &uiDataChecker, &luaChecker, &testPathChecker}) {
      AddFolder(*checker);
    }
  }
  GameFacade::Instance().AddTicker(this);
  return true;
}

void AssetDatabaseLoader::AddFolder(const PathChecker& checker) {
  std::error_code problem;
  // With the error code, a folder that does not exist gives an empty walk instead of an exception.
  for (const fs::path& file : fs::recursive_directory_iterator(checker.Prefix(), problem)) {
    // Assets/__UIData/_Resources/Shop/Main.prefab becomes Shop/Main here, and is stored under the
    // key main.
    const std::string asset = file.lexically_relative(checker.Prefix()).replace_extension().generic_string();
    if (std::string path = checker.GetPath(asset); !path.empty()) {
      // An existing key is not replaced, so of two equal names the first one met wins, and folders
      // earlier in Init's list go before later ones.
      _allPathData.emplace(engine::Lower(engine::FileNameOf(asset)), std::move(path));
    }
  }
}

std::string AssetDatabaseLoader::GetAssetDatabasePath(const std::string& assetPath) const {
  const auto found = _allPathData.find(assetPath);
  return found == _allPathData.end() ? "" : found->second;
}

std::shared_ptr<engine::Asset> AssetDatabaseLoader::LoadAsset(const BundleAssetData& data) {
  const std::string path = GetAssetDatabasePath(data.AssetName());
  if (path.empty()) {
    NLogger::Log(NotFound, data.AssetPath());
    return nullptr;
  }
  return Read(path);
}

bool AssetDatabaseLoader::LoadAsset(const BundleAssetData& data, Callback callback) {
  const std::string path = GetAssetDatabasePath(data.AssetName());
  if (path.empty()) {
    NLogger::Warn(NotFound, data.AssetPath());
    return false;
  }
  // True promises an answer, not an asset: if the file has gone since Init, the callback gets
  // none.
  _allRequest.push_back({Read(path), std::move(callback)});
  return true;
}

void AssetDatabaseLoader::Tick(float) {
  // The list is taken out first because a callback may ask for another asset. That request lands
  // in the emptied list and is answered in the next tick.
  for (const LoadRequest& request : std::exchange(_allRequest, {})) {
    request.callback(request.obj);
  }
}

}  // namespace Brimwork
