// AssetStore: a set of named files that become assets. A bundle is one, the built-in resources are another.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/assets/asset_kind.h"

namespace engine {

/// A load that takes longer than the call: asked once a frame until it is done.
class AssetRequest {
 public:
  virtual ~AssetRequest() = default;
  virtual bool IsDone() = 0;
  /// What was loaded; none when that failed.
  virtual std::shared_ptr<Asset> Result() const = 0;
};

class AssetStore : public Tracked {
 public:
  /// Finds an asset by its path, its file name or its name without extension, in any letter case. An asset
  /// that somebody still holds is shared, not read again. None when there is no such asset or its file is
  /// broken.
  std::shared_ptr<Asset> Load(std::string_view name);

  /// The same, in one of the next frames: many at once are spread over several frames.
  std::shared_ptr<AssetRequest> LoadAsync(std::string_view name);

  /// Whether the last frame has had no time left for a load that was due.
  static bool IsBehind();

  bool Has(std::string_view name) const { return Find(name) != nullptr; }

  /// The paths of all files, in the order of the store.
  const std::vector<std::string>& Paths() const { return _paths; }

 protected:
  void SetPaths(std::vector<std::string> paths);

  virtual FileReader ReaderOf(size_t index) = 0;

 private:
  class Request;

  const size_t* Find(std::string_view name) const;
  AssetSource SourceOf(size_t index);
  std::shared_ptr<Asset> Load(size_t index, const AssetSource& source);

  std::vector<std::string> _paths;
  std::vector<std::weak_ptr<Asset>> _loaded;
  std::unordered_map<std::string, size_t> _index;  // lower-case, several keys for each path
};

}  // namespace engine
