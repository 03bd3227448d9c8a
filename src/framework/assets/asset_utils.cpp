// The hooks that lead to the asset manager.
#include "framework/assets/asset_utils.h"

#include "framework/assets/asset_manager.h"

namespace Brimwork {

// Sets the three hooks to forward to the asset manager, whose instance is fetched at each call and
// not here; this must run before pools can load through them.
void AssetUtils::UseAssetManager() {
  LoadAsset = [](const std::string& path) { return AssetManager::Instance().LoadAsset(path); };
  LoadAssetAsync = [](const std::string& path, Callback callback) {
    return AssetManager::Instance().LoadAsset(path, std::move(callback));
  };
  UnloadAsset = [](const Handle& handle) {
    // A handle that is null or of another class becomes null in the cast, and that null is passed
    // on.
    AssetManager::Instance().UnloadAsset(std::dynamic_pointer_cast<AssetHandle>(handle));
  };
}

}  // namespace Brimwork
