// AssetBundle: a zip file of assets that belong together. The bundle's name is the comment of the zip file.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset_store.h"

namespace engine {

class AssetBundle : public AssetStore {
 public:
  /// Opens a bundle file. Throws std::runtime_error when it is missing, cut short or no bundle.
  static std::shared_ptr<AssetBundle> LoadFromFile(const std::string& path);

  /// All bundles that are loaded now, in the order of loading.
  static std::vector<std::shared_ptr<AssetBundle>> AllLoaded();

  ~AssetBundle() override;

  const std::string& Name() const { return _name; }

  /// Closes the file. Assets that were taken from the bundle stay with those who hold them.
  void Unload();

 protected:
  FileReader ReaderOf(size_t index) override;

 private:
  struct Archive;

  AssetBundle(std::string name, std::shared_ptr<Archive> archive);

  std::string _name;
  std::shared_ptr<Archive> _archive;  // pictures still read from it when the bundle is unloaded
};

}  // namespace engine
