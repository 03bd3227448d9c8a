// Reading the tables of assets and dependences.
#include "framework/assets/bundle_asset_data.h"

#include "engine/assets/asset_path.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/packaged_table.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace {

/// Null when the type has no such table.
Json ReadTable(const std::string& bundleType, std::string_view fileName) {
  // The provider comes from the asset manager's configuration, which must be in place before
  // either table is read.
  IAssetPathProvider& paths = AssetManager::Instance().AssetPathProvider();
  // The type is used twice, for the folder and in the file name. With the game's provider, type
  // base gives GameAssets/AssetBundle/base/Android/bundle_assets_base.json.
  return ReadPackagedTable(paths.GetBundleConfigPath(bundleType, Format(fileName, bundleType)));
}

// Searches the whole list each time, which keeps the names in the order of their first appearance.
void AddOnce(std::vector<std::string>& names, const std::string& name) {
  if (std::find(names.begin(), names.end(), name) == names.end()) {
    names.push_back(name);
  }
}

}  // namespace

// The name is cut from the member and not from the parameter, which has been moved from by then.
// This relies on _assetPath being declared before _AssetName, as members are initialised in that
// order.
BundleAssetData::BundleAssetData(std::string assetPath, std::string bundleName)
    : _assetPath(std::move(assetPath)),
      _AssetName(engine::FileNameOf(_assetPath)),
      _bundleName(std::move(bundleName)) {}

void BundleAssetDataManager::Init() {
  allAssetData.clear();
  // The types come from AssetBundleSynchro, so it must know them before this runs. A type without
  // a table is logged and skipped, and the others are still read.
  for (const std::string& type : AssetBundleSynchro::Instance().AllBundleType()) {
    const Json table = ReadTable(type, "bundle_assets_{0}.json");
    if (table.IsNull()) {
      NLogger::Error("bundle R config text is null or empty");
      continue;
    }
    for (const auto& [name, bundle] : DataUtils::ToObject<OrderedMap<std::string, std::string>>(table)) {
      auto data = std::make_shared<const BundleAssetData>(name, bundle);
      // The key is the last part of the path, so ui/icon and city/icon collide even from different
      // bundles. emplace leaves the earlier entry alone, and the warning names the one that is
      // dropped.
      if (!allAssetData.emplace(data->AssetName(), data).second) {
        NLogger::Warn("asset {0} has been added once,bundle {1}", name, bundle);
      }
    }
  }
  NLogger::Log("bundle asset data count is {0}", allAssetData.size());
}

std::shared_ptr<const BundleAssetData> BundleAssetDataManager::GetAssetData(
    const std::string& assetPath) const {
  // The argument is compared with the keys as it stands: the caller has to lower its case and cut
  // off folders where needed.
  const auto found = allAssetData.find(assetPath);
  return found == allAssetData.end() ? nullptr : found->second;
}

void BundleDependence::Init() {
  // Entries that were handed out before stay valid for their holders, because they are shared and
  // constant.
  _allDependence.clear();
  for (const std::string& type : AssetBundleSynchro::Instance().AllBundleType()) {
    const Json table = ReadTable(type, "bundle_dependences_{0}.json");
    // Skipped without a message, unlike a missing asset table; GetBundleDependence then returns
    // null for the type's bundles.
    if (table.IsNull()) {
      continue;
    }
    using Lists = OrderedMap<std::string, std::vector<std::string>>;
    for (const auto& [bundle, dependences] : DataUtils::ToObject<Lists>(table)) {
      auto data = std::make_shared<const BundleDependenceData>(BundleDependenceData{bundle, dependences});
      if (!_allDependence.emplace(bundle, data).second) {
        NLogger::Error("bundle already exist {0}", bundle);
      }
    }
  }
}

std::shared_ptr<const BundleDependenceData> BundleDependence::GetBundleDependence(
    const std::string& bundleName) const {
  const auto found = _allDependence.find(bundleName);
  return found == _allDependence.end() ? nullptr : found->second;
}

void BundleCollector::Collect(const std::string& assetpath) {
  // The asset is noted before the lookup, so names that no table knows are listed too.
  AddOnce(_allAssets, assetpath);
  const auto asset = BundleAssetDataManager::Instance().GetAssetData(engine::Lower(assetpath));
  if (!asset || std::find(_allBundles.begin(), _allBundles.end(), asset->BundleName()) != _allBundles.end()) {
    return;
  }
  _allBundles.push_back(asset->BundleName());
  if (const auto data = BundleDependence::Instance().GetBundleDependence(asset->BundleName())) {
    for (const std::string& dependence : data->dependences) {
      // Bundles may share dependences. If a needs s and t, and b needs s, collecting an asset of a
      // and then one of b lists a, s, t, b.
      AddOnce(_allBundles, dependence);
    }
  }
}

}  // namespace Brimwork
