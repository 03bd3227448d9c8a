// AssetDatabaseLoader: reads assets straight from a project's folders while content is being made. A
// delivered program has no such folders, and the loader finds nothing there.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "framework/assets/asset_loader.h"
#include "framework/core/ticker.h"

namespace Brimwork {

class AssetDatabaseLoader : public BaseAssetDatabaseLoader, public ITicker {
 public:
  /// Finds the files of assets below one folder.
  class PathChecker {
   public:
    explicit PathChecker(std::string prefix) : _prefix(std::move(prefix)) {}

    const std::string& Prefix() const { return _prefix; }
    /// The asset's file, whichever extension it has; empty when there is none.
    std::string GetPath(const std::string& assetPath) const;
    bool CheckPath(const std::string& assetPath, const std::string& extensionName) const;

   private:
    std::string _prefix;
  };

  bool Init() override;
  std::shared_ptr<engine::Asset> LoadAsset(const BundleAssetData& data) override;
  /// Answers in the next tick, as a load from a bundle would.
  bool LoadAsset(const BundleAssetData& data, Callback callback) override;
  void Tick(float delta) override;

  /// Empty for a name that no folder has.
  std::string GetAssetDatabasePath(const std::string& assetPath) const;

 private:
  struct LoadRequest {
    std::shared_ptr<engine::Asset> obj;
    Callback callback;
  };

  void AddFolder(const PathChecker& checker);

  PathChecker art3DChecker{"Assets/__ArtData/_Resources/"};
  PathChecker uiDataChecker{"Assets/__UIData/_Resources/"};
  PathChecker luaChecker{"Assets/__Lua/_Resources/"};
  PathChecker testPathChecker{"Assets/__ArtData/TestResources/Resources/"};
  std::unordered_map<std::string, std::string> _allPathData;
  std::vector<LoadRequest> _allRequest;
};

}  // namespace Brimwork
