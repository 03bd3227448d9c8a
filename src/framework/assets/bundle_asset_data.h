// Where assets live: which bundle holds an asset, and which bundles a bundle needs.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/core/singleton.h"

namespace Brimwork {

/// One asset of the table. Built-in resources have no bundle.
class BundleAssetData {
 public:
  BundleAssetData(std::string assetPath, std::string bundleName);

  const std::string& AssetPath() const { return _assetPath; }
  /// The path's last part: the key of the table and the asset's name in its bundle.
  const std::string& AssetName() const { return _AssetName; }
  const std::string& BundleName() const { return _bundleName; }

 private:
  std::string _assetPath;
  std::string _AssetName;
  std::string _bundleName;
};

/// The assets of all bundles by name, from the table file of each bundle type.
class BundleAssetDataManager : public Singleton<BundleAssetDataManager> {
 public:
  /// Reads the table files anew. Of two entries with one name the first stays.
  void Init();
  std::shared_ptr<const BundleAssetData> GetAssetData(const std::string& assetPath) const;

 private:
  std::unordered_map<std::string, std::shared_ptr<const BundleAssetData>> allAssetData;
};

struct BundleDependenceData {
  std::string bundleName;
  std::vector<std::string> dependences;  // to be loaded before the bundle, in this order
};

class BundleDependence : public Singleton<BundleDependence> {
 public:
  void Init();
  /// None for a bundle that needs no others.
  std::shared_ptr<const BundleDependenceData> GetBundleDependence(const std::string& bundleName) const;

 private:
  std::unordered_map<std::string, std::shared_ptr<const BundleDependenceData>> _allDependence;
};

/// Notes which assets and bundles a run asks for: whoever arranges bundles reads the lists in a debugger.
class BundleCollector {
 public:
  static void Collect(const std::string& assetpath);

 private:
  static inline std::vector<std::string> _allBundles;
  static inline std::vector<std::string> _allAssets;
};

}  // namespace Brimwork
