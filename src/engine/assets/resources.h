// The assets that come with the program itself, and the search for an asset wherever it is.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/delegate.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/find_asset.h"

namespace engine {

namespace Resources {

/// Loads a built-in asset by its path below the resources folder, without extension, or by its name.
std::shared_ptr<Asset> Load(std::string_view path);
std::shared_ptr<AssetRequest> LoadAsync(std::string_view path);

/// The folder to read from; by default "Resources" in the application's package. The folder is listed once.
void SetFolder(std::string folder);

/// Asks everybody who keeps assets only to save time to let go of those that nobody shows.
void UnloadUnusedAssets();
extern Signal<> onUnloadUnusedAssets;

}  // namespace Resources

}  // namespace engine
